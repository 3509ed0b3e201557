#pragma once

#include "engine/scene/Component.h"
#include "soldiers/body/ActorSkin.h"

/// Gives one team, or both, the looks that a level brings along.
class CustomActorModel : public Component
{
public:
    static void Describe(Class<CustomActorModel>& type);

    ActorSkin& ToActorSkin() const; // a new one

    int team = -1; // -1: both
    MeshSkin character, arms, kickLeg;
};
