/*
 * Checks which kills raise the saved counts PrimaryKill and BombKill. The player of a PlayedLevel
 * beats soldiers placed in front of him, and each check compares the count before and after, so
 * that earlier rows don't matter.
 */
#include "support/PlayedLevel.h"

#include "battle/ActorManager.h"
#include "engine/content/Content.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Instantiate.h"
#include "weapons/projectiles/GrenadeProjectile.h"

#include <gtest/gtest.h>

// What counts is the enemy's team and the slot in the player's hands. A blast while slot 0 is out
// still counts, while the pistol in slot 1 doesn't.
TEST(KillCount, CountsEnemiesWhomThePlayerBeatsWithHisPrimaryWeapon)
{
    struct Case
    {
        const char* who;
        int team, slot;
        bool isCounted;
        bool isBlast = false;
    };
    const PlayedLevel level;
    for (const Case& row : {Case{"an enemy", 1, 0, true},
                            {"a comrade", 0, 0, false},
                            {"an enemy, with the pistol", 1, 1, false},
                            {"an enemy, with a rocket", 1, 0, true, true}})
    {
        level.soldier->SwitchWeapon(row.slot);
        const int before = Preferences::GetInt("PrimaryKill");
        TestLevel::AddSoldier(row.team, {0, 0, 12})
            .Damage(level.soldier, {.healthDamage = 1000, .beKilledByBomb = row.isBlast});
        // The flag is compared as a number: true demands a rise of exactly 1, false one of 0.
        EXPECT_EQ(Preferences::GetInt("PrimaryKill") - before, row.isCounted) << row.who;
    }
}

TEST(KillCount, CountsNothingButGrenadesAsGrenades)
{
    const PlayedLevel level;
    const Vector3 place{0, 0, 40}, above{0, 0.5f, 40};
    for (const bool isGrenade : {true, false})
    {
        const int before = Preferences::GetInt("BombKill");
        Fighter& enemy = TestLevel::AddSoldier(1, place);
        enemy.health = 100;
        // Created in both passes. In the second it never goes off and merely lends its
        // configuration, so the two blasts differ in their origin and not in their strength.
        GrenadeProjectile& grenade =
            Instantiate(Content::Get<GrenadeProjectile>("projectiles/grenade"), {.position = above});
        grenade.source = level.soldier;
        if (isGrenade)
            grenade.Explode();
        else
            ActorManager::Explode(level.soldier, above, grenade.explosionConfiguration, ArmorRating::AntiTank,
                                  false);
        // Without this, a count that stays the same could just mean that the enemy has survived.
        EXPECT_TRUE(enemy.dead);
        EXPECT_EQ(Preferences::GetInt("BombKill") - before, isGrenade);
    }
}
