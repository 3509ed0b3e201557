/*
 * Checks what bots do with boats: run ashore and go on by foot, wait for swimmers, or turn away
 * from a beach. Each test creates a boat on the water, lets it settle for two seconds, gives a
 * squad the boat and an order, and then runs the level second by second until the awaited state or
 * a time limit is reached. The squads may not request new orders, so what is seen comes from the
 * order given.
 */
#include "support/TestLevel.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "ai/squads/OrderManager.h"
#include "ai/ways/LandingZone.h"
#include "battle/ActorManager.h"
#include "engine/content/Content.h"
#include "engine/scene/Instantiate.h"
#include "level/WaterLevel.h"
#include "places/SpawnPoint.h"
#include "soldiers/Fighter.h"
#include "vehicles/Vehicle.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace
{
SpawnPoint& FindPoint(const std::string& name)
{
    // The name has to be that of a spawn point in the loaded level, because the result is
    // dereferenced as it is.
    return **std::ranges::find(ActorManager::instance->spawnPoints, name,
                               [](const Ref<SpawnPoint>& point) { return point->GetGameObject().name; });
}

/// A squad of four with this order, who fall into their seats.
Squad::Members Board(Vehicle& boat, const Vector3& place, Order& order)
{
    Squad::Members crew;
    for (int i = 0; i < 4; ++i)
        crew.push_back(TestLevel::AddSoldier(0, place + Vector3(0, 12, 0)).controller);
    // The squad is made before anybody sits in the boat. Its source is that of the order, so both
    // speak of the same starting place.
    Squad& squad = *new Squad(crew, order.source, order, boat, 0);
    squad.allowRequestNewOrders = false;
    for (const Ref<ActorController>& member : crew)
        EXPECT_TRUE(member->GetFighter().EnterVehicle(boat));
    return crew;
}
} // namespace

TEST(Landing, ABoatRunsAshoreAndItsSquadGoesOnOnFoot)
{
    const TestLevel level("coastline");
    SpawnPoint &start = FindPoint("Lighthouse"), &goal = FindPoint("Battery");
    const Vector3 place{60, WaterLevel::GetHeight(), -190};
    Vehicle& boat = Instantiate(Content::Get<Vehicle>("vehicles/rubber-boat"), {.position = place});
    TestLevel::Run(2); // until it floats
    const Squad::Members crew = Board(boat, place, OrderManager::Make(OrderType::Attack, start, goal, true));

    for (int second = 0; second < 60 && !boat.IsEmpty(); ++second)
        TestLevel::Run(1);
    // Taken as soon as the last man is out, before the squad walks on, so this is where the boat
    // ran ashore.
    const Vector3 beach = boat.GetTransform().GetPosition();
    EXPECT_TRUE(boat.IsEmpty());
    EXPECT_FALSE(boat.stuck);
    // A goal can have several landing zones, and being within 20 m of one of them is enough.
    EXPECT_TRUE(std::ranges::any_of(goal.landingZones, [&](const Ref<LandingZone>& zone) {
        return Distance(zone->GetTransform().GetPosition(), beach) < 20;
    }));
    TestLevel::Run(40);
    for (const Ref<ActorController>& member : crew)
        EXPECT_LT(Distance(member->GetFighter().Position(), goal.GetTransform().GetPosition()), 70);
}

TEST(Landing, ABoatWaitsForThoseWhoSwimToIt)
{
    const TestLevel level("coastline");
    SpawnPoint &start = FindPoint("Lighthouse"), &goal = FindPoint("Battery");
    const Vector3 place{60, WaterLevel::GetHeight(), -190};
    Vehicle& boat = Instantiate(Content::Get<Vehicle>("vehicles/rubber-boat"), {.position = place});
    TestLevel::Run(2); // until it floats
    Squad::Members crew;
    // The first is beside the boat and gets in long before the other two, so a driver who didn't
    // wait would leave them in the water.
    for (const float metres : {8.0f, 35.0f, 38.0f})
        crew.push_back(TestLevel::AddSoldier(0, place + Vector3(metres, 0, 0)).controller);
    Squad& squad = *new Squad(crew, {}, OrderManager::Make(OrderType::Attack, start, goal, true), boat, 0);
    squad.allowRequestNewOrders = false;
    for (int second = 0; second < 25 && !squad.EveryoneSeatedInSquadVehicle(); ++second)
    {
        TestLevel::Run(1);
        // Tested after each second and not just at the end, since a boat that left and came back
        // would otherwise pass.
        EXPECT_LT(Distance(boat.GetTransform().GetPosition(), place), 15);
    }
    EXPECT_TRUE(squad.EveryoneSeatedInSquadVehicle());
}

TEST(Landing, AGunboatTurnsRoundBeforeTheBeach)
{
    const TestLevel level("highland");
    const Vector3 place{240, 52, -410};
    Vehicle& boat = Instantiate(Content::Get<Vehicle>("vehicles/attack-boat"),
                                {.position = place, .rotation = Quaternion::Euler({0, 200, 0})});
    TestLevel::Run(2); // until it floats
    // The nearest spawn point is both source and target of the roaming order.
    const Ref<SpawnPoint> home = ActorManager::ClosestSpawnPoint(place);
    Board(boat, place, OrderManager::Make(OrderType::Roam, home, home, true));
    float farthest = 0;
    for (int second = 0; second < 110 && !boat.stuck; ++second)
    {
        TestLevel::Run(1);
        // The greatest distance of the whole trip counts, because a boat that roams may be near
        // its start again when the time is up.
        farthest = std::max(farthest, Distance(boat.GetTransform().GetPosition(), place));
    }
    EXPECT_FALSE(boat.stuck);
    EXPECT_GT(farthest, 100);
}
