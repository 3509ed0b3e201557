/*
 * Moves a soldier on the ground and gives his steps sound and softness. UpdateMovement settles the
 * stance, then builds one target from his velocity and passes it through ReachWaypoint and
 * ProjectToGround, each of which may change it, before MoveTo applies it. Obstacles that are too
 * high for a step start a timed climb, which MoveTo then follows in place of the target.
 * SmoothHeight hides sudden changes of height from the eye.
 */
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "engine/animation/Animator.h"
#include "engine/math/Maths.h"
#include "engine/physics/TerrainCollider.h"
#include "engine/platform/Log.h"
#include "level/Splashes.h"
#include "level/SurfaceAudio.h"
#include "soldiers/Actor.h"
#include "soldiers/body/FootstepAudio.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float MOVEMENT_LERP_SPEED = 5, TURN_MOVEMENT_FORWARD_SLERP = 2, OFFSET_RETURN_SPEED = 2,
                HEIGHT_OFFSET_RETURN_SPEED = 5;
constexpr float MAKE_PROXIMITY_NOISE_MOVEMENT_SPEED = 2; // metres per second
// The ray starts 1.5 above the target and is 4 long, so it finds ground down to 2.5 below him.
constexpr float PROJECT_TO_GROUND_THRESHOLD = 1.5f, PROJECT_TO_GROUND_SPHERECAST_RADIUS = 0.3f,
                AUTO_MOVE_FALL_PROJECT_DISTANCE = 4; // metres
// A whole cycle takes 1 / 0.2 = 5 metres and holds two footsteps, one every 2.5 metres.
constexpr float FOOTSTEP_PHASE_PER_SPEED = 0.2f;
} // namespace

void Actor::UpdateMovement(float dt)
{
    UpdateStance();
    const bool isOnGround = controller->OnGround();
    animator->SetBool("touching ground", isOnGround);
    if (!isOnGround)
        return;
    moving = controller->IsMoving();
    animator->SetBool("moving", moving);
    animator->SetBool("sprinting", controller->IsSprinting());
    Walk(dt);

    Vector3 target = GetTransform().GetPosition() + cachedVelocity * dt;
    ReachWaypoint(target, dt);
    // Without projection there is no ground height to record, so his own stands in as the start of
    // a fall.
    if (!controller->ProjectToGround())
        fallStartHeight = Position().y;
    else if (!ladder && !IsClimbingObstacle() && !parachuteDeployed)
        ProjectToGround(target);
    // Bots get this only from ProjectToGround, when there is ground or water under them.
    if (!aiControlled)
        ResetParachuteCountdown();
    if (autoMoveActor)
        MoveTo(target);
    if (originalParent)
        UpdateOffset(dt);
}

void Actor::UpdateStance()
{
    // Water and an open parachute overrule the controller, and prone goes before crouch.
    wantedStance = immersedInWater || parachuteDeployed ? Stance::Stand
                   : controller->Prone()                ? Stance::Prone
                   : controller->Crouch()               ? Stance::Crouch
                                                        : Stance::Stand;
    // The controller may refuse; the old stance then stays and is asked about again at the next
    // update.
    if (wantedStance != stance && controller->ChangeStance(wantedStance))
    {
        if (stance == Stance::Prone || wantedStance == Stance::Prone)
            justChangedProneStanceAction.Start();
        stance = wantedStance;
    }
    animator->SetBool("crouched", stance == Stance::Crouch);
    animator->SetBool("prone", stance == Stance::Prone);
}

