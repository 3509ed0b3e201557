/*
 * Tries out the whole range of vehicles on land, in water and in the air: how they obey, burn,
 * sink, fall apart and vanish. A helper places a vehicle, lets it settle and seats a recruit,
 * whose drive and flight orders then do the steering. Water is added by a second helper, and has
 * to be there before a vehicle that swims. The later tests follow what death leaves behind, such
 * as a thrown turret, silent tracks and loose pieces.
 */
#include "support/Recruit.h"
#include "support/TestLevel.h"

#include "engine/audio/AudioSource.h"
#include "engine/content/Content.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "level/WaterLevel.h"
#include "soldiers/Fighter.h"
#include "vehicles/Vehicle.h"

#include <gtest/gtest.h>

#include <limits>

namespace
{
constexpr float seaLevel = 4; // metres above the field

// Has to run after the level is made and before a swimming vehicle is placed, or that would drop
// to the field while it settles.
void Flood(float level = seaLevel)
{
    GameObject& sea = GameObject::Create("Sea");
    sea.GetTransform().SetPosition({0, level, 0});
    sea.AddComponent<WaterLevel>();
}

/// With a driver who waits for orders.
Vehicle& Man(const std::string& name, Recruit*& driver, const Vector3& place = {0, 0.1f, -85})
{
    Vehicle& vehicle = Instantiate(Content::Get<Vehicle>("vehicles/" + name), {.position = place});
    TestLevel::Run(2.5f); // until it has settled
    // Added only after the wait, so that the settling vehicle can't hit him. The pointer is handed
    // back through the parameter, and the level owns the recruit's world, so it is of use only
    // while the level lives.
    driver = &Recruit::Add(0, place + Vector3(-6, 0, 0));
    EXPECT_TRUE(driver->GetFighter().EnterVehicle(vehicle));
    return vehicle;
}
} // namespace

TEST(Fleet, EveryKindObeysItsDriver)
{
    struct Case
    {
        const char* name;
        Vector2 drive;
        Vector4 flight;
        // Only y and z are compared. A y of -1 just means that it isn't falling, while the
        // helicopters have to climb at 12 and 9.
        Vector3 least; // metres per second after eight seconds
        bool swims = false;
    };
    for (const Case& row : {Case{"assault-car", {0, 1}, {}, {0, -1, 14}},
                            {"flak-tank", {0, 1}, {}, {0, -1, 9}},
                            {"carrier", {0, 1}, {}, {0, -1, 12}},
                            {"rocket-carrier", {0, 1}, {}, {0, -1, 12}},
                            {"mech", {0, 1}, {}, {0, -1, 1.5f}},
                            {"attack-helicopter", {}, {0, 1, 0, 0}, {0, 12, 0}},
                            {"transport-helicopter", {}, {0, 1, 0, 0}, {0, 9, 0}},
                            {"attack-plane", {}, {0, 1, 0, 0}, {0, -1, 40}},
                            {"bomber", {}, {0, 1, 0, 0}, {0, -1, 35}},
                            {"carrier", {0, 1}, {}, {0, -1, 5}, true},
                            {"rubber-boat", {0, 1}, {}, {0, -1, 15}, true},
                            {"attack-boat", {0, 1}, {}, {0, -1, 12}, true}})
    {
        SCOPED_TRACE(row.name);
        const TestLevel level;
        if (row.swims)
            Flood();
        Recruit* driver = nullptr;
        // Swimmers start at 4 - 0.8 = 3.2 m, already partly under the surface, so they don't
        // plunge in.
        Vehicle& vehicle = Man(row.name, driver, {0, row.swims ? seaLevel - 0.8f : 0.1f, -85});
        driver->drive = row.drive;
        driver->flight = row.flight;
        TestLevel::Run(8);
        EXPECT_GT(vehicle.Velocity().y, row.least.y);
        EXPECT_GT(vehicle.Velocity().z, row.least.z);
        EXPECT_GT(vehicle.GetTransform().GetUp().y, 0.95f);
        EXPECT_EQ(vehicle.health, vehicle.maxHealth);
    }
}

