/*
 * Checks where people end up when they leave a vehicle, and that they can get into one from all
 * around. Vehicles are mostly held still, so that a wrong place is the fault of the exit and not
 * of a moving car. Walls, a quay and random gaps in a city narrow the choice of places, and a
 * capsule probe decides whether a man fits there. The last test goes through the keyboard instead
 * of calling the seat directly.
 */
#include "support/Hands.h"
#include "support/PlayedLevel.h"
#include "support/TestWorld.h"

#include "battle/ActorManager.h"
#include "core/Layers.h"
#include "engine/content/Content.h"
#include "engine/math/Maths.h"
#include "engine/math/Random.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Instantiate.h"
#include "level/WaterLevel.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

#include <gtest/gtest.h>

#include <cmath>

namespace
{
// The axis of the capsule starts 0.75 m above the feet. Less the radius of 0.3 that leaves 0.45 m,
// so the ground he stands on never counts as an obstacle.
bool HasRoom(const Vector3& feet)
{
    return !Physics::Check(Probe::Capsule(feet + Vector3{0, 0.75f, 0}, feet + Vector3{0, 1.35f, 0}, 0.3f),
                           Layers::solid);
}

Vehicle& PlaceStill(const std::string& name, const Vector3& position, const Quaternion& rotation = {})
{
    Vehicle& vehicle =
        Instantiate(Content::Get<Vehicle>("vehicles/" + name), {.position = position, .rotation = rotation});
    // Kinematic bodies aren't moved by gravity or blows, so the vehicle stays exactly where the
    // test has put it.
    if (const Ref<Rigidbody> body = vehicle.FindComponent<Rigidbody>())
        body->isKinematic = true;
    return vehicle;
}

/// A place of a level where it fits in between what stands there, if only just.
bool Squeeze(Vehicle& vehicle)
{
    // Left out of the probes below; otherwise the vehicle could collide with itself where it
    // stands from the last round.
    const std::vector<Ref<Collider>> own = vehicle.GetGameObject().FindAllInChildren<Collider>();
    const Vector3 above{Random::Range(-80, 80), 200, Random::Range(-80, 80)};
    const auto ground = Physics::Raycast({above, -Vector3::up}, 300, Layers::walkable);
    // Slopes of more than about 26 degrees are turned down, as the vehicle is set upright and
    // wouldn't lie on them.
    if (!ground || ground->normal.y < 0.9f)
        return false;
    const Quaternion turn = Quaternion::Euler({0, Random::Range(0, 360), 0});
    // The box reaches from 0.8 to 2.2 m above the ground, so kerbs and small bumps don't rule a
    // place out.
    const Vector3 middle = ground->point + Vector3{0, 1.5f, 0},
                  half{vehicle.avoidanceSize.x / 2, 0.7f, vehicle.avoidanceSize.y / 2};
    // Each corner looks 2.5 m down from 1.5 m up, so the ground there may be at most 1 m lower
    // than in the middle.
    for (const float x : {-half.x, half.x})
        for (const float z : {-half.z, half.z}) // no part of it hangs over a roof's edge
            if (!Physics::Raycast({middle + turn * Vector3{x, 0, z}, -Vector3::up}, 2.5f, Layers::walkable))
                return false;
    // The box itself must be free, but grown by 0.9 m to the sides it must touch scenery. Open
    // ground fails the second check, as it would prove nothing about exits.
    if (Physics::Check(Probe::Box(middle, half, turn), Layers::solid, own) ||
        !Physics::Check(Probe::Box(middle, half + Vector3{0.9f, 0, 0.9f}, turn), Layer::Scenery, own))
        return false;
    // Only a place that passed is taken; after a false the vehicle is still where it was.
    vehicle.GetTransform().SetPositionAndRotation(ground->point + Vector3{0, 0.3f, 0}, turn);
    return true;
}
} // namespace

