// What 4,000 moving and 20,000 still primitives cost the main thread in each frame.
#include "support/OffScreen.h"

#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Register.h"
#include "engine/render/RenderQuality.h"
#include "engine/render/Solid.h"
#include "engine/scene/Register.h"
#include "engine/scene/World.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>

namespace
{
// Stacks the parts 0.2 apart. Every fifth is a cylinder, counting from the first: of 8 parts,
// numbers 0 and 5.
Mesh& MakeMesh(int parts)
{
    Mesh& mesh = *new Mesh;
    mesh.distantBelow = 0;
    for (int i = 0; i < parts; ++i)
        mesh.AddPart(
            {.solid = i % 5 ? Solid::Bevel : Solid::Cylinder,
             .place = {{.2f, 0, 0}, {0, .2f, 0}, {0, 0, .2f}, {0, static_cast<float>(i) * 0.2f, 0}}});
    return mesh;
}

// Lays the objects out in a spiral of even density, as the square root keeps the number within a
// circle in step with its area. Of 2,500 objects with a reach of 400, number 625 stands 200 from
// the middle: a quarter of them on a quarter of the ground. The pointers returned are good only as
// long as the objects exist.
std::vector<Transform*> Scatter(Mesh& mesh, int count, float reach)
{
    std::vector<Transform*> places;
    for (int i = 0; i < count; ++i)
    {
        GameObject& object = GameObject::Create("Thing");
        const float turn = static_cast<float>(i) * 2.4f,
                    away = reach * std::sqrt(static_cast<float>(i) / static_cast<float>(count));
        object.GetTransform().SetLocalPosition({std::cos(turn) * away, 0, std::sin(turn) * away});
        MeshRenderer& renderer = object.AddComponent<MeshRenderer>();
        renderer.mesh = mesh;
        renderer.Refresh();
        places.push_back(&object.GetTransform());
    }
    return places;
}

double Now()
{
    return std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now().time_since_epoch())
        .count();
}

// Times three steps over 500 frames and prints the median of each, which a few slow frames can
// hardly shift. The total is the sum of these medians. If moving is empty, the same steps are
// timed for a scene at rest.
void Measure(const char* name, const Camera& camera, const std::vector<Transform*>& moving)
{
    std::vector<InstanceList> lists(Solid::GetAll().size());
    unsigned buffer = 0;
    glGenBuffers(1, &buffer);
    glBindBuffer(GL_ARRAY_BUFFER, buffer);
    std::vector<double> times[3];
    std::size_t seen = 0;
    for (int frame = 0; frame < 500; ++frame)
    {
        // Done before the clock starts, so the first time covers what Stage::Refresh does about
        // the moves and not the moves themselves.
        for (Transform* place : moving)
            place->SetLocalPosition(place->GetLocalPosition() + Vector3{0, 0, 0.001f});
        const double start = Now();
        Stage::Refresh();
        const double placed = Now();
        // Only the counts go back to zero, and the items stay as they are. That is why the upload
        // goes by count and not by the size of items.
        for (InstanceList& list : lists)
            list.count = 0;
        Stage::Collect(camera.GetView(), lists);
        const double collected = Now();
        // Begins anew in each frame, so the number printed is that of the last one.
        seen = 0;
        for (const InstanceList& list : lists)
        {
            glBufferData(GL_ARRAY_BUFFER, list.count * sizeof(Instance), list.items.data(), GL_STREAM_DRAW);
            seen += list.count;
        }
        times[0].push_back(placed - start);
        times[1].push_back(collected - placed);
        times[2].push_back(Now() - collected);
    }
    const auto median = [](std::vector<double>& values) {
        std::ranges::nth_element(values, values.begin() + values.size() / 2);
        return values[values.size() / 2];
    };
    const double place = median(times[0]), collect = median(times[1]), upload = median(times[2]);
    std::printf("%s: moved %.0f us, culled %.0f us, uploaded %.0f us, together %.0f us; %zu seen\n", name,
                place, collect, upload, place + collect + upload, seen);
}
} // namespace

int main()
{
    OffScreen screen(1280, 720);
    RegisterSceneClasses();
    RegisterRenderClasses();
    Stage::Open();
    // 2,500 objects of 8 parts make the 20,000 still primitives, and 333 of 12 parts make 3,996
    // moving ones.
    Scatter(MakeMesh(8), 2500, 400);
    const std::vector<Transform*> moving = Scatter(MakeMesh(12), 333, 200);
    GameObject& eye = GameObject::Create("Eye");
    Camera& camera = eye.AddComponent<Camera>();
    Measure("on the ground", camera, moving);
    // Above the field and 30 beyond its edge, to have all of it on one side of the camera.
    eye.GetTransform().SetLocalPosition({0, 60, -430});
    eye.GetTransform().SetLocalRotation(Quaternion::Euler({8, 0, 0}));
    camera.fieldOfView = 90;
    RenderQuality::detail = 20; // so that nothing is too small to be drawn
    Measure("everything in view", camera, moving);
    Measure("everything in view, nothing moves", camera, {});
    World::Clear();
}
