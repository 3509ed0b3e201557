/*
 * Sets off explosions in small test levels and checks what they do to soldiers, to listeners and
 * to the sea. ActorManager::Explode deals damage at once and says whether it hit somebody;
 * EvaluateLastExplosionDamage then answers for a given point from the explosion before it. The
 * expected numbers follow a straight fade from full strength at the centre to nothing at the edge
 * of the range.
 */
#include "support/Recruit.h"
#include "support/TestLevel.h"
#include "support/TestWorld.h"

#include "battle/ActorManager.h"
#include "engine/render/Particles.h"
#include "engine/scene/World.h"
#include "soldiers/Fighter.h"

#include <gtest/gtest.h>

namespace
{
struct Blast
{
    const char* what;
    float metresAway;
    bool isFriendly = false;
    float wallHeight = 0;
    // Health lost: 4 of 10 metres leave 100 * (1 - 4 / 10) = 60, and a friend's charge does a
    // fifth of that, 12.
    float damage = 0;
    // Stays true behind the high wall: that victim loses no health, yet he counts as hit and his
    // balance drops.
    bool hasHit = true;
};
} // namespace

TEST(Explosion, HurtsWhoeverIsNearAndInSight)
{
    const ExplosionConfiguration charge{
        .damage = 100, .balanceDamage = 100, .damageRange = 10, .balanceRange = 10};
    for (const Blast& row :
         {Blast{"at 4 of 10 metres", 4, false, 0, 60}, Blast{"a friend's", 4, true, 0, 12},
          Blast{"behind a wall", 4, false, 5, 0}, Blast{"behind a low wall", 4, false, 0.6f, 60},
          Blast{"too far away", 11, false, 0, 0, false}})
    {
        const TestLevel level;
        Fighter &victim = Recruit::Add(0, {0, 0, 0}).GetFighter(),
                &bomber = Recruit::Add(row.isFriendly ? 0 : 1, {0, 0, 60}).GetFighter();
        TestLevel::Run(0.1f);
        const Vector3 point = victim.CenterPosition() + Vector3{row.metresAway, 0, 0};
        // The box is centred at half its height, so it stands on the ground, between the victim at
        // x = 0 and the blast at x = 4.
        if (row.wallHeight > 0)
            TestWorld::AddBox({2, row.wallHeight / 2, 0}, {0.2f, row.wallHeight, 8});

        const float health = victim.health;
        EXPECT_EQ(ActorManager::Explode(bomber, point, charge, ArmorRating::HeavyArms, true), row.hasHit)
            << row.what;
        EXPECT_NEAR(health - victim.health, row.damage, 0.1f) << row.what;
        EXPECT_EQ(victim.balance < victim.maxBalance, row.hasHit) << row.what;
    }
}

TEST(Explosion, WhatItWouldDoToThingsCanBeAskedAfterwards)
{
    const TestLevel level;
    const ExplosionConfiguration charge{
        .damage = 100, .balanceDamage = 100, .force = 10, .damageRange = 10, .balanceRange = 5};
    int heard = 0;
    GameObject& fence = GameObject::Create("Fence");
    ActorManager::OnExplosion(fence.GetTransform(), [&](const ActorManager::Explosion&) { ++heard; });
    // Nobody owns this charge and nobody is near, so it hits no one, but listeners hear it all the
    // same.
    EXPECT_FALSE(ActorManager::Explode({}, {0, 1, 0}, charge, ArmorRating::AntiTank, false));
    EXPECT_EQ(heard, 1);

    const DamageInfo open = ActorManager::EvaluateLastExplosionDamage({4, 1, 0}, false);
    EXPECT_NEAR(open.healthDamage, 60, 0.01f);
    // Balance and push fade over balanceRange, not damageRange: at 4 of 5 metres a fifth is left,
    // 20 of 100 and 2 of 10.
    EXPECT_NEAR(open.balanceDamage, 20, 0.01f);
    EXPECT_NEAR(open.impactForce.x, 2, 0.01f);

    // The wall comes after the explosion and still shields, because sight is tested when the
    // question is asked. Passing true lets damage through.
    TestWorld::AddBox({2, 1, 0}, {0.2f, 2, 8});
    EXPECT_EQ(ActorManager::EvaluateLastExplosionDamage({4, 1, 0}, false).healthDamage, 0);
    EXPECT_GT(ActorManager::EvaluateLastExplosionDamage({4, 1, 0}, true).healthDamage, 0);
}

TEST(Explosion, ThrowsUpShallowWater)
{
    const TestLevel level("course"); // with a sea around it
    const auto isSplashing = [](float height) {
        ActorManager::Explode({}, {300, height, 0}, {}, ArmorRating::HeavyArms, false);
        int splashes = 0;
        for (const Ref<Particles>& particles : World::FindAll<Particles>())
            if (particles && particles->GetGameObject().name.starts_with("Splash"))
            {
                ++splashes;
                // Removed at once, or the next call would count this splash as well.
                DestroyNow(particles->GetGameObject());
            }
        return splashes == 1;
    };
    EXPECT_FALSE(isSplashing(2)) << "above it";
    EXPECT_TRUE(isSplashing(-1));
    EXPECT_FALSE(isSplashing(-9)) << "in the deep";
}

TEST(Explosion, BloodBurstsWhereItIsAskedTo)
{
    const TestLevel level;
    Fighter& victim = Recruit::Add(0, {2, 0, 0}).GetFighter();
    TestLevel::Run(0.1f);
    const float health = victim.health;
    ActorManager::CreateBloodExplosion({{0, 1, 0}, Vector3::up, 0, {}, -1});
    EXPECT_LT(victim.health, health);
}
