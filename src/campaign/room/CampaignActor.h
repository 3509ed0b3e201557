#pragma once

#include "engine/scene/Behaviour.h"

class Animator;

/// Somebody who waits in the command room, and can't stand still for long.
class CampaignActor : public Behaviour
{
public:
    void Awake() override;
    void Start() override;

private:
    Routine Animate();
    Routine MoveSometimes(int times, float shortest, float longest);

    Ref<Animator> animator;
};
