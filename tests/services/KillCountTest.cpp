#include "support/PlayedLevel.h"

#include "engine/files/Preferences.h"

#include <gtest/gtest.h>

TEST(KillCount, CountsEnemiesWhomThePlayerBeatsWithHisPrimaryWeapon)
{
    struct Case
    {
        const char* who;
        int team, slot;
        bool isCounted;
    };
    const PlayedLevel level;
    for (const Case& row : {Case{"an enemy", 1, 0, true},
                            {"a comrade", 0, 0, false},
                            {"an enemy, with the pistol", 1, 1, false}})
    {
        level.soldier->SwitchWeapon(row.slot);
        const int before = Preferences::GetInt("PrimaryKill");
        TestLevel::AddSoldier(row.team, {0, 0, 12}).Damage(level.soldier, {.healthDamage = 1000});
        EXPECT_EQ(Preferences::GetInt("PrimaryKill") - before, row.isCounted) << row.who;
    }
}
