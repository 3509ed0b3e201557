/*
 * Closes a match once its winner is known. Scripts hear of it first and can call the end off;
 * otherwise End decides whether the battle goes on, grants the secret weapon if it is earned and
 * tells the listeners of battleNews.
 */
#include "battle/BattleNews.h"
#include "core/CalderscriptEvents.h"
#include "game/GameManager.h"
#include "modes/GameModeBase.h"
#include "player/cameras/KillCamera.h"
#include "ui/hud/KillIndicatorUi.h"
#include "ui/options/Options.h"
#include "weapons/WeaponManager.h"

namespace
{
/// Whoever holds the coast after its stranded visitor was found gets a surprise.
bool EarnsSecretWeapon(int winner)
{
    const GameManager& game = *GameManager::instance;
    const GameModeType mode = GameModeBase::instance->gameModeType;
    // The flag is set by StrandedUfo::Trigger; the player must be on team 0 and that team must
    // win.
    return GameManager::triggeredUfo && !game.lastMapEntry.isCustomMap &&
           game.lastMapEntry.sceneName == "coastline" &&
           (mode == GameModeType::PointMatch || mode == GameModeType::Battalion) && winner == 0 &&
           GameManager::PlayerTeam() == 0;
}
} // namespace

void GameManager::End(int winner, bool mayGoOn)
{
    if (gameEvents.onMatchEnd.Invoke(Team(winner)))
        return;
    const bool wantsMore = IsSpectating() || Options::GetToggle(OptionToggle::NeverendingBattles);
    // A campaign battle stops here whatever the toggle says.
    const bool goesOn = mayGoOn && !IsPlayingCampaign() && wantsMore;
    if (!goesOn)
    {
        gameOver = true;
        KillIndicatorUi::Hide();
        KillCamera::Hide();
    }
    if (EarnsSecretWeapon(winner))
    {
        Invoke("CoastlineHqCall", 7);
        WeaponManager::UnlockSecretWeapon();
    }
    battleNews.onEnd.Raise(goesOn);
}
