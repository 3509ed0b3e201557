/*
 * Builds small levels from boxes, scans them and checks the navigation graphs that come out. Put
 * and Build have to place everything before Scan runs, since the graphs are made from what stands
 * there at that moment. FindNode then looks up single nodes, whose state, tag and penalty tell how
 * a place is treated for soldiers, cars or boats. Other tests let soldiers walk the result, or
 * save it to files and load it again. The graphs are reached through Navigation::GetWorld, so
 * every part of a test sees the same ones.
 */
#include "support/TestLevel.h"

#include "ai/bots/AiActorController.h"
#include "ai/ways/AvoidanceBox.h"
#include "ai/ways/CoverPoint.h"
#include "ai/ways/CustomGraphCache.h"
#include "ai/ways/Ladder.h"
#include "ai/ways/PathfindingBox.h"
#include "ai/ways/PathfindingManager.h"
#include "battle/ActorManager.h"
#include "engine/content/Content.h"
#include "engine/files/Folders.h"
#include "engine/navigation/GraphFile.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/scene/World.h"
#include "level/WaterLevel.h"
#include "places/SpawnPoint.h"
#include "soldiers/Fighter.h"
#include "vehicles/VehicleSpawner.h"

#include <gtest/gtest.h>

#include <algorithm>

using enum PathfindingBoxType;

namespace
{
// Size becomes the object's scale and tilt turns it about the x axis, in degrees.
GameObject& Put(const char* name, const Vector3& place, const Vector3& size = Vector3::one, float tilt = 0)
{
    GameObject& object = GameObject::Create(name);
    object.GetTransform().SetPositionAndRotation(place, Quaternion::Euler({tilt, 0, 0}));
    object.GetTransform().SetLocalScale(size);
    return object;
}

// Place is the middle of the box, not its foot: the tower at height 10 and 20 m high reaches from
// 0 to 20.
void Build(const char* name, const Vector3& place, const Vector3& size, float tilt = 0)
{
    Put(name, place, size, tilt).AddComponent<BoxCollider>();
}

// Hands back the manager, because some tests need more from it than the scan.
PathfindingManager& Scan()
{
    auto& ways = GameObject::Create("Ways").AddComponent<PathfindingManager>();
    ways.ScanCustomLevel();
    return ways;
}

/// Open or closed; none if there isn't one right there.
NavNode FindNode(const Vector3& place, PathfindingBoxType type = Infantry)
{
    const std::uint32_t graphs = PathfindingManager::GetGraphMask(type);
    // Closed nodes are searched too. Otherwise a blocked place would yield its nearest open
    // neighbour and look passable.
    const NearestNode nearest =
        Navigation::GetWorld().FindNearest(place, {.graphs = graphs, .walkable = false});
    // The nearest node may be far off. Beyond 1.5 m the place counts as having none, and callers
    // get an empty node to test for.
    return nearest.distance < 1.5f ? nearest.node : NavNode();
}
} // namespace

