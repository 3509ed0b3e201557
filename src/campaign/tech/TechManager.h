#pragma once

#include "battle/TeamInfo.h"

#include <string>

class CampaignTeamPrefabs;
class TechTree;

/// What both teams of the current campaign have learnt, and what that gives them in battle.
class TechManager
{
public:
    static void UnlockTechId(int team, const std::string& techId);
    static bool IsTechIdUnlocked(int team, const std::string& techId);
    static bool IsTechTreeCompleted(int team, const TechTree& tree);
    static TeamInfo GenerateTeamInfo(int team, const CampaignTeamPrefabs& teamPrefabs);
};
