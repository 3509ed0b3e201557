#pragma once

class Actor;
class SpawnPoint;
class Vehicle;

/// The small map of the level, with marks for whoever moves on it.
class MinimapUi
{
public:
    static void AddActorBlip(Actor&) {}
    static void AddVehicleBlip(Vehicle&) {}
    static void UpdateSpawnPointButton(SpawnPoint&) {}
    static void UpdateSpawnPointButtons() {}
};