/// An island of 200 m, 3 m above the sea, with a ramp, a tower that nobody can climb, and a shoal before it.
TEST(Ways, SoldiersCarsAndBoatsHaveTheirOwn)
{
    const TestLevel level("flat");
    Put("Sea", {0, -3, 0}).AddComponent<WaterLevel>();
    // Its top is at -4.5, which is 1.5 m under the sea: the bottom on which a diver walks, and
    // shallow for a boat.
    Build("Shoal", {0, -5, 120}, {200, 1, 40});
    Build("Ramp", {40, 0, 0}, {20, 1, 30}, -20);
    Build("Tower", {-40, 10, 0}, {12, 20, 12});
    Put("Boats", {0, -3, 130}).AddComponent<VehicleSpawner>().typeToSpawn = VehicleSpawnType::Rhib;
    Put("Divers", {0, -4, 120}).AddComponent<PathfindingRelevantPoint>();
    for (const auto& [type, radius] :
         {std::pair(Infantry, 0.4f), std::pair(Car, 2.0f), std::pair(Boat, 3.0f)})
    {
        // The box reaches from -10 to 30 in height, so it holds the sea bed as well as the top of
        // the tower.
        auto& box = Put("Box", {0, 10, 0}, {400, 40, 400}).AddComponent<PathfindingBox>();
        box.type = type;
        box.characterRadius = radius;
        // Cells follow the radius: 0.2 m for soldiers, 0.5 m for cars and 1.5 m for boats.
        box.cellSize = radius / (type == Car ? 4 : 2);
    }
    Scan();

    struct Case
    {
        const char* what;
        Vector3 place;
        PathfindingBoxType type;
        bool isOpen;
        int tag = 0;
        // Both bounds are 0 unless a row says otherwise, so the other rows demand a node without
        // any penalty.
        std::uint32_t lowest = 0, highest = 0; // penalty
    };
    constexpr int shallow = PathfindingManager::SHALLOW_WATER_TAG, deep = PathfindingManager::UNDERWATER_TAG;
    for (const Case& row :
         {Case{"on foot", {0, 0, 0}, Infantry, true},
          Case{"on a tower without stairs", {-40, 20, 0}, Infantry, false},
          Case{"through deep water", {0, -4.5f, 120}, Infantry, true, deep, 10000, 10000},
          Case{"up a ramp", {40, 0.5f, 0}, Infantry, true}, Case{"by car", {0, 0, 0}, Car, true},
          Case{"by car up a ramp", {40, 0.5f, 0}, Car, true, 0, 50, 70},
          Case{"by boat", {0, -3, -180}, Boat, true},
          Case{"by boat over a shoal", {0, -3, 120}, Boat, true, shallow},
          Case{"by boat on land", {0, 0, 0}, Boat, false}})
    {
        const NavNode node = FindNode(row.place, row.type);
        // A closed place must still have a node. Stops here because an empty one has nothing to
        // ask.
        ASSERT_TRUE(node) << row.what;
        EXPECT_EQ(node.IsWalkable(), row.isOpen) << row.what;
        EXPECT_EQ(node.GetTag(), row.tag) << row.what;
        EXPECT_GE(node.GetPenalty(), row.lowest) << row.what;
        EXPECT_LE(node.GetPenalty(), row.highest) << row.what;
    }
}

TEST(Ways, AvoidWhatTheLevelSays)
{
    const TestLevel level("flat");
    PathfindingManager& ways = Scan();
    const NavNode node = FindNode({20, 0, 20});
    const Vector3 middle = node.GetPosition();
    // Each call adds another box round the same node, so that their effects can pile up.
    const auto avoid = [&]() -> AvoidanceBox& {
        return Put("Mud", middle, {4, 4, 4}).AddComponent<AvoidanceBox>();
    };
    avoid().penalty = 10000;
    avoid().penalty = 10000;
    auto& forCars = avoid();
    forCars.applyToAllTypes = false;
    forCars.type = Car;
    ways.ApplyAvoidanceBoxes();
    // The two penalties of 10000 add up, and the box for cars leaves the soldiers' node alone. The
    // node was fetched before the boxes were applied and still shows the new value.
    EXPECT_EQ(node.GetPenalty(), 20000u);
    EXPECT_TRUE(node.IsWalkable());

    avoid().unwalkable = true;
    ways.ApplyAvoidanceBoxes();
    EXPECT_FALSE(node.IsWalkable());
    // A closed node is passed over, even when the search starts right on it.
    EXPECT_NE(PathfindingManager::FindClosestNode(middle, Infantry), node);
}

