/*
 * Turns a bot's situation into a ground velocity. Think decides whether he sprints, Update turns
 * that and his surroundings into bot.movementSpeed, and AiActorController::Velocity multiplies it
 * by GetHeading, which bends around a player of his own team. Halt and SprintFor start timers that
 * the next Think reads. Without a path Velocity is zero, whatever the speed.
 */
#include "ai/mind/BotStride.h"

#include "ai/ways/PathfindingManager.h"
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "core/Layers.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "weapons/Weapon.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float roomAroundPlayer = 1.4f; // metres
}

void BotStride::Start()
{
    isSprinting = false;
    bot.movementSpeed = 0;
    allowAlwaysSprintAction.Stop();
    haltAction.Stop();
}

void BotStride::Update()
{
    constexpr float ACCELERATION = 10;
    const Actor& actor = *bot.actor;
    const Ref<Squad>& squad = bot.squad;
    // The path goes first, because GetWantedSpeed and the stance limits ask whether he still has
    // one.
    if (HasComeToPlayer())
        bot.CancelPath();
    float speed = GetWantedSpeed();
    if (bot.HasPath())
    {
        if (actor.stance != Stance::Stand)
            speed = std::min(speed, actor.stance == Stance::Crouch ? 2.0f : 1.0f);
        speed *= actor.speedMultiplier;
    }
    if (bot.isSquadLeader && squad)
        speed = std::min(speed, squad->GetSpeedRestriction());
    // Slowing down works at once, while speeding up gains 10 per second: a frame of 0.02 s adds at
    // most 0.2. The squad is read unchecked here, so cachedIsFollowing has to imply one.
    const bool atOnce = speed < bot.movementSpeed || bot.IsMeleeCharging() ||
                        (bot.cachedIsFollowing && squad->HasPlayerLeader());
    bot.movementSpeed = atOnce ? speed : MoveTowards(bot.movementSpeed, speed, ACCELERATION * Time::delta);
}

// The first matching case wins, so water comes before strolling, and strolling before a sprint.
// The 0.5 without a path is just where the next ramp starts.
float BotStride::GetWantedSpeed() const
{
    constexpr float UNALERT_WALK_SPEED = 1, STRAFE_TARGET_SPEED = 1.5f, HAS_TARGET_CLOSE_WALK_SPEED = 2,
                    SWIM_SPEED = 4.5f, NORMAL_WALK_SPEED = AiActorController::NORMAL_WALK_SPEED;
    if (!bot.HasPath())
        return 0.5f;
    if (bot.actor->immersedInWater)
        return SWIM_SPEED;
    if (bot.IsStrolling())
        return UNALERT_WALK_SPEED;
    if (isSprinting)
        return Lerp(5.5f, 7, bot.actor->GetBonusSprintAmount()) + (bot.cachedIsFollowing ? 1 : 0);
    if (bot.IsStrafing() || (bot.GetCornerLean() != 0 && bot.isInCqcZone))
        return STRAFE_TARGET_SPEED;
    if (bot.HasSpottedTarget())
        return !bot.IsMeleeCharging() && bot.targetDistance < 50 ? HAS_TARGET_CLOSE_WALK_SPEED
                                                                 : NORMAL_WALK_SPEED;
    // He eases into his place: at 0.3 m the lower bound of 1 replaces 0.6.
    if (bot.cachedIsFollowing)
        return std::clamp(2 * GetDistanceToPlace(), 1.0f, NORMAL_WALK_SPEED);
    return NORMAL_WALK_SPEED;
}

float BotStride::GetDistanceToPlace() const
{
    return Length(bot.squad->GetFollowerPosition(bot) - bot.actor->Position());
}

void BotStride::Think()
{
    isSprinting = ShouldSprint();
}

// The refusals at the top beat even fleeing. isSprinting still holds the previous thought's answer
// here, so it mustn't be cleared before the call.
bool BotStride::ShouldSprint()
{
    constexpr float FOLLOW_START_SPRINT_DISTANCE = 7, FOLLOW_END_SPRINT_DISTANCE = 4; // metres
    const Ref<Squad>& squad = bot.squad;
    if (!bot.modifier.canSprint || bot.isSeated || bot.GetCornerLean() != 0 || bot.FindSmokeTarget() ||
        !haltAction.TrueDone() || bot.IsStrafing())
        return false;
    if (bot.HasSpottedTarget())
        allowAlwaysSprintAction.Start();
    if (bot.IsFleeing())
        return true;
    // Fire refuses while he sprints, so the run has to end once the target is within the weapon's
    // range.
    if (bot.IsMeleeCharging())
        return bot.targetDistance > bot.actor->activeWeapon->configuration.effectiveRange;
    if (bot.IsStrolling())
        return false;
    // Two thresholds keep him from flickering between gaits: at 5 m he runs on if he ran, and
    // walks on if he walked.
    if (bot.cachedIsFollowing)
        return GetDistanceToPlace() >
               (isSprinting ? FOLLOW_END_SPRINT_DISTANCE : FOLLOW_START_SPRINT_DISTANCE);
    if (bot.isSquadLeader && (squad->hostCluster || squad->parentCluster) && !bot.IsTakingFire())
        return true;
    if (bot.isSquadLeader && squad->AreFollowersLaggingBehind())
        return false;
    if (!bot.HasPath())
        return false;
    // No spotted target counts as far away, so he runs along his path. With one at 30 m the
    // distance is no reason, but a running sprintAction or a vehicle to enter is.
    const float distance = bot.HasSpottedTarget() ? bot.targetDistance : 99999;
    return !sprintAction.TrueDone() || distance > 50 || allowAlwaysSprintAction.TrueDone() ||
           bot.IsEnteringVehicle();
}

