/*
 * Common base for shots, carrying their settings and the actor who fired.
 */
#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

class Actor;

struct ProjectileConfiguration
{
    float impactForce = 200; // newton seconds
    float damage = 70, balanceDamage = 60;
    bool piercing = false;
};

/// A shot under way.
class Projectile : public Behaviour
{
public:
    // Read damage through these methods, not the configuration, since a subclass may override
    // them.
    virtual float Damage() const { return configuration.damage; }
    virtual float BalanceDamage() const { return configuration.balanceDamage; }

    ProjectileConfiguration configuration;
    Ref<Actor> source;
};
