/*
 * Aims a gun on two joints at a direction kept in world space, so the gun holds its aim while its
 * mount moves. In Update, Turn adds the input and the spring's offset to lookDirection, and
 * Stabilize splits that into a bearing and a pitch within their limits. The direction is then read
 * back from the gun, so turning against a limit is not stored up. CanAimAt tests a position
 * against the same limits without moving anything.
 */
#include "vehicles/guns/MountedStabilizedTurret.h"

#include "battle/CurrentBattle.h"
#include "engine/math/Random.h"
#include "engine/scene/Class.h"
#include "engine/scene/ParentOf.h"
#include "soldiers/ActorController.h"

#include <algorithm>
#include <cmath>

void Describe(Enum<MountedStabilizedTurret::NotchType>& type)
{
    type.Value("AffectMin", MountedStabilizedTurret::NotchType::AffectMin);
    type.Value("AffectMax", MountedStabilizedTurret::NotchType::AffectMax);
}

void MountedStabilizedTurret::ClampYNotch::Describe(Class<ClampYNotch>& type)
{
    type.Field("type", &ClampYNotch::type);
    type.Field("bearingAngle", &ClampYNotch::bearingAngle);
    type.Field("notchWidth", &ClampYNotch::notchWidth);
    type.Field("notchSlopeWidth", &ClampYNotch::notchSlopeWidth);
    type.Field("notchHeight", &ClampYNotch::notchHeight);
}

void MountedStabilizedTurret::Describe(Class<MountedStabilizedTurret>& type)
{
    type.Field("bearingTransform", &MountedStabilizedTurret::bearingTransform);
    type.Field("pitchTransform", &MountedStabilizedTurret::pitchTransform);
    type.Field("sensitivityX", &MountedStabilizedTurret::sensitivityX);
    type.Field("sensitivityY", &MountedStabilizedTurret::sensitivityY);
    type.Field("clampX", &MountedStabilizedTurret::clampX);
    type.Field("clampY", &MountedStabilizedTurret::clampY);
    type.Field("clampNotch", &MountedStabilizedTurret::clampNotch);
    type.Field("useMaxTurnSpeed", &MountedStabilizedTurret::useMaxTurnSpeed);
    type.Field("maxTurnSpeed", &MountedStabilizedTurret::maxTurnSpeed);
    type.Field("useSpring", &MountedStabilizedTurret::useSpring);
    type.Field("springAmount", &MountedStabilizedTurret::springAmount);
    type.Field("springForce", &MountedStabilizedTurret::springForce);
    type.Field("springDrag", &MountedStabilizedTurret::springDrag);
    type.Field("springMaxOffset", &MountedStabilizedTurret::springMaxOffset);
}

void MountedStabilizedTurret::Awake()
{
    MountedWeapon::Awake();
    // The spring may move equally far to both sides in x and y, and not at all in z.
    const Vector3 reach{springMaxOffset.x, springMaxOffset.y, 0};
    spring = {springForce, springDrag, reach * -1, reach, 8};
    // The joints are centred before ResetLookDirection, which takes over wherever the muzzle
    // points by then.
    if (clampX.enabled)
        bearingTransform->SetLocalRotation(Quaternion::Euler({0, clampX.GetMiddle(), 0}));
    if (clampY.enabled)
        pitchTransform->SetLocalRotation(Quaternion::Euler({clampY.GetMiddle(), 0, 0}));
    ResetLookDirection();
}

void MountedStabilizedTurret::Unholster()
{
    MountedWeapon::Unholster();
    ResetLookDirection();
}

void MountedStabilizedTurret::ResetLookDirection()
{
    lookDirection = Quaternion::LookRotation(CurrentMuzzle().GetForward());
}

const Transform& MountedStabilizedTurret::GetBase() const
{
    // Bearings are measured in this frame, because it does not turn with the gun.
    return ParentOf(*bearingTransform);
}

void MountedStabilizedTurret::FixedUpdate()
{
    if (useSpring)
        spring.Update();
}

/// Several guns may share one mount: only the one in use turns it, or they drive each other away.
void MountedStabilizedTurret::Update()
{
    MountedWeapon::Update();
    // Turn and GetInput use the user's controller unchecked, so there must be a user.
    if (user && unholstered && !CurrentBattle::IsPaused())
        Turn();
    lookDirection = pitchTransform->GetRotation(); // where a clamp has stopped it, it stays
}

