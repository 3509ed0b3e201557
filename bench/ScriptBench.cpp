/*
 * Measures what Lua scripts cost the game: single lines, an event with script listeners, the start
 * of the script engine, and frames of a battle with scripts attached. AddScript is the common way
 * in, and turns a text into a running component on an object of its own. The scripts find soldiers
 * by name, so a soldier has to be created and named before the scripts that look for him wake up.
 */
#include "support/TestLevel.h"

#include "battle/ActorManager.h"
#include "battle/GameModeParameters.h"
#include "engine/scene/World.h"
#include "scripting/Running.h"
#include "scripting/ScriptEngine.h"
#include "scripting/ScriptSource.h"
#include "scripting/ScriptedBehaviour.h"
#include "scripting/bindings/Bindings.h"
#include "soldiers/Fighter.h"

#include <benchmark/benchmark.h>

namespace
{
ScriptedBehaviour& AddScript(const std::string& name, const std::string& text)
{
    auto& source = *new ScriptSource;
    source.file = "scripts/" + name + ".lua";
    source.text = text;
    GameObject& object = GameObject::Create(name);
    // The object is inactive while the component is added, so that the script does not wake before
    // its source is set; activating it then sets the script going.
    object.SetActive(false);
    auto& script = object.AddComponent<ScriptedBehaviour>();
    script.source = source;
    object.SetActive(true);
    return script;
}

/// A line of a script, a thousand times. What the loop costs by itself is the first case.
void RunLine(benchmark::State& state, const char* line)
{
    const TestLevel level;
    TestLevel::AddSoldier(0, {}).GetGameObject().name = "Ann";
    // The line becomes the body of a Lua loop and may use ann, up and i. Finding the soldier
    // happens once per call of Run, outside the loop, so its cost is spread over a thousand
    // rounds.
    ScriptedBehaviour& script = AddScript("Line", std::string(R"(
        local Line = behaviour("Line")
        function Line:Run()
            local ann, up = GameObject.Find("Ann"):GetComponent(Actor), Vector3.up
            for i = 1, 1000 do )") + line + " end end");
    // Looked up once before the timing, so that the loop pays for the call and not for the search
    // by name.
    const ScriptValue& run = script.GetMethod("Run");
    for (auto _ : state)
        script.Call(run);
    state.counters["each"] =
        benchmark::Counter(1000, benchmark::Counter::kIsIterationInvariantRate | benchmark::Counter::kInvert);
}
} // namespace

BENCHMARK_CAPTURE(RunLine, Nothing, "");
BENCHMARK_CAPTURE(RunLine, ReadNumber, "local x = ann.health");
BENCHMARK_CAPTURE(RunLine, WriteNumber, "ann.maxHealth = 500");
BENCHMARK_CAPTURE(RunLine, ReadVector, "local x = ann.position");
BENCHMARK_CAPTURE(RunLine, ReadObject, "local x = ann.transform");
BENCHMARK_CAPTURE(RunLine, CallMethod, "ann:IsWeaponUnholstered()");
// With a point in place of the colon, Lua passes no self; set beside CallMethod, this compares the
// two forms.
BENCHMARK_CAPTURE(RunLine, CallWithPoint, "ann.IsWeaponUnholstered()");
BENCHMARK_CAPTURE(RunLine, AddVectors, "local x = up + up");
BENCHMARK_CAPTURE(RunLine, ScaleVector, "local x = up * 2");
BENCHMARK_CAPTURE(RunLine, MakeVector, "local x = Vector3(1, 2, 3)");
BENCHMARK_CAPTURE(RunLine, Distance, "local x = Vector3.Distance(up, up)");

static void TellTenListeners(benchmark::State& state)
{
    const TestLevel level;
    Fighter& ann = TestLevel::AddSoldier(0, {});
    ann.GetGameObject().name = "Ann";
    // The first raw string ends right after the word Listener, so the number lands inside the
    // quotes of the Lua call: with i = 3 the script asks for the behaviour Listener3. Each of the
    // ten thus has a name of its own.
    for (int i = 0; i < 10; ++i)
        AddScript("Listener" + std::to_string(i), R"(
            local Listener = behaviour("Listener)" + std::to_string(i) +
                                                      R"(")
            function Listener:Awake() GameObject.Find("Ann"):GetComponent(Actor).onTakeDamage:AddListener(self, "OnHurt") end
            function Listener:OnHurt(soldier, source, info) end)");
    const DamageInfo info;
    for (auto _ : state)
        ann.onTakeDamage.Invoke(ann, ann, info);
}
BENCHMARK(TellTenListeners);

/// Everything that scripts see, and the sandbox of one mod.
static void StartScripts(benchmark::State& state)
{
    TestLevel::GetParameters(); // knows all classes
    World::Clear();
    for (auto _ : state)
    {
        // Lives for one iteration. It is destroyed at the end of the scope, after the clock has
        // been started again, so the time covers taking the engine down as well as building it.
        const ScriptEngine engine(&ExposeAll);
        state.PauseTiming();
        lua_State* const lua = Running::main;
        // The comma runs a full collection first and then returns the count in kilobytes, so that
        // garbage is not taken for memory in use.
        const auto measure = [&] { return lua_gc(lua, LUA_GCCOLLECT, 0), lua_gc(lua, LUA_GCCOUNT, 0); };
        const int before = measure();
        // Asked for between the two measurements and off the clock, so that the growth from one to
        // the other is the memory this mod takes.
        ScriptEngine::GetMod("");
        state.counters["kB"] = before;
        state.counters["kBEachMod"] = measure() - before;
        state.ResumeTiming();
    }
}
BENCHMARK(StartScripts)->Unit(benchmark::kMicrosecond);

/// Frames of a battle of 50 soldiers, without and with 200 scripts that look at a soldier in each.
static void RunScriptedBattle(benchmark::State& state)
{
    const TestLevel level;
    for (int i = 0; i < 50; ++i)
        TestLevel::AddSoldier(i % 2, {static_cast<float>(i - 25), 0, i % 2 ? 20.0f : -20.0f})
            .GetGameObject()
            .name = "Soldier" + std::to_string(i);
    lua_State* const lua = Running::main;
    const int before = lua_gc(lua, LUA_GCCOLLECT, 0) + lua_gc(lua, LUA_GCCOUNT, 0);
    // The watchers share the global count, which rises by one as each wakes, so 200 of them spread
    // over 50 soldiers, four to each: the first, the 51st, the 101st and the 151st all watch
    // Soldier0.
    for (int i = 0; i < state.range(0); ++i)
        AddScript("Watcher", R"(
            local Watcher = behaviour("Watcher")
            count = (count or 0)
            function Watcher:Awake()
                self.soldier = GameObject.Find("Soldier" .. count % 50):GetComponent(Actor)
                count = count + 1
                self.path, self.seen = Vector3.zero, 0
            end
            function Watcher:Update()
                local soldier = self.soldier
                if soldier.isDead then return end
                local position = soldier.position
                if Vector3.Distance(position, self.path) > 1 then
                    self.path = position + soldier.facingDirection * 2
                    self.seen = self.seen + 1
                end
                if soldier.health < 100 then soldier.health = soldier.health + Time.deltaTime end
            end)");
    TestLevel::Run(1);
    // Garbage from starting the scripts is cleared here, so that the timed frames do not pay for
    // it.
    lua_gc(lua, LUA_GCCOLLECT, 0);
    for (auto _ : state)
        World::RunFrame(1 / 60.0f);
    lua_gc(lua, LUA_GCCOLLECT, 0);
    // Growth of Lua's memory per script, from kilobytes to bytes: 100 kB more with 200 scripts
    // gives 512 each. Without scripts there is nothing to divide by.
    if (state.range(0))
        state.counters["bytesEach"] = static_cast<double>(lua_gc(lua, LUA_GCCOUNT, 0) - before) * 1024 /
                                      static_cast<double>(state.range(0));
}
// A battle changes as it goes on, so both cases run the same 600 frames, ten seconds of it.
BENCHMARK(RunScriptedBattle)->Arg(0)->Arg(200)->Iterations(600)->Unit(benchmark::kMicrosecond);
