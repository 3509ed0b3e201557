/*
 * Listens to the news of battles and passes the player's kills and results on to the task system
 * and to the stored counts. Kills by the AI or within one team are left out, as are battles merely
 * watched.
 */
#include "services/KillCount.h"

#include "battle/CurrentBattle.h"
#include "core/PlayerMoments.h"
#include "engine/files/Preferences.h"
#include "services/RunForever.h"
#include "services/TaskSystem.h"
#include "soldiers/Fighter.h"

void KillCount::Awake()
{
    battleNews.onKill.AddListener(*this, OnKill);
    battleNews.onWin.AddListener(*this, OnWin);
    playerMoments.onJoined.AddListener(*this,
                                       [] { TaskSystem::ins->AddTaskProgress(TaskType::ComingFight, 1); });
}

void KillCount::OnKill(const BattleNews::Kill& kill)
{
    const Fighter& killer = *kill.killer;
    if (killer.aiControlled || killer.team == kill.dead->team)
        return;
    TaskSystem::ins->AddTaskProgress(TaskType::KillEnmy, 1);
    if (kill.byGrenade)
        RunForever::SetBombKillCount(1);
    // Without the first check, empty hands would equal an empty first slot and count as the
    // primary weapon.
    if (killer.activeWeapon && killer.activeWeapon == killer.weapons[0])
        RunForever::SetPrimaryKillCount(1);
}

void KillCount::OnWin(int team)
{
    constexpr int forTakingPart = 25, forWinning = 75; // experience
    if (CurrentBattle::IsSpectating())
        return;
    const bool hasWon = team == CurrentBattle::PlayerTeam();
    if (hasWon)
        Preferences::Add("MatchCount", 1);
    // A win brings 75 to both counts, anything else 25. These calls also save the preferences, and
    // MatchCount with them.
    RunForever::SetExperience(hasWon ? forWinning : forTakingPart);
    RunForever::SetMatchExp(hasWon ? forWinning : forTakingPart);
}
