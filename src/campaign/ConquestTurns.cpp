/*
 * Passes the turn back and forth between player and AI. A round runs through NewPlayerTurn,
 * EndPlayerTurn, NewAiTurn and EndAiTurn, and the turn number rises only with the player's turn,
 * so both sides share it. The New functions do what happens once a turn, such as income, and save;
 * the Set functions do just what is also needed to resume a turn already begun. The texts for turn
 * and outcome are worked out here as well.
 */
#include "campaign/ConquestCampaign.h"
#include "campaign/LevelClickable.h"
#include "campaign/SoldierMiniature.h"
#include "campaign/ai/ConquestAi.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Text.h"
#include "game/GameManager.h"
#include "localisation/Texts.h"

#include <algorithm>

void ConquestCampaign::BeginFirstTurn()
{
    // A negative number marks a campaign in which no turn has begun. Otherwise the turn is
    // resumed, without income, fresh recruits or another save.
    const bool isNew = cachedState->turnNumber < 0;
    if (IsPlayerTurn())
        isNew ? NewPlayerTurn() : SetPlayerTurn();
    else
        isNew ? NewAiTurn() : SetAiTurn();
}

void ConquestCampaign::NewPlayerTurn()
{
    ++cachedState->turnNumber;
    OnNewTurn(playerTeam);
    SetPlayerTurn();
    // Saved last, when income and recruits have been handed out; resuming goes through
    // SetPlayerTurn, which does not hand them out again.
    AutoSave();
}

void ConquestCampaign::NewAiTurn()
{
    OnNewTurn(aiTeam);
    SetAiTurn();
    AutoSave();
}

void ConquestCampaign::SetPlayerTurn()
{
    cachedState->isPlayerTurn = true;
    UpdateTurnText();
    UpdateResourceLabels();
}

void ConquestCampaign::SetAiTurn()
{
    ai->NewTurn();
    UpdateTurnText();
}

void ConquestCampaign::EndPlayerTurn()
{
    if (!IsPlayerTurn())
        return;
    // Lifted soldiers have to be down before the turn passes on.
    CancelMove();
    // SetAiTurn does not touch this flag, so it is cleared here; SetPlayerTurn sets it again.
    cachedState->isPlayerTurn = false;
    OnEndTurn();
    NewAiTurn();
}

void ConquestCampaign::EndAiTurn()
{
    OnEndTurn();
    NewPlayerTurn();
}

/// Everybody may act again, in both teams.
void ConquestCampaign::OnEndTurn()
{
    for (const Ref<LevelClickable>& level : levels)
    {
        for (const Ref<SoldierMiniature>& soldier : level->soldiers)
            soldier->SetTapped(false);
        // A further move that was not used expires here. OnNewTurn arms the tiles of the next team
        // afterwards, so this has to run first.
        level->SetMoveAgainEnabled(false);
    }
}

void ConquestCampaign::OnNewTurn(int team)
{
    // Goes to the levels of both teams, because those of the other one have to lose their recruits
    // and update their cards.
    for (const Ref<LevelClickable>& level : levels)
        level->OnNewTurn(team);
    ReceiveResources(team);
}

/// None: the board knows no day and night.
const ConquestTurnPhase* ConquestCampaign::FindTurnPhase() const
{
    // With 4 phases, turn 6 falls on index 2. The lower bound of 0 keeps the index valid before
    // the first turn.
    return turnPhases.empty()
               ? nullptr
               : &turnPhases[std::max(cachedState->turnNumber, 0) % static_cast<int>(turnPhases.size())];
}

void ConquestCampaign::UpdateTurnText()
{
    const int turn = cachedState->turnNumber;
    // Cycles count from 1: with 4 phases, turns 0 to 3 belong to cycle 1 and turn 4 opens cycle 2.
    if (const ConquestTurnPhase* const phase = FindTurnPhase())
        phaseText->text = Texts::GetValue(phaseCycleName) + " " +
                          std::to_string(turn / static_cast<int>(turnPhases.size()) + 1) + " - " +
                          Texts::GetValue(phase->name);
    else
        phaseText->text = "TURN " + std::to_string(turn);
}

/// Nobody has to stop then: what was lost can be taken back by whoever has battalions, or will recruit some.
void ConquestCampaign::UpdateOutcome()
{
    const int master = FindMaster();
    // Having no battalions is not enough: one own level that can recruit keeps the player in the
    // game.
    const bool isBeaten = GetBattalionCountOfTeam(playerTeam) == 0 &&
                          std::ranges::none_of(levels, [&](const Ref<LevelClickable>& level) {
                              return level->owner == playerTeam && level->recruitsPerTurn > 0;
                          });
    outcomeText->GetTransform().GetParent()->GetGameObject().SetActive(isBeaten || master >= 0);
    // Defeat is tested first, so it hides the message about a master.
    outcomeText->text = isBeaten               ? "群岛失守了。主菜单里有新的战役。"
                        : master == playerTeam ? "两个指挥部都是我们的了，敌军不再行动。"
                                               : "指挥部失守了！把它夺回来！";
}

void ConquestCampaign::Leave()
{
    AutoSave();
    GameManager::ReturnToMenu();
}
