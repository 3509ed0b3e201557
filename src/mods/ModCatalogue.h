#pragma once

#include "engine/scene/Ref.h"
#include "vehicles/SpawnTypes.h"

#include <array>
#include <unordered_map>
#include <vector>

class ActorSkin;
class GameObject;
class ModInformation;
class MutatorEntry;

/// What mods have added to the game, but for weapons.
struct ModCatalogue
{
    std::vector<Ref<MutatorEntry>> loadedMutators; // behind the game's own
    std::array<std::vector<Ref<GameObject>>, vehicleSpawnTypes> vehiclePrefabs;
    std::array<std::vector<Ref<GameObject>>, turretSpawnTypes> turretPrefabs;
    std::vector<Ref<ActorSkin>> actorSkins;
    std::vector<Ref<GameObject>> gameModes;
    std::unordered_map<Ref<GameObject>, Ref<ModInformation>> vehiclePrefabSourceMod;
    std::unordered_map<Ref<ActorSkin>, Ref<ModInformation>> skinSourceMod;
};
