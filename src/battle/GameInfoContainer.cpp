/*
 * Gives both teams the same starting content, either the default or the official one.
 */
#include "battle/GameInfoContainer.h"

#include "engine/platform/Log.h"

GameInfoContainer GameInfoContainer::Default()
{
    return {{TeamInfo::Default(), TeamInfo::Default()}};
}

void GameInfoContainer::LoadOfficial()
{
    Log("Load official team info");
    for (TeamInfo& info : team)
        info.LoadOfficial();
}
