#pragma once

#include "weapons/ExplosionConfiguration.h"
#include "weapons/projectiles/Projectile.h"

class AudioSource;
class Light;
class MeshRenderer;
class Particles;

/// A shell: explodes where it hits, and where it enters water.
class ExplodingProjectile : public Projectile
{
public:
    static void Describe(Class<ExplodingProjectile>& type);

    void Awake() override;
    void StartTravelling() override;
    void Cleanup(bool hitSomething) override;

    virtual bool Explode(const Vector3& position, const Vector3& up); // whether it harmed anybody
    void StopSmoke();
    void CleanupDelayed() { Projectile::Cleanup(true); }
    void Deactivate();

    ExplosionConfiguration explosionConfiguration;
    float smokeTime = 8; // seconds after the explosion
    std::vector<Ref<MeshRenderer>> renderers;
    Ref<Particles> trailParticles, impactParticles;
    Ref<GameObject> activateOnExplosion;
    float deactivateAgainTime = -1; // seconds; above 0 only
    bool explodeAtWaterSurface = true;

protected:
    void AssignArmorDamage() override { armorDamage = ArmorRating::HeavyArms; }
    bool Travel(const Vector3& delta) override;
    HitType Hit(const Ray& ray, RaycastHit& hit, bool& showHitIndicator) override;
    virtual bool OnWaterSurfaceDetonation(const Vector3& enterPosition);
    void ShowRenderers(bool shown);

private:
    Ref<AudioSource> audioSource;
    float pitch = 1;
};

/// A shell that lights its own way.
class Rocket : public ExplodingProjectile
{
public:
    static void Describe(Class<Rocket>&) {}

    void Awake() override;
    void StartTravelling() override;
    bool Explode(const Vector3& position, const Vector3& up) override;

protected:
    void AssignArmorDamage() override { armorDamage = ArmorRating::AntiTank; }
    void SetLight(bool lit);

private:
    Ref<Light> light;
};

/// Sounds an explosion as the player hears it from where his camera is.
void PlayExplosionSound(AudioSource& audio, const Vector3& place, float pitch);
