/*
 * Turns the live map into plain values that can be saved, and tells where the saves lie. Levels
 * are written down by the names of their game objects, so the state holds no references into the
 * scene and the map can be rebuilt from it later.
 */
#include "campaign/CampaignState.h"

#include "campaign/CampaignBase.h"
#include "campaign/LevelClickable.h"
#include "campaign/SoldierMiniature.h"
#include "campaign/tech/TechTree.h"
#include "engine/files/Folders.h"

#include <algorithm>
#include <filesystem>

std::optional<AiState::TechTreeTarget> AiState::GetTargetTech() const
{
    const auto isPlaceIn = [](int index, const auto& list) { return index >= 0 && index < std::ssize(list); };
    const auto& trees = CampaignBase::instance->aiTeamTechTrees;
    // The tree index is tested first, so that trees is not read with a bad one. With 3 trees, an
    // index of 3 or -1 gives none.
    const bool exists = techTarget && isPlaceIn(techTarget->techTreeIndex, trees) &&
                        isPlaceIn(techTarget->entryIndex, trees[techTarget->techTreeIndex]->entries);
    return exists ? techTarget : std::nullopt;
}

std::string CampaignState::GetSavePath()
{
    const std::string folder = Folders::GetPersistent() + "/Saves/";
    std::error_code ignored; // whoever writes there says what is wrong
    std::filesystem::create_directories(folder, ignored);
    return folder;
}

std::string CampaignState::GetAutoSavePath()
{
    return GetSavePath() + AUTO_SAVE_FILE_NAME;
}

bool CampaignState::AutoSaveFileExists()
{
    std::error_code ignored;
    return std::filesystem::exists(GetAutoSavePath(), ignored);
}

void CampaignState::CacheState(const CampaignBase& campaign, bool startBattle)
{
    // The list is built anew, so that caching twice doesn't double the levels. Tapped battalions
    // are the difference: 5 soldiers with 2 untapped are saved as 3 tapped.
    levels.clear();
    for (const Ref<LevelClickable>& level : campaign.levels)
        levels.push_back({level->GetGameObject().name, level->owner, level->CountSoldiers(),
                          level->CountSoldiers() - level->UntappedSoldierCount(), level->remainingRecruits,
                          level->moveAgain});
    isInBattle = startBattle;
}

void CampaignState::SaveStartLevelClickable(const LevelClickable& level)
{
    battleDestinationLevelClickable = level.GetGameObject().name;
}

void CampaignState::SaveConquestAttackSource(const std::vector<Ref<SoldierMiniature>>& attackingSoldiers)
{
    conquestBattleSourceLevelClickables.clear();
    // A level that sends two battalions is named twice, and LoadBattle takes one soldier for each
    // name.
    for (const Ref<SoldierMiniature>& soldier : attackingSoldiers)
        conquestBattleSourceLevelClickables.push_back(soldier->level->GetGameObject().name);
}
