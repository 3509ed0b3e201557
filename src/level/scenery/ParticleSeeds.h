#pragma once

#include "engine/scene/Behaviour.h"

/// Particles beside it fly otherwise than those of other copies.
class RandomParticleSeed : public Component
{
public:
    void Awake() override;
};

/// All particles here and below fly as one.
class ForceParticleSeed : public Component
{
public:
    static void Describe(Class<ForceParticleSeed>& type);

    void Awake() override;

    bool play = false;
};
