/*
 * Turns a gun on two nested transforms, one for bearing and one for pitch, by the swing its user
 * asks for. Awake sets clamped axes to the middle of their ranges and remembers that aim relative
 * to the vehicle's body, or to the root if there is none. Update adds each frame's swing to the
 * stored angles and writes them to the transforms. CanAimAt measures from the remembered aim, not
 * from where the gun points now.
 */
#include "vehicles/guns/MountedTurret.h"

#include "engine/math/Random.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Class.h"

#include <algorithm>
#include <cmath>

void MountedTurret::Clamp::Describe(Class<Clamp>& type)
{
    type.Field("enabled", &Clamp::enabled);
    type.Field("min", &Clamp::min);
    type.Field("max", &Clamp::max);
}

// DeltaAngle first brings the angle within half a turn of zero, so 190 becomes -170. Only then is
// it clamped, and min must not exceed max.
float MountedTurret::Clamp::Limit(float angle) const
{
    angle = DeltaAngle(0, angle);
    return enabled ? std::clamp(angle, min, max) : angle;
}

void MountedTurret::Describe(Class<MountedTurret>& type)
{
    type.Field("bearingTransform", &MountedTurret::bearingTransform);
    type.Field("pitchTransform", &MountedTurret::pitchTransform);
    type.Field("sensitivityX", &MountedTurret::sensitivityX);
    type.Field("sensitivityY", &MountedTurret::sensitivityY);
    type.Field("clampX", &MountedTurret::clampX);
    type.Field("clampY", &MountedTurret::clampY);
}

void MountedTurret::Awake()
{
    MountedWeapon::Awake();
    const Ref<Rigidbody> body = GetGameObject().FindInParents<Rigidbody>();
    parentTransform = body ? body->GetTransform() : GetTransform().GetRoot();
    // The assignment inside the call also stores the angle, so that Update carries on from this
    // pose.
    if (clampX.enabled)
        bearingTransform->SetLocalRotation(Quaternion::Euler({0, bearing = clampX.GetMiddle(), 0}));
    if (clampY.enabled)
        pitchTransform->SetLocalRotation(Quaternion::Euler({pitch = clampY.GetMiddle(), 0, 0}));
    // Has to follow both rotations, as they decide where the muzzle points.
    defaultLocalCenterAim = parentTransform->InverseTransformDirection(CurrentMuzzle().GetForward());
}

void MountedTurret::Update()
{
    constexpr float botsTurn = 5, maxTurnDelta = 10; // degrees a frame
    MountedWeapon::Update();
    if (!user)
        return;
    Vector2 input = GetSwing({sensitivityX, sensitivityY}, botsTurn);
    // Shortens the swing as a whole, so that a diagonal one keeps its direction: 12 and 16 have a
    // length of 20 and become 6 and 8.
    if (const float length = Length(input); length > maxTurnDelta)
        input = input * (maxTurnDelta / length);
    bearing = clampX.Limit(bearing + input.x);
    pitch = clampY.Limit(pitch - input.y);
    bearingTransform->SetLocalRotation(Quaternion::Euler({0, bearing, 0}));
    pitchTransform->SetLocalRotation(Quaternion::Euler({pitch, 0, 0}));
}

Vector3 MountedTurret::GetClampedTurretRandomLookDirection() const
{
    // The mount's forward doesn't turn with the gun. With at most 0.7 added to it, the result
    // stays within 45 degrees of it, but isn't normalized.
    return Ref<Transform>(bearingTransform->GetParent())->GetForward() + Random::InsideUnitSphere() * 0.7f;
}

/// Angles count from the middle, to either side alike.
bool MountedTurret::CanAimAt(const Vector3& position)
{
    if (!clampX.enabled)
        return true;
    const Vector3 middle = parentTransform->TransformDirection(defaultLocalCenterAim),
                  way = position - bearingTransform->GetPosition();
    // Both directions lose their part along the axis first, so the bearing test ignores height and
    // the pitch test ignores sideways offset.
    const auto isWithin = [&](const Clamp& clamp, const Vector3& axis) {
        const float angle = Angle(middle - axis * Dot(middle, axis), way - axis * Dot(way, axis));
        return clamp.min < angle && angle < clamp.max;
    };
    return isWithin(clampX, bearingTransform->GetUp()) &&
           (!clampY.enabled || isWithin(clampY, pitchTransform->GetRight()));
}
