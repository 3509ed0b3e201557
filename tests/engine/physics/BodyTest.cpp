/*
 * Builds small scenes, runs the engine and compares where rigid bodies end up with values worked
 * out by hand. AddCube supplies the bodies that move, 2 kg unit cubes without gravity, so that a
 * test switches on only what it is about. Engine::Run moves time on; loops call it with step where
 * bodies must be steered or looked at between frames. Tests that make new bodies for each row or
 * round destroy them before the next, because all of them share one world. Where the input is
 * random, the checks are bounds, except in the last test, which compares two runs.
 */
#include "support/TestWorld.h"

#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/math/Maths.h"
#include "engine/math/Random.h"
#include "engine/physics/Joint.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/physics/TerrainCollider.h"
#include "engine/platform/Memory.h"
#include "engine/render/Terrain.h"
#include "engine/render/meshes/Mesh.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace
{
constexpr float step = 1 / 60.0f;

class BodyTest : public testing::Test, protected TestWorld
{
protected:
    /// A cube of 2 kg that nothing pulls or slows.
    static Rigidbody& AddCube(const Vector3& position, Transform* parent = nullptr)
    {
        GameObject& object = GameObject::Create("Cube", parent);
        object.GetTransform().SetPosition(position);
        object.AddComponent<BoxCollider>();
        auto& body = object.AddComponent<Rigidbody>();
        body.mass = 2;
        body.useGravity = false;
        // The other drag keeps its default, which the first row of SettingsHold shows to be none:
        // 6 metres a second carry a cube 6 m in a second.
        body.angularDrag = 0;
        return body;
    }
};
} // namespace

// Force and Impulse are divided by mass and inertia, 12 / 2 = 6 and 12 * 3 = 36; the other two
// modes are not. Force and Acceleration also count for the length of the step, so Force gives 6 /
// 60 = 0.1 metres a second.
TEST_F(BodyTest, ForcesDoWhatTheirModeSays)
{
    struct Case
    {
        ForceMode mode;
        float speed, spin; // from a push of 12
    };
    // A cube of 2 kg has an inertia of a third.
    for (const Case& row : {Case{ForceMode::Force, 6 * step, 36 * step},
                            {ForceMode::Impulse, 6, 36},
                            {ForceMode::Acceleration, 12 * step, 12 * step},
                            {ForceMode::VelocityChange, 12, 12}})
    {
        Rigidbody& body = AddCube({});
        // The default limit of 7 radians a second would cut off spins of 12 and 36.
        body.maxAngularVelocity = 100;
        // The quarter turn tells the two calls apart: AddForce takes world axes, so the push stays
        // along z, while the cube's own x axis now points along world -z, hence the negative spin.
        body.GetTransform().SetRotation(Quaternion::Euler({0, 90, 0}));
        body.AddForce({0, 0, 12}, row.mode);
        body.AddRelativeTorque({12, 0, 0}, row.mode);
        Engine::Run(step);
        EXPECT_LT(Distance(body.GetVelocity(), {0, 0, row.speed}), 0.001f);
        EXPECT_LT(Distance(body.GetAngularVelocity(), {0, 0, -row.spin}), 0.01f);
        // A point 1 m to the right adds (0, 0, -spin) x (1, 0, 0) = (0, -spin, 0) to the speed of
        // the centre.
        EXPECT_LT(
            Distance(body.GetPointVelocity(body.GetPosition() + Vector3::right), {0, -row.spin, row.speed}),
            0.02f);
        DestroyNow(body.GetGameObject());
    }
}

