#pragma once

#include "engine/scene/Behaviour.h"
#include "mods/SerializedMutatorInfo.h"
#include "vehicles/SpawnTypes.h"

#include <array>

class ActorSkin;
class ModInformation;
class WeaponEntry;

/// What mods add to the game.
class ModManager : public Behaviour
{
public:
    void Awake() override { instance = *this; }

    static Ref<ModInformation> GetWeaponEntrySourceMod(const Ref<WeaponEntry>& entry);
    static Ref<ModInformation> GetVehiclePrefabSourceMod(const Ref<GameObject>&) { return {}; }
    static Ref<ModInformation> GetActorSkinSourceMod(const Ref<ActorSkin>&) { return {}; }
    /// Of whatever was loaded; upper and lower case are the same. The last one has the last word.
    static Ref<GameObject> GetVehiclePrefabByName(const std::string& name);
    static void FinalizeLoadedModContent();
    static std::string ModStagingPath(); // the folder with the mods that are being made
    static void ClearContentModData() {}
    static Ref<ModInformation> LoadSingleModContentBundle(const std::string& /*file*/) { return {}; }
    static void SpawnAllEnabledMutatorPrefabs() {}
    static void DisableAllMutators() {}
    static std::vector<SerializedMutatorInfo> SerializeEnabledMutators() { return {}; }

    static inline Ref<ModManager> instance;
    static inline bool contentHasFinishedLoading = true;

    bool noContentMods = false, noWorkshopMods = false;
    std::string modStagingPathOverride;
    std::array<std::vector<Ref<GameObject>>, vehicleSpawnTypes> vehiclePrefabs; // all that were loaded
    std::array<std::vector<Ref<GameObject>>, turretSpawnTypes> turretPrefabs;
    std::vector<Ref<ActorSkin>> actorSkins;
};
