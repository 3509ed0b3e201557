/*
 * Turns a camera on a vehicle towards the point where its weapon's projectile would come down.
 * Each Update measures the height over the ground, smooths it, works out the time of the fall and
 * looks at the place reached by then. While the player aims, lockTargetWhenAiming keeps the last
 * point, and the camera turns to hold it in view.
 */
#include "player/cameras/BombCamera.h"

#include "core/Extensions.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "level/WaterLevel.h"
#include "player/FpsActorController.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"

#include <algorithm>
#include <cmath>

void BombCamera::Describe(Class<BombCamera>& type)
{
    type.Field("weapon", &BombCamera::weapon);
    type.Field("lockTargetWhenAiming", &BombCamera::lockTargetWhenAiming);
}

void BombCamera::Awake()
{
    vehicle = GetGameObject().FindInParents<Vehicle>();
}

void BombCamera::Update()
{
    if (!vehicle || !weapon)
        return;
    if (!lockTargetWhenAiming || !FpsActorController::instance->Aiming())
        lookTarget = FindTarget();
    const Vector3 way = lookTarget - GetTransform().GetPosition();
    // A way of almost no length has no direction to look in, so the old rotation stays.
    if (Dot(way, way) > 0.0001f)
        GetTransform().SetRotation(Quaternion::LookRotation(way, vehicle->GetTransform().GetUp()));
}

float BombCamera::GetHeight() const
{
    const Vector3 place = GetTransform().GetPosition();
    // The ray goes along the camera's view and not straight down, so the height is taken against
    // the ground being looked at. If it hits nothing, the water level counts.
    const auto ground =
        Physics::Raycast({place, GetTransform().GetForward()}, RAY_MAX_DISTANCE, Layer::Scenery);
    return place.y - (ground ? ground->point.y : WaterLevel::GetHeight());
}

Vector3 BombCamera::FindTarget()
{
    const float height = heightFilter.Tick(GetHeight()), gravity = Physics::gravity.y;
    const Vector3 velocity =
        vehicle->Velocity() + weapon->CurrentMuzzle().GetForward() * weapon->projectileSpeed;
    // The later root of height + velocity.y * t + gravity * t * t / 2 = 0. With height 80, gravity
    // -10 and no vertical speed it is sqrt(16) = 4 seconds. The max keeps the root real when the
    // height is negative.
    const float rise = velocity.y / gravity,
                time = -rise + std::sqrt(std::max(0.0f, rise * rise - 2 * height / gravity));
    return GetTransform().GetPosition() + ToGround(velocity) * time - Vector3{0, height, 0};
}
