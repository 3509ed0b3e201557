// Shows in one picture what the reference scenes don't need: a crater, an explosion in flight, meshes made at
// run time, lines, a trail, a body that only casts its shadow, a held weapon in a camera of its own, a live
// minimap, HUD.
#include "support/OffScreen.h"
#include "support/Project.h"
#include "support/SceneFiles.h"

#include "core/TeamPaint.h"
#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/files/File.h"
#include "engine/platform/CommandLine.h"
#include "engine/render/Camera.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Picture.h"
#include "engine/render/Terrain.h"
#include "engine/render/painters/Painter.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"

#include <algorithm>
#include <cmath>

namespace
{
// Most things are placed relative to this point. Its y is 0, not the height of the ground, which
// Put looks up.
constexpr Vector3 middle{-29, 0, -118};

GameObject& Open(const std::string& json)
{
    return Instantiate(ReadTemplate(json, "gallery"));
}

// Stands the object on the ground as it is at the time of the call, so digging has to come before
// whatever should stand in the hole.
GameObject& Put(const Terrain& terrain, const std::string& json, float x, float z)
{
    const Vector3 at{middle.x + x, terrain.GetHeight(middle.x + x, middle.z + z), middle.z + z};
    return Instantiate(ReadTemplate(json, "gallery"), {.position = at});
}

/// Lowers the ground and bares the earth, as a bomb does.
void DigCrater(Terrain& terrain, const Vector3& at, float radius)
{
    // Shared by the heights and the weights of the ground, whose grids can differ in resolution:
    // reads a square block, changes it and writes it back.
    const auto dig = [&](int side, float deepest, const auto& read, const auto& write) {
        // A side of n samples spans n - 1 cells. With a size of 400 and 401 samples, a cell is 1;
        // a radius of 8 then reaches 9 samples and makes a block of 19 by 19.
        const float cell = terrain.size / static_cast<float>(side - 1);
        const int reach = static_cast<int>(radius / cell) + 1;
        // The terrain is centred on the origin, so half its size turns a position into a distance
        // from its edge. In that example, x = -34 becomes sample 166.
        const int x = static_cast<int>(std::lround((at.x + terrain.size / 2) / cell)),
                  z = static_cast<int>(std::lround((at.z + terrain.size / 2) / cell));
        const Terrain::Block block{x - reach, z - reach, reach * 2 + 1, reach * 2 + 1};
        std::vector<float> values(static_cast<std::size_t>(block.width) * block.depth);
        read(block, values.data());
        for (int i = 0; i < static_cast<int>(values.size()); ++i)
        {
            // Distance from the middle as a part of the radius: 0 in the centre, 1 at the rim.
            // Rows follow each other in the array, hence the remainder for x and the quotient for
            // z.
            const float away = std::hypot(static_cast<float>(i % block.width - reach),
                                          static_cast<float>(i / block.width - reach)) *
                               cell / radius;
            // A bowl that fades out smoothly. For -1.2, the middle sinks by 1.2, half the radius
            // by 0.9 and the rim by nothing; the corners of the block beyond it keep their values.
            values[i] += deepest * std::max(0.0f, 1 - away * away);
        }
        write(block, values.data());
    };
    dig(
        terrain.GetSide(), -1.2f, [&](const auto& b, float* v) { terrain.GetHeights(b, v); },
        [&](const auto& b, const float* v) { terrain.SetHeights(b, v); });
    // Here the value is raised, on layer 0. The sum gains at least 1 up to about 0.58 of the
    // radius, then less towards the rim.
    dig(
        terrain.GetWeightSide(), 1.5f, [&](const auto& b, float* v) { terrain.GetWeights(0, b, v); },
        [&](const auto& b, const float* v) { terrain.SetWeights(0, b, v); });
}

/// Winding stairs, each step in a colour of its own.
void AddStairs(Terrain& terrain)
{
    Mesh::Triangles triangles;
    constexpr int steps = 14;
    for (int i = 0; i < steps; ++i)
        for (int corner = 0; corner < 8; ++corner)
        {
            // The bits of the corner choose its place: 1 for the later angle, 2 for the outer
            // edge, 4 for the top. Corner 6 of step 3 is thus at angle 1.05, 2.2 from the axis and
            // 1 high.
            const float turn = static_cast<float>(i + (corner & 1)) * 0.35f, away = corner & 2 ? 2.2f : 0.3f;
            triangles.positions.push_back({std::cos(turn) * away,
                                           static_cast<float>(i) * 0.25f + (corner & 4 ? 0.25f : 0.0f),
                                           std::sin(turn) * away});
            // Each step has eight corners of its own, even where it touches the next, so colours
            // don't run from one into the other.
            triangles.colors.push_back(
                Lerp(Color{0.95f, 0.8f, 0.35f, 1}, {0.3f, 0.6f, 0.55f, 1}, static_cast<float>(i) / steps));
        }
    // Two triangles for each of the six sides. Their winding may be mixed, as it is put right
    // below.
    constexpr int faces[][3] = {{4, 6, 5}, {5, 6, 7}, {0, 1, 2}, {1, 3, 2}, {0, 4, 1}, {1, 4, 5},
                                {2, 3, 6}, {3, 7, 6}, {0, 2, 4}, {2, 6, 4}, {1, 5, 3}, {3, 5, 7}};
    for (int step = 0; step < steps; ++step)
        for (const auto& [a, b, c] : faces)
        {
            const Vector3* const p = &triangles.positions[step * 8];
            // Corners 0 and 7 are opposite, so half their sum is the middle of the step. If the
            // normal points towards it, b and c are swapped to turn the triangle outward.
            const bool isOutward = Dot(Cross(p[b] - p[a], p[c] - p[a]), p[a] - (p[0] + p[7]) * 0.5f) > 0;
            for (const int corner : {a, isOutward ? b : c, isOutward ? c : b})
                triangles.corners.push_back(step * 8 + corner);
        }
    Mesh& mesh = *new Mesh;
    mesh.SetTriangles(triangles);
    MeshRenderer& renderer = Put(terrain, R"({"name":"Stairs","components":{"MeshRenderer":{}}})", 10, 7)
                                 .GetComponent<MeshRenderer>();
    renderer.mesh = mesh;
    // The renderer was made without a mesh, so it is refreshed once it has one.
    renderer.Refresh();
}

void AddLines(Terrain& terrain)
{
    LineRenderer& ring =
        Open(R"({"name":"Ring","components":{"LineRenderer":{"loop":true,"startWidth":0.12,"endWidth":0.12,
        "startColor":"#ffbb00","endColor":"#ffbb00"}}})")
            .GetComponent<LineRenderer>();
    // Forty points at 0.157 each make 6.28, just short of a full turn; the loop closes the rest.
    // Each takes the height of the ground below it, so that the ring follows the slope around the
    // stairs.
    for (int i = 0; i < 40; ++i)
    {
        const float turn = static_cast<float>(i) * 0.157f, x = middle.x + 10 + std::cos(turn) * 3,
                    z = middle.z + 7 + std::sin(turn) * 3;
        ring.positions.push_back({x, terrain.GetHeight(x, z) + 0.15f, z});
    }
}

