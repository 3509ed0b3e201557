#include "ai/squads/Squad.h"
#include "ai/ways/Ladder.h"
#include "battle/ActorManager.h"
#include "engine/audio/AudioMixer.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "localisation/multiLangConst.h"
#include "player/FirstPersonMover.h"
#include "player/FpsActorController.h"
#include "player/PlayerFpParent.h"
#include "player/PlayerMovement.h"
#include "player/PlayerSteering.h"
#include "player/TamberInput.h"
#include "player/cameras/ParentToMainCamera.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "ui/hud/IngameUi.h"
#include "ui/hud/OverlayUi.h"
#include "ui/loadout/InGameWeaponBagUI.h"
#include "ui/options/Options.h"
#include "vehicles/MountedWeapon.h"
#include "vehicles/Vehicle.h"

#include <algorithm>

namespace
{
constexpr float MAX_USE_DISTANCE = 3, EXIT_VEHICLE_PAD_UP = 0.8f;                     // metres
constexpr float HELICOPTER_FOV = 75, HELICOPTER_ZOOM_FOV = 50, DEFAULT_ZOOM_FOV = 45; // degrees
constexpr Vector3 SEAT_CAMERA_OFFSET{0, 0.85f, 0.2f}, LADDER_CAMERA_OFFSET{0, 1.6f, -0.5f};

/// From inside a driver sees little of the road.
void ShowKeyForOutsideView()
{
    const InputAxis& key = TamberInput::GetInput(KeyBinds::ThirdPersonToggle);
    if (key.IsBound() && !TamberInput::UsesFingers())
        OverlayUi::ShowOverlayText("[" + key.PositiveLabel() + "] " + multiLangConst::GetValue("载具外视角"),
                                   3.5f);
}
} // namespace

Ref<Ladder> FpsActorController::FindLadderInReach() const
{
    const Vector3 eye = fpCamera->GetTransform().GetPosition();
    for (const Ref<Ladder>& ladder : ActorManager::instance->ladders)
        if (Distance(ladder->GetClosestPositionTo(eye), eye) < MAX_USE_DISTANCE)
            return ladder;
    return {};
}

/// Whoever lies on the ground looks from there.
Ref<Seat> FpsActorController::FindSeatInView() const
{
    const Transform& eye = (actor->fallenOver ? tpCamera : fpCamera)->GetTransform();
    const Ray ray = actor->fallenOver ? Ray{actor->CenterPosition(), eye.GetForward() + eye.GetUp() * 0.2f}
                                      : Ray{eye.GetPosition(), eye.GetForward()};
    const auto hit = Physics::Raycast(ray, MAX_USE_DISTANCE, 1 << Seat::LAYER);
    return hit ? hit->collider->FindComponent<Seat>() : Ref<Seat>();
}

bool FpsActorController::TryGetOnLadder()
{
    const Ref<Ladder> ladder = FindLadderInReach();
    if (ladder)
        actor->GetOnLadder(*ladder);
    return static_cast<bool>(ladder);
}

void FpsActorController::SampleUseRay()
{
    if (TryGetOnLadder())
        return;
    const Ref<Seat> seat = FindSeatInView();
    if (seat && actor->EnterSeat(seat, true))
        cannotLeaveAction.Start();
}

void FpsActorController::LeaveCurrentSeat()
{
    if (playerSquad && playerSquad->shouldFollow)
        playerSquad->PlayerOrderExitVehicle(*actor->seat->vehicle);
    actor->LeaveSeat(false);
}

void FpsActorController::OnSeatCameraUpdated(const Seat& seat)
{
    mouseViewLocked =
        seat.type == SeatType::LockedAllowFreelookUnarmed || seat.type == SeatType::AlwaysLockedUnarmed;
    allowMouseViewWhileAiming = seat.type != SeatType::AlwaysLockedUnarmed;
}

void FpsActorController::OnSeatWeaponChanged(Seat& seat)
{
    if (!vehicleThirdPersonCamera)
        LookFromInside(seat);
}

