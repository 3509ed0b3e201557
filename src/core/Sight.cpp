/*
 * Answers two questions about a pair of soldiers: can one see the other, and should a bot take the
 * other as its target. DoCanSeeCheck derives an eye point for both from their stances, tests the
 * line between them and hands back the eye distance. ShouldTarget turns a distance into a score,
 * and accepts the target only if the score beats the nextTargetDistance kept for that actor in the
 * interaction tables.
 */
#include "ai/AiActorController.h"
#include "ai/Squad.h"
#include "core/ActorManager.h"
#include "core/InteractionTables.h"
#include "core/soldier/Actor.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "weapons/Weapon.h"

namespace
{
constexpr int groundLayer = 1 << 0, vehicleLayer = 1 << 12, sightBlockers = 1 << 23;
}

// Eyes sit 1.4, 0.7 or 0.2 above the root for standing, crouching and prone. Prone gets no
// vertical jitter, as a shift of 0.1 could lift such a low eye over its cover or halfway into the
// ground.
Vector3 ActorManager::GetEyeOrigin(const Vector3& rootPosition, Stance stance, float& verticalJitter)
{
    verticalJitter = stance == Stance::Prone ? 0 : 0.1f;
    const float height = stance == Stance::Stand ? 1.4f : stance == Stance::Crouch ? 0.7f : 0.2f;
    return rootPosition + Vector3{0, height, 0};
}

/// Who sits in a vehicle looks past vehicles, and is seen past them.
bool ActorManager::CanSeeRayTest(const Actor& a, const Actor& b, const Vector3& aOrigin,
                                 const Vector3& bOrigin)
{
    const int mask = groundLayer | sightBlockers | (a.IsSeated() || b.IsSeated() ? 0 : vehicleLayer);
    return !Physics::Linecast(aOrigin, bOrigin, mask);
}

namespace
{
bool DetectsSlowly(const Actor& actor)
{
    const Ref<AiActorController> bot = ActorManager::FindBot(actor);
    return bot && bot->slowTargetDetection;
}

Vector3 Jitter(float vertical)
{
    return Random::InsideUnitSphere() * Vector3{0.05f, vertical, 0.05f};
}
} // namespace

bool ActorManager::DoCanSeeCheck(const Actor& a, const Actor& b, float& distance)
{
    constexpr int samples = 2;
    float aJitter, bJitter;
    Vector3 aEye = GetEyeOrigin(a.Position(), a.stance, aJitter),
            bEye = GetEyeOrigin(b.Position(), b.stance, bJitter);
    distance = Distance(aEye, bEye);
    // One slow detector of the two is enough to cut the check down to a single line without
    // jitter.
    if (DetectsSlowly(a) || DetectsSlowly(b))
        return CanSeeRayTest(a, b, aEye, bEye);
    for (int i = 0; i < samples; ++i)
    {
        // Shifts add up: the second sample starts from the eyes the first one moved. The distance
        // was measured before and stays free of jitter.
        aEye += Jitter(aJitter);
        bEye += Jitter(bJitter);
        if (CanSeeRayTest(a, b, aEye, bEye))
            return true;
    }
    return false;
}

/// The lower the score, the more the target deserves attention.
bool ActorManager::ShouldTarget(Actor& actor, Actor& target, float distance, float& modifiedDistance)
{
    constexpr float noiseRange = 15, parachutePenalty = 150; // metres
    // Written before the first return, so the caller gets a score even with a refusal.
    modifiedDistance = distance + target.visibilityDistanceModifier;
    const Ref<AiActorController> bot = FindBot(actor);
    if (!bot || target.isIgnored)
        return false;
    const bool isSquadTarget = bot->squad && bot->squad->attackTarget == Ref<Actor>(target);
    const bool isClose = target.makesProximityMovementNoise && distance < noiseRange;
    if (!isSquadTarget && !isClose &&
        !(bot->CanSeeActorFOV(target) && bot->CanSeeActorFog(target, modifiedDistance)))
        return false;

    const bool isImportant = target.IsHighPriorityTarget();
    // Only one rule applies. At 200 an important target scores 100 and an ordinary one under a
    // parachute 350, while an important one under a parachute still scores 100. The fog test above
    // has used the score before this change.
    if (isSquadTarget)
        modifiedDistance = 0;
    else if (isImportant)
        modifiedDistance *= 0.5f;
    else if (target.parachuteDeployed)
        modifiedDistance += parachutePenalty;
    if (modifiedDistance >= instance->interactions->Find(actor)->nextTargetDistance ||
        modifiedDistance > bot->GetFocusRange(target.GetFocusType()))
        return false;

    const Ref<Weapon> weapon = actor.activeWeapon;
    if (weapon && weapon->IsMountedWeapon() && !weapon->CanAimAt(target.Position()))
        return false;
    const EvaluatedWeaponEffectiveness effectiveness = bot->GetEffectivenessAgainst(target);
    if (effectiveness == EvaluatedWeaponEffectiveness::No)
        return false;
    return isSquadTarget || isImportant || effectiveness == EvaluatedWeaponEffectiveness::Preferred ||
           !bot->OnlyAllowPreferredOrHighPriorityTargets();
}
