/*
 * Measures the basic costs of the scene system: following references, copying and destroying
 * objects, running updates and routines, and finding components. Three small classes serve as the
 * load, and Prepare registers them and empties the world at the start of each case. Some cases
 * come in pairs, one by the engine's way and one by plain C++, so that the difference shows what
 * the engine adds: Ref against a bare pointer, a world frame against direct virtual calls,
 * GetComponent against a cast.
 */
#include "engine/content/Template.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Register.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <random>

namespace
{
class Idler : public Behaviour
{
public:
    float value = 1;
};

class Worker : public Behaviour
{
public:
    void Update() override { value += Time::delta; }
    // Does not end by itself: it adds 1, waits for the next frame and goes on until it is stopped
    // from outside.
    Routine Work()
    {
        for (;;)
        {
            value += 1;
            co_await NextFrame();
        }
    }
    float value = 1;
};

class Plate : public Behaviour
{
public:
    // The names given here are the ones a template may write, as Vehicle does with next, weights
    // and health.
    static void Describe(Class<Plate>& type)
    {
        type.Field("next", &Plate::next);
        type.Field("mesh", &Plate::mesh);
        type.Field("size", &Plate::size);
        type.Field("health", &Plate::health);
        type.Field("armour", &Plate::armour);
        type.Field("weights", &Plate::weights);
    }
    Ref<Plate> next;
    std::string mesh = "cube";
    Vector3 size;
    float health = 1, armour = 2;
    std::vector<float> weights;
};

// Has to come first in each case: a class must be known before a template names it, and objects
// left by the case before would add to the work of a frame.
void Prepare()
{
    RegisterSceneClasses();
    Register<Idler>();
    Register<Worker>();
    Register<Plate>();
    World::Clear();
}

template <class Pointer>
void Access(benchmark::State& state)
{
    Prepare();
    std::vector<Pointer> pointers;
    for (long i = 0; i < state.range(0); ++i)
        pointers.push_back(&GameObject::Create("Idler").AddComponent<Idler>());
    // Objects made in a row may also lie in a row in memory, and the shuffle breaks up that order.
    // The fixed seed gives both kinds of pointer the same one.
    std::ranges::shuffle(pointers, std::minstd_rand(7));
    for (auto _ : state)
    {
        float sum = 0;
        for (const Pointer& pointer : pointers)
            sum += pointer->value;
        // Without a use of the sum, the compiler could drop the loop.
        benchmark::DoNotOptimize(sum);
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(Access<Idler*>)->Arg(1000)->Arg(100000);
BENCHMARK(Access<Ref<Idler>>)->Arg(1000)->Arg(100000);

/// 60 objects, 80 components besides the transforms.
GameObject& Vehicle()
{
    // Made at the first call and shared by Clone and CloneAndDestroy; Prepare must have registered
    // Plate by then.
    static GameObject& made = []() -> GameObject& {
        std::string children;
        // With the tank, 59 children make 60 objects. The first 20 have two plates each, the other
        // 39 one and the tank one: 40 + 39 + 1 = 80.
        for (int i = 0; i < 59; ++i)
            children +=
                std::string(i ? "," : "") + R"({"name": "Plate)" + std::to_string(i) +
                R"(", "position": [1, 2, 3], "components": {"Plate": )" +
                (i < 20 ? R"([{"next": "#Plate3"}, {"weights": [1, 2]}])" : R"({"next": "#", "health": 5})") +
                "}}";
        return ReadTemplate(
            R"({"name": "Tank", "components": {"Plate": {}}, "children": [)" + children + "]}", "tank");
    }();
    return made;
}

void Clone(benchmark::State& state)
{
    Prepare();
    const GameObject& vehicle = Vehicle();
    for (auto _ : state)
    {
        GameObject& copy = Instantiate(vehicle);
        benchmark::DoNotOptimize(copy);
        // Clearing keeps the world from growing with each copy, and it is left off the clock so
        // that the copying alone is timed.
        state.PauseTiming();
        World::Clear();
        state.ResumeTiming();
    }
}
BENCHMARK(Clone)->Unit(benchmark::kMicrosecond);

void CloneAndDestroy(benchmark::State& state)
{
    Prepare();
    const GameObject& vehicle = Vehicle();
    for (auto _ : state)
    {
        // Here the destruction and an empty frame after it are on the clock, unlike in Clone.
        DestroyNow(Instantiate(vehicle));
        World::RunFrame(0);
    }
}
BENCHMARK(CloneAndDestroy)->Unit(benchmark::kMicrosecond);

void Updates(benchmark::State& state)
{
    Prepare();
    for (int i = 0; i < 10000; ++i)
        GameObject::Create("Worker").AddComponent<Worker>();
    for (auto _ : state)
        World::RunFrame(1 / 60.0f);
}
BENCHMARK(Updates)->Unit(benchmark::kMicrosecond);

void BareVirtualCalls(benchmark::State& state)
{
    Prepare();
    std::vector<Behaviour*> workers;
    for (int i = 0; i < 10000; ++i)
        workers.push_back(&GameObject::Create("Worker").AddComponent<Worker>());
    // The same 10,000 workers as in Updates, so what that case takes beyond this one is the
    // world's own work.
    for (auto _ : state)
        for (Behaviour* worker : workers)
            worker->Update();
}
BENCHMARK(BareVirtualCalls)->Unit(benchmark::kMicrosecond);

void RoutineSteps(benchmark::State& state)
{
    Prepare();
    for (int i = 0; i < 10000; ++i)
    {
        Worker& worker = GameObject::Create("Worker").AddComponent<Worker>();
        worker.StartRoutine(worker.Work());
        // Keeps Update out of the frame, so that the routine's step is the work left to measure.
        worker.SetEnabled(false);
    }
    for (auto _ : state)
        World::RunFrame(1 / 60.0f);
    state.SetItemsProcessed(state.iterations() * 10000);
}
BENCHMARK(RoutineSteps)->Unit(benchmark::kMicrosecond);

void RoutineStart(benchmark::State& state)
{
    Prepare();
    Worker& worker = GameObject::Create("Worker").AddComponent<Worker>();
    for (auto _ : state)
    {
        // Work is called again for each start, since each call makes a coroutine with a state of
        // its own. Stopping them all and the empty frame count in the time as well.
        for (int i = 0; i < 1000; ++i)
            worker.StartRoutine(worker.Work());
        worker.StopRoutines();
        World::RunFrame(0);
    }
    state.SetItemsProcessed(state.iterations() * 1000);
}
BENCHMARK(RoutineStart);

template <bool byClass>
void GetComponent(benchmark::State& state)
{
    Prepare();
    GameObject& object = GameObject::Create("Tank");
    // The worker is added after four plates, so a search in order passes these before it finds
    // him.
    for (int i = 0; i < 4; ++i)
        object.AddComponent<Plate>();
    object.AddComponent<Worker>();
    for (auto _ : state)
        if constexpr (byClass)
            benchmark::DoNotOptimize(&object.GetComponent<Worker>());
        else
            for (Component* component : object.GetComponents())
                if (auto* found = dynamic_cast<Worker*>(component))
                    benchmark::DoNotOptimize(found);
}
BENCHMARK(GetComponent<true>)->Name("GetComponent");
BENCHMARK(GetComponent<false>)->Name("GetComponentByCast");
} // namespace
