/*
 * Ends a match unless a script objects, and tells the caller whether the win stands.
 */
#include "core/GameManager.h"
#include "engine/scene/Scene.h"
#include "scripting/CalderscriptManager.h"
#include "ui/KillIndicatorUi.h"

bool GameManager::OnWin(int winner, bool continueNeverendingBattle)
{
    // Asked first, so that a consumed event leaves gameOver and the kill indicator untouched.
    if (CalderscriptManager::events.onMatchEnd.Invoke(winner))
        return false;
    if (!continueNeverendingBattle)
    {
        gameOver = true;
        KillIndicatorUi::Hide();
    }
    return true;
}
