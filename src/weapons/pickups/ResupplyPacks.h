#pragma once

#include "weapons/projectiles/Projectile.h"

/// A thing that is thrown, falls as a body and lies there for a while.
class RigidbodyProjectile : public Projectile
{
public:
    static void Describe(Class<RigidbodyProjectile>&) {}

    void Awake() override;
    void StartTravelling() override;
    void Update() override;
};

/// Heals whoever stands near it.
class Medipack : public RigidbodyProjectile
{
public:
    static void Describe(Class<Medipack>& type);

    void Awake() override;
    void Resupply();

    float reducedLifetimePerResupply = 5; // seconds for each one healed
};

/// Gives ammunition to whoever stands near it.
class Ammobox : public RigidbodyProjectile
{
public:
    static void Describe(Class<Ammobox>& type);

    void Awake() override;
    void Resupply();
};

/// Does both, for as long as the level lasts.
class ResupplyCrate : public Behaviour
{
public:
    static void Describe(Class<ResupplyCrate>& type);

    void Start() override;
    void OnDisable() override { CancelInvoke(); }
    void Resupply();

    float range = 3; // metres
};
