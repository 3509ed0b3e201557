#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

/// Something that jumps out and lies there until the player walks over it.
class ItemPickup : public Behaviour
{
public:
    static void Describe(Class<ItemPickup>&) {}

    void Start() override;
    void Update() override;

protected:
    virtual bool Pickup() { return false; } // whether it was of use

private:
    bool IsWithinReach() const;
    void UpdateMovement();

    Ref<Transform> childTransform; // turns
    bool moving = true;
    Vector3 velocity; // metres per second
    TimedAction allowPickupAction{1};
};

/// From now on the main menu plays its music.
class TapePickup : public ItemPickup
{
public:
    static void Describe(Class<TapePickup>&) {}

protected:
    bool Pickup() override;
};

/// What a dead soldier had left.
class AmmoBoxReserve : public ItemPickup
{
public:
    static void Describe(Class<AmmoBoxReserve>&) {}

protected:
    bool Pickup() override;
};
