/*
 * Scores a battle by deaths and places held. StartGame and each change of owner make UpdateFlags
 * count the places anew, and ActorDied passes each death that isn't silent to AddScore, which
 * multiplies it by that count. The battle is won in AddScore by a lead, or in UpdateFlags once a
 * team has no spawn point left.
 */
#include "modes/PointMatch.h"

#include "ai/squads/Order.h"
#include "ai/squads/OrderManager.h"
#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "engine/scene/Class.h"
#include "localisation/Texts.h"
#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"

void PointMatch::Describe(Class<PointMatch>& type)
{
    type.Field("victoryPoints", &PointMatch::victoryPoints);
    // Invoke asks for this method by name, so the two strings must match.
    type.Method("Tooltip", &PointMatch::Tooltip);
}

void PointMatch::PlayerAcceptedLoadoutFirstTime()
{
    GameModeBase::PlayerAcceptedLoadoutFirstTime();
    Invoke("Tooltip", 4);
}

void PointMatch::Tooltip()
{
    battleNews.Announce(
        Texts::GetValue("比敌人分数多") + std::to_string(victoryPoints) + Texts::GetValue(" 点 获得胜利"), 5);
    battleNews.onStartNear.Raise();
}

void PointMatch::StartGame()
{
    GameModeBase::StartGame();
    // At the start only the counting is wanted; a team without a place doesn't lose yet.
    UpdateFlags(true);
    ActorManager::instance->CreateDefaultAiActors();
}

void PointMatch::ActorDied(Actor& actor, const Vector3&, bool wasSilentKill)
{
    if (!wasSilentKill)
        AddScore(actor.team == 1, actor.team == 0);
}

void PointMatch::AddScore(int blue, int red)
{
    // With 3 blue flags a red death brings blue 3 points; with none it brings nothing.
    blueScore += blue * blueFlags;
    redScore += red * redFlags;
    // The lead counts, not the score: with 1000 victoryPoints, 1500 to 500 wins and 1500 to 600
    // doesn't.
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

/// Whoever loses his last place has lost the battle, so defending it is worth as much as any attack.
int PointMatch::ModifyOrderPriority(Order& order, int currentPriority)
{
    const int held = order.target && order.target->owner == 0 ? blueFlags : redFlags;
    return order.type == OrderType::Defend && held == 1 ? currentPriority + OrderManager::ATTACK_BASE_PRIORITY
                                                        : currentPriority;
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
    if (initialOwner)
        return;
    for (const int team : {0, 1})
        if (!ActorManager::TeamHasAnySpawnPoint(team))
            Win(1 - team);
}
