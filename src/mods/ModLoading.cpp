/*
 * Fills the game's lists of weapons, vehicles, turrets, skins, mutators and modes from the content
 * files of active mods. ReloadModContent empties what an earlier run added and starts
 * LoadAllModContent, a routine that opens one bundle after the other and lets a frame pass now and
 * then; LoadSingleModContentBundle does one bundle at once. Both go through LoadModContentBundle,
 * which hands the bundle's first object to the loaders for each kind of content. They share
 * currentLoadingMod, which has to be set before a bundle is loaded, as new entries and reported
 * failures are credited to it.
 */
#include "core/ModFailures.h"
#include "engine/content/Content.h"
#include "engine/physics/Collider.h"
#include "engine/platform/Log.h"
#include "engine/platform/Memory.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Transform.h"
#include "game/GameManager.h"
#include "level/LevelMarkers.h"
#include "modes/GameModeBase.h"
#include "mods/ContentBundles.h"
#include "mods/ContentMods.h"
#include "mods/FolderModContent.h"
#include "mods/LoadContentDialog.h"
#include "mods/ModInformation.h"
#include "mods/ModManager.h"
#include "mods/MutatorEntry.h"
#include "soldiers/body/ActorSkin.h"
#include "vehicles/TemplatePreparation.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>

// Each bundle, entry and template fails alone, and the player is told once all of them are through.

void ModManager::ReloadModContent()
{
    // While this is false, IsReloadDue answers no, so it doesn't ask for another reload during
    // this one.
    contentHasFinishedLoading = false;
    ClearContentModData();
    LoadContentDialog::ShowBarPanel();
    LoadContentDialog::SetProgress(0);
    LoadContentDialog::ClearErrorPanelText();
    StartRoutine(LoadAllModContent());
}

void ModManager::ClearContentModData()
{
    WeaponManager::ClearContentModWeapons();
    instance->ClearLoadedContentBundles();
}

void ModManager::ClearLoadedContentBundles()
{
    // Assigning to the base part resets the catalogue alone and leaves ModManager's other members.
    // The lists let go of their objects before CloseAll ends them.
    static_cast<ModCatalogue&>(*this) = {};
    loadedMutators = builtInMutators;
    loadedContent.clear();
    ContentBundles::CloseAll();
}

std::vector<ModManager::ContentFile> ModManager::FindContent() const
{
    std::vector<ContentFile> files;
    for (const Ref<ModInformation>& mod : GetActiveMods())
        for (const std::filesystem::path& file : mod->content->GetGameContent())
        {
            std::error_code gone; // loading it says so
            files.push_back({mod, file, std::filesystem::last_write_time(file, gone)});
        }
    return files;
}

bool ModManager::IsReloadDue() const
{
    // The lists are compared in order and length, so a mod with content switched on or off, or a
    // file added or removed, makes a reload due.
    return contentHasFinishedLoading && !GameManager::IsTestingContentMod() && FindContent() != loadedContent;
}

/// Most files take no time at all, so there isn't a picture for each of them.
Routine ModManager::LoadAllModContent()
{
    using Clock = std::chrono::steady_clock;
    constexpr std::chrono::milliseconds longest(50);
    showErrorPanel = false;
    // Kept for IsReloadDue, which later compares the disk with what this run set out to load.
    loadedContent = FindContent();
    ReportUnreadFiles();
    int required = 0;
    // This starts at the clock's epoch, so the first file normally gets a picture; after that one
    // comes only when more than 50 ms have passed.
    Clock::time_point lastPicture;
    for (std::size_t i = 0; i < loadedContent.size(); ++i)
    {
        currentLoadingMod = loadedContent[i].mod;
        if (Clock::now() - lastPicture > longest)
        {
            LoadContentDialog::SetProgress(static_cast<float>(i) / static_cast<float>(loadedContent.size()));
            LoadContentDialog::SetText(loadedContent[i].path);
            co_await NextFrame();
            lastPicture = Clock::now();
        }
        LoadModContentBundle(loadedContent[i].path);
        // The highest demand counts: mods that want 30 and 32 make build 31 too old, unless it is
        // a beta.
        required = std::max(required, currentLoadingMod->requiredGameVersion);
    }
    if (!loadedContent.empty())
        WarnOfHeavyLoad();
    const GameManager& game = *GameManager::instance;
    const bool isTooOld = !game.isBeta && game.buildNumber < required;
    LoadContentDialog::Finish(showErrorPanel, isTooOld);
    FinalizeLoadedModContent();
    onContentReloaded.Raise();
}

