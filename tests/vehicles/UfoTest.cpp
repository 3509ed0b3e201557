/*
 * Plays the saucer's whole visit in one level: the stranded one is triggered, another arrives, its
 * beam acts on a soldier, and it is shot down and disappears. The steps build on each other, so
 * their order and the running times matter.
 */
#include "support/TestLevel.h"

#include "engine/content/Content.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "game/GameManager.h"
#include "game/StrandedUfo.h"
#include "soldiers/Fighter.h"
#include "vehicles/Ufo.h"
#include "weapons/Weapon.h"
#include "weapons/projectiles/Projectile.h"
#include "weapons/projectiles/ProjectilePoolManager.h"

#include <gtest/gtest.h>

TEST(Ufo, ComesWhenTheStrandedOneIsKickedAndDiesOfOneHit)
{
    const TestLevel level;
    auto& stranded =
        Instantiate(Content::Get<GameObject>("scenery/stranded-saucer"), {.position = Vector3{60, 0, 0}})
            .GetComponent<StrandedUfo>();
    const Fighter& soldier = TestLevel::AddSoldier(0, {0, 0, 0});
    stranded.Trigger();
    EXPECT_TRUE(GameManager::triggeredUfo);
    // It must come between 14 and 16 seconds after the trigger.
    TestLevel::Run(14);
    EXPECT_FALSE(World::Find<Ufo>());
    TestLevel::Run(2);
    const Ref<Ufo> ufo = World::Find<Ufo>();
    ASSERT_TRUE(ufo);
    // A second kick while it is there must not bring another, which the count below confirms.
    stranded.Trigger();
    bool hasFallen = false;
    for (int i = 0; i < 200 && !hasFallen; ++i)
    {
        TestLevel::Run(0.1f);
        hasFallen = soldier.fallenOver || soldier.dead;
    }
    EXPECT_TRUE(hasFallen) << "its beam lifts whoever is below";
    EXPECT_EQ(World::FindAll<Ufo>().size(), 1u);
    const GameObject& shell = *Content::Get<Weapon>("weapons/pixel").configuration.projectilePrefab;
    for (int i = 0; i < 20 && !ufo->dead; ++i)
    {
        // The shell starts 12 m below the saucer and flies straight up, so the soldier's aim plays
        // no part.
        ProjectilePoolManager::InstantiateProjectile(shell,
                                                     ufo->GetTransform().GetPosition() - Vector3{0, 12, 0},
                                                     Quaternion::LookRotation(Vector3::up))
            .StartTravelling();
        TestLevel::Run(0.5f);
    }
    EXPECT_TRUE(ufo->dead);
    TestLevel::Run(7);
    // The reference turns false once the wreck has been removed.
    EXPECT_FALSE(ufo);
    // This flag is static and outlives the level, so later tests would find it still set.
    GameManager::triggeredUfo = false;
}
