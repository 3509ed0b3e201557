/*
 * Runs one Lua class of a mod as a component of the game. Awake runs the source, takes the class
 * table as prototype, makes the instance self and looks up the methods; from then on the engine's
 * events go through Call, which hands self over as the first argument. Call, Observe and Step do
 * nothing once isStopped is set or the mod is off. A reload clears isStopped and looks up the
 * remembered methods again. Coroutines run as engine routines that resume a Lua thread step by
 * step.
 */
#include "scripting/ScriptedBehaviour.h"

#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/ui/Graphic.h"
#include "game/GameManager.h"
#include "mods/MutatorEntry.h"
#include "scripting/Crossing.h"
#include "scripting/Limits.h"
#include "scripting/Running.h"
#include "scripting/ScriptEngine.h"
#include "scripting/ScriptError.h"
#include "scripting/ScriptSource.h"
#include "scripting/TypeRegistry.h"
#include "scripting/console/ScriptConsole.h"

#include <unordered_map>

namespace
{
// FillInstance adds the entry and OnDestroy takes it out; Find and FromSelf read it to get from a
// table back to its component.
std::unordered_map<const void*, Ref<ScriptedBehaviour>> behaviourOf; // by its instance table

/// on_hit -> onHit
std::string ToCamelCase(const std::string& name)
{
    std::string result;
    // An underscore is dropped and the letter after it raised, unless it leads the name:
    // late_update gives lateUpdate, while _x stays _x because i has to exceed 1.
    for (std::size_t i = 0; i < name.size(); ++i)
        if (name[i] != '_' || i == 0)
            result += i > 1 && name[i - 1] == '_' ? static_cast<char>(std::toupper(name[i])) : name[i];
    return result;
}

std::string Capitalised(std::string name)
{
    name[0] = static_cast<char>(std::toupper(name[0]));
    return name;
}

template <class T>
void Set(const ScriptValue& table, const std::string& field, const T& value)
{
    lua_State* const lua = Running::now;
    table.Push(lua);
    lua_pushlstring(lua, field.data(), field.size());
    Crossing<T>::Push(lua, value);
    // Set raw, so that no metatable of the script's class can divert the write.
    lua_rawset(lua, -3);
    lua_pop(lua, 1);
}

void SetTarget(const ScriptValue& table, const NamedTarget& target)
{
    Object* found = target.value.Find();
    // A component's name narrows the target to what FindIn gives, and if that is nothing the
    // target is left out. A name that ClassInfo doesn't know leaves the object itself.
    if (found && !target.component.empty())
        if (const ClassInfo* const kind = ClassInfo::Find(target.component))
            found = kind->FindIn(*found);
    if (target.name.empty() || !found)
        return;
    lua_State* const lua = Running::now;
    table.Push(lua);
    lua_pushlstring(lua, target.name.data(), target.name.size());
    // The lookup uses up one copy of the name; the other stays below as the key for the lua_rawset
    // at the end.
    lua_pushvalue(lua, -1);
    lua_rawget(lua, -3);
    if (!lua_isnil(lua, -1))
        throw std::invalid_argument("two targets are called " + target.name);
    lua_pop(lua, 1);
    PushObject(lua, FindTypeOf(*found), found);
    lua_rawset(lua, -3);
    lua_pop(lua, 1);
}

/// What a function returns, how that reads, and whether it equals an older value.
int Watch(lua_State* lua)
{
    // The arguments are the method, self and the older value. Turning the result into text and
    // comparing it may run the script's own metamethods, so both happen in here, within the call
    // that ScriptEngine::Call makes, and not after it.
    lua_pushvalue(lua, 1);
    lua_pushvalue(lua, 2);
    lua_call(lua, 1, 1);
    luaL_tolstring(lua, -1, nullptr);
    lua_pushboolean(lua, lua_compare(lua, -2, 3, LUA_OPEQ));
    return 3;
}

/// What a coroutine has yielded.
Wait TakeWait(lua_State* coroutine)
{
    // The topmost yielded value decides: a WaitForSeconds gives its seconds, anything else means
    // the next frame.
    const bool hasTime =
        lua_isuserdata(coroutine, -1) && &TypeAt(coroutine, -1) == scriptTypeOf<WaitForSeconds>;
    const Wait wait = hasTime ? Seconds(Unbox<WaitForSeconds>(coroutine, -1).seconds) : NextFrame();
    // What was yielded has to go before the next lua_resume, which expects only its own arguments
    // there.
    lua_settop(coroutine, 0);
    return wait;
}

void LogFailure(lua_State* coroutine)
{
    lua_State* const lua = Running::now;
    // Null when the script raised something that is neither text nor a number, such as a table.
    const char* const text = lua_tostring(coroutine, -1);
    luaL_traceback(lua, coroutine, ((text ? text : "an error") + std::string(" (in coroutine)")).c_str(), 0);
    ScriptConsole::LogError(std::string(lua_tostring(lua, -1)).substr(0, 4000));
    lua_pop(lua, 1);
}

/// The first of some names that a class has. It may inherit through a function of the script's own.
int FindFirst(lua_State* lua)
{
    for (int name = 2; lua_gettop(lua) >= name; ++name)
    {
        lua_pushvalue(lua, name);
        // This honours __index and may therefore run script code, which is why the search is a Lua
        // function of its own for ScriptEngine::Call.
        lua_gettable(lua, 1);
        if (lua_isfunction(lua, -1))
            return 1;
        lua_pop(lua, 1);
    }
    return 0;
}
} // namespace