/// Leads the animation, and turns his body to where he goes.
void Actor::Walk(float dt)
{
    Transform& body = GetTransform();
    const Vector3 ahead = ToGround(cachedVelocity);
    const float speed = Length(ahead);
    Vector2 local;
    // When he stands still, local remains zero and the animation fades out through the Lerp below.
    if (moving && speed > 0)
    {
        local = ToVector2XZ(body.InverseTransformDirection(ahead));
        // Going backwards he faces away from his path, so he steps back instead of turning round.
        const Vector3 face = local.y < 0 ? -ahead : ahead;
        body.SetRotation(
            Slerp(body.GetRotation(), Quaternion::LookRotation(face), dt * TURN_MOVEMENT_FORWARD_SLERP));
    }
    movement = Lerp(movement, local, dt * MOVEMENT_LERP_SPEED);
    animator->SetFloat("movement x", movement.x);
    animator->SetFloat("movement y", movement.y);
    makesProximityMovementNoise = stance == Stance::Stand && speed > MAKE_PROXIMITY_NOISE_MOVEMENT_SPEED;
}

void Actor::ReachWaypoint(Vector3& target, float dt)
{
    Vector3 waypoint;
    if (!controller->CurrentWaypoint(waypoint))
        return;
    const Vector3 way = ToGround(waypoint - GetTransform().GetPosition());
    // He arrives when the way left is shorter than this step: at 5 metres a second and a dt of
    // 0.02, within 0.1 metres.
    if (Length(way) >= Length(ToGround(cachedVelocity)) * dt)
        return;
    // Lands exactly on the waypoint but keeps the height, which ProjectToGround settles next.
    target = {waypoint.x, target.y, waypoint.z};
    controller->MarkReachedWaypoint();
}

/// Finds the height of the ground ahead: he steps onto it, climbs it, or falls for want of it.
void Actor::ProjectToGround(Vector3& target)
{
    const Ray down{target + Vector3{0, PROJECT_TO_GROUND_THRESHOLD, 0}, -Vector3::up};
    auto ground = Physics::Raycast(down, AUTO_MOVE_FALL_PROJECT_DISTANCE, PROJECT_TO_GROUND_MASK);
    // The thick probe finds the edges that the thin ray passes between.
    if (!ground) // he may stand astride a gap
        ground = Physics::Sweep(Probe::Sphere(down.origin, PROJECT_TO_GROUND_SPHERECAST_RADIUS),
                                down.direction, AUTO_MOVE_FALL_PROJECT_DISTANCE, PROJECT_TO_GROUND_MASK);

    float height = target.y;
    if (ground)
    {
        height = fallStartHeight = ground->point.y;
        MakeSteps(*ground);
    }
    else if (!immersedInWater && recentlyInWaterAction.TrueDone() && justExitedLadderAction.TrueDone())
    {
        FallOver();
        justFellNaturallyAction.Start();
    }
    if (immersedInWater)
        height = std::max(waterHeight - 1.1f, height);
    if (ground || immersedInWater)
        ResetParachuteCountdown();
    // Only fairly level ground more than 0.6 above him is climbed; anything lower is simply
    // stepped onto. This must come before target.y is overwritten, as it compares against the old
    // height.
    if (ground && ground->normal.y > 0.8f && height > target.y + 0.6f)
        ClimbObstacle({target.x, height, target.z});
    target.y = height;
}

void Actor::MakeSteps(const RaycastHit& ground)
{
    footstepPhase += Length(ToGround(cachedVelocity)) * Time::delta * FOOTSTEP_PHASE_PER_SPEED;
    // Keeps just the fraction. A step sounds each time the phase changes halves, as from 0.49 to
    // 0.51 or from 0.99 to 0.01.
    footstepPhase -= std::floor(footstepPhase);
    const bool isUnderHalf = footstepPhase < 0.5f;
    if (isUnderHalf != footstepPhaseUnderHalf)
        PlayFootstep(ground);
    footstepPhaseUnderHalf = isUnderHalf;
}

