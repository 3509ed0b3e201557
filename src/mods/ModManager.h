#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Event.h"
#include "mods/ModCatalogue.h"
#include "mods/SerializedMutatorInfo.h"

#include <filesystem>

class VehicleContentMod;
class WeaponEntry;

/// Which mods there are, and what they add to the game. Each .cpp named here holds one side of it.
class ModManager : public Behaviour, public ModCatalogue
{
public:
    static void Describe(Class<ModManager>& type);

    void Awake() override;
    void Update() override;

    // ModManager.cpp: which mods there are, and who supplied what
    static std::string ModStagingPath(); // the folder with the mods that are being made
    bool ReloadMods();                   // looks at the folders again; false if one of them can't be read
    std::vector<Ref<ModInformation>> GetActiveMods() const; // that the player has switched on
    static void ContentChanged() { ++instance->contentVersion; }
    static Ref<ModInformation> GetWeaponEntrySourceMod(const Ref<WeaponEntry>& entry);
    static Ref<ModInformation> GetVehiclePrefabSourceMod(const Ref<GameObject>& prefab);
    static Ref<ModInformation> GetActorSkinSourceMod(const Ref<ActorSkin>& skin);
    /// The mod's own, or else the last one of that name; upper and lower case are the same.
    static Ref<GameObject> GetVehiclePrefabByName(const std::string& name,
                                                  const Ref<ModInformation>& prioritizedMod = {});

    // WorkshopMods.cpp: those that players share
    void OnRemotePublishedFileSubscribed(std::uint64_t itemId);
    void OnRemotePublishedFileUnsubscribed();
    void OnItemInstalled(std::uint64_t itemId);

    // ModLoading.cpp: from their files to the game's catalogues
    void ReloadModContent();
    bool IsReloadDue() const; // what is switched on isn't what takes part
    void ClearLoadedContentBundles();
    static void ClearContentModData();
    static Ref<ModInformation> LoadSingleModContentBundle(const std::string& filePath);
    static void FinalizeLoadedModContent();
    /// Without a mod: for a weapon that only scripts hand out. False if bots can't use it.
    static bool PreprocessWeaponEntryPrefab(WeaponEntry& entry, const Ref<ModInformation>& mod);

    // Mutators.cpp
    static std::vector<Ref<MutatorEntry>> GetAllEnabledMutators();
    static void SpawnAllEnabledMutatorPrefabs();
    static void DisableAllMutators();
    static std::vector<SerializedMutatorInfo> SerializeEnabledMutators();
    static void SetupMutatorPrefabs(MutatorEntry& mutator); // where scripts are: they hear whose they are

    static inline Ref<ModManager> instance;
    static inline Event<> onModsChanged;     // without anybody's doing in the menu
    static inline Event<> onContentReloaded; // all that mods add is new
    static inline bool contentHasFinishedLoading = true;

    bool noContentMods = false, noWorkshopMods = false;
    std::string modStagingPathOverride;
    std::vector<Ref<ModInformation>> mods; // the newest first
    unsigned contentVersion = 0;           // menus compare it with what they have last seen
    std::vector<Ref<MutatorEntry>> builtInMutators;

private:
    /// Something that takes part.
    struct ContentFile
    {
        bool operator==(const ContentFile&) const = default;

        Ref<ModInformation> mod;
        std::string path;
        std::filesystem::file_time_type changed;
    };

    void ListenToWorkshop();
    std::vector<ContentFile> FindContent() const;
    void AddSubscribedMods();
    void QueryWorkshopItemInformation();
    Routine LoadAllModContent();
    void LoadModContentBundle(const std::string& filePath);
    void LoadModContentFromObject(GameObject& content);
    void LoadWeapons(const std::vector<Ref<WeaponEntry>>& entries);
    void LoadVehicles(const VehicleContentMod& content);
    void LoadMutators(const std::vector<Ref<MutatorEntry>>& mutators);
    bool WeaponEntryIsOk(const WeaponEntry& entry);
    bool VehicleIsOk(const GameObject& prefab);
    bool BringsRules(const GameObject& prefab, const std::string& what); // then it is refused
    void ReportUnreadFiles();
    void WarnOfHeavyLoad();
    void Report(const std::string& failure); // of the mod that is being loaded
    void Report(const std::string& what, const std::string& failure);

    std::vector<ContentFile> loadedContent;
    Ref<ModInformation> currentLoadingMod;
    bool showErrorPanel = false, isLoaded = false;
};