TEST_F(BodyTest, SettingsHold)
{
    AddBox({0, -1, 0}, {50, 2, 50});
    struct Case
    {
        const char* what;
        // Lambdas without captures convert to this plain pointer.
        void (*set)(Rigidbody& body);
        Vector3 position, velocity; // after a second, thrown ahead with 6 metres a second and 20 radians
        float spin;
    };
    // A spin of 20 is cut to the default limit of 7 unless that is raised. Gravity applied to
    // speed before position in 60 steps gives a fall of 9.81 / 2 * (1 + 1 / 60) = 4.99 m, so 10
    // becomes 5.01. A drag that halves the speed in every step leaves 6 * (1/2 + 1/4 + ...) / 60 =
    // 0.1 m. The kinematic row asks for gravity too, to show that neither it nor a push moves such
    // a body.
    const Case cases[] = {
        {"as it is", [](Rigidbody&) {}, {0, 10, 6}, {0, 0, 6}, 7},
        {"drag", [](Rigidbody& body) { body.drag = 30; }, {0, 10, 0.1f}, {}, 7},
        {"more spin", [](Rigidbody& body) { body.maxAngularVelocity = 50; }, {0, 10, 6}, {0, 0, 6}, 20},
        {"gravity", [](Rigidbody& body) { body.useGravity = true; }, {0, 5.01f, 6}, {0, -9.81f, 6}, 7},
        {"frozen z", [](Rigidbody& body) { body.constraints = FreezePositionZ; }, {0, 10, 0}, {}, 7},
        {"frozen turns",
         [](Rigidbody& body) { body.constraints = FreezeRotation; },
         {0, 10, 6},
         {0, 0, 6},
         0},
        {"kinematic", [](Rigidbody& body) { body.isKinematic = body.useGravity = true; }, {0, 10, 0}, {}, 0},
    };
    for (const Case& row : cases)
    {
        Rigidbody& body = AddCube({0, 10, 0});
        row.set(body);
        body.AddForce({0, 0, 6}, ForceMode::VelocityChange);
        body.AddTorque({0, 20, 0}, ForceMode::VelocityChange);
        Engine::Run(1);
        EXPECT_LT(Distance(body.GetPosition(), row.position), 0.1f) << row.what;
        EXPECT_LT(Distance(body.GetVelocity(), row.velocity), 0.1f) << row.what;
        EXPECT_NEAR(body.GetAngularVelocity().y, row.spin, 0.1f) << row.what;
        DestroyNow(body.GetGameObject());
    }
}

TEST_F(BodyTest, AllCollidersBelowMakeOneBody)
{
    Rigidbody& body = AddCube({0, 5, 0});
    // The arm gets no Rigidbody, so its box belongs to the body above it. Equal boxes at z 0 and 4
    // put the centre of mass at 2, measured from the body and not from the world, where it is 5 m
    // up.
    GameObject& arm = GameObject::Create("Arm", &body.GetTransform());
    arm.GetTransform().SetLocalPosition({0, 0, 4});
    arm.AddComponent<BoxCollider>();
    EXPECT_LT(Distance(body.GetCenterOfMass(), {0, 0, 2}), 0.001f);
    const auto hit = Physics::Raycast({{0, 9, 4}, -Vector3::up});
    ASSERT_TRUE(hit);
    EXPECT_EQ(&hit->collider->GetGameObject(), &arm);
    EXPECT_EQ(hit->collider->GetRigidbody(), Ref(body));

    AddBox({0, -1, 0}, {50, 2, 50});
    body.useGravity = true;
    // The centre of mass lies beyond the root's own box, so if the arm's box did not touch the
    // ground too, the arm would tip down.
    Engine::Run(3);
    EXPECT_NEAR(arm.GetTransform().GetPosition().y, 0.5f, 0.03f) << "it rests on both";
    arm.SetActive(false);
    EXPECT_LT(Distance(body.GetCenterOfMass(), {}), 0.001f);
    // This removes the Rigidbody but not its object. The box left behind has its top at 1, which
    // the ray from 9 meets after 8 m; at 8.6 m the ray ends above the real ground, so that can't
    // be what it hits.
    DestroyNow(body);
    Engine::Run(0.1f);
    EXPECT_TRUE(Physics::Raycast({{0, 9, 0}, -Vector3::up}, 8.6f))
        << "without the body its collider is ground";
}