void Actor::PlayFootstep(const RaycastHit& ground) const
{
    if (muteFootsteps || IsSwimming())
        return;
    // Water goes before terrain, so wading over terrain splashes.
    FootstepAudio::Play(cachedPosition,
                        feetAreInWater                             ? FootstepType::Water
                        : ::IsA<TerrainCollider>(*ground.collider) ? FootstepType::Terrain
                                                                   : FootstepType::Indoor,
                        stance == Stance::Prone, ActorManager::ActorCanSeePlayer(*this),
                        SurfaceAudio::FindStep(ground));
    if (feetAreInWater)
        Splashes::CreateSplashEffect(false, {cachedPosition.x, waterHeight, cachedPosition.z});
}

void Actor::ClimbObstacle(const Vector3& target)
{
    // A very long frame starts no climb.
    if (!moving || !climbObstacleCooldownAction.TrueDone() || Time::delta >= 0.1f)
        return;
    const Vector3 position = GetTransform().GetPosition(), way = target - position;
    climbObstacleFlatDelta = Normalize(ToGround(way));
    climbObstacleDeltaHeight = way.y;
    // Begins 0.2 metres back, to keep clear of the edge while he rises.
    climbObstacleStartPosition = position - climbObstacleFlatDelta * 0.2f;
    StartObstacleClimbingAction();
}

void Actor::StartObstacleClimbingAction()
{
    climbObstacleAction.Start();
    climbObstacleCooldownAction.Start();
    PlayClimbObstacleAnimation();
}

void Actor::PlayClimbObstacleAnimation()
{
    // The animation has its own cooldown, so a climb may run without starting it again.
    if (!climbObstacleAnimationCooldown.TrueDone())
        return;
    climbObstacleAnimationCooldown.Start();
    climbObstacleAnimationAction.Start();
    animator->SetTrigger("climb obstacle");
}

void Actor::CancelClimbObstacle()
{
    climbObstacleAction.Stop();
}

void Actor::MoveTo(const Vector3& target)
{
    if (IsClimbingObstacle()) // up first, then forward
    {
        const float share = climbObstacleAction.Ratio(), rest = 1 - share;
        // The rise is quick at first and the way forward slow: halfway through he has 0.75 of the
        // height but 0.25 of the metre forward. With the 0.2 of the start he ends 0.8 ahead of
        // where he stood.
        GetTransform().SetPosition(climbObstacleStartPosition + climbObstacleFlatDelta * (share * share) +
                                   Vector3{0, climbObstacleDeltaHeight * (1 - rest * rest), 0});
    }
    else if (!std::isfinite(target.x + target.y + target.z))
    {
        Log(LogKind::Warning, "Handling exception, moving to origin. Exception: " + name + " is nowhere");
        // Moved before Die, which reads his position and would pass the bad one on.
        GetTransform().SetPosition({0, 1, 0});
        if (!dead)
            Die({}, {}, true);
    }
    else if (!ladder && !parachuteDeployed)
        GetTransform().SetPosition(target);
}

void Actor::UpdateOffset(float dt)
{
    GetTransform().SetLocalPosition(
        MoveTowards(GetTransform().GetLocalPosition(), parentOffset, OFFSET_RETURN_SPEED * dt));
}

/// Steps lift his body at once, but what is seen of it follows softly.
void Actor::SmoothHeight()
{
    float offset = 0;
    const float height = GetTransform().GetPosition().y, change = height - lastSoldierHeight;
    // Kept up to date even in a seat or on the ground, or the first step afterwards would take in
    // the whole difference.
    lastSoldierHeight = height;
    if (!seat && !fallenOver)
    {
        offset = animatedSoldierHeightOffset;
        // A step up of 0.3 lowers what is seen by 0.3, which then returns to 0 at 5 a second. A
        // climb adds nothing, since MoveTo already makes it smooth.
        if (!IsClimbingObstacle())
            offset = std::clamp(offset - change, -0.5f, 1.5f);
        offset = MoveTowards(offset, 0, HEIGHT_OFFSET_RETURN_SPEED * Time::delta);
    }
    if (offset != animatedSoldierHeightOffset)
        animatedParentObject->SetLocalPosition({0, offset, 0});
    animatedSoldierHeightOffset = offset;
}
