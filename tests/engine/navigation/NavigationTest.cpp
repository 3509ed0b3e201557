/*
 * Builds walkable graphs from simple surfaces, searches them for paths and checks the routes by
 * length, by the nodes they use and by the ground beneath them. A scan gives a graph, a NavWorld
 * holds it together with hand-made links, and FloodFill then sorts the nodes into connected areas.
 * PathSearch answers at once, while PathQueue and Seeker hand over their paths later. Some tests
 * build a small world of their own, others share one large landscape and have to undo their marks,
 * and the last two use the engine's own world.
 */
#include "support/Battlefield.h"
#include "support/Project.h"

#include "engine/Engine.h"
#include "engine/files/ContentError.h"
#include "engine/navigation/BoxScan.h"
#include "engine/navigation/GraphFile.h"
#include "engine/navigation/Navigation.h"
#include "engine/navigation/Seeker.h"
#include "engine/platform/Log.h"
#include "engine/scene/MissingReference.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace
{
/// Two floors of 40 x 20 m, side by side and 8 m apart in height, a wall that divides the lower one but for a
/// gap, and a ladder that leads up.
struct TwoFloors
{
    // The order is fixed: the ladder looks for the nearest nodes, so the graph must be there
    // first, and FloodFill comes last so that both floors count as one area.
    explicit TwoFloors(NavWorld& world) : world(world)
    {
        world.SetGraphs({Scan()});
        AttachLadder();
        world.FloodFill();
    }

    static NavWorld::Graph Scan()
    {
        Surface surface;
        // Adds a rectangle as two triangles that share the edge between corners 1 and 2. The
        // height changes only along z, so unequal heights would give a slope.
        const auto add = [&](const Vector3& low, const Vector3& high) {
            const int first = static_cast<int>(surface.vertices.size());
            for (const Vector3& corner :
                 {low, Vector3(low.x, high.y, high.z), Vector3(high.x, low.y, low.z), high})
                surface.vertices.push_back(corner);
            for (const int corner : {0, 1, 2, 2, 1, 3})
                surface.triangles.push_back(first + corner);
        };
        add({-20, 0, -20}, {20, 0, 0});
        add({-20, 8, 2}, {20, 8, 20});
        // The scanned volume is turned by 37 degrees, so its cells don't line up with the edges of
        // the floors or the wall.
        BoxSettings box{.name = "Infantry graph - Floors",
                        .volume = {{0, 5, 0}, {70, 20, 70}, Quaternion::Euler({0, 37, 0})}};
        // Centre, full size and rotation: the wall covers z from -21 to -3, which leaves a gap of
        // 3 m before the floor ends at 0.
        box.blockers = {{{0, 0, -12}, {2, 4, 18}, {}}};
        return {box.name, BoxScan(box, surface).Take()};
    }

    void AttachLadder()
    {
        // Nodes of earlier calls are not kept. A new scan drops them, and the listener in
        // LinksAttachAnewAfterEachScan calls this again to fill bottom and top anew.
        bottom = world.AddLinkNode({15, 0, -1});
        top = world.AddLinkNode({15, 8, 4});
        // The tag lets a traveller avoid or refuse the ladder. 31 is the highest bit of the 32-bit
        // mask, hence the unsigned 1u where it is shifted.
        bottom.SetTag(31);
        top.SetTag(31);
        // Each connection leads one way only, from floor to bottom to top to floor, so the ladder
        // can't be used to come down.
        world.Connect(world.FindNearest(bottom.GetPosition()).node, bottom, 500);
        world.Connect(bottom, top, 9000);
        world.Connect(top, world.FindNearest(top.GetPosition()).node, 500);
    }

    // Only a reference: the world has to outlive the floors built into it.
    NavWorld& world;
    NavNode bottom, top;
};

/// 300 x 300 m of hills and houses, and the river beside them.
struct Country
{
    // Both graphs are scanned from the same field, the river from the surface that includes the
    // water. The order matters: hills gets bit 1 and river bit 2 of the graph mask in a search.
    // The tiny climb and slope keep the river graph on level ground.
    Country()
    {
        const Volume hills{{-300, 40, -300}, {300, 120, 300}, {}}, river{{0, 40, 30}, {300, 120, 200}, {}};
        world.SetGraph({"hills", BoxScan({.name = "hills", .volume = hills}, field.surface).Take()});
        world.SetGraph({"river", BoxScan({.name = "river",
                                          .volume = river,
                                          .cellSize = 1,
                                          .radius = 3,
                                          .height = 3,
                                          .climb = 0.01f,
                                          .maxSlope = 1},
                                         field.withWater)
                                     .Take()});
        world.FloodFill();
    }

    // Declared before the world because the constructor body needs both, and kept because tests
    // compare paths with its heights.
    const Battlefield field;
    NavWorld world;
};

// Built on the first call and shared by the tests that follow, since the scan is large. Whoever
// marks its nodes has to clear them again.
Country& GetCountry()
{
    static Country country;
    return country;
}

// Starting at 1 makes an empty path or a single point give 0 without counting below zero.
// FindsTheWayThatTheTravellerMayTake relies on that where no way exists.
float GetLength(const Path& path)
{
    float length = 0;
    for (std::size_t i = 1; i < path.points.size(); ++i)
        length += Distance(path.points[i - 1], path.points[i]);
    return length;
}
} // namespace