TEST_F(BodyTest, MovedGroundAndKinematicBodiesCarryOthers)
{
    BoxCollider& shelf = AddBox({0, 1, 0}, {2, 0.2f, 2});
    Rigidbody& lift = AddCube({10, 0, 0});
    lift.isKinematic = true;
    Rigidbody &book = AddCube({0, 2, 0}), &rider = AddCube({10, 1, 0});
    book.useGravity = rider.useGravity = true;
    // The book drops 0.4 m onto the shelf and must be asleep before the shelf goes, as the test is
    // whether losing its support wakes it.
    Engine::Run(4);
    ASSERT_TRUE(book.IsSleeping());
    DestroyNow(shelf.GetGameObject());
    for (int i = 0; i < 60; ++i)
    {
        // The goal rises by 0.05 m a step, 3 metres a second, and is set before each step. Two
        // half cubes lie between the centres, hence the 1 m below.
        lift.MoveTo({10, i * 0.05f, 0}, {});
        Engine::Run(step);
    }
    EXPECT_LT(book.GetPosition().y, -1) << "nothing holds it any more";
    EXPECT_NEAR(rider.GetPosition().y, lift.GetPosition().y + 1, 0.1f);
}

TEST_F(BodyTest, GroundMadeOfTrianglesIsSolid)
{
    auto& floor = Add<MeshCollider>("Floor", {0, -5, 0});
    floor.mesh = Content::Get<Mesh>("meshes/cube");
    floor.Refresh();
    // The top comes to lie at height 0 and reaches 125 m to each side, far enough for bodies that
    // drift 60 m in two seconds.
    floor.GetTransform().SetLocalScale({250, 10, 250});
    // At z 100 it is clear of the thrown ones, which start between 0 and 27. It has to be lifted
    // 0.55 m although more than half of it is under the triangles.
    Rigidbody& sunk = AddCube({0, -0.05f, 100});
    sunk.useGravity = true;
    std::vector<Rigidbody*> thrown;
    for (int i = 0; i < 100; ++i)
    {
        Rigidbody& body = AddCube({i % 10 * 3.0f, 3, i / 10 * 3.0f});
        if (i % 3 == 0) // a ball
        {
            DestroyNow(body.GetComponent<BoxCollider>());
            body.GetGameObject().AddComponent<SphereCollider>();
        }
        body.GetTransform().SetLocalScale(Vector3::one * Random::Range(0.1f, 1));
        body.useGravity = true;
        // At 250 metres a second a body covers 4.2 m in a step, several times its own size, so
        // looking for overlaps only where steps end would come too late.
        body.SetVelocity({Random::Range(-30, 30), Random::Range(-250, -40), 0});
        thrown.push_back(&body);
    }
    for (int i = 0; i < 120; ++i)
    {
        // Each frame is checked, since a body that sank and was pushed out later would pass a
        // check at the end.
        Engine::Run(step);
        for (const Rigidbody* body : thrown)
            ASSERT_GT(body->GetPosition().y, -0.26f);
    }
    for (const Rigidbody* body : thrown)
        EXPECT_GT(body->GetPosition().y, 0);
    EXPECT_NEAR(sunk.GetPosition().y, 0.5f, 0.05f) << "its middle was below the surface";
}

TEST_F(BodyTest, NobodyHangsOnAPole)
{
    auto& pole = Add<MeshCollider>("Pole", {0, 0, 0});
    pole.mesh = Content::Get<Mesh>("meshes/cube");
    pole.Refresh();
    pole.GetTransform().SetLocalScale({0.2f, 6, 0.2f});
    // The car spans x from -0.3 to 1.7, so the pole, 0.1 to each side of 0, is wholly inside it.
    // The shortest way out is 0.4 m along x, the way it is driving, and it is free at 1 + 0.1 =
    // 1.1.
    Rigidbody& car = AddCube({0.7f, 0, 0.4f});
    car.GetTransform().SetLocalScale({2, 1, 4});
    car.SetVelocity({3, 0, 0});
    for (int i = 0; i < 60; ++i)
        Engine::Run(step);
    EXPECT_GT(car.GetPosition().x, 1.05f) << "it can't drive off the pole that it has run into";
}

