#pragma once

#include "engine/scene/Behaviour.h"

class AiActorController;
class Graphic;

/// Points from the middle of the screen to an enemy, and fills while he makes the player out.
class DetectionIndicator : public Behaviour
{
public:
    static void Describe(Class<DetectionIndicator>& type);

    void LateUpdate() override;
    void Activate(AiActorController& ai);
    void SetProgress(float progress); // from 0 to 1

    Ref<Graphic> mask, chevronBase; // the mask is as wide as he has come
    Ref<AiActorController> target;

private:
    bool IsDetecting() const;
};
