/*
 * Plays sixty rounds of battles with random maps, modes and rules, and complains when one can't be
 * entered, begun anew or left. PlayBattle opens the level, then alternates skilled play with
 * fumbling until the battle is over or its phases run out, and from the menu it may call itself
 * for another battle. The state of the game is global and can change during any input, so the
 * helpers ask again whether the battle is over or the player is away before they go on.
 */
#include "chance/Fumbling.h"
#include "chance/Lies.h"
#include "support/Hands.h"
#include "support/Leader.h"
#include "support/PlaysOn.h"
#include "support/Program.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "engine/input/Input.h"
#include "engine/scene/Transform.h"
#include "game/GameManager.h"
#include "maps/MapEntry.h"
#include "modes/GameModeBase.h"
#include "places/SpawnPoint.h"
#include "ui/menus/ConfigFlagsUi.h"

#include <fmt/format.h>

namespace
{
GameModeParameters DrawRules(Gambler& gambler)
{
    // 20 and 3 are listed twice, which makes an even pick land on them twice as often as on their
    // neighbours.
    constexpr int sizes[]{2, 10, 20, 20, 40, 80}, pauses[]{0, 3, 3, 5, 10};
    const GameModeType mode = Fumbling::ChooseMode(gambler);
    GameModeParameters rules;
    rules.gameModePrefab = GameManager::GetGameModePrefab(mode);
    rules.playerTeam = gambler.Is(0.1f) ? GameManager::SPECTATOR_TEAM : gambler.Below(2);
    rules.actorCount = gambler.AnyOf(sizes);
    rules.respawnTime = gambler.AnyOf(pauses);
    rules.balance = gambler.Is(0.5f) ? 0.5f : gambler.Between(0.1f, 0.9f);
    rules.gameLength = gambler.Below(4);
    rules.nightMode = gambler.Is(0.3f);
    // Drawn only for nights, so about 6 battles in 100 have it: 0.3 times 0.2.
    rules.halloweenMode = rules.nightMode && gambler.Is(0.2f);
    rules.reverseMode = gambler.Is(0.2f);
    rules.configFlags = gambler.Is(0.1f);
    rules.bloodExplosions = gambler.Is(0.1f);
    rules.playerHasAllWeapons = gambler.Is(0.9f);
    rules.useConquestRules =
        mode != GameModeType::Haunted && mode != GameModeType::SpecOps && gambler.Is(0.2f);
    rules.conquestBattalions = {1 + gambler.Below(3), 1 + gambler.Below(3)};
    gambler.Remember(fmt::format("{}{} soldiers, for team {}",
                                 rules.useConquestRules ? "by conquest's rules, " : "", rules.actorCount,
                                 rules.playerTeam));
    return rules;
}

/// Some are full of monsters.
MapEntry DrawMap(Gambler& gambler)
{
    MapEntry map{.sceneName = gambler.Is(0.15f) ? "night-watch" : Fumbling::ChooseLevel(gambler)};
    map.isZombieMode = gambler.Is(0.2f);
    // This kind is a variant of the zombie mode and never occurs without it. The next statement
    // picks which of the two difficulty flags to set by the kind just drawn, so the flag of the
    // other kind keeps its default.
    map.isChongziMode = map.isZombieMode && gambler.Is(0.5f);
    (map.isChongziMode ? map.isDifficultChongziMode : map.isDifficultZombieMode) =
        map.isZombieMode && gambler.Is(0.3f);
    if (map.isZombieMode)
        gambler.Remember("with monsters");
    return map;
}

bool ComesBack()
{
    return !GameModeBase::instance || GameModeBase::instance->BringsBack();
}

/// The place nearest to him that isn't his.
Vector3 FindGoal(const Fighter& soldier)
{
    // Stays his own position if no place qualifies, for instance when all belong to his team. With
    // his own place 10 away and others at 50 and 80, the one at 50 wins.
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
    hands.GoTo(FindGoal(PlaysOn::GetSoldier()));
    // The goal was chosen once, before this loop, and isn't renewed when places change hands. The
    // turn ends after 60 on the real clock or with the battle, whichever comes first.
    for (const double end = Time::realNow + 60; Time::realNow < end && !PlaysOn::IsOver();)
    {
        // Asked anew at each step, because the mode may stop bringing soldiers back while he
        // plays; from then on the leader acts instead of the hands.
        ComesBack() ? hands.Act() : leader.Act();
        gambler.Run(0);
    }
    if (!PlaysOn::IsOver())
        PlaysOn::GoOn(); // he may just have died
}

/// Places are handed out first, if he wants to.
void Begin(Gambler& gambler)
{
    if (ConfigFlagsUi::IsOpen())
    {
        Fumbling::Fumble(gambler, 2);
        gambler.LetGo();
        PlaysOn::GoOn();
    }
    // Fumbling or going on may have closed the panel already, so it is asked for a second time. If
    // it is still open, its own buttons are pressed, Reset before Play.
    if (ConfigFlagsUi::IsOpen())
        for (const char* const button : {"Reset", "Play"})
            KeyHands().Press(std::string("Points(Clone)/Safe/") + button);
    if (!PlaysOn::GoOn())
        gambler.Complain("he doesn't come into the battle");
}

bool IsAway()
{
    return GameManager::IsInMainMenu() || !GameManager::instance->ingame;
}

/// He has had enough, in the middle of anything.
void BreakOff(Gambler& gambler)
{
    Fumbling::Fumble(gambler, gambler.Between(0, 3));
    // The fumbling may have brought the battle to its end, and then there is nothing left to break
    // off.
    if (PlaysOn::IsOver())
        return;
    const bool triesAgain = gambler.Is(0.6f);
    gambler.Note(triesAgain ? "begins anew" : "goes back to the menu");
    triesAgain ? TestLevel::Restart() : GameManager::ReturnToMenu();
    gambler.LetGo();
    // After a restart he has to come into the battle as he did the first time. After a return to
    // the menu there is none, and this is skipped.
    if (!IsAway())
        Begin(gambler);
}

bool IsNightOver()
{
    return !IsAway() && GameModeBase::instance->HasEnded() && !CurrentBattle::gameOver && !ComesBack();
}

/// It doesn't end the battle: he may go through it once more.
void TryNightAgain(Gambler& gambler)
{
    gambler.Note("the night is over");
    gambler.Run(8);
    PlaysOn::GoOn();
    gambler.Tap(KeyCode::Return, 1);
    if (IsNightOver())
        gambler.Complain("the night doesn't begin anew");
}

void Leave(Gambler& gambler)
{
    gambler.Note("the battle is over");
    Fumbling::Fumble(gambler, 10);
    gambler.LetGo();
    // Ten taps at most, and none after the first that has led him out.
    for (int tries = 0; tries < 10 && !IsAway(); ++tries)
    {
        gambler.Tap(KeyCode::Escape, 4);
    }
    if (!IsAway())
        gambler.Complain("nothing leads away from the end of the battle");
}

/// When it is over, the next one may follow from the menu.
void PlayBattle(Gambler& gambler)
{
    const MapEntry map = DrawMap(gambler);
    const GameModeParameters rules = DrawRules(gambler);
    // Lives until this function returns, so a battle that follows through the call at the end
    // opens its own level while this one still exists.
    const TestLevel level(map, rules);
    Begin(gambler);
    // Seeds 0, 4, 8 and so on are patient: up to 40 phases, mostly played well. The others get 2
    // to 4 phases, with skilled play in about a third of them.
    const bool isPatient = gambler.seed % 4 == 0; // he wants to see the end
    const int phases = isPatient ? 40 : 2 + gambler.Below(3);
    for (int phase = 0; phase < phases && !PlaysOn::IsOver(); ++phase)
    {
        if (gambler.Is(0.05f))
            BreakOff(gambler);
        const bool playsWell = !CurrentBattle::IsSpectating() && gambler.Is(isPatient ? 0.8f : 0.3f);
        // Asked again because BreakOff may have changed everything since the loop's own test.
        if (!PlaysOn::IsOver())
            playsWell ? PlayWell(gambler) : Fumbling::Play(gambler);
        if (IsNightOver())
            TryNightAgain(gambler);
    }
    if (CurrentBattle::gameOver && !IsAway())
        Leave(gambler);
    if (!GameManager::IsInMainMenu())
        return;
    gambler.LetGo();
    // Battles may change the speed of time and lock the cursor; the menu needs both back as they
    // were, or it can't be used.
    if (Time::scale != 1 || Cursor::isLocked)
        gambler.Complain("the menu stands still, or has no mouse");
    if (gambler.Is(0.5f))
        PlayBattle(gambler);
}
} // namespace

TEST(Chance, Modes)
{
    PlayRounds(60, [](Gambler& gambler) {
        TestLevel::StartGame();
        // Both preferences are written before the restart, so that the program starts up with
        // them.
        Preferences::SetInt("d_Difficulty", gambler.Below(3));
        Preferences::SetInt("t_NeverendingBattles", gambler.Is(0.1f));
        Program::Restart();
        gambler.looks = {LookForLies};
        PlayBattle(gambler);
    });
    Preferences::DeleteAll();
    Program::Restart(); // with the usual settings
}
