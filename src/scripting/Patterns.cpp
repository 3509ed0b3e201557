/*
 * Searches and replaces text for scripts. Search serves both find and match, and Replace serves
 * gsub, while MatchAll only packs its arguments into a closure whose calls to MatchNext do the
 * searching. Each search makes its own PatternMatcher, tries it at one place after another, and
 * lets it push the captures. Places are pointers into the text here, but scripts see numbers that
 * count from 1. The texts are views of Lua's own strings, so these must stay on the stack or in
 * upvalues meanwhile.
 */
#include "scripting/Patterns.h"

#include "scripting/PatternMatcher.h"

#include <cstring>

namespace
{
// Anything but a string or a number raises a script error. Lua converts a number in its own slot,
// which MatchAll relies on.
std::string_view CheckText(lua_State* lua, int index)
{
    std::size_t size;
    const char* const text = luaL_checklstring(lua, index, &size);
    return {text, size};
}

/// Negative places count from the end.
std::ptrdiff_t CheckStart(lua_State* lua, std::size_t size)
{
    // In a text of 5 letters, -2 gives 4, while 0 and -9 both give 1. Places past the end are
    // returned as they are, for Search to refuse.
    const std::ptrdiff_t start = luaL_optinteger(lua, 3, 1), length = static_cast<std::ptrdiff_t>(size);
    return start > 0 ? start : start < 0 && start >= -length ? length + start + 1 : 1;
}

bool IsPlain(std::string_view pattern)
{
    for (const char c : pattern)
        if (c == '^' || c == '$' || c == '*' || c == '+' || c == '?' || c == '.' || c == '(' || c == '[' ||
            c == '%' || c == '-')
            return false;
    return true;
}

/// The first few candidates are found fastest by their first letter.
Place FindPlain(std::string_view text, std::string_view wanted)
{
    if (wanted.empty())
        return text.begin();
    for (int candidates = 100; candidates > 0 && text.size() >= wanted.size(); --candidates)
    {
        // Only places where all of the wanted text still fits are looked at: for 2 letters in 5,
        // the first 4. So memcmp can't read past the end.
        const void* const found = std::memchr(text.data(), wanted[0], text.size() - wanted.size() + 1);
        if (!found)
            return nullptr;
        text.remove_prefix(static_cast<Place>(found) - text.data());
        if (std::memcmp(text.data(), wanted.data(), wanted.size()) == 0)
            return text.data();
        text.remove_prefix(1);
    }
    // After 100 false candidates memmem takes over, so that a text full of that first letter
    // doesn't need one memchr for each. If the rest has become too short, it finds nothing.
    return static_cast<Place>(memmem(text.data(), text.size(), wanted.data(), wanted.size()));
}

int Search(lua_State* lua, bool wantsPlaces)
{
    const std::string_view text = CheckText(lua, 1), pattern = CheckText(lua, 2);
    const std::ptrdiff_t start = CheckStart(lua, text.size());
    // The place just behind the last letter is still allowed, as an empty match fits there.
    if (start > static_cast<std::ptrdiff_t>(text.size()) + 1)
        return lua_pushnil(lua), 1;

    PatternMatcher matcher(lua, text, pattern);
    const Place from = text.begin() + start - 1;
    if (wantsPlaces && (lua_toboolean(lua, 4) || IsPlain(pattern)))
    {
        const Place place = FindPlain(text.substr(start - 1), pattern);
        matcher.Work(((place ? place : text.end()) - from) / 64);
        if (!place)
            return lua_pushnil(lua), 1;
        lua_pushinteger(lua, place - text.begin() + 1);
        // The end is the last letter found: "lo" in "hello" gives 4 and 5. An empty pattern gives
        // an end one before its start.
        lua_pushinteger(lua, place - text.begin() + static_cast<std::ptrdiff_t>(pattern.size()));
        return 2;
    }

    const bool isAnchored = pattern.starts_with('^');
    for (Place place = from; place <= text.end(); ++place)
    {
        // The bool adds 1 to step over the '^', which only says that no later place may be tried.
        const Place end = matcher.MatchAt(place, pattern.begin() + isAnchored);
        if (end && !wantsPlaces)
            return matcher.PushCaptures(place, end);
        if (end)
        {
            lua_pushinteger(lua, place - text.begin() + 1);
            lua_pushinteger(lua, end - text.begin());
            return matcher.PushCaptures(nullptr, nullptr) + 2;
        }
        if (isAnchored)
            break;
    }
    return lua_pushnil(lua), 1;
}

int Find(lua_State* lua)
{
    return Search(lua, true);
}

int MatchOnce(lua_State* lua)
{
    return Search(lua, false);
}

/// Its upvalues: text, pattern, and how much of the text has been seen.
int MatchNext(lua_State* lua)
{
    const std::string_view text = CheckText(lua, lua_upvalueindex(1)),
                           pattern = CheckText(lua, lua_upvalueindex(2));
    PatternMatcher matcher(lua, text, pattern);
    for (Place place = text.begin() + lua_tointeger(lua, lua_upvalueindex(3)); place <= text.end(); ++place)
        if (const Place end = matcher.MatchAt(place, pattern.begin()))
        {
            // An empty match counts one letter more as seen, or the next call would find it again.
            // At the end of the text this leads past the end, so the next call returns nothing and
            // the script's loop stops.
            lua_pushinteger(lua, end - text.begin() + (end == place));
            lua_replace(lua, lua_upvalueindex(3));
            return matcher.PushCaptures(place, end);
        }
    return 0;
}

int MatchAll(lua_State* lua)
{
    // Checked here, so that a wrong argument fails in gmatch itself and not in the first step of
    // the loop.
    CheckText(lua, 1);
    CheckText(lua, 2);
    lua_settop(lua, 2);
    lua_pushinteger(lua, 0);
    lua_pushcclosure(lua, &MatchNext, 3);
    return 1;
}

/// "%1" in a replacement stands for what was captured, "%0" for the whole match.
void AddText(lua_State* lua, luaL_Buffer& result, PatternMatcher& matcher, Place from, Place to)
{
    std::size_t size;
    const char* const text = lua_tolstring(lua, 3, &size); // a number becomes a string
    matcher.Work(static_cast<std::ptrdiff_t>(size / 8));   // what was captured may be empty
    for (Place next = text; next < text + size; ++next)
    {
        if (*next != '%')
        {
            luaL_addchar(&result, *next);
            continue;
        }
        // A '%' at the very end leads to the zero that closes every Lua string, and so to the
        // error below.
        ++next;
        if (*next == '%')
            luaL_addchar(&result, '%');
        else if (*next < '0' || *next > '9')
            luaL_error(lua, "invalid use of '%%' in replacement string");
        else if (*next == '0')
            luaL_addlstring(&result, from, to - from);
        else
        {
            matcher.PushCapture(*next - '1', from, to);
            luaL_addvalue(&result);
        }
    }
}

// A function gets the captures, a table is asked for the first one. Both leave one value on top,
// which luaL_addvalue takes off again: the buffer needs the stack as it left it. For nil or false
// the matched text stays.
void AddReplacement(lua_State* lua, luaL_Buffer& result, PatternMatcher& matcher, Place from, Place to)
{
    const int kind = lua_type(lua, 3);
    if (kind == LUA_TFUNCTION)
    {
        lua_pushvalue(lua, 3);
        lua_call(lua, matcher.PushCaptures(from, to), 1);
    }
    else if (kind == LUA_TTABLE)
    {
        matcher.PushCapture(0, from, to);
        lua_gettable(lua, 3);
    }
    else
        return AddText(lua, result, matcher, from, to);

    if (!lua_toboolean(lua, -1))
    {
        lua_pop(lua, 1);
        lua_pushlstring(lua, from, to - from);
    }
    else if (!lua_isstring(lua, -1))
        luaL_error(lua, "invalid replacement value (a %s)", luaL_typename(lua, -1));
    luaL_addvalue(&result);
}

int Replace(lua_State* lua)
{
    const std::string_view text = CheckText(lua, 1), pattern = CheckText(lua, 2);
    const int kind = lua_type(lua, 3);
    const auto most = static_cast<std::size_t>(luaL_optinteger(lua, 4, text.size() + 1)); // negative: all
    luaL_argcheck(lua,
                  kind == LUA_TNUMBER || kind == LUA_TSTRING || kind == LUA_TFUNCTION || kind == LUA_TTABLE,
                  3, "string/function/table expected");

    const bool isAnchored = pattern.starts_with('^');
    PatternMatcher matcher(lua, text, pattern);
    luaL_Buffer result;
    luaL_buffinit(lua, &result);
    Place place = text.begin();
    std::size_t count = 0;
    while (count < most)
    {
        const Place end = matcher.MatchAt(place, pattern.begin() + isAnchored);
        if (end)
        {
            ++count;
            AddReplacement(lua, result, matcher, place, end);
        }
        // After an empty match one letter is copied, so that the loop moves on: replacing "x*" by
        // "-" in "abc" gives "-a-b-c-" and a count of 4, one more than there are letters.
        if (end && end > place)
            place = end;
        else if (place < text.end())
            luaL_addchar(&result, *place++);
        else
            break;
        if (isAnchored)
            break;
    }
    // Whatever lies behind the last permitted match, or behind an anchored one, is kept.
    luaL_addlstring(&result, place, text.end() - place);
    luaL_pushresult(&result);
    lua_pushinteger(lua, static_cast<lua_Integer>(count));
    return 2;
}

/// Lua's own would put nothing together a thousand million times.
int Repeat(lua_State* lua)
{
    std::size_t between;
    luaL_optlstring(lua, 3, "", &between);
    if (CheckText(lua, 1).empty() && between == 0 && luaL_checkinteger(lua, 2) > 0)
        return lua_pushliteral(lua, ""), 1;
    lua_pushvalue(lua, lua_upvalueindex(1));
    lua_insert(lua, 1);
    lua_call(lua, lua_gettop(lua) - 1, 1);
    return 1;
}
} // namespace

void AddPatternFunctions(lua_State* lua)
{
    const luaL_Reg functions[] = {{"find", &Find},
                                  {"match", &MatchOnce},
                                  {"gmatch", &MatchAll},
                                  {"gsub", &Replace},
                                  {nullptr, nullptr}};
    luaL_setfuncs(lua, functions, 0);
    // Lua's own rep must be fetched before its name is overwritten, as Repeat calls it from its
    // upvalue.
    lua_getfield(lua, -1, "rep");
    lua_pushcclosure(lua, &Repeat, 1);
    lua_setfield(lua, -2, "rep");
}
