/*
 * Runs Lua scripts that try to break, stall or flood the game and checks that they are stopped
 * while other mods work on. The first test runs short scripts one by one and compares the words
 * they leave, with a harmless script after each. The later ones add whole behaviours, let frames
 * pass and read the words at the end. The limits are static members of Allowance, shared by all
 * scripts; a test that changes them has to set them back itself, or the tests after it run with
 * the wrong ones.
 */
#include "scripting/ScriptWorld.h"

#include "scripting/Limits.h"

#include <ctime>

/// Each of these is the Awake of a hostile mod. The words are what it got to say.
TEST(Scripting, HostileModsStopThemselvesOnly)
{
    struct Case
    {
        // The trick names the row when it fails, the script is what the mod runs, and the words
        // must occur somewhere in its output. Empty words are found in every text, so such a row
        // asks merely that the script ends in time and leaves the other mod unharmed.
        const char *trick, *script, *words;
    };
    // Several rows wrap their loop in pcall, xpcall or a coroutine and start it again whenever it
    // fails. They expect this text too, so the stop has to get through a script's own error
    // handling and can't be an ordinary error that the script swallows.
    const char* const time = "stopped, because it takes too long";
    // Memory outside of Lua counts as well. In the row that hoards shader keywords the Lua table
    // refers 400,000 times to one string of 20,000 characters, which costs Lua little, but
    // separate copies for the engine would take 8 billion bytes.
    const char* const memory = "stopped, because it needs too much memory";
    // The common beginning of both messages, for scripts that use up time and memory at once,
    // where the speed of the machine decides which limit is met.
    const char* const stopped = "stopped, because it"; // whichever comes first
    // The values of one print are separated by tabs, several prints by "; ", and an error that
    // ends the script comes last. In the first row print shows true, which is all that
    // getmetatable reveals about strings, and setting a field of that true then fails. Together
    // this gives "true; attempt to index a boolean value".
    const Case cases[] = {
        {"string metatable", "print(getmetatable('')) ; getmetatable('').__index = nil",
         "true; attempt to index a boolean value"},
        {"string methods", "string.upper = nil; string.format = nil; print(('x'):upper())",
         "attempt to call method 'upper' (a nil value)"},
        {"load bytecode", "print(load, loadstring, dofile, loadfile, require, string.dump, ('').dump)",
         "nil\tnil\tnil\tnil\tnil\tnil\tnil"},
        {"system libraries", "print(debug, io, os, package, module)", "nil\tnil\tnil\tnil\tnil"},
        {"shared libraries",
         "math.floor = 1; table.insert = 1; coroutine.yield = 1; bit32.band = 1; pairs = 1", ""},
        {"metatable of the globals", "print(getmetatable(_G)); setmetatable(_G, {})",
         "true; cannot change a protected metatable"},
        {"raw way to shared globals", "print(rawget(_G, 'Vector3'), next(getmetatable(Vector3) and {}))",
         "nil\tnil"},
        {"change a type", "print(getmetatable(Vector3)); Vector3.Dot = print",
         "true; Vector3.Dot can't be set"},
        {"metatable of an object", "setmetatable(ann, {})",
         "bad argument #1 to 'setmetatable' (table expected, got userdata)"},
        {"foreign metamethod", "print(pcall(rawset, ann, 'health', 0)); rawget(Vector3.up, 'x')",
         "false\tbad argument #1 to 'rawset' (table expected, got userdata); bad argument #1 to 'rawget' "
         "(table expected, "
         "got userdata)"},
        {"the game's own objects",
         "local found = 0 for _, place in ipairs(GameObject.FindObjectsOfType(Transform)) do "
         "if place.root.name == '_Managers(Clone)' then found = found + 1 end end "
         "print(found, GameObject.Find('_Managers(Clone)'))",
         "0\tnil"},
        {"many short coroutines",
         "local function f(n) if n > 0 then for i = 1, 20 do coroutine.wrap(f)(n - 1) end end end f(30)",
         time},
        {"long set", "(('a'):rep(1e7)):find('[' .. ('b'):rep(1e7) .. 'a]*')", time},
        {"table that claims to be long",
         "table.insert(setmetatable({}, {__len = function() return 2^31 - 1 end}), 1, 5)", time},
        {"table that lies when asked again",
         "local length = 0 table.remove(setmetatable({}, {__len = function() length = length + 2^30 return "
         "length - 2^30 end})) print('done')",
         "done"},
        {"long member name", "local x = ann[('a'):rep(1e7)]", "Actor.aaaa"},
        {"chain of weak keys",
         "local t, m = {}, {} setmetatable(t, m) m['__' .. 'mode'] = 'k' local key = {} "
         "for i = 1, 2e5 do local next = {} t[key], key = next, next end key = nil "
         "while true do local x = {} end",
         time},
        {"smallest number", "print(('abc'):find('b', -2^63), ('abc'):find('b', -2))", "2\t2\t2"},
        {"hoard outside of Lua",
         "local long, all = ('a'):rep(20000), {} for i = 1, 4e5 do all[i] = long end "
         "Canvas.GetDefaultCanvasMaterial().shaderKeywords = all",
         memory},
        {"finalizer", "setmetatable({}, {__gc = function() while true do end end})", "__gc is not available"},
        {"finalizer added later",
         "local m = {} setmetatable({}, m) m.__gc = function() while true do end end", ""},
        {"endless loop", "while true do end", time},
        {"loop that catches", "while true do pcall(function() while true do end end) end", time},
        {"loop in xpcall's handler", "xpcall(error, function() while true do end end)", time},
        {"loop in a coroutine", "while true do coroutine.wrap(function() while true do end end)() end", time},
        {"caught coroutines",
         "while true do coroutine.resume(coroutine.create(function() while true do end end)) end", time},
        {"huge string", "local s = ('x'):rep(1e9)", memory},
        {"caught huge strings", "while true do pcall(string.rep, 'x', 1e9) end", stopped},
        {"doubled string", "local s = 'x' while true do s = s .. s end", stopped},
        {"empty rep", "print(#(''):rep(2^31 - 1))", "0"},
        {"growing table", "local t = {} while true do t[#t + 1] = {} end", stopped},
        {"caught growing table",
         "local t = {} while true do pcall(function() while true do t[#t + 1] = {} end end) end", stopped},
        {"coroutine bomb", "local t = {} while true do t[#t + 1] = coroutine.create(print) end", stopped},
        {"deep recursion", "local function f() return 1 + f() end f()", ""},
        {"deep recursion through C", "local function f() return pcall(f) end print(f())", "true\ttrue"},
        {"class with a loop behind it", "getmetatable(piece).__index = function() while true do end end",
         time},
        {"routine bomb", "while true do self.script:StartCoroutine(coroutine.yield) end", time},
        {"struct as object", "print(pcall(ann.EnterVehicle, Vector3.up)) ann.transform.parent = Vector3.up",
         "'value' should be a Transform"},
        {"method of another object", "ann.RemoveWeapon(bob, 5)", "'slotNumber' should be a number"},
        {"wild numbers",
         "for _, n in pairs({-1, 99, 1e30, 0/0}) do pcall(ann.RemoveWeapon, n) "
         "pcall(ann.GetHumanoidTransformRagdoll, n) ann.gameObject.layer = 2 end print('fine')",
         "fine"},
        {"nested coroutines", "local function f() return coroutine.wrap(f)() end f()", ""},
        {"recursive metamethod",
         "local t = setmetatable({}, {}) getmetatable(t).__index = function(a, b) return a[b] end "
         "print(pcall(function() return t.x end))",
         "C stack overflow"},
        {"recursive __tostring", "print(setmetatable({}, {__tostring = function(t) return tostring(t) end}))",
         "C stack overflow"},
        {"error with a hostile text",
         "error(setmetatable({}, {__tostring = function() while true do end end}))", time},
        {"error without text", "error(setmetatable({}, {__tostring = function() return 1 end}))", ""},
        {"slow library calls",
         "local t = {} for i = 1, 2e6 do t[i] = i end while true do table.insert(t, 1, 0) end", time},
        {"slow sort",
         "local t = {} for i = 1, 2e6 do t[i] = (i * 7919) % 1000003 end while true do table.sort(t) end",
         time},
        {"sort of huge strings",
         "local s, t = ('x'):rep(3e7), {} for i = 1, 1e5 do t[i] = s end table.sort(t)", time},
        {"worst order to sort",
         "local a, t, from, to = {}, {}, 1, 2e5 for i = 1, to do a[i] = i end while to - from > 9 do "
         "local half = math.floor((from + to) / 2) t[a[from]], t[a[half]] = from, from + 1 "
         "a[half], a[to - 1], a[from + 1] = a[to - 1], a[from + 1], a[half] from = from + 2 end "
         "for i = from, to do t[a[i]] = i end while true do table.sort(t) end",
         time},
        {"sort without an end",
         "table.sort(setmetatable({}, {__len = function() return 2^31 - 1 end}), pcall)", time},
        {"joining nothing", "local t = {} for i = 1, 2e6 do t[i] = '' end while true do table.concat(t) end",
         time},
        {"long replacement of nothing", "(('a'):rep(1e6)):gsub('(b?)a', ('%1'):rep(1e7))", time},
        {"unpack", "while true do pcall(table.unpack, {}, 1, 9e5) end", time},
        {"pattern bomb", "('a'):rep(50):find(('a?'):rep(50) .. ('a'):rep(50) .. 'b')", time},
        {"caught pattern bomb", "while true do pcall(string.find, ('a'):rep(300), ('.-'):rep(9) .. 'b') end",
         time},
        {"bombs in gmatch and gsub",
         "pcall(function() for x in ('a'):rep(1e5):gmatch('.-.-.-b') do end end) "
         "('a'):rep(1e5):gsub('.-.-.-b', '')",
         time},
        {"plain search", "local s = ('a'):rep(3e7) while true do s:find(('a'):rep(1e4) .. 'b', 1, true) end",
         time},
        {"joining huge strings", "local s = ('x'):rep(4e7) while true do local t = s .. 'y' end", stopped},
        {"comparing huge strings", "local a = ('x'):rep(3e7) local b = a .. 'y' while a < b do end", time},
        {"garbage collection", "while true do collectgarbage('collect') end", time},
        {"yield out of a callback", "coroutine.yield()", "attempt to yield from outside a coroutine"},
        {"loop in an event",
         "function piece:Hurt() while true do end end ann.onTakeDamage:AddListener(self, 'Hurt') "
         "ann:Damage(0) print('goes on')",
         "goes on"},
        {"object bomb", "while true do GameObject('x') end", time},
        {"copy bomb",
         "local g = GameObject('x') while true do GameObject.Instantiate(g).transform.parent = g.transform "
         "end",
         time},
        {"engine's coroutine", "print(coroutine.resume(coroutine.running()))",
         "false\tcannot resume non-suspended coroutine"},
        {"flood of words", "while true do print(('x'):rep(4000)) end", time},
        {"huge error", "error(('x'):rep(3e7))", ""},
        {"long log", "print(('x'):rep(1e6))", "xxxx"},
        {"not a number as index", "ann.transform:GetChild(0/0)",
         "An exception occured in a wrapper function"},
    };
    // One world serves all rows, so damage done by one trick would still be there for the harmless
    // script and for the rows that follow.
    ScriptWorld world;
    // Some expected words depend on how Lua passes results. In the row with the smallest number
    // the first find is followed by another argument and is cut to one value, 2, while the second
    // find keeps both its start and its end, 2 and 2. Hence three numbers and not four.
    for (int number = 0; const Case& row : cases)
    {
        // This compares pointers, not texts. It holds because the rows were given the variable
        // memory itself; the same words typed anew in a row might not be recognised and would get
        // the short time.
        Allowance::longest = row.words == memory ? 2 : 0.2; // where memory is short, taking it lasts long
        const std::clock_t start = std::clock();            // it stands still while other programs work
        // The number rises with each row and gives it a mod of its own, so that what one mod has
        // used up isn't charged to the next.
        const std::string words = world.Run(row.script, ScriptWorld::AddMod(std::to_string(++number)));
        // Much wider than the allowance of 0.2 or 2, because it is there to catch a script that
        // escapes its limit and not to measure how punctual the stop is.
        EXPECT_LT(std::clock() - start, 30 * CLOCKS_PER_SEC) << row.trick;
        // The output can be enormous, as in the flood of words, so a failure shows just its first
        // 300 characters.
        EXPECT_NE(words.find(row.words), std::string::npos) << row.trick << ": " << words.substr(0, 300);

        // Uses what the tricks tried to replace, such as string.upper, string.format, math.floor
        // and Vector3.Dot. A change that leaked out of its mod would show here: floor makes 2 of
        // 2.5, concat joins 1 and 2 to "12", and the product of up with itself is 1.
        const char* const innocent =
            "print(('ab'):upper(), string.format('%d', math.floor(2.5)), table.concat({1, 2}), "
            "Vector3.Dot(Vector3.up, Vector3.up), ann.name)";
        // Compared as a whole, so that stray words of the hostile mod would be noticed too.
        EXPECT_EQ(world.Run(innocent, "mods/two"), "AB\t2\t12\t1\tAnn") << row.trick;
    }
    Allowance::longest = 2;
}

