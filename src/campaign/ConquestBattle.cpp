/*
 * Carries out moves and settles battles for both teams. MoveSoldiers finishes a move at once if
 * the destination is undefended or its own, and otherwise SetupBattle keeps the attackers and
 * their destination and opens the battle screen. The battle can be played after StartBattle or
 * worked out by AutoBattle, and ResolveBattleResult applies a result to the map. These steps share
 * attackingSoldiers and attackDestination, which must be set before a battle is counted, fought or
 * resolved; resolving it empties the list of attackers.
 */
#include "battle/BattleResult.h"
#include "battle/GameModeParameters.h"
#include "campaign/ConquestCampaign.h"
#include "campaign/LevelClickable.h"
#include "campaign/SoldierMiniature.h"
#include "campaign/ai/ConquestMove.h"
#include "campaign/screens/StartBattleUi.h"
#include "engine/math/Random.h"
#include "engine/platform/Log.h"
#include "engine/scene/Transform.h"
#include "game/GameManager.h"

#include <algorithm>
#include <utility>

void ConquestCampaign::CarryOutAiMove(const ConquestMove& move)
{
    Log("AI Move: " + move.ToText());
    Soldiers moving;
    for (const ConquestMove::Source& source : move.GetSources())
        for (const Ref<SoldierMiniature>& soldier : source.level->GetUntappedSoldiers(source.count))
            if (source.level == move.destination)
                soldier->SetTapped(true); // it holds the level
            else
                moving.push_back(soldier);
    // A move that just holds levels ends here, as MoveSoldiers logs an error for an empty list.
    if (moving.empty())
        return;
    Log("Moving soldiers: " + std::to_string(moving.size()));
    MoveSoldiers(moving, *move.destination);
}

void ConquestCampaign::MoveSoldiers(const Soldiers& soldiers, LevelClickable& destination)
{
    if (soldiers.empty())
        return Log(LogKind::Error, "No soldiers were moved");
    // The first soldier speaks for all, so a group must not mix teams.
    const int team = soldiers[0]->team;
    if (destination.owner != team && destination.HasAnySoldiers())
        return SetupBattle(soldiers, destination);
    // Read before the flag is cleared, because it decides below whether the arriving soldiers stay
    // untapped. The bonus is thereby used up by one move.
    const bool mayMoveAgain = destination.moveAgain;
    destination.SetMoveAgainEnabled(false);
    if (destination.owner != team)
        Capture(destination, team);
    for (const Ref<SoldierMiniature>& soldier : soldiers)
    {
        // The old level is noted before the transition, so that the soldiers left there can close
        // ranks afterwards.
        LevelClickable& former = *soldier->level;
        soldier->TransitionToLevel(destination, true);
        soldier->SetTapped(!mayMoveAgain);
        former.ReorderSoldiers();
    }
    UpdateOutcome();
    AutoSave();
}

void ConquestCampaign::Capture(LevelClickable& level, int team)
{
    // The owner has to change first, since gains are added up by who owns each level.
    level.SetOwner(team);
    UpdateAllResourcesAndGains();
    UpdateResourceLabels();
    UpdateLevelConnections();
}

void ConquestCampaign::SetupBattle(const Soldiers& attackers, LevelClickable& destination)
{
    attackingSoldiers = attackers;
    attackDestination = destination;
    StartBattleUi::ShowBattleUi(destination, static_cast<int>(attackers.size()), IsPlayerTurn(), true);
}

void ConquestCampaign::StartBattle(LevelClickable& level)
{
    // LoadBattle finds the attackers again by these names, so they must be in the state before the
    // level is started.
    cachedState->SaveConquestAttackSource(attackingSoldiers);
    StartLevelClickable(level);
}

std::array<int, 2> ConquestCampaign::CountBattalions() const
{
    const int attackers = static_cast<int>(attackingSoldiers.size()),
              defenders = attackDestination->CountSoldiers();
    // The order is by team, not by role: if team 1 attacks with 3 battalions against 5, this gives
    // {5, 3}.
    return GetCurrentTeamIndex() == 0 ? std::array{attackers, defenders} : std::array{defenders, attackers};
}

void ConquestCampaign::SetGameParameters(GameModeParameters& parameters)
{
    const ConquestTurnPhase* const phase = FindTurnPhase();
    parameters.useConquestRules = true;
    parameters.balance = 0.5f;
    parameters.actorCount = 60;
    parameters.gameLength = 1;
    parameters.respawnTime = 10;
    parameters.reverseMode = GetCurrentTeamIndex() == 1;
    // Without a turn phase it is day.
    parameters.nightMode = phase && phase->nightTime;
    parameters.conquestBattalions = CountBattalions();
    parameters.usesMutators = GameManager::IsTestingContentMod(); // else they are for battles of one's own
}

