/*
 * Carries a battle from its start to its result, with defaults that a mode may override. The start
 * hands out the places and, after a moment, asks the player for his loadout. Once he has accepted
 * one for the first time, the spawn waves begin. A win is settled once, then stored and passed on.
 * One shared instance holds the rules in force.
 */
#include "modes/GameModeBase.h"

#include "ai/squads/OrderManager.h"
#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "battle/BattleResult.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "core/TeamPaint.h"
#include "engine/scene/Class.h"
#include "engine/ui/Canvas.h"
#include "localisation/Texts.h"
#include "places/CapturePoint.h"
#include "soldiers/Actor.h"

#include <stdexcept>

void Describe(Enum<GameModeType>& type)
{
    type.Value("PointMatch", GameModeType::PointMatch);
    type.Value("Domination", GameModeType::Domination);
    type.Value("Skirmish", GameModeType::Skirmish);
    type.Value("SpecOps", GameModeType::SpecOps);
    type.Value("Haunted", GameModeType::Haunted);
    type.Value("Battalion", GameModeType::Battalion);
    type.Value("Test", GameModeType::Test);
}

void GameModeBase::Describe(Class<GameModeBase>& type)
{
    type.Field("gameModeType", &GameModeBase::gameModeType);
    type.Field("gameModeName", &GameModeBase::gameModeName);
    type.Field("allowDefaultRespawn", &GameModeBase::allowDefaultRespawn);
    type.Field("canContinuePlayingAfterGameEnd", &GameModeBase::canContinuePlayingAfterGameEnd);
    // Invoke and InvokeRepeating get these two names as strings, so a renaming has to reach those
    // calls as well.
    type.Method("SpawnDeadActors", &GameModeBase::SpawnDeadActors);
    type.Method("OpenLoadoutWhileDead", &GameModeBase::OpenLoadoutWhileDead);
}

/// Whatever a mod brings along may contain one, but a battle keeps the rules with which it has begun.
void GameModeBase::Awake()
{
    if (instance)
    {
        // The shared instance still points to the first mode. The exception also ends the Awake of
        // a derived mode that calls this one first.
        SetEnabled(false);
        throw std::runtime_error("it can't replace the rules of a battle that goes on");
    }
    instance = *this;
    startTime = Time::now;
    canvas = GetGameObject().FindInChildren<Canvas>();
    if (canvas)
        canvas->paint = PaintTeam;
}

void GameModeBase::StartGame()
{
    SetupDefaultLevelLayout();
    // With configFlags, SetupDefaultLevelLayout has just opened the screen for handing out the
    // places instead.
    if (!CurrentBattle::IsSpectating() && !CurrentBattle::GameParameters().configFlags)
        OpenLoadoutWhileDeadAfterDelay(1);
}

void GameModeBase::OpenLoadoutWhileDeadAfterDelay(float seconds)
{
    Invoke("OpenLoadoutWhileDead", seconds);
}

void GameModeBase::OpenLoadoutWhileDead()
{
    // Asked only now, since he may have come to life during the delay.
    if (!ActorManager::PlayerIsAlive())
        battleNews.onTimeToChoose.Raise();
}

void GameModeBase::SetupOrders()
{
    OrderManager::SetupDefaultOrders(true, true, true, true);
}

void GameModeBase::CapturePointChangedOwner(CapturePoint& capturePoint, int, bool initialOwner)
{
    if (initialOwner || capturePoint.owner < 0)
        return;
    battleNews.Announce(CurrentBattle::GetRichTextColorTeamName(capturePoint.owner) +
                        Texts::GetValue(" 占领 ") + Texts::GetValue(capturePoint.shortName));
}

void GameModeBase::PlayerAcceptedLoadoutFirstTime()
{
    StartRecurringSpawnWave();
}

LoadoutSet GameModeBase::GetLoadout(Actor& actor)
{
    return actor.controller->GetLoadout();
}

void GameModeBase::Win(int winningTeam)
{
    if (HasEnded())
        return;
    // Set before anybody is told, so that a listener who calls Win again finds the battle ended.
    winner = winningTeam;
    StoreResult(winner);
    battleNews.onWin.Raise(winner);
    CurrentBattle::OnWin(winner, canContinuePlayingAfterGameEnd);
}

void GameModeBase::OnSurrender()
{
    // The winner stays -1 here, so HasEnded remains false unless a mode overrides this.
    StoreResult(1 - CurrentBattle::PlayerTeam());
}

void GameModeBase::StoreResult(int winningTeam) const
{
    BattleResult::SetWinner(winningTeam);
}

float GameModeBase::ElapsedTime() const
{
    return static_cast<float>(Time::now - startTime);
}
