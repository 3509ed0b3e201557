/*
 * Decides which team owns each spawn point when a battle starts; -1 stands for nobody. The layout
 * for the mode, if there is one, is written into the default owners of the points, and the real
 * owners are then set from these, unless the player hands them out on a screen. The same rules can
 * be asked without changing a point, to see whether a level suits the mode. An attack on fixed
 * bases has its own way of sharing out.
 */
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "engine/scene/World.h"
#include "modes/GameModeBase.h"
#include "modes/LevelLayout.h"
#include "places/SpawnPoint.h"

#include <algorithm>

void GameModeBase::SetupDefaultLevelLayout()
{
    // Has to come first, because SetupOwnersDefault reads the default owners that this writes.
    ApplyLevelLayout(FindLevelLayout(gameModeType));
    SetupOwnersDefault(true);
}

Ref<GameModeLevelLayout> GameModeBase::FindLevelLayout(GameModeType gameMode)
{
    const std::vector<Ref<GameModeLevelLayout>> layouts = World::FindAll<GameModeLevelLayout>();
    const auto found = std::ranges::find(layouts, gameMode, &GameModeLevelLayout::gameMode);
    return found == layouts.end() ? Ref<GameModeLevelLayout>() : *found;
}

namespace
{
int FindUsualOwner(const Ref<SpawnPoint>& point, const Ref<GameModeLevelLayout>& layout)
{
    if (!layout)
        return point->defaultOwner;
    // Red is asked before blue because ApplyLevelLayout writes red last: a point in both lists
    // belongs to team 1 either way.
    if (std::ranges::find(layout->redSpawns, point) != layout->redSpawns.end())
        return 1;
    if (std::ranges::find(layout->blueSpawns, point) != layout->blueSpawns.end())
        return 0;
    return layout->useDefaultOwners ? point->defaultOwner : -1;
}
} // namespace

/// Most modes are over at once for a team that has no place to begin at.
bool GameModeBase::FitsLevel() const
{
    const std::vector<Ref<SpawnPoint>> points = World::FindAll<SpawnPoint>();
    // The player will hand out the places himself, so the default owners don't matter, only that
    // there are two.
    if (CurrentBattle::GameParameters().configFlags)
        return points.size() > 1;
    const Ref<GameModeLevelLayout> layout = FindLevelLayout(gameModeType);
    const auto hasPlace = [&](int team) {
        return std::ranges::any_of(points,
                                   [&](const auto& point) { return FindUsualOwner(point, layout) == team; });
    };
    // There is no need to look at reverseMode, since swapping the teams leaves this answer the
    // same.
    return hasPlace(0) && hasPlace(1);
}

bool GameModeBase::HasPlace()
{
    return !World::FindAll<SpawnPoint>().empty();
}

void GameModeBase::ApplyLevelLayout(const Ref<GameModeLevelLayout>& layout)
{
    if (!layout)
        return;
    // Without this, a point that the layout doesn't list would keep its own default owner.
    if (!layout->useDefaultOwners)
        for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
            point->defaultOwner = -1;
    for (const auto& [points, owner] : {std::pair(&layout->blueSpawns, 0), {&layout->redSpawns, 1}})
        for (const Ref<SpawnPoint>& point : *points)
            if (point)
                point->defaultOwner = owner;
    for (const Ref<SpawnPoint>& point : layout->ghostSpawns)
        if (point)
            point->SetGhost(true);
}

void GameModeBase::SetupOwnersDefault(bool allowConfiguration)
{
    const GameModeParameters& parameters = CurrentBattle::GameParameters();
    if (allowConfiguration && parameters.configFlags)
    {
        CurrentBattle::ShowConfigFlagsScreen(); // there the player hands them out
        return;
    }
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
    {
        int owner = point->defaultOwner;
        // With configFlags this is reached only if the caller forbids the configuration. A neutral
        // place given to team 1 here is not swapped again. With reverseMode alone, 0 becomes 1 and
        // -1 stays.
        if (owner < 0 && parameters.configFlags)
            owner = 1;
        else if (owner >= 0 && parameters.reverseMode)
            owner = 1 - owner;
        point->SetOwner(owner, true);
    }
}

/// Whatever is no base belongs to nobody yet.
void GameModeBase::SetupOwnersAttackDefend(int attackingTeam, int defendingTeam, int defenderBases)
{
    const GameModeInfo& bases = *GameModeInfo::instance;
    // With defenderBases at 2 the third entry is empty and matches no point. The main base is
    // defended whatever the number is.
    const Ref<SpawnPoint> defended[]{bases.defenderMainBase,
                                     defenderBases >= 2 ? bases.defenderBase2 : Ref<SpawnPoint>(),
                                     defenderBases >= 3 ? bases.defenderBase3 : Ref<SpawnPoint>()};
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
    {
        const bool isDefended = std::ranges::find(defended, point) != std::end(defended);
        point->SetOwner(point == bases.attackerBase ? attackingTeam : isDefended ? defendingTeam : -1, true);
    }
}