TEST(Navigation, FindsTheWayThatTheTravellerMayTake)
{
    NavWorld world;
    const TwoFloors level(world);
    Traveller plain, exact, noLadders, ladderShy;
    exact.exactEnd = true;
    // Clears a single bit, so every tag but the ladder's is allowed.
    noLadders.tags = ~(1u << 31);
    // A penalty makes a way dear but never closes it. The ladder is the only link between the
    // floors, so this traveller still has to climb it.
    ladderShy.tagPenalties[31] = 1000000;
    struct Case
    {
        const char* what;
        Vector3 from, to;
        const Traveller& traveller;
        float low, high; // metres; 0 when there is no way
        bool climbs;
    };
    PathSearch search(world);
    // The floor ends at z = -20. The plain traveller aiming for z = -30 stops after 4 to 5 m at
    // the edge of the graph, while the one with exactEnd gets a path of the full 15 m.
    for (const Case& row : {
             Case{"straight on", {5, 0, -15}, {15, 0, -15}, plain, 9.9f, 10.1f, false},
             Case{"round the wall", {-8, 0, -10}, {8, 0, -10}, plain, 21, 25, false},
             Case{"up the ladder", {15, 0, -10}, {15, 8, 14}, plain, 28, 31, true},
             Case{"up the ladder, however dear", {15, 0, -10}, {15, 8, 14}, ladderShy, 28, 31, true},
             Case{"not up the ladder", {15, 0, -10}, {15, 8, 14}, noLadders, 0, 0, false},
             Case{"down a ladder that leads up", {15, 8, 14}, {15, 0, -10}, plain, 0, 0, false},
             Case{"to the edge of the floor", {5, 0, -15}, {5, 0, -30}, plain, 4, 5, false},
             Case{"to the very place", {5, 0, -15}, {5, 0, -30}, exact, 14.9f, 15.1f, false},
         })
    {
        const Path path = search.Find({.from = row.from, .to = row.to, .traveller = row.traveller});
        EXPECT_GE(GetLength(path), row.low) << row.what;
        EXPECT_LE(GetLength(path), row.high) << row.what;
        EXPECT_EQ(path.HasFailed(), row.high == 0) << row.what;
        // Climbing means that top comes directly after bottom. The check for the end has to come
        // first, as bottom[1] may be read only when bottom was found.
        const auto bottom = std::ranges::find(path.nodes, level.bottom);
        EXPECT_EQ(bottom != path.nodes.end() && bottom[1] == level.top, row.climbs) << row.what;
    }
}

