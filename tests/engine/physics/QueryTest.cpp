/*
 * Checks the physics queries against scenes whose answers are known by arithmetic or by a slower
 * way of asking. A row of unlike colliders is met by rays, sweeps and overlaps; a built mesh shows
 * which parts count as solid; moving hitboxes are compared with asking each one alone. Further
 * tests ask from several threads and hold hits on uneven ground against the terrain's own heights.
 * Colliders whose mesh is set or changed need a Refresh before they are asked.
 */
#include "support/TestWorld.h"

#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/math/Maths.h"
#include "engine/math/Random.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/physics/TerrainCollider.h"
#include "engine/render/Terrain.h"
#include "engine/render/meshes/Mesh.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <thread>

namespace
{
// A miss gives no name, so a test can compare the result without reading an absent hit.
std::string Name(const std::optional<RaycastHit>& hit)
{
    return hit ? hit->collider->GetGameObject().name : "";
}

class QueryTest : public testing::Test, protected TestWorld
{
protected:
    /// A wall of every kind of collider, two metres thick, whose front is at z = 4.
    static void AddWalls()
    {
        // A shape one metre deep, doubled and centred at z = 5, reaches from 4 to 6; the distances
        // in the test rest on that.
        Add<BoxCollider>("Box", {0, 0, 5}).GetTransform().SetLocalScale({2, 2, 2});
        Add<SphereCollider>("Ball", {10, 0, 5}).GetTransform().SetLocalScale({2, 2, 2});
        Add<CapsuleCollider>("Capsule", {20, 0, 5}).GetTransform().SetLocalScale({2, 2, 2});
        Add<BoxCollider>("Hitbox", {30, 0, 5}, Layer::Hitbox).GetTransform().SetLocalScale({2, 2, 2});
        auto& mesh = Add<MeshCollider>("Mesh", {40, 0, 5});
        mesh.mesh = Content::Get<Mesh>("meshes/cube");
        mesh.Refresh();
        mesh.GetTransform().SetLocalScale({2, 2, 2});
        auto& hull = Add<MeshCollider>("Hull", {50, 0, 5});
        hull.mesh = Content::Get<Mesh>("meshes/cube");
        // Set before Refresh, like the mesh, so that the shape is made with it.
        hull.convex = true;
        hull.Refresh();
        hull.GetTransform().SetLocalScale({2, 2, 2});
    }
    // In the order of the places in AddWalls: kinds[i] stands at x = 10 * i.
    static constexpr const char* kinds[] = {"Box", "Ball", "Capsule", "Hitbox", "Mesh", "Hull"};
};
} // namespace