bool FpsActorController::IsInEnclosedVehicle() const
{
    return actor->seat && actor->seat->enclosed;
}

/// Outside, the world is loud again.
void FpsActorController::ChooseMix(float seconds)
{
    const bool isMuffled = actor->seat && !vehicleThirdPersonCamera && actor->seat->UseMuffledSoundMix();
    (isMuffled ? enclosedMix : defaultMix)->TransitionTo(seconds);
}

void FpsActorController::ToggleVehicleCamera()
{
    vehicleThirdPersonCamera = !vehicleThirdPersonCamera;
    if (vehicleThirdPersonCamera)
        LookFromOutside(*actor->seat);
    else
        LookFromInside(*actor->seat);
    ChooseMix(0.4f);
}

void FpsActorController::LookFromOutside(Seat& seat)
{
    if (seat.thirdPersonCamera)
    {
        LookFromSeat(*seat.thirdPersonCamera);
        EnableThirdPersonRenderingMode();
    }
    seat.SetHudRenderersEnabled(false);
}

void FpsActorController::LookFromInside(Seat& seat)
{
    EnableFirstPersonRenderingMode();
    if (seat.activeWeapon && seat.activeWeapon->overrideCamera)
        SetOverrideCamera(*seat.activeWeapon->overrideCamera);
    else if (seat.camera)
        LookFromSeat(*seat.camera);
    else
        CancelOverrideCamera();
    seat.SetHudRenderersEnabled(true);
}

void FpsActorController::LookFromSeat(Camera& view)
{
    view.farClipPlane = std::max(view.farClipPlane, Options::maxDrawDistance);
    SetOverrideCamera(view);
}

void FpsActorController::StartSeated(Seat& seat)
{
    controller->DisableCharacterController();
    if (seat.camera)
        LookFromSeat(*seat.camera);
    InGameWeaponBagUI::CloseSlot();
    OnSeatCameraUpdated(seat);
    movement->SetEyeHeight(SEAT_CAMERA_OFFSET.y);
    SetFirstPersonCameraParent(seat.GetTransform(), SEAT_CAMERA_OFFSET);
    steering->Begin();
    if (!seat.CanUsePersonalWeapons())
    {
        if (seat.vehicle->targetType == TargetType::Air)
            fpParent->SetFov(HELICOPTER_FOV, HELICOPTER_ZOOM_FOV);
        else
            fpParent->SetAimFov(DEFAULT_ZOOM_FOV, true);
        HideFpModel();
    }
    vehicleThirdPersonCamera = false;
    if (playerSquad && playerSquad->members.size() > 1)
    {
        playerSquad->PlayerSquadTakeOverSquadVehicle(*seat.vehicle);
        playerSquad->PlayerOrderEnterVehicle(*seat.vehicle);
    }
    IngameUi::instance->ShowVehicleBar(seat.vehicle->GetHealthRatio());
    if (seat.IsDriverSeat() && seat.thirdPersonCamera)
        ShowKeyForOutsideView();
    movement->ResetKeys();
    (seat.UseMuffledSoundMix() ? enclosedMix : defaultMix)->TransitionTo(0.4f);
    fpParent->ResetRecoil();
}

void FpsActorController::EndSeated(Seat& leftSeat, const Vector3& exitPosition, const Quaternion& flatFacing,
                                   bool)
{
    InGameWeaponBagUI::selectSlotOpen();
    steering->Begin();
    mouseViewLocked = false;
    if (audioListenerAutoParent)
        audioListenerAutoParent->ForceDetatch(); // the camera of the seat may go with its vehicle
    ResetFirstPersonCameraParent();
    SetPositionAndRotation(exitPosition + Vector3{0, EXIT_VEHICLE_PAD_UP, 0}, flatFacing);
    controller->EnableCharacterController();
    CancelOverrideCamera();
    SetupWeaponFov(actor->activeWeapon);
    ShowFpModel();
    IngameUi::instance->HideVehicleBar();
    movement->ResetKeys();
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
