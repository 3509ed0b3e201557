/*
 * Records the first verdict on a battle and tells GameManager whether it may go on, which no
 * campaign battle does.
 */
#include "modes/VictoryUi.h"

#include "core/GameManager.h"
#include "ui/Options.h"

void VictoryUi::EndGame(int winner, bool allowContinueBattle)
{
    if (GameHasEnded())
        return;
    instance->gameEnded = true;
    instance->winner = winner;
    const bool wantsMore =
        Options::GetToggle(OptionToggle::NeverendingBattles) || GameManager::IsSpectating();
    GameManager::OnWin(winner, allowContinueBattle && !GameManager::IsPlayingCampaign() && wantsMore);
}
