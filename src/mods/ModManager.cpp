/*
 * Keeps the list of known mods and tells which of them supplied a weapon, a vehicle prefab or a
 * skin. Awake sets the instance that the static functions go through, then leaves a listener that
 * loads the mods in the main menu: ReloadMods rebuilds the list, and ReloadModContent follows it.
 * ReloadMods gathers from the map descriptors, the staging folder and the subscribed mods, and
 * takes over former objects by their path. Lookups by prefab or skin use maps, while a weapon
 * entry holds its mod itself.
 */
#include "mods/ModManager.h"

#include "battle/ActorManager.h"
#include "engine/files/Folders.h"
#include "engine/files/Text.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"
#include "game/GameManager.h"
#include "mods/ModInformation.h"
#include "mods/MutatorEntry.h"
#include "soldiers/body/ActorSkin.h"
#include "vehicles/Vehicle.h"
#include "weapons/WeaponEntry.h"

#include <algorithm>
#include <filesystem>

void ModManager::Describe(Class<ModManager>& type)
{
    type.Field("builtInMutators", &ModManager::builtInMutators);
}

/// What the program was started with is known by the time the menu opens.
void ModManager::Awake()
{
    instance = *this;
    // The game's own mutators are there before any mod has been loaded, so the functions that go
    // through loadedMutators already find them.
    loadedMutators = builtInMutators;
    for (const Ref<MutatorEntry>& mutator : builtInMutators)
        SetupMutatorPrefabs(*mutator);
    ListenToWorkshop();
    Scene::OnLoaded().AddListener(*this, [this](const Ref<Scene>&) {
        // The listener hears of later scenes too, but isLoaded lets the work happen once. While a
        // content mod is being tested the flag stays false, so a later visit to the menu can still
        // load.
        if (isLoaded || !GameManager::IsInMainMenu() || GameManager::IsTestingContentMod())
            return;
        isLoaded = true;
        ReloadMods();
        ReloadModContent();
    });
}

std::string ModManager::ModStagingPath()
{
    const std::string& other = instance->modStagingPathOverride;
    return other.empty() ? Folders::GetPersistent() + "/Mods" : other;
}

/// What is in the game knows its mod, so those that are still there stay the same objects.
bool ModManager::ReloadMods()
{
    // The exchange leaves mods empty for refilling, while former keeps hold of the old objects for
    // the comparison by path and for the clean-up below.
    const std::vector<Ref<ModInformation>> former = std::exchange(mods, {});
    const auto add = [&](const std::string& path) -> ModInformation& {
        const auto known = std::ranges::find(former, path, [](const auto& mod) { return mod->path; });
        if (known == former.end())
            return *mods.emplace_back(ModInformation::Create(path));
        (*known)->LoadContent();
        (*known)->GenerateDescriptionFromContent();
        return *mods.emplace_back(*known);
    };
    // The map descriptors are handled as a mod, but hideInModList keeps them out of GetActiveMods.
    if (const std::string maps = Folders::GetPersistent() + "/MapDescriptors";
        std::filesystem::is_directory(maps))
        add(maps).hideInModList = true;
    if (std::filesystem::is_directory(ModStagingPath()))
        for (const auto& folder : std::filesystem::directory_iterator(ModStagingPath()))
            if (std::error_code unreadable; folder.is_directory(unreadable)) // a link may lead anywhere
                add(folder.path());
    AddSubscribedMods();
    // A former mod goes only if it is neither in the new list nor named by loadedContent, since
    // content that takes part still refers to it.
    for (const Ref<ModInformation>& mod : former)
        if (std::ranges::find(mods, mod) == mods.end() &&
            std::ranges::find(loadedContent, mod, &ContentFile::mod) == loadedContent.end())
            DestroyNow(*mod);
    // Being stable, the sort leaves mods with the same time in the order in which they were added.
    std::ranges::stable_sort(mods, std::greater<>(),
                             [](const Ref<ModInformation>& mod) { return mod->fileCreatedTime; });
    if (!std::ranges::all_of(mods, [](const Ref<ModInformation>& mod) { return mod->HasLoadedContent(); }))
        return false;
    ContentChanged();
    return true;
}

std::vector<Ref<ModInformation>> ModManager::GetActiveMods() const
{
    std::vector<Ref<ModInformation>> active;
    if (!noContentMods)
        std::ranges::copy_if(mods, std::back_inserter(active), [](const Ref<ModInformation>& mod) {
            return mod->IsActive() && !mod->hideInModList;
        });
    return active;
}

Ref<ModInformation> ModManager::GetWeaponEntrySourceMod(const Ref<WeaponEntry>& entry)
{
    return entry->sourceMod;
}

Ref<ModInformation> ModManager::GetVehiclePrefabSourceMod(const Ref<GameObject>& prefab)
{
    // A prefab that isn't in the map gives an empty Ref, which callers take to mean that it
    // belongs to the game.
    const auto found = instance->vehiclePrefabSourceMod.find(prefab);
    return found == instance->vehiclePrefabSourceMod.end() ? Ref<ModInformation>() : found->second;
}

Ref<ModInformation> ModManager::GetActorSkinSourceMod(const Ref<ActorSkin>& skin)
{
    const auto found = instance->skinSourceMod.find(skin);
    return found == instance->skinSourceMod.end() ? Ref<ModInformation>() : found->second;
}

Ref<GameObject> ModManager::GetVehiclePrefabByName(const std::string& name,
                                                   const Ref<ModInformation>& prioritizedMod)
{
    std::vector<Ref<GameObject>> named;
    const auto search = [&](const std::vector<Ref<GameObject>>& prefabs) {
        for (const Ref<GameObject>& prefab : prefabs)
            if (const Ref<Vehicle> vehicle = prefab ? prefab->FindComponent<Vehicle>() : Ref<Vehicle>();
                vehicle && ToLower(vehicle->name) == ToLower(name))
                named.push_back(prefab);
    };
    search(ActorManager::instance->defaultVehiclePrefabs);
    search(ActorManager::instance->defaultTurretPrefabs);
    std::ranges::for_each(instance->vehiclePrefabs, search);
    std::ranges::for_each(instance->turretPrefabs, search);
    if (named.empty())
    {
        Log("Could not find prefab of name " + ToLower(name));
        return {};
    }
    // With no prioritizedMod, the empty Ref equals the result for the game's own prefabs, so the
    // first of those wins. Otherwise the last match is taken, which comes from the lists searched
    // last.
    const auto own = std::ranges::find(named, prioritizedMod, GetVehiclePrefabSourceMod);
    return own == named.end() ? named.back() : *own;
}
