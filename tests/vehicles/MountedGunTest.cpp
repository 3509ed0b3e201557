/*
 * Pins down how mounted guns are manned, aimed, limited and fired. Most tests put a vehicle into a
 * new level, seat a soldier and let the game run in short steps until the effect shows or time is
 * up. Bots choose their targets themselves, while a Recruit looks where the test sets his view.
 * Other tests ask the guns' calculations directly and compare the answers with numbers that can be
 * worked out by hand.
 */
#include "engine/content/Template.h"
#include "support/Recruit.h"
#include "support/TestLevel.h"

#include "battle/ActorManager.h"
#include "engine/content/Content.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Instantiate.h"
#include "soldiers/Fighter.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"
#include "vehicles/guns/Mortar.h"
#include "vehicles/guns/MountedStabilizedTurret.h"

#include <gtest/gtest.h>

#include <algorithm>

TEST(MountedGun, ABotAimsItAtEnemiesUntilTheVehicleBurns)
{
    const TestLevel level;
    Vehicle& jeep =
        Instantiate(Content::Get<Vehicle>("vehicles/gun-jeep"), {.position = Vector3{0, 0.1f, -30}});
    TestLevel::Run(1);
    Seat& place = *jeep.seats.at(1);
    MountedWeapon& gun = *place.weapons.at(0);
    Fighter& gunner = TestLevel::AddSoldier(0, {3, 0, -30});
    ASSERT_TRUE(gunner.EnterSeat(place));
    EXPECT_EQ(gunner.activeWeapon, Ref<Weapon>(gun));

    // Seen from the jeep he is 30 m to the left and 5 m ahead, a direction whose x is about -0.99.
    // The -0.8 asked for below thus needs a gun that has really swung round to him.
    Fighter& enemy = TestLevel::AddSoldier(1, {-30, 0, -25});
    enemy.Freeze();
    float aim = 0; // as far to the left as it has turned
    // Up to 20 seconds. The smallest x is kept on the way, since the gun may turn elsewhere once
    // he is dead.
    for (int tenths = 0; tenths < 200 && !enemy.dead; ++tenths)
    {
        TestLevel::Run(0.1f);
        aim = std::min(aim, gun.CurrentMuzzle().GetForward().x);
    }
    EXPECT_TRUE(enemy.dead);
    EXPECT_LT(aim, -0.8f);

    // Asked before the damage, so that the refusal to fire afterwards can't be put down to an
    // empty gun.
    EXPECT_TRUE(gun.HasLoadedAmmo());
    jeep.Damage({}, jeep.maxHealth);
    EXPECT_FALSE(gun.CanFire());
    gunner.LeaveSeat(false);
    EXPECT_TRUE(gun.GetGameObject().IsActive()) << "it stays with the jeep";
    EXPECT_NE(gunner.activeWeapon, Ref<Weapon>(gun));
}

TEST(MountedGun, BotsHitFromEverySeat)
{
    struct Case
    {
        const char* vehicle;
        int seat;
        float distance = 40; // metres
    };
    for (const Case& row : {Case{"carrier", 1},
                            {"rocket-carrier", 1},
                            {"rocket-carrier", 2, 90}, // over whatever lies between
                            {"mech", 0},
                            {"tank", 2},
                            {"flak-tank", 1},
                            {"assault-car", 1}})
    {
        SCOPED_TRACE(std::string(row.vehicle) + ", seat " + std::to_string(row.seat));
        const TestLevel level;
        Vehicle& vehicle = Instantiate(Content::Get<Vehicle>(std::string("vehicles/") + row.vehicle),
                                       {.position = Vector3{45, 0.1f, -30}});
        TestLevel::Run(1);
        ASSERT_TRUE(TestLevel::AddSoldier(0, {50, 0, -30}).EnterSeat(vehicle.seats.at(row.seat)));
        // The offset is about as long as the row's distance: 40 m gives 16 m to the left and 36 m
        // ahead, 90 m gives 36 and 81.
        Fighter& enemy = TestLevel::AddSoldier(1, {45 - 0.4f * row.distance, 0, -30 + 0.9f * row.distance});
        enemy.Freeze();
        enemy.balance = 1e5f; // he couldn't get up again, and nobody fires at those who lie there
        // The bot has up to 45 seconds to notice, aim and hit; the loop ends early once the enemy
        // is dead.
        for (int seconds = 0; seconds < 45 && !enemy.dead; ++seconds)
            TestLevel::Run(1);
        EXPECT_TRUE(enemy.dead);
    }
}