void NamedTarget::Describe(Class<NamedTarget>& type)
{
    type.Field("name", &NamedTarget::name);
    type.Field("value", &NamedTarget::value);
    type.Field("component", &NamedTarget::component);
}

void ScriptedBehaviour::Describe(Class<ScriptedBehaviour>& type)
{
    type.Field("source", &ScriptedBehaviour::source);
    type.Field("behaviour", &ScriptedBehaviour::behaviour);
    type.Field("targets", &ScriptedBehaviour::targets);
    type.Field("sourceMutator", &ScriptedBehaviour::sourceMutator).Unsaved();
}

ModScripts& ScriptedBehaviour::GetMod()
{
    // Looked up at the first use and kept from then on; source has to be set by that time.
    return *(modScripts ? modScripts : modScripts = &ScriptEngine::GetMod(source->file));
}

void ScriptedBehaviour::Awake()
{
    // isInitialized then stays false: OnEnable and OnDisable pass over the script, and Start
    // throws.
    if (!Running::now) // it woke before the game's managers
        return;
    // The source comes first, because MakeInstance looks for the class among the mod's globals.
    ScriptEngine::Run(*source);
    MakeInstance();
    if (self)
        FillInstance();
    ScriptEngine::OnReloaded().AddListener(*this, [this] { OnReloaded(); });
    isInitialized = true;

    // These pointers stay good because a std::map doesn't move its entries. A reload writes the
    // new function into the same entry, so they needn't be fetched again.
    update = &GetMethod("update");
    lateUpdate = &GetMethod("late_update");
    fixedUpdate = &GetMethod("fixed_update");
    Call(GetMethod("awake"));
}

void ScriptedBehaviour::FillInstance()
{
    behaviourOf[self.GetIdentity()] = this;
    Set<GameObject>(self, "gameObject", GetGameObject());
    Set<Transform>(self, "transform", GetTransform());
    Set<ScriptedBehaviour>(self, "script", *this);
    lua_newtable(Running::now);
    // The reference keeps the new table alive once it has left the stack.
    const ScriptValue table(Running::now, -1);
    lua_pop(Running::now, 1);
    for (const NamedTarget& target : targets)
        SetTarget(table, target);
    Set(self, "targets", table);
}

