/*
 * Decides at the script lines reported to OnLine whether to stop there, and lets a held script be
 * looked into. FindReason gives the reason for a stop; Hold then sets held and calls the function
 * given to the constructor, which returns when the script shall go on. Only in that time do
 * GetFrames, GetVariables and Evaluate have a script to read. They work on its own Lua stack, so
 * they must leave it as they found it.
 */
#include "scripting/debugger/Debugger.h"

#include "scripting/Limits.h"
#include "scripting/Running.h"
#include "scripting/ScriptEngine.h"
#include "scripting/ScriptError.h"
#include "scripting/Userdata.h"

#include <algorithm>
#include <chrono>
#include <filesystem>

namespace
{
// Breakpoints and running chunks both pass through here, so that two spellings of one path, such
// as "a/../b.lua" and "b.lua", compare equal. A path that cannot be resolved stays as it is.
std::string ToCanonical(const std::string& file)
{
    std::error_code error;
    const std::filesystem::path path = std::filesystem::weakly_canonical(file, error);
    return error ? file : path.string();
}

std::string FindFile(const lua_Debug& at)
{
    return at.source[0] == '@' ? ToCanonical(ScriptEngine::FindDiskFile(at.source + 1)) : "";
}

int GetDepth(lua_State* lua)
{
    int depth = 0;
    for (lua_Debug at; lua_getstack(lua, depth, &at);)
        ++depth;
    return depth;
}

int ReadMember(lua_State* lua)
{
    lua_gettable(lua, 1);
    return 1;
}

/// The innermost of one name comes last.
bool PushLocal(lua_State* lua, const lua_Debug& at, const std::string& name)
{
    // Matches stay on the stack, so the last one found lies on top, and FindName returns just the
    // top value.
    bool isFound = false;
    for (int i = 1; const char* const local = lua_getlocal(lua, &at, i); ++i)
        if (local == name)
            isFound = true;
        else
            lua_pop(lua, 1);
    return isFound;
}

bool PushUpvalue(lua_State* lua, lua_Debug& at, const std::string& name)
{
    lua_getinfo(lua, "f", &at);
    for (int i = 1; const char* const upvalue = lua_getupvalue(lua, -1, i); ++i)
    {
        if (upvalue == name)
            return true;
        lua_pop(lua, 1);
    }
    return false;
}

/// What a name means in a frame: its local variables count first. Upvalues: the frame, and the globals.
int FindName(lua_State* lua)
{
    const std::string name = lua_type(lua, 2) == LUA_TSTRING ? lua_tostring(lua, 2) : "";
    lua_Debug at;
    if (!lua_getstack(lua, static_cast<int>(lua_tointeger(lua, lua_upvalueindex(1))), &at))
        return 0;
    // Being found counts, not the value: a local variable that is nil still hides a global of the
    // same name.
    if (PushLocal(lua, at, name) || PushUpvalue(lua, at, name))
        return 1;
    lua_pushvalue(lua, lua_upvalueindex(2));
    lua_pushvalue(lua, 2);
    lua_gettable(lua, -2);
    return 1;
}
} // namespace

// There must be one at a time. If a new one were made before the old one is gone, the old one's
// destructor would switch off the new one's hook and clear instance.
Debugger::Debugger(std::function<void(const char* reason)> hold) : hold(std::move(hold))
{
    instance = this;
    WatchLines(&OnLine);
}

Debugger::~Debugger()
{
    WatchLines(nullptr);
    instance = nullptr;
}

void Debugger::SetBreakpoints(const std::string& file, const std::set<int>& wanted)
{
    breakpoints[ToCanonical(file)] = wanted;
    // Joins the marks of all files, so that FindReason can pass over other line numbers without
    // looking up a file on disk. It is built anew because a line removed from one file may still
    // be marked in another.
    lines.clear();
    for (const auto& [path, marked] : breakpoints)
        lines.insert(marked.begin(), marked.end());
}

void Debugger::Go(Way next)
{
    way = next;
    from = held;
    depth = held ? GetDepth(held) : 0;
}

