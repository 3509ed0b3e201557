/*
 * Finds what a guided weapon should home in on. Update runs at the scan rate, settles which way to
 * look and calls Scan, which keeps, drops or replaces the vehicle target and moves the point
 * target. A lock is simply a vehicle target held while lockTargetAction runs out, so whatever
 * restarts that timer breaks the lock. LateUpdate then shows the marks to the player who uses the
 * weapon, CanFire turns the same state into permission to shoot, and Guide hands it to a new
 * missile.
 */
#include "weapons/TargetTracker.h"

#include "battle/ActorManager.h"
#include "core/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/TemplatePreparation.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"
#include "weapons/projectiles/TargetSeekingMissile.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float BOTS_MAX_DOT_FOV = 0.95f, POINT_TARGET_MAX_DISTANCE = 99999;

// A direction lies inside the cone when its dot product with the axis exceeds this value. A cone
// of 20 degrees gives the cosine of 10, about 0.985.
float HalfConeCosine(float degrees)
{
    return std::cos(degrees / 2 / degreesPerRadian);
}

Vector3 FindEnd(const Ray& ray)
{
    const auto hit = Physics::Raycast(ray, POINT_TARGET_MAX_DISTANCE, Layers::solid);
    // With nothing solid in the way the result is a point far along the ray, so callers get a
    // usable position either way.
    return hit ? hit->point : ray.origin + ray.direction * POINT_TARGET_MAX_DISTANCE;
}

void Show(const Ref<GameObject>& object, bool shown)
{
    // Calling SetActive just on a change makes this cheap to run per frame. An unassigned object
    // is skipped.
    if (object && object->IsActiveSelf() != shown)
        object->SetActive(shown);
}
} // namespace

void Describe(Enum<LockType>& type)
{
    type.Value("Vehicle", LockType::Vehicle)
        .Value("Point", LockType::Point)
        .Value("VehicleOrPoint", LockType::VehicleOrPoint);
}

void TargetTracker::Describe(Class<TargetTracker>& type)
{
    type.Field("fieldOfView", &TargetTracker::fieldOfView);
    type.Field("scanFrequency", &TargetTracker::scanFrequency);
    type.Field("lockTime", &TargetTracker::lockTime);
    type.Field("requireAim", &TargetTracker::requireAim);
    type.Field("requireLockToFire", &TargetTracker::requireLockToFire);
    type.Field("onlyLockWhenWeaponIsEquipped", &TargetTracker::onlyLockWhenWeaponIsEquipped);
    type.Field("useMountedWeaponUserLook", &TargetTracker::useMountedWeaponUserLook);
    type.Field("lockOntoEmptyVehicles", &TargetTracker::lockOntoEmptyVehicles);
    type.Field("maxPointTargetAngle", &TargetTracker::maxPointTargetAngle);
    type.Field("trackingPositionIndicator", &TargetTracker::trackingPositionIndicator);
    type.Field("pointTargetPositionIndicator", &TargetTracker::pointTargetPositionIndicator);
    type.Field("activateWhenLocking", &TargetTracker::activateWhenLocking);
    type.Field("activateWhenLocked", &TargetTracker::activateWhenLocked);
    type.Field("activateWhenPointTargetInRange", &TargetTracker::activateWhenPointTargetInRange);
    type.Field("activateWhenPointTargetOutOfRange", &TargetTracker::activateWhenPointTargetOutOfRange);
    type.Field("updatePositionIndicatorEveryFrame", &TargetTracker::updatePositionIndicatorEveryFrame);
    type.Field("lockType", &TargetTracker::lockType);
}

void TargetTracker::Awake()
{
    weapon = GetGameObject().FindInParents<Weapon>();
    if (!weapon)
        return Destroy(*this);
    // The weapon learns of its tracker here. Without a weapon among the parents the component has
    // removed itself already.
    weapon->targetTracker = *this;
    // The cosines and timers are worked out once, so changing the fields after Awake has no effect
    // on them.
    dotFov = HalfConeCosine(fieldOfView);
    maxPointTargetDot = HalfConeCosine(maxPointTargetAngle);
    // A smaller cosine is a wider cone. With 20 degrees the player has 0.985 and a bot on a
    // mounted weapon 0.95, about 18 degrees to either side. On a carried weapon 0 lets a bot pick
    // anything in front of it.
    botDotFov = weapon->IsMountedWeapon() ? std::min(dotFov, BOTS_MAX_DOT_FOV) : 0;
    scanAction.lifetime = 1 / scanFrequency;
    lockTargetAction.lifetime = lockTime;
}

