/*
 * Turns a bot's view and weapon towards what matters most to him. Each Update picks a wanted
 * direction, turns a steady rotation towards it and lays sway on top, which gives the direction
 * that others read. ThinkOfScan, LookAt and LookDirection change only the wanted direction, so
 * they act gradually and last until FindLookDirection finds something itself. Recoil and Face
 * write the rotation and act at once. The penalty for a new target is an offset that shrinks as
 * its timer runs.
 */
#include "ai/mind/BotAim.h"

#include "ai/ways/CoverPoint.h"
#include "battle/ActorManager.h"
#include "core/SMath.h"
#include "engine/math/Random.h"
#include "places/SpawnPoint.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"
#include "vehicles/guns/MountedWeapon.h"

#include <cmath>

void BotAim::Awake()
{
    timeOffset = Random::Range(0, 10);
}

void BotAim::Start(const Quaternion& heading)
{
    isFrozen = false;
    rotation = heading;
    wantedDirection = heading * Vector3(0, 0, 1);
}

void BotAim::Face(const Vector3& ahead)
{
    direction = wantedDirection = ahead;
    rotation = Quaternion::LookRotation(ahead);
}

void BotAim::Update()
{
    // While frozen not even the sway moves. A wanted direction set meanwhile is kept and takes
    // effect once he is released.
    if (isFrozen)
        return;
    if (const Vector3 found = FindLookDirection(); found != Vector3())
        wantedDirection = found;
    const Quaternion goal = Quaternion::LookRotation(wantedDirection);
    // The damped turn gets slower the nearer it comes, so a constant step towards the goal is
    // added to close the rest of the gap.
    rotation = RotateTowards(SMath::DampSlerp(rotation, goal, 0.005f, Time::delta), goal, 5 * Time::delta);
    const auto t = static_cast<float>(Time::now) + timeOffset;
    // All three frequencies are multiples of 0.1 without a larger common step, so the pattern
    // repeats only after about 63 seconds.
    const Vector3 sway(std::sin(3.1f * t), std::cos(5.3f * t), std::cos(3.7f * t));
    // The sway goes into the direction alone. Added to the rotation it would pile up from frame to
    // frame. The sum is no longer of unit length.
    direction = rotation * Vector3(0, 0, 1) + sway * AiActorController::PARAMETERS.AIM_BASE_SWAY;
}

/// Zero: as before.
Vector3 BotAim::FindLookDirection() const
{
    const Actor& actor = *bot.actor;
    // The cases run by rank: smoke comes first, even for a bot who isn't alert, and a repair comes
    // before a spotted enemy.
    if (const std::optional<Vector3> smoke = bot.FindSmokeTarget())
        return FindSmokeDirection(*smoke);
    const bool isAlert = bot.IsAlert();
    if (isAlert && bot.IsRepairing())
        return bot.targetRepairVehicle->GetTransform().GetPosition() - actor.Position() - Vector3(0, 0.4f, 0);
    if (isAlert && bot.HasSpottedTarget())
        return FindTargetDirection();
    if (isAlert && bot.HasPath() && !actor.IsSeated())
        return bot.GetLookAheadPoint() - actor.CenterPosition();
    if (!isAlert && actor.IsSeated())
        return actor.seat->GetTransform().GetForward();
    // An alert bot with nothing to aim at gets zero here, which leaves his view to ThinkOfScan.
    // One at ease looks along the leg he is walking.
    if (isAlert || !bot.HasPath())
        return {};
    const AiActorController::Leg leg = bot.GetLeg();
    return leg.to - leg.from;
}

Vector3 BotAim::FindSmokeDirection(const Vector3& place) const
{
    const Ref<Weapon>& weapon = bot.actor->activeWeapon;
    if (!weapon || !weapon->unholstered)
        return place - bot.actor->Position();
    const Vector3 muzzle = bot.actor->WeaponMuzzlePosition();
    return place - muzzle + weapon->GetLead(muzzle, place, {});
}

Vector3 BotAim::FindTargetDirection() const
{
    const Actor &actor = *bot.actor, &target = *bot.target;
    const Ref<Weapon>& weapon = actor.activeWeapon;
    if (!weapon || !weapon->unholstered)
        return target.CenterPosition() - actor.CenterPosition();
    const auto t = static_cast<float>(Time::now) + timeOffset;
    const Vector3 swing(std::sin(4.1f * t), std::cos(7.3f * t), std::cos(5.7f * t));
    // The sum isn't normalized, so the swing is a distance at the target and counts for less far
    // away: a sideways swing of 1 is about 6 degrees at 10 metres, but 0.6 at 100.
    return bot.GetTargetAcquiredPosition() - actor.WeaponMuzzlePosition() +
           weapon->GetLead(actor.Position(), target.Position(), target.Velocity()) +
           swing * bot.GetSwingMagnitude();
}

void BotAim::ThinkOfScan()
{
    // StareAt runs the same timer, so no scan turns him away before his stare is over.
    if (!lookAroundDisabledAction.TrueDone() || bot.HasSpottedTarget())
        return;
    bot.LookDirection(LookAround());
    lookAroundDisabledAction.StartLifetime(Random::Range(0.8f, 3));
}