TEST(Scripting, RoutinesCantSeizeTheEngine)
{
    ScriptWorld world;
    // Keeps the coroutine in which the engine runs Awake and tries to resume it later from a
    // routine. The yield matters: by the time the routine goes on, Awake has returned and its
    // coroutine is dead. While it still runs, the answer is the "non-suspended" one expected in
    // the table above.
    world.Run("local engine = coroutine.running() "
              "self.script:StartCoroutine(function() coroutine.yield() print(coroutine.resume(engine, "
              "print)) end)");
    ScriptWorld::RunFrames(2);
    EXPECT_EQ(world.GetWords(), "false\tcannot resume dead coroutine");
}

TEST(Scripting, HoardingModsAreSwitchedOff)
{
    ScriptWorld world;
    Allowance::reserve = 100; // it is about memory alone
    // Adds about 10 million characters in each frame and keeps them all, which would come to a
    // billion in 100 frames. The count at the end makes each string a different one.
    ScriptWorld::Add("Hoard", R"(
        local Hoard = behaviour("Hoard")
        function Hoard:Awake() self.all = {} end
        function Hoard:Update() self.all[#self.all + 1] = ("x"):rep(1e7) .. #self.all end)");
    // Makes plenty of garbage but keeps none of it, so it must not be taken for a hoarder.
    ScriptWorld::Add("Busy", R"(
        local Busy = behaviour("Busy")
        function Busy:Update() for i = 1, 10000 do local garbage = {i} end print(collectgarbage("count") > 500000) end)",
                     "mods/two");
    ScriptWorld::RunFrames(100);
    Allowance::reserve = 3;
    const std::string words = world.GetWords();
    EXPECT_NE(words.find("a mod keeps too much memory and is switched off"), std::string::npos);
    // collectgarbage counts in kilobytes, so "true" would mean that more than about 500 megabytes
    // were in use when Busy looked. The hoard would pass that after some 50 frames if nobody
    // stopped it.
    EXPECT_EQ(words.find("true"), std::string::npos);
    // Busy has the last word, so it still runs after the other mod has gone.
    EXPECT_TRUE(words.ends_with("false"));
}

TEST(Scripting, ModsThatFillTheGameAreSwitchedOff)
{
    ScriptWorld world;
    // With a limit of 0 the mod is over it as soon as its use is noticed, and the test needn't
    // really fill the memory. The old limit is kept for later.
    const int usual = std::exchange(Allowance::mostOfGame, 0);
    // The long name is one string for Lua, however often it is set; the weight falls on the game,
    // which is given 20,000 characters 5,000 times in a frame. The yield spreads the work over
    // frames, so that no single call is too long.
    ScriptWorld::Add("Filler", R"(
        local Filler = behaviour("Filler")
        function Filler:Awake()
            self.script:StartCoroutine(function()
                local long = ("a"):rep(20000)
                while true do
                    for i = 1, 5000 do self.gameObject.name = long end
                    coroutine.yield()
                    print("goes on")
                end
            end)
        end)");
    ScriptWorld::RunFrames(20);
    Allowance::mostOfGame = usual;
    // If the routine survived, "goes on" would follow the message and be the last word.
    EXPECT_TRUE(world.GetWords().ends_with("a mod fills the game's memory and is switched off"));
}

/// No single call takes too long.
TEST(Scripting, ModsThatEatEveryFrameAreSwitchedOff)
{
    ScriptWorld world;
    // A tenth of the 3 that is set again below, so that a steady eater has used it up well within
    // the 100 frames.
    Allowance::reserve = 0.3;
    ScriptWorld::Add("Eater", R"(
        local Eater = behaviour("Eater")
        function Eater:Update() for i = 1, 1e7 do local waste = i * i end end)");
    ScriptWorld::Add("Modest", R"(
        local Modest = behaviour("Modest")
        function Modest:Update() print("here") end)",
                     "mods/two");
    ScriptWorld::RunFrames(100);
    Allowance::reserve = 3;
    const std::string words = world.GetWords();
    EXPECT_NE(words.find("a mod takes too long in every frame and is switched off"), std::string::npos);
    // The message about the eater isn't the end: the modest mod speaks after it, so the switch hit
    // one mod and not both.
    EXPECT_TRUE(words.ends_with("here"));
}