/// The marks stand in the world, and not before the player's eye like the weapon.
void TargetTracker::Start()
{
    for (const Ref<Transform>& mark : {trackingPositionIndicator, pointTargetPositionIndicator})
        if (mark)
            TemplatePreparation::SetupRecursiveLayer(*mark, Layer::Scenery);
}

bool TargetTracker::CanFire() const
{
    // When a lock is required, a point within range will do as well, unless the type is Vehicle,
    // for which PointTargetIsAvailable is false.
    return !requireLockToFire || (lockType != LockType::Point && TargetIsLocked()) ||
           PointTargetIsAvailable();
}

bool TargetTracker::TrackerIsEnabled() const
{
    // Bots don't depend on aiming: they track once their controller has spotted a target. The user
    // is tested first because a weapon may have none.
    if (!weapon->UserIsPlayer())
        return weapon->user && weapon->GetUserController().HasSpottedTarget();
    // While a mounted weapon looks straight ahead by default, it tracks without being aimed.
    return !requireAim || weapon->aiming || (useMountedWeaponUserLook && useDefaultForwardUserLook);
}

bool TargetTracker::VehicleTrackerIsEnabled() const
{
    return lockType != LockType::Point && !(onlyLockWhenWeaponIsEquipped && !weapon->unholstered) &&
           TrackerIsEnabled();
}

/// A short tap of the aim lets the tracker look straight ahead again.
void TargetTracker::Update()
{
    // The aim below is sampled at the scan rate too, not per frame.
    if (!weapon || !weapon->user || !scanAction.TrueDone())
        return;
    const Actor& user = *weapon->user;
    const bool aiming = user.aiControlled || (user.activeWeapon == weapon && user.IsAiming());
    if (aiming && !wasAiming)
        tapAimingAction.Start();
    else if (aiming)
        useDefaultForwardUserLook = false;
    else if (wasAiming)
        useDefaultForwardUserLook = !tapAimingAction.TrueDone();
    wasAiming = aiming;
    scanAction.Start();
    Scan();
}

void TargetTracker::Scan()
{
    // Origin and direction must be set before the visibility tests below, which read them.
    trackerOrigin = GetTransform().GetPosition();
    // A carried weapon follows its user's look. A mounted one does so if the option is set and the
    // default forward look is off, and otherwise uses its own forward axis.
    const bool alongLook =
        !weapon->IsMountedWeapon() || (useMountedWeaponUserLook && !useDefaultForwardUserLook);
    trackerDirection =
        alongLook ? weapon->GetUserController().FacingDirection() : GetTransform().GetForward();
    if (!VehicleTrackerIsEnabled())
    {
        vehicleTarget = {};
        // Restarting the timer while tracking is off means that a later target needs the full lock
        // time.
        lockTargetAction.Start();
    }
    else if (!CanSeeCurrentTarget())
    {
        // Reached when there is no target or it can't be seen now. Even if the same vehicle is
        // found again, the lock starts from zero. While the target stays visible this branch is
        // skipped and the timer runs on.
        vehicleTarget = FindNewTarget();
        lockTargetAction.Start();
    }
    if (vehicleTarget)
        vehicleTarget->MarkAsBeingLocked();
    if (HasPointTarget())
    {
        // When tracking is off, the point stays where it was last set, but its angle and line of
        // sight are still refreshed.
        if (TrackerIsEnabled())
            pointTarget = FindEnd({trackerOrigin, trackerDirection});
        UpdatePointTargetLOS();
    }
    if (!updatePositionIndicatorEveryFrame)
        UpdateTrackingPositionIndicator();
}

void TargetTracker::UpdatePointTargetLOS()
{
    const Vector3 way = Normalize(pointTarget - trackerOrigin);
    // Measured against the tracker's own forward axis and not the look, so a user who looks far to
    // the side of a mounted launcher puts the point out of range.
    pointTargetIsInDotRange = Dot(way, GetTransform().GetForward()) > maxPointTargetDot;
    // Inside the cone this is the first solid thing on the way to the point, which may lie nearer
    // than the point itself.
    pointTargetLos = pointTargetIsInDotRange ? FindEnd({trackerOrigin, way}) : pointTarget;
}

