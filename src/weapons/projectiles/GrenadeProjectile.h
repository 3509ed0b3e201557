#pragma once

#include "weapons/ExplosionConfiguration.h"
#include "weapons/projectiles/Projectile.h"

class MeshRenderer;

/// Bounces about until its time has come.
class GrenadeProjectile : public Projectile
{
public:
    static void Describe(Class<GrenadeProjectile>& type);

    void StartTravelling() override;
    void Update() override;

    void Flee(); // warns the soldiers around it
    void ArmGround() { groundDetonationArmed = true; }
    void Explode();
    void End();
    void Deactivate();

    ExplosionConfiguration explosionConfiguration;
    std::vector<Ref<MeshRenderer>> renderers;
    Ref<GameObject> activateOnExplosion;
    float deactivateAgainTime = -1;                            // seconds; above 0 only
    float radius = 0.1f, bounciness = 0.5f, bounceDrag = 0.2f; // metres, and shares of its speed
    float cleanupTime = 10;                                    // seconds after the explosion
    bool onlyDetonateOnGround = false;
    float groundDetonationSpeedThreshold = 0.1f; // metres per second

protected:
    void AssignArmorDamage() override { armorDamage = ArmorRating::AntiTank; }

private:
    void Bounce(const RaycastHit& hit);

    Vector3 rotationAxis;
    float angularSpeed = 0; // degrees per second
    double detonationTime = 0;
    bool groundDetonationArmed = false;
};
