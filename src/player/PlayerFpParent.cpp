/*
 * Moves the player's eye and weapon. FixedUpdate turns input and speed into a crawling or walking
 * offset, adds the springs and the weapon snap, and places shoulderParent; then it lets the
 * springs trail behind the probe and blends the field of view. LateUpdate leans head and weapon by
 * the shared value lean. Awake and Start have to store the rest positions first, because the
 * offsets are measured from these and would otherwise add up from step to step.
 */
#include "player/PlayerFpParent.h"

#include "engine/audio/AudioListener.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "engine/scene/ParentOf.h"
#include "engine/ui/Screen.h"
#include "player/FirstPersonMover.h"
#include "player/FpsActorController.h"
#include "soldiers/Actor.h"
#include "ui/options/Options.h"
#include "weapons/Weapon.h"

#include <cmath>

namespace
{
constexpr float CAMERA_AIM_FOV = 45;
constexpr float WALK_OFFSET_MAGNITUDE_AIMING = 0.003f, WALK_OFFSET_MAGNITUDE = 0.04f,
                WALK_OFFSET_MAGNITUDE_CHANGE_SPEED = 0.06f,
                JUMP_OFFSET_MAGNITUDE_CHANGE_SPEED_FALLING = 0.24f,
                PRONE_OFFSET_MAGNITUDE_CHANGE_SPEED = 2.5f, PRONE_MAGNITUDE = 0.05f,
                PRONE_MAGNITUDE_ROTATION = 20;
constexpr float LEAN_MAX_HEAD_OFFSET = 0.4f, LEAN_MAX_CAMERA_ROLL_ANGLE = 3, LEAN_MAX_ROLL_ANGLE = 12,
                LEAN_HEAD_SPHERECAST_RADIUS = 0.3f, LEAN_MAX_WEAPON_OFFSET_RIGHT = 0.1f,
                LEAN_MAX_WEAPON_OFFSET_LEFT = 0.23f, WEAPON_EXTRA_PITCH = 0.1f;
} // namespace

void PlayerFpParent::Describe(Class<PlayerFpParent>& type)
{
    type.Field("fpCamera", &PlayerFpParent::fpCamera);
    type.Field("fpCameraRoot", &PlayerFpParent::fpCameraRoot);
    type.Field("fpCameraParent", &PlayerFpParent::fpCameraParent);
    type.Field("movementProbe", &PlayerFpParent::movementProbe);
    type.Field("shoulderParent", &PlayerFpParent::shoulderParent);
    type.Field("weaponParent", &PlayerFpParent::weaponParent);
}

void PlayerFpParent::Awake()
{
    instance = *this;
    // The volume is static and outlasts this object, which is why OnDestroy has to set it back.
    AudioListener::volume = 0.3f;
    weaponParentOrigin = weaponParent->GetLocalPosition();
    mover = GetGameObject().FindInParents<FirstPersonMover>();
}

void PlayerFpParent::OnDestroy()
{
    AudioListener::volume = 1; // menus are no battles
}

void PlayerFpParent::Start()
{
    shoulderParentOrigin = shoulderParent->GetLocalPosition();
    // Without this first sample FollowProbe would take the whole way from the origin for one
    // step's movement and jolt the springs.
    TakeProbe();
    SetupHorizontalFov(Options::GetSlider(OptionSlider::Fov));
    fovRatio = 0;
    zoomFov = CAMERA_AIM_FOV;
}

// Converts the horizontal angle of the options into the vertical one of the camera: 90 degrees on
// a 16:9 screen give 2 * atan(1 / 1.78), about 59. It overwrites normalFov as well, so a special
// field of view has to be saved by the caller.
void PlayerFpParent::SetupHorizontalFov(float degrees)
{
    aspect = Screen::size.x / Screen::size.y;
    verticalFov = normalFov =
        2 * std::atan(std::tan(degrees / 2 / degreesPerRadian) / aspect) * degreesPerRadian;
    fpCamera->fieldOfView = verticalFov;
}

/// He may turn it, or make the window larger.
void PlayerFpParent::FollowScreen()
{
    // Only the ratio counts: going from 1280x720 to 1920x1080 changes nothing here.
    if (aspect == Screen::size.x / Screen::size.y)
        return;
    // Both values have to be read before SetupHorizontalFov, which makes them equal.
    const bool isUsual = normalFov == verticalFov;
    const float special = normalFov; // a helicopter's
    SetupHorizontalFov(Options::GetSlider(OptionSlider::Fov));
    normalFov = isUsual ? verticalFov : special;
}

void PlayerFpParent::SetFov(float normal, float zoom)
{
    normalFov = normal;
    zoomFov = zoom;
    // The new pair starts unzoomed; if he is aiming, FixedUpdate zooms in again from here.
    fovRatio = 0;
}