Vector3 BotAim::LookAround() const
{
    const Actor& actor = *bot.actor;
    const Ref<Squad>& squad = bot.squad;
    // With at most 0.2 added to a unit vector, he strays no more than about 12 degrees from the
    // cover's front.
    if (bot.inCover && bot.cover)
        return bot.cover->GetTransform().GetForward() + Random::InsideUnitSphere() * 0.2f;
    const Ref<Weapon>& weapon = actor.activeWeapon;
    if (const auto* const turret = weapon ? dynamic_cast<const MountedWeapon*>(&*weapon) : nullptr;
        turret && turret->IsClampedTurret())
        return turret->GetClampedTurretRandomLookDirection();
    if (squad && !bot.isSquadLeader && Random::Value() < 0.5f)
    {
        const Ref<SpawnPoint> a = ActorManager::RandomSpawnPoint(), b = ActorManager::RandomSpawnPoint();
        // Squaring favours the first point: 0.6 gives 0.36 of the way. From 1 to 1.2 the clamp
        // holds him on the second point, which happens one time in six.
        const float t = Random::Range(0, 1.2f);
        const Vector3 from = a->GetTransform().GetPosition(), to = b->GetTransform().GetPosition();
        return Normalize(from + (to - from) * Clamp01(t * t) - actor.CenterPosition()) +
               Vector3(0, Random::Range(0, 0.2f), 0);
    }
    const bool isSprinting = bot.IsSprinting(),
               keepForward = bot.isSquadLeader || isSprinting || Random::Value() < 0.7f;
    Vector3 look = direction * 0.5f;
    if (!isSprinting)
        look += Random::InsideUnitSphere();
    if (bot.HasPath() && keepForward)
        look += Normalize(bot.Velocity()) * 1.5f;
    // The bias is in metres: with the others 10 metres away on average it adds 1 if he keeps
    // forward and 4 if not, which then outweighs the rest.
    if (squad)
        look += SquadFacingBias() * (keepForward ? 0.1f : 0.4f);
    look = Normalize(look);
    // Looks up or down are flattened, downward ones five times as much: with a random 0.5, a
    // height of 0.5 becomes 0.25, but -0.5 becomes -0.05.
    look.y = isSprinting ? 0 : look.y * Random::Range(0.1f, 1) * (look.y < 0 ? 0.2f : 1);
    return look;
}

/// Away from the others, so that a squad looks in all directions.
Vector3 BotAim::SquadFacingBias() const
{
    Vector3 sum;
    int others = 0;
    for (const Ref<ActorController>& member : bot.squad->members)
        if (member->actor != bot.actor)
        {
            sum += member->actor->Position() - bot.actor->Position();
            ++others;
        }
    return others ? sum * (-1 / static_cast<float>(others)) : Vector3();
}

Vector3 AiActorController::FacingDirection()
{
    return aim->direction;
}

void AiActorController::LookAt(const Vector3& point)
{
    LookDirection(point - actor->Position());
}

void AiActorController::LookDirection(const Vector3& direction)
{
    // This compares the squared length, so anything shorter than 0.01 is dropped and the old
    // direction stays. A point right where he stands gives no direction to turn to.
    if (Dot(direction, direction) > 0.0001f)
        aim->wantedDirection = direction;
}

void AiActorController::StareAt(const Vector3& point, float seconds)
{
    LookAt(point);
    aim->lookAroundDisabledAction.StartLifetime(seconds);
}

bool AiActorController::IsStaring() const
{
    // This is also true for a while after each ordinary scan, since ThinkOfScan starts the same
    // timer.
    return !aim->lookAroundDisabledAction.TrueDone();
}

void AiActorController::FreezeFacingDirection(bool freezes)
{
    aim->isFrozen = freezes;
}

void AiActorController::ApplyRecoil(const Vector3& impulse)
{
    const Vector3 right = Normalize(Cross({0, 1, 0}, aim->direction));
    // Against a forward length of 20, a kick of 1 after the multiplier turns him by about 3
    // degrees. A negative z lifts the aim. Update then brings him back to his target by its usual
    // turning.
    aim->rotation =
        Quaternion::LookRotation(aim->direction * 20 + (Vector3(0, -1, 0) * impulse.z + right * impulse.x) *
                                                           PARAMETERS.RECOIL_MULTIPLIER);
}

/// He needs a while to get his aim on somebody new.
void AiActorController::StartAcquireTargetAimPenaltyAction(float multiplier)
{
    if (!HasTarget())
        return;
    // The miss has a part in a random direction and one along the line of sight, and both grow
    // with the distance. The multiplier changes only the second.
    aim->acquireOffset =
        Random::OnUnitSphere() * (PARAMETERS.ACQUIRE_TARGET_OFFSET_PER_METER * targetDistance) +
        (target->Position() - actor->Position()) *
            (Random::Range(-1, 1) * PARAMETERS.ACQUIRE_TARGET_DEPTH_EXTRA_OFFSET_PER_METER * multiplier *
             modifier.aquireTargetAimOffsetMultiplier);
    aim->acquireAction.StartLifetime(Random::Range(1, 1.2f) * PARAMETERS.ACQUIRE_TARGET_DURATION_BASE +
                                     PARAMETERS.ACQUIRE_TARGET_DURATION_PER_METER * targetDistance);
}

bool AiActorController::IsAcquiringTarget() const
{
    return !aim->acquireAction.TrueDone();
}

Vector3 AiActorController::GetTargetAcquiredPosition() const
{
    const float passed = aim->acquireAction.Ratio();
    // The offset fades slowly at first and fast at the end: at half the time 75 percent of it is
    // left, at nine tenths 19 percent.
    return target->CenterPosition() + aim->acquireOffset * (1 - passed * passed);
}

float AiActorController::GetSwingMagnitude() const
{
    const float swing = actor->activeWeapon ? actor->activeWeapon->configuration.aiAimSwing : 0;
    return swing + (actor->parachuteDeployed ? PARAMETERS.AIM_SWING_PARACHUTING : 0);
}
