/*
 * Checks how drivers deal with dead ends, closed pens, cliffs and winding roads. Pen and Ride each
 * set up a vehicle, a bot in its driver's seat and a squad that keeps to its task, and both set
 * the bot on his way in their constructors; the tests then only run the level and look where the
 * vehicle is and whether it counts as stuck.
 */
#include "support/TestLevel.h"

#include "ai/bots/AiActorController.h"
#include "battle/ActorManager.h"
#include "engine/content/Content.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Instantiate.h"
#include "soldiers/Fighter.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

#include <gtest/gtest.h>

#include <cmath>

namespace
{
// The place is a point on the ground. The box is raised by one metre, so a wall that is 2 high
// stands exactly on it.
void AddWall(const Vector3& place, const Vector3& size)
{
    GameObject& wall = GameObject::Create("Wall");
    wall.GetTransform().SetPosition(place + Vector3::up);
    wall.GetTransform().SetLocalScale(size);
    wall.AddComponent<BoxCollider>();
}

/// Open only behind the vehicle that stands in it, whose driver wants to get out.
class Pen
{
public:
    explicit Pen(const std::string& name)
        : vehicle(Instantiate(Content::Get<Vehicle>("vehicles/" + name), {.position = Vector3{0, 0.3f, 30}}))
    {
        // Together with the two sides, which reach from z 24 to 36, this leaves only the edge at z
        // 24 open. The goal is at z -15, so the way out leads backwards.
        AddWall({0, 0, 36}, {14, 2, 0.5f});
        AddWall({-7, 0, 30}, {0.5f, 2, 12});
        AddWall({7, 0, 30}, {0.5f, 2, 12});
        const Ref<AiActorController> bot = ActorManager::FindBot(TestLevel::AddSoldier(0, {0, 0, 15}));
        Squad& squad = *new Squad({bot}, {}, {}, vehicle, 0);
        squad.allowRequestNewOrders = false;
        EXPECT_TRUE(bot->GetFighter().EnterVehicle(vehicle));
        bot->Goto(goal);
    }
    // Shuts the open edge at z 24. It has to be called before the level runs on, while the vehicle
    // is still inside; the constructor itself lets no time pass after giving the goal.
    void Close() const { AddWall({0, 0, 24}, {14, 2, 0.5f}); }

    const Vector3 goal{0, 0, -15};
    Vehicle& vehicle;
};
} // namespace

TEST(Maneuver, DriversGetOutOfADeadEnd)
{
    for (const char* const name : {"jeep", "carrier", "tank"})
    {
        SCOPED_TRACE(name);
        const TestLevel level;
        const Pen pen(name);
        TestLevel::Run(45);
        EXPECT_FALSE(pen.vehicle.stuck);
        EXPECT_LT(Distance(pen.vehicle.GetTransform().GetPosition(), pen.goal), 15);
    }
}

TEST(Maneuver, DriversWhoAreHemmedInGoOnOnFoot)
{
    for (const char* const name : {"jeep", "tank"})
    {
        SCOPED_TRACE(name);
        const TestLevel level;
        const Pen pen(name);
        pen.Close();
        TestLevel::Run(40);
        EXPECT_TRUE(pen.vehicle.stuck);
        EXPECT_FALSE(pen.vehicle.seats.front()->IsOccupied());
    }
}

namespace
{
/// A quad whose driver is on his way.
class Ride
{
public:
    Ride(const Vector3& start, const Vector3& goal)
        : quad(Instantiate(
              Content::Get<Vehicle>("vehicles/quad"),
              {.position = start, .rotation = Quaternion::LookRotation({goal.x - start.x, 0, 0})})),
          bot(ActorManager::FindBot(TestLevel::AddSoldier(0, start + Vector3(4, 0, 0))))
    {
        Squad& squad = *new Squad({bot}, {}, {}, quad, 0);
        squad.allowRequestNewOrders = false;
        // The quad comes to rest before the driver gets in and receives his goal.
        TestLevel::Run(2);
        EXPECT_TRUE(bot->GetFighter().EnterVehicle(quad));
        squad.MoveTo(goal);
    }

    Vehicle& quad;
    Ref<AiActorController> bot;
};
} // namespace

TEST(Maneuver, DriversWhoFellDownACliffGoOnOnFoot)
{
    const TestLevel level("highland");
    // The road is 30 m above, and the slope too steep for wheels.
    const Ride ride({-264, 36, -250}, {-9, 28, -2});
    TestLevel::Run(90);
    EXPECT_TRUE(ride.quad.stuck);
    EXPECT_FALSE(ride.bot->GetFighter().IsSeated());
    EXPECT_TRUE(ride.bot->HasPath());
}

TEST(Maneuver, DriversKeepToARoadThatWindsDownAHill)
{
    for (const float aside : {0.0f, 0.9f}) // metres
    {
        const TestLevel level("highland");
        // The shift moves the start by 0.9 m on both axes, to -289.1 and -112.9, so the drivers
        // must also cope with not starting in the middle.
        const Vector3 top{-290 + aside, 70.3f, -112 - aside}, foot{-520, 28, 2};
        // The second ride is the first one turned half round the origin, from (290, 112) to (520,
        // -2) in x and z.
        const Ride ride(top, foot), other({-top.x, top.y, -top.z}, {-foot.x, foot.y, -foot.z});
        TestLevel::Run(45);
        // The list holds copies of the rides, but these refer to the same quads. As the goals are
        // at x -520 and 520, the absolute value lets one bound serve both: 30 m short of the goal
        // is enough.
        for (const Ride& each : {ride, other})
            EXPECT_GT(std::abs(each.quad.GetTransform().GetPosition().x), 490) << aside;
    }
}