void Debugger::OnLine(lua_State* lua, lua_Debug* at)
{
    if (!instance || instance->held) // what it evaluates itself never stops
        return;
    if (const char* const reason = instance->FindReason(lua, at))
        instance->Hold(lua, reason);
}

const char* Debugger::FindReason(lua_State* lua, lua_Debug* at) const
{
    if (way == Way::Into)
        return "step";
    // Depths compare only within one Lua thread, so lines of other coroutines are passed over.
    // After a stop at depth 3, Over stops at 3 or less and runs through a called function at 4,
    // while Out waits for 2 or less.
    if (way != Way::On && (lua == from || !from))
        if (const int now = GetDepth(lua); way == Way::Over ? now <= depth : now < depth)
            return "step";
    if (!lines.contains(at->currentline))
        return nullptr;
    lua_getinfo(lua, "S", at);
    const auto marked = breakpoints.find(FindFile(*at));
    return marked != breakpoints.end() && marked->second.contains(at->currentline) ? "breakpoint" : nullptr;
}

void Debugger::Hold(lua_State* lua, const char* reason)
{
    using Clock = std::chrono::steady_clock;
    const Clock::time_point start = Clock::now();
    const Running running(lua);
    held = lua;
    // Set before the callback, in which Go may choose another way. If the conversation ends
    // without a choice, the script runs on to the next breakpoint.
    way = Way::On;
    hold(reason);
    held = nullptr;
    opened.clear();
    SkipTime(std::chrono::duration<double>(Clock::now() - start).count());
}

std::vector<Debugger::Frame> Debugger::GetFrames() const
{
    std::vector<Frame> frames;
    lua_Debug at;
    for (int level = 0; held && lua_getstack(held, level, &at); ++level)
    {
        lua_getinfo(held, "nSl", &at);
        const std::string place = at.linedefined > 0 ? "line " + std::to_string(at.linedefined) : at.what;
        frames.push_back({at.name ? at.name : place, FindFile(at), std::max(at.currentline, 0)});
    }
    return frames;
}

// A reference is the index plus one, since 0 means that there is nothing to unfold. Hold clears
// the list, so references last for one stop.
int Debugger::Open(const Opened& what)
{
    opened.push_back(what);
    return static_cast<int>(opened.size());
}
int Debugger::OpenLocals(int frame)
{
    return Open({Opened::Locals, frame, {}});
}
int Debugger::OpenUpvalues(int frame)
{
    return Open({Opened::Upvalues, frame, {}});
}

// Pops the value it shows from the top of the stack, and its callers count on that. lua_rawlen
// leaves out named keys: {1, 2, x = 3} is shown with 2 elements.
Debugger::Variable Debugger::Show(const std::string& name)
{
    Variable variable{name, "", luaL_typename(held, -1), 0};
    const int type = lua_type(held, -1);
    if (type == LUA_TSTRING)
        variable.value = '"' + std::string(lua_tostring(held, -1)).substr(0, 1000) + '"';
    else if (type == LUA_TTABLE) // its __tostring is the script's own
        variable.value = "table with " + std::to_string(lua_rawlen(held, -1)) + " elements";
    else
    {
        luaL_tolstring(held, -1, nullptr);
        variable.value = lua_tostring(held, -1);
        lua_pop(held, 1);
    }
    if (type == LUA_TUSERDATA)
        variable.type = TypeAt(held, -1).name;
    if (type == LUA_TTABLE || type == LUA_TUSERDATA)
        variable.reference = Open({Opened::Value, 0, ScriptValue(held, -1)});
    lua_pop(held, 1);
    return variable;
}

void Debugger::ListTable(std::vector<Variable>& list)
{
    constexpr std::size_t most = 500;
    for (lua_pushnil(held); list.size() < most && lua_next(held, -2);)
    {
        const bool isText = lua_type(held, -2) == LUA_TSTRING;
        // Show pops what it shows, but lua_next needs the key again, so a copy is used.
        lua_pushvalue(held, -2);
        const std::string key = isText ? lua_tostring(held, -1) : Show("").value;
        if (isText)
            lua_pop(held, 1);
        list.push_back(Show(key));
    }
    // At the limit the loop ends before lua_next could take the last key, which still lies on the
    // stack.
    if (list.size() == most)
        lua_pop(held, 1);
}

