#pragma once

#include "core/TimedAction.h"
#include "engine/math/Bounds.h"
#include "engine/scene/Behaviour.h"

#include <vector>

class Actor;
class AudioClip;
class AudioSource;
class MeshRenderer;
class Particles;
class Rigidbody;
class Transform;

/// A hostile saucer, which ordinary shots don't harm. It jumps about, fires in bursts, and lifts whatever
/// comes below it.
class Ufo : public Behaviour
{
public:
    static void Describe(Class<Ufo>& type);

    void Start() override;
    void Update() override;
    void FixedUpdate() override;

    void Damage();

    int health = 1; // hits
    bool dead = false;

    // From its template
    Ref<Transform> turret, muzzle;
    Ref<GameObject> projectilePrefab, tractorBeamEffect;
    std::vector<Ref<GameObject>> deactivateOnDeath;
    Ref<Particles> muzzleFlash, damageParticles, explosionParticles;
    Ref<AudioSource> fireSound;
    Ref<AudioClip> explosionClip;
    Ref<MeshRenderer> explosionRenderer;

private:
    void ChooseTarget();
    void Hover();
    void UpdateTurret();
    Ref<Actor> FindNearestSoldier() const;
    void Fire();
    void Pull(Rigidbody& body, float force) const;
    void Die();
    void BurnOut();

    Bounds bounds; // where it roams
    Vector3 targetPosition, driftVector;
    int burstNumber = 0; // shots that are left
    bool hasShaken = false;
    TimedAction newTargetAction{2}, cooldownAction{0.3f}, burstCooldownAction{1.4f}, tractorBeamAction{13},
        tractorBeamCooldown{25}, deathExplosionAction{6}, triggerShakeAction{3};
};
