/*
 * Drives cars and armour through test levels and measures speed, place, tilt and health after
 * fixed spans of simulated time. One helper parks a vehicle and another seats a recruit in it;
 * from then on the tests steer through the recruit's drive vector, whose x turns and whose y goes
 * forward or back. The loops build a new level for each round, so nothing that was moved or
 * wrecked reaches the next one.
 */
#include "support/Recruit.h"
#include "support/TestLevel.h"
#include "support/TestWorld.h"

#include "engine/content/Content.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Instantiate.h"
#include "soldiers/Fighter.h"
#include "soldiers/Seat.h"
#include "vehicles/ArcadeCar.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <limits>

namespace
{
constexpr Vector3 start{0, 0.1f, -85};

// T is the component by which the vehicle is fetched and handed back. Tests that need nothing of
// ArcadeCar ask for a plain Vehicle.
template <class T = ArcadeCar>
T& Park(const char* name, const Vector3& position = start)
{
    T& car = Instantiate(Content::Get<T>(std::string("vehicles/") + name), {.position = position});
    TestLevel::Run(2.5f); // until it has settled
    return car;
}

// Puts a recruit three metres to the side of the car and seats him. A failed entry is reported,
// but the test goes on, as EXPECT doesn't return.
Recruit& Board(Vehicle& car)
{
    Recruit& driver = Recruit::Add(0, car.GetTransform().GetPosition() + Vector3(-3, 0, 0));
    EXPECT_TRUE(driver.GetFighter().EnterVehicle(car));
    return driver;
}
} // namespace

TEST(Driving, CarsGainSpeedTurnBrakeAndBack)
{
    struct Case
    {
        const char* name;
        float speed; // metres per second after six seconds
    };
    for (const Case& row : {Case{"jeep", 15}, {"gun-jeep", 14}, {"quad", 16}, {"tank", 9}})
    {
        SCOPED_TRACE(row.name);
        const TestLevel level;
        ArcadeCar& car = Park(row.name);
        Recruit& driver = Board(car);
        driver.drive = {0, 1};
        TestLevel::Run(6);
        // The velocity is local, so z is the speed along the car's own nose, whichever way it
        // points.
        EXPECT_GT(car.LocalVelocity().z, row.speed);
        EXPECT_NEAR(car.GetTransform().GetPosition().x, 0, 1) << "straight on";

        driver.drive = {1, 0.3f};
        TestLevel::Run(1);
        EXPECT_GT(car.GetTransform().GetForward().x, 0.5f) << "to the right";
        EXPECT_GT(car.GetTransform().GetUp().y, 0.95f) << "on its wheels";

        // Six seconds have to be enough for both halves: losing the forward speed, then gaining
        // more than 2 m/s backwards.
        driver.drive = {0, -1};
        TestLevel::Run(6);
        EXPECT_LT(car.LocalVelocity().z, -2) << "first it brakes, then it backs";
        EXPECT_TRUE(car.IsInReverseGear());

        driver.GetFighter().LeaveSeat(false);
        TestLevel::Run(7);
        // The recruit's last order was to back, so this also shows that an order ends with the
        // driver's leaving.
        EXPECT_TRUE(car.IsStill());
        EXPECT_TRUE(car.rigidbody->IsSleeping()) << "parked cars cost nothing";
    }
}

TEST(Driving, AParkedCarStaysOnASlope)
{
    const TestLevel level;
    // The slab is 1 m thick and tilted by 20 degrees, so its top is 0.5 / cos 20, about 0.53 m,
    // above its middle. The jeep starts just over that, at 0.7.
    TestWorld::AddBox({0, 0, -85}, {20, 1, 30}, {-20, 0, 0});
    ArcadeCar& car =
        Instantiate(Content::Get<ArcadeCar>("vehicles/jeep"),
                    {.position = Vector3{0, 0.7f, -85}, .rotation = Quaternion::Euler({-20, 0, 0})});
    TestLevel::Run(3);
    // Taken after three seconds, so that the drop onto the slope doesn't count as sliding.
    const Vector3 place = car.GetTransform().GetPosition();
    TestLevel::Run(10);
    EXPECT_LT(Distance(car.GetTransform().GetPosition(), place), 0.5f);
}

