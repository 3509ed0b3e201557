/*
 * Dresses a row of soldiers and four vehicle stands in what a team may use. SetupDefaultValues has
 * to run once before anything else, since it collects the renderers and animators that the other
 * methods index by place in the row. Update then applies skins, weapons and vehicles, and can be
 * repeated for another team because each step replaces what the last one left.
 */
#include "menus/PreviewTeam.h"

#include "battle/ActorManager.h"
#include "battle/TeamInfo.h"
#include "engine/animation/Animator.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "menus/StillModel.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponManager.h"

#include <array>

void PreviewTeam::Describe(Class<PreviewTeam>& type)
{
    type.Field("actors", &PreviewTeam::actors);
    type.Field("weaponParents", &PreviewTeam::weaponParents);
    type.Field("jeep", &PreviewTeam::jeep);
    type.Field("tank", &PreviewTeam::tank);
    type.Field("helicopter", &PreviewTeam::helicopter);
    type.Field("plane", &PreviewTeam::plane);
}

void PreviewTeam::SetupDefaultValues()
{
    for (const Ref<Transform>& actor : actors)
    {
        actorMeshRenderers.push_back(actor->GetGameObject().FindInChildren<MeshRenderer>());
        actorAnimators.push_back(actor->GetGameObject().FindInChildren<Animator>());
        // The size is read after the push, so the first soldier gets stance 0, the second 1, and
        // so on.
        actorAnimators.back()->SetInteger("stance", static_cast<int>(actorAnimators.size()) - 1);
    }
    // The first soldier's look is kept before a skin overwrites it. There must be at least one
    // soldier, or at() throws.
    const MeshRenderer& first = *actorMeshRenderers.at(0);
    usual = {.mesh = first.mesh, .materials = first.materials, .palette = first.palette};
}

void PreviewTeam::Update(const TeamInfo& info, int team)
{
    UpdateCharacterSkins(info, team);
    UpdateWeapons(info);
    UpdateVehicles(info, team);
}

void PreviewTeam::UpdateCharacterSkins(const TeamInfo& info, int team)
{
    // A team without a skin, or whose skin has no mesh, gets the usual look back. Otherwise the
    // previous team's skin would stay on.
    for (const Ref<MeshRenderer>& renderer : actorMeshRenderers)
        if (info.skin && info.skin->characterSkin.mesh)
            ActorManager::ApplyOverrideSkinnedMesh(*renderer, info.skin->characterSkin, team);
        else
        {
            renderer->mesh = usual.mesh;
            renderer->materials = usual.materials;
            renderer->palette = usual.palette;
            renderer->Refresh();
        }
}

/// One with a rifle, one with something smaller, one against tanks. Whatever the team hasn't got is replaced.
void PreviewTeam::UpdateWeapons(const TeamInfo& info)
{
    std::array<Ref<WeaponEntry>, 3> found;
    for (const Ref<WeaponEntry>& entry : WeaponManager::instance->allWeapons)
    {
        // The slot is tested first, so a primary weapon counts as kind 0 even if its type is
        // AntiArmor. Within a kind the first usable entry in allWeapons wins.
        const int kind = entry->slot == WeaponSlot::Primary      ? 0
                         : entry->type == LoadoutType::AntiArmor ? 2
                                                                 : 1;
        if (!found[kind] && entry->usableByAi && info.IsWeaponEntryAvailable(entry))
            found[kind] = entry;
    }
    // With only kinds 0 and 2 found, the three soldiers carry 0, 0 and 2. If nothing was found
    // this stays empty, and their hands do too.
    const Ref<WeaponEntry> other = found[0] ? found[0] : found[1] ? found[1] : found[2];
    for (std::size_t i = 0; i < std::min(found.size(), actors.size()); ++i)
        UpdateWeaponEntry(found[i] ? found[i] : other, *weaponParents.at(i), *actorAnimators.at(i));
}

void PreviewTeam::UpdateWeaponEntry(const Ref<WeaponEntry>& entry, Transform& parent, Animator& animator)
{
    StillModel::Clear(parent);
    // A model is returned only if the entry, its prefab and a Weapon in it exist, so the pose can
    // be read without further tests. Otherwise the old pose stays.
    if (StillModel::AddWeapon(entry, parent, LAYER))
        animator.SetInteger("pose", entry->prefab->FindInChildren<Weapon>(true)->configuration.pose);
}

void PreviewTeam::UpdateVehicles(const TeamInfo& info, int team)
{
    const std::pair<Ref<Transform>, VehicleSpawnType> stands[]{
        {jeep, VehicleSpawnType::Jeep},
        {tank, VehicleSpawnType::Tank},
        {plane, VehicleSpawnType::AttackPlane},
        {helicopter, VehicleSpawnType::AttackHelicopter}};
    for (const auto& [stand, type] : stands)
    {
        // Clearing comes first, so a stand whose vehicle the team lacks ends up empty.
        StillModel::Clear(*stand);
        StillModel::AddVehicle(info.GetVehicle(type), *stand, team, LAYER);
    }
}

void PreviewTeam::ShowSoldiers(int count)
{
    // Zero hides everyone, and a count beyond the row shows all of it. weaponParents must be at
    // least as long as actors.
    for (int i = 0; i < static_cast<int>(actors.size()); ++i)
    {
        actorMeshRenderers[i]->SetEnabled(i < count);
        weaponParents[i]->GetGameObject().SetActive(i < count);
    }
}
