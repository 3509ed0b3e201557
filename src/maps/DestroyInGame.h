#pragma once

#include "engine/scene/Behaviour.h"

/// On a part of a template or scene that only map makers shall see: in a battle it goes.
class DestroyInGame : public Behaviour
{
public:
    static void Describe(Class<DestroyInGame>&) {}

    void Start() override;
};