TEST_F(QueryTest, EveryKindOfQueryMeetsEveryKindOfCollider)
{
    AddWalls();
    const LayerMask all = allLayers;
    const Vector3 ahead = Vector3::forward;
    for (int i = 0; i < 6; ++i)
    {
        const char* const kind = kinds[i];
        // A ball of radius 0.5 at height 3.2 reaches down to 2.7, which is still above each wall,
        // so neither it nor a ray from there may hit.
        const Vector3 from{10.0f * i, 0, 0}, beside = from + Vector3{0, 3.2f, 0};
        const auto ray = Physics::Raycast({from, ahead}, 100, all);
        ASSERT_EQ(Name(ray), kind);
        EXPECT_NEAR(ray->distance, 4, 0.001f) << kind;
        EXPECT_LT(Distance(ray->normal, -ahead), 0.001f) << kind;
        EXPECT_LT(Distance(ray->point, from + ahead * 4), 0.001f) << kind;
        // Ends a tenth of a metre before the front at 4.
        EXPECT_EQ(Name(Physics::Linecast(from, from + ahead * 3.9f, all)), "") << kind;
        EXPECT_EQ(Name(Physics::Raycast({from + ahead * 5, ahead}, 100, all)), "") << kind << " from inside";

        for (const Probe& probe : {Probe::Sphere(from, 0.5f), Probe::Box(from, {0.5f, 0.5f, 0.5f}),
                                   Probe::Capsule(from - Vector3::up, from + Vector3::up, 0.5f)})
        {
            const auto sweep = Physics::Sweep(probe, ahead, 100, all);
            ASSERT_EQ(Name(sweep), kind);
            // Each probe reaches 0.5 ahead of its centre, so it touches the front at 4 after 3.5
            // metres.
            EXPECT_NEAR(sweep->distance, 3.5f, 0.02f) << kind;
            EXPECT_LT(Distance(sweep->normal, -ahead), 0.05f) << kind;
            Probe inside = probe;
            // From here the probe covers z = 3.7 to 4.7 and already overlaps the front. Sweep
            // passes over such a collider, while SweepAll reports it at distance 0.
            inside.center.z = 4.2f;
            EXPECT_EQ(Name(Physics::Sweep(inside, ahead, 100, all)), "")
                << kind << " was touched from the start";
            RaycastHit hit;
            EXPECT_EQ(Physics::SweepAll(inside, ahead, {&hit, 1}, 100, all), 1) << kind;
            EXPECT_EQ(hit.distance, 0);
            EXPECT_TRUE(Physics::Check(inside, all)) << kind;
            // A tenth of its size and in the middle of the wall, the probe touches no surface.
            // Check must still find the collider, the mesh that isn't convex included.
            inside.center.z = 5;
            inside.radius *= 0.1f;
            inside.core *= 0.1f;
            EXPECT_TRUE(Physics::Check(inside, all)) << kind << " is solid";
            EXPECT_FALSE(Physics::Check(probe, all)) << kind;
        }
        EXPECT_FALSE(Physics::Sweep(Probe::Sphere(beside, 0.5f), ahead, 100, all)) << kind;
        EXPECT_FALSE(Physics::Raycast({beside, ahead}, 100, all)) << kind;
    }

    std::vector<RaycastHit> hits(10);
    // Runs along z = 5 through the middles of the six walls, from x = 0 to 50.
    EXPECT_EQ(Physics::RaycastAll({{-10, 0, 5}, Vector3::right}, hits, 1000, all), 6);
    // With room for two hits, the count stops at two instead of telling how many there were.
    EXPECT_EQ(Physics::RaycastAll({{-10, 0, 5}, Vector3::right}, {hits.data(), 2}, 1000, all), 2);
    std::vector<Ref<Collider>> found(10);
    // The box spans x = 9 to 41, which takes in the walls at 10, 20, 30 and 40 but not those at 0
    // and 50.
    EXPECT_EQ(Physics::Overlap(Probe::Box({25, 0, 5}, {16, 1, 1}), found, all), 4);
    EXPECT_EQ(Physics::Overlap(Probe::Box({25, 0, 5}, {16, 1, 1}), found, Layer::Hitbox), 1);
    EXPECT_EQ(Name(Physics::Raycast({{30, 0, 0}, ahead}, 100, Layer::Scenery)), "")
        << "hitboxes have a layer of their own";
}

TEST_F(QueryTest, MeshesAreAsSolidAsTheyLook)
{
    auto& mesh = *new Mesh;
    const auto part = [](const Vector3& at) {
        return Mesh::Part{.solid = 0, .place = Matrix::Place(at, {}, Vector3::one)};
    };
    mesh.AddPart(part({0, 0, 0}));
    // These two stand above the roof, at heights 4 and 8, so a ray from 50 would meet them first
    // if they counted as solid.
    Mesh::Part leaves = part({0, 4, 0}), far = part({0, 8, 0});
    leaves.sway = 1;
    far.isDistant = true;
    mesh.AddPart(leaves);
    mesh.AddPart(far);
    Mesh::Triangles roof;
    roof.positions = {{-1, 2, -1}, {0, 2, 1}, {1, 2, -1}};
    roof.corners = {0, 1, 2};
    mesh.SetTriangles(roof);

    auto& tree = Add<MeshCollider>("Tree", {});
    tree.mesh = mesh;
    tree.Refresh();
    tree.GetTransform().SetLocalScale({1, 3, 1});
    tree.GetTransform().SetRotation(Quaternion::Euler({0, 90, 0}));
    const auto look = [](float height) {
        const auto hit = Physics::Raycast({{0, height, 0.1f}, -Vector3::up});
        // A miss gives a height far below the scene, which can't pass for a hit.
        return hit ? hit->point.y : -100;
    };
    // The roof at 2 is stretched threefold to 6. The quarter turn puts the ray 0.1 beside the
    // roof's middle, still well within the triangle.
    EXPECT_NEAR(look(50), 6, 0.001f) << "the roof; leaves and what stands in from afar are no obstacle";
    // Starts just below the roof and so meets the top of the first part.
    EXPECT_NEAR(look(5.9f), 3, 0.001f);
    std::vector<Vector3> corners;
    tree.AddTriangles(corners);
    // One triangle is the roof's, and the other 12 belong to the one part that counts, with three
    // corners each.
    EXPECT_EQ(corners.size(), 13 * 3u);

    roof.positions = {{-1, 1.5f, -1}, {0, 1.5f, 1}, {1, 1.5f, -1}};
    mesh.SetTriangles(roof);
    // The collider has to be told that its mesh has changed; 1.5 times 3 then gives 4.5.
    tree.Refresh();
    EXPECT_NEAR(look(50), 4.5f, 0.001f) << "made anew";
    // The collider goes before the mesh it refers to.
    DestroyNow(tree.GetGameObject());
    DestroyNow(mesh);
}

