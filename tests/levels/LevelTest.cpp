/*
 * Checks that the built-in levels can be played: entrances are free and dry, ways connect,
 * vehicles fit, and houses and ladders can be used. The tests are parameterised by level name, and
 * all tests of one level share a single loaded TestLevel, so a test that changes something has to
 * put it back. Most walking checks go through FindArea, which turns a place into the number of its
 * connected region: equal numbers mean that soldiers can walk from one place to the other.
 */
#include "support/TestLevel.h"

#include "ai/ways/Ladder.h"
#include "ai/ways/SpawnPointNeighborManager.h"
#include "battle/ActorManager.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "level/WaterLevel.h"
#include "places/CapturePoint.h"
#include "vehicles/Vehicle.h"
#include "vehicles/VehicleSpawner.h"

#include <fmt/format.h>

#include <map>
#include <memory>

namespace
{
class BuiltInLevel : public testing::TestWithParam<const char*>
{
protected:
    template <class Visit>
    static void EachEntrance(const Visit& visit)
    {
        for (const Ref<SpawnPoint>& spawn : ActorManager::instance->spawnPoints)
        {
            // The cast to a reference throws if a spawn point is no CapturePoint, so every spawn
            // point of a built-in level has to be one.
            const CapturePoint& point = dynamic_cast<const CapturePoint&>(*spawn);
            // Both sets of entrances are visited, those used in peace and those used while the
            // point is contested.
            for (const Ref<GameObject>& container :
                 {point.spawnpointContainer, point.contestedSpawnpointContainer})
                for (const Transform* place : container->GetTransform().GetChildren())
                    visit(point, *place);
        }
    }

    /// Of the ways on foot; 0: they don't come so near.
    static std::uint32_t FindArea(const Vector3& place, float reach = 2)
    {
        const NearestNode nearest = Navigation::GetWorld().FindNearest(place, {.graphs = 1});
        // The nearest node may be far away or on another floor, so it counts only if it is closer
        // than reach.
        return nearest.distance < reach ? nearest.node.GetArea() : 0;
    }
    static std::uint32_t GetMainArea()
    {
        // The first spawn point stands for the whole level. If it is off the ways itself, the
        // result is 0, which callers must not take for a region.
        return FindArea(ActorManager::instance->spawnPoints.at(0)->GetTransform().GetPosition());
    }

    /// One level serves all tests, as none of them changes it.
    void SetUp() override
    {
        // Loading waits for the first test because GetParam has no value yet when the suite as a
        // whole is set up.
        if (!level)
            level = std::make_unique<TestLevel>(GetParam());
    }
    // The pointer is shared by the suites of all levels. Unless it is emptied here, SetUp would
    // keep the previous level for the next suite.
    static void TearDownTestSuite() { level.reset(); }

    static inline std::unique_ptr<TestLevel> level;
};
} // namespace

TEST_P(BuiltInLevel, LoadsWithoutComplaints)
{
    // The log belongs to the shared level, so messages set off by tests that ran earlier count
    // here too.
    EXPECT_EQ(level->log.Count(LogKind::Warning), 0);
    EXPECT_EQ(level->log.Count(LogKind::Error), 0);
    EXPECT_GE(ActorManager::instance->spawnPoints.size(), 5u);
}

TEST_P(BuiltInLevel, SoldiersEnterOnFreeDryGroundAndSeeWhereTheyGo)
{
    EachEntrance([](const CapturePoint& point, const Transform& entrance) {
        const Vector3 place = entrance.GetPosition();
        const std::string where = fmt::format("{} at {} {}", point.shortName, place.x, place.z);
        // The ray starts one metre above the entrance, so ground slightly higher than the entrance
        // is found as well.
        const auto ground = Physics::Raycast({place + Vector3::up, -Vector3::up});
        // A failed ASSERT leaves only the lambda, so the remaining entrances are still checked.
        ASSERT_TRUE(ground) << where;
        EXPECT_NEAR(ground->point.y, place.y, 0.2f) << where;
        // The capsule's axis runs from 0.9 to 1.4 above the place. With the radius of 0.45 it
        // covers heights from 0.45 to 1.85, so low steps and kerbs don't count as obstacles.
        EXPECT_FALSE(Physics::Check(
            Probe::Capsule(place + Vector3{0, 0.9f, 0}, place + Vector3{0, 1.4f, 0}, 0.45f), Layer::Scenery))
            << where;
        // At eye height, 1.6 metres up, the first 2 metres ahead must be free, or soldiers would
        // enter facing a wall.
        EXPECT_FALSE(
            Physics::Raycast({place + Vector3{0, 1.6f, 0}, entrance.GetForward()}, 2, Layer::Scenery))
            << where;
        EXPECT_FALSE(WaterLevel::IsInWater(place)) << where;
    });
}