/// Whatever lies where the game can't look, or doesn't.
void ModManager::ReportUnreadFiles()
{
    std::error_code missing;
    // If the folder is missing, the iterator is at its end at once. These files belong to no mod,
    // so the Report that takes a name is used.
    for (const auto& entry : std::filesystem::directory_iterator(ModStagingPath(), missing))
        if (!noContentMods && (FolderModContent::IsGameContent(entry) || FolderModContent::IsMap(entry)))
            Report(entry.path().filename(), "each mod needs a folder of its own in " + ModStagingPath());
    for (const Ref<ModInformation>& mod : mods)
    {
        // Report adds to the failures of this mod. They are emptied for switched-off mods too, or
        // old ones would stay.
        currentLoadingMod = mod;
        mod->failures.clear();
        if (mod->enabled && !mod->hideInModList && !noContentMods)
            std::ranges::for_each(mod->unreadable, [this](const std::string& folder) { Report(folder); });
    }
}

void ModManager::WarnOfHeavyLoad()
{
    constexpr int reserve = 1000; // megabytes
    constexpr float most = 0.9f;
    const int used = Memory::GetUsed(), all = Memory::GetInstalled();
    // The first test keeps the divisor above zero. With 16000 MB installed, 15000 remain: 14000 in
    // use is 0.93 and warns, 13000 is 0.87 and doesn't.
    if (all <= reserve || static_cast<float>(used) / static_cast<float>(all - reserve) <= most)
        return;
    LoadContentDialog::AppendError(fmt::format(
        "You are loading a lot of heavy mods at one time, so game performance may suffer. You can "
        "unsubscribe from a few mods to solve this issue. Memory in use: {} MB, Available system "
        "memory: {} MB",
        used, all));
    showErrorPanel = true;
}

void ModManager::FinalizeLoadedModContent()
{
    contentHasFinishedLoading = true; // the menu waits for it
    ContentChanged();
    WeaponManager::instance->CalculateWeaponNameHashes();
    GameManager::instance->OnAllContentLoaded();
}

Ref<ModInformation> ModManager::LoadSingleModContentBundle(const std::string& filePath)
{
    const std::filesystem::path file = std::filesystem::absolute(filePath).lexically_normal();
    const bool isFolder = std::filesystem::is_directory(file);
    ModManager& manager = *instance;
    // A packed file belongs to the mod of the folder around it: "mods/desert/desert.cwc" gives the
    // mod "desert", while a folder is its own mod.
    manager.currentLoadingMod = ModInformation::Create(isFolder ? file : file.parent_path());
    manager.showErrorPanel = false;
    manager.LoadModContentBundle(file);
    if (manager.showErrorPanel)
        LoadContentDialog::ShowErrorPanel();
    ContentChanged();
    return manager.currentLoadingMod;
}

void ModManager::Report(const std::string& failure)
{
    // Needs currentLoadingMod. The line goes to the mod and, with the mod's name before it, to the
    // dialog.
    currentLoadingMod->failures += failure + "\n";
    Report(currentLoadingMod->GetText(), failure);
}

void ModManager::Report(const std::string& what, const std::string& failure)
{
    const std::string text = "- " + what + ": " + failure;
    TellModder(LogKind::Error, text);
    LoadContentDialog::AppendError(text);
    showErrorPanel = true;
}