TEST_F(QueryTest, HitboxesRideOnAnimatedBones)
{
    const GameObject& soldier = ReadTemplate(
        R"({ "use": "bodies/soldier", "components": { "Animator": { "controller": "content:animators/soldier" } } })",
        "soldier");
    std::vector<GameObject*> soldiers;
    // Four rows of five, three metres apart, so x runs from 0 to 12 and z from 0 to 9.
    for (int i = 0; i < 20; ++i)
        soldiers.push_back(&Instantiate(soldier, {.position = Vector3{i % 5 * 3.0f, 0, i / 5 * 3.0f}}));
    const std::vector<Ref<Collider>> hitboxes = World::FindAll<Collider>();
    int hits = 0;
    for (int i = 0; i < 2000; ++i)
    {
        // Every hundred rays the scene changes under the query: the animation moves on, one
        // soldier is put elsewhere, and in every second round a hitbox is switched off, at i = 100
        // for instance hitboxes[10].
        if (i % 100 == 0)
        {
            Engine::Run(0.1f);
            soldiers[i / 100]->GetTransform().SetPosition({i * 0.01f, 0, 5});
            hitboxes[i / 10]->SetEnabled(i % 200 == 0);
        }
        const Vector3 from{Random::Range(-5, 20), 1.5f, Random::Range(-5, 20)};
        const Ray ray{
            from, Normalize(Vector3{Random::Range(0, 15), Random::Range(0, 2), Random::Range(0, 15)} - from)};
        // Each hit shortens the reach for the hitboxes after it, so what remains is the closest;
        // 100 stands for a miss here and in the comparison below.
        float nearest = 100; // by asking each one alone
        for (const Ref<Collider>& hitbox : hitboxes)
            if (const auto hit = hitbox->Raycast(ray, nearest))
                nearest = hit->distance;
        const auto hit = Physics::Raycast(ray, 100, Layer::Hitbox);
        EXPECT_FLOAT_EQ(hit ? hit->distance : 100, nearest);
        hits += hit.has_value();
    }
    // Without enough hits the two ways could agree merely by both missing.
    EXPECT_GT(hits, 500);
}

TEST_F(QueryTest, ManyThreadsMayAskAtOnce)
{
    AddWalls();
    for (int i = 0; i < 500; ++i)
        AddBox({Random::Range(-50, 50), Random::Range(-5, 5), Random::Range(-50, 50)}, {1, 2, 3});
    std::vector<Ray> rays;
    for (int i = 0; i < 4000; ++i)
        rays.push_back({Random::InsideUnitSphere() * 50, Normalize(Random::InsideUnitSphere())});
    const auto ask = [&rays](std::vector<float>& distances) {
        for (const Ray& ray : rays)
        {
            // Only reads the scene, and each thread appends to a list of its own, so no lock is
            // needed here.
            const auto hit = Physics::Raycast(ray, 100);
            distances.push_back(hit ? hit->distance : 100);
        }
    };
    std::vector<float> answers[5];
    ask(answers[0]);
    // Called while this is still the only thread asking, before the others start.
    Physics::Prepare();
    std::vector<std::thread> threads;
    for (int i = 1; i < 5; ++i)
        threads.emplace_back(ask, std::ref(answers[i]));
    for (std::thread& thread : threads)
        thread.join();
    // The same rays through the same scene must give exactly equal floats, with no tolerance.
    for (int i = 1; i < 5; ++i)
        EXPECT_EQ(answers[i], answers[0]);
}

