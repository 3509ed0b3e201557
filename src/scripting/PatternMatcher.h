#pragma once

#include "scripting/Limits.h"

#include <string_view>

using Place = const char*; // in a text or a pattern

/// Tries to match one pattern at places of one text. Both end with a zero behind them, which may be read.
class PatternMatcher
{
public:
    PatternMatcher(lua_State* lua, std::string_view text, std::string_view pattern)
        : lua(lua), text(text.begin()), textEnd(text.end()), patternEnd(pattern.end())
    {
    }

    /// Where the match ends; none if there is none.
    Place MatchAt(Place place, Place pattern)
    {
        captured = 0;
        return Match(place, pattern);
    }

    /// Pushes what was captured, or the whole match if it is wanted and nothing was.
    int PushCaptures(Place from, Place to) const
    {
        const int count = captured == 0 && from ? 1 : captured;
        luaL_checkstack(lua, count, "too many captures");
        for (int i = 0; i < count; ++i)
            PushCapture(i, from, to);
        return count;
    }
    void PushCapture(int index, Place from, Place to) const
    {
        if (index >= captured)
        {
            if (index > 0)
                luaL_error(lua, "invalid capture index");
            lua_pushlstring(lua, from, to - from);
            return;
        }
        const Capture& capture = captures[index];
        if (capture.length == open)
            luaL_error(lua, "unfinished capture");
        if (capture.length == position)
            lua_pushinteger(lua, capture.start - text + 1);
        else
            lua_pushlstring(lua, capture.start, capture.length);
    }

    /// Whatever takes time says so, in about the time that a step of the matcher needs.
    void Work(long steps)
    {
        if ((untilCount -= steps) <= 0) [[unlikely]]
            Count(steps);
    }

private:
    struct Capture
    {
        Place start;
        std::ptrdiff_t length;
    };
    static constexpr std::ptrdiff_t open = -1, position = -2;
    static constexpr int mostCaptures = 32, deepest = 200;
    static constexpr long stepsInCount = 1000;

    [[gnu::noinline]] void Count(long steps);
    [[noreturn]] void Raise(const char* text, int number = 0) const;
    Place Match(Place place, Place pattern);
    Place MatchRest(Place place, Place pattern);
    Place MatchRepeated(Place place, Place item, Place itemEnd);
    Place MatchBalanced(Place place, Place pair);
    Place OpenCapture(Place place, Place pattern, std::ptrdiff_t kind);
    Place CloseCapture(Place place, Place pattern);
    Place MatchCapture(Place place, char digit);
    Place MatchFrontier(Place place, Place& set);
    Place FindItemEnd(Place pattern);
    bool Fits(Place place, Place item, Place itemEnd);
    void WorkOnSet(std::ptrdiff_t length);
    static bool IsOfClass(int c, int name);
    static bool IsInSet(int c, Place set, Place last);

    lua_State* lua;
    Place text, textEnd, patternEnd;
    int captured = 0, depth = 0;
    long untilCount = stepsInCount;
    Capture captures[mostCaptures];
};