TEST(Ways, LeadOverLadders)
{
    const TestLevel level("flat");
    Build("Tower", {20, 3, 20}, {8, 6, 8});
    // The wall of the tower is at z 16, so the ladder stands 0.2 m in front of it, and its 6 m end
    // level with the roof.
    auto& ladder = Put("Ladder", {20, 0, 15.8f}).AddComponent<Ladder>();
    ladder.height = 6;
    Scan();
    ASSERT_TRUE(PathfindingManager::FindLadderNodes(ladder));
    EXPECT_LT(ladder.bottomNode.GetPosition().y, 1);
    EXPECT_GT(ladder.topNode.GetPosition().y, 5);
    const NavNode roof = FindNode({20, 6, 20});
    EXPECT_TRUE(roof.IsWalkable());
    // Nodes of the same area can reach each other. Here the ladder alone joins the roof to the
    // ground, as the end of the test shows.
    EXPECT_EQ(roof.GetArea(), FindNode({0, 0, 0}).GetArea());

    TestLevel::Run(0.6f); // the ladder joins the level
    Fighter& soldier = TestLevel::AddSoldier(0, {10, 0, 5});
    AiActorController& bot = *ActorManager::FindBot(soldier);
    // Stops the bot from choosing goals himself, so that he goes just where Goto sends him.
    bot.OverrideDefaultMovement();
    for (const float height : {6, 0})
    {
        bot.Goto(height > 0 ? Vector3(20, 6, 20) : Vector3(10, 0, 5), true);
        TestLevel::Run(20);
        EXPECT_NEAR(soldier.Position().y, height, 0.5f);
    }

    // High enough that he still hangs on his parachute after 3 s of falling, when he is told to go
    // to the roof.
    bot.GetTransform().SetPosition({18, 70, 10});
    soldier.KnockOver({});
    TestLevel::Run(3);
    ASSERT_TRUE(soldier.parachuteDeployed);
    bot.Goto({20, 6, 20}, true);
    for (int tenths = 0; tenths < 60 && soldier.parachuteDeployed; ++tenths)
    {
        TestLevel::Run(0.1f);
        // The ladder ends at 6 m, so holding it above 10 m would mean that he caught it out of the
        // air.
        EXPECT_FALSE(soldier.IsOnLadder() && soldier.Position().y > 10) << "from the air nobody reaches it";
    }
    TestLevel::Run(20);
    EXPECT_NEAR(soldier.Position().y, 6, 0.5f) << "once he has landed he climbs it";

    ladder.SetEnabled(false);
    // Areas are worked out by this call, so the lost link wouldn't show in them without it.
    Navigation::GetWorld().FloodFill();
    EXPECT_NE(roof.GetArea(), FindNode({0, 0, 0}).GetArea());
}

TEST(Ways, HelicoptersLandWhereThereIsRoom)
{
    for (const bool isBuiltOver : {false, true})
    {
        const TestLevel level("flat");
        // 14 rows of 14 posts, 15 m apart: i = 0 stands at -105, -105 and i = 195 at 90, 90. In
        // the open round the condition ends the loop at once.
        for (int i = 0; i < 196 && isBuiltOver; ++i) // posts, closer together than a rotor is long
            Build("Post", {static_cast<float>(i % 14 - 7) * 15, 4, static_cast<float>(i / 14 - 7) * 15},
                  {0.5f, 8, 0.5f});
        Scan().GenerateLandingZones();
        for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        {
            EXPECT_EQ(point->HasAnyLandingZone(), !isBuiltOver);
            // Holds in both rounds: even without a proper landing zone the point returned is on
            // the ground, not on top of a post 8 m high.
            EXPECT_NEAR(point->GetLandingZone().y, 0, 0.1f);
        }
    }
}

TEST(Ways, TeamsTakeOthersNextTime)
{
    const TestLevel level("flat");
    Scan();
    const std::vector<NavNode> nodes = Navigation::GetWorld().GetNodes(0);
    ASSERT_GT(nodes.size(), 3u);
    nodes[2].SetTag(PathfindingManager::UNDERWATER_TAG);
    // The second node is marked for team 1 and the others for team 0. The third is under water and
    // has to keep that tag, as it matters more than a mark.
    for (const NavNode& node : {nodes[0], nodes[1], nodes[2]})
        PathfindingManager::PushAlternatePathNode(node, Car, node == nodes[1] ? 1 : 0);
    EXPECT_EQ(nodes[0].GetTag(), PathfindingManager::ALTERNATIVE_PATH_PENALTY_TEAM0_TAG);
    EXPECT_EQ(nodes[1].GetTag(), PathfindingManager::ALTERNATIVE_PATH_PENALTY_TEAM1_TAG);
    EXPECT_EQ(nodes[2].GetTag(), PathfindingManager::UNDERWATER_TAG);
    for (int i = 0; i < 511; ++i) // cars leave 512 marks
    {
        // Cleared so that each push finds a node without a tag, because one that has a tag may
        // keep it.
        nodes[3].SetTag(0);
        PathfindingManager::PushAlternatePathNode(nodes[3], Car, 0);
    }
    EXPECT_EQ(nodes[0].GetTag(), 0);
    // The many marks of team 0 have pushed out its own oldest one, but not that of team 1.
    EXPECT_NE(nodes[1].GetTag(), 0);
}

