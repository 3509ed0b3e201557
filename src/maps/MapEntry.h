#pragma once

#include <string>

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
    std::string name = "Map", sceneName = "map"; // of a built-in scene, or the file of any other map
    bool isCustomMap = false, nightVersion = false;
    int suggestedBots = 50;
    float balance = 0.5f;
    int respawnTime = 10;
    MapEditorMode mapEditorMode = MapEditorMode::Play;
    bool isZombieMode = false, isDifficultZombieMode = false, isChongziMode = false,
         isDifficultChongziMode = false;
};
