#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Routine.h"

class Fighter;
class Graphic;

/// Flashes once where an enemy stands who has noticed the player.
class DetectionBlip : public Behaviour
{
public:
    static constexpr float BLIP_DURATION = 0.6f, BLIP_DURATION_QUARTER = 0.15f; // seconds

    static void Describe(Class<DetectionBlip>& type);

    void LateUpdate() override;
    void Activate(const Ref<Fighter>& soldier);

    Ref<Graphic> blob, ring;
    Ref<Fighter> actor;

private:
    Routine Blip();

    TimedAction blipAction{BLIP_DURATION};
};