void ModManager::LoadModContentBundle(const std::string& filePath)
{
    // Copies the catalogue part of the manager alone. Together with the weapon list it is what a
    // failing bundle is taken back to.
    const ModCatalogue before = *this;
    const auto weaponsBefore = WeaponManager::instance->allWeapons;
    try
    {
        const std::string first = ContentBundles::Open(filePath);
        if (first.empty())
            return Report("Could not load content mod at " + filePath +
                          " because another .cwc file of the same name was already loaded.");
        LoadModContentFromObject(Content::Get<GameObject>(first));
    }
    catch (const std::exception& error)
    {
        static_cast<ModCatalogue&>(*this) = before; // or what it had added already would be missing later
        WeaponManager::instance->allWeapons = weaponsBefore;
        // The lists are restored first, so that they no longer hold objects of the bundle when it
        // closes.
        ContentBundles::Close(filePath);
        Report("Could not load content mod at " + filePath + ", details: " + error.what());
    }
}

void ModManager::LoadModContentFromObject(GameObject& content)
{
    ModInformation& mod = *currentLoadingMod;
    if (const Ref<WeaponContentMod> weapons = content.FindComponent<WeaponContentMod>())
    {
        mod.weaponContentMod = weapons;
        LoadWeapons(weapons->weaponEntries);
    }
    if (const Ref<VehicleContentMod> vehicles = content.FindComponent<VehicleContentMod>())
    {
        mod.vehicleContentMod = vehicles;
        LoadVehicles(*vehicles);
    }
    if (const Ref<ActorSkinContentMod> looks = content.FindComponent<ActorSkinContentMod>())
    {
        mod.skinContentMod = looks;
        for (const Ref<ActorSkin>& skin : looks->skins)
        {
            actorSkins.emplace_back(*skin);
            skinSourceMod.emplace(skin, mod);
        }
    }
    if (const Ref<MutatorContentMod> changes = content.FindComponent<MutatorContentMod>())
        LoadMutators(changes->mutators);
    // The first object itself is the game mode here, and that is accepted; within weapons,
    // vehicles and mutators BringsRules turns a mode down.
    if (content.FindComponent<GameModeBase>())
        gameModes.emplace_back(content);
    if (const Ref<RequireGameVersion> wanted = content.FindComponent<RequireGameVersion>())
        mod.requiredGameVersion = wanted->version;
}

void ModManager::LoadWeapons(const std::vector<Ref<WeaponEntry>>& entries)
{
    for (const Ref<WeaponEntry>& entry : entries)
        if (WeaponEntryIsOk(*entry))
        {
            // The result doesn't matter here: a weapon that the AI can't use is still added.
            PreprocessWeaponEntryPrefab(*entry, currentLoadingMod);
            WeaponManager::instance->allWeapons.push_back(entry);
        }
}

bool ModManager::WeaponEntryIsOk(const WeaponEntry& entry)
{
    // An entry without a prefab yields an empty weapon and takes the first branch. A weapon with
    // no muzzles passes, as all_of is true for an empty list.
    const Ref<Weapon> weapon = entry.prefab ? entry.prefab->FindComponent<Weapon>() : Ref<Weapon>();
    const std::string failure = "Did not load broken weapon entry " + entry.name;
    if (!weapon)
        Report(failure + ", the entry has no Weapon prefab.");
    else if (!std::ranges::all_of(weapon->configuration.muzzles, [](const auto& muzzle) { return !!muzzle; }))
        Report(failure + ", the weapon has one or more null muzzles.");
    else
        return !BringsRules(*entry.prefab, "weapon entry " + entry.name);
    return false;
}

bool ModManager::BringsRules(const GameObject& prefab, const std::string& what)
{
    if (!prefab.FindInChildren<GameModeBase>(true))
        return false;
    Report("Did not load " + what +
           ", it contains a game mode, which would replace the rules of every battle.");
    return true;
}

namespace
{
WeaponDistance GetDistance(const Weapon& weapon)
{
    // A range of 119 is Short, 120 is Mid and 500 is Far. Melee weapons are Short whatever their
    // range.
    constexpr float shortRange = 120, midRange = 500; // metres
    const float range = weapon.configuration.effectiveRange;
    return weapon.IsMeleeWeapon() || range < shortRange ? WeaponDistance::Short
           : range < midRange                           ? WeaponDistance::Mid
                                                        : WeaponDistance::Far;
}
} // namespace

