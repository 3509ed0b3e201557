#pragma once

#include "engine/scene/Ref.h"

#include <string>

class Texture;
template <class T>
class Class;

/// What is done with a map file.
enum class MapEditorMode
{
    Edit,
    Play,
    PlayTest // from the editor, and back there
};

/// A map that can be chosen.
struct MapEntry
{
    static void Describe(Class<MapEntry>& type);
    /// Some battlefields can be chosen twice, with soldiers or with monsters.
    bool IsSameAs(const MapEntry& other) const
    {
        return sceneName == other.sceneName && isCustomMap == other.isCustomMap &&
               isZombieMode == other.isZombieMode && isChongziMode == other.isChongziMode &&
               isDifficultZombieMode == other.isDifficultZombieMode &&
               isDifficultChongziMode == other.isDifficultChongziMode;
    }

    std::string name = "Map", sceneName = "map"; // of a built-in scene, or the file of any other map
    bool isCustomMap = false, nightVersion = false, hasLoadedMetaData = true;
    Ref<Texture> image = {};
    int suggestedBots = 50;
    float balance = 0.5f;
    int respawnTime = 10; // seconds
    int playerTeam = 0;
    MapEditorMode mapEditorMode = MapEditorMode::Play;
    // "Chongzi" are insects.
    bool isZombieMode = false, isDifficultZombieMode = false, isChongziMode = false,
         isDifficultChongziMode = false;
};
