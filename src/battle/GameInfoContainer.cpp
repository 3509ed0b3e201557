#include "battle/GameInfoContainer.h"

#include "engine/platform/Log.h"
#include "mods/ModInformation.h"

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

void GameInfoContainer::AdditiveLoadSingleMod(ModInformation& mod)
{
    Log("Load mod team info: " + mod.title);
    for (const int index : {0, 1})
        team[index].AdditiveLoadSingleMod(mod, index);
}