/// Leaves on the stack what makes an instance, or tells why there is no such thing.
const char* ScriptedBehaviour::FindMaker(const std::string& name)
{
    lua_State* const lua = Running::now;
    GetMod().globals.Push(lua);
    lua_pushstring(lua, name.c_str());
    lua_rawget(lua, -2);
    if (!lua_istable(lua, -1))
        return lua_isnil(lua, -1) ? "no such table exists" : "class is not a table";
    prototype = ScriptValue(lua, -1);
    lua_pushstring(lua, "new");
    lua_rawget(lua, -2);
    // Only a new written in Lua counts. Otherwise the metatable's __call is tried, and
    // luaL_getmetafield pushes it on top, so either way the maker is the topmost value.
    const bool hasNew = lua_isfunction(lua, -1) && !lua_iscfunction(lua, -1);
    return hasNew || luaL_getmetafield(lua, -2, "__call") ? nullptr : "no new/__call function";
}

void ScriptedBehaviour::MakeInstance()
{
    lua_State* const lua = Running::now;
    const std::string name = behaviour.empty() ? source->GetName() : behaviour;
    // FindMaker leaves a different number of values for each outcome, so the old height is noted
    // here and restored at the end.
    const int top = lua_gettop(lua);
    if (const char* const problem = FindMaker(name))
        ScriptConsole::LogException("Unable to instantiate class '" + name + "': " + problem);
    else
    {
        // The class table is the maker's one argument, as in Class:new(). If the answer isn't a
        // table, self stays empty and FillInstance is left out.
        prototype.Push(lua);
        ScriptEngine::Call(GetMod(), lua, 1, 1);
        self = lua_istable(lua, -1) ? ScriptValue(lua, -1) : ScriptValue();
    }
    lua_settop(lua, top);
}

const ScriptValue& ScriptedBehaviour::GetMethod(const std::string& name)
{
    // A name without a method keeps its empty entry, so it is searched for once and then not again
    // until a reload.
    const auto [entry, isNew] = methods.try_emplace(name);
    if (isNew && !name.empty())
        FindMethod(name, entry->second);
    return entry->second;
}

void ScriptedBehaviour::FindMethod(const std::string& name, ScriptValue& method)
{
    if (!prototype || isStopped || !Running::now)
        return;
    lua_State* const lua = Running::now;
    const std::string camelCase = ToCamelCase(name);
    lua_pushcfunction(lua, &FindFirst);
    prototype.Push(lua);
    // With the class table these make the five arguments of the call. Without an underscore two
    // repeat the others: update gives Update, update, update, Update.
    for (const std::string& spelling : {Capitalised(camelCase), camelCase, name, Capitalised(name)})
        lua_pushlstring(lua, spelling.data(), spelling.size());
    if (ScriptEngine::Call(GetMod(), lua, 5, 1) == ScriptEngine::Outcome::Stopped)
        Stop();
    // If the answer is nil the value becomes empty, by which Call knows that there is nothing to
    // run.
    method = ScriptValue(lua, -1);
    lua_pop(lua, 1);
}

/// Its class has got new functions. They replace the old ones wherever somebody keeps them.
void ScriptedBehaviour::OnReloaded()
{
    // This has to come before the loop, as FindMethod returns at once for a stopped script.
    isStopped = false; // its mistake may be mended
    for (auto& [name, method] : methods)
        FindMethod(name, method);
    for (const std::shared_ptr<ValueMonitor>& monitor : monitors)
        monitor->ReadFirstValue(*this);
}

bool ScriptedBehaviour::Call(const ScriptValue& method, std::initializer_list<ScriptArgument> arguments)
{
    if (!method || isStopped || !Running::now) // the last when everything ends
        return false;
    // Forget sets isStopped too, so later calls already end at the check above.
    if (GetMod().isOff)
        return Forget(), false;
    lua_State* const lua = Running::now;
    const Loans loans;
    lua_checkstack(lua, static_cast<int>(arguments.size()) + 10);
    method.Push(lua);
    self.Push(lua);
    for (const ScriptArgument& argument : arguments)
        argument.push(lua, argument.value);
    // Self counts as well: two arguments make a count of 3.
    const int count = static_cast<int>(arguments.size()) + 1;
    if (ScriptEngine::Call(GetMod(), lua, count, 1) == ScriptEngine::Outcome::Stopped)
        Stop();
    const bool answer = lua_toboolean(lua, -1);
    lua_pop(lua, 1);
    return answer;
}

