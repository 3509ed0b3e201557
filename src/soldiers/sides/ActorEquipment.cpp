/*
 * Fills, swaps and empties a soldier's weapon slots. SpawnWeapon builds a weapon from its entry,
 * has ActorEquipment fit it for a bot or for the player, and stores it; EquipNewWeaponEntry and
 * EquipAIWeapon build on that. The player's weapons may also get an imposter, a second model
 * recorded beside the weapon, which DropWeapon removes from the list again. Slots must exist
 * beforehand, since at() throws on a bad one.
 */
#include "soldiers/sides/ActorEquipment.h"

#include "battle/CurrentBattle.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/PutInto.h"
#include "engine/scene/Routine.h"
#include "soldiers/Actor.h"
#include "soldiers/sides/ActorSeats.h"
#include "soldiers/sides/ActorWeapons.h"
#include "weapons/MeleeWeapon.h"
#include "weapons/WeaponEntry.h"

Ref<Weapon> Actor::SpawnWeapon(const Ref<WeaponEntry>& entry, int slot)
{
    // Emptied first, so a missing entry or prefab leaves an empty slot and not the former weapon.
    // This doesn't drop that weapon; callers who replace one use DropWeapon before.
    weapons.at(slot) = {};
    if (!entry || !entry->prefab)
        return {};
    Weapon& weapon = Instantiate(*entry->prefab).GetComponent<Weapon>();
    weapon.GetGameObject().name = entry->name;
    weapon.weaponEntry = entry;
    // The cast is unchecked: a prefab whose name begins this way has to carry a MeleeWeapon.
    if (CurrentBattle::instance->isZombieMode && entry->prefab->name.starts_with("ZombieHands"))
        static_cast<MeleeWeapon&>(weapon).damage *= zombieDamageMultiplier;
    equipment->PutInHand(weapon);
    weapon.Equip(*this);
    PutInto(controller->WeaponParent(), weapon.GetTransform());
    weapon.slot = slot;
    weapon.ammo = weapon.configuration.ammo;
    weapons[slot] = weapon;
    // Toggleable things stay active and aren't noted as gear. Others wait switched off until they
    // are drawn.
    if (!weapon.IsToggleable())
    {
        weapon.GetGameObject().SetActive(false);
        equipment->NoteGear(*entry, slot);
    }
    return weapon;
}

/// Bots need only what others see of a weapon. The player needs both sides of it.
void ActorEquipment::PutInHand(Weapon& weapon)
{
    // A bot holds the weapon's own third-person part. The player holds the imposter's instead, and
    // if none could be made, held becomes empty and that step is left out.
    Ref<Transform> held = weapon.thirdPersonTransform;
    if (actor.aiControlled)
        weapon.CullFpsObjects();
    else if (held)
        held = AddImposter(weapon);
    if (held)
        weapon.PutInHand(*held);
    if (!actor.aiControlled)
        weapon.SetupFirstPerson();
    weapon.FindRenderers(actor.aiControlled);
}

/// What others see in the player's hands.
Ref<Transform> ActorEquipment::AddImposter(Weapon& weapon)
{
    Ref<Transform> held;
    const Ref<GameObject> imposter = weapon.CreateTpImposter(held);
    if (!imposter)
        return {};
    PutInto(actor.controller->TpWeaponParent(), imposter->GetTransform());
    // The copy is for show: its colliders are off so that it blocks nothing, and its renderers
    // cast only shadows, so the player doesn't see a second weapon. It stays inactive until
    // something switches it on.
    for (const Ref<Collider>& collider : imposter->FindAllInChildren<Collider>(true))
        collider->SetEnabled(false);
    auto renderers = imposter->FindAllInChildren<MeshRenderer>(true);
    for (const Ref<MeshRenderer>& renderer : renderers)
        renderer->shadows = ShadowMode::Only;
    imposter->SetActive(false);
    imposters.emplace_back(weapon, std::move(renderers));
    return held;
}

/// Others turn to whoever carries such things.
void ActorEquipment::NoteGear(const WeaponEntry& entry, int slot)
{
    // Sets flag and slot together; if two slots hold the same kind of gear, the later one noted is
    // remembered.
    const auto note = [slot](bool& has, int& at) {
        has = true;
        at = slot;
    };
    if (entry.type == LoadoutType::ResupplyAmmo)
        note(actor.hasAmmoBox, actor.ammoBoxSlot);
    else if (entry.type == LoadoutType::ResupplyHealth)
        note(actor.hasMedipack, actor.medipackSlot);
    else if (entry.type == LoadoutType::Repair)
        note(actor.hasRepairTool, actor.repairToolSlot);
    else if (entry.type == LoadoutType::SmokeScreen)
        note(actor.hasSmokeScreen, actor.smokeScreenSlot);
}

Ref<Weapon> Actor::EquipNewWeaponEntry(const Ref<WeaponEntry>& entry, int slot, bool autoEquip)
{
    // Worked out before DropWeapon, which clears activeWeapon and would make a replaced weapon
    // look as if it had not been held.
    const bool replacesHeld = activeWeapon && activeWeapon == weapons.at(slot),
               isForHands = autoEquip || replacesHeld || slot == activeWeaponSlot,
               draws = isForHands && CanUnholsterWeapon();
    // Or-ing keeps an earlier put-away state. If he climbs while a weapon is meant for his hands,
    // draws is false and the new one stays holstered.
    hands->isPutAway |= isForHands && !draws; // he may lie or climb
    if (draws)
        HolsterActiveWeapon();
    DropWeapon(slot);
    const Ref<Weapon> weapon = SpawnWeapon(entry, slot);
    if (draws && weapon) // goggles are worn
        weapon->IsToggleable() ? seats->DrawWeaponAgain() : Unholster(*weapon);
    return weapon;
}

Routine Actor::EquipAIWeapon(LoadoutSet loadout)
{
    // The slot number advances for missing entries too, so gear1 is in slot 2 even without a
    // secondary. Waiting for the end of a frame before each spawn spreads the work over several
    // frames. The loadout is taken by value so that it outlives these waits.
    int slot = 0;
    for (const Ref<WeaponEntry>& entry :
         {loadout.primary, loadout.secondary, loadout.gear1, loadout.gear2, loadout.gear3})
    {
        co_await EndOfFrame();
        SpawnWeapon(entry, slot++);
    }
    co_await EndOfFrame();
    SwitchToFirstAvailableWeapon();
}

void Actor::DropWeapon(int slot)
{
    const Ref<Weapon> weapon = weapons.at(slot);
    if (!weapon)
        return;
    // Taken off his body before it is dropped, so it no longer moves with him.
    weapon->GetTransform().SetParent(nullptr);
    std::erase_if(equipment->imposters, [&](const auto& pair) { return pair.first == weapon; });
    weapon->Drop();
    if (activeWeapon == weapon)
        activeWeapon = {};
    weapons[slot] = {};
}

void Actor::AmmoChanged()
{
    // With 60 spare rounds configured, he needs more at 30 or fewer. The flag is only ever raised
    // here, never lowered.
    if (activeWeapon && activeWeapon->AllowsResupply() &&
        activeWeapon->configuration.spareAmmo / 2 >= activeWeapon->spareAmmo)
        needsResupply = true;
    controller->OnAmmoChanged();
}
