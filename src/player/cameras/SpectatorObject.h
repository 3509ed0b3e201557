#pragma once

#include "engine/scene/Behaviour.h"

/// Is there for those who only watch, or for those who don't.
class SpectatorObject : public Behaviour
{
public:
    static void Describe(Class<SpectatorObject>& type);
    void Start() override;

    bool destroyInSpectatorMode = false;
};
