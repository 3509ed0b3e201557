#pragma once

#include "engine/scene/Behaviour.h"

class Seat;
class Vehicle;
class Weapon;

/// Lets its children appear with itself, so that templates can keep them hidden.
class ActivateChildren : public Behaviour
{
public:
    void Awake() override;
};

/// The same under the name that interface templates use.
class ActivateAndSetUIScale : public ActivateChildren
{
};

/// Shows one object for each weapon of a seat, while that weapon is in use.
class ActivateForSeatWeapon : public Behaviour
{
public:
    static void Describe(Class<ActivateForSeatWeapon>& type);
    void LateUpdate() override;

    Ref<Seat> seat;
    std::vector<Ref<GameObject>> objects;
};

/// Shows an object while a weapon is aimed, or while it isn't.
class ActivateWhenAimingWeapon : public Behaviour
{
public:
    static void Describe(Class<ActivateWhenAimingWeapon>& type);
    void LateUpdate() override;

    Ref<Weapon> weapon;
    bool invertActivation = false;
    Ref<GameObject> objectToActivate;
};

/// Warns those inside a vehicle of missiles.
class ActivateWhenLocked : public Behaviour
{
public:
    static void Describe(Class<ActivateWhenLocked>& type);
    void Awake() override;
    void LateUpdate() override;

    Ref<GameObject> isBeingLockedObject, isTrackedByMissileObject;

private:
    Ref<Vehicle> vehicle;
};