TEST(Fleet, AHelicopterThatIsShotDownFallsBurning)
{
    const TestLevel level;
    Recruit* pilot = nullptr;
    Vehicle& helicopter = Man("attack-helicopter", pilot);
    pilot->flight = {0, 1, 0, 0};
    TestLevel::Run(6);
    // The height at the moment of the hit; at the end the wreck has to lie below half of it.
    const float height = helicopter.GetTransform().GetPosition().y;
    helicopter.Damage({}, helicopter.maxHealth);
    // Looked at twice: after three seconds it burns but lives, and after eleven it is dead.
    TestLevel::Run(3);
    EXPECT_TRUE(helicopter.burning);
    EXPECT_FALSE(helicopter.dead) << "there is time to jump";
    EXPECT_GT(Length(helicopter.AngularVelocity()), 0.3f) << "it tumbles";
    TestLevel::Run(8);
    EXPECT_TRUE(helicopter.dead);
    EXPECT_LT(helicopter.GetTransform().GetPosition().y, height / 2);
}

TEST(Fleet, APlaneFliesOnWhenItsFireIsOut)
{
    const TestLevel level;
    Recruit* pilot = nullptr;
    Vehicle& plane = Man("attack-plane", pilot);
    const auto fire = [&] { plane.Damage({}, plane.maxHealth); };
    // Kept from before the fire, because burning sets the drag to 0 and the repairs have to bring
    // back this very value.
    const float drag = plane.rigidbody->drag;
    fire();
    EXPECT_EQ(plane.rigidbody->drag, 0);
    // Three repairs put the fire out, as with cars.
    for (int repairs = 0; repairs < 3; ++repairs)
        plane.Repair(plane.maxHealth);
    EXPECT_FALSE(plane.burning);
    EXPECT_EQ(plane.rigidbody->drag, drag);
    pilot->flight = {0, 1, 0, 0};
    TestLevel::Run(8);
    // Flying off is the real proof: a plane whose fire left something switched off wouldn't get to
    // 40 m/s.
    EXPECT_GT(plane.Velocity().z, 40);
}

TEST(Fleet, ABoatSinks)
{
    constexpr float deep = 12; // where it has room to turn over
    const TestLevel level;
    Flood(deep);
    Recruit* driver = nullptr;
    Vehicle& boat = Man("attack-boat", driver, {0, deep, -85});
    // Makes sure that it floated first; without that, the sinking below would prove nothing.
    EXPECT_NEAR(boat.GetTransform().GetPosition().y, deep, 0.5f);
    boat.Die({});
    TestLevel::Run(15);
    EXPECT_LT(boat.GetTransform().GetPosition().y, deep - 1);
    EXPECT_FALSE(driver->GetFighter().IsSeated());
}

TEST(Fleet, ABoatAshoreCanOnlyBePushedBack)
{
    const TestLevel level;
    Recruit* driver = nullptr;
    const Vehicle& boat = Man("rubber-boat", driver);
    // Taken after it has settled, so that the drop onto the field doesn't count.
    const float start = boat.GetTransform().GetPosition().z;
    driver->drive = {0, 1};
    TestLevel::Run(3);
    EXPECT_NEAR(boat.GetTransform().GetPosition().z, start, 0.3f);
    driver->drive = {0, -1};
    TestLevel::Run(4);
    // Backwards it creeps about 5 m in four seconds; anything from 3 to 7 will do.
    EXPECT_NEAR(boat.GetTransform().GetPosition().z, start - 5, 2);
}

TEST(Fleet, ATankLosesItsTurretAMomentAfterItsDeath)
{
    const TestLevel level;
    Recruit* driver = nullptr;
    Vehicle& tank = Man("flak-tank", driver);
    tank.Die({});
    // The turret is the second of the objects that appear at death, so the order of that list in
    // the content matters here.
    const Transform& turret = tank.activateOnDeath.at(1)->GetTransform();
    TestLevel::Run(0.25f);
    EXPECT_NEAR(turret.GetPosition().y, 1.3f, 0.4f) << "it still holds";
    TestLevel::Run(1);
    EXPECT_GT(turret.GetPosition().y, 8);
    // The hull has to stay down while the turret flies, so the blast didn't simply lift the whole
    // tank.
    EXPECT_LT(tank.GetTransform().GetPosition().y, 4);
}

