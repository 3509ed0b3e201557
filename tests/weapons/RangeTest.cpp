/*
 * Measures how often bots hit with five weapons at 12 and at 100 metres, and compares the shares
 * to hold the weapons in their order of range. Each measurement adds up fifteen seeded fights of
 * 30 simulated seconds, so that no single lucky fight decides a comparison.
 */
#include "core/CalderscriptEvents.h"
#include "support/Recruit.h"
#include "support/TestLevel.h"

#include "engine/math/Random.h"
#include "soldiers/Fighter.h"
#include "weapons/Weapon.h"
#include "weapons/projectiles/Projectile.h"

#include <gtest/gtest.h>

#include <map>

namespace
{
/// Of a hundred shots that bots fire at somebody who stands there. -1: they don't fire.
float CountHits(const std::string& weapon, float metres)
{
    int shots = 0, hits = 0;
    for (int seed = 1; seed <= 15; ++seed) // no two of them aim alike
    {
        const TestLevel level;
        Random::Seed(seed);
        Fighter& bot = TestLevel::AddSoldier(0, {0, 0, -70});
        TestLevel::Arm(bot, weapon);
        Fighter& target = Recruit::Add(1, {0, 0, -70 + metres}, 180).GetFighter();
        gameEvents.onProjectileSpawned.AddListener(bot, [&](const auto&) { ++shots; });
        target.onTakeDamage.AddListener(bot, [&](const auto&...) {
            // The target is made whole after every hit, or it would fall and later shots would
            // have nobody to hit.
            ++hits;
            target.health = target.maxHealth;
            target.balance = target.maxBalance;
        });
        TestLevel::Run(30);
    }
    // 200 shots with 30 hits give 15. The -1 avoids a division by zero and stays below the 0 of a
    // weapon that fires and misses.
    return shots ? 100 * static_cast<float>(hits) / static_cast<float>(shots) : -1;
}
} // namespace

TEST(Weapon, EachClassHasItsRange)
{
    std::map<std::string, float> near, far;
    for (const char* weapon : {"hunter", "ump", "ak47", "sks", "kar98"})
    {
        near[weapon] = CountHits(weapon, 12);
        far[weapon] = CountHits(weapon, 100);
        EXPECT_GT(near[weapon], far[weapon]) << weapon;
    }
    EXPECT_EQ(far["hunter"], -1) << "he knows that it is useless";
    EXPECT_LT(far["ump"], far["ak47"]);
    EXPECT_LT(far["ak47"], far["sks"]);
    EXPECT_LT(far["sks"], far["kar98"]);
    EXPECT_LT(near["ak47"], near["ump"]);
}
