#pragma once

#include "weapons/Weapon.h"

class Camera;
class Seat;

/// A weapon that belongs to a seat.
class MountedWeapon : public Weapon
{
public:
    Ref<Seat> seat;
    Ref<Camera> overrideCamera; // what the player sees through it
};