TEST(Navigation, TakesAnotherWayWhenTheGameMarksTheFirst)
{
    PathSearch search(GetCountry().world);
    PathRequest request{.from = {-420, 30, -400}, .to = {-180, 30, -200}};
    // Both rules are set before the first search, when they change nothing because the nodes they
    // concern are not marked yet. The same request then serves all four cases.
    request.traveller.tagPenalties[4] = 30000;
    request.traveller.tags = ~(1u << 3);
    const Path first = search.Find(request);
    ASSERT_GT(first.nodes.size(), 20u);
    // The first and last five nodes stay unmarked, so the start and the goal remain reachable.
    // With more than 20 nodes, at least 11 are left to mark.
    const std::vector<NavNode> middle(first.nodes.begin() + 5, first.nodes.end() - 5);
    struct Case
    {
        const char* what;
        void (*mark)(const NavNode& node);
    };
    // A NavNode is a handle: setting a tag through a const reference or a copy still changes the
    // world.
    for (const Case& row : {Case{"tag with a penalty", [](const NavNode& node) { node.SetTag(4); }},
                            Case{"tag that is not allowed", [](const NavNode& node) { node.SetTag(3); }},
                            Case{"penalty", [](const NavNode& node) { node.SetPenalty(30000); }},
                            Case{"closed", [](const NavNode& node) { node.SetWalkable(false); }}})
    {
        std::ranges::for_each(middle, row.mark);
        const Path second = search.Find(request);
        EXPECT_FALSE(second.HasFailed()) << row.what;
        // Some overlap is allowed, but less than a third of the marked nodes may appear again. For
        // 30 marked nodes that is 9 at most.
        EXPECT_LT(
            std::ranges::count_if(second.nodes,
                                  [&](const NavNode& node) { return std::ranges::count(middle, node) > 0; }),
            static_cast<long>(middle.size() / 3))
            << row.what;
        // The landscape is shared and the next case needs clean nodes, so all three kinds of mark
        // are taken back whatever was set.
        for (const NavNode& node : middle)
        {
            node.SetTag(0);
            node.SetPenalty(0);
            node.SetWalkable(true);
        }
    }
}

TEST(Navigation, KeepsToTheGroundAndToTheWater)
{
    const Battlefield& field = GetCountry().field;
    PathSearch search(GetCountry().world);
    // The mask 1 admits only the hills, so the path can't use the river graph where the two
    // overlap. The straight line is about 368 m long, which needs some 92 points at 4 m apart.
    const Path walk =
        search.Find({.from = {-430, 30, -430}, .to = {-170, 30, -170}, .limits = {.graphs = 1}});
    EXPECT_GT(walk.points.size(), 80u) << "no more than 4 m between points";
    for (const Vector3& point : walk.points)
        EXPECT_NEAR(point.y, field.GetHeight(point.x, point.z), 1.2f);

    const Path cruise = search.Find({.from = {-140, 12, -20}, .to = {140, 12, 80}, .limits = {.graphs = 2}});
    EXPECT_GT(cruise.points.size(), 60u);
    // The ground has to lie below the water level at every point, which shows that the path never
    // crosses land.
    for (const Vector3& point : cruise.points)
        EXPECT_LT(field.GetHeight(point.x, point.z), Battlefield::waterLevel);
}

TEST(Navigation, FleesFromTheDanger)
{
    NavWorld world;
    const TwoFloors level(world);
    // When fleeing, the goal is the danger. The start is 4 m away from it, and the end has to be
    // more than 9 m away.
    const Path path = PathSearch(world).Find(
        {.from = {8, 0, -10}, .to = {4, 0, -10}, .flee = true, .length = 10000, .spread = 4000});
    EXPECT_GT(Distance(path.points.back(), {4, 0, -10}), 9);
}

TEST(Navigation, KnowsItsNodes)
{
    NavWorld world;
    const TwoFloors level(world);
    float total = 0;
    for (const NavNode& node : world.GetNodes(0))
    {
        // The areas come in square millimetres, and a million of them make a square metre.
        total += node.GetSurfaceArea() / 1e6f;
        EXPECT_GT(node.GetNormal().y, 0.99f);
        const Vector3 point = node.GetRandomPoint();
        // A random point may fall right on an edge, where rounding decides. Moving it one percent
        // towards the centre puts it clearly inside.
        EXPECT_TRUE(node.Contains(point + (node.GetPosition() - point) * 0.01f));
        EXPECT_FALSE(node.Contains(node.GetPosition() + Vector3(40, 0, 0)));
    }
    // The sum comes to 1366 m², and 60 either way allows for the coarse outline of the cells.
    EXPECT_NEAR(total, 40 * 20 + 40 * 18 - 60 - 20 * 2 - 18 * 3, 60)
        << "less the margin at edges and the wall";

    struct Case
    {
        const char* what;
        Vector3 point;
        NodeLimits limits;
        float distance;
    };
    const std::uint32_t upstairs = world.FindNearest({0, 8, 10}).node.GetArea();
    world.FindNearest({-15, 8, 15}).node.SetTag(9);
    // The only node with tag 9 is on the other floor, about 43 m away, so the search may not give
    // up after its surroundings.
    const float far = world.FindNearest({15, 0, -15}, {.tags = 1 << 9}).distance;
    EXPECT_GT(far, 20) << "however far the only one is";
    EXPECT_EQ(upstairs, world.FindNearest({0, 0, -1}).node.GetArea()) << "the ladder joins the floors";
    for (const Case& row :
         {Case{"any", {10, 2, -10}, {}, 2}, Case{"another graph", {10, 2, -10}, {.graphs = 2}, infinity},
          Case{"another area", {10, 2, -10}, {.area = 99}, infinity}})
        EXPECT_NEAR(std::min(world.FindNearest(row.point, row.limits).distance, 1e6f),
                    std::min(row.distance, 1e6f), 0.3f)
            << row.what;
}

