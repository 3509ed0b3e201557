/*
 * Lets a damage zone be switched off from within the damage callback of its own victim, while a
 * second zone goes on hurting another soldier. The first one must be hurt exactly once, and the
 * second no more than once in a frame, so the loss of one zone must not give its neighbour an
 * extra turn.
 */
#include "support/TestLevel.h"
#include "support/TestWorld.h"

#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "places/DamageZone.h"
#include "soldiers/Fighter.h"

#include <map>

TEST(DamageZone, MayEndAsSoonAsItHasHurtSomebody)
{
    const TestLevel level;
    Fighter &first = TestLevel::AddSoldier(0, {0, 0, 0}), &second = TestLevel::AddSoldier(0, {20, 0, 0});
    const auto add = [](const Vector3& place) -> DamageZone& {
        DamageZone& zone = TestWorld::Add<DamageZone>("Zone", place);
        zone.GetTransform().SetLocalScale({8, 8, 8});
        zone.damagePerSecond = 1;
        return zone;
    };
    const Ref<GameObject> trap = add({0, 0, 0}).GetGameObject();
    add({20, 0, 0});
    int hurt = 0;
    std::map<double, int> times; // how often the second one is hurt in each frame
    first.onTakeDamage.AddListener(first, [&](const auto&...) {
        ++hurt;
        trap->SetActive(false);
    });
    // Calls in the same frame share one Time::now, so a second hit raises that entry to 2.
    second.onTakeDamage.AddListener(second, [&](const auto&...) { ++times[Time::now]; });
    TestLevel::Run(0.5f);
    EXPECT_EQ(hurt, 1);
    EXPECT_FALSE(times.empty());
    for (const auto& [time, count] : times)
        EXPECT_EQ(count, 1) << "at " << time;
}
