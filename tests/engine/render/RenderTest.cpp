/*
 * Checks what pictures show as a scene changes, that repeated pictures agree, how quality follows
 * the frame time, where terrain heights lie and why models are refused. The first test is driven
 * by a table whose rows act on one and the same room, so each row begins with what the rows before
 * it left behind. A row makes its change, then the eye draws, then a colour is read at one place.
 */
#include "support/Eye.h"
#include "support/Project.h"
#include "support/SceneFiles.h"

#include "engine/Engine.h"
#include "engine/content/Template.h"
#include "engine/files/ContentError.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/RenderQuality.h"
#include "engine/render/Terrain.h"
#include "engine/render/meshes/Model.h"
#include "engine/render/meshes/Stage.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

#include <array>

namespace
{
/// A red box. It exists before the painter does, as in a game that opens its window late.
struct Room
{
    Room()
    {
        Engine::Start(InProject("content"));
        // The box sits one metre beside the cart. Moving the cart alone therefore has to move the
        // box in the picture as well.
        root = Instantiate(ReadTemplate(R"({ "name": "Room", "children": [
            { "name": "Cart", "children": [ { "name": "Box", "position": [1, 0, 0], "components": {
                "MeshRenderer": { "mesh": "content:meshes/cube", "color": "#ff0000" } } } ] } ] })",
                                        "room"));
        World::RunFrame(1 / 60.0f);
        EXPECT_FALSE(Stage::IsOpen()) << "without a window nothing is kept";
    }

    // The result is dereferenced at once, so the path must exist. After the last change "Cart/Box"
    // no longer does.
    Transform& Find(const char* path) { return *root->GetTransform().FindChild(path); }
    MeshRenderer& GetBox() { return Find("Cart/Box").GetComponent<MeshRenderer>(); }

    Ref<GameObject> root;
    // Empty until the test hands over the eye's camera, since the room is made before the eye. The
    // rows about layers need it.
    Ref<Camera> camera;
};

// One step of the story: what to do, where in the world to look afterwards, and whether red is
// expected there.
struct Change
{
    const char* when;
    // A plain function pointer, so the lambdas can't capture anything and reach all they need
    // through the room.
    void (*make)(Room& room);
    Vector3 where;
    bool isSeen;
};

// The order matters. A row that hides the box is followed by one that brings it back, and rows
// that do nothing only look at another place.
const Change changes[] = {
    {"it existed before the painter", [](Room&) {}, {1, 0, 0}, true},
    {"its parent moved",
     [](Room& room) {
         // The cart at -2 and the box 1 beside it give x = -1, where the later rows look.
         room.Find("Cart").SetPosition({-2, 0, 0});
     },
     {-1, 0, 0},
     true},
    {"it left its old place", [](Room&) {}, {1, 0, 0}, false},
    {"its material glows no more red",
     [](Room& room) {
         // Pure green has no red, so the box counts as unseen although it is still drawn.
         room.GetBox().GetOwnMaterial().SetColor("_Color", {0, 1, 0, 1});
     },
     {-1, 0, 0},
     false},
    {"its material is white again",
     [](Room& room) { room.GetBox().GetOwnMaterial().SetColor("_Color", {}); },
     {-1, 0, 0},
     true},
    {"only its shadow is wanted",
     [](Room& room) { room.GetBox().shadows = ShadowMode::Only, room.GetBox().Refresh(); },
     {-1, 0, 0},
     false},
    {"it is wanted again",
     [](Room& room) { room.GetBox().shadows = ShadowMode::On, room.GetBox().Refresh(); },
     {-1, 0, 0},
     true},
    {"the camera ignores its layer",
     [](Room& room) { room.camera->cullingMask = ~Layer::Scenery; },
     {-1, 0, 0},
     false},
    {"the camera sees all layers",
     [](Room& room) { room.camera->cullingMask = allLayers; },
     {-1, 0, 0},
     true},
    {"it was switched off", [](Room& room) { room.GetBox().SetEnabled(false); }, {-1, 0, 0}, false},
    {"it was switched on", [](Room& room) { room.GetBox().SetEnabled(true); }, {-1, 0, 0}, true},
    {"it was destroyed while moving",
     [](Room& room) {
         // The move and the end fall between two pictures, so the painter meets a box that changed
         // its place and then vanished.
         room.Find("Cart").SetPosition({-2.1f, 0, 0});
         DestroyNow(room.Find("Cart/Box").GetGameObject());
     },
     {-1, 0, 0},
     false},
};
} // namespace

TEST(Rendering, PicturesShowWhatTheSceneHolds)
{
    Room room;
    Eye eye({0, 0, -5});
    room.camera = eye.camera;
    for (const Change& change : changes)
    {
        change.make(room);
        eye.Look();
        EXPECT_EQ(eye.GetColor(change.where).r > 0.2f, change.isSeen) << change.when;
        // To the screen and back must give the same point. This holds whether or not the box is
        // there, so it is checked after each change.
        const Vector3 place = eye.camera.WorldToScreenPoint(change.where);
        EXPECT_LT(Length(eye.camera.ScreenToWorldPoint(place) - change.where), 1e-3f) << change.when;
    }
}

