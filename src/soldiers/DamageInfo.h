#pragma once

#include "engine/math/Vector3.h"

/// One hit.
struct DamageInfo
{
    float healthDamage = 0, balanceDamage = 0; // too little balance makes a soldier fall
    bool isSplashDamage = false;               // an explosion or a collision
    bool isPiercing = false;                   // goes through the armour around a seat
    bool isScripted = false;
    Vector3 point = {}, direction = {}, impactForce = {};
    bool beKilledByBomb = false, isByGrenade = false;
};
