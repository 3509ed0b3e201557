#include "player/cameras/VehicleCameras.h"

#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "engine/scene/ParentOf.h"
#include "player/FpsActorController.h"
#include "player/PlayerFpParent.h"
#include "soldiers/Fighter.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"
#include "vehicles/guns/MountedWeapon.h"

#include <algorithm>

namespace
{
void Rest(Spring& spring, float reach)
{
    spring.min = Vector3::one * -reach;
    spring.max = Vector3::one * reach;
    spring.position = spring.velocity = {};
}

/// The last place from which the eye sees what it circles, before a hill or a house. A trunk on the way hides
/// little of it, and nobody wants to leap past each.
Vector3 StayInSight(const Vector3& from, const Vector3& eye, const Vector3& right)
{
    constexpr float slim = 0.5f, free = 0.3f; // metres on either side of the line, and before the wall
    const Vector3 way = eye - from;
    const auto look = [&](float aside) {
        return Physics::Raycast({from + right * aside, Normalize(way)}, Length(way) + free, Layer::Scenery);
    };
    const auto wall = look(0);
    const bool isHidden =
        wall && ((look(slim) && look(-slim)) || Physics::Check(Probe::Sphere(eye, free), Layer::Scenery));
    return isHidden ? wall->point + wall->normal * free : eye;
}
} // namespace

void FirstPersonCameraLook::Describe(Class<FirstPersonCameraLook>& type)
{
    type.Field("maxHeadBobOffset", &FirstPersonCameraLook::maxHeadBobOffset);
    type.Field("headBobPositionWeight", &FirstPersonCameraLook::headBobPositionWeight);
    type.Field("headBobRecoilKickWeight", &FirstPersonCameraLook::headBobRecoilKickWeight);
}

void FirstPersonCameraLook::Awake()
{
    camera = GetComponent<Camera>();
    vehicle = GetGameObject().FindInParents<Vehicle>();
    originPosition = GetTransform().GetLocalPosition();
}

void FirstPersonCameraLook::OnEnable()
{
    Rest(cameraSpring, maxHeadBobOffset);
}

void FirstPersonCameraLook::LateUpdate()
{
    if (!camera->IsEnabled())
        return;
    constexpr float share = 0.05f; // of the vehicle's acceleration that reaches his head
    cameraSpring.AddVelocity(vehicle->GetAcceleration() * (-share * Time::delta));
    cameraSpring.Update();
    const Quaternion look = FpsActorController::instance->fpCamera->GetTransform().GetRotation();
    GetTransform().SetLocalPosition(originPosition +
                                    Inverse(look) * cameraSpring.position * headBobPositionWeight);
    GetTransform().SetRotation(
        look * Quaternion::Euler(PlayerFpParent::instance->GetKickLocalEuler() * headBobRecoilKickWeight));
}

void ThirdPersonCameraLook::Describe(Class<ThirdPersonCameraLook>& type)
{
    type.Field("useWorldUpDirection", &ThirdPersonCameraLook::useWorldUpDirection);
    type.Field("positionBobWeight", &ThirdPersonCameraLook::positionBobWeight);
}

/// What the player turns instead of his head.
Ref<Transform> ThirdPersonCameraLook::FindBarrel()
{
    const Ref<Seat>& seat = FpsActorController::instance->GetFighter().seat;
    return seat && seat->activeWeapon ? seat->activeWeapon->FindBarrel() : Ref<Transform>();
}

void ThirdPersonCameraLook::Awake()
{
    camera = GetComponent<Camera>();
    vehicle = GetGameObject().FindInParents<Vehicle>();
    const Transform& place = GetTransform();
    localOffset = place.InverseTransformDirection(place.GetPosition() - ParentOf(*this).GetPosition());
    bobDistanceMultiplier = Length(localOffset) * BOB_PER_DISTANCE;
}

void ThirdPersonCameraLook::OnEnable()
{
    Rest(cameraSpring, MAX_SPRING_OFFSET * bobDistanceMultiplier);
    setback = {};
}

void ThirdPersonCameraLook::LateUpdate()
{
    if (!camera->IsEnabled())
        return;
    cameraSpring.AddVelocity(vehicle->GetAcceleration() * Time::delta);
    cameraSpring.Update();
    const Transform& mount = ParentOf(*this);
    const Vector3 up = useWorldUpDirection ? Vector3::up : mount.GetUp();
    const Ref<Transform> barrel = FindBarrel();
    const Vector3 ahead = barrel ? barrel->GetForward() : FpsActorController::instance->FacingDirection();
    const Quaternion look = Quaternion::LookRotation(ahead, up);
    // Guns aim higher than a head does: behind one the eye would sink into the ground.
    const Quaternion orbit =
        barrel ? Quaternion::LookRotation(ahead - up * std::max(0.0f, Dot(ahead, up)), up) : look;
    const Vector3 eye = mount.GetPosition() + orbit * localOffset +
                        cameraSpring.position * (positionBobWeight * bobDistanceMultiplier);
    const Vector3 seen = StayInSight(mount.GetPosition(), eye, look * Vector3::right);
    StepBack(Inverse(look) * (seen - eye));
    GetTransform().SetPositionAndRotation(eye + look * setback, look);
}

/// Before a wall at once, and away from it softly.
void ThirdPersonCameraLook::StepBack(const Vector3& needed)
{
    constexpr float slow = 2, fast = 2; // metres, a second
    const float length = Length(setback);
    setback =
        Length(needed) > length ? needed : MoveTowards(setback, needed, (slow + fast * length) * Time::delta);
}