TEST_F(BodyTest, NobodyGetsIntoWhatStandsInHisWay)
{
    auto& crate = Add<MeshCollider>("Crate", {0, 0, 0}); // of many parts, a metre high
    crate.mesh = Content::Get<Mesh>("meshes/crate");
    crate.Refresh();
    for (int i = 0; i < 20; ++i)
    {
        // The underside is at 0.55, so the hull meets the upper 0.45 m of the crate. Its nose
        // starts 3.1 m ahead of its centre, at -1.9. Unstopped, even the slowest would have its
        // centre at -1 after a second.
        Rigidbody& hull = AddCube({Random::Range(-1, 1), 1.15f, -5});
        hull.GetTransform().SetLocalScale({3.1f, 1.2f, 6.2f});
        hull.GetTransform().SetRotation(Quaternion::Euler({Random::Range(-1, 1), 0, 0}));
        hull.SetVelocity({0, 0, Random::Range(4, 15)});
        for (int frame = 0; frame < 60; ++frame)
            Engine::Run(step);
        EXPECT_LT(hull.GetPosition().z, -3);
        DestroyNow(hull.GetGameObject());
    }
}

TEST_F(BodyTest, ABodyOfSeveralPartsCarriesOthers)
{
    auto& deck = Add<MeshCollider>("Deck", {0, -1.5f, 0});
    deck.mesh = Content::Get<Mesh>("meshes/crate"); // a metre high, on a cube
    deck.Refresh();
    GameObject& raft = deck.GetGameObject();
    AddBox({0, -2, 0}, {1, 1, 1}).GetTransform().SetParent(&raft.GetTransform());
    raft.AddComponent<Rigidbody>().isKinematic = true; // it has stood by itself before
    for (int i = 0; i < 50; ++i)
    {
        Rigidbody& load = AddCube({Random::Range(-0.6f, 0.6f), 1, Random::Range(-0.6f, 0.6f)});
        // The box is attached before the load is scaled and turned, so it follows both.
        AddBox({0, 1.2f, 0}, {0.3f, 0.3f, 0.3f}).GetTransform().SetParent(&load.GetTransform());
        load.GetTransform().SetLocalScale({1, 0.2f, 1});
        load.GetTransform().SetRotation(Random::Rotation());
        load.useGravity = true;
        float lowest = 1;
        for (int frame = 0; frame < 30; ++frame)
        {
            Engine::Run(step);
            lowest = std::min(lowest, load.GetPosition().y);
        }
        // Half a second of free fall from 1 ends near -0.25, so a load below -2.5, the underside
        // of the cube, was flung there.
        EXPECT_GT(lowest, -2.5f);
        DestroyNow(load.GetGameObject());
    }
}

TEST_F(BodyTest, NothingTripsOverTheGroundOnWhichItSlides)
{
    struct Case
    {
        float size, bumps; // metres, of all the ground and up
    };
    for (const Case& row : {Case{256, 0}, {64, 0.05f}})
    {
        auto& terrain = GameObject::Create("Land").AddComponent<Terrain>();
        terrain.size = row.size;
        // 65 heights make 64 cells a side, 4 m wide in the flat row and 1 m in the bumpy one, so
        // every slide crosses many edges at which a box could catch.
        terrain.SetResolution(65, 64);
        std::vector<float> heights(65 * 65);
        std::ranges::generate(heights, [&] { return Random::Range(0, row.bumps); });
        terrain.SetHeights({0, 0, 65, 65}, heights.data());
        terrain.GetGameObject().AddComponent<TerrainCollider>();
        for (int i = 0; i < 100; ++i)
        {
            // The underside starts level with the highest possible bump, so no crate begins in the
            // ground.
            Rigidbody& crate = AddCube({Random::Range(-30, -10), 0.5f + row.bumps, Random::Range(-20, 20)});
            crate.useGravity = true;
            crate.GetComponent<BoxCollider>().friction = 0.05f;
            crate.GetComponent<BoxCollider>().Refresh();
            crate.SetVelocity({15, 0, Random::Range(-4, 4)});
            for (int frame = 0; frame < 120; ++frame)
            {
                Engine::Run(step);
                ASSERT_NEAR(crate.GetPosition().y, 0.5f + row.bumps / 2, 0.03f + 2 * row.bumps);
            }
            DestroyNow(crate.GetGameObject());
        }
        DestroyNow(terrain.GetGameObject());
    }
}

