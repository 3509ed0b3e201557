#pragma once

#include "battle/TeamInfo.h"

/// What both teams may take to a battle.
class GameInfoContainer
{
public:
    static constexpr int TEAM_EAGLE = 0, TEAM_CALDER = 1;

    static GameInfoContainer Default();
    void LoadOfficial();
    void AdditiveLoadSingleMod(ModInformation& mod); // mods/TeamsOfMods.cpp

    std::array<TeamInfo, 2> team; // blue and red
};