ScriptedBehaviour::Observation ScriptedBehaviour::Observe(const ScriptValue& method,
                                                          const ScriptValue& before)
{
    if (!method || isStopped || !Running::now || GetMod().isOff)
        return {before, "", true};
    lua_State* const lua = Running::now;
    lua_pushcfunction(lua, &Watch);
    method.Push(lua);
    self.Push(lua);
    before.Push(lua);
    Observation seen{before, "", true};
    const ScriptEngine::Outcome outcome = ScriptEngine::Call(GetMod(), lua, 3, 3);
    // Value and text are copied before the pop below, since the text belongs to a Lua string on
    // the stack.
    if (outcome == ScriptEngine::Outcome::Done)
        seen = {ScriptValue(lua, -3), lua_tostring(lua, -2), static_cast<bool>(lua_toboolean(lua, -1))};
    lua_pop(lua, 3);
    if (outcome == ScriptEngine::Outcome::Stopped)
        Stop();
    return seen;
}

/// Lets Lua collect what the script has kept.
void ScriptedBehaviour::Forget()
{
    isStopped = true;
    prototype = self = {};
    // The entries are emptied but not erased, because update, lateUpdate and fixedUpdate point at
    // them.
    for (auto& [name, method] : methods)
        method = {};
}

void ScriptedBehaviour::Stop()
{
    // Unlike Forget, this keeps prototype, self and the methods, so that a reload can set the
    // script going again.
    isStopped = true;
    ScriptConsole::LogError(source->file + " used too much and is switched off");
}

ScriptedBehaviour* ScriptedBehaviour::Find(const ScriptValue& table)
{
    // An empty value has a null identity and isn't found.
    const auto found = behaviourOf.find(table.GetIdentity());
    return found == behaviourOf.end() ? nullptr : static_cast<ScriptedBehaviour*>(found->second.Find());
}

ScriptedBehaviour& ScriptedBehaviour::FromSelf(const ScriptValue& table)
{
    if (!table.IsTable())
        throw ScriptError("expected a table");
    if (ScriptedBehaviour* const found = Find(table))
        return *found;
    throw ScriptError("cannot find associated ScriptedBehaviour");
}

void ScriptedBehaviour::OnEnable()
{
    if (isInitialized)
        Call(GetMethod("on_enable"));
}
void ScriptedBehaviour::Start()
{
    if (!isInitialized)
        throw std::runtime_error("ScriptedBehaviour started but not initialized.");
    Call(GetMethod("start"));
}
void ScriptedBehaviour::FixedUpdate()
{
    if (fixedUpdate)
        Call(*fixedUpdate);
}
void ScriptedBehaviour::Update()
{
    // The copied pointers also keep a removed monitor alive until the round is over; it still gets
    // its update in this one.
    if (!monitors.empty())
        for (const auto& monitor : std::vector(monitors)) // they may add and remove some
            monitor->Update(*this);
    if (update)
        Call(*update);
}
void ScriptedBehaviour::LateUpdate()
{
    if (lateUpdate)
        Call(*lateUpdate);
}
void ScriptedBehaviour::OnDisable()
{
    if (isInitialized)
        Call(GetMethod("on_disable"));
}
void ScriptedBehaviour::OnDestroy()
{
    // Compared by component and not by table, because Forget may have emptied self by now.
    std::erase_if(behaviourOf, [&](const auto& entry) { return entry.second.Find() == this; });
}

ScriptValue ScriptedBehaviour::GetScript(const Ref<GameObject>& object)
{
    const Ref<ScriptedBehaviour> script = object->FindComponent<ScriptedBehaviour>();
    return script ? script->self : ScriptValue();
}

void ScriptedBehaviour::AddMonitor(std::shared_ptr<ValueMonitor> monitor)
{
    constexpr std::size_t most = 1000;
    if (monitors.size() >= most)
        throw ScriptError("a script may have " + std::to_string(most) + " value monitors");
    monitors.push_back(std::move(monitor));
}

