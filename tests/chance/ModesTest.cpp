#include "chance/Fumbling.h"
#include "chance/Truth.h"
#include "support/Leader.h"
#include "support/PlayedLevel.h"
#include "support/PlaysOn.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "engine/scene/Transform.h"
#include "engine/scene/types/EnumNames.h"
#include "game/GameManager.h"
#include "modes/GameModeBase.h"
#include "places/SpawnPoint.h"

#include <fmt/format.h>

namespace
{
GameModeParameters DrawRules(Gambler& gambler)
{
    constexpr GameModeType modes[]{GameModeType::PointMatch, GameModeType::Domination,
                                   GameModeType::Skirmish,   GameModeType::SpecOps,
                                   GameModeType::Haunted,    GameModeType::Battalion};
    constexpr int sizes[]{10, 20, 40};
    const GameModeType mode = gambler.AnyOf(modes);
    GameModeParameters rules = PlayedLevel::GetPlayedParameters();
    rules.gameModePrefab = GameManager::GetGameModePrefab(mode);
    rules.playerTeam = gambler.Below(2);
    rules.actorCount = gambler.AnyOf(sizes);
    rules.balance = 0.5f;
    rules.gameLength = 0;
    rules.nightMode = gambler.Is(0.3f);
    rules.noVehicles = rules.noTurrets = false;
    rules.useConquestRules =
        mode != GameModeType::Haunted && mode != GameModeType::SpecOps && gambler.Is(0.2f);
    rules.conquestBattalions = {1 + gambler.Below(3), 1 + gambler.Below(3)};
    gambler.situation += fmt::format(", {}{} with {} soldiers", rules.useConquestRules ? "conquest's " : "",
                                     NameOf(mode), rules.actorCount);
    return rules;
}

bool ComesBack()
{
    return !GameModeBase::instance || GameModeBase::instance->BringsBack();
}

/// The place nearest to him that isn't his.
Vector3 FindGoal(const Fighter& soldier)
{
    Vector3 goal = soldier.Position();
    float nearest = 1e6f;
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        if (const float distance = Distance(point->GetTransform().GetPosition(), soldier.Position());
            point->owner != soldier.team && distance < nearest)
        {
            goal = point->GetTransform().GetPosition();
            nearest = distance;
        }
    return goal;
}

/// Somebody who knows what to do.
void PlayWell(Gambler& gambler)
{
    gambler.Note("plays well");
    Leader leader(0.6f);
    StandIn hands;
    hands.GoTo(FindGoal(*ActorManager::instance->player));
    for (const double end = Time::realNow + 60; Time::realNow < end && !PlaysOn::IsOver();)
    {
        ComesBack() ? hands.Act() : leader.Act();
        gambler.Run(0);
    }
}

bool IsAway()
{
    return GameManager::IsInMainMenu() || !GameManager::instance->ingame;
}
} // namespace

TEST(Chance, Modes)
{
    PlayRounds(60, [](Gambler& gambler) {
        constexpr const char* levels[]{"outpost", "island", "coastline", "highland", "city", "night-watch"};
        gambler.situation = gambler.AnyOf(levels);
        const TestLevel level(gambler.situation, DrawRules(gambler));
        gambler.look = LookForLies;
        PlaysOn::GoOn();
        const int phases = 2 + gambler.Below(gambler.Is(0.3f) ? 30 : 4);
        for (int phase = 0; phase < phases && !PlaysOn::IsOver(); ++phase)
        {
            gambler.Is(0.3f) ? PlayWell(gambler) : Fumbling::Play(gambler);
        }
        if (!CurrentBattle::gameOver || IsAway())
            return;
        gambler.Note("the battle is over");
        gambler.Follow(Fumbling::WithAnyDevice(gambler), 10);
        gambler.LetGo();
        for (int tries = 0; tries < 10 && !IsAway(); ++tries)
        {
            PlayedLevel::Hold(KeyCode::Escape, 0.1f);
            TestLevel::Run(4);
        }
        if (!IsAway())
            gambler.Complain("nothing leads away from the end of the battle");
    });
}
