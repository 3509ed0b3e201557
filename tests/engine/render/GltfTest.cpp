/*
 * Builds a small glTF file in memory, loads it under a model name, places it through a template
 * and checks the pictures, bounds or error texts that follow. MakeStrip is the common source:
 * tests change its JSON before they load it, so they depend on the numbers of its accessors, nodes
 * and views. Loading has to come before the template that names "models/...". Each test holds a
 * TestWorld for as long as it runs.
 */
#include "support/Eye.h"
#include "support/TestWorld.h"

#include "engine/animation/BlendShapes.h"
#include "engine/content/Template.h"
#include "engine/files/Base64.h"
#include "engine/files/ContentError.h"
#include "engine/files/Json.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/meshes/Gltf.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace
{
/// A red strip, two metres high and half a metre wide. Its upper half hangs on a bone at its middle.
Json MakeStrip()
{
    // Holds the bytes of the one buffer. Its size before an append is the offset of the next view,
    // so a view has to be described before its bytes go in.
    std::string data;
    Json file{{"asset", {{"version", "2.0"}}}, {"scenes", {{{"nodes", {0, 1}}}}}};
    // Adds a view and an accessor together, which keeps their numbers equal: the first call makes
    // view 0 and accessor 0. `numbers` is how many floats make one element, so 24 floats of
    // positions with 3 each give a count of 8.
    const auto add = [&](const char* type, const std::vector<float>& values, int numbers) {
        file["bufferViews"].push_back(
            {{"buffer", 0}, {"byteOffset", data.size()}, {"byteLength", values.size() * sizeof(float)}});
        file["accessors"].push_back({{"bufferView", file["bufferViews"].size() - 1},
                                     {"componentType", 5126},
                                     {"count", values.size() / numbers},
                                     {"type", type}});
        data.append(reinterpret_cast<const char*>(values.data()), values.size() * sizeof(float));
    };
    std::vector<float> positions, joints, weights;
    // Height 1 comes twice because the halves don't share corners: 0 to 3 form the lower square, 4
    // to 7 the upper one. Each can then follow a bone of its own.
    for (const float height : {0.0f, 1.0f, 1.0f, 2.0f})
        for (const float x : {-0.25f, 0.25f})
        {
            positions.insert(positions.end(), {x, height, 0});
            // The current corner is already in `positions` here. The fourth corner makes 12 floats
            // and still gets joint 0, the fifth makes 15 and gets joint 1.
            joints.insert(joints.end(), {positions.size() > 12 ? 1.0f : 0.0f, 0, 0, 0});
            weights.insert(weights.end(), {1, 0, 0, 0});
        }
    add("VEC3", positions, 3);
    add("VEC4", joints, 4);
    add("VEC4", weights, 4);
    // One matrix for each joint, column by column. Root's changes nothing. Arm's moves by -1 along
    // y, which undoes the arm's own place at height 1, so the strip is straight while the bones
    // rest.
    add("MAT4",
        {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, -1, 0, 1},
        16);
    std::string corners; // both sides
    // The first 12 numbers are four triangles with one winding, the last 12 are the same triangles
    // turned round. The test of front sides relies on this order.
    for (const int corner : {0, 1, 2, 1, 3, 2, 4, 5, 6, 5, 7, 6, 2, 1, 0, 2, 3, 1, 6, 5, 4, 6, 7, 5})
        corners.push_back(static_cast<char>(corner));
    // The corner numbers take one byte each, so they can't go through `add`, which writes floats.
    // After its four calls this is view 4 and accessor 4, the number that "indices" names below.
    file["bufferViews"].push_back(
        {{"buffer", 0}, {"byteOffset", data.size()}, {"byteLength", corners.size()}});
    file["accessors"].push_back(
        {{"bufferView", 4}, {"componentType", 5121}, {"count", corners.size()}, {"type", "SCALAR"}});
    data += corners;
    // The text is encoded only now that all bytes are in: 480 of floats and 24 of corner numbers.
    file["buffers"] = {
        {{"byteLength", data.size()}, {"uri", "data:application/octet-stream;base64," + EncodeBase64(data)}}};
    // The scene lists nodes 0 and 1 only. Arm is reached through Root, which gives the path
    // "Root/Arm" that the tests look up.
    file["nodes"] = Json::parse(R"([ { "mesh": 0, "skin": 0 },
        { "name": "Root", "children": [2] }, { "name": "Arm", "translation": [0, 1, 0] } ])");
    file["skins"] = Json::parse(R"([ { "joints": [1, 2], "inverseBindMatrices": 3 } ])");
    file["materials"] = Json::parse(R"([ { "emissiveFactor": [1, 0, 0] } ])");
    file["meshes"] = Json::parse(R"([ { "primitives": [ { "indices": 4, "material": 0,
        "attributes": { "POSITION": 0, "JOINTS_0": 1, "WEIGHTS_0": 2 } } ] } ])");
    return file;
}
} // namespace

