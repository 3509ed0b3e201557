#pragma once

#include "battle/GameModeType.h"
#include "campaign/Resources.h"
#include "campaign/room/CommandRoomClickable.h"
#include "places/Team.h"

#include <string>

class LevelHighlightPanel;
class SoldierMiniature;
class Texture;

/// A place on the map over which the campaign is fought: whose it is, which battalions stand there, what it
/// brings, and where its battles happen.
class LevelClickable : public CommandRoomClickable
{
public:
    static constexpr float RADIUS = 0.08f; // of the plate from whose rim arrows start
    static constexpr int MAX_SOLDIERS = 3;

    static void Describe(Class<LevelClickable>& type);

    void Awake() override;
    void OnStartHover() override;
    void OnEndHover() override;
    void OnHoverStay() override;
    void OnClick() override;
    void OnRightClick() override;

    void AddConnection(LevelClickable& to) { connectedLevels.emplace_back(to); }
    const std::vector<Ref<LevelClickable>>& GetConnectedLevels() const { return connectedLevels; }
    bool HasConnectionTo(const LevelClickable& other) const;

    // LevelBattalions.cpp
    int CountSoldiers() const { return static_cast<int>(soldiers.size()); }
    bool HasAnySoldiers() const { return !soldiers.empty(); }
    bool HasEmptySoldierSlot() const { return CountSoldiers() < MAX_SOLDIERS; }
    bool AddSoldier(SoldierMiniature& soldier); // false: there is no room
    void RemoveSoldier(const SoldierMiniature& soldier);
    Transform& GetSoldierMiniatureRoot(const SoldierMiniature& soldier) const; // where he stands
    void ReorderSoldiers();                                                    // closes gaps
    Ref<SoldierMiniature> PickUpSoldier();                                     // none: nobody can go
    Ref<SoldierMiniature> SetDownSoldier();                                    // none: nobody was picked up
    bool HasAnyPickedUpSoldiers() const;
    int UntappedSoldierCount() const;
    bool HasAnyUntappedSoldiers() const { return UntappedSoldierCount() > 0; }
    std::vector<Ref<SoldierMiniature>> GetUntappedSoldiers(int count) const; // or fewer

    void SetOwner(int team);
    void OnNewTurn(int team);
    void SetMoveAgainEnabled(bool isArmed);
    bool CanRecruit() const;
    void Recruit(); // whoever asks has paid
    void OnPlayerWantsToRecruit();
    int GetProductionAmount(ResourceType type) const;

    void ShowIdleInfo();
    void ShowFocusInfo();
    void HideInfo();

    // From the board's template
    Ref<Texture> displayImage;
    std::string displayName, description;
    std::string sceneName; // where it is fought over
    GameModeType defaultGameMode = GameModeType::Domination;
    std::vector<Ref<Transform>> soldierRootTransforms;
    Ref<GameObject> blueOwnerIndicator, redOwnerIndicator;
    bool showOwnerIndicator = true;
    Team defaultOwner = Team::Neutral;
    int startBattalionCount = 0;
    Ref<Transform> highlightHoverRoot; // beside which its card is seen; none: itself
    bool isMoveAgainTile = false;      // whoever comes first in a turn may go on
    bool isHq = false;
    int recruitsPerTurn = 0;
    ResourceType recruitCostType = ResourceType::Gold;
    int recruitCost = 0;
    std::vector<ResourceProduction> production;
    Ref<GameObject> moveAgainIndicatorActive, moveAgainIndicatorInactive;

    int owner = -1, remainingRecruits = 0;
    bool moveAgain = false;
    std::vector<Ref<SoldierMiniature>> soldiers; // in the order in which they stand
    Ref<LevelHighlightPanel> highlightPanel;

private:
    std::vector<Ref<LevelClickable>> connectedLevels;
};
