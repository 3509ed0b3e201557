/*
 * Holds our Lua pattern functions against those of Lua's string library, which serve as the
 * yardstick. TwoLibraries keeps both in one Lua state, calls the same function in each and reports
 * results or error messages that differ. One test feeds it random texts and patterns, the other
 * patterns that go beyond what a matcher accepts.
 */
#include "scripting/Collector.h"
#include "scripting/Patterns.h"

#include <gtest/gtest.h>
#include <lua.hpp>

#include <random>

namespace
{
/// Lua with both libraries: string is its own, ours has our functions.
class TwoLibraries
{
public:
    TwoLibraries() : lua(luaL_newstate())
    {
        luaL_openlibs(lua);
        Collector::Start(lua); // our functions count their steps, and it goes on with them
        // A copy, so that AddPatternFunctions, which gets this table on top of the stack, leaves
        // string itself as it was.
        Run("ours = {} for name, f in pairs(string) do ours[name] = f end");
        lua_getglobal(lua, "ours");
        AddPatternFunctions(lua);
        lua_pop(lua, 1);
        // n chooses the options. With 24, find and match start at 24 % 7 - 3 = 0, gsub takes the
        // fourth replacement, "%", at most 24 % 5 - 1 = 3 times, and rep makes 24 % 9 - 2 = 4
        // copies with p between them. pcall makes errors part of the result, so their messages
        // must agree too, and select("#") keeps nils in the count.
        Run(R"(
            local replacements = { "<%1>", "%0%0", "%2", "%", 7, function(a, b) return b or #a > 1 and a end,
                                   { a = "1", b = false, ab = 3, [""] = "-", c = {} } }
            local ways = {}
            function ways.find(library, s, p, n) return library.find(s, p, n % 7 - 3, n % 11 == 0) end
            function ways.match(library, s, p, n) return library.match(s, p, n % 7 - 3) end
            function ways.gsub(library, s, p, n)
                return library.gsub(s, p, replacements[n % 7 + 1], n % 3 == 0 and n % 5 - 1 or nil)
            end
            function ways.gmatch(library, s, p)
                local found = {}
                for a, b in library.gmatch(s, p) do found[#found + 1] = tostring(a) .. "," .. tostring(b) end
                return unpack(found)
            end
            function ways.rep(library, s, p, n) return library.rep(s, n % 9 - 2, n % 2 == 0 and p or nil) end
            local function write(...)
                local words = {}
                for i = 1, select("#", ...) do words[i] = tostring((select(i, ...))) end
                return table.concat(words, "|")
            end
            function compare(way, s, p, n)
                local theirs, mine = write(pcall(ways[way], string, s, p, n)), write(pcall(ways[way], ours, s, p, n))
                if theirs ~= mine then return theirs .. " but ours: " .. mine end
            end)");
    }
    ~TwoLibraries() { lua_close(lua); }
    // A copy would close the same Lua state a second time.
    TwoLibraries(const TwoLibraries&) = delete;

    /// Where the two differ; empty when they don't.
    std::string Compare(const std::string& way, const std::string& text, const std::string& pattern,
                        int number)
    {
        lua_getglobal(lua, "compare");
        // Pushed with their length, since text and pattern may contain zero bytes.
        for (const std::string& argument : {way, text, pattern})
            lua_pushlstring(lua, argument.data(), argument.size());
        lua_pushinteger(lua, number);
        lua_call(lua, 4, 1);
        // Copied before the pop, after which Lua may free it. A zero byte cuts the text short, but
        // it begins with pcall's true or false, so a difference never looks empty.
        const std::string difference = lua_isnil(lua, -1) ? "" : lua_tostring(lua, -1);
        lua_pop(lua, 1);
        return difference;
    }

private:
    // A function of its own because ASSERT_EQ returns from where it stands, which a constructor
    // doesn't allow.
    void Run(const char* text) { ASSERT_EQ(luaL_dostring(lua, text), 0) << lua_tostring(lua, -1); }

    lua_State* lua;
};
} // namespace

TEST(Patterns, DoWhatLuasOwnDo)
{
    const std::vector<std::string> letters{"a", "b", "c", "ab", "(", ")", "1", " ", "_",
                                           "A", "%", "]", "-",  "^", "$", "!", "@", std::string(1, '\0')};
    // Whole pieces of patterns, some broken on their own, such as "%", "[" and "%f". Strung
    // together they often make invalid patterns, which both libraries must refuse in the same
    // words.
    const std::vector<std::string> items{"a",
                                         "b",
                                         "ab",
                                         ".",
                                         "%a",
                                         "%d",
                                         "%w",
                                         "%s",
                                         "%S",
                                         "%b()",
                                         "%f[%w]",
                                         "%f[^a]",
                                         "[ab]",
                                         "[^a-c]",
                                         "[%d_]",
                                         "[]a]",
                                         "[a-]",
                                         "(",
                                         ")",
                                         "()",
                                         "*",
                                         "+",
                                         "-",
                                         "?",
                                         "%1",
                                         "%2",
                                         "$",
                                         "^",
                                         "%",
                                         "[",
                                         "%%",
                                         "%z",
                                         "%p",
                                         "%g",
                                         "]",
                                         "%f",
                                         "%b",
                                         ".-",
                                         "(a*)",
                                         "(.-)",
                                         "%A",
                                         "%!",
                                         std::string(1, '\0')};
    TwoLibraries libraries;
    // A fixed seed, and % instead of a distribution, give the same cases with each standard
    // library.
    std::mt19937 random(7);
    // Joins 0 to longest - 1 parts, so up to 13 letters for a text and 6 items for a pattern.
    const auto compose = [&](const std::vector<std::string>& parts, unsigned longest) {
        std::string text;
        for (unsigned length = random() % longest; length > 0; --length)
            text += parts[random() % parts.size()];
        return text;
    };
    for (int i = 0; i < 100'000; ++i)
    {
        const std::string way = std::vector{"find", "match", "gmatch", "gsub", "rep"}[random() % 5];
        const std::string text = compose(letters, 14), pattern = compose(items, 7);
        ASSERT_EQ(libraries.Compare(way, text, pattern, static_cast<int>(random() % 1000)), "")
            << way << " in '" << text << "' of '" << pattern << "'";
    }
}

TEST(Patterns, TooMuchIsRefusedAlike)
{
    TwoLibraries libraries;
    const auto repeat = [](const std::string& part, int count) {
        std::string text;
        for (; count > 0; --count)
            text += part;
        return text;
    };
    // 33 captures are one more than Lua's usual limit of 32, closed or not, and %9 names a capture
    // that doesn't exist. The 300 optional letters make a matcher that calls itself for each of
    // them go deep. The number 4 means a start at 4 % 7 - 3 = 1, the beginning of the text.
    for (const std::string& pattern :
         {repeat("()", 33), repeat("a?", 300), repeat("(", 33), std::string("%9")})
        EXPECT_EQ(libraries.Compare("match", repeat("a", 400), pattern, 4), "") << pattern;
}
