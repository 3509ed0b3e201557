/*
 * Gives the player a weapon when he walks into a trigger. SecretWeaponTrigger looks its entry up
 * by name in the manager's list, while sswt brings its own entry and adds it to that list. Both
 * announce the find and equip the weapon through Reward, then switch their object off so that it
 * is not found twice.
 */
#include "weapons/pickups/SecretWeapons.h"

#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "battle/CurrentBattle.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Class.h"
#include "engine/scene/ParentOf.h"
#include "localisation/Texts.h"
#include "soldiers/Actor.h"
#include "weapons/WeaponManager.h"

#include <algorithm>

namespace
{
/// Without a player there is nobody to find it.
void HideFromSpectators(Component& secret)
{
    // Switches off the parent, and with it everything else that hangs below it.
    if (CurrentBattle::PlayerTeam() == -1)
        ParentOf(secret).GetGameObject().SetActive(false);
}

void Reward(const Ref<WeaponEntry>& entry, const std::string& color, int slot)
{
    battleNews.Announce(Texts::GetValue("你找到了") + "<color=" + color + ">" + Texts::GetValue(entry->name) +
                        "</color>");
    ActorManager::instance->player->EquipNewWeaponEntry(entry, slot, true);
}
} // namespace

void SecretWeaponTrigger::Describe(Class<SecretWeaponTrigger>& type)
{
    type.Field("weaponName", &SecretWeaponTrigger::weaponName);
    type.Field("autoEquipSlot", &SecretWeaponTrigger::autoEquipSlot);
    type.Field("secretSound", &SecretWeaponTrigger::secretSound);
}

void SecretWeaponTrigger::Start()
{
    HideFromSpectators(*this);
    FindEntry();
}

void SecretWeaponTrigger::FindEntry()
{
    // With several entries of the same name the last one counts; with none, entry stays as it was.
    for (const Ref<WeaponEntry>& known : WeaponManager::instance->allWeapons)
        if (known->name == weaponName)
            entry = known;
}

void SecretWeaponTrigger::OnTriggerEnter(Collider& other)
{
    if (other.GetLayer() != Layer::Player)
        return;
    if (secretSound)
        secretSound->Play();
    // Has to come before the second search, because the entry may not be in the list until then.
    WeaponManager::UnlockSecretHalloweenWeapon();
    if (!entry)
        FindEntry(); // it is known only now
    Reward(entry, "#ff2222ff", autoEquipSlot);
    GetGameObject().SetActive(false);
}

void sswt::Describe(Class<sswt>& type)
{
    type.Field("autoEquipSlot", &sswt::autoEquipSlot);
    type.Field("secretSound", &sswt::secretSound);
    type.Field("entry", &sswt::entry);
}

void sswt::Start()
{
    HideFromSpectators(*this);
    // Compared by name: if the list already has such a weapon, there is nothing left to find here,
    // and a second entry of that name is not added.
    if (std::ranges::any_of(WeaponManager::instance->allWeapons,
                            [&](const Ref<WeaponEntry>& known) { return known->name == entry->name; }))
        GetGameObject().SetActive(false);
}

void sswt::OnTriggerEnter(Collider& other)
{
    if (other.GetLayer() != Layer::Player)
        return;
    secretSound->Play();
    WeaponManager::instance->allWeapons.push_back(entry);
    // The list has just grown, so the hashes are renewed before the player is given the weapon.
    WeaponManager::instance->CalculateWeaponNameHashes();
    Reward(entry, "#2299ffff", autoEquipSlot);
    entry->hidden = false;
    GetGameObject().SetActive(false);
}