TEST(Navigation, DeliversInOrderWhileTagsChange)
{
    for (const bool isRepeatable : {false, true})
    {
        NavWorld world;
        const TwoFloors level(world);
        PathQueue queue(world, 4);
        queue.isRepeatable = isRepeatable;
        std::vector<int> delivered;
        // The starts repeat every 15 requests, with x from 3 to 17. All of them lie on the lower
        // floor, so each path needs the ladder.
        for (int i = 0; i < 500; ++i)
            queue.Add({.from = {static_cast<float>(i % 15 + 3), 0, -18}, .to = {15, 8, 14}},
                      [&delivered, i](const Path& path) {
                          EXPECT_FALSE(path.HasFailed());
                          delivered.push_back(i);
                      });
        // One request of the 500 is withdrawn before anything is delivered, so the loop below
        // waits for 499 and the list must still be in order.
        queue.Cancel(100);
        const std::vector<NavNode> nodes = world.GetNodes(0);
        for (int frame = 0; delivered.size() < 499; ++frame)
        {
            // Tags change while searches are under way. No request refuses or penalises the tags 0
            // to 3, so every path still has to succeed.
            for (const NavNode& node : nodes)
                node.SetTag(frame % 4);
            // Puts the top of the ladder where it already stands. The route stays the same, but
            // the link is moved in the middle of the work, starting with frame 0.
            if (frame % 50 == 0)
                world.MoveLinkNode(level.top, {15, 8, 4});
            // The list has no lock, so the callbacks have to run in here, on this thread.
            queue.Deliver();
        }
        EXPECT_TRUE(std::ranges::is_sorted(delivered));
    }
}

TEST(Navigation, LoadsWhatItSavedAndRefusesTheRest)
{
    NavWorld world;
    const TwoFloors level(world);
    // One tag, one penalty and one closed node give the file something to keep besides the shape.
    // Closing a node can split an area, hence the new FloodFill.
    const std::vector<NavNode> nodes = world.GetNodes(0);
    nodes[3].SetTag(2);
    nodes[4].SetPenalty(10000);
    nodes[5].SetWalkable(false);
    world.FloodFill();
    const PathRequest request{.from = {-8, 0, -10}, .to = {8, 0, -10}};
    const std::vector<Vector3> points = PathSearch(world).Find(request).points;
    const std::string bytes = PrintGraphs(world.GetGraphs());
    NavWorld loaded;
    loaded.SetGraphs(ParseGraphs(bytes));
    loaded.FloodFill();
    EXPECT_EQ(loaded.GetName(0), "Infantry graph - Floors");
    // Printing what was read gives the same bytes, so nothing is lost, reordered or rounded on the
    // way.
    EXPECT_EQ(PrintGraphs(loaded.GetGraphs()), bytes);
    EXPECT_EQ(PathSearch(loaded).Find(request).points, points);

    // Whatever bit is damaged: either an error, or graphs that can be searched.
    for (std::size_t at = 0; at < bytes.size(); at += at < 64 ? 1 : 37)
        for (const int bit : {1, 64, 128})
        {
            std::string damaged = bytes;
            damaged[at] = static_cast<char>(damaged[at] ^ bit);
            try
            {
                // Text that still parses has to survive FloodFill and a search as well. Only
                // ContentError is caught, so any other exception fails the test.
                loaded.SetGraphs(ParseGraphs(damaged));
                loaded.FloodFill();
                PathSearch(loaded).Find(request);
            }
            catch (const ContentError&)
            {
            }
        }
    // Nothing at all, a few bytes, half the file and all but the last byte: each cut has to be
    // noticed.
    for (const std::size_t length : {std::size_t(0), std::size_t(7), bytes.size() / 2, bytes.size() - 1})
        EXPECT_THROW(ParseGraphs(std::string_view(bytes).substr(0, length)), ContentError) << length;
}