TEST(Driving, AnEmptyCarThatIsJammedComesToRest)
{
    const TestLevel level;
    Instantiate(Content::Get<GameObject>("scenery/tent"), {.position = start});
    // The jeep starts pitched by 90 degrees right beside the tent, so it can't simply settle on
    // its wheels.
    const ArcadeCar& car =
        Instantiate(Content::Get<ArcadeCar>("vehicles/jeep"), {.position = start + Vector3(2.4f, 1.3f, -1),
                                                               .rotation = Quaternion::Euler({-90, 20, 0})});
    TestLevel::Run(15);
    EXPECT_TRUE(car.rigidbody->IsSleeping());
}

/// None of them is low enough to stand on it, or high enough to pass above it.
TEST(Driving, NobodyHangsOnACrate)
{
    struct Case
    {
        const char* name;
        float run; // metres
    };
    for (const Case& row : {Case{"assault-car", 30}, {"flak-tank", 4}})
    {
        SCOPED_TRACE(row.name);
        const TestLevel level;
        Instantiate(Content::Get<GameObject>("scenery/crate"), {});
        // The run-up is added to a gap of 4 m before the crate: the assault car starts at z = -34,
        // the flak tank at -8.
        Vehicle& vehicle = Park<Vehicle>(row.name, {0, 0.1f, -4 - row.run});
        Recruit& driver = Board(vehicle);
        driver.drive = {0, 1};
        // A longer run-up gets more time: 5 + 30 / 8 is 8.75 seconds for the assault car, 5 + 4 /
        // 8 is 5.5 for the tank.
        TestLevel::Run(5 + row.run / 8);
        driver.drive = {0, -1};
        TestLevel::Run(6);
        // A vehicle stuck on the crate would stay near z = 0. The flak tank even has to get back
        // behind its starting place.
        EXPECT_LT(vehicle.GetTransform().GetPosition().z, -8);
    }
}

TEST(Driving, FencesStopNobody)
{
    for (const char* const name : {"jeep", "quad", "tank", "flak-tank"})
        for (const float aside : {0.4f, 2.0f, 3.0f}) // or turn him off his way
        {
            const TestLevel level;
            Instantiate(Content::Get<GameObject>("scenery/fence"), {.position = Vector3{aside, 0, 0}});
            Vehicle& vehicle = Park<Vehicle>(name, {0, 0.1f, -15});
            Board(vehicle).drive = {0, 1};
            TestLevel::Run(6);
            // The fence stands at z = 0 and the start is at -15, so 12 lies well beyond it.
            EXPECT_GT(vehicle.GetTransform().GetPosition().z, 12) << name << ", " << aside << " m aside";
            // 0.95 allows the nose to turn by about 18 degrees off the straight way.
            EXPECT_GT(vehicle.GetTransform().GetForward().z, 0.95f) << name << ", " << aside << " m aside";
            EXPECT_EQ(vehicle.health, vehicle.maxHealth) << name;
        }
}

TEST(Driving, WallsAreSlidAlongButNotClimbed)
{
    for (const char* const name : {"jeep", "tank", "flak-tank"})
    {
        const TestLevel level;
        // The wall crosses the way at an angle of 40 degrees, so there is a direction left to
        // slide in.
        TestWorld::AddBox({0, 2, -50}, {60, 4, 1}, {0, 40, 0});
        Vehicle& vehicle = Park<Vehicle>(name, {0, 0.1f, -75});
        Board(vehicle).drive = {0, 1};
        TestLevel::Run(8);
        // The whole velocity counts and not its z, since sliding along the wall turns part of it
        // sideways.
        EXPECT_GT(Length(vehicle.Velocity()), 8) << name;
    }
    for (const char* const house : {"tenement", "tower", "archway"})
        for (const float yaw : {0, 25})
        {
            const TestLevel level;
            Instantiate(Content::Get<GameObject>(std::string("scenery/") + house),
                        {.rotation = Quaternion::Euler({0, yaw, 0})});
            ArcadeCar& car = Park("quad", {0, 0.1f, -35});
            Board(car).drive = {0, 1};
            TestLevel::Run(8);
            // An up.y of 0.7 is a tilt of about 45 degrees; a quad that climbs the wall or rolls
            // over falls below it.
            EXPECT_GT(car.GetTransform().GetUp().y, 0.7f) << house << " turned by " << yaw;
        }
}