TEST(Exit, LeadsToTheNearSideOfWalls)
{
    struct Case
    {
        const char* what;
        std::vector<std::pair<Vector3, Vector3>> walls; // middle and size
    };
    // The walls at his side have their near face at x = -1.35, thick or thin: -1.5 + 0.15 and -2.6
    // + 1.25. The garage is closed at z = 2.5, so the way out is at the back.
    for (const Case& row :
         {Case{"a thin wall at his side", {{{-1.5f, 2, 0}, {0.3f, 4, 12}}}},
          Case{"a thick one", {{{-2.6f, 2, 0}, {2.5f, 4, 12}}}},
          Case{"one that he could step over", {{{-1.5f, 0.4f, 0}, {0.3f, 0.8f, 12}}}},
          Case{"a garage",
               {{{-1.5f, 2, 0}, {0.3f, 4, 6}}, {{1.5f, 2, 0}, {0.3f, 4, 6}}, {{0, 2, 2.5f}, {3, 4, 0.3f}}}}})
        for (const int seat : {0, 2})
        {
            const PlayedLevel level("flat", {0, 0, -30});
            Actor& soldier = *Ref<Actor>(level.soldier);
            const Vehicle& jeep = PlaceStill("jeep", {0, 0.1f, 0});
            for (const auto& [middle, size] : row.walls)
                TestWorld::AddBox(middle, size);
            ASSERT_TRUE(soldier.EnterSeat(jeep.seats[seat]));
            TestLevel::Run(0.1f);
            soldier.LeaveSeat(false);
            TestLevel::Run(0.5f);
            const Vector3 feet = soldier.GetTransform().GetPosition();
            EXPECT_TRUE(HasRoom(feet)) << row.what;
            // Whoever was put behind a wall stands at less than -1.65.
            EXPECT_GT(feet.x, -1.4f) << row.what;
            // Rules out standing on top of the low wall, which is 0.8 m high.
            EXPECT_NEAR(feet.y, 0, 0.1f) << row.what;
            EXPECT_LT(Distance(feet, {}), 5) << row.what;
        }
}

TEST(Exit, LeadsFromABoatToTheQuayOrIntoTheWater)
{
    constexpr float seaLevel = 4; // metres above the field
    for (const bool hasQuay : {false, true})
    {
        const PlayedLevel level("flat", {0, 0, -30});
        GameObject& sea = GameObject::Create("Sea");
        sea.GetTransform().SetPosition({0, seaLevel, 0});
        sea.AddComponent<WaterLevel>();
        // The top of the quay is at 2.4 + 2.4 = 4.8 m, a little above the sea, and its edge is 3 m
        // from the boat's middle.
        if (hasQuay)
            TestWorld::AddBox({6, 2.4f, 0}, {6, 4.8f, 12});
        const Actor& soldier = *Ref<Actor>(level.soldier);
        ASSERT_TRUE(level.soldier->EnterSeat(PlaceStill("attack-boat", {0, seaLevel, 0}).seats.at(3)));
        TestLevel::Run(0.1f);
        level.soldier->LeaveSeat(false);
        TestLevel::Run(0.7f);
        EXPECT_FALSE(soldier.fallenOver);
        EXPECT_EQ(soldier.IsSwimming(), !hasQuay);
    }
}

