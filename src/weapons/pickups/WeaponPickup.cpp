/*
 * Shows a weapon's model in the level and gives its entry away when the player comes near. Start
 * builds the model beneath modelParent and strips it down to something to look at. Update measures
 * the distance to a living player; once he is in reach it hands out the entry, plays the sound and
 * switches the object off, which ends the asking.
 */
#include "weapons/pickups/WeaponPickup.h"

#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "soldiers/ActorController.h"
#include "soldiers/Fighter.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponEntry.h"

#include <cmath>

void WeaponPickup::Describe(Class<WeaponPickup>& type)
{
    type.Field("blueprintMaterial", &WeaponPickup::blueprintMaterial);
    type.Field("entry", &WeaponPickup::entry);
    type.Field("slot", &WeaponPickup::slot);
    type.Field("autoEquip", &WeaponPickup::autoEquip);
    type.Field("affectSquadmates", &WeaponPickup::affectSquadmates);
    type.Field("modelParent", &WeaponPickup::modelParent);
    type.Field("audio", &WeaponPickup::audio);
    type.Field("spareAmmoMultiplier", &WeaponPickup::spareAmmoMultiplier);
}

void WeaponPickup::Start()
{
    if (!modelParent)
        return;
    GameObject& model = Instantiate(*entry->prefab, {.parent = &*modelParent});
    Weapon& weapon = model.GetComponent<Weapon>();
    weapon.CullFpsObjects();
    model.GetTransform().SetLocalPosition({});
    model.GetTransform().SetLocalRotation({});
    model.GetTransform().SetLocalScale(Vector3::one);
    if (weapon.thirdPersonTransform)
    {
        weapon.thirdPersonTransform->SetLocalPosition({});
        weapon.thirdPersonTransform->SetLocalRotation(Quaternion::Euler(weapon.thirdPersonRotation));
        weapon.thirdPersonTransform->SetLocalScale(Vector3::one * weapon.thirdPersonScale);
    }
    // Whatever is needed from the Weapon component has to be read before this; afterwards the
    // reference is dead and only the model remains.
    DestroyNow(weapon);
    // The search begins at modelParent, so anything else hanging beneath it takes the blueprint
    // material too.
    for (const Ref<MeshRenderer>& renderer : modelParent->GetGameObject().FindAllInChildren<MeshRenderer>())
    {
        renderer->materials = {blueprintMaterial};
        renderer->Refresh();
    }
}

void WeaponPickup::Update()
{
    constexpr float reach = 1, height = 2; // metres
    const Ref<Fighter>& player = ActorManager::instance->player;
    if (!player || player->dead)
        return;
    const Vector3 way = GetTransform().GetPosition() - player->Position();
    // Height and ground distance count separately: 1.5 m up and 0.9 m aside is in reach, 0.5 m up
    // and 1 m aside isn't.
    if (std::abs(way.y) >= height || Length(ToGround(way)) >= reach)
        return;
    PickupEntry();
    if (audio)
        audio->Play();
    GetGameObject().SetActive(false);
}

void WeaponPickup::PickupEntry()
{
    Fighter& player = *ActorManager::instance->player;
    const Ref<Squad> squad = affectSquadmates ? player.controller->GetSquad() : Ref<Squad>();
    if (!squad)
        return GiveEntryToActor(player);
    for (const Ref<ActorController>& member : squad->members)
        GiveEntryToActor(member->GetFighter());
}

void WeaponPickup::GiveEntryToActor(Fighter& actor)
{
    Weapon& weapon = *actor.EquipNewWeaponEntry(entry, slot, autoEquip);
    const WeaponConfiguration& configuration = weapon.configuration;
    // Rounds to whole magazines: with 30 in a magazine, 100 spare and a multiplier of 1, 3.33
    // becomes 3 and the weapon gets 90. The check also keeps the division away from zero.
    if (configuration.spareAmmo >= 1 && configuration.ammo >= 1)
        weapon.spareAmmo = configuration.ammo *
                           RoundToInt(spareAmmoMultiplier * static_cast<float>(configuration.spareAmmo) /
                                      static_cast<float>(configuration.ammo));
    actor.controller->OnAmmoChanged();
}
