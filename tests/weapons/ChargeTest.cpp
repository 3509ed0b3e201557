/*
 * Throws two remote charges, one at a car and one aside, and counts the explosions before and
 * after the order to detonate. The same firing call does both jobs: it throws while the weapon is
 * not aimed and detonates while it is. The second row destroys the car first, to see what becomes
 * of the charge that stuck to it.
 */
#include "support/Recruit.h"
#include "support/TestLevel.h"
#include "support/TestWorld.h"

#include "battle/ActorManager.h"
#include "engine/content/Content.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Instantiate.h"
#include "soldiers/Fighter.h"
#include "vehicles/Vehicle.h"
#include "weapons/Destructible.h"
#include "weapons/RemoteDetonatorWeapon.h"

#include <gtest/gtest.h>

TEST(Charge, StaysWhereItLandsAndExplodesWhenTold)
{
    struct Case
    {
        const char* what;
        bool isCarGone;
    };
    for (const Case& row : {Case{"on a car", false}, Case{"the car has been destroyed meanwhile", true}})
    {
        const TestLevel level;
        int explosions = 0;
        Ref<Vehicle> car =
            Instantiate(Content::Get<Vehicle>("tests/car"),
                        {.position = Vector3{0, 0.3f, 0}, .rotation = Quaternion::Euler({0, 90, 0})});
        // Kinematic, the car is not pushed about by what hits it, and 5000 health leaves room to
        // measure a loss of more than 1000.
        car->GetComponent<Rigidbody>().isKinematic = true;
        car->maxHealth = car->health = 5000;
        const Recruit& sapper = Recruit::Add(0, {0, 0, -4}, 0, "c4");
        auto& charges = static_cast<RemoteDetonatorWeapon&>(*sapper.GetFighter().activeWeapon);
        ActorManager::OnExplosion(charges, [&](const ActorManager::Explosion&) { ++explosions; });
        TestLevel::Run(2);

        const auto use = [&](const Vector3& direction) {
            charges.Fire(Normalize(direction), false);
            charges.StopFire();
            // Loading at once gives the next use a charge; the time that follows lets the thrown
            // one land.
            charges.InstantlyReload();
            TestLevel::Run(1.5f);
        };
        use({0, 0, 1});
        use({-1, 0, 0});
        EXPECT_EQ(explosions, 0);
        EXPECT_EQ(car->health, car->maxHealth);
        if (row.isCarGone)
            DestroyNow(car->GetGameObject());

        charges.SetAiming(true);
        use({0, 0, 1});
        // The charge on the car goes with it, so one explosion remains, that of the charge thrown
        // aside.
        EXPECT_EQ(explosions, row.isCarGone ? 1 : 2) << row.what;
        if (!row.isCarGone)
        {
            EXPECT_LT(car->health, car->maxHealth - 1000) << "both the blast and the charge itself harm it";
        }
    }
}
