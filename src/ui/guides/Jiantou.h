#pragma once

#include "engine/scene/Behaviour.h"

/// An arrow on the screen that stays with something in the world.
class Jiantou : public Behaviour
{
public:
    static void Describe(Class<Jiantou>& type);

    void Update() override;

    Ref<Transform> Target;
};