bool TargetTracker::CanSeeCurrentTarget() const
{
    return vehicleTarget && CanSeeVehicle(*vehicleTarget);
}

bool TargetTracker::CanSeeVehicle(const Vehicle& vehicle) const
{
    // Countermeasures hide a vehicle altogether, so a running lock is lost at the next scan.
    if (vehicle.CountermeasuresAreActive())
        return false;
    const Vector3 way = vehicle.GetLockPoint().GetPosition() - GetTransform().GetPosition();
    const float cone = weapon->UserIsAI() ? botDotFov : dotFov;
    // The angle is tested first, which spares the raycast for vehicles outside the cone. The ray
    // ends at the lock point, so things behind it don't block the view.
    return Dot(Normalize(way), trackerDirection) > cone &&
           !Physics::Raycast({trackerOrigin, Normalize(way)}, Length(way), Layers::opaque);
}

/// The vehicle in which a bot's target sits comes first.
Ref<Vehicle> TargetTracker::FindNewTarget() const
{
    std::vector<Ref<Vehicle>> candidates = GetSortedTargets();
    if (weapon->UserIsAI())
        if (const Ref<Actor> target = weapon->GetUserController().GetTarget();
            target && !target->dead && target->seat)
            candidates.insert(candidates.begin(), target->seat->vehicle);
    const auto found = std::ranges::find_if(
        candidates, [&](const Ref<Vehicle>& vehicle) { return CanSeeVehicle(*vehicle); });
    return found == candidates.end() ? Ref<Vehicle>() : *found;
}

std::vector<Ref<Vehicle>> TargetTracker::GetSortedTargets() const
{
    std::vector<std::pair<float, Ref<Vehicle>>> ranked;
    for (const Ref<Vehicle>& vehicle : ActorManager::instance->vehicles)
    {
        const Effectiveness effectiveness = weapon->EffectivenessAgainst(vehicle->targetType);
        if ((!lockOntoEmptyVehicles && vehicle->IsEmpty()) || vehicle->ownerTeam == weapon->user->team ||
            effectiveness == Effectiveness::No)
            continue;
        const float distance = Length(vehicle->GetTransform().GetPosition() - GetTransform().GetPosition());
        // The bonus lets a preferred target win over a nearer one: at a distance of 600 it ranks
        // as 100, ahead of an ordinary one at 200.
        ranked.emplace_back(distance - (effectiveness == Effectiveness::Preferred ? 500 : 0), vehicle);
    }
    // Sorts by the rank alone. Vehicles with equal rank keep their order from the manager's list.
    std::ranges::stable_sort(ranked, {}, [](const auto& entry) { return entry.first; });
    std::vector<Ref<Vehicle>> targets;
    for (const auto& [key, vehicle] : ranked)
        targets.push_back(vehicle);
    return targets;
}

void TargetTracker::UpdateTrackingPositionIndicator()
{
    if (trackingPositionIndicator && vehicleTarget)
        trackingPositionIndicator->SetPosition(vehicleTarget->GetLockPoint().GetPosition());
    // The point's mark moves while no vehicle is targeted; with one it stays where it was.
    if (pointTargetPositionIndicator && !vehicleTarget && HasPointTarget())
        pointTargetPositionIndicator->SetPosition(pointTargetLos);
}

/// Nobody sees the marks of others, least of all around himself.
void TargetTracker::LateUpdate()
{
    if (updatePositionIndicatorEveryFrame)
        UpdateTrackingPositionIndicator();
    const bool isOwn = weapon && weapon->UserIsPlayer();
    // The first two marks exclude each other: one needs a target without a lock, the other a lock.
    Show(activateWhenLocking, isOwn && vehicleTarget && !TargetIsLocked());
    Show(activateWhenLocked, isOwn && TargetIsLocked());
    Show(activateWhenPointTargetInRange, isOwn && PointTargetIsAvailable());
    Show(activateWhenPointTargetOutOfRange, isOwn && HasPointTarget() && !pointTargetIsInDotRange);
}

void TargetTracker::Guide(TargetSeekingMissile& missile)
{
    // Old trackers go first, so that a missile with neither a lock nor a point to follow ends up
    // with none. A lock takes precedence over the point.
    missile.ClearTrackers();
    if (TargetIsLocked())
        missile.SetTrackerTarget(vehicleTarget);
    else if (HasPointTarget())
        missile.SetPointTargetProvider(*this);
}
