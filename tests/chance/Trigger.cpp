#include "chance/Trigger.h"

#include "chance/Gambler.h"
#include "support/PlaysOn.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "engine/scene/Time.h"
#include "player/FpsActorController.h"
#include "player/touch/PlayerOperation.h"
#include "soldiers/Fighter.h"
#include "weapons/ThrowableWeapon.h"
#include "weapons/WeaponEntry.h"
#include "weapons/WeaponManager.h"

#include <fmt/format.h>

namespace
{
Ref<Weapon> FindInHands()
{
    const Fighter& soldier = *ActorManager::instance->player;
    return soldier.activeWeapon ? Ref<Weapon>(soldier.activeWeapon->GetActiveSubWeapon()) : Ref<Weapon>();
}

bool IsReady(Weapon& weapon)
{
    FpsActorController& player = *FpsActorController::instance;
    const Fighter& soldier = *ActorManager::instance->player;
    return weapon.unholstered && !weapon.configuration.useChargeTime && weapon.CanFire() &&
           PlaysOn::PrintOpen().empty() && !soldier.fallenOver && !soldier.IsOnLadder() &&
           !player.HoldingSprint() && !player.IsKicking();
}
} // namespace

void Trigger::ChooseWeapons(Gambler& gambler)
{
    LoadoutSet& set = CurrentBattle::instance->loadout;
    std::string names;
    for (const auto& [place, slot] :
         {std::pair{&set.primary, WeaponSlot::Primary},
          {&set.secondary, WeaponSlot::Secondary},
          {&set.gear1, WeaponSlot::Gear},
          {&set.gear2, gambler.Is(0.5f) ? WeaponSlot::Gear : WeaponSlot::LargeGear},
          {&set.gear3, WeaponSlot::Gear}})
    {
        std::vector<Ref<WeaponEntry>> fitting;
        for (const Ref<WeaponEntry>& entry : WeaponManager::instance->allWeapons)
            if (entry->slot == slot && !entry->hidden)
                fitting.push_back(entry);
        *place = gambler.AnyOf(fitting);
        names += " " + (*place)->prefab->name;
    }
    gambler.Note("takes" + names);
}

void Trigger::TryWeapon(Gambler& gambler)
{
    const int slot = gambler.Below(5);
    if (!PlaysOn::IsOver() && !PlaysOn::Fires(slot))
        gambler.Complain(ActorManager::instance->player->weapons[slot]->GetGameObject().name +
                         " doesn't fire");
}

void Trigger::operator()(Gambler& gambler)
{
    const Ref<Weapon> former = std::exchange(weapon, PlaysOn::IsOver() ? Ref<Weapon>() : FindInHands());
    if (!weapon)
        return;
    const bool isPressed = PlayerOperation::IsFirePressed(), isSame = weapon == former,
               hasFired = isSame && weapon->lastFiredTimestamp != lastShot;
    if (isPressed)
        lastPress = Time::now;

    constexpr float breath = 0.2f, swing = 1; // seconds until he fires after running, until a grenade flies
    const bool isThrown = dynamic_cast<const ThrowableWeapon*>(&*weapon);
    const double latest = breath + 2 * Time::delta;
    if (hasFired && Time::now - lastPress > latest + (isThrown ? swing : 0))
        gambler.Complain(weapon->GetGameObject().name + " fires by itself");

    if (isPressed && !wasPressed && wasReady)
        due = Time::now + latest;
    if (hasFired || !isSame || !IsReady(*weapon))
        due = infinity;
    else if (Time::now > due)
        gambler.Complain(weapon->GetGameObject().name + " ignores a press");

    lastShot = weapon->lastFiredTimestamp;
    wasPressed = isPressed;
    wasReady = isSame && IsReady(*weapon);
}
