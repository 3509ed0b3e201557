/*
 * Moves a soldier over the ground. Update settles his stance and animation, then takes the place
 * his velocity would bring him to as a target, which ReachWaypoint and ProjectToGround may correct
 * before MoveTo puts him there. ProjectToGround also decides whether he climbs an obstacle or
 * falls over, and it records the height from which a later fall is measured. SmoothHeight works
 * apart from this: it shifts the visible body against sudden changes of height and lets the shift
 * fade.
 */
#include "soldiers/sides/ActorMovement.h"

#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "core/Layers.h"
#include "engine/animation/Animator.h"
#include "engine/math/Maths.h"
#include "engine/physics/TerrainCollider.h"
#include "engine/platform/Log.h"
#include "level/Splashes.h"
#include "level/SurfaceAudio.h"
#include "soldiers/Actor.h"
#include "soldiers/body/FootstepAudio.h"
#include "soldiers/sides/ActorFall.h"
#include "soldiers/sides/ActorLadder.h"
#include "soldiers/sides/ActorObstacles.h"
#include "soldiers/sides/ActorParachute.h"
#include "soldiers/sides/ActorWater.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float MOVEMENT_LERP_SPEED = 5, TURN_MOVEMENT_FORWARD_SLERP = 2, OFFSET_RETURN_SPEED = 2,
                HEIGHT_OFFSET_RETURN_SPEED = 5;
constexpr float MAKE_PROXIMITY_NOISE_MOVEMENT_SPEED = 2; // metres per second
constexpr float PROJECT_TO_GROUND_THRESHOLD = 1.5f, PROJECT_TO_GROUND_SPHERECAST_RADIUS = 0.3f,
                AUTO_MOVE_FALL_PROJECT_DISTANCE = 4; // metres
} // namespace

void ActorMovement::Update()
{
    // The stance is settled in the air as well; everything after the ground check needs ground
    // under him.
    UpdateStance();
    const bool isOnGround = actor.controller->OnGround();
    actor.animator->SetBool("touching ground", isOnGround);
    if (!isOnGround)
        return;
    actor.moving = actor.controller->IsMoving();
    actor.animator->SetBool("moving", actor.moving);
    actor.animator->SetBool("sprinting", actor.controller->IsSprinting());
    Walk();

    Vector3 target = actor.GetTransform().GetPosition() + actor.Velocity() * Time::delta;
    ReachWaypoint(target);
    // When the controller wants no projection, his own height serves as the start of a possible
    // fall. Otherwise ProjectToGround sets it from the ground it finds.
    if (!actor.controller->ProjectToGround())
        actor.fall->startHeight = actor.Position().y;
    else if (!actor.ladder && !actor.IsClimbingObstacle() && !actor.parachuteDeployed)
        ProjectToGround(target);
    // A player's countdown restarts whenever he touches ground. For the AI, walking restarts it
    // only where ProjectToGround finds ground or water.
    if (!actor.aiControlled)
        actor.parachute->ResetCountdown();
    // Without autoMoveActor the target is not applied, but the steps above still make footsteps,
    // falls and climbs happen.
    if (actor.autoMoveActor)
        MoveTo(target);
    if (actor.originalParent)
        UpdateOffset();
}

void ActorMovement::UpdateStance()
{
    // Water and an open parachute override what the controller asks for, and prone goes before
    // crouch if it asks for both.
    const Stance wanted = actor.immersedInWater || actor.parachuteDeployed ? Stance::Stand
                          : actor.controller->Prone()                      ? Stance::Prone
                          : actor.controller->Crouch()                     ? Stance::Crouch
                                                                           : Stance::Stand;
    // The controller may refuse the change. The old stance then stays, and the next update tries
    // again.
    if (wanted != actor.stance && actor.controller->ChangeStance(wanted))
    {
        if (actor.stance == Stance::Prone || wanted == Stance::Prone)
            justChangedProneStanceAction.Start();
        actor.stance = wanted;
    }
    actor.animator->SetBool("crouched", actor.stance == Stance::Crouch);
    actor.animator->SetBool("prone", actor.stance == Stance::Prone);
}

