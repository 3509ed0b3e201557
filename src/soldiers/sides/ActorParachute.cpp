/*
 * Opens a parachute, steers it and cuts it on landing. The code for walking, ladders and lying
 * calls ResetCountdown, so canUseAction runs out only once he has been without such support for a
 * while; Update then opens the canopy if the controller asks for it. Control bends the velocity
 * towards the input, and Glide makes the move and tells whether he has landed.
 */
#include "soldiers/sides/ActorParachute.h"

#include "core/Extensions.h"
#include "core/Layers.h"
#include "engine/animation/Animation.h"
#include "engine/animation/Animator.h"
#include "engine/math/Maths.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Transform.h"
#include "soldiers/Actor.h"
#include "soldiers/body/ActiveRaggy.h"
#include "soldiers/sides/ActorFall.h"
#include "soldiers/sides/ActorObstacles.h"

namespace
{
constexpr float PARACHUTE_FALL_SPEED = 13, PARACHUTE_MOVE_SPEED = 7, PARACHUTE_ACCELERATION = 10;
}

void ActorParachute::ResetCountdown()
{
    // An AI soldier draws a new delay at each call, so a group that jumps together does not open
    // at the same moment. A player keeps his delay.
    canUseAction.StartLifetime(actor.aiControlled ? Random::Range(1, 2) : canUseAction.lifetime);
}

bool Actor::CanDeployParachute()
{
    // The AI opens a parachute only out of a fall, and not before stunAction has run out.
    if (aiControlled && (!fallenOver || !parachute->stunAction.TrueDone()))
        return false;
    return canDeployParachute && !seat && parachute->canUseAction.Done() && !parachuteDeployed;
}

void ActorParachute::Update()
{
    // Someone who hangs under the canopy as a ragdoll is put on his feet once it has had its
    // second to open, at the place of the ragdoll, which may have moved away from his own
    // transform.
    if (actor.parachuteDeployed && deployAction.TrueDone() && actor.fallenOver)
        actor.InstantGetUpAtPosition(actor.Iskulou ? actor.GetTransform().GetPosition()
                                                   : actor.ragdoll->Position());
    if (actor.CanDeployParachute() && actor.controller->DeployParachute())
        actor.DeployParachute();
}

void Actor::DeployParachute()
{
    if (parachuteDeployed)
        return;
    CancelClimbObstacle();
    // The glide begins with the speed he falls at, and Control brakes it from there.
    parachute->velocity = Velocity();
    parachuteAnimation->Play();
    parachuteRenderer->SetEnabled(isRendered);
    parachuteDeployed = true;
    parachute->deployAction.Start();
    animator->SetBool("parachute", true);
    ForceStance(Stance::Stand);
    controller->DisableMovement();
}

void Actor::CutParachutes()
{
    if (!parachuteDeployed)
        return;
    parachuteRenderer->SetEnabled(false);
    parachuteDeployed = false;
    // The glide itself does not count as a fall; what he drops after the cut is measured from
    // here.
    fall->startHeight = Position().y;
    animator->SetBool("parachute", false);
    controller->EnableMovement();
    controller->OnCancelParachute();
}

void ActorParachute::Control()
{
    const Vector2 input = actor.controller->ParachuteInput();
    // The AI gives its direction in the axes of the world, and it is normalised to full speed. A
    // player's input is turned to where he faces.
    Vector3 wanted = ToVector3XZ(input);
    if (actor.aiControlled)
        wanted = Normalize(wanted);
    else
    {
        const Vector3 ahead = Normalize(ToGround(actor.controller->FacingDirection()));
        wanted = Cross(ahead, Vector3::up) * input.x + ahead * input.y;
    }
    wanted = wanted * PARACHUTE_MOVE_SPEED - Vector3{0, PARACHUTE_FALL_SPEED, 0};
    // The velocity changes by at most 10 metres per second in a second: from rest to the full 13
    // downwards takes 1.3 seconds.
    velocity = MoveTowards(velocity, wanted, PARACHUTE_ACCELERATION * Time::delta);

    if (Glide(velocity * Time::delta))
        actor.CutParachutes();
}

bool ActorParachute::Glide(const Vector3& step)
{
    if (!actor.aiControlled)
    {
        // The controller deals with collisions on a player's move, so asking for the ground comes
        // after it.
        actor.controller->Move(step);
        return actor.controller->OnGround();
    }
    const Vector3 position = actor.GetTransform().GetPosition(), next = position + step;
    const Vector3 knees = next + Vector3::up; // he may have opened it while he slid down a slope
    // The short line down to the next place finds ground that the step would end beneath, the
    // sphere finds what lies along the way. After a hit he stays at his last free place.
    const bool hasLanded =
        Physics::IsBlocked(knees, next, Layers::walkable) ||
        Physics::Sweep(Probe::Sphere(position, 0.3f), Normalize(step), Length(step), Layers::walkable);
    if (!hasLanded)
        actor.GetTransform().SetPosition(next);
    return hasLanded;
}

/// It leans against the glide, and each one sways in its own way.
void ActorParachute::Sway()
{
    if (!actor.Iskulou)
        actor.parachuteParent->SetPosition(
            actor.ragdoll->HumanBoneTransformActive(HumanBodyBones::Head).GetPosition());
    // The remainder picks a different course through the noise for soldiers with different ids,
    // while those exactly 1000 apart sway alike.
    const float own = static_cast<float>(actor.GetId() % 1000), now = static_cast<float>(Time::now);
    const Vector3 sway{Noise(own, now * 0.33f) - 0.5f, 1, Noise(now * 0.37f, own) - 0.5f};
    // Subtracting half the direction of the glide tilts the top of the canopy backwards; in a
    // straight drop it tilts nothing.
    const Vector3 up = sway - Normalize(velocity) * 0.5f;
    actor.parachuteParent->SetRotation(
        Quaternion::LookRotation(ProjectOnPlane(Vector3::forward, Normalize(up)), up));
}