TEST_F(BodyTest, JointsHoldTurnAndLetGo)
{
    Rigidbody& wall = AddCube({});
    wall.isKinematic = true;
    Rigidbody& door = AddCube({0, 0, 1.5f}, &wall.GetTransform());
    auto& hinge = door.GetGameObject().AddComponent<HingeJoint>();
    // In the door's own space this is the centre of the wall, around which the door swings at 1.5
    // m.
    hinge.anchor = {0, 0, -1.5f};
    hinge.axis = Vector3::up;
    hinge.lowest = -30;
    hinge.highest = 90;
    struct Case
    {
        float target, angle;
    };
    hinge.drive = {200, 20, 1000};
    // Targets within the limits are reached; -80 and 120 stop at -30 and 90. At 90 the door stands
    // at (1.5, 0, 0).
    for (const Case& row : {Case{60, 60}, {-20, -20}, {-80, -30}, {120, 90}})
    {
        hinge.target = row.target;
        Engine::Run(3);
        EXPECT_NEAR(hinge.GetAngle(), row.angle, 2) << row.target;
        EXPECT_LT(Distance(door.GetPosition(), Quaternion::Euler({0, row.angle, 0}) * Vector3{0, 0, 1.5f}),
                  0.1f);
    }

    Rigidbody& load = AddCube({0, -1.5f, 0});
    load.useGravity = true;
    // ConnectTo is not called, which ties the load to the world. Once the joint is gone, a second
    // of falling takes it to about -6.4.
    auto& hook = load.GetGameObject().AddComponent<FixedJoint>();
    Engine::Run(1);
    EXPECT_LT(Distance(load.GetPosition(), {0, -1.5f, 0}), 0.02f) << "held to the world";
    Destroy(hook);
    Engine::Run(1);
    EXPECT_LT(load.GetPosition().y, -5);
}

TEST_F(BodyTest, AHeapInOnePlaceTakesNeitherTheMemoryNorTheGroundOfOthers)
{
    AddBox({0, -1, 0}, {100, 2, 100});
    // 1500 cubes in one place make 1500 * 1499 / 2 = 1124250 overlapping pairs.
    for (int i = 0; i < 1500; ++i)
        AddCube({0, 5, 0});
    const int before = Memory::GetUsed();
    Engine::Run(step);
    EXPECT_LT(Memory::GetUsed() - before, 500) << "MB";
    // It has no gravity and meets the ground after 0.5 m. Without that contact ten steps would
    // take it to -0.67, so the pairs of the heap must not crowd it out.
    Rigidbody& crate = AddCube({40, 1, 0});
    crate.SetVelocity({0, -10, 0});
    for (int i = 0; i < 10; ++i)
        Engine::Run(step);
    EXPECT_NEAR(crate.GetPosition().y, 0.5f, 0.1f);
}

TEST_F(BodyTest, TheSameCallsGiveTheSameState)
{
    const auto play = [] {
        Random::Seed(5);
        AddBox({0, -1, 0}, {60, 2, 60});
        std::vector<Rigidbody*> bodies;
        for (int i = 0; i < 40; ++i)
        {
            Rigidbody& body = AddCube({Random::Range(-4, 4), 1 + i * 0.8f, Random::Range(-4, 4)});
            body.useGravity = true;
            body.AddForce(Random::InsideUnitSphere() * 20, ForceMode::Impulse);
            // At 1, 6, 11 and so on the body is tied to the one before it, which is still the last
            // in the list.
            if (i % 5 == 1)
                body.GetGameObject().AddComponent<FixedJoint>().ConnectTo(*bodies.back());
            bodies.push_back(&body);
        }
        for (int i = 0; i < 1500; ++i)
        {
            // Fifteen pushes, to bodies 0 to 14, keep stirring the pile over 25 seconds.
            if (i % 100 == 0)
                bodies[i / 100]->AddForce({0, 30, 5}, ForceMode::Impulse);
            Engine::Run(step);
        }
        std::vector<Vector3> end;
        for (const Rigidbody* body : bodies)
            end.push_back(body->GetPosition());
        // The positions are copied out first, as the bodies end here; the second run needs an
        // empty world.
        World::Clear();
        return end;
    };
    const std::vector<Vector3> first = play();
    EXPECT_EQ(play(), first);
}