TEST(Exit, IsFreeWhereverAVehicleStands)
{
    const PlayedLevel level("city");
    Actor& soldier = *Ref<Actor>(level.soldier);
    for (const char* name : {"jeep", "quad", "tank", "carrier", "attack-helicopter"})
    {
        // Parked above the 200 m from which the rays start, so that it isn't in their way before
        // its first place is found.
        Vehicle& vehicle = PlaceStill(name, {0, 300, 0});
        // Counts only exits that took place. A failed squeeze tries another random spot, for as
        // long as it takes.
        for (int exits = 0; exits < 15;)
        {
            if (!Squeeze(vehicle))
                continue;
            // Goes round the seats: with four of them the order is 0, 1, 2, 3, 0 and so on.
            const Ref<Seat>& seat = vehicle.seats[exits++ % vehicle.seats.size()];
            ASSERT_TRUE(soldier.EnterSeat(seat));
            soldier.LeaveSeat(false);
            // Read before a frame has run. If he overlapped something, physics would push him out,
            // which the distance half a second later shows.
            const Vector3 feet = soldier.GetTransform().GetPosition();
            EXPECT_TRUE(HasRoom(feet)) << name << " at " << vehicle.GetTransform().GetPosition().x << ", "
                                       << vehicle.GetTransform().GetPosition().z;
            TestLevel::Run(0.5f);
            EXPECT_LT(Distance(soldier.GetTransform().GetPosition(), feet), 1) << name << ": he is pushed";
            TestLevel::Run(0.6f); // until he may get in again
        }
        // At once and not at the end of a frame, so that the next kind doesn't find this one in
        // its way.
        DestroyNow(vehicle.GetGameObject());
    }
}

TEST(Exit, WhoeverIsPutIntoAnotherVehicleLeavesTheFirst)
{
    const PlayedLevel level("flat", {0, 0, -30});
    const Ref<Actor> player = ActorManager::instance->player;
    Seat& first = *PlaceStill("attack-helicopter", {0, 1, 0}).seats.at(0);
    Seat& second = *PlaceStill("jeep", {20, 1, 0}).seats.at(0);
    // He never leaves the first seat himself; the third entry has to free it for him.
    EXPECT_TRUE(player->EnterSeat(first));
    EXPECT_FALSE(player->EnterSeat(first, true)) << "he sits there already";
    EXPECT_TRUE(player->EnterSeat(second));
    EXPECT_FALSE(first.IsOccupied());
    EXPECT_FALSE(first.hud->IsActive()) << "its display covers that of the jeep";
    EXPECT_TRUE(player->seat == Ref<Seat>(second));
}

/// Whoever walks up to it, looks at it and presses the key.
TEST(Entry, LeadsIntoArmourFromAllSides)
{
    constexpr int sides = 12;
    for (const char* name : {"tank", "flak-tank", "carrier", "mech"})
    {
        const PlayedLevel level("flat", {0, 0, -30});
        const Vehicle& vehicle = Instantiate(Content::Get<Vehicle>(std::string("vehicles/") + name),
                                             {.position = Vector3{0, 0.1f, 0}});
        int drives = 0;
        for (int i = 0; i < sides; ++i)
        {
            // Twelve places, 30 degrees apart, on an ellipse 0.8 m outside the vehicle: at i = 3
            // he stands at its end, at i = 6 on the other side.
            const float angle = 2 * pi * static_cast<float>(i) / sides;
            const Vector2 reach = vehicle.avoidanceSize / 2 + Vector2{0.8f, 0.8f};
            Ref<Actor>(level.soldier)
                ->SpawnAt({std::cos(angle) * reach.x, 0.1f, std::sin(angle) * reach.y}, {});
            TestLevel::Run(0.5f);
            KeyHands().LookAt(vehicle.GetTransform().GetPosition() + Vector3{0, 1.1f, 0});
            if (i % 2)
                PlayedLevel::Hold(KeyCode::W, 0.5f); // he leans against it
            PlayedLevel::Hold(KeyCode::F, 0.03f);
            ASSERT_TRUE(level.soldier->IsSeated()) << name << ", " << i;
            // A true adds one, so this counts how often he got the driver's seat. More than half
            // of the twelve tries have to lead there, hence at least seven.
            drives += level.soldier->seat == vehicle.seats[0];
            TestLevel::Run(1.2f); // until he may get out, then in again
            level.soldier->LeaveSeat(false);
            TestLevel::Run(1.2f);
        }
        EXPECT_GT(drives, sides / 2) << name;
    }
}
