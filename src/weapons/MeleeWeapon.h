/*
 * Declares the close combat weapons, which keep the interface of Weapon but hit without a
 * projectile. Subclasses change the blow by overriding ShootMeleeRay for the whole search or
 * HitVehicle for vehicles alone, and share Strike, HitRigidbody and PlaySound.
 */
#pragma once

#include "engine/physics/Physics.h"
#include "weapons/Weapon.h"

class AudioClip;
class Hurtable;

/// A weapon for whoever is within reach.
class MeleeWeapon : public Weapon
{
public:
    static void Describe(Class<MeleeWeapon>& type);

    // The projectile is ignored; -1 lies below any real distance.
    void SetupTeammateDangerRange(const Projectile&) override { teammateDangerRange = -1; }
    // This override would hide the other overloads of Shoot, hence the using declaration after it.
    bool Shoot(const Vector3& direction, bool useMuzzleDirection) override;
    using Weapon::Shoot;
    Transform& CurrentMuzzle() override { return GetTransform(); }
    bool IsMeleeWeapon() const override { return true; }

    // Range is measured to the centre of the swept sphere, so its surface reaches 2.4 metres.
    float radius = 0.4f, range = 2; // metres
    float swingTime = 0.15f;        // seconds until it hits
    float damage = 55, balanceDamage = 150;
    float force = 100; // newton seconds
    Ref<AudioClip> hitSound;

protected:
    // Called once the swing time is over, with user set.
    virtual void ShootMeleeRay();
    virtual void HitVehicle(const Vector3& direction, const RaycastHit& hit);
    void HitRigidbody(const Vector3& direction, const RaycastHit& hit) const;
    void Strike(Hurtable& body, const Vector3& point, const Vector3& direction) const;
    void PlaySound(const Ref<AudioClip>& sound) const;

private:
    struct Targets
    {
        std::optional<RaycastHit> wall, enemy, ally, vehicle;
    };

    Routine Swing();
    Targets SphereCast(const Ray& ray, float distance) const;
    void DamageHitbox(const Vector3& direction, const RaycastHit& hit);
};

/// Mends vehicles.
class Wrench : public MeleeWeapon
{
public:
    static void Describe(Class<Wrench>& type);

    bool CanRepair() const override { return true; }

    // Also the damage done to a driven vehicle of another team.
    float repairHealth = 50;
    Ref<AudioClip> repairSound;

protected:
    void HitVehicle(const Vector3& direction, const RaycastHit& hit) override;
};

/// Blows over everybody in front of it.
class Airhorn : public MeleeWeapon
{
public:
    static void Describe(Class<Airhorn>& type);

    // A larger value narrows the cone: 0.7 allows about 45 degrees to either side, 0.9 about 26.
    float dotFov = 0.7f; // the cosine of half its cone

protected:
    void ShootMeleeRay() override;
};
