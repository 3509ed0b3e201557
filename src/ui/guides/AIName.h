#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

/// Writes a soldier's name above him, in the colour of his team.
class AIName : public Behaviour
{
public:
    static void Describe(Class<AIName>& type);

    void Start() override;

    Ref<Transform> nameParent; // has the text below it
};