TEST(Gltf, MeshesBendWithTheirBones)
{
    const TestWorld world;
    LoadGltf("strip", MakeStrip().dump());
    Eye eye({0, 1, -4});
    GameObject& strip = Instantiate(ReadTemplate(R"({ "use": "models/strip" })", "strip"));
    // Takes a new picture on each call, so a check sees what was changed just before it.
    const auto isRed = [&](const Vector3& where) {
        eye.Look();
        return eye.GetColor(where).r > 0.2f;
    };
    // `right` is where the upper half lands when the arm turns by -90 degrees about z: 0.7 above
    // the bone at (0, 1) becomes 0.7 to its right.
    const Vector3 foot{0, 0.5f, 0}, top{0, 1.7f, 0}, right{0.7f, 1, 0};
    EXPECT_TRUE(isRed(foot));
    EXPECT_TRUE(isRed(top));
    EXPECT_FALSE(isRed(right));
    strip.GetTransform().FindChild("Root/Arm")->SetLocalRotation(Quaternion::Euler({0, 0, -90}));
    EXPECT_TRUE(isRed(foot));
    EXPECT_FALSE(isRed(top));
    EXPECT_TRUE(isRed(right));

    MeshRenderer& renderer = *strip.FindInChildren<MeshRenderer>();
    std::vector<Ref<Transform>> bones = renderer.GetBones();
    Transform& other = GameObject::Create("Other").GetTransform();
    // The new bone stands where the arm stood at rest, but without its turn. The upper half must
    // therefore be upright again, although the arm itself is still bent.
    other.SetPosition({0, 1, 0});
    // The list is a copy, so the swap has no effect on the renderer until SetBones hands it back.
    std::ranges::replace(bones, Ref(*strip.GetTransform().FindChild("Root/Arm")), Ref(other));
    renderer.SetBones(bones);
    EXPECT_TRUE(isRed(top)) << "it hangs on another bone";
    EXPECT_FALSE(isRed(right));
}

TEST(Gltf, TrianglesShowTheirFrontOnly)
{
    const TestWorld world;
    Json file = MakeStrip();
    file["accessors"][4]["count"] = 12; // those that face the file's z axis
    Eye eye({0, 1, -4});
    LoadGltf("front", file.dump());
    GameObject& strip = Instantiate(ReadTemplate(R"({ "use": "models/front" })", "front"));
    eye.Look();
    EXPECT_LT(eye.GetColor({0, 0.5f, 0}).r, 0.2f);
    // Half a turn about y brings the front to the eye. The strip is centred on that axis, so the
    // same point still lies on it.
    strip.GetTransform().SetRotation(Quaternion::Euler({0, 180, 0}));
    eye.Look();
    EXPECT_GT(eye.GetColor({0, 0.5f, 0}).r, 0.2f);
}

TEST(Gltf, MeshesChangeTheirShape)
{
    const TestWorld world;
    Json file = MakeStrip(); // its corners serve as moves as well: it grows to twice its size
    Json& mesh = file["meshes"][0];
    // Both shapes move each corner by its own position. At full weight one of them adds the whole
    // height once more.
    mesh["primitives"][0]["targets"] = Json::parse(R"([ { "POSITION": 0 }, { "POSITION": 0 } ])");
    mesh["weights"] = {0, 0};
    mesh["extras"] = {{"targetNames", {"large", "larger"}}};
    LoadGltf("growing", file.dump());
    GameObject& strip = Instantiate(ReadTemplate(R"({ "use": "models/growing" })", "growing"));
    const MeshRenderer& renderer = *strip.FindInChildren<MeshRenderer>();
    BlendShapes& shapes = *strip.FindInChildren<BlendShapes>();
    // Extents reach from the middle to the edge, so the height is twice their y.
    const auto height = [](const MeshRenderer& of) { return of.GetBounds().extents.y * 2; };
    World::RunFrame(0.02f);
    EXPECT_NEAR(height(renderer), 2, 0.01f);
    // Weights count in percent here. 50 and 100 add 0.5 and 1 times the height, so 2 metres become
    // 2 * (1 + 1.5) = 5.
    shapes.SetWeight(shapes.GetIndex("large"), 50);
    shapes.SetWeight(shapes.GetIndex("larger"), 100);
    World::RunFrame(0.02f);
    EXPECT_NEAR(height(renderer), 5, 0.01f);

    GameObject& copy = Instantiate(strip);
    DestroyNow(strip);
    // Index 1 is "larger". The copy must have taken over the 50 of "large", which leaves 2 * (1 +
    // 0.5) = 3, and must do so with the original gone.
    copy.FindInChildren<BlendShapes>()->SetWeight(1, 0);
    World::RunFrame(0.02f);
    EXPECT_NEAR(height(*copy.FindInChildren<MeshRenderer>()), 3, 0.01f) << "a copy has a form of its own";
}