/// All that can be read. Some answers fail, and then say why.
void Debugger::ListMembers(std::vector<Variable>& list)
{
    std::vector<const char*> names;
    for (const Member& member : TypeAt(held, -1).members)
        if (member.name && member.get)
            names.push_back(member.name);
    std::ranges::sort(names, {}, [](const char* name) { return std::string_view(name); });
    for (const char* const name : names)
    {
        lua_pushcfunction(held, &ReadMember);
        lua_pushvalue(held, -2);
        lua_pushstring(held, name);
        // On an error the message takes the place of the result, so there is one value for Show to
        // pop either way.
        lua_pcall(held, 2, 1, 0);
        list.push_back(Show(name));
    }
}

std::vector<Debugger::Variable> Debugger::GetVariables(int reference)
{
    std::vector<Variable> list;
    if (!held || reference < 1 || reference > static_cast<int>(opened.size()))
        return list;
    // Copied, because Show may add to opened, and a growing vector would leave a reference into it
    // dangling.
    const Opened what = opened[reference - 1];
    lua_Debug at;
    if (what.kind == Opened::Value)
    {
        what.value.Push(held);
        lua_istable(held, -1) ? ListTable(list) : ListMembers(list);
        lua_pop(held, 1);
    }
    else if (lua_getstack(held, what.frame, &at) && what.kind == Opened::Locals)
    {
        // Names that begin with a parenthesis are Lua's own temporaries, not variables of the
        // script.
        for (int i = 1; const char* const name = lua_getlocal(held, &at, i); ++i)
            name[0] == '(' ? lua_pop(held, 1) : list.push_back(Show(name));
    }
    else if (lua_getstack(held, what.frame, &at))
    {
        lua_getinfo(held, "f", &at);
        for (int i = 1; const char* const name = lua_getupvalue(held, -1, i); ++i)
            std::string_view(name) == "_ENV" ? lua_pop(held, 1) : list.push_back(Show(name));
        lua_pop(held, 1);
    }
    return list;
}

Debugger::Variable Debugger::Evaluate(const std::string& text, int frame)
{
    lua_Debug at;
    if (!held || !lua_getstack(held, frame, &at))
        throw ScriptError("no script is held");
    lua_getinfo(held, "S", &at);
    ModScripts& mod = ScriptEngine::GetMod(at.source + 1);
    const int top = lua_gettop(held);
    const std::string expression = "return " + text;
    // Tried as an expression first: "x" becomes "return x". A statement such as "f() g()" does not
    // compile that way and is loaded as it stands. Mode "t" refuses precompiled chunks.
    if (luaL_loadbufferx(held, expression.data(), expression.size(), "=expression", "t") != LUA_OK &&
        luaL_loadbufferx(held, text.data(), text.size(), "=expression", "t") != LUA_OK)
    {
        const std::string error = lua_tostring(held, -1);
        lua_settop(held, top);
        throw ScriptError(error);
    }
    // This empty table becomes the chunk's _ENV, its first upvalue, so reading a free name goes to
    // FindName. Assigning to one stores it in this table, not in the script.
    lua_newtable(held);
    lua_newtable(held);
    // During the lookup FindName itself is level 0 and the expression level 1, so the script's
    // innermost frame, 0, is found at level 2.
    lua_pushinteger(held, frame + 2); // seen from within the expression
    mod.globals.Push(held);
    lua_pushcclosure(held, &FindName, 2);
    lua_setfield(held, -2, "__index");
    lua_setmetatable(held, -2);
    lua_setupvalue(held, -2, 1);
    const Allowance allowance(held, mod);
    const bool isDone = lua_pcall(held, 0, 1, 0) == LUA_OK;
    const Variable result = Show("");
    lua_settop(held, top);
    if (!isDone)
        throw ScriptError(result.value);
    return result;
}