TEST(Ways, ComeFromFilesThatALevelNames)
{
    const TestLevel level("flat");
    Build("Wall", {20, 0.6f, 20}, {4, 1.2f, 0.4f});
    PathfindingManager& first = Scan();
    const std::string folder = Folders::GetPersistent() + "/cache";
    first.GenerateNavmeshCache(folder + "/level.bytes");
    EXPECT_TRUE(first.GenerateCoverPointList(folder + "/level_coverpoints.bytes"));
    // Graphs and cover points are kept as text, to be compared with what is loaded later.
    const std::string graphs = PrintGraphs(Navigation::GetWorld().GetGraphs()),
                      cover = first.GetCoverPointList();
    // Manager and graphs both go, so that whatever is found afterwards must have come from the
    // files.
    DestroyNow(first.GetGameObject());
    Navigation::GetWorld().SetGraphs({});

    Content::AddFolder("cached", folder);
    auto& files = Put("Files", {}).AddComponent<CustomGraphCache>();
    // The two fields name files in the same folder in different ways, one with the content prefix
    // and one without. Both have to work.
    files.cache = "content:cached/level.bytes";
    files.cacheCoverPoints = "cached/level_coverpoints.bytes";
    auto& second = Put("Ways", {}).AddComponent<PathfindingManager>();
    second.SetupCustomLevelPathfinding();
    EXPECT_EQ(PrintGraphs(Navigation::GetWorld().GetGraphs()), graphs);
    EXPECT_EQ(second.GetCoverPointList(), cover);
    EXPECT_GT(World::FindAll<CoverPoint>().size(), 3u);
    EXPECT_EQ(std::ranges::count(level.log.texts, "Loading bundled graphcache"), 1);

    // Added after loading, so the display has to pick it up from the level and not from the files.
    Put("Well", {5, 0, 5}).AddComponent<PathfindingRelevantPoint>();
    second.DisplayNavmeshes();
    TestLevel::Run(0.1f);
    EXPECT_TRUE(GameObject::Find("Navmeshes/Infantry graph - Level/Relevant Point"));
    second.HideNavmeshes();
    EXPECT_FALSE(GameObject::Find("Navmeshes"));
    // The name was added to the shared Content and would otherwise outlast this test.
    Content::RemoveFolder("cached");
}

TEST(Ways, WhoeverHasLandedOnARoofComesDown)
{
    const TestLevel level("city");
    std::vector<Ref<Fighter>> soldiers;
    // Three roofs a little over 40 m up. Below 35 at the end means that a soldier has left his.
    for (const Vector3 roof : {Vector3(103.7f, 40.4f, 92.7f), {12, 40.6f, -48}, {137.8f, 40.4f, -16}})
        soldiers.emplace_back(TestLevel::AddSoldier(0, roof));
    for (int i = 0; i < 25; ++i)
    {
        for (const Ref<Fighter>& soldier : soldiers)
            if (!soldier->fallenOver)
            {
                AiActorController& bot = *ActorManager::FindBot(*soldier);
                // Done every second, so a way down must survive being planned afresh from wherever
                // he is, even halfway.
                bot.CancelPath(); // he looks for a new way all the time, like everybody who follows somebody
                bot.Goto(ActorManager::instance->spawnPoints[0]->GetTransform().GetPosition());
            }
        TestLevel::Run(1);
    }
    for (const Ref<Fighter>& soldier : soldiers)
    {
        EXPECT_LT(soldier->Position().y, 35);
        EXPECT_FALSE(soldier->dead);
    }
}
