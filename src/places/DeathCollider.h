#pragma once

#include "engine/physics/Listeners.h"
#include "engine/scene/Behaviour.h"

/// An unseen place that burns whoever is in it, such as magma. Beside a trigger.
class DeathCollider : public Behaviour, public TriggerListener
{
public:
    static void Describe(Class<DeathCollider>&) {}

    void Awake() override;
    void OnTriggerStay(Collider& other) override;
};
