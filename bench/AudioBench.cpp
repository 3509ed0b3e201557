/*
 * Times three parts of the sound system: the update of a frame with 300 looping sources, the
 * loading of a folder of clips, and the reading of each listed sound. The first builds a scene,
 * and clears it and closes the voices at its end; the other two work on files and keep no clips
 * from one iteration to the next.
 */
#include "support/Project.h"

#include "engine/Engine.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/Sounds.h"
#include "engine/content/Content.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

#include <benchmark/benchmark.h>

namespace
{
/// 300 engines and footsteps around the listener: a frame's work without the mixing, which has its own
/// thread.
void ABattleIsHeard(benchmark::State& state)
{
    Engine::Start(InProject("content"));
    // Chosen before the first source plays, so that the same scene is timed with a loopback output
    // (1) and without one (0).
    state.range(0) ? Voices::OpenLoopback() : Voices::Close();
    GameObject::Create("Ears").AddComponent<AudioListener>();
    for (int i = 0; i < 300; ++i)
    {
        GameObject& object = GameObject::Create("Source");
        // Sources form a strip seven wide: number 10 stands at (10, 0, 3).
        object.GetTransform().SetPosition({static_cast<float>(i), 0, static_cast<float>(i % 7)});
        AudioSource& source = object.AddComponent<AudioSource>();
        source.clip = dynamic_cast<AudioClip*>(Content::Find(i % 2 ? "sounds/engine-car" : "sounds/waves"));
        source.output = dynamic_cast<AudioMixerGroup*>(Content::Find("mixers/world/combatFar"));
        source.loop = true;
        source.Play();
    }
    for (auto _ : state)
        Sounds::Update();
    World::Clear();
    Voices::Close();
}

void DecodeEverySound(benchmark::State& state)
{
    // The clips are loaded anew in each iteration, so the time includes the loading as well as the
    // read.
    for (auto _ : state)
        for (const std::string& name : Content::List("sounds"))
            AudioClip::Load(InProject("content/sounds/") + name + ".ogg").Read(0, 15 * 44100);
}

void OpenEverySound(benchmark::State& state)
{
    for (auto _ : state)
        AudioClip::LoadFolder(InProject("content/sounds"), "bench");
}

BENCHMARK(ABattleIsHeard)->ArgName("card")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);
BENCHMARK(OpenEverySound)->Unit(benchmark::kMillisecond)->Iterations(3);
BENCHMARK(DecodeEverySound)->Unit(benchmark::kMillisecond)->Iterations(3);
} // namespace
