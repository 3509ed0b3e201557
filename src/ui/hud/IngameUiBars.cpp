/*
 * The side of IngameUi that shows vehicle health, the flag of a nearby capture point and the
 * player's squad. UpdateBars and UpdateSquad are called from IngameUi::Update and read the current
 * state anew each frame. Showing or hiding the vehicle bar is left to ShowVehicleBar,
 * HideVehicleBar and the flash routine; UpdateBars only refreshes its amount and picture.
 */
#include "ai/bots/AiActorController.h"
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "core/ColorScheme.h"
#include "core/PlayerMoments.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "localisation/Texts.h"
#include "places/CapturePoint.h"
#include "player/FpsActorController.h"
#include "soldiers/Fighter.h"
#include "soldiers/Seat.h"
#include "ui/hud/IngameUi.h"
#include "ui/map/VehicleBlip.h"
#include "vehicles/Vehicle.h"

#include <algorithm>

void IngameUi::ShowVehicleBar(float amount, bool stopFlash)
{
    if (stopFlash)
        StopRoutine(vehicleFlash);
    vehicleHealthBackground->SetActive(true);
    SetVehicleBarAmount(amount);
}

void IngameUi::HideVehicleBar(bool stopFlash)
{
    if (stopFlash)
        StopRoutine(vehicleFlash);
    vehicleHealthBackground->SetActive(false);
}

void IngameUi::FlashVehicleBar(float amount)
{
    // Ends a flash still under way, whose pending HideVehicleBar would otherwise cut the new one
    // short.
    StopRoutine(vehicleFlash);
    vehicleFlash = StartRoutine(FlashVehicleBarRoutine(amount));
}

Routine IngameUi::FlashVehicleBarRoutine(float amount)
{
    // Passes false here and below, because the default would make the routine stop itself through
    // vehicleFlash.
    ShowVehicleBar(amount, false);
    co_await Seconds(2);
    HideVehicleBar(false);
}

void IngameUi::SetVehicleBarAmount(float amount)
{
    vehicleHealth->fillAmount = amount;
}

void IngameUi::ShowFlagIndicator()
{
    // UpdateBars comes here each frame the player is at a point, so the moment is raised
    // repeatedly and not just on arrival.
    playerMoments.onFlagNear.Raise();
    flagIndicatorParent->SetActive(true);
}

void IngameUi::HideFlagIndicator()
{
    flagIndicatorParent->SetActive(false);
}

void IngameUi::SetFlagIndicator(float amount, int owner, int pendingOwner)
{
    // A hidden indicator takes no values, which is why UpdateBars shows it before setting them.
    if (!flagIndicatorParent->IsActive())
        return;
    flagIndicatorBackground->fillAmount = amount;
    flagIndicatorBackground->color = ColorScheme::TeamColor(pendingOwner);
    flagIndicator->color = ColorScheme::TeamColor(owner);
}

void IngameUi::UpdateBars()
{
    const Ref<Fighter>& player = ActorManager::instance->player;
    if (player && player->seat && player->seat->vehicle)
    {
        SetVehicleBarAmount(player->seat->vehicle->GetHealthRatio());
        vehiclePicture->sprite = VehicleBlip::GetPicture(*player->seat->vehicle);
    }
    // A dead player counts as being at no point, so the indicator goes away with him.
    const Ref<CapturePoint> point =
        player && !player->dead ? player->GetCurrentCapturePoint() : Ref<CapturePoint>();
    if (!point)
        return HideFlagIndicator();
    ShowFlagIndicator();
    SetFlagIndicator(point->control, point->owner, point->pendingOwner);
}

void IngameUi::UpdateSquad()
{
    const Ref<FpsActorController>& player = FpsActorController::instance;
    const Ref<Squad> squad = player ? player->playerSquad : Ref<Squad>();
    squadPanel->SetActive(static_cast<bool>(squad));
    if (!squad)
        return;
    // Leaves out one member, the player himself: four members give 3. The size is unsigned, so the
    // squad must hold at least one.
    const std::size_t others = squad->members.size() - 1;
    // One AI member with a path is enough for the whole squad to count as moving; empty references
    // are skipped.
    const bool isMoving =
        std::ranges::any_of(squad->aiMembers, [](const auto& member) { return member && member->HasPath(); });
    // Following takes precedence over moving, and waiting is what remains. Without others, neither
    // the number nor the state is shown.
    squadText->text = !others ? Texts::GetValue("没有队友")
                              : Texts::GetValue("小队") + " (" + std::to_string(others) + "): " +
                                    Texts::GetValue(squad->shouldFollow ? "跟随中"
                                                    : isMoving          ? "行进中"
                                                                        : "待命中");
}