void MountedStabilizedTurret::Turn()
{
    Vector2 input = GetInput();
    if (useSpring)
    {
        // The input pushes the spring, and the spring's position adds to the turn, so the gun
        // swings on after the input ends, until FixedUpdate has settled the spring.
        spring.position += Vector3(input.x, input.y, 0) * springAmount;
        input = input + Vector2(spring.position.x, spring.position.y);
    }
    // Scaling both axes together keeps the direction of the turn: at 60 degrees a second and a
    // frame of 0.02 seconds the most is 1.2, and (3, 4) becomes (0.72, 0.96). It comes after the
    // spring, so the limit holds for the spring's share too.
    const float length = Length(input), most = maxTurnSpeed * Time::delta;
    if (useMaxTurnSpeed && length > most)
        input = input * (most / length);
    const Ref<Transform> eye = GetUserController().Eye();
    const Transform& frame = eye ? *eye : *pitchTransform;
    // The axes are those of the eye, so that the gun moves as the user sees it even when the mount
    // is tilted. A positive turn about the right axis lowers the gun, hence the minus.
    lookDirection = Quaternion::Euler(frame.GetUp() * input.x - frame.GetRight() * input.y) * lookDirection;
    Stabilize();
}

Vector2 MountedStabilizedTurret::GetInput()
{
    constexpr float botsTurn = 5, botsMost = 3;
    if (UserIsAI() || CurrentBattle::gameOver)
    {
        // In the gun's own frame x and y show how far the aim lies to the side and above. An
        // offset of 0.2 turns it by 1 degree, and beyond 0.6 it stays at 3, so the gun slows as it
        // closes in.
        const Vector3 aim = pitchTransform->InverseTransformDirection(GetUserController().FacingDirection());
        return {std::clamp(aim.x * botsTurn, -botsMost, botsMost),
                std::clamp(aim.y * botsTurn, -botsMost, botsMost)};
    }
    const Vector2 turn = GetUserController().AimInput() * GetUserController().GetZoomSensitivity() *
                         (ShouldUseFineAim() ? configuration.aimSensitivityMultiplier : 1);
    return {turn.x * sensitivityX, turn.y * sensitivityY};
}

/// Turns the gun to where it shall look, as far as it can.
void MountedStabilizedTurret::Stabilize()
{
    const Vector3 aim = lookDirection * Vector3::forward, side = GetBase().InverseTransformDirection(aim);
    const float bearing = clampX.Limit(std::atan2(side.x, side.z) * degreesPerRadian);
    bearingTransform->SetLocalRotation(Quaternion::Euler({0, bearing, 0}));
    // The bearing must be set first: the pitch is measured in the frame that has already turned,
    // after any limit on the bearing.
    const Vector3 rise = bearingTransform->InverseTransformDirection(aim);
    float pitch = std::atan2(-rise.y, rise.z) * degreesPerRadian;
    if (clampY.enabled)
    {
        const Vector2 limits = GetNotchedClampYValues(bearing);
        // Notches can push the lower limit past the upper one, and std::clamp needs them in order.
        // The lower one then wins: limits of 5 and 0 hold the pitch at 5.
        pitch = std::clamp(pitch, limits.x, std::max(limits.x, limits.y));
    }
    pitchTransform->SetLocalRotation(Quaternion::Euler({pitch, 0, 0}));
}

float MountedStabilizedTurret::ClampYNotch::GetAmount(float bearing) const
{
    // Both widths count to each side of bearingAngle. With a width of 20, a slope of 10 and a
    // height of 15, a bearing 25 degrees away lies halfway down the slope and gets 7.5. Without a
    // slope the first return catches all beyond the notch, so InverseLerp never gets two equal
    // ends.
    const float away = std::abs(DeltaAngle(bearing, bearingAngle)), edge = notchWidth + notchSlopeWidth;
    if (away >= edge)
        return 0;
    return away <= notchWidth ? notchHeight : notchHeight * InverseLerp(edge, notchWidth, away);
}

Vector2 MountedStabilizedTurret::GetNotchedClampYValues(float bearing) const
{
    // A negative pitch points up, so AffectMin lessens how high the gun can aim and AffectMax how
    // low. Notches that overlap add up.
    Vector2 limits{clampY.min, clampY.max};
    for (const ClampYNotch& notch : clampNotch)
        if (notch.type == NotchType::AffectMin)
            limits.x += notch.GetAmount(bearing);
        else
            limits.y -= notch.GetAmount(bearing);
    return limits;
}

bool MountedStabilizedTurret::CanAimAt(const Vector3& position)
{
    const Vector3 way = GetBase().InverseTransformPoint(position);
    const Vector3 angles = Quaternion::LookRotation(way).GetEuler();
    // DeltaAngle brings Euler angles into the signed range of the limits: 350 becomes -10.
    const float yaw = DeltaAngle(0, angles.y), pitch = DeltaAngle(0, angles.x);
    if (clampX.enabled && clampX.Limit(yaw) != yaw)
        return false;
    const Vector2 limits = GetNotchedClampYValues(yaw);
    // Where notches have crossed the limits no pitch passes, although Stabilize would still hold
    // the gun at the lower one.
    return !clampY.enabled || (limits.x <= pitch && pitch <= limits.y);
}

Vector3 MountedStabilizedTurret::GetClampedTurretRandomLookDirection() const
{
    // The offset is at most half the length of the forward vector, so the result strays by up to
    // 30 degrees. Its length lies between 0.5 and 1.5, so it is not a unit vector.
    return GetBase().GetForward() + Random::InsideUnitSphere() * 0.5f;
}
