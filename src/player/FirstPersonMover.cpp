#include "player/FirstPersonMover.h"

#include "core/Extensions.h"
#include "engine/math/Maths.h"
#include "engine/physics/CharacterController.h"
#include "engine/scene/Class.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float jumpSpeed = 5.32f, groundHold = 8, swimSpeedFactor = 0.6f; // metres per second
constexpr float groundGrip = 45, airGrip = 7;                              // metres per second squared
constexpr float gravityFactor = 1.4f;                                      // he doesn't hang in the air
constexpr float swimmingDepth = 1.35f; // metres from the surface to his feet
constexpr float swaysPerMetre = 0.2f;
} // namespace

void FirstPersonMover::Describe(Class<FirstPersonMover>& type)
{
    type.Field("head", &FirstPersonMover::head);
}

void FirstPersonMover::Awake()
{
    capsule = GetComponent<CharacterController>();
}

bool FirstPersonMover::IsWalking() const
{
    return capsule->IsEnabled();
}

bool FirstPersonMover::OnGround() const
{
    return capsule->IsGrounded() || inWater;
}

std::optional<RaycastHit> FirstPersonMover::FindGround() const
{
    return Physics::Raycast({GetTransform().GetPosition() + Vector3::up, -Vector3::up}, 2, Layer::Scenery);
}

/// From now on his body turns with him, so it takes over where his head looks.
void FirstPersonMover::EnableCharacterController()
{
    if (capsule->IsEnabled())
        return;
    const Vector3 view = head->GetRotation().GetEuler();
    capsule->SetEnabled(true);
    GetTransform().SetRotation(Quaternion::Euler({0, view.y, 0}));
    head->SetLocalRotation(Quaternion::Euler({view.x, 0, 0}));
}

void FirstPersonMover::DisableCharacterController()
{
    capsule->SetEnabled(false);
    velocity = {};
}

void FirstPersonMover::Update()
{
    if (Time::delta <= 0)
        return;
    mouseLook.Turn(IsWalking() ? &GetTransform() : nullptr, *head);
    if (!IsWalking() || !movementEnabled)
        return;
    const Vector2 way = inputEnabled ? input : Vector2();
    const Vector3 wanted = ClampLength(GetTransform().TransformDirection(ToVector3XZ(way)), 1) *
                           (sprinting ? m_RunSpeed : m_WalkSpeed);
    if (inWater)
        Swim(wanted * swimSpeedFactor);
    else
        Walk(wanted);
    wantedJump = wantsJump;
    Move();
    MakeSteps();
}

void FirstPersonMover::Walk(const Vector3& wanted)
{
    const bool isGrounded = capsule->IsGrounded();
    Vector3 level =
        MoveTowards(ToGround(velocity), wanted, (isGrounded ? groundGrip : airGrip) * Time::delta);
    level.y = isGrounded ? 0 : velocity.y + Physics::gravity.y * gravityFactor * Time::delta;
    velocity = level;
    if (!isGrounded || !wantsJump || wantedJump || !canJump || !inputEnabled)
        return;
    if (onJump)
        onJump();
    // Half of what this picture's fall will take: he jumps as high with few pictures as with many.
    velocity.y = jumpSpeed + Physics::gravity.y * gravityFactor * Time::delta / 2;
}

void FirstPersonMover::Swim(const Vector3& wanted)
{
    velocity = MoveTowards(velocity, wanted, airGrip * Time::delta);
    velocity.y = std::clamp((waterHeight - swimmingDepth - GetTransform().GetPosition().y) * 3, -3.0f, 3.0f);
}

/// What stands in his way also takes his speed. What pushes him away gives him none.
void FirstPersonMover::Move()
{
    const Vector3 from = GetTransform().GetPosition();
    const bool holdsGround = capsule->IsGrounded() && velocity.y <= 0 && !inWater;
    capsule->Move((holdsGround ? velocity - Vector3{0, groundHold, 0} : velocity) * Time::delta);

    const bool isGrounded = capsule->IsGrounded();
    const Vector3 way = GetTransform().GetPosition() - from;
    SmoothStairs(isGrounded && wasGrounded ? way : Vector3());
    SmoothLeaps(ToGround(way));
    if (isGrounded && !wasGrounded && !inWater && onLand)
        onLand();
    wasGrounded = isGrounded;
    const Vector3 moved = (GetTransform().GetPosition() - from) / Time::delta;
    const float rise = isGrounded ? 0 : velocity.y > 0 ? std::min(velocity.y, moved.y) : velocity.y;
    velocity = ClampLength(ToGround(moved), Length(ToGround(velocity)));
    velocity.y = rise;
}

/// What is too steep for a slope is a step.
void FirstPersonMover::SmoothStairs(const Vector3& way)
{
    constexpr float steepest = 0.7f, most = 0.4f, slow = 0.6f, fast = 9; // metres, a second
    const float slope = Length(ToGround(way)) * steepest, step = way.y - std::clamp(way.y, -slope, slope);
    eyeLag.y = std::clamp(eyeLag.y - step, -most, most);
    eyeLag.y = MoveTowards(eyeLag.y, 0, (slow + fast * std::abs(eyeLag.y)) * Time::delta);
}

/// Whatever is farther than he walks: something has let him out, or pushes him.
void FirstPersonMover::SmoothLeaps(const Vector3& way)
{
    constexpr float most = 1, slow = 0.6f, fast = 9; // metres, a second
    const Vector3 leap = way - ClampLength(way, Length(ToGround(velocity)) * Time::delta);
    const Vector3 lag = ClampLength(ToGround(eyeLag) - leap, most),
                  rest = MoveTowards(lag, {}, (slow + fast * Length(lag)) * Time::delta);
    eyeLag = {rest.x, eyeLag.y, rest.z};
}

void FirstPersonMover::MakeSteps()
{
    const float speed = capsule->IsGrounded() ? Length(ToGround(velocity)) : 0;
    stepCycle += speed * swaysPerMetre * Time::delta;
    stepCycle -= std::floor(stepCycle);

    constexpr float slowest = 0.3f; // metres per second
    if (speed > slowest)
        stride += (1.9f + 0.3f * speed) * Time::delta; // as soldiers are seen to walk, run and sprint
    playFootStepAudio |= stride >= 1;
    stride -= std::floor(stride);
}