/// Leads the animation, and turns his body to where he goes.
void ActorMovement::Walk()
{
    Transform& body = actor.GetTransform();
    const Vector3 ahead = ToGround(actor.Velocity());
    const float speed = Length(ahead);
    Vector2 local;
    if (actor.moving && speed > 0)
    {
        local = ToVector2XZ(body.InverseTransformDirection(ahead));
        // When he walks backwards he turns towards the opposite of his way. Otherwise his body
        // would swing round and the backward walk would become a forward one.
        const Vector3 face = local.y < 0 ? -ahead : ahead;
        body.SetRotation(Slerp(body.GetRotation(), Quaternion::LookRotation(face),
                               Time::delta * TURN_MOVEMENT_FORWARD_SLERP));
    }
    // Closes a part of the gap in each update, a tenth of it at a delta of 0.02 seconds, so the
    // walking animation does not jump when he changes direction.
    stride = Lerp(stride, local, Time::delta * MOVEMENT_LERP_SPEED);
    actor.animator->SetFloat("movement x", stride.x);
    actor.animator->SetFloat("movement y", stride.y);
    actor.makesProximityMovementNoise =
        actor.stance == Stance::Stand && speed > MAKE_PROXIMITY_NOISE_MOVEMENT_SPEED;
}

void ActorMovement::ReachWaypoint(Vector3& target)
{
    Vector3 waypoint;
    if (!actor.controller->CurrentWaypoint(waypoint))
        return;
    const Vector3 way = ToGround(waypoint - actor.GetTransform().GetPosition());
    // Reached means nearer than this update's travel: at 6 metres per second and a delta of 0.02
    // seconds that is 0.12 metres. The target is then set onto the waypoint, so that he does not
    // overshoot it, but it keeps its own height for ProjectToGround to settle.
    if (Length(way) >= Length(ToGround(actor.Velocity())) * Time::delta)
        return;
    target = {waypoint.x, target.y, waypoint.z};
    actor.controller->MarkReachedWaypoint();
}

/// Finds the height of the ground ahead: he steps onto it, climbs it, or falls for want of it.
void ActorMovement::ProjectToGround(Vector3& target)
{
    // The ray starts 1.5 metres above the target and is 4 metres long, so it finds ground from 1.5
    // metres above to 2.5 metres below him.
    const Ray down{target + Vector3{0, PROJECT_TO_GROUND_THRESHOLD, 0}, -Vector3::up};
    auto ground = Physics::Raycast(down, AUTO_MOVE_FALL_PROJECT_DISTANCE, Layers::walkable);
    if (!ground) // he may stand astride a gap
        ground = Physics::Sweep(Probe::Sphere(down.origin, PROJECT_TO_GROUND_SPHERECAST_RADIUS),
                                down.direction, AUTO_MOVE_FALL_PROJECT_DISTANCE, Layers::walkable);

    float height = target.y;
    if (ground)
    {
        // The start of a fall moves along with the ground, so walking down a long slope adds up to
        // no drop.
        height = actor.fall->startHeight = ground->point.y;
        MakeSteps(*ground);
    }
    else if (!actor.immersedInWater && actor.water->recentlyInWaterAction.TrueDone() &&
             actor.climbing->justExitedAction.TrueDone())
    {
        // He falls over only if there is no water around him, he has not just been in it, and he
        // has not just got off a ladder at one of its ends.
        actor.FallOver();
        actor.fall->justFellNaturallyAction.Start();
    }
    // In water he sinks no deeper than 1.1 metres below the surface: with the water at 10 he is
    // held at 8.9, but ground at 9.5 lifts him to 9.5.
    if (actor.immersedInWater)
        height = std::max(actor.waterHeight - 1.1f, height);
    if (ground || actor.immersedInWater)
        actor.parachute->ResetCountdown();
    // Ground more than 0.6 metres above the target has to be climbed, provided it is flatter than
    // about 37 degrees. Anything lower is taken at once as a step. Once the climb has begun,
    // MoveTo follows it instead of the target.
    if (ground && ground->normal.y > 0.8f && height > target.y + 0.6f)
        actor.obstacles->Climb({target.x, height, target.z});
    target.y = height;
}

