/*
 * Switches the player between walking, sitting in a vehicle and climbing a ladder. Each Start
 * method turns the character controller off, fixes the head to the seat or the soldier and adapts
 * weapon and view; the matching End method returns the head, puts him at the exit and only then
 * turns the controller on. A seat also brings one key hint, which is kept in seatView so that
 * EndSeated can take it back.
 */
#include "ai/squads/Squad.h"
#include "engine/audio/AudioMixer.h"
#include "localisation/Texts.h"
#include "player/FirstPersonMover.h"
#include "player/FpsActorController.h"
#include "player/PlayerFpParent.h"
#include "player/PlayerMovement.h"
#include "player/cameras/ParentToMainCamera.h"
#include "player/cameras/PlayerAim.h"
#include "player/cameras/PlayerView.h"
#include "player/keys/KeyHint.h"
#include "player/keys/TamberInput.h"
#include "player/seats/PlayerReach.h"
#include "player/seats/PlayerSteering.h"
#include "player/seats/SeatView.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "ui/hud/IngameUi.h"
#include "ui/hud/OverlayUi.h"
#include "ui/loadout/InGameWeaponBagUI.h"
#include "vehicles/Vehicle.h"

#include <fmt/format.h>

#include <algorithm>

namespace
{
constexpr float LADDER_PAD_UP = 0.8f;                                                 // metres
constexpr float HELICOPTER_FOV = 75, HELICOPTER_ZOOM_FOV = 50, DEFAULT_ZOOM_FOV = 45; // degrees
constexpr Vector3 SEAT_CAMERA_OFFSET{0, 0.85f, 0.2f}, LADDER_CAMERA_OFFSET{0, 1.6f, -0.5f};

std::string ShowSeat(std::ptrdiff_t index, const std::string& deed)
{
    // Seats count from 0 and keys from 1, so index 0 reads [F1]. The finished text is returned
    // because it is needed to take the hint back.
    const std::string text = fmt::format("[F{}] {}", index + 1, Texts::GetValue(deed));
    OverlayUi::ShowOverlayText(text, 3.5f);
    return text;
}

/// Whoever drives a tank can only honk, and its gunner doesn't get anywhere. Pilots had better stay where
/// they are; all see little from inside.
std::string ShowSeatKey(const Seat& seat)
{
    const Vehicle& vehicle = *seat.vehicle;
    const auto& seats = vehicle.seats;
    // Starts after the driver's seat, so the vehicle must have at least one seat.
    const auto gunner = std::find_if(seats.begin() + 1, seats.end(),
                                     [](const Ref<Seat>& other) { return other->HasAnyMountedWeapons(); });
    // No seat hints in aircraft, nor with touch control, where there are no F keys to press.
    const bool mayMove = vehicle.targetType != TargetType::Air && !TamberInput::UsesFingers();
    // A passenger is offered the wheel only while nobody drives; otherwise the empty text means no
    // hint.
    if (!seat.IsDriverSeat())
        return mayMove && !vehicle.isTurret && !vehicle.HasDriver() ? ShowSeat(0, "驾驶") : "";
    // The driver is sent to the first armed seat if he has no weapon but a horn: seats[2] shows
    // [F3].
    if (mayMove && !seat.HasActiveWeaponNonHorn() && gunner != seats.end())
        return ShowSeat(gunner - seats.begin(), "操作武器");
    return seat.thirdPersonCamera ? ShowKeyHint(KeyBinds::ThirdPersonToggle, "载具外视角") : "";
}
} // namespace

void FpsActorController::OnSeatWeaponChanged(Seat& seat)
{
    // A view from outside doesn't depend on the weapon and is left alone.
    if (!seatView->IsOutside())
        seatView->LookFromInside(seat);
}

bool FpsActorController::UseThirdPersonVehicleCamera() const
{
    return seatView->IsOutside();
}

void FpsActorController::StartSeated(Seat& seat)
{
    mover->DisableCharacterController();
    seatView->Start(seat);
    InGameWeaponBagUI::CloseSlot();
    movement->SetEyeHeight(SEAT_CAMERA_OFFSET.y);
    view->FixHead(seat.GetTransform(), SEAT_CAMERA_OFFSET);
    steering->Begin();
    // Where he can't use his own weapon, it is hidden and the field of view is set for the seat
    // instead.
    if (!seat.CanUsePersonalWeapons())
    {
        if (seat.vehicle->targetType == TargetType::Air)
            fpParent->SetFov(HELICOPTER_FOV, HELICOPTER_ZOOM_FOV);
        else
            fpParent->SetAimFov(DEFAULT_ZOOM_FOV, true);
        view->ShowWeapon(false);
    }
    // The player counts as a member, so this asks whether anybody is there to get in with him.
    if (playerSquad && playerSquad->members.size() > 1)
    {
        playerSquad->PlayerSquadTakeOverSquadVehicle(*seat.vehicle);
        playerSquad->PlayerOrderEnterVehicle(*seat.vehicle);
    }
    IngameUi::instance->ShowVehicleBar(seat.vehicle->GetHealthRatio());
    // Kept because TakeBack needs the exact text; an empty one means that nothing was shown.
    seatView->keyHint = ShowSeatKey(seat);
    movement->ResetKeys();
    fpParent->ResetRecoil();
}

void FpsActorController::EndSeated(Seat& leftSeat, const Vector3& exitPosition, const Quaternion& flatFacing,
                                   bool)
{
    OverlayUi::TakeBack(seatView->keyHint);
    InGameWeaponBagUI::selectSlotOpen();
    steering->Begin();
    view->ReleaseHead();
    if (audioListenerAutoParent)
        audioListenerAutoParent->ForceDetach(); // the camera of the seat may go with its vehicle
    view->ReturnHead();
    // He is moved while the controller is still off and a little above the exit, so it starts from
    // the new place.
    SetPositionAndRotation(exitPosition + Vector3{0, 0.1f, 0}, flatFacing);
    mover->EnableCharacterController();
    view->GiveBack();
    aim->Take(actor->activeWeapon);
    view->ShowWeapon(true);
    IngameUi::instance->HideVehicleBar();
    movement->ResetKeys();
    // Only a seat that muffled the sound needs the way back to the normal mix.
    if (leftSeat.UseMuffledSoundMix())
        defaultMix->TransitionTo(1);
}

void FpsActorController::StartLadder(Ladder&)
{
    mover->DisableCharacterController();
    view->ShowWeapon(false);
    // Puts the view at 1.6 m height and half a metre behind the soldier.
    view->FixHead(actor->GetTransform(), LADDER_CAMERA_OFFSET);
    // Without this wait, a second press of the use button would take him straight off the ladder
    // again.
    reach->StayAWhile();
}

void FpsActorController::EndLadder(const Vector3& exitPosition, const Quaternion& flatFacing)
{
    view->ReturnHead();
    GetTransform().SetPositionAndRotation(exitPosition + Vector3{0, LADDER_PAD_UP, 0}, flatFacing);
    // The player's transform has moved to the exit, and the soldier is set back to his usual
    // offset before the controller takes over.
    actor->GetTransform().SetLocalPosition(actorLocalOrigin);
    mover->EnableCharacterController();
    view->ShowWeapon(true);
}
