#pragma once

#include "engine/scene/Behaviour.h"

/// Puts the first weapon of the scene into the hands of a soldier who only poses.
class ActorHolding : public Behaviour
{
public:
    static void Describe(Class<ActorHolding>& type);

    void Start() override;

    Ref<Transform> parent; // what will hold it
};