TEST_P(BuiltInLevel, EveryPointIsReachedOnFootFromEveryEntrance)
{
    const std::uint32_t area = GetMainArea();
    // Without this, a level whose points are all off the ways would pass, as 0 equals 0.
    ASSERT_GT(area, 0u);
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        EXPECT_EQ(FindArea(point->GetTransform().GetPosition()), area) << point->shortName;
    EachEntrance([&](const CapturePoint& point, const Transform& entrance) {
        const Vector3 place = entrance.GetPosition();
        EXPECT_EQ(FindArea(place), area) << point.shortName << " at " << place.x << " " << place.z;
    });
}

TEST_P(BuiltInLevel, CarsAndBoatsGetWhereTheLinksSay)
{
    for (const SpawnPointNeighbor& link : SpawnPointNeighborManager::instance->neighbors)
    {
        const std::string name = link.a->shortName + " - " + link.b->shortName;
        // Each line reads as "if the link promises this way, both ends lie in the same region".
        // Links without the promise pass, but landing zones are asked of both ends in any case.
        EXPECT_TRUE(!link.landConnection || link.a->closestCarNavmeshArea == link.b->closestCarNavmeshArea)
            << name;
        EXPECT_TRUE(!link.waterConnection || link.a->closestBoatNavmeshArea == link.b->closestBoatNavmeshArea)
            << name;
        EXPECT_TRUE(link.a->HasAnyLandingZone() && link.b->HasAnyLandingZone()) << name;
    }
}

TEST_P(BuiltInLevel, EveryVehicleFindsRoomBesideTheOthers)
{
    // All points go to one team, so that every spawner has an owner to serve. The owners are set
    // back at the end, as the level is shared.
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        point->owner = 0;
    const std::vector<Ref<VehicleSpawner>> spawners = World::FindAll<VehicleSpawner>();
    // All vehicles are ordered before any time passes, so they stand side by side when they are
    // checked. One at a time would not show that two of them collide.
    for (const Ref<VehicleSpawner>& spawner : spawners)
        spawner->SpawnVehicleWhenClear();
    TestLevel::Run(3);
    for (const Ref<VehicleSpawner>& spawner : spawners)
    {
        const Ref<Vehicle> vehicle = spawner->lastSpawnedVehicle;
        ASSERT_TRUE(vehicle) << spawner->GetGameObject().name << " of " << spawner->spawnPoint->shortName;
        // Lost health tells of a collision on arrival, an up vector below 0.8 of a tilt of more
        // than about 37 degrees, and a distance of 3 metres or more of a vehicle that was pushed
        // or rolled away.
        EXPECT_GT(vehicle->GetHealthRatio(), 0.95f) << vehicle->name;
        EXPECT_GT(vehicle->GetTransform().GetUp().y, 0.8f) << vehicle->name;
        const Vector3 place = vehicle->GetTransform().GetPosition();
        EXPECT_LT(Distance(place, spawner->GetTransform().GetPosition()), 3) << vehicle->name;
        // Half a metre below its origin a boat must be in water and any other vehicle must not.
        EXPECT_EQ(WaterLevel::IsInWater(place - Vector3::up * 0.5f), vehicle->IsWatercraft())
            << vehicle->name;
        Destroy(vehicle->GetGameObject());
    }
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        point->owner = point->defaultOwner;
    // Gives the destruction and the restored owners a few frames to take effect before the next
    // test.
    TestLevel::Run(0.1f);
}

