#include "services/KillCount.h"

#include "battle/BattleNews.h"
#include "services/RunForever.h"
#include "services/TaskSystem.h"
#include "soldiers/Actor.h"

void KillCount::Awake()
{
    battleNews.onKill.AddListener(*this, [](const BattleNews::Kill& kill) {
        const Actor& killer = *kill.killer;
        if (killer.aiControlled || killer.team == kill.dead->team)
            return;
        TaskSystem::AddTaskProgress(TaskType::KillEnmy, 1);
        if (killer.activeWeapon && killer.activeWeapon == killer.weapons[0])
            RunForever::SetPrimaryKillCount(1);
    });
}
