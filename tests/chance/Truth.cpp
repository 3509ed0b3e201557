/*
 * Compares what the screen tells the player with the true state of his soldier and weapon. Each
 * lie is a row of a table with a condition and the time for which it may last, because the display
 * may lag a little behind. LookForLies goes through the rows and leaves the waiting to the
 * gambler.
 */
#include "chance/Truth.h"

#include "chance/Gambler.h"
#include "support/PlaysOn.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Text.h"
#include "player/cameras/KillCamera.h"
#include "soldiers/Fighter.h"
#include "ui/hud/EffectUi.h"
#include "ui/hud/IngameUi.h"
#include "ui/hud/SpawnCountdownUi.h"
#include "ui/loadout/WeaponPicture.h"
#include "weapons/Weapon.h"

#include <cmath>

namespace
{
// There must be a player, which LookForLies makes sure of before it asks any row.
const Fighter& GetSoldier()
{
    return *ActorManager::instance->player;
}

Ref<Weapon> FindHeld()
{
    return GetSoldier().activeWeapon;
}

const IngameUi& GetDisplay()
{
    return *IngameUi::instance;
}

template <class T>
bool IsShown()
{
    return T::instance->template GetComponent<Canvas>().IsEnabled();
}

// A row counts only while the soldier is dead or alive as it says and, where isOnDisplay is set,
// while the display's canvas is enabled.
const struct
{
    const char* lie;
    float longest; // seconds
    bool isSoldierDead, isOnDisplay;
    bool (*isTold)();
} lies[]{
    {"his eyes are closed", 3, false, false, [] { return EffectUi::instance->fadeImage->IsEnabled(); }},
    {"his killer is shown though he lives", 1, false, false, IsShown<KillCamera>},
    {"the way back is shown though he lives", 1, false, false, IsShown<SpawnCountdownUi>},
    {"another health is shown", 1, false, true,
     [] {
         // Health is rounded up and may differ by one: at 99.3 the display may say 99, but 98 is a
         // lie.
         return std::abs(std::atof(GetDisplay().health->text.c_str()) - std::ceil(GetSoldier().health)) > 1;
     }},
    {"a vehicle's health is shown on foot, or none in a vehicle", 3, false, true,
     [] { return GetSoldier().IsSeated() != GetDisplay().vehicleHealthBackground->IsActive(); }},
    {"another weapon's name is shown", 2, false, true,
     [] {
         const Ref<Weapon> held = FindHeld();
         return held && GetDisplay().weaponName->text != WeaponPicture::GetName(*held);
     }},
    {"another number of rounds is shown", 1, false, true,
     [] {
         const Ref<Weapon> held = FindHeld();
         // No weapon gives -1, and negative counts aren't compared with the text.
         const int loaded = held ? held->GetActiveSubWeapon().ammo : -1;
         return loaded >= 0 && GetDisplay().currentAmmo->text != std::to_string(loaded);
     }},
};
} // namespace

void LookForLies(Gambler& gambler)
{
    const bool isShown = !PlaysOn::IsOver() && !CurrentBattle::IsPaused() && ActorManager::instance->player;
    // Every row is reported on each look, even when its condition is false, so that the gambler
    // learns when a lie has ended. The order of the conditions keeps isTold from being called
    // without a player.
    for (const auto& [lie, longest, isSoldierDead, isOnDisplay, isTold] : lies)
        gambler.ComplainAfter(longest, lie,
                              isShown && GetSoldier().dead == isSoldierDead &&
                                  (!isOnDisplay || GetDisplay().canvas->IsEnabled()) && isTold());
}