void PlayerFpParent::SetAimFov(float zoom, bool forceReset)
{
    if (!forceReset && zoom == zoomFov)
        return;
    const float ratio = forceReset ? 0 : fovRatio; // another sight doesn't take the present one away
    // Passing verticalFov ends any special normal field of view. SetFov also clears the ratio, so
    // it is put back afterwards.
    SetFov(verticalFov, zoom);
    fovRatio = ratio;
}

float PlayerFpParent::GetPitch() const
{
    // An angle of 350 becomes -10, so what is multiplied by it doesn't jump when the eye passes
    // the horizon.
    return DeltaAngle(0, fpCameraRoot->GetLocalRotation().GetEuler().x);
}

void PlayerFpParent::FixedUpdate()
{
    const Actor& soldier = *FpsActorController::instance->actor;
    const Vector3 way = smoothInputFilter.Tick({-mover->input.x, 0, mover->input.y});
    // The bob grows with the square of the speed: 6 metres a second give 36 / 60 = 0.6 of the full
    // size, and from about 7.7 on it stays full. In a seat there is none.
    float crawl = proneCrawlAction.TrueDone() ? Clamp01(Length(way)) : 0,
          walk = soldier.seat ? 0
                              : Clamp01(Dot(soldier.Velocity(), soldier.Velocity()) / 60) *
                                    (aiming ? WALK_OFFSET_MAGNITUDE_AIMING : WALK_OFFSET_MAGNITUDE);
    if (soldier.activeWeapon)
    {
        const Weapon& weapon = *soldier.activeWeapon;
        crawl *= weapon.proneBobMultiplier;
        walk *= FpsActorController::instance->IsSprinting() ? weapon.sprintBobMultiplier
                                                            : weapon.walkBobMultiplier;
    }
    proneCrawlAmount =
        MoveTowards(proneCrawlAmount, crawl, PRONE_OFFSET_MAGNITUDE_CHANGE_SPEED * Time::delta);
    // Crawling fades out at 2.5 a second, and Bob takes over only when nothing is left of it, so
    // the two never mix.
    const Offset offset = proneCrawlAmount > 0 ? Crawl(proneCrawlAmount, way) : Bob(walk);
    positionSpring.Update();
    rotationSpring.Update();

    const float snap = GetWeaponSnap();
    shoulderParent->SetLocalPosition(shoulderParentOrigin + positionSpring.position +
                                     Vector3{0, -0.7f * snap, 0} + offset.position);
    shoulderParent->SetLocalRotation(
        Quaternion::Euler(rotationSpring.position + Vector3{-140 * snap, 0, 0} + offset.angles));
    // This comes after the springs have been read, so the probe's movement shows in the next step.
    FollowProbe();
    FollowScreen();
    // At a speed of 5 a full zoom takes a fifth of a second, either way.
    fovRatio = MoveTowards(fovRatio, aiming ? 1 : 0, fovSpeed * Time::delta);
    fpCamera->fieldOfView = Lerp(normalFov, zoomFov, fovRatio);
}

/// One arm after the other.
PlayerFpParent::Offset PlayerFpParent::Crawl(float amount, const Vector3& way)
{
    // The walking bob runs down meanwhile, so that Bob doesn't start with an old size when he gets
    // up.
    walkOffsetMagnitude =
        MoveTowards(walkOffsetMagnitude, 0, WALK_OFFSET_MAGNITUDE_CHANGE_SPEED * Time::delta);
    const float phase = 2 * pi * mover->StepCycle(), pitch = GetPitch(), share = SmoothStep(0, 1, amount),
                reach = 1.5f * std::sin(phase) * std::sin(phase);
    // The arm reaches out in the middle of a swing: at a StepCycle of 0.25 the reach is 1.5, at 0
    // and 0.5 it is zero. The x of the way was negated in FixedUpdate, hence the minus before it.
    return {{PRONE_MAGNITUDE * share * (std::cos(phase) - reach * way.x), share * (0.002f * pitch - 0.13f),
             PRONE_MAGNITUDE * share * reach * way.z},
            {-0.7f * share * pitch, PRONE_MAGNITUDE_ROTATION * share * (std::cos(phase) - 1), 0}};
}

PlayerFpParent::Offset PlayerFpParent::Bob(float size)
{
    const bool isGrounded = mover->OnGround();
    // In the air the target is zero and the change four times as fast: a full bob of 0.04 is gone
    // in a sixth of a second instead of two thirds.
    walkOffsetMagnitude = MoveTowards(
        walkOffsetMagnitude, isGrounded ? size : 0,
        (isGrounded ? WALK_OFFSET_MAGNITUDE_CHANGE_SPEED : JUMP_OFFSET_MAGNITUDE_CHANGE_SPEED_FALLING) *
            Time::delta);
    if (!isGrounded && !aiming && mover->Velocity().y < -2)
        rotationSpring.AddVelocity({-3, std::sin(6 * static_cast<float>(Time::now)), 0});
    // Sideways takes two step cycles for a round, up and down one, so the weapon draws a figure of
    // eight.
    const float phase = pi * mover->StepCycle();
    return {{std::cos(phase) * walkOffsetMagnitude, 0.7f * std::sin(2 * phase) * walkOffsetMagnitude, 0}, {}};
}

