#pragma once

#include "engine/scene/Behaviour.h"

#include <exception>

class ActorSkin;
class ModInformation;
class WeaponEntry;

/// What mods add to the game.
class ModManager : public Behaviour
{
public:
    void Awake() override { instance = *this; }

    /// For failures in what mods bring along: they don't stop the game.
    static void HandleModException(const std::exception& exception);

    static Ref<ModInformation> GetWeaponEntrySourceMod(const Ref<WeaponEntry>&) { return {}; }
    static Ref<ModInformation> GetVehiclePrefabSourceMod(const Ref<GameObject>&) { return {}; }
    static Ref<ModInformation> GetActorSkinSourceMod(const Ref<ActorSkin>&) { return {}; }
    static void FinalizeLoadedModContent();
    static void ClearContentModData() {}
    static Ref<ModInformation> LoadSingleModContentBundle(const std::string& /*file*/) { return {}; }
    static void SpawnAllEnabledMutatorPrefabs() {}

    static inline Ref<ModManager> instance;

    bool noContentMods = false, noWorkshopMods = false;
    std::string modStagingPathOverride;
};
