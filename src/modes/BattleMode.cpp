#include "modes/BattleMode.h"

#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "battle/BattleResult.h"
#include "battle/CurrentBattle.h"
#include "engine/scene/Class.h"
#include "engine/ui/Text.h"
#include "localisation/multiLangConst.h"
#include "modes/VictoryUi.h"
#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"
#include "ui/hud/BattleInfantryPanel.h"

#include <algorithm>

namespace
{
constexpr int MAX_BATTALIONS = 3;
constexpr float DRAIN_PERIOD_TIME = 4, DRAIN_NO_FLAGS_PERIOD_TIME = 0.2f,
                ALLOW_BLEED_START_TIME = 60;                    // seconds
constexpr std::array MAX_SOLDIERS_MULTIPLIER{0.6f, 0.8f, 1.0f}; // by battalions left
constexpr std::array TICKET_COUNT{60, 100, 200, 400};           // by the battle's length
} // namespace

void BattleMode::Describe(Class<BattleMode>& type)
{
    type.Field("blueInfantryPanels", &BattleMode::blueInfantryPanels);
    type.Field("redInfantryPanels", &BattleMode::redInfantryPanels);
    type.Field("blueFlagLabel", &BattleMode::blueFlagLabel);
    type.Field("redFlagLabel", &BattleMode::redFlagLabel);
    type.Field("centerLabel", &BattleMode::centerLabel);
}

void BattleMode::StartGame()
{
    GameModeBase::StartGame();
    ActorManager::instance->CreateDefaultAiActors();
    ticketsPerBattalions = TICKET_COUNT.at(std::clamp(CurrentBattle::GameParameters().gameLength, 0, 3));
    InitializeMode();
    StartRoutine(Drain());
}

void BattleMode::InitializeMode()
{
    const GameModeParameters& parameters = CurrentBattle::GameParameters();
    if (parameters.useConquestRules)
        for (const int team : {0, 1})
            remainingBattalions.at(team) =
                std::clamp(parameters.conquestBattalions.at(team), 1, MAX_BATTALIONS);
    NewTicketWave(0);
    NewTicketWave(1);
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
    const float share = MAX_SOLDIERS_MULTIPLIER.at(remainingBattalions.at(team) - 1);
    maxActiveSoldiersAllowed.at(team) =
        RoundToInt(share * static_cast<float>(ActorManager::ActorsOnTeam(team).size()));
    tickets.at(team) = ticketsPerBattalions;
    UpdateInfantryPanels(team);
    UpdateTicketLabel(team);
}

void BattleMode::Update()
{
    ownedFlags = {};
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        if (point->owner == 0 || point->owner == 1)
            ++ownedFlags.at(point->owner);
    const auto [blue, red] = ownedFlags;
    blueFlagLabel->text = std::to_string(blue);
    redFlagLabel->text = std::to_string(red);

    const int before = bleedTeam;
    bleedTeam = blue >= 2 * red ? 1 : red >= 2 * blue ? 0 : -1;
    if (bleedTeam >= 0)
        noFlagsBleed = ownedFlags.at(bleedTeam) == 0;
    if (bleedTeam == before)
        return;
    if (before >= 0)
        StopBleeding(before);
    if (bleedTeam >= 0)
        StartBleeding(bleedTeam);
}

void BattleMode::StartBleeding(int team)
{
    centerLabel->text = team == 1 ? ">" : "<";
    if (const Ref<BattleInfantryPanel> panel = GetActivePanel(team))
        panel->StartFlashing();
}

void BattleMode::StopBleeding(int team)
{
    centerLabel->text = "-";
    if (const Ref<BattleInfantryPanel> panel = GetActivePanel(team))
        panel->StopFlashing();
}

Routine BattleMode::Drain()
{
    for (;;)
    {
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
    if (remainingBattalions.at(team) == 1)
        maxActiveSoldiersAllowed.at(team) = std::min(maxActiveSoldiersAllowed.at(team), left);
    if (left < 1)
        OnNoTicketsRemaining(team);
    else
        UpdateTicketLabel(team);
}

void BattleMode::OnNoTicketsRemaining(int team)
{
    --remainingBattalions.at(team);
    if (GameModeParameters& parameters = CurrentBattle::GameParameters(); parameters.useConquestRules)
        parameters.conquestBattalions.at(team) = remainingBattalions.at(team); // the campaign's own count
    if (remainingBattalions.at(team) == 0)
    {
        UpdateInfantryPanels(team);
        return Win(1 - team);
    }
    battleNews.Announce(CurrentBattle::GetRichTextColorTeamName(team) +
                        multiLangConst::GetValue(" 损失一个营"));
    NewTicketWave(team);
}

const std::vector<Ref<BattleInfantryPanel>>& BattleMode::GetInfantryPanels(int team) const
{
    return team == 0 ? blueInfantryPanels : redInfantryPanels;
}

Ref<BattleInfantryPanel> BattleMode::GetActivePanel(int team) const
{
    const int left = remainingBattalions.at(team);
    return left > 0 ? GetInfantryPanels(team).at(left - 1) : Ref<BattleInfantryPanel>();
}

void BattleMode::UpdateTicketLabel(int team)
{
    GetActivePanel(team)->SetTicketCount(tickets.at(team));
}

void BattleMode::UpdateInfantryPanels(int team)
{
    const int active = remainingBattalions.at(team) - 1;
    for (int i = 0; i < MAX_BATTALIONS; ++i)
    {
        BattleInfantryPanel& panel = *GetInfantryPanels(team).at(i);
        if (i == active)
            panel.SetActive(true);
        else if (i > active)
            panel.Die();
        else
        {
            panel.SetActive(false);
            panel.SetTicketCount(ticketsPerBattalions);
        }
    }
}

void BattleMode::Win(int winningTeam)
{
    VictoryUi::EndGame(winningTeam, true);
    BattleResult::Store(winningTeam, remainingBattalions);
}

void BattleMode::OnSurrender()
{
    BattleResult::Store(1 - CurrentBattle::PlayerTeam(), remainingBattalions);
}