TEST(Navigation, LinksAttachAnewAfterEachScan)
{
    Engine::Start(InProject("content"));
    TwoFloors level(Navigation::GetWorld());
    Seeker& seeker = GameObject::Create("Soldier").AddComponent<Seeker>();
    // A scan replaces the nodes that the ladder hung on, so it has to be attached again after each
    // one. This replaces level.bottom too, which is why the old handle is kept in before.
    Navigation::OnScanned().AddListener(seeker, [&] { level.AttachLadder(); });
    const NavNode before = level.bottom;

    // The new name adds a second graph. The scan two lines below has the name of the first and
    // replaces that one, leaving the tag set here alone.
    level.world.SetGraph({"Car graph - Floors", TwoFloors::Scan().mesh});
    level.world.GetNodes(1)[2].SetTag(7);
    level.world.SetGraph(TwoFloors::Scan());
    Navigation::FinishScan();
    EXPECT_EQ(level.world.GetGraphCount(), 2);
    EXPECT_EQ(level.world.GetNodes(1)[2].GetTag(), 7) << "the other graph stays as it was";
    // A handle to a node that is gone turns false, and using it throws instead of touching
    // whatever took its place.
    EXPECT_FALSE(before);
    EXPECT_THROW(before.SetTag(1), MissingReference);

    std::vector<Path> paths;
    // Stores the path before throwing, so the test can show that the path arrived and that the
    // error went to the log and not up through RunFrame.
    seeker.onPath = [&](const Path& path) {
        paths.push_back(path);
        throw std::runtime_error("stumbled");
    };
    seeker.StartPath({15, 0, -10}, {5, 0, -10}, 1);
    seeker.StartPath({15, 0, -10}, {15, 8, 14}, 1); // takes its place
    EXPECT_TRUE(paths.empty());
    LogRecorder log;
    // The path arrives in a later frame. Each round takes at least a millisecond, so the loop
    // gives up after 20 seconds or more.
    for (int frame = 0; frame < 20000 && paths.empty(); ++frame)
    {
        World::RunFrame(0.001f);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ASSERT_EQ(paths.size(), 1u);
    // level.top is the node made after the scan, so the path has used the ladder that the listener
    // attached.
    EXPECT_EQ(std::ranges::count(paths[0].nodes, level.top), 1);
    EXPECT_EQ(log.texts, std::vector<std::string>{"Soldier: Seeker.onPath: stumbled"});
    World::Clear();
}

TEST(Navigation, WhoeverLeavesATrailSendsOthersElsewhereForAsLongAsHeHasHisWay)
{
    Engine::Start(InProject("content"));
    Surface field;
    field.vertices = {{-20, 0, -20}, {-20, 0, 20}, {20, 0, -20}, {20, 0, 20}};
    field.triangles = {0, 1, 2, 2, 1, 3};
    BoxSettings box{.name = "Infantry graph - Pond", .volume = {{0, 0, 0}, {50, 20, 50}, {}}};
    // The obstacle covers x from -2 to 2 and z from -6 to 6. Start and goal lie at z = 0.5, so
    // passing it on the side of positive z is slightly shorter.
    box.blockers = {{{0, 0, 0}, {4, 4, 12}, {}}};
    Navigation::GetWorld().SetGraphs({{box.name, BoxScan(box, field).Take()}});
    Navigation::FinishScan();

    // Asks for a path and runs frames until it comes. The answer is true when the path passed on
    // the shorter side, beyond z = 4.
    const auto send = [](Seeker& seeker) {
        std::optional<Path> found;
        seeker.onPath = [&](const Path& path) { found = path; };
        seeker.StartPath({-15, 0, 0.5f}, {15, 0, 0.5f}, 1);
        for (int frame = 0; frame < 1000 && !found; ++frame)
        {
            World::RunFrame(0.001f);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return found && std::ranges::any_of(found->points, [](const Vector3& point) { return point.z > 4; });
    };
    Seeker &first = GameObject::Create("First").AddComponent<Seeker>(),
           &second = GameObject::Create("Second").AddComponent<Seeker>();
    // Set before the first request, so that the path found for it already leaves a trail.
    first.trailPenalty = 2000;
    EXPECT_TRUE(send(first)) << "the shorter way";
    EXPECT_TRUE(send(first)) << "his own trail is none of his business";
    // The other soldier pays for the first one's trail and takes the longer side.
    EXPECT_FALSE(send(second));
    // Cancelling ends the first one's claim and lifts the penalty, so the shorter side is open to
    // the second again.
    first.Cancel();
    EXPECT_TRUE(send(second));
    World::Clear();
}
