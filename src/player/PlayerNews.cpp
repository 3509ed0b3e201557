#include "ai/bots/AiActorController.h"
#include "battle/ActorManager.h"
#include "engine/render/Camera.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"
#include "player/FpsActorController.h"
#include "player/PlayerFpParent.h"
#include "player/cameras/AttractMode.h"
#include "player/cameras/PhotoMode.h"
#include "player/cameras/PlayerAim.h"
#include "player/cameras/PlayerView.h"
#include "player/touch/InputCancasRoot.h"
#include "soldiers/Actor.h"
#include "ui/hud/IngameUi.h"
#include "ui/hud/KillIndicatorUi.h"
#include "ui/loadout/InGameWeaponBagUI.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"

#include <algorithm>
#include <tuple>

namespace
{
void ShowSightMode(const Weapon& held)
{
    const Weapon& weapon = held.GetSightOwner();
    const std::vector<SightMode>& modes = weapon.configuration.sightModes;
    IngameUi::instance->SetSightText(modes.empty() ? "" : modes.at(weapon.activeSightModeIndex).name);
}
} // namespace

void FpsActorController::OnHealthChanged(bool isFelt)
{
    IngameUi& display = *IngameUi::instance;
    display.SetHealth(std::max(actor->health, 0.0f));
    const bool isInjured = actor->IsInjured();
    if (display.recoverHealthTip && (isFelt || !isInjured))
        display.recoverHealthTip->SetActive(isInjured);
    if (isFelt)
        display.ShowVignette(Clamp01(1 - actor->health / actor->maxHealth + 0.3f), 6);
}

void FpsActorController::OnHealed()
{
    OnHealthChanged(false);
    IngameUi::instance->Heal();
}

void FpsActorController::OnResupplied()
{
    IngameUi::instance->Resupply();
}

void FpsActorController::SwitchedToWeapon(Ref<Weapon> weapon)
{
    aim->Take(weapon);
    if (!weapon)
        return;
    const Ref<Weapon>& held = actor->activeWeapon;
    IngameUi::instance->SetWeapon(held);
    OnAmmoChanged();
    ShowSightMode(held->GetActiveSubWeapon());
    InputCancasRoot::OnWeaponChanged(*held);
}

void FpsActorController::OnAmmoChanged()
{
    IngameUi& display = *IngameUi::instance;
    if (actor->activeWeapon)
    {
        const Weapon& weapon = actor->activeWeapon->GetActiveSubWeapon();
        display.SetAmmoText(weapon.ammo, weapon.spareAmmo);
    }
    const auto& weapons = actor->weapons;
    for (const auto& [weapon, loaded, spare] :
         {std::tuple(weapons[0], display.PcurrentAmmo, display.PspareAmmo),
          {weapons[1], display.ScurrentAmmo, display.SspareAmmo}})
        if (weapon && loaded)
            display.SetBagAmmoText(weapon->ammo, weapon->spareAmmo, *loaded, *spare);
    for (std::size_t slot = 2; slot < weapons.size(); ++slot)
        if (weapons[slot])
            InGameWeaponBagUI::UpdateAmmo(*weapons[slot]);
}

void FpsActorController::OnSightModeChanged(const Weapon& weapon)
{
    ShowSightMode(weapon);
    fpParent->SetAimFov(weapon.GetAimFov(), false);
}

void FpsActorController::OnKill(Actor& dead)
{
    const Ref<AiActorController> bot = ActorManager::FindBot(dead);
    if (!bot || !bot->modifier.showKillMessage)
        return;
    KillIndicatorUi::ShowActorMessage(Texts::GetValue("击败"), dead);
    KillIndicatorUi::PlayKillChime();
}

void FpsActorController::OnVehicleKill(Vehicle& vehicle, bool isOnlyDisabled)
{
    KillIndicatorUi::ShowMessage(Texts::GetValue(isOnlyDisabled ? "重创 " : "摧毁 ") +
                                 Texts::GetValue(vehicle.name));
}

bool FpsActorController::IsTakingPictures()
{
    return photoMode->IsOn();
}

bool FpsActorController::SeesDetail(const Vector3& place)
{
    return attractMode->IsOn() || photoMode->IsOn() || view->isLent || view->SeesDetail(place);
}

/// It would hide the rest from him.
bool FpsActorController::SeesOwnBlood()
{
    return !fpCamera->IsEnabled();
}