void AddCameras(GameObject& eye, Picture& picture, Picture& map)
{
    Camera& main = eye.GetComponent<Camera>();
    main.target = picture;
    // The main camera leaves out the layer of the held weapon, and the hand's camera draws just
    // that layer. Otherwise the weapon would appear twice.
    main.cullingMask = ~Layer::FirstPerson;
    main.shadowRange = 40;
    main.fieldOfView = 60;
    // Draws into the same picture as the main camera but clears just the depth, so the scene stays
    // and can't cover the weapon.
    GameObject& hand = Open(
        R"({"name":"Hand","layer":"FirstPerson","components":{"Camera":{"clear":"depth","depth":1,"fieldOfView":50,
        "cullingMask":"FirstPerson","shadowRange":0}},"children":[{"use":"models/rifle","layer":"FirstPerson","position":[0.165,-0.225,0.54],
        "rotation":[-1,-5,0],"components":{"MeshRenderer":{"palette":"content:palettes/blue"}}}]})");
    hand.GetTransform().SetParent(&eye.GetTransform(), false);
    hand.GetComponent<Camera>().target = picture;
    // Looks straight down from above the middle, into a picture of its own.
    Open(
        R"({"name":"Map","position":[-29,300,-118],"rotation":[90,0,0],"components":{"Camera":{"orthographic":true,
        "orthographicSize":110,"depth":-1,"shadowRange":150}}})")
        .GetComponent<Camera>()
        .target = map;
}