TEST(Driving, WrecksLieStillOnASlope)
{
    for (const char* const name : {"jeep", "carrier", "tank"})
    {
        const TestLevel level;
        // Tilted by 10 degrees, with its top about 5.5 m up in the middle; the vehicles are set
        // down from 5.8 at the same tilt.
        TestWorld::AddBox({0, 5, 0}, {30, 1, 60}, {10, 0, 0});
        Vehicle& vehicle =
            Instantiate(Content::Get<Vehicle>(std::string("vehicles/") + name),
                        {.position = Vector3{0, 5.8f, 0}, .rotation = Quaternion::Euler({10, 0, 0})});
        TestLevel::Run(2);
        const Vector3 place = vehicle.GetTransform().GetPosition();
        vehicle.Die({});
        TestLevel::Run(10);
        EXPECT_LT(Distance(vehicle.GetTransform().GetPosition(), place), 1) << name;
    }
}

TEST(Driving, ACarRunsEnemiesOverAndSuffersFromWalls)
{
    const TestLevel level;
    ArcadeCar& car = Park("jeep");
    const Recruit& victim = Recruit::Add(1, {0, 0, -50});
    TestWorld::AddBox({0, 2, -20}, {20, 4, 1});
    Board(car).drive = {0, 1};
    // The car starts at z = -85, the victim stands at -50 and the wall at -20. By now the car must
    // have passed the one and not yet reached the other, or the health check below would fail.
    TestLevel::Run(4.2f);
    EXPECT_TRUE(victim.GetFighter().dead || victim.GetFighter().fallenOver);
    EXPECT_EQ(car.health, car.maxHealth);
    TestLevel::Run(4);
    EXPECT_LT(car.health, car.maxHealth - 50);
    EXPECT_LT(car.GetTransform().GetPosition().z, -20) << "it didn't get through";
}

TEST(Driving, NobodyFliesOffFasterThanWhatHitsHim)
{
    for (const char* const name : {"jeep", "tank"})
    {
        const TestLevel level;
        ArcadeCar& car = Park(name);
        const Fighter& victim = Recruit::Add(1, {0, 0, -60}).GetFighter();
        Board(car).drive = {0, 1};
        float fastest = 0, flight = 0;
        // 480 single frames are eight seconds. Looking after each of them catches the short peak
        // of the blow, which a look at the end would miss.
        for (int frame = 0; frame < 480; ++frame)
        {
            TestLevel::Run(1 / 60.0f);
            fastest = std::max(fastest, Length(car.Velocity()));
            flight = std::max(flight, Length(victim.Velocity()));
        }
        EXPECT_GT(flight, 3) << name;
        EXPECT_LT(flight, fastest * 1.5f) << name;
    }
}

TEST(Driving, ACarBurnsThenExplodesAndThrowsItsCrewOut)
{
    const TestLevel level;
    ArcadeCar& car = Park("jeep");
    const Recruit& driver = Board(car);
    EXPECT_TRUE(car.m_Jiantou->IsActive()) << "it shows whose it is";
    // Damage as large as the full health sets the car on fire and doesn't kill it at once.
    const auto burn = [&] { car.Damage({}, car.maxHealth); };
    burn();
    EXPECT_TRUE(car.burning);
    // The amount is tiny on purpose: the fire goes out by the number of repairs, not by the health
    // they give back.
    for (int repairs = 0; repairs < 3; ++repairs)
        car.Repair(1);
    EXPECT_FALSE(car.burning) << "the third repair puts the fire out";

    burn();
    TestLevel::Run(car.burnTime + 0.5f);
    EXPECT_TRUE(car.dead);
    EXPECT_FALSE(driver.GetFighter().seat);
    EXPECT_FALSE(car.disableOnDeath.at(0)->IsActive());
    EXPECT_TRUE(car.activateOnDeath.at(0)->IsActive()) << "a wreck is left";
    // The Ref turns empty once the wreck is destroyed. After that the plain reference car must not
    // be used any more.
    const Ref<ArcadeCar> wreck = car;
    TestLevel::Run(25);
    EXPECT_FALSE(wreck) << "not for ever";
}

TEST(Driving, WhereNumbersFailACarEndsAtItsLastPlace)
{
    const TestLevel level;
    ArcadeCar& car = Park("jeep");
    car.GetTransform().SetPosition({std::numeric_limits<float>::quiet_NaN(), 0, 0});
    TestLevel::Run(0.1f);
    EXPECT_TRUE(car.dead);
    // Any comparison with NaN is false, so this also fails if the position was never mended.
    EXPECT_LT(Distance(car.GetTransform().GetPosition(), start), 1);
}
