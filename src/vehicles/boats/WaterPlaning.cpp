/*
 * Pushes a fast hull up out of the water. The hull is taken for an ellipse whose lowest point is
 * found at each step; if that point is under water and the forward speed is above the threshold, a
 * lift acts there. A strong lift also brings spray and a sound through Splash.
 */
#include "vehicles/boats/WaterPlaning.h"

#include "core/SoundBank.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/Particles.h"
#include "engine/scene/Class.h"
#include "level/WaterLevel.h"
#include "vehicles/Vehicle.h"

#include <algorithm>
#include <cmath>

void WaterPlaning::Describe(Class<WaterPlaning>& type)
{
    type.Field("width", &WaterPlaning::width);
    type.Field("height", &WaterPlaning::height);
    type.Field("maxAngle", &WaterPlaning::maxAngle);
    type.Field("floatDepth", &WaterPlaning::floatDepth);
    type.Field("speedThreshold", &WaterPlaning::speedThreshold);
    type.Field("accelerationPerSpeed", &WaterPlaning::accelerationPerSpeed);
    type.Field("highImpactParticles", &WaterPlaning::highImpactParticles);
    type.Field("highImpactSoundBank", &WaterPlaning::highImpactSoundBank);
    type.Field("highImpactAccelerationThreshold", &WaterPlaning::highImpactAccelerationThreshold);
    type.Field("minTimeBetweenHighImpactSounds", &WaterPlaning::minTimeBetweenHighImpactSounds);
}

void WaterPlaning::Awake()
{
    vehicle = GetGameObject().FindInParents<Vehicle>();
    highImpactCooldown.lifetime = minTimeBetweenHighImpactSounds;
}

void WaterPlaning::FixedUpdate()
{
    // Only speed along the forward axis counts, so drifting sideways or going astern gives no
    // lift.
    const float speed = GetTransform().InverseTransformDirection(vehicle->Velocity()).z;
    if (speed <= speedThreshold)
        return;
    const Vector3 lowest = GetLowestPoint();
    float depth = 0;
    if (!WaterLevel::IsInWater(lowest, depth))
        return;
    // Starts from zero at the threshold, so the push sets in without a jerk. At 4 above it, half
    // the floatDepth and a factor of 2, the lift is 4 * 0.5 * 2 = 4.
    const float lift = (speed - speedThreshold) * Clamp01(depth / floatDepth) * accelerationPerSpeed;
    vehicle->rigidbody->AddForceAtPosition(Vector3::up * lift, lowest, ForceMode::Acceleration);
    if (lift > highImpactAccelerationThreshold)
        Splash();
}

void WaterPlaning::Splash()
{
    if (highImpactParticles && !highImpactParticles->IsPlaying())
        highImpactParticles->Play();
    // The cooldown holds back the sound alone; the particles wait only for their own end.
    if (!highImpactSoundBank || !highImpactCooldown.TrueDone())
        return;
    highImpactSoundBank->PlayRandom();
    highImpactCooldown.Start();
}

/// However far the hull rolls, the ellipse keeps a lowest point.
Vector3 WaterPlaning::GetLowestPoint() const
{
    const Vector3 angles = GetTransform().GetRotation().GetEuler();
    const float cosine = std::cos(angles.z / degreesPerRadian), sine = std::sin(angles.z / degreesPerRadian);
    // Width and height are measured from the centre, as half axes. Both must be above zero, since
    // they are divided by.
    const float flat = 1 / (width * width), steep = 1 / (height * height);
    const float a = cosine * cosine * flat + sine * sine * steep, b = 2 * cosine * sine * (flat - steep);
    // The rolled ellipse is a*x² + b*x*y + c*y² = 1, and reach is one over its depth below the
    // centre. Without roll b is 0 and the depth is the height; rolled by 90 degrees it is the
    // width.
    const float reach = std::sqrt(sine * sine * flat + cosine * cosine * steep - b * b / (4 * a));
    return GetTransform().GetPosition() +
           Quaternion::Euler({angles.x, angles.y, 0}) * Vector3(b / (2 * a) / reach, -1 / reach, 0);
}
