/*
 * Opens, steers and closes a soldier's parachute. A countdown, put back whenever he has footing,
 * must run out before CanDeployParachute lets the controller open it. From then on
 * ControlParachute moves him by parachuteVelocity, which SwayParachute also reads for the tilt,
 * until ground or CutParachutes ends the glide.
 */
#include "core/Extensions.h"
#include "engine/animation/Animation.h"
#include "engine/animation/Animator.h"
#include "engine/math/Maths.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "soldiers/Actor.h"
#include "soldiers/body/ActiveRaggy.h"

namespace
{
constexpr float PARACHUTE_FALL_SPEED = 13, PARACHUTE_MOVE_SPEED = 7, PARACHUTE_ACCELERATION = 10;
}

void Actor::ResetParachuteCountdown()
{
    // Bots draw a new delay each time, so they don't all open together; the player keeps his
    // lifetime.
    canUseParachuteAction.StartLifetime(aiControlled ? Random::Range(1, 2) : canUseParachuteAction.lifetime);
}

bool Actor::CanDeployParachute()
{
    // A bot opens it only once he is tumbling and no longer stunned.
    if (aiControlled && (!fallenOver || !parachuteDeployStunAction.TrueDone()))
        return false;
    return canDeployParachute && !seat && canUseParachuteAction.Done() && !parachuteDeployed;
}

void Actor::UpdateParachute()
{
    // Whoever opened it as a ragdoll is stood up under it after the deploy action, where his
    // ragdoll now is.
    if (parachuteDeployed && parachuteDeployAction.TrueDone() && fallenOver)
        InstantGetUpAtPosition(Iskulou ? GetTransform().GetPosition() : ragdoll->Position());
    if (CanDeployParachute() && controller->DeployParachute())
        DeployParachute();
}

void Actor::DeployParachute()
{
    if (parachuteDeployed)
        return;
    climbObstacleAction.Stop();
    // The glide starts from his own velocity, so a fall at 33 takes (33 - 13) / 10 = 2 seconds to
    // slow to 13.
    parachuteVelocity = Velocity();
    parachuteAnimation->Play();
    parachuteRenderer->SetEnabled(isRendered);
    parachuteDeployed = true;
    parachuteDeployAction.Start();
    animator->SetBool("parachute", true);
    ForceStance(Stance::Stand);
    controller->DisableMovement();
}

void Actor::CutParachutes()
{
    // Makes it harmless to call without a parachute, as Die and GetOnLadderAtHeight do.
    if (!parachuteDeployed)
        return;
    parachuteRenderer->SetEnabled(false);
    parachuteDeployed = false;
    animator->SetBool("parachute", false);
    controller->EnableMovement();
    controller->OnCancelParachute();
}

void Actor::ControlParachute()
{
    const Vector2 input = controller->ParachuteInput();
    Vector3 wanted = ToVector3XZ(input);
    // A bot's input is a direction in the world, and its length doesn't matter.
    if (aiControlled)
        wanted = Normalize(wanted);
    else
    {
        const Vector3 ahead = Normalize(ToGround(controller->FacingDirection()));
        wanted = Cross(ahead, Vector3::up) * input.x + ahead * input.y;
    }
    wanted = wanted * PARACHUTE_MOVE_SPEED - Vector3{0, PARACHUTE_FALL_SPEED, 0};
    parachuteVelocity = MoveTowards(parachuteVelocity, wanted, PARACHUTE_ACCELERATION * Time::delta);

    const Vector3 step = parachuteVelocity * Time::delta;
    if (aiControlled)
    {
        constexpr float runUp = 0.5f; // metres: he may have opened it while he lay on the ground
        const Vector3 position = GetTransform().GetPosition(), way = Normalize(step);
        // Looks from half a metre behind him to the end of this step, so ground he already touches
        // is found too.
        if (Physics::Sweep(Probe::Sphere(position - way * runUp, 0.3f), way, runUp + Length(step),
                           PROJECT_TO_GROUND_MASK))
            CutParachutes();
        else
            GetTransform().SetPosition(position + step);
        return;
    }
    controller->Move(step);
    if (controller->OnGround())
        CutParachutes();
}

/// It leans against the glide, and each one sways in its own way.
void Actor::SwayParachute()
{
    if (!Iskulou)
        parachuteParent->SetPosition(ragdoll->HumanBoneTransformActive(HumanBodyBones::Head).GetPosition());
    const float own = static_cast<float>(GetId() % 1000), now = static_cast<float>(Time::now);
    // His id picks his own track through the noise, and 0.33 against 0.37 keeps the two axes from
    // swaying in step.
    const Vector3 sway{Noise(own, now * 0.33f) - 0.5f, 1, Noise(now * 0.37f, own) - 0.5f};
    const Vector3 up = sway - Normalize(parachuteVelocity) * 0.5f;
    parachuteParent->SetRotation(
        Quaternion::LookRotation(ProjectOnPlane(Vector3::forward, Normalize(up)), up));
}
