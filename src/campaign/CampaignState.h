#pragma once

#include "battle/BattleResult.h"
#include "campaign/Resources.h"
#include "campaign/tech/TechStatus.h"
#include "engine/scene/Ref.h"

#include <optional>
#include <vector>

class CampaignBase;
class LevelClickable;
class SoldierMiniature;

/// What the opponent keeps in mind from one turn to the next.
struct AiState
{
    /// The technology he is saving up for, as places in lists: of his trees, and of the tree's entries.
    struct TechTreeTarget
    {
        int techTreeIndex = -1, entryIndex = -1;
    };

    std::optional<TechTreeTarget> GetTargetTech() const; // none as well if it is in no tree

    std::optional<TechTreeTarget> techTarget;
};

/// Everything that there is to know of a campaign. It outlives the command room, and fills the save.
class CampaignState
{
public:
    static constexpr const char* AUTO_SAVE_FILE_NAME = "autosave.xml";

    struct LevelState
    {
        std::string objectName; // by which it is found again
        int owner = -1, battalions = 0, tappedBattalions = 0, remainingRecruits = 0;
        bool moveAgain = false;
    };

    static std::string GetSavePath(); // a folder, which is made if need be
    static std::string GetAutoSavePath();
    static bool AutoSaveFileExists();

    void CacheState(const CampaignBase& campaign, bool startBattle);
    void SaveStartLevelClickable(const LevelClickable& level);
    void SaveConquestAttackSource(const std::vector<Ref<SoldierMiniature>>& attackingSoldiers);

    // CampaignFile.cpp
    std::string Print() const;                     // as it stands in the file
    void Serialize(const std::string& path) const; // what fails is logged, and the game goes on
    void SerializeAutoSave() const { Serialize(GetAutoSavePath()); }
    static CampaignState Deserialize(const std::string& path); // throws ContentError

    bool isPlayerTurn = false;
    int turnNumber = -1; // a campaign that has begun counts from 0
    std::vector<LevelState> levels;
    bool isInBattle = false;
    std::optional<BattleResult> battleResult; // none: it is still being fought
    std::string battleDestinationLevelClickable;
    std::vector<std::string> conquestBattleSourceLevelClickables; // one for each attacking battalion
    std::array<ConquestTeamResources, 2> resources;
    std::array<TechStatus, 2> teamTechStatus;
    AiState ai;
};
