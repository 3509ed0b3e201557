/*
 * Finds out whether two soldiers see each other and whether a bot should aim at one of them. Look
 * places both eyes by stance and sends lines between them, and LookAlong tells the two directions
 * apart where leaves stand in between. ShouldTarget works on a distance found beforehand and turns
 * it into a score, which has to beat the one that InteractionTables holds for the bot.
 */
#include "ai/bots/AiActorController.h"
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "battle/InteractionTables.h"
#include "core/Layers.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "soldiers/Actor.h"
#include "weapons/Weapon.h"

namespace
{
/// Who sits in a vehicle looks past vehicles, and is seen past them.
LayerMask GetSolids(const Actor& a, const Actor& b)
{
    return Layer::Scenery | Layer::ShotBlocker |
           (a.IsSeated() || b.IsSeated() ? LayerMask() : Layer::Vehicle);
}

bool DetectsSlowly(const Actor& actor)
{
    const Ref<AiActorController> bot = ActorManager::FindBot(actor);
    return bot && bot->slowTargetDetection;
}

Vector3 Jitter(float vertical)
{
    constexpr float CAN_SEE_RAY_HORIZONTAL_JITTER = 0.05f;
    return Random::InsideUnitSphere() *
           Vector3{CAN_SEE_RAY_HORIZONTAL_JITTER, vertical, CAN_SEE_RAY_HORIZONTAL_JITTER};
}
} // namespace

Vector3 ActorManager::GetEyeOrigin(const Vector3& rootPosition, Stance stance, float& verticalJitter)
{
    constexpr float CAN_SEE_RAY_VERTICAL_JITTER = 0.1f, CAN_SEE_RAY_VERTICAL_JITTER_PRONE = 0;
    verticalJitter =
        stance == Stance::Prone ? CAN_SEE_RAY_VERTICAL_JITTER_PRONE : CAN_SEE_RAY_VERTICAL_JITTER;
    const float height = stance == Stance::Stand ? 1.4f : stance == Stance::Crouch ? 0.7f : 0.2f;
    return rootPosition + Vector3{0, height, 0};
}

// One line answers for both directions, and leaves block it like a wall; being highlighted makes
// no difference here.
bool ActorManager::CanSeeRayTest(const Actor& a, const Actor& b, const Vector3& aOrigin,
                                 const Vector3& bOrigin)
{
    return !Physics::IsBlocked(aOrigin, bOrigin, GetSolids(a, b) | Layer::SightBlocker);
}

void InteractionTables::Pair::Look(const Actor& a, const Actor& b)
{
    constexpr int CAN_SEE_RAYCAST_SAMPLES = 2;
    float aJitter, bJitter;
    Vector3 aEye = ActorManager::GetEyeOrigin(a.Position(), a.stance, aJitter),
            bEye = ActorManager::GetEyeOrigin(b.Position(), b.stance, bJitter);
    // Taken before the jitter, so that it doesn't waver.
    distance = Distance(aEye, bEye);
    aSeesB = bSeesA = false;
    // One straight look, without a second try, if either of them detects slowly.
    if (DetectsSlowly(a) || DetectsSlowly(b))
        return LookAlong(aEye, bEye, a, b);
    for (int i = 0; i < CAN_SEE_RAYCAST_SAMPLES && !(aSeesB && bSeesA); ++i)
    {
        // The offsets add up: on the second try a standing soldier's eye may be up to 0.2 m higher
        // or lower than at first. What the first try found stays, since LookAlong only adds to it.
        aEye += Jitter(aJitter);
        bEye += Jitter(bJitter);
        LookAlong(aEye, bEye, a, b);
    }
}

/// Nobody meets leaves from inside, so those that hide one of them don't keep him from seeing the other.
void InteractionTables::Pair::LookAlong(const Vector3& aEye, const Vector3& bEye, const Actor& a,
                                        const Actor& b)
{
    if (solid.IsBlocked(aEye, bEye, GetSolids(a, b)))
        return;
    const bool aSeesOut = !leaves.IsBlocked(aEye, bEye, Layer::SightBlocker),
               bSeesOut = !leaves.IsBlocked(bEye, aEye, Layer::SightBlocker);
    // If b stands among leaves, the line from a is blocked and the one from b is clear: b sees a,
    // but a sees b only while b is highlighted. With leaves around both, neither sees the other.
    aSeesB |= aSeesOut || (bSeesOut && b.IsHighlighted());
    bSeesA |= bSeesOut || (aSeesOut && a.IsHighlighted());
}

/// The lower the score, the more the target deserves attention.
bool ActorManager::ShouldTarget(Actor& actor, Actor& target, float distance, float& modifiedDistance)
{
    constexpr float CAN_HEAR_MOVEMENT_PROXIMITY_SOUNDS_RANGE = 15, parachutePenalty = 150; // metres
    constexpr float sameTarget = 0.8f; // or he'd turn to and fro between two who are equally near
    modifiedDistance = distance + target.visibilityDistanceModifier;
    const Ref<AiActorController> bot = FindBot(actor);
    if (!bot || target.isIgnored)
        return false;
    const bool isSquadTarget = bot->squad && bot->squad->attackTarget == Ref<Actor>(target);
    const bool isClose =
        target.makesProximityMovementNoise && distance < CAN_HEAR_MOVEMENT_PROXIMITY_SOUNDS_RANGE;
    if (!isSquadTarget && !isClose &&
        !(bot->CanSeeActorFOV(target) && bot->CanSeeActorFog(target, modifiedDistance)))
        return false;

    const bool isImportant = target.IsHighPriorityTarget();
    // At 100 m with no modifier, an important target scores 50 and one under a parachute 250, or
    // 40 and 200 if the bot already aims at him. The squad's target scores 0.
    if (isSquadTarget)
        modifiedDistance = 0;
    else if (isImportant)
        modifiedDistance *= 0.5f;
    else if (target.parachuteDeployed)
        modifiedDistance += parachutePenalty;
    if (bot->target == Ref<Actor>(target))
        modifiedDistance *= sameTarget;
    // An equal score isn't enough. The tables must already hold senses for this soldier, as the
    // answer of Find is used unchecked.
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