TEST_P(BuiltInLevel, SoldiersGetIntoEveryHouse)
{
    constexpr Vector3 middle{0, 0.3f, 0};
    // Points are in the space of each house, so TransformPoint carries them along with its place,
    // turn and scale. They are matched by the exact name of the object.
    static const std::map<std::string, Vector3> houses = {{"house", middle},
                                                          {"cottage", middle},
                                                          {"barn", middle},
                                                          {"chapel", middle},
                                                          {"blockhouse", middle},
                                                          {"bunker", middle},
                                                          {"shed", middle},
                                                          {"hangar", middle},
                                                          {"lighthouse", middle},
                                                          {"radar", middle},
                                                          {"windmill", middle},
                                                          {"control", middle},
                                                          {"warehouse", middle},
                                                          {"villa", middle},
                                                          {"villaRose", middle},
                                                          {"villaLemon", middle},
                                                          {"fisher", middle},
                                                          {"fisherRose", middle},
                                                          {"church", middle},
                                                          {"redlight", middle},
                                                          {"tavern", {3, 3.3f, 0}}, // upstairs
                                                          {"inn", {3, 3.3f, 0}},
                                                          {"freighter", {0, 3.2f, -3.7f}},
                                                          {"station", {-4, 3.4f, -5.2f}}, // its gallery
                                                          {"tower", {-4, 6.6f, -3}},
                                                          {"towerB", {-4, 6.6f, -3}}, // the second floor
                                                          {"tenement", {-4, 3.4f, 0}},
                                                          {"tenementB", {-4, 3.4f, 0}},
                                                          {"tenementC", {-4, 3.4f, 0}},
                                                          {"viaduct", {0, 5.3f, 0}}};
    constexpr float inside = 1.7f; // metres, less than to any outer wall
    int count = 0;
    for (const Ref<MeshCollider>& thing : World::FindAll<MeshCollider>())
        if (const auto house = houses.find(thing->GetGameObject().name); house != houses.end())
        {
            const Vector3 place = thing->GetTransform().TransformPoint(house->second);
            // The reach also tells floors apart: from a point at 3.3, unscaled, nothing below 1.6
            // is near enough, so the ground floor can't stand in for the one upstairs.
            EXPECT_EQ(FindArea(place, inside), GetMainArea())
                << house->first << " at " << place.x << " " << place.z;
            ++count;
        }
    // Guards against a test that finds no names and so checks nothing.
    EXPECT_GE(count, 8);
}

TEST_P(BuiltInLevel, LaddersLeadFromTheGroundOntoTheirTowers)
{
    TestLevel::Run(1);
    // A loop over no ladders would pass without checking anything.
    ASSERT_FALSE(ActorManager::instance->ladders.empty());
    // Both ends of a ladder need a floor within 0.6 metres of the exit's height, so that nobody is
    // let go in mid-air.
    for (const Ref<Ladder>& ladder : ActorManager::instance->ladders)
        for (const Vector3& exit : {ladder->GetBottomExitPosition(), ladder->GetTopExitPosition()})
        {
            const auto floor = Physics::Raycast({exit + Vector3::up, -Vector3::up});
            ASSERT_TRUE(floor);
            EXPECT_NEAR(floor->point.y, exit.y, 0.6f) << exit.x << " " << exit.z;
        }
}

// Each level has its own instantiation and thereby its own suite, so TearDownTestSuite runs
// between levels. With all names in one instantiation, SetUp would go on using the first level for
// every name.
INSTANTIATE_TEST_SUITE_P(Outpost, BuiltInLevel, testing::Values("outpost"));
INSTANTIATE_TEST_SUITE_P(Island, BuiltInLevel, testing::Values("island"));
INSTANTIATE_TEST_SUITE_P(Coastline, BuiltInLevel, testing::Values("coastline"));
INSTANTIATE_TEST_SUITE_P(City, BuiltInLevel, testing::Values("city"));
INSTANTIATE_TEST_SUITE_P(Highland, BuiltInLevel, testing::Values("highland"));