// The prefab must exist and carry a Weapon. DataContainer passes an empty mod, for which nothing
// is reported. False comes back only when a mod's weapon had to be taken from the AI.
bool ModManager::PreprocessWeaponEntryPrefab(WeaponEntry& entry, const Ref<ModInformation>& mod)
{
    Weapon& weapon = entry.prefab->GetComponent<Weapon>();
    bool isFine = true;
    entry.usableByAi |= entry.usableByAiAllowOverride;
    entry.isAvailableByDefault = true;
    if (Effectiveness& use = weapon.configuration.effInfantry;
        entry.slot == WeaponSlot::Primary && use == Effectiveness::Yes)
        use = Effectiveness::Preferred;
    if (!weapon.thirdPersonTransform)
    {
        isFine = !mod || !entry.usableByAi;
        // Both flags go, or a second run through here would turn usableByAi on again from the
        // override.
        entry.usableByAi = entry.usableByAiAllowOverride = false;
        if (!isFine)
            instance->Report("Third Person Transform not setup on " + entry.name +
                             ", disabling AI from using this weapon.");
    }
    if (entry.distance == WeaponDistance::Auto)
        entry.distance = GetDistance(weapon);
    weapon.hasAnyAttachedColliders = !!entry.prefab->FindInChildren<Collider>(true);
    entry.sourceMod = mod;
    TemplatePreparation::SetupRecursiveLayer(entry.prefab->GetTransform(), Layer::Loose);
    for (const Ref<Weapon>& part : entry.prefab->FindAllInChildren<Weapon>(true))
        TemplatePreparation::SetupWeaponPrefab(*part);
    return isFine;
}

void ModManager::LoadVehicles(const VehicleContentMod& content)
{
    // The second argument only tells the lambda its enum; the array gives the count. Each index is
    // cast to a type and asked for, so list 2 holds the prefabs for the type with value 2.
    const auto load =
        [&]<class Type, std::size_t types>(std::array<std::vector<Ref<GameObject>>, types>& lists, Type) {
            for (std::size_t type = 0; type < types; ++type)
                if (const Ref<GameObject> prefab = content.GetVehiclePrefab(static_cast<Type>(type));
                    prefab && VehicleIsOk(*prefab))
                {
                    lists[type].push_back(prefab);
                    vehiclePrefabSourceMod.emplace(prefab, currentLoadingMod); // its first mod
                    // Runs after the prefab is listed; if it throws, LoadModContentBundle puts the
                    // lists back.
                    TemplatePreparation::SetupVehiclePrefab(*prefab);
                }
        };
    load(vehiclePrefabs, VehicleSpawnType());
    load(turretPrefabs, TurretSpawnType());
}

bool ModManager::VehicleIsOk(const GameObject& prefab)
{
    const Ref<Vehicle> vehicle = prefab.FindComponent<Vehicle>();
    if (!vehicle)
        Report("Did not load vehicle prefab " + prefab.name + ", the prefab has no Vehicle component.");
    else if (prefab.FindAllInChildren<Vehicle>(true).size() > 1)
        Report("Did not load vehicle prefab " + vehicle->name +
               ", the prefab has multiple Vehicle components.");
    else
        return !BringsRules(prefab, "vehicle prefab " + vehicle->name);
    return false;
}

void ModManager::LoadMutators(const std::vector<Ref<MutatorEntry>>& mutators)
{
    for (const Ref<MutatorEntry>& mutator : mutators)
    {
        mutator->sourceMod = currentLoadingMod;
        if (!mutator->mutatorPrefab)
        {
            Report("Could not load mutator prefab from mutator entry " + mutator->name);
            continue;
        }
        if (BringsRules(*mutator->mutatorPrefab, "mutator " + mutator->name))
            continue;
        // Off at first, except in a test of a content mod, where it is on at once.
        mutator->isEnabled = GameManager::IsTestingContentMod();
        SetupMutatorPrefabs(*mutator);
        loadedMutators.push_back(mutator);
    }
}