/// In every round of walking one foot strikes the ground at its beginning, the other at its middle.
void ActorMovement::MakeSteps(const RaycastHit& ground)
{
    constexpr float slowest = 0.3f; // metres per second: whoever turns on the spot is not heard
    const bool isUnderHalf = actor.animator->GetStatePhase() < 0.5f;
    // A phase going from 0.48 to 0.52 gives one footstep, and from 0.98 to 0.02 the other. The
    // half is stored even if he is too slow to be heard, so a change missed then is not made up
    // for later.
    if (isUnderHalf != footstepPhaseUnderHalf && Length(ToGround(actor.Velocity())) > slowest)
        PlayFootstep(ground);
    footstepPhaseUnderHalf = isUnderHalf;
}

void ActorMovement::PlayFootstep(const RaycastHit& ground) const
{
    if (actor.muteFootsteps || actor.IsSwimming())
        return;
    FootstepAudio::Play(actor.Position(),
                        actor.feetAreInWater                       ? FootstepType::Water
                        : ::IsA<TerrainCollider>(*ground.collider) ? FootstepType::Terrain
                                                                   : FootstepType::Indoor,
                        actor.stance == Stance::Prone, ActorManager::ActorCanSeePlayer(actor),
                        SurfaceAudio::FindStep(ground));
    if (actor.feetAreInWater)
        Splashes::CreateSplashEffect(false, {actor.Position().x, actor.waterHeight, actor.Position().z});
}

void ActorMovement::MoveTo(const Vector3& target)
{
    // A climb has its own path and goes before the target, even before the check for a broken one.
    if (actor.IsClimbingObstacle())
        actor.obstacles->Move();
    else if (!std::isfinite(target.x + target.y + target.z))
    {
        Log(LogKind::Warning,
            "Handling exception, moving to origin. Exception: " + actor.name + " is nowhere");
        actor.GetTransform().SetPosition({0, 1, 0});
        if (!actor.dead)
            actor.Die({}, {}, true);
    }
    else if (!actor.ladder && !actor.parachuteDeployed)
        actor.GetTransform().SetPosition(target);
}

void ActorMovement::UpdateOffset()
{
    // Measured below his parent, so he drifts back to his place at 2 metres per second however the
    // parent itself moves.
    actor.GetTransform().SetLocalPosition(MoveTowards(actor.GetTransform().GetLocalPosition(), parentOffset,
                                                      OFFSET_RETURN_SPEED * Time::delta));
}

/// Steps lift his body at once, but what is seen of it follows softly.
void ActorMovement::SmoothHeight()
{
    float offset = 0;
    const float height = actor.GetTransform().GetPosition().y, change = height - lastHeight;
    lastHeight = height;
    if (!actor.seat && !actor.fallenOver)
    {
        offset = heightOffset;
        // A step up of 0.3 metres shifts the visible body down by 0.3, so at first it stays where
        // it was; at 5 metres per second the shift is gone after 0.06 seconds. A climb adds no
        // shift, because its path is smooth already.
        if (!actor.IsClimbingObstacle())
            offset = std::clamp(offset - change, -0.5f, 1.5f);
        offset = MoveTowards(offset, 0, HEIGHT_OFFSET_RETURN_SPEED * Time::delta);
    }
    if (offset != heightOffset)
        actor.animatedParentObject->SetLocalPosition({0, offset, 0});
    heightOffset = offset;
}

bool Actor::JustChangedProneStance() const
{
    return !movement->justChangedProneStanceAction.TrueDone();
}

float Actor::GetBonusSprintAmount() const
{
    // Nothing for the first three quarters of the delay, then an even rise: a ratio of 0.875 gives
    // 0.5. With the default of 25 seconds the rise begins after 18.75.
    return movement->bonusSprintAction.TrueDone()
               ? 1
               : Clamp01((movement->bonusSprintAction.Ratio() - 0.75f) * 4);
}