TEST(Fleet, TracksAreSilentOnceNobodyDrivesThem)
{
    for (const bool isBlownUp : {false, true})
    {
        const TestLevel level;
        Recruit* driver = nullptr;
        Vehicle& tank = Man("tank", driver, {0, 0.1f, -80});
        driver->drive = {0, 1};
        TestLevel::Run(2);
        const AudioSource& tracks = *tank.engine.throttleAudioSource;
        // The tracks must be heard first, or the silence at the end would mean nothing.
        EXPECT_GT(tracks.volume, 0.5f);
        isBlownUp ? tank.Die({}) : driver->GetFighter().LeaveSeat(false);
        TestLevel::Run(2);
        EXPECT_EQ(tracks.volume, 0) << (isBlownUp ? "a wreck" : "left by its driver");
    }
}

TEST(Fleet, DecoysNeedTimeUntilThereAreNewOnes)
{
    const TestLevel level;
    Recruit* pilot = nullptr;
    Vehicle& helicopter = Man("attack-helicopter", pilot);
    // There has to be a lock for the decoys to break.
    helicopter.MarkAsBeingLocked();
    // Stays true to the end, as if he held the key, so the next decoys go off as soon as they are
    // ready.
    pilot->throwsDecoys = true;
    TestLevel::Run(0.1f);
    EXPECT_TRUE(helicopter.CountermeasuresAreActive());
    EXPECT_FALSE(helicopter.IsBeingLocked());
    TestLevel::Run(helicopter.countermeasuresActiveTime + 1);
    EXPECT_FALSE(helicopter.CountermeasuresAreActive()) << "he has to wait";
    // The three waits add up to 0.1 + (active + 1) + (cooldown - active - 0.5), which is cooldown
    // + 0.6: just after the second throw.
    TestLevel::Run(helicopter.countermeasuresCooldown - helicopter.countermeasuresActiveTime - 0.5f);
    EXPECT_TRUE(helicopter.CountermeasuresAreActive());
}

TEST(Fleet, LoosePiecesComeBackFromWhereNumbersFail)
{
    const TestLevel level;
    Recruit* driver = nullptr;
    Vehicle& car = Man("assault-car", driver);
    car.Die({});
    const Ref<GameObject> wheel = car.activateOnDeath.back();
    TestLevel::Run(0.1f);
    wheel->GetTransform().SetPosition({0, std::numeric_limits<float>::quiet_NaN(), 0});
    TestLevel::Run(0.1f);
    // A piece that is lost is put back near a fixed point 10 m up. With NaN left in the position
    // the comparison would be false and the test would fail.
    EXPECT_LT(Distance(wheel->GetTransform().GetPosition(), {0, 10, 0}), 1);
}

TEST(Fleet, AWreckGoesEvenIfAPieceOfItWentBefore)
{
    const TestLevel level;
    Vehicle& car = Instantiate(Content::Get<Vehicle>("vehicles/assault-car"));
    // The list in the car still has its entry for the piece, which now refers to nothing. Dying
    // and clearing up have to get past it.
    DestroyNow(*car.activateOnDeath.back());
    car.Die({});
    // Turns empty when the wreck is removed, which makes the check possible without touching a
    // dead object.
    const Ref<Vehicle> wreck = car;
    TestLevel::Run(25);
    EXPECT_FALSE(wreck);
}

TEST(Fleet, ACarrierOpensItsRampOnLandAndItsVaneInWater)
{
    // The angle by which a part is turned from its rest position, in degrees. The path leads from
    // the carrier down to the part.
    const auto lean = [](const Vehicle& carrier, const char* part) {
        return carrier.GetTransform().FindChild(part)->GetLocalRotation().GetAngle();
    };
    for (const bool swims : {false, true})
    {
        const TestLevel level;
        if (swims)
            Flood();
        Recruit* driver = nullptr;
        Vehicle& carrier = Man("carrier", driver, {0, swims ? seaLevel - 0.8f : 0.1f, -85});
        // Standing still, exactly one of the two is out: the ramp on land, beyond 90 degrees, or
        // the vane in water, beyond 50.
        EXPECT_EQ(lean(carrier, "Body/Ramp") > 90, !swims);
        EXPECT_EQ(lean(carrier, "Body/Vane") > 50, swims);
        driver->drive = {0, 1};
        TestLevel::Run(3);
        // Holds for both rounds: on land the ramp has to close within three seconds of driving
        // off, in water it has to stay shut.
        EXPECT_LT(lean(carrier, "Body/Ramp"), 1) << "it drives";
    }
}