void PlayerFpParent::TakeProbe()
{
    lastPosition = movementProbe->GetPosition();
    lastRotation = movementProbe->GetRotation().GetEuler();
}

/// The weapon is heavier than the head: it comes a little later.
void PlayerFpParent::FollowProbe()
{
    const Vector3 position = movementProbe->GetPosition(), angles = movementProbe->GetRotation().GetEuler();
    // DeltaAngle takes the short way round: from 359 to 1 is 2 degrees, not -358. The differences
    // must be taken before TakeProbe replaces the last values.
    const float rise = fpCameraParent->InverseTransformVector(position - lastPosition).y,
                pitch = DeltaAngle(lastRotation.x, angles.x), yaw = DeltaAngle(lastRotation.y, angles.y);
    TakeProbe();
    // The weapon is set back by a tenth of the turn, 1 degree for 10, and the spring brings it
    // home.
    rotationSpring.position += Vector3{5 * rise - 0.1f * pitch, -0.1f * yaw, 0};
    positionSpring.position += Vector3{-0.0001f * yaw, 0.0001f * pitch, 0};
}

float PlayerFpParent::GetWeaponSnap() const
{
    if (weaponSnapAction.TrueDone())
        return 0;
    const float ratio = weaponSnapAction.Ratio();
    // A swing that dies away: at half time, with magnitude 0.5 and frequency 5, it is 0.5 *
    // sin(1.5) * 0.5, about 0.25, which FixedUpdate turns into some 35 degrees.
    return (1 - ratio) * std::sin(weaponSnapFrequency * ratio * (1.1f - ratio)) * weaponSnapMagnitude;
}

void PlayerFpParent::LateUpdate()
{
    LeanHead();
    LeanWeapon();
}

/// Room for his head counts only where he has it before he leans, so his eyes are asked, too.
void PlayerFpParent::LeanHead()
{
    constexpr float eyeRadius = 0.15f; // metres: what is nearer would be seen from inside
    Vector3 offset = fpCameraParent->TransformDirection({lean * LEAN_MAX_HEAD_OFFSET, 0, 0});
    Transform& neck = ParentOf(*fpCameraParent);
    // The wide sphere goes first and the narrow one tries what is left of the way. A wall met
    // after 0.1 of 0.4 metres leaves a quarter of the offset. A length of zero is skipped, as it
    // would be divided by.
    for (const float radius : {LEAN_HEAD_SPHERECAST_RADIUS, eyeRadius})
        if (const float length = Length(offset); length > 0)
            if (const auto wall =
                    Physics::Sweep(Probe::Sphere(neck.GetPosition(), radius), offset, length, Layer::Scenery))
                offset *= wall->distance / length;
    // The sweep works in world space, the position is local to the neck, so the offset is turned
    // back.
    fpCameraParent->SetLocalPosition(neck.InverseTransformVector(offset));
    fpCameraParent->SetLocalRotation(
        Quaternion::Euler(Vector3{0, 0, -lean * LEAN_MAX_CAMERA_ROLL_ANGLE} + GetKickLocalEuler()));
}

void PlayerFpParent::LeanWeapon()
{
    Vector3 target = weaponParentOrigin;
    // The two sides differ: fully right moves the weapon 0.1 aside and 0.1 down, fully left 0.23
    // aside and 0.07 down. While aiming it stays at its origin, so that the sights keep their
    // line.
    if (!aiming)
        target += lean > 0 ? Vector3{1, -1, 0} * (lean * LEAN_MAX_WEAPON_OFFSET_RIGHT)
                           : Vector3{1, 0.3f, 0} * (lean * LEAN_MAX_WEAPON_OFFSET_LEFT);
    weaponParent->SetLocalPosition(MoveTowards(weaponParent->GetLocalPosition(), target, 2 * Time::delta));
    extraPitch = MoveTowards(extraPitch, aiming ? 0 : WEAPON_EXTRA_PITCH, Time::delta);
    // Unless he aims, the weapon tilts a tenth further than the eye: 3 degrees more at a pitch of
    // 30.
    weaponParent->SetLocalRotation(
        Quaternion::Euler({GetPitch() * extraPitch, 0, -lean * LEAN_MAX_ROLL_ANGLE}));
}
