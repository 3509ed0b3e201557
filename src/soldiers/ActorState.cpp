/*
 * Gathers what others ask about a soldier most often and keeps it ready. UpdateCachedValues draws
 * on ragdoll, seat and controller and stores the answers; CanBeDamagedBy compares against the
 * stored armour rating, so it is as fresh as the last update. PublishData copies a few facts into
 * the registry entry at his index.
 */
#include "battle/ActorManager.h"
#include "engine/physics/Collider.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "soldiers/body/ActiveRaggy.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"

#include <utility>

void Actor::UpdateCachedValues()
{
    // PreInterpolate counts for the position but not for the velocity, which by then comes from
    // the controller again.
    const bool tumbles = ragdoll->IsRagdoll(), lies = tumbles || ragdoll->state == RaggyState::PreInterpolate;
    cachedPosition = lies && !Iskulou ? ragdoll->Position() : GetTransform().GetPosition();
    cachedIsHighlighted = !highlightAction.TrueDone();
    // Stays unless the seat is enclosed, so an open seat shields him no more than standing does.
    cachedArmorRating = ArmorRating::SmallArms;
    if (seat)
    {
        const Vehicle& vehicle = *seat->vehicle;
        cachedTargetType = vehicle.targetType;
        cachedVelocity = vehicle.Velocity();
        if (seat->enclosed)
            cachedArmorRating = vehicle.armorDamagedBy;
        return;
    }
    cachedTargetType = controller->IsGroupedUp() ? TargetType::InfantryGroup : TargetType::Infantry;
    cachedVelocity = tumbles ? ragdoll->Velocity() : controller->Velocity();
}

/// The capture point where he was last counted stays as the registry has it.
void Actor::PublishData()
{
    ActorData& data = ActorManager::instance->actorData.at(actorIndex);
    data.canCaptureFlag = !dead && CanCapturePoint();
    data.dead = dead;
    data.position = Position();
    data.team = team;
}

Vector3 Actor::CenterPosition() const
{
    if (Iskulou)
        return hitboxColliders.at(0)->GetTransform().GetPosition();
    return ragdoll->HumanBoneTransformActive(HumanBodyBones::Spine).GetPosition();
}

bool Actor::CanBeDamagedBy(const Weapon& weapon) const
{
    // An equal rating is enough.
    return weapon.projectileArmorRating >= cachedArmorRating;
}

float Actor::GetTargetSize() const
{
    return seat ? seat->vehicle->targetSize : 0;
}

FocusType Actor::GetFocusType() const
{
    if (!seat)
        return FocusType::Infantry;
    return seat->vehicle->isHuge ? FocusType::HugeVehicle : FocusType::Vehicle;
}

bool Actor::CanCapturePoint() const
{
    return !seat || seat->vehicle->canCapturePoints;
}

void Actor::ShiftClosestEnemyDistance()
{
    // With 40 gathered, the distance becomes 40 and gathering restarts at 9999; a second call
    // straight after gives 9999.
    closestEnemyDistance = std::exchange(closestEnemyDistancePreShift, 9999.0f);
}