TEST(Gltf, BakedMeshesKeepTheirPosture)
{
    const TestWorld world;
    LoadGltf("bending", MakeStrip().dump());
    // The children bear the names of the file's bones, so the rotation reaches the arm that bends
    // the mesh. The position of 5 must not show up in the baked mesh, whose bounds are expected
    // around x = 0.
    GameObject& strip = Instantiate(ReadTemplate(
        R"({ "use": "models/bending", "position": [5, 0, 0], "children": [ { "name": "Root", "children": [
             { "name": "Arm", "rotation": [0, 0, -90] } ] } ] })",
        "bending"));
    GameObject& still = GameObject::Create("Still");
    MeshRenderer& renderer = still.AddComponent<MeshRenderer>();
    renderer.mesh = strip.FindInChildren<MeshRenderer>()->BakeMesh();
    DestroyNow(strip);
    const Bounds bounds = renderer.GetBounds();
    // The upper half is a metre long and starts at the bone, so it ends at x = 1. Lying flat, it
    // reaches its half width above the bone: 1 + 0.25 = 1.25. The lower half still stands at 0.
    EXPECT_NEAR(bounds.center.x + bounds.extents.x, 1, 0.01f) << "the arm points to the right";
    EXPECT_NEAR(bounds.center.y + bounds.extents.y, 1.25f, 0.01f);
    EXPECT_NEAR(bounds.center.y - bounds.extents.y, 0, 0.01f);
}

TEST(Gltf, BadFilesAreRefusedWithTheReason)
{
    const TestWorld world;
    struct Case
    {
        // `place` is a JSON pointer, `value` is JSON text, hence the quotes within the path, and
        // `reason` is a part of the expected message.
        const char *place, *value, *reason;
    };
    // The huge numbers catch sums that wrap around: an offset of 2^64 - 4 plus 96 bytes would come
    // out as 92 in 64 bits. Others miss by one: 25 of 24 corner numbers, or 7 positions beside 8
    // joints. Child 1 of node 2 closes a ring, as node 2 is a child of node 1.
    for (const Case& row : {Case{"/accessors/0/count", "4000000000", "reaches beyond its data"},
                            {"/accessors/0/byteOffset", "18446744073709551612", "reaches beyond its data"},
                            {"/accessors/0/componentType", "7", "unknown kind of number"},
                            {"/bufferViews/0/byteLength", "18446744073709551615", "reaches beyond the data"},
                            {"/buffers/0/byteLength", "1000000", "less data than the file says"},
                            {"/buffers/0/uri", R"("../../secrets.bin")", "must be inside the file"},
                            {"/accessors/4/count", "25", "reaches beyond its data"},
                            {"/accessors/0/count", "7", "as corners"},
                            {"/nodes/2/children", "[1]", "hangs on itself"},
                            {"/skins/0/joints/1", "9", "things that it doesn't have"},
                            {"/meshes/0/primitives/0/mode", "1", "other things than triangles"},
                            {"/extensionsRequired", R"(["KHR_draco_mesh_compression"])", "KHR_draco"},
                            {"/meshes", "{}", "cannot use at()"}})
    {
        Json file = MakeStrip();
        // Writing through a pointer also creates a member that the strip lacks, such as "mode".
        file[Json::json_pointer(row.place)] = Json::parse(row.value);
        try
        {
            LoadGltf("bad", file.dump());
            // This notes the failure and goes on, so one row that loads doesn't hide the rows
            // after it.
            ADD_FAILURE() << row.place;
        }
        catch (const ContentError& error)
        {
            EXPECT_NE(std::string(error.what()).find(row.reason), std::string::npos)
                << row.place << ": " << error.what();
        }
    }
}
