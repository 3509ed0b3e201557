/*
 * Makes particle systems from templates, moves the engine on in fixed steps and compares the
 * number in flight with what rate, distance and lifetime give.
 */
#include "support/Project.h"

#include "engine/Engine.h"
#include "engine/content/Template.h"
#include "engine/render/Particles.h"
#include "engine/render/meshes/Stage.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

namespace
{
// Puts the fields between the braces of a Particles component, so they are JSON members without
// braces of their own.
Particles& Make(const std::string& fields)
{
    return Instantiate(ReadTemplate(R"({ "components": { "Particles": {)" + fields + "} } }", "particles"))
        .GetComponent<Particles>();
}
} // namespace

TEST(Particles, FlyAsOftenAndAsLongAsTheyShould)
{
    Engine::Start(InProject("content"));
    Stage::Open();
    // 20 a second that live for 0.5 seconds keep 10 in flight. The dust gets 2 for each metre and
    // outlives the test.
    Particles& steady = Make(R"("rate": 20, "lifetime": 0.5, "variation": 0)");
    Particles& dust = Make(R"("rate": 0, "rateOverDistance": 2, "lifetime": 9, "variation": 0)");
    Particles& burst = Make(R"("rate": 0, "burst": 7, "isLooping": false, "duration": 0.1, "lifetime": 0.3,
                               "variation": 0, "endsObject": true)");
    EXPECT_EQ(burst.GetParticleCount(), 7);
    for (int frame = 0; frame < 60; ++frame)
    {
        // A twelfth of a metre each frame makes 5 metres after 60 frames, hence 10 specks of dust.
        dust.GetTransform().SetPosition({static_cast<float>(frame + 1) / 12, 0, 0});
        Engine::Run(1 / 60.0f);
    }
    EXPECT_NEAR(steady.GetParticleCount(), 10, 1);
    EXPECT_NEAR(dust.GetParticleCount(), 10, 1);
    EXPECT_EQ(World::FindAll<Particles>().size(), 2) << "the burst takes its object along";

    steady.Stop();
    // 0.2 seconds are less than the lifetime of 0.5; together with the next 0.5 they exceed it.
    Engine::Run(0.2f);
    EXPECT_TRUE(steady.IsAlive()) << "what flies lives on";
    Engine::Run(0.5f);
    EXPECT_FALSE(steady.IsAlive());
    steady.Simulate(3);
    EXPECT_TRUE(steady.IsPaused());
    EXPECT_NEAR(steady.GetParticleCount(), 10, 1);
    steady.Clear();
    EXPECT_EQ(steady.GetParticleCount(), 0);
    Stage::Open(false);
    World::Clear();
}