/// Blow by blow. Each takes as much as there are defenders, whoever is hit.
BattleResult ConquestCampaign::AutoBattle() const
{
    // Throws if there are no attackers, so a battle must have been set up.
    const int attackingTeam = attackingSoldiers.at(0)->team;
    const bool isAiAttacking = attackingTeam == aiTeam;
    // The bonus goes to whichever side the AI is on. If it attacks, the healths are 19 against 20;
    // if the player attacks, 16 against 23.
    const int attackerHealth = AUTO_BATTLE_ATTACKER_BASE_HEALTH + isAiAttacking * AUTO_BATTLE_AI_BONUS_HEALTH,
              defenderHealth =
                  AUTO_BATTLE_DEFENDER_BASE_HEALTH + !isAiAttacking * AUTO_BATTLE_AI_BONUS_HEALTH;
    int attackers = static_cast<int>(attackingSoldiers.size()),
        defenders = attackDestination->CountSoldiers();
    int attacker = attackerHealth, defender = defenderHealth;
    while (attackers > 0 && defenders > 0)
    {
        const bool isDefenderHit = Random::RangeInt(0, 1001) > 499;
        int& health = isDefenderHit ? defender : attacker;
        // There is at least one defender while the loop runs, so every blow hurts and the loop
        // comes to an end. With 4 defenders, a player's battalion of 16 falls at the fourth hit,
        // as 0 counts as dead.
        health -= defenders;
        if (health > 0)
            continue;
        --(isDefenderHit ? defenders : attackers);
        // The next battalion starts at full health, and damage beyond the last one's health is not
        // carried over.
        health = isDefenderHit ? defenderHealth : attackerHealth;
    }
    BattleResult result{attackers > 0 ? attackingTeam : 1 - attackingTeam, true};
    result.remainingBattalions.at(attackingTeam) = attackers;
    result.remainingBattalions.at(1 - attackingTeam) = defenders;
    return result;
}

/// Both sides lose what the battle has cost them.
void ConquestCampaign::BuryFallen(const BattleResult& result)
{
    const int attacker = GetCurrentTeamIndex();
    // If battalions are supported, 3 before and 1 remaining make 2 losses, and the clamp keeps a
    // result from raising the dead or killing more than there were. Otherwise the winner loses
    // none and the loser everything.
    const auto countLosses = [&](int team, int before) {
        const bool isWinner =
            (result.winningTeam == attacker) == (team == attacker); // a draw is the defender's
        return before - (result.gameModeSupportsBattalions
                             ? std::clamp(result.remainingBattalions.at(team), 0, before)
                             : isWinner * before);
    };
    // Both losses are counted before anybody dies, because the deaths change what is counted.
    const int lostAttackers = countLosses(attacker, static_cast<int>(attackingSoldiers.size())),
              lostDefenders = countLosses(1 - attacker, attackDestination->CountSoldiers());
    for (int i = 0; i < lostAttackers; ++i)
        attackingSoldiers[i]->Die();
    attackingSoldiers.erase(attackingSoldiers.begin(), attackingSoldiers.begin() + lostAttackers);
    // Index 0 is taken each time, which relies on Die removing the soldier from the level's list.
    for (int i = 0; i < lostDefenders; ++i)
        attackDestination->soldiers[0]->Die();
}

void ConquestCampaign::ResolveBattleResult(const BattleResult& result)
{
    const int attacker = GetCurrentTeamIndex();
    // Gathered before the burial, so that levels whose attackers all fell are put in order too.
    std::vector<Ref<LevelClickable>> sources;
    for (const Ref<SoldierMiniature>& soldier : attackingSoldiers)
        sources.push_back(soldier->level);
    BuryFallen(result);

    // Winning is not enough: if any defender is left, the level keeps its owner and the attackers
    // stay where they came from.
    const bool isTaken = result.winningTeam == attacker && !attackDestination->HasAnySoldiers();
    if (isTaken)
        Capture(*attackDestination, attacker);
    else
        attackDestination->ReorderSoldiers();
    // The exchange empties the member while the loop runs over the survivors, so no attackers are
    // left over for the next battle.
    for (const Ref<SoldierMiniature>& soldier : std::exchange(attackingSoldiers, {}))
    {
        soldier->SetTapped(true);
        if (isTaken)
            soldier->TransitionToLevel(*attackDestination, true);
    }
    for (const Ref<LevelClickable>& source : sources)
        source->ReorderSoldiers();
    UpdateResourceLabels(); // which count battalions as well
    UpdateOutcome();
    AutoSave();
}