void ScriptedBehaviour::AddValueMonitor(const std::string& monitor, const std::string& onChange,
                                        const ScriptValue& data)
{
    AddMonitor(std::make_shared<ValueMonitor>(*this, monitor, onChange, data));
}

void ScriptedBehaviour::AddDebugValueMonitor(const std::string& monitor, const std::string& label,
                                             const Color& color, const ScriptValue& data)
{
    if (!GameManager::IsTestingContentMod() || !ValueMonitorCanvas::IsAvailable())
        return;
    ValueMonitorPanel& panel = ValueMonitorCanvas::CreateValueMonitor();
    panel.Initialize(label, "");
    panel.changeBlink->color = color;
    AddMonitor(std::make_shared<ValueMonitor>(*this, monitor, "", data, panel));
}

void ScriptedBehaviour::RemoveValueMonitor(const std::string& name)
{
    // Several monitors may share a name, and all of them go. A panel is an object in the scene and
    // has to be destroyed along with its monitor.
    std::erase_if(monitors, [&](const std::shared_ptr<ValueMonitor>& monitor) {
        const bool isIt = monitor->monitorMethodName == name;
        if (isIt && monitor->panel)
            Destroy(monitor->panel->GetGameObject());
        return isIt;
    });
}

void ScriptedBehaviour::RunCoroutine(const ScriptValue& function)
{
    lua_State* const lua = Running::now;
    function.Push(lua);
    const bool byName = lua_type(lua, -1) == LUA_TSTRING;
    if (byName)
    {
        self.Push(lua);
        // The lookup honours __index, so self also offers the methods that it has from its class.
        lua_getfield(lua, -1, lua_tostring(lua, -2));
        if (lua_isnil(lua, -1))
            throw ScriptError("no function named '" + std::string(lua_tostring(lua, -3)) + "'");
    }
    if (!lua_isfunction(lua, -1))
        throw ScriptError(function ? "expected a function" : "argument 'value' is nil");
    CountSteps(lua, 5); // the routine lies outside of Lua's memory
    lua_State* const coroutine = lua_newthread(lua);
    // The new thread lies above the function. Swapping them lets lua_xmove take the function, and
    // the thread remains on top for the ScriptValue, which keeps it from being collected between
    // steps.
    lua_insert(lua, -2);
    lua_xmove(lua, coroutine, 1);
    StartRoutine(StepCoroutine(ScriptValue(lua, -1), byName));
}

Routine ScriptedBehaviour::StepCoroutine(ScriptValue coroutine, bool withSelf)
{
    // The routine is over as soon as Step gives no wait. It owns its ScriptValue, since it goes on
    // after RunCoroutine has returned.
    while (const std::optional<Wait> wait = Step(coroutine, withSelf))
        co_await *wait;
}

std::optional<Wait> ScriptedBehaviour::Step(const ScriptValue& value, bool withSelf)
{
    lua_State* const lua = Running::now;
    value.Push(lua);
    lua_State* const coroutine = lua_tothread(lua, -1);
    lua_pop(lua, 1);
    // A coroutine that hasn't begun is LUA_OK too, but its function still lies on its stack; a
    // waiting one is LUA_YIELD.
    const bool hasEnded =
        lua_status(coroutine) == LUA_OK && lua_gettop(coroutine) == 0; // a script went ahead with it
    if (isStopped || hasEnded || GetMod().isOff)
        return {};
    // In the first step self is the method's argument, in later ones it is what the yield returns.
    if (withSelf)
        self.Push(coroutine);

    std::optional<Allowance> allowance(std::in_place, coroutine, GetMod());
    UpdateHook(coroutine);
    const int status = lua_resume(coroutine, lua, withSelf);
    // Asked before the reset, which ends the allowance.
    const bool isSpent = allowance->IsSpent();
    allowance.reset();
    if (status == LUA_YIELD)
        return TakeWait(coroutine);
    if (status != LUA_OK)
        LogFailure(coroutine);
    // An ordinary error ends just this coroutine. Only one that comes with a spent allowance
    // switches off the whole script.
    if (status != LUA_OK && isSpent)
        Stop();
    return {};
}
