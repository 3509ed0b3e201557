#include "player/cameras/VehicleCameras.h"

#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "engine/scene/ParentOf.h"
#include "player/FpsActorController.h"
#include "player/PlayerFpParent.h"
#include "vehicles/Vehicle.h"

namespace
{
void Rest(Spring& spring, float reach)
{
    spring.min = Vector3::one * -reach;
    spring.max = Vector3::one * reach;
    spring.position = spring.velocity = {};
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
}

void ThirdPersonCameraLook::LateUpdate()
{
    if (!camera->IsEnabled())
        return;
    cameraSpring.AddVelocity(vehicle->GetAcceleration() * Time::delta);
    cameraSpring.Update();
    const Transform& mount = ParentOf(*this);
    const Quaternion look = Quaternion::LookRotation(FpsActorController::instance->FacingDirection(),
                                                     useWorldUpDirection ? Vector3::up : mount.GetUp());
    GetTransform().SetPositionAndRotation(mount.GetPosition() + look * localOffset +
                                              cameraSpring.position *
                                                  (positionBobWeight * bobDistanceMultiplier),
                                          look);
}