Vector3 BotStride::GetHeading() const
{
    const Vector3 delta = bot.GetWaypointDelta();
    const Ref<Fighter>& player = ActorManager::instance->player;
    const bool mayMeet =
        !bot.isSeated && player && !player->dead && !player->IsSeated() && player->team == bot.actor->team;
    return Normalize(ToGround(mayMeet ? PassPlayer(delta) : delta));
}

/// Where there is no room at the player's side his comrades wait a step away.
bool BotStride::HasComeToPlayer() const
{
    // Both he and the end of his path must be within the room, so a way that leads on past the
    // leader isn't cut short.
    if (!bot.IsOnPlayerSquad() || bot.isSeated || bot.IsEnteringVehicle() || !bot.HasPath())
        return false;
    const Vector3 place = bot.squad->leader->actor->Position();
    return Distance(place, bot.actor->Position()) < roomAroundPlayer &&
           Distance(place, bot.GetLastWaypoint()) < roomAroundPlayer;
}

/// Nobody holds him up, but the player would see him from inside. So he goes around him, rather behind his
/// back than before his eyes.
Vector3 BotStride::PassPlayer(const Vector3& delta) const
{
    constexpr float room = roomAroundPlayer, reach = 3, storey = 1.5f; // metres
    const Fighter& player = *ActorManager::instance->player;
    const Vector3 to = player.Position() - bot.actor->Position(), flat = ToGround(to);
    if (Length(flat) > reach || std::abs(to.y) > storey || !bot.HasPath())
        return delta;
    // From here on the player is measured along the way and across it, relative to the bot. The
    // goal is looked for beyond the reach, so that it can lie behind the player.
    const Vector3 goal = bot.GetPointOnWay(reach + room) - bot.actor->Position(),
                  way = Normalize(ToGround(goal)), right = Cross({0, 1, 0}, way);
    const float along = Dot(flat, way), aside = Dot(flat, right);
    // He keeps his course if the player is behind him, far enough aside, standing at the goal
    // itself, or farther off than the goal.
    if (along <= 0 || std::abs(aside) >= room || Length(ToGround(goal) - flat) < room ||
        Length(ToGround(goal)) < along)
        return delta;
    // Each side costs its detour, plus or minus how far the player looks that way. With aside 0.4,
    // right costs 1.8 and left 1.0; if the player looks fully left, right falls to 0.8 and left
    // rises to 2.0, so he passes on the right.
    const float beforeHisEyes = Dot(right, Normalize(ToGround(player.controller->FacingDirection())));
    const float side =
        std::abs(aside + room) + beforeHisEyes < std::abs(aside - room) - beforeHisEyes ? 1 : -1;
    // The result is an offset from the bot, not a place. If neither side is open he walks straight
    // on.
    for (const float turn : {side, -side})
        if (const Vector3 past = flat + right * (turn * room); CanStep(past))
            return past;
    return delta;
}

bool BotStride::CanStep(const Vector3& way) const
{
    constexpr Vector3 chest{0, 1.2f, 0};
    const Vector3 place = bot.actor->Position();
    Vector3 end = place + way;
    if (const std::uint32_t graphs = PathfindingManager::GetGraphMask(PathfindingBoxType::Infantry))
    {
        // The end must lie within 0.3 m of walkable ground, and takes its height, so that the line
        // at chest height below follows a slope. Without a map just that line decides.
        const NearestNode nearest = Navigation::GetWorld().FindNearest(end, {.graphs = graphs});
        if (!nearest.node || Length(ToGround(nearest.point - end)) > 0.3f)
            return false;
        end = nearest.point;
    }
    return !Physics::IsBlocked(place + chest, end + chest, Layers::solid);
}

Vector3 AiActorController::Velocity()
{
    if (!HasPath() || actor->JustChangedProneStance())
        return {};
    return blockerAhead ? Vector3() : stride->GetHeading() * movementSpeed;
}

Vector3 AiActorController::SwimInput()
{
    // A swimmer heads straight for his waypoint and doesn't go around the player.
    return HasPath() ? Normalize(ToGround(GetWaypointDelta())) : Vector3();
}

Vector2 AiActorController::ParachuteInput()
{
    if (cachedIsFollowing)
        return ToVector2XZ(squad->leader->actor->Position() - actor->Position());
    return HasPath() ? ToVector2XZ(GetWaypointDelta()) : Vector2();
}

void AiActorController::OnCancelParachute()
{
    parachuteLandPosition = {};
    RecalculatePath();
}

bool AiActorController::IsSprinting()
{
    return stride->isSprinting;
}

void AiActorController::SprintFor(float seconds)
{
    stride->sprintAction.StartLifetime(seconds);
}

void AiActorController::Halt(float duration)
{
    stride->haltAction.StartLifetime(duration);
}

bool AiActorController::ForceStopVehicle()
{
    // The same timer that Halt starts keeps ShouldSprint from answering yes.
    return !stride->haltAction.TrueDone();
}
