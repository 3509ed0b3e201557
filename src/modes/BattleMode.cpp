/*
 * Runs a battle of tickets and battalions. Deaths and the Drain routine both end in DrainTicket;
 * when a battalion's tickets run out, OnNoTicketsRemaining either starts the next one with
 * NewTicketWave or gives the win to the other side. Update decides from the owned places which
 * team bleeds, and Drain acts on that at its own pace.
 */
#include "modes/BattleMode.h"

#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "battle/BattleResult.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "localisation/Texts.h"
#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"

#include <algorithm>

namespace
{
constexpr int MAX_BATTALIONS = 3;
constexpr float DRAIN_PERIOD_TIME = 4, DRAIN_NO_FLAGS_PERIOD_TIME = 0.2f,
                ALLOW_BLEED_START_TIME = 60;                    // seconds
constexpr std::array MAX_SOLDIERS_MULTIPLIER{0.6f, 0.8f, 1.0f}; // by battalions left
constexpr std::array TICKET_COUNT{60, 100, 200, 400};           // by the battle's length
} // namespace

void BattleMode::StartGame()
{
    GameModeBase::StartGame();
    ActorManager::instance->CreateDefaultAiActors();
    // NewTicketWave needs both this number and the actors created above, so InitializeMode has to
    // come after them.
    ticketsPerBattalions = TICKET_COUNT.at(std::clamp(CurrentBattle::GameParameters().gameLength, 0, 3));
    InitializeMode();
    StartRoutine(Drain());
}

void BattleMode::InitializeMode()
{
    const GameModeParameters& parameters = CurrentBattle::GameParameters();
    // The clamp keeps the count a valid index into MAX_SOLDIERS_MULTIPLIER once 1 is taken off.
    // Without conquest rules both sides keep their three battalions.
    if (parameters.useConquestRules)
        for (const int team : {0, 1})
            remainingBattalions.at(team) =
                std::clamp(parameters.conquestBattalions.at(team), 1, MAX_BATTALIONS);
    NewTicketWave(0);
    NewTicketWave(1);
    // A spectator doesn't wait for a loadout, so the countdown to bleeding starts at once.
    if (CurrentBattle::IsSpectating())
        AllowBleeding();
}

void BattleMode::AllowBleeding()
{
    allowTicketBleedTime = Time::now + ALLOW_BLEED_START_TIME;
}

void BattleMode::PlayerAcceptedLoadoutFirstTime()
{
    GameModeBase::PlayerAcceptedLoadoutFirstTime();
    AllowBleeding();
}

/// The next battalion is smaller than the last one.
void BattleMode::NewTicketWave(int team)
{
    // At least one battalion must be left. A team of 30 may field 30 soldiers with three left, 24
    // with two and 18 with one.
    const float share = MAX_SOLDIERS_MULTIPLIER.at(remainingBattalions.at(team) - 1);
    maxActiveSoldiersAllowed.at(team) =
        RoundToInt(share * static_cast<float>(ActorManager::ActorsOnTeam(team).size()));
    tickets.at(team) = ticketsPerBattalions;
}

void BattleMode::Update()
{
    ownedFlags = {};
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        if (point->owner == 0 || point->owner == 1)
            ++ownedFlags.at(point->owner);
    const auto [blue, red] = ownedFlags;
    // Four places against two make the weaker side bleed; three against two make neither.
    bleedTeam = blue >= 2 * red ? 1 : red >= 2 * blue ? 0 : -1;
    if (bleedTeam >= 0)
        noFlagsBleed = ownedFlags.at(bleedTeam) == 0;
}

Routine BattleMode::Drain()
{
    for (;;)
    {
        // The period is chosen before the wait and the team after it, so a change of places alters
        // the pace only from the next round. A side without places loses five tickets a second
        // instead of one in four.
        co_await Seconds(noFlagsBleed ? DRAIN_NO_FLAGS_PERIOD_TIME : DRAIN_PERIOD_TIME);
        if (Time::now > allowTicketBleedTime && bleedTeam >= 0)
            DrainTicket(bleedTeam);
    }
}

void BattleMode::ActorDied(Actor& actor, const Vector3&, bool wasSilentKill)
{
    if (!wasSilentKill)
        DrainTicket(actor.team);
}

void BattleMode::DrainTicket(int team)
{
    if (CurrentBattle::gameOver || remainingBattalions.at(team) == 0)
        return;
    const int left = --tickets.at(team);
    // In the last battalion no more soldiers may be active than tickets are left. With 18 allowed,
    // the limit starts to fall at 17 tickets.
    if (remainingBattalions.at(team) == 1)
        maxActiveSoldiersAllowed.at(team) = std::min(maxActiveSoldiersAllowed.at(team), left);
    if (left < 1)
        OnNoTicketsRemaining(team);
}

void BattleMode::OnNoTicketsRemaining(int team)
{
    --remainingBattalions.at(team);
    if (GameModeParameters& parameters = CurrentBattle::GameParameters(); parameters.useConquestRules)
        parameters.conquestBattalions.at(team) = remainingBattalions.at(team); // the campaign's own count
    // Must come before NewTicketWave, which would look up index -1 with no battalion left.
    if (remainingBattalions.at(team) == 0)
        return Win(1 - team);
    battleNews.Announce(CurrentBattle::GetRichTextColorTeamName(team) + Texts::GetValue(" 损失一个营"));
    NewTicketWave(team);
}

void BattleMode::StoreResult(int winningTeam) const
{
    BattleResult::Store(winningTeam, remainingBattalions);
}
