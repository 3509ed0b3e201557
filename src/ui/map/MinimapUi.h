#pragma once

#include "engine/math/Vector2.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"
#include "engine/ui/EscapeHandler.h"

#include <unordered_map>

class Fighter;
class ActorBlip;
class Button;
class Canvas;
class Image;
class RawImage;
class RectTransform;
class SpawnPoint;
class Sprite;
class Vehicle;
class VehicleBlip;

/// The map of the level, with its spawn points and marks for whoever moves on it. There is one, which moves
/// from screen to screen. Each .cpp named here holds one side of it.
class MinimapUi : public Behaviour, public EscapeHandler
{
public:
    static void Describe(Class<MinimapUi>& type);

    // MinimapUi.cpp: where it is, and who is on it
    void Awake() override;
    void Start() override;
    void Update() override;

    static void AddActorBlip(Fighter& actor);
    static void AddVehicleBlip(Vehicle& vehicle);
    /// Marks of the modes' and the scripts' own, who also remove them. They lie at a point from 0 to 1.
    static Image& AddGenericBlip(const Ref<Sprite>& picture, const Vector2& normalizedPosition,
                                 const Vector2& size);
    static Image& AddGenericBlipWorld(const Ref<Sprite>& picture, const Vector3& worldPosition,
                                      const Vector2& size);

    static void PinToStrategyScreen();
    static void PinToLoadoutScreen();
    static void PinToIngameScreen();
    static bool DrawObjectiveMarkersOnMinimap();
    void ChangeMiniMap(); // from small to large and back

    // MinimapSpawnPoints.cpp
    static void UpdateSpawnPointButton(SpawnPoint& spawnPoint);
    static void UpdateSpawnPointButtons();
    static void SelectSpawnPoint(const Ref<SpawnPoint>& spawnPoint);
    static void OnNewSpawnPointSelected() { UpdateSpawnPointButtons(); }
    static Ref<SpawnPoint> SelectedSpawnPoint(); // without a choice, one at the front
    static void SetPlayerCanSelectSpawnPoint(bool active);
    const std::unordered_map<Ref<SpawnPoint>, Ref<Button>>& GetButtons() const
    {
        return minimapSpawnPointButton;
    }

    static inline Ref<MinimapUi> instance;

    Ref<RawImage> minimap;
    Ref<RectTransform> blips;
    Ref<RectTransform> miniMapParent; // holds it in battle
    Ref<RectTransform> strategyParent, loadoutParent;
    Ref<ActorBlip> actorBlipPrefab;
    Ref<VehicleBlip> vehicleBlipPrefab;
    Ref<Button> spawnPointButtonPrefab;
    Ref<Image> spawnPointTopPrefab;
    Ref<RectTransform> spawnPointTopContainer; // letters at the top of the screen
    Ref<Sprite> spawnPointSprite, spawnPointSelectedSprite, spawnPointGhostSprite,
        spawnPointSelectedGhostSprite;
    Ref<SpawnPoint> selectedSpawnPoint;
    bool isSmallMap = true, pinnedToIngameMap = true;

protected:
    bool CanEscape() const override { return !isSmallMap; }
    void Escape() override { ChangeMiniMap(); }

private:
    void Pin(const Ref<RectTransform>& parent);
    void PlaceInBattle();
    void UpdateMarks();
    bool IsSmall() const { return isSmallMap && pinnedToIngameMap; }
    void AddSpawnPoint(SpawnPoint& spawnPoint);
    void SizeButton(Button& button, bool isSelected) const;

    std::unordered_map<Ref<SpawnPoint>, Ref<Button>> minimapSpawnPointButton;
    std::unordered_map<Ref<SpawnPoint>, Ref<Image>> spawnTopPointImage;
    bool playerCanSelectSpawnPoint = true;
};