TEST(Rendering, PicturesOfOneSceneAreAllTheSame)
{
    Engine::Start(InProject("content"));
    std::vector<unsigned char> first;
    // Eye and scene are made anew for each run, so nothing but the scene's content should decide
    // the picture. The first run only sets the measure for the other two.
    for (int run = 0; run < 3; ++run)
    {
        Eye eye({});
        Camera& camera = *OpenScene("coast").FindInChildren<Camera>();
        // The scene's own camera draws here, so it has to be pointed at the picture that is read
        // afterwards.
        camera.target = eye.picture;
        eye.painter.Draw(camera);
        eye.picture.Read();
        if (run == 0)
            first = eye.picture.pixels;
        // Compared inside EXPECT_TRUE so that a failure names the run instead of printing the
        // pixels.
        EXPECT_TRUE(eye.picture.pixels == first) << "run " << run;
    }
}

TEST(Rendering, QualityFollowsTheTimeThatPicturesTake)
{
    struct Case
    {
        float seconds; // for each picture
        int pictures;
        float scale;
    };
    constexpr float wanted = 0.7f;
    // Detail and scale are static, so the rows build on each other: 0.03 seconds lower the scale
    // to 0.8, 0.015 leave it there, 0.2 push it to the floor of 0.6, and 0.005 raise it to 1
    // again.
    RenderQuality::detail = wanted;
    for (const Case& row :
         {Case{0.015f, 300, 1}, {0.03f, 60, 0.8f}, {0.015f, 300, 0.8f}, {0.2f, 900, 0.6f}, {0.005f, 900, 1}})
    {
        for (int i = 0; i < row.pictures; ++i)
            RenderQuality::Adapt(row.seconds);
        EXPECT_NEAR(RenderQuality::scale, row.scale, 1e-3f) << row.seconds;
        // The smaller of the two counts: with a wish of 0.7, a scale of 0.8 gives 0.7 and a scale
        // of 0.6 gives 0.6.
        EXPECT_EQ(RenderQuality::GetDetail(), std::min(wanted, RenderQuality::scale));
    }
    // Puts the static wish back for tests that run later in this process. The last row has already
    // brought the scale back to 1.
    RenderQuality::detail = 1;
}

TEST(Terrain, BlocksLieWhereTheGroundIsAsked)
{
    Engine::Start(InProject("content"));
    Terrain& terrain = GameObject::Create("Ground").AddComponent<Terrain>();
    terrain.size = 64;
    // The side becomes the largest power of two plus one that isn't above the wish: 512 falls to
    // 257, because 513 would be too many.
    for (const auto& [wanted, given] : {std::pair{65, 65}, {66, 65}, {1026, 1025}, {512, 257}})
    {
        terrain.SetResolution(wanted, 64);
        EXPECT_EQ(terrain.GetSide(), given) << wanted;
    }
    terrain.SetResolution(65, 64);
    const std::array<float, 2> ridge{4, 8};
    // 65 corners over 64 metres are a metre apart and centred on the origin, so corner 42 lies at
    // 42 - 32 = 10. The area is first x, first z, width and depth.
    terrain.SetHeights({42, 32, 2, 1}, ridge.data()); // x = 10 and 11, z = 0
    // Between corners the height is blended: halfway from 4 to 8 is 6, and half a metre off the
    // ridge 4 has sunk to 2.
    for (const auto& [x, z, height] :
         {std::array{10.0f, 0.0f, 4.0f}, {11, 0, 8}, {10.5f, 0, 6}, {10, 0.5f, 2}, {20, 0, 0}})
        EXPECT_NEAR(terrain.GetHeight(x, z), height, 1e-4f) << x << ", " << z;
    EXPECT_GT(terrain.GetSteepness(10, 1), 45);
    // Two corners from 64 on would need a corner 65, but the last one is 64.
    EXPECT_THROW(terrain.SetHeights({64, 0, 2, 1}, ridge.data()), std::out_of_range);
    World::Clear();
}

TEST(Terrain, IsFlatUntilSomebodyRaisesIt)
{
    Engine::Start(InProject("content"));
    Eye eye({0, 2, 0});
    // Nobody calls SetHeights here. The collider also stands before the terrain in the template,
    // and the ray must find ground all the same.
    Instantiate(ReadTemplate(R"({ "components": { "TerrainCollider": {}, "Terrain": {} } })", "a mod's"));
    eye.Look();
    const auto ground = Physics::Raycast({{3, 5, 3}, -Vector3::up}, 10, allLayers);
    // Stops the test if nothing was hit, as the next line reads the hit.
    ASSERT_TRUE(ground);
    EXPECT_EQ(ground->point.y, 0);
}

TEST(Models, BadFilesAreRefusedWithTheReason)
{
    Engine::Start(InProject("content"));
    struct Case
    {
        const char *part, *reason;
    };
    // Each row breaks one thing in a model of a single part: an unknown colour, an unknown shape,
    // a missing key and a field that doesn't exist. The last one also expects the path to the
    // field, "parts[0]".
    for (const Case& row :
         {Case{R"("mesh": "cube", "color": "mauve")", "there is no colour mauve"},
          {R"("mesh": "blob", "color": "gun")", "there is no primitive blob"},
          {R"("color": "gun")", "key 'mesh' not found"},
          {R"("mesh": "cube", "colour": "gun")", "parts[0].colour: there is no such field"}})
    {
        try
        {
            LoadModel("bad", std::string(R"({"name": "Bad", "parts": [{)") + row.part + "}]}");
            ADD_FAILURE() << row.part;
        }
        catch (const ContentError& error)
        {
            EXPECT_NE(std::string(error.what()).find(row.reason), std::string::npos) << error.what();
        }
    }
}
