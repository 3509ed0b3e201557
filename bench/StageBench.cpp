// What 4,000 moving and 20,000 still primitives cost the main thread in each picture.
#include "support/Project.h"

#include "engine/Engine.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/RenderQuality.h"
#include "engine/render/meshes/Solid.h"
#include "engine/render/meshes/Stage.h"
#include "engine/scene/World.h"

#include <benchmark/benchmark.h>

#include <cmath>

namespace
{
// The first of every five parts is a cylinder, so 8 parts hold two cylinders and six bevels. Each
// part sits 0.2 above the one before it. Nothing here deletes the mesh, so it outlives the scene
// that is cleared after each run.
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

// The square root spreads the objects evenly over a disc: of 2,500 with a reach of 400, number 625
// lies at 200, so a quarter of them fill the inner quarter of the area. A count of 0 never gets to
// the division.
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

void CollectPicture(benchmark::State& state)
{
    const bool seesAll = state.range(0);
    Engine::Start(InProject("content"));
    Stage::Open();
    Scatter(MakeMesh(8), 2500, 400);
    const std::vector<Transform*> moving = Scatter(MakeMesh(12), 333, 200);
    Camera& camera = GameObject::Create("Eye").AddComponent<Camera>();
    camera.GetTransform().SetLocalPosition(seesAll ? Vector3{0, 60, -430} : Vector3{});
    camera.fieldOfView = seesAll ? 90.0f : 60.0f;
    RenderQuality::detail = seesAll ? 20 : 1; // so that nothing is too small to be drawn

    Batches batches;
    for (auto _ : state)
    {
        // So small a step changes every moving transform in each round, yet the picture stays
        // nearly the same from the first round to the last. The time for these moves is part of
        // the result.
        for (Transform* place : moving)
            place->SetLocalPosition(place->GetLocalPosition() + Vector3{0, 0, 0.001f});
        Stage::Refresh();
        // Emptied in each round, so that the count after the loop is that of the last picture
        // alone.
        batches.Clear();
        Stage::Collect(camera.GetView(), {}, batches);
    }
    std::size_t seen = 0;
    batches.Each([&](int, int, const InstanceList& list) { seen += list.count; });
    state.counters["seen"] = static_cast<double>(seen);
    // The detail is shared by the whole program, and the library may call this function several
    // times. Both lines keep one run from changing the next.
    RenderQuality::detail = 1;
    World::Clear();
}
BENCHMARK(CollectPicture)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);
} // namespace
