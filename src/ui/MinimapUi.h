/*
 * Keeps one map whose static functions work on instance, set in Awake so that it is there before
 * Start builds the buttons. Several of them do nothing without an instance, but pinning the map
 * requires one.
 */
#pragma once

#include "engine/scene/Behaviour.h"

#include <unordered_map>

class Actor;
class ActorBlip;
class Button;
class RawImage;
class RectTransform;
class SpawnPoint;
class Sprite;
class Vehicle;
class VehicleBlip;

/// The small map of the level, with its spawn points and marks for whoever moves on it.
class MinimapUi : public Behaviour
{
public:
    static void Describe(Class<MinimapUi>& type);

    void Awake() override { instance = *this; }
    void Start() override;

    static void AddActorBlip(Actor& actor);
    static void AddVehicleBlip(Vehicle& vehicle);
    static void UpdateSpawnPointButton(SpawnPoint& spawnPoint);
    static void UpdateSpawnPointButtons();
    static void SelectSpawnPoint(const Ref<SpawnPoint>& spawnPoint);
    static Ref<SpawnPoint> SelectedSpawnPoint(); // without a choice, one at the front
    static void SetPlayerCanSelectSpawnPoint(bool active);
    static void PinToLoadoutScreen(RectTransform& loadoutParent);
    static void PinToIngameScreen();

    static inline Ref<MinimapUi> instance;

    Ref<RawImage> minimap;
    // blips is the parent of the spawn point buttons and of all marks; ingameParent is where the
    // map returns after the loadout screen.
    Ref<RectTransform> blips, ingameParent;
    Ref<ActorBlip> actorBlipPrefab;
    Ref<VehicleBlip> vehicleBlipPrefab;
    Ref<Button> spawnPointButtonPrefab;
    Ref<Sprite> spawnPointSprite, spawnPointSelectedSprite;
    // Empty until a spawn point is chosen, and again once choosing is forbidden.
    Ref<SpawnPoint> selectedSpawnPoint;

private:
    void Enlarge(float spawnPointScale);
    void AddButton(SpawnPoint& spawnPoint, char letter);

    // Filled by AddButton, one button for each spawn point.
    std::unordered_map<Ref<SpawnPoint>, Ref<Button>> minimapSpawnPointButton;
    bool playerCanSelectSpawnPoint = true;
};
