/*
 * Times rays against an island, rays against the hitboxes of soldiers, and steps of the physics
 * with ragdolls. Each case starts the engine, fills the world and prepares its rays or bodies
 * before the clock runs, and clears the world at its end. The two ray cases also report their
 * hits, which tells whether two runs had comparable work.
 */
#include "support/Project.h"
#include "support/SceneFiles.h"

#include "engine/Engine.h"
#include "engine/content/Template.h"
#include "engine/math/Random.h"
#include "engine/physics/Joint.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/physics/TerrainCollider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"

#include <benchmark/benchmark.h>

namespace
{
// Chooses from a square around the origin, not a circle, at height 0. With a reach of 1 it also
// serves as a level direction of uneven length, to be normalized later.
Vector3 GetPlace(float reach)
{
    return {Random::Range(-reach, reach), 0, Random::Range(-reach, reach)};
}

/// 10,000 rays at head height all over the island and its scenery: 60 metres along the ground, or down to it.
void RaysOverTheIsland(benchmark::State& state)
{
    Engine::Start(InProject("content"));
    OpenScene("island");
    Terrain& terrain = *World::FindAll<Terrain>().at(0);
    terrain.GetGameObject().AddComponent<TerrainCollider>();
    // Rays meet colliders, not renderers, so each renderer found gets a mesh collider here.
    for (const Ref<MeshRenderer>& renderer : World::FindAll<MeshRenderer>())
        renderer->GetGameObject().AddComponent<MeshCollider>();
    std::vector<Ray> rays;
    for (int i = 0; i < 10000; ++i)
    {
        Vector3 from = GetPlace(450);
        from.y = terrain.GetHeight(from.x, from.z) + 1.6f;
        // The slope depends on the level part, as the whole is normalized afterwards: (1, 0.05, 0)
        // climbs one in twenty, (0.5, 0.05, 0) one in ten.
        const Vector3 along = GetPlace(1) + Vector3{0, Random::Range(-0.05f, 0.05f), 0};
        rays.push_back({from, state.range(0) ? -Vector3::up : Normalize(along)});
    }
    int hits = 0;
    for (auto _ : state)
        for (const Ray& ray : rays)
            hits += Physics::Raycast(ray, 60).has_value();
    // Hits add up over all iterations, so this is the number per pass of 10,000 rays.
    state.counters["hits"] = static_cast<double>(hits) / static_cast<double>(state.iterations());
    World::Clear();
}
BENCHMARK(RaysOverTheIsland)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

/// A hundred soldiers of 12 hitboxes each. Rays of 300 metres: stray ones, or at a soldier.
void RaysAtHitboxes(benchmark::State& state)
{
    Engine::Start(InProject("content"));
    const GameObject& body = ReadTemplate(R"({ "use": "bodies/soldier" })", "bench");
    std::vector<Vector3> places;
    // The place goes into the list and to the soldier in one step, as emplace_back returns the new
    // element; the aimed rays below rely on that list.
    for (int i = 0; i < 100; ++i)
        Instantiate(body, {.position = places.emplace_back(GetPlace(100))});
    std::vector<Ray> rays;
    for (int i = 0; i < 10000; ++i)
    {
        const Vector3 from = GetPlace(100) + Vector3{0, 1.5f, 0};
        // Ray i aims at soldier i % 100, so each soldier gets 100 rays, between 0.6 and 1.8 above
        // his position and up to 0.3 to the side.
        const Vector3 at = state.range(0) ? places[i % 100] + Vector3{Random::Range(-0.3f, 0.3f),
                                                                      Random::Range(0.6f, 1.8f), 0}
                                          : from + GetPlace(1) + Vector3{0, Random::Range(-0.05f, 0.05f), 0};
        rays.push_back({from, Normalize(at - from)});
    }
    int hits = 0;
    std::size_t next = 0;
    for (auto _ : state)
        hits += Physics::Raycast(rays[++next % rays.size()], 300, Layer::Hitbox).has_value();
    // An iteration here is a single ray, so this is a share from 0 to 1.
    state.counters["hits"] = static_cast<double>(hits) / static_cast<double>(state.iterations());
    World::Clear();
}
BENCHMARK(RaysAtHitboxes)->Arg(0)->Arg(1);

/// A step of the physics with so many ragdolls on the ground, all awake.
void Ragdolls(benchmark::State& state)
{
    Engine::Start(InProject("content"));
    GameObject& ground = GameObject::Create("Ground");
    // For a box of unit size, a height of 2 centred on -1 puts the top at 0, half a unit below
    // where the ragdolls are placed.
    ground.GetTransform().SetPosition({0, -1, 0});
    ground.GetTransform().SetLocalScale({100, 2, 100});
    ground.AddComponent<BoxCollider>();
    const GameObject& ragdoll = ReadTemplate(R"({ "use": "ragdolls/soldier" })", "bench");
    // Rows of eight, 1.3 apart: number 10 stands at x = 2.6 and z = 1.3.
    for (int i = 0; i < state.range(0); ++i)
        Instantiate(ragdoll, {.position = Vector3{i % 8 * 1.3f, 0.5f, i / 8 * 1.3f}});
    for (const auto& joint : World::FindAll<ConfigurableJoint>()) // sprawling, as the fallen do
        joint->targetRotation =
            Quaternion::Euler({-15, 0, joint->GetTransform().GetLocalPosition().x < 0 ? 35.0f : -35.0f});
    const auto bodies = World::FindAll<Rigidbody>();
    Engine::Run(1);
    for (auto _ : state)
    {
        // Bodies at rest fall asleep and then cost next to nothing, so all are woken before each
        // step to keep the load even. The waking is part of the time.
        for (const auto& body : bodies)
            body->WakeUp();
        Physics::Step();
    }
    World::Clear();
}
BENCHMARK(Ragdolls)->Arg(1)->Arg(10)->Arg(50)->Unit(benchmark::kMicrosecond);
} // namespace
