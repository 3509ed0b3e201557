#include "ai/Squad.h"
#include "core/ActorManager.h"
#include "core/soldier/Actor.h"
#include "core/soldier/Ladder.h"
#include "core/soldier/Seat.h"
#include "engine/audio/AudioMixer.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "player/FirstPersonMover.h"
#include "player/FpsActorController.h"
#include "player/PlayerFpParent.h"
#include "ui/IngameUi.h"
#include "vehicles/Vehicle.h"

namespace
{
constexpr float MAX_USE_DISTANCE = 3, EXIT_VEHICLE_PAD_UP = 0.8f; // metres
constexpr Vector3 SEAT_CAMERA_OFFSET{0, 0.85f, 0.2f}, LADDER_CAMERA_OFFSET{0, 1.6f, -0.5f};
} // namespace

bool FpsActorController::TryGetOnLadder()
{
    const Vector3 eye = fpCamera->GetTransform().GetPosition();
    for (const Ref<Ladder>& ladder : ActorManager::instance->ladders)
        if (Distance(ladder->GetClosestPositionTo(eye), eye) < MAX_USE_DISTANCE)
        {
            actor->GetOnLadder(*ladder);
            return true;
        }
    return false;
}

void FpsActorController::SampleUseRay()
{
    if (TryGetOnLadder())
        return;
    const Transform& eye = (actor->fallenOver ? tpCamera : fpCamera)->GetTransform();
    const Ray ray = actor->fallenOver ? Ray{actor->CenterPosition(), eye.GetForward() + eye.GetUp() * 0.2f}
                                      : Ray{eye.GetPosition(), eye.GetForward()};
    const auto hit = Physics::Raycast(ray, MAX_USE_DISTANCE, 1 << Seat::LAYER);
    const Ref<Seat> seat = hit ? hit->collider->FindComponent<Seat>() : Ref<Seat>();
    if (seat && actor->EnterSeat(seat, true))
        cannotLeaveAction.Start();
}

void FpsActorController::LeaveCurrentSeat()
{
    actor->LeaveSeat(false);
}

void FpsActorController::StartSeated(Seat& seat)
{
    controller->DisableCharacterController();
    if (seat.vehicle)
        IngameUi::instance->ShowVehicleBar(seat.vehicle->GetHealthRatio());
    mouseViewLocked =
        seat.type == SeatType::LockedAllowFreelookUnarmed || seat.type == SeatType::AlwaysLockedUnarmed;
    allowMouseViewWhileAiming = seat.type != SeatType::AlwaysLockedUnarmed;
    cameraHeight = SEAT_CAMERA_OFFSET.y;
    SetFirstPersonCameraParent(seat.GetTransform(), SEAT_CAMERA_OFFSET);
    if (!seat.CanUsePersonalWeapons())
    {
        fpParent->SetAimFov(45, true);
        HideFpModel();
    }
    vehicleThirdPersonCamera = false;
    crouchInput.Reset();
    proneInput.Reset();
    (seat.UseMuffledSoundMix() ? enclosedMix : defaultMix)->TransitionTo(0.4f);
    fpParent->ResetRecoil();
}

void FpsActorController::EndSeated(Seat& leftSeat, const Vector3& exitPosition, const Quaternion& flatFacing,
                                   bool)
{
    IngameUi::instance->HideVehicleBar();
    mouseViewLocked = false;
    ResetFirstPersonCameraParent();
    SetPositionAndRotation(exitPosition + Vector3{0, EXIT_VEHICLE_PAD_UP, 0}, flatFacing);
    controller->EnableCharacterController();
    CancelOverrideCamera();
    SwitchedToWeapon(actor->activeWeapon);
    ShowFpModel();
    crouchInput.Reset();
    proneInput.Reset();
    if (leftSeat.enclosed)
        defaultMix->TransitionTo(1);
}

void FpsActorController::StartLadder(Ladder&)
{
    controller->DisableCharacterController();
    HideFpModel();
    SetFirstPersonCameraParent(actor->GetTransform(), LADDER_CAMERA_OFFSET);
    cannotLeaveAction.Start();
}

void FpsActorController::EndLadder(const Vector3& exitPosition, const Quaternion& flatFacing)
{
    ResetFirstPersonCameraParent();
    GetTransform().SetPositionAndRotation(exitPosition + Vector3{0, EXIT_VEHICLE_PAD_UP, 0}, flatFacing);
    actor->GetTransform().SetLocalPosition(actorLocalOrigin);
    controller->EnableCharacterController();
    ShowFpModel();
}
