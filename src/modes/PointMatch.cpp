#include "modes/PointMatch.h"

#include "core/Actor.h"
#include "core/ActorManager.h"
#include "core/GameManager.h"
#include "engine/scene/Class.h"
#include "modes/SpawnPoint.h"
#include "modes/VictoryUi.h"
#include "ui/BattleResult.h"

void PointMatch::Describe(Class<PointMatch>& type)
{
    type.Field("victoryPoints", &PointMatch::victoryPoints);
}

void PointMatch::StartGame()
{
    GameModeBase::StartGame();
    UpdateFlags(true);
    ActorManager::instance->CreateDefaultAiActors();
}

void PointMatch::OnSurrender()
{
    BattleResult::SetWinner(1 - GameManager::PlayerTeam());
}

void PointMatch::ActorDied(Actor& actor, const Vector3&, bool wasSilentKill)
{
    if (!wasSilentKill)
        AddScore(actor.team == 1, actor.team == 0);
}

void PointMatch::AddScore(int blue, int red)
{
    blueScore += blue * blueFlags;
    redScore += red * redFlags;
    if (VictoryUi::GameHasEnded())
        return;
    if (blueScore >= redScore + victoryPoints)
        Win(0);
    else if (redScore >= blueScore + victoryPoints)
        Win(1);
}

void PointMatch::CapturePointChangedOwner(CapturePoint& capturePoint, int oldOwner, bool initialOwner)
{
    GameModeBase::CapturePointChangedOwner(capturePoint, oldOwner, initialOwner);
    UpdateFlags(initialOwner);
}

void PointMatch::UpdateFlags(bool initialOwner)
{
    blueFlags = redFlags = 0;
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        if (!point->isGhostSpawn)
        {
            blueFlags += point->owner == 0;
            redFlags += point->owner == 1;
        }
    if (initialOwner || VictoryUi::GameHasEnded())
        return;
    if (!ActorManager::TeamHasAnySpawnPoint(0))
        VictoryUi::EndGame(1, true);
    else if (!ActorManager::TeamHasAnySpawnPoint(1))
        VictoryUi::EndGame(0, true);
}