TEST(MountedGun, ReachesWhatLiesWithinItsLimits)
{
    const TestLevel level;
    Vehicle& jeep =
        Instantiate(Content::Get<Vehicle>("vehicles/gun-jeep"), {.position = Vector3{0, 0.1f, 0}});
    auto& gun = static_cast<MountedStabilizedTurret&>(*jeep.seats.at(1)->weapons.at(0));
    const Vector3 behind{0, 2, -50};
    // The same point is asked for before and after the limit is set, which shows that the limit
    // alone rules it out.
    EXPECT_TRUE(gun.CanAimAt(behind));
    gun.clampX = {true, -60, 60};
    EXPECT_FALSE(gun.CanAimAt(behind));
    // This point lies about 22 degrees to the side, well within the 60 allowed.
    EXPECT_TRUE(gun.CanAimAt({20, 2, 50}));
}

TEST(MountedGun, StandsInANestThatCanBeRepaired)
{
    for (const char* const which :
         {"vehicles/machinegun-nest", "vehicles/antitank-nest", "vehicles/antiair-nest"})
    {
        const TestLevel level;
        Vehicle& nest = Instantiate(Content::Get<Vehicle>(which), {.position = Vector3{0, 0, -30}});
        Fighter& gunner = TestLevel::AddSoldier(0, {0, 0, -33});
        Vehicle& jeep =
            Instantiate(Content::Get<Vehicle>("vehicles/jeep"), {.position = Vector3{15, 0.1f, 10}});
        // A kinematic body isn't moved by forces, so the jeep stays a standing target though a
        // soldier sits in it.
        jeep.GetComponent<Rigidbody>().isKinematic = true; // it has broken down
        Fighter& enemy = TestLevel::AddSoldier(1, {18, 0, 10});
        TestLevel::Run(1);
        ASSERT_TRUE(gunner.EnterVehicle(nest) && enemy.EnterVehicle(jeep)) << which;
        // Either death will do, as fire at the jeep may destroy it before it kills the man inside.
        for (int seconds = 0; seconds < 60 && !enemy.dead && !jeep.dead; ++seconds)
            TestLevel::Run(1);
        EXPECT_TRUE(enemy.dead || jeep.dead) << which;

        // A wrecked nest must put its gunner out and refuse him afterwards; the repair then has to
        // bring its seat back.
        nest.Damage({}, nest.maxHealth);
        TestLevel::Run(1);
        EXPECT_FALSE(gunner.seat) << which;
        EXPECT_FALSE(gunner.EnterVehicle(nest)) << which;
        nest.Repair(nest.maxHealth);
        TestLevel::Run(1);
        EXPECT_TRUE(nest.seats.at(0)->GetGameObject().IsActive()) << which;
        // Exactly one entry: none would mean that the repair forgot to register the nest, two that
        // it did so twice.
        EXPECT_EQ(std::ranges::count(ActorManager::instance->vehicles, Ref<Vehicle>(nest)), 1)
            << "explosions find it again";
    }
}

TEST(MountedGun, ItsGunnerWatchesWhatItReaches)
{
    const TestLevel level;
    Vehicle& nest = Instantiate(Content::Get<Vehicle>("vehicles/machinegun-nest"), {});
    Fighter& gunner = TestLevel::AddSoldier(0, {0, 0, -3});
    ASSERT_TRUE(gunner.EnterSeat(nest.seats.at(0)));
    // Gives him time to turn to the front before the sampling starts. From then on he is asked
    // every half second for 30 seconds, and the first look behind the nest ends the test.
    TestLevel::Run(3);
    for (int i = 0; i < 60; ++i)
    {
        TestLevel::Run(0.5f);
        ASSERT_GT(gunner.controller->FacingDirection().z, 0);
    }
}

TEST(MountedGun, KeepsItsAimWhileTheVehicleTurnsBelowIt)
{
    const TestLevel level;
    Vehicle& jeep =
        Instantiate(Content::Get<Vehicle>("vehicles/gun-jeep"), {.position = Vector3{0, 0.1f, 0}});
    TestLevel::Run(2.5f);
    Recruit& gunner = Recruit::Add(0, {3, 0, 0});
    ASSERT_TRUE(gunner.GetFighter().EnterSeat(jeep.seats.at(1)));
    TestLevel::Run(0.5f);
    auto& gun = static_cast<MountedStabilizedTurret&>(*jeep.seats.at(1)->weapons.at(0));
    gunner.view = {1, 0, 0};
    TestLevel::Run(2);
    EXPECT_GT(gun.CurrentMuzzle().GetForward().x, 0.98f);
    // The jeep is turned at one stroke and only a single frame runs after it, so the gun must make
    // up for the turn at once. Were it carried along, its forward x would drop to about 0.34; the
    // 0.98 allows some 11 degrees.
    jeep.GetTransform().SetRotation(Quaternion::Euler({0, 70, 0}));
    TestLevel::Run(1 / 60.0f);
    EXPECT_GT(gun.CurrentMuzzle().GetForward().x, 0.98f);
}