void Show(const std::string& file)
{
    OffScreen screen(1280, 720);
    Engine::Start(InProject("content"));
    Painter painter;
    Picture &picture = Picture::Create(1280, 720, 4), &map = Picture::Create(256, 256, 4);
    // Added under a content name before the HUD is opened, so that content can refer to the live
    // map by that name.
    Content::Add("pictures/map", map);
    OpenScene("island");
    // The scene has to hold at least one terrain and one camera, as at(0) throws otherwise. Its
    // camera is reused as the eye.
    Terrain& terrain = *World::FindAll<Terrain>().at(0);
    GameObject& eye = World::FindAll<Camera>().at(0)->GetGameObject();
    eye.GetTransform().SetPosition({-31, terrain.GetHeight(-31, -134) + 1.7f, -134});
    eye.GetTransform().SetRotation(Quaternion::Euler({3, 8, 0}));
    AddCameras(eye, picture, map);
    // Before the frames run, so that the explosion, put at the same spot, finds the lowered
    // ground.
    DigCrater(terrain, middle + Vector3{-5, 0, 8}, 8);
    AddStairs(terrain);
    AddLines(terrain);
    Put(terrain,
        R"({"use":"models/figure","components":{"MeshRenderer":{"palette":"content:palettes/blue"}}})", 1.5f,
        -6);
    Put(terrain,
        R"({"use":"models/figure","components":{"MeshRenderer":{"palette":"content:palettes/red","shadows":"only"}}})",
        3.5f, -6);

    GameObject& rocket = Open(
        R"({"name":"Rocket","components":{"MeshRenderer":{"mesh":"content:meshes/sphere","color":"#c7a93c"},
        "TrailRenderer":{"lifetime":2,"startColor":"#ffffff","endColor":"#ffffff00","startWidth":0.1,"endWidth":0.6}}})");
    // One second in 60 frames. The trail lasts 2, so none of it has faded away by the end.
    for (int frame = 0; frame < 60; ++frame)
    {
        const float t = static_cast<float>(frame) / 60;
        // A flat parabola: x goes from -14 to almost 12, while y rises from 14 to a peak of 23 at
        // frame 30 and falls again.
        rocket.GetTransform().SetPosition(middle + Vector3{-14 + 26 * t, 14 + 9 * t * (1 - t) * 4, 20});
        // Started late on purpose: 16 frames remain, so the picture catches it after about 0.27
        // seconds.
        if (frame == 44)
            Put(terrain, ReadFile(InProject("content/effects/explosion.json")), -5, 8);
        World::RunFrame(1 / 60.0f);
    }
    Open(ReadFile(InProject("content/ui/hud.json"))).GetComponent<Canvas>().paint = PaintTeam;
    // Drawn after the last frame and right before the cameras, as a vertical line above the
    // stairs.
    LineRenderer::DrawOnce(middle + Vector3{10, 16, 7}, middle + Vector3{10, 10, 7}, {0.2f, 0.9f, 0.5f, 1},
                           0.1f);
    // The canvases go over what the cameras drew, so they are added after it and before the
    // picture is saved.
    painter.DrawAll();
    AddCanvases(picture);
    picture.Save(file);
    // The world goes before the pictures, since its cameras still have them as targets.
    World::Clear();
    DestroyNow(picture);
    DestroyNow(map);
    World::Clear();
}
} // namespace

int main(int count, char** arguments)
{
    std::string file;
    CommandLine line("Shows in one picture what the reference scenes don't need.");
    line.AddWord("FILE", file, "the picture, a PNG file");
    return line.Run(count, arguments, [&] { Show(file); });
}
