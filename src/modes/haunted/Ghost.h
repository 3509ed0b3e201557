#pragma once

#include "core/TimedAction.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Transform.h"
#include "soldiers/Hurtable.h"

#include <deque>

class Animator;
class AudioClip;
class AudioSource;
class Particles;
class Path;
class Seeker;

/// Floats about its place and throws light at whoever comes near. It can only be hurt while it swells for its
/// heaviest throw, and has to be hurt so three times. Roamers are shy and only to be seen from afar.
class Ghost : public Hurtable
{
public:
    static void Describe(Class<Ghost>& type);

    void Start() override;
    void Update() override;
    bool Damage(Ref<Actor> source, const DamageInfo& info) override;
    bool IsCharging() const { return isCharging; }

    Ref<Animator> animator;
    Ref<AudioSource> audio;
    Ref<AudioClip> burstFire, chargeFire, takeDamageSound;
    Ref<Transform> core; // where its shots begin
    Ref<Particles> coreParticles, chargeParticles, burstParticles, takeDamageParticles, explodeParticles;
    Ref<GameObject> hitbox, lightProjectile, heavyProjectile;
    std::vector<Ref<GameObject>> flames; // one for each life
    bool isRoamer = false, isInCombat = false;
    int health = 3; // lives

private:
    // Ghost.cpp: how it moves, and what it suffers
    Routine Roam();
    void StartPath();
    bool FollowPath();
    void Animate(bool isMoving);
    void TurnTo(const Vector3& direction, float degreesPerSecond);
    void TakeDamage();
    void Explode(bool silent);

    // GhostCombat.cpp
    void UpdateCombat();
    void StartCombat();
    void EndCombat();
    Routine Combat();
    Routine FireLightProjectileBurst();
    void FireChargedProjectile();
    void Fire(const GameObject& projectile, const Vector3& aim, float spread);
    float GetDistanceToPlayer() const;

    std::deque<Vector3> pathNodes;
    Vector3 spawnPoint;
    Ref<Seeker> seeker;
    Ref<AudioSource> explodeAudio;
    RoutineHandle combatCoroutine;
    bool isCharging = false;
    float lastNodeDistance = infinity, push = 0;
    TimedAction justTookDamageAction{0.3f}, stunAction{5};
};