TEST(MountedGun, TiltsLessWhereItsOwnVehicleIsInTheWay)
{
    TestLevel::StartGame();
    GameObject& object = GameObject::Create("Gun");
    // Inactive before the gun is added, as there is neither a vehicle nor a seat around it here;
    // only its limits are asked for.
    object.SetActive(false);
    MountedStabilizedTurret& gun = object.AddComponent<MountedStabilizedTurret>();
    gun.clampY = {true, -80, 30};
    using Notch = MountedStabilizedTurret::NotchType;
    // In order: the limit affected, the bearing, the half width with full effect, the width over
    // which it fades, and the degrees taken away. At 175 the first notch is 5 degrees off and
    // takes all 20, leaving 30 - 20 = 10. At -167.5 it is 12.5 degrees off across the wrap,
    // halfway through its fade, and takes 10. At -165 it has ended.
    gun.clampNotch = {{Notch::AffectMax, 180, 10, 5, 20}, {Notch::AffectMin, 0, 0, 20, 40}};
    struct Case
    {
        float bearing, lowest, highest;
    };
    // The second notch has no width of its own and only fades: at 0 it raises -80 by 40 to -40, at
    // 10 by half of that to -60.
    for (const Case& row :
         {Case{175, -80, 10}, {-167.5f, -80, 20}, {-165, -80, 30}, {10, -60, 30}, {0, -40, 30}})
    {
        EXPECT_FLOAT_EQ(gun.GetNotchedClampYValues(row.bearing).x, row.lowest) << row.bearing;
        EXPECT_FLOAT_EQ(gun.GetNotchedClampYValues(row.bearing).y, row.highest) << row.bearing;
    }
}

TEST(MountedGun, AMortarsShellComesDownOnItsTarget)
{
    // The three belong together under a gravity of 9.81: climb is the root of 2 * 90 / 9.81, and
    // speed is 9.81 times climb. Changing one requires the others to follow.
    constexpr float height = 90, climb = 4.283f, speed = 42.02f; // to its top, in seconds
    for (const Vector3& target :
         {Vector3{100, 0, 0}, Vector3{0, -30, 250}, Vector3{60, 60, 60}, Vector3{50, 120, 0}})
    {
        const Vector3 velocity =
            Mortar::CalculateProjectileVelocity({}, target, height, climb, speed, {0, -9.81f, 0});
        // The flight time comes from the level motion, along z where the target has no x to divide
        // by.
        const float time = target.x != 0 ? target.x / velocity.x : target.z / velocity.z;
        // A target above the top can't be reached, so for the one at 120 the shell is expected at
        // 90. For the one at -30 it climbs 4.28 s and falls 120 m in about 4.95 s.
        EXPECT_NEAR(velocity.y * time - 9.81f / 2 * time * time, std::min(target.y, height), 0.5f);
    }
}

TEST(MountedGun, MayBeABodyThatJointsTurnAndLift)
{
    const TestLevel level;
    Vehicle& vehicle = Instantiate(ReadTemplate(R"({ "use": "tests/jointed-gun" })", "gun"),
                                   {.position = Vector3{0, 0.05f, -60}})
                           .GetComponent<Vehicle>();
    Recruit& gunner = Recruit::Add(0, {5, 0, -60});
    ASSERT_TRUE(gunner.GetFighter().EnterSeat(vehicle.seats.at(0)));
    // 45 degrees to the right, 45 to the left, then about 17 degrees up.
    for (const Vector3& aim : {Vector3{1, 0, 1}, Vector3{-1, 0, 1}, Vector3{0, 0.3f, 1}})
    {
        gunner.view = Normalize(aim);
        // Joints need time to swing a body round, here a quarter turn between the first two aims.
        TestLevel::Run(4);
        EXPECT_GT(Dot(vehicle.seats.at(0)->weapons.at(0)->CurrentMuzzle().GetForward(), gunner.view), 0.98f);
        // Turning the gun pushes back on what carries it; the vehicle may lean by no more than
        // about 8 degrees.
        EXPECT_GT(vehicle.GetTransform().GetUp().y, 0.99f);
    }
}
