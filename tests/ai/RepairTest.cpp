/*
 * Checks the repair of a broken gun nest by a squad of one. AddBrokenNest creates the nest, hands
 * its spawner to the base and destroys it; the tests then send a soldier with a repair order whose
 * source and target are that base. Once he has to bring the nest back to life, and once the order
 * has to end because the nest is gone.
 */
#include "ai/squads/OrderManager.h"
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "engine/content/Content.h"
#include "engine/math/Random.h"
#include "engine/scene/Transform.h"
#include "places/SpawnPoint.h"
#include "soldiers/Fighter.h"
#include "support/TestLevel.h"
#include "vehicles/TurretSpawner.h"
#include "vehicles/Vehicle.h"
#include "weapons/WeaponEntry.h"

#include <gtest/gtest.h>

static Vehicle& AddBrokenNest(SpawnPoint& base)
{
    TurretSpawner& spawner = GameObject::Create("Nest").AddComponent<TurretSpawner>();
    spawner.SpawnTurrets();
    // The turrets have to be spawned before one can be activated, and only the active one is
    // returned by GetActiveTurret below.
    spawner.ActivateTurret(0);
    base.turretSpawners = {spawner};
    Vehicle& nest = *spawner.GetActiveTurret();
    TestLevel::Run(0.1f);
    // Damage equal to the full health is enough to destroy it, which the first test asserts before
    // it goes on.
    nest.Damage({}, nest.maxHealth);
    return nest;
}

TEST(Repair, BringsANestBackIntoTheFight)
{
    for (unsigned side = 1; side < 6; ++side) // of the nest, to which he goes
    {
        const TestLevel level;
        // Each turn has its own seed, so the random choices on the way to the nest differ between
        // turns but stay the same from run to run.
        Random::Seed(side);
        SpawnPoint& base = *ActorManager::GetSpawnPointForTeam(0);
        Vehicle& nest = AddBrokenNest(base);
        ASSERT_TRUE(nest.dead);

        Fighter& engineer = TestLevel::AddSoldier(0, {0, 0, -10});
        engineer.EquipNewWeaponEntry(Content::Get<WeaponEntry>("catalogue/wrench"), 4, false);
        new Squad({engineer.controller}, base, OrderManager::Make(OrderType::Repair, base, base, true), {},
                  0);
        TestLevel::Run(15);
        EXPECT_FALSE(nest.dead) << "from " << engineer.Position().x << ", " << engineer.Position().z;
    }
}

TEST(Repair, EndsWhenTheNestIsPutAway)
{
    const TestLevel level;
    SpawnPoint& base = *ActorManager::GetSpawnPointForTeam(0);
    Vehicle& nest = AddBrokenNest(base);
    // Lacking the wrench he can't finish the repair, so the order stays open until the nest is put
    // away.
    Fighter& engineer = TestLevel::AddSoldier(0, {0, 0, -10}); // without his tool
    const Ref<Order> order = OrderManager::Make(OrderType::Repair, base, base, true);
    const Ref<Squad> squad = *new Squad({engineer.controller}, base, order, {}, 0);
    TestLevel::Run(8);
    // Shows that the order outlasts the first 8 seconds, so that its end below can be put down to
    // the nest.
    ASSERT_EQ(squad->order, order);
    nest.GetGameObject().SetActive(false);
    TestLevel::Run(8);
    EXPECT_NE(squad->order, order);
}
