#pragma once

#include "engine/scene/Ref.h"

#include <array>

class GameObject;

/// What is chosen for a battle before it starts.
struct GameModeParameters
{
    Ref<GameObject> gameModePrefab; // a template
    float balance = 0;              // team 1's share of the soldiers
    bool useConquestRules = false;
    std::array<int, 2> conquestBattalions{};
    bool playerHasAllWeapons = true;
    bool reverseMode = false; // the teams swap their first spawn points
    bool nightMode = false, halloweenMode = false;
    bool noVehicles = false, noTurrets = false;
    bool configFlags = false; // the player hands out the spawn points first
    bool bloodExplosions = false;
    int playerTeam = 0;  // -1: he watches
    int respawnTime = 5; // seconds between waves
    int actorCount = 0;  // of both teams, the player included
    int gameLength = 1;  // the modes know what it means
    int loadedLevelEntry = 0;
    bool usesMutators = true; // those that the player has switched on
};