TEST_F(QueryTest, TheTerrainIsWhereItIsDrawn)
{
    GameObject& object = GameObject::Create("Land");
    // Off the origin, so that a query which forgot the object's place would give wrong heights.
    object.GetTransform().SetPosition({10, 5, -20});
    auto& terrain = object.AddComponent<Terrain>();
    terrain.size = 1000;
    terrain.SetResolution(129, 64);
    std::vector<float> heights(129 * 129);
    for (int i = 0; i < 129 * 129; ++i)
        heights[i] = 60 * Noise(i % 129 * 0.1f, i / 129 * 0.1f);
    terrain.SetHeights({0, 0, 129, 129}, heights.data());
    object.AddComponent<TerrainCollider>();

    for (int i = 0; i < 1000; ++i)
    {
        // The ground reaches 500 metres from its object to each side, and these points stay inside
        // it.
        const float x = Random::Range(-450, 450), z = Random::Range(-450, 450),
                    ground = terrain.GetHeight(x, z);
        const Vector3 lean = Random::InsideUnitSphere() * 0.3f - Vector3::up;
        const float height = i % 2 ? 0.3f : 50;
        // The ray starts as far before the ground point as it may run past it: for a height of 50
        // it is 50 times lean either way. Since lean isn't of length one, the reach is multiplied
        // by its length.
        const auto hit =
            Physics::Raycast({Vector3{x, ground, z} - lean * height, lean}, 2 * height * Length(lean));
        ASSERT_TRUE(hit) << x << " " << z;
        // A slanting ray may meet a nearer slope before the point it was aimed at, so the height
        // is compared where it really hit.
        EXPECT_NEAR(hit->point.y, terrain.GetHeight(hit->point.x, hit->point.z), 0.01f);
        // On a slope the ball touches beside its centre, hence the comparison at the point of
        // contact.
        const auto ball = Physics::Sweep(Probe::Sphere({x, ground + 9, z}, 0.3f), -Vector3::up, 20);
        ASSERT_TRUE(ball) << x << " " << z;
        EXPECT_NEAR(ball->point.y, terrain.GetHeight(ball->point.x, ball->point.z), 0.01f);
    }
}

TEST_F(QueryTest, NothingFallsThroughTheSeamsOfTheGround)
{
    constexpr int side = 1025;
    // 1025 points make 1024 cells of two metres, so the ground spans -1024 to 1024.
    constexpr float cell = 2, edge = cell * (side - 1) / 2;
    GameObject& object = GameObject::Create("Land");
    auto& terrain = object.AddComponent<Terrain>();
    terrain.size = 2 * edge;
    terrain.SetResolution(side, 64);
    object.AddComponent<TerrainCollider>();
    int missed = 0;
    for (int i = 0; i < 200'000; ++i) // on the lines of its grid, and a hair's breadth beside them
    {
        // The number 1, for example, gives the grid line at 2 - 1024 = -1022.
        const float line = cell * static_cast<float>(Random::RangeInt(1, side - 1)) - edge,
                    nudged = line + Random::Range(-0.0001f, 0.0001f), along = Random::Range(-edge, edge);
        missed += !Physics::Raycast({{nudged, 9, along}, -Vector3::up}, 20);
        missed += !Physics::Raycast({{along, 9, nudged}, -Vector3::up}, 20);
        // Straight down on a crossing of two grid lines, where several triangles share a corner.
        missed += !Physics::Raycast({{line, 9, line}, -Vector3::up}, 20);
    }
    EXPECT_EQ(missed, 0);
}
