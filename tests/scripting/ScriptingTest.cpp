/*
 * Runs Lua against a small world with two soldiers, ann and bob, and compares what the scripts
 * print with the expected words. Scripts come in as single chunks through Run or as behaviours
 * through Add; RunFrames then moves their callbacks and routines on. GetWords hands over the words
 * printed so far and forgets them, with "; " between prints and tabs between the values of one
 * print. Order matters within a test, since soldiers, globals and listeners stay as the previous
 * step left them. The last test needs no such world and builds script engines from wrong class
 * tables instead.
 */
#include "core/CalderscriptEvents.h"
#include "scripting/ScriptWorld.h"

#include "engine/content/Content.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "scripting/Expose.h"
#include "scripting/Running.h"
#include "scripting/ScriptEngine.h"
#include "soldiers/Actor.h"
#include "ui/hud/OverlayUi.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponEntry.h"

// The rows share one world and run from top to bottom, so they can't be shuffled freely: ann must
// still stand at x 0 when her position is first printed, which is no longer so after the row that
// teleports her to x 3.
TEST(Scripting, ScriptsSeeTheGame)
{
    struct Case
    {
        const char *script, *words;
    };
    // Methods work with a colon as well as with a dot. In the Scale row v starts as (5, 1, 0);
    // v:Scale(v) squares it to (25, 1, 0) and v.Scale(v) to (625, 1, 0), while Vector3.up stays as
    // it was. Health goes from 80 to 70 by plain numbers, then to 65 by a DamageInfo. The teleport
    // keeps the turn of 90 degrees but drops the tilt of 60, so ann still looks level along x.
    const Case cases[] = {
        // Structs are copies with operators.
        {"print(Vector3(), Vector3(1, 2), Vector3(1, 2, 3))",
         "(0.0, 0.0, 0.0)\t(1.0, 2.0, 0.0)\t(1.0, 2.0, 3.0)"},
        {"local v = Vector3(3, 4); print(v + v, v - v, 2 * v, v * 2, v / 2)",
         "(6.0, 8.0, 0.0)\t(0.0, 0.0, 0.0)\t(6.0, 8.0, 0.0)\t(6.0, 8.0, 0.0)\t(1.5, 2.0, 0.0)"},
        {"print(Vector3(1, 2) == Vector3(1, 2), Vector3.up == Vector3.down, Vector3.up == nil)",
         "true\tfalse\tfalse"},
        {"ann.transform.position.x = 7; print(ann.transform.position.x); local p = ann.transform.position; "
         "p.x = 7; ann.transform.position = p; print(ann.transform.position.x)",
         "0; 7"},
        {"local v = Vector3.up; v.x = 5; v:Scale(v); v.Scale(v); print(v, Vector3.up)",
         "(625.0, 1.0, 0.0)\t(0.0, 1.0, 0.0)"},
        {"local v = Vector3.zero; Vector3.SmoothDamp(Vector3.zero, Vector3.up, v, 1); print(v.y > 0)",
         "true"},
        {"local n, t = Vector3(0, 2, 0), Vector3(1, 1, 0); Vector3.OrthoNormalize(n, t); print(n, t)",
         "(0.0, 1.0, 0.0)\t(1.0, 0.0, 0.0)"},
        {"print(Vector3(3, 4).magnitude, Vector3(3, 4).normalized.ToString('F2'))", "5\t(0.60, 0.80, 0.00)"},
        {"local a, b = Vector3.zero, Vector3.one; print(Vector3.Lerp(a, b, 2), Vector3.LerpUnclamped(a, b, "
         "2))",
         "(1.0, 1.0, 1.0)\t(2.0, 2.0, 2.0)"},
        {"print(Color(1, 0, 0).a, Color().a, Color.RGBToHSV(Color.blue))", "1\t0\t0.66666668653488\t1\t1"},
        {"print(Color.HSVToRGB(0.5, 1, 1) == Color.cyan, Color.red * 0.5, Vector4(1, 2) + Vector4.one)",
         "true\tRGBA(0.500, 0.000, 0.000, 0.500)\t(2.0, 3.0, 1.0, 1.0)"},

        // Objects are the same value each time, and nil once destroyed.
        {"print(ann == self.targets.ann:GetComponent('Actor'), ann == bob, rawequal(ann.transform, "
         "ann.transform))",
         "true\tfalse\ttrue"},
        {"print(ann.team, ann.team == Team.Blue, ann.actorTeamIndex, ann.activeSeat, ann.weaponSlots[1] ~= "
         "nil)",
         "Blue\ttrue\t1\tnil\ttrue"},
        {"ann.health = 80; print(ann:Damage(bob, 10, 0, false, false), ann.health); local i = DamageInfo() "
         "i.healthDamage = 5 ann.Damage(nil, i) print(ann.health)",
         "true\t70; 65"},
        {"ann.TeleportTo(Vector3(3, 0, 3), Quaternion.Euler(60, 90, 0)); print(ann.transform.forward)",
         "(1.0, 0.0, 0.0)"},
        {"print(self.gameObject.GetComponent(piece) == self, self.targets.ann:GetComponent(piece))",
         "true\tnil"},
        {"print(ann.gameObject:GetComponent(ScriptedBehaviour), #ann.gameObject:GetComponents(5))", "nil\t0"},
        {"local o = GameObject('Crate', {Button, 5})", "not a valid type"},
        {"local o = GameObject.CreatePrimitive(PrimitiveType.Cube) print(o, GameObject.Find('Cube') == o) "
         "GameObject.Destroy(o)",
         "Cube\ttrue"},

        // Mistakes are named.
        {"Vector3.Angle(nil, Vector3.up)", "argument 'from' is nil"},
        {"Vector3.Angle(Vector3.up, nil)", "argument 'to' is nil"},
        {"Vector3.SmoothDamp(Vector3.up, Vector3.up, nil, 1)", "argument 'currentVelocity' is nil"},
        {"Color.RGBToHSV()", "argument 'rgbColor' is nil"},
        {"local v = Vector3.up + nil", "argument 'b' is nil"},
        {"ann:Damage(nil, 1, 1, false, false, nil, Vector3.up, Vector3.up)", "argument 'point' is nil"},
        {"ann:Damage(nil, 1, 1, false, false, Vector3.up, nil, Vector3.up)", "argument 'direction' is nil"},
        {"ann:Damage(bob, nil)", "argument 'info' is nil"},
        {"ann:TeleportTo(nil, nil)", "argument 'position' is nil"},
        {"ann.transform.position = nil", "argument 'value' is nil"},
        {"ann.health = {}", "argument 'value' should be a number, not a table"},
        {"ann:CanBeDamagedBy(Vector3.up)", "argument 'weapon' should be a Weapon, not a Vector3"},
        {"print(ann.helth)", "Actor.helth doesn't exist, did you mean health?"},
        {"ann.max_health = 5", "Actor.max_health doesn't exist, did you mean maxHealth?"},
        {"ann.isDead = true", "Actor.isDead can't be set"},
        {"Vector3.up = nil", "Vector3.up can't be set"},
        {"Actor()", "Actor can't be made by scripts"},
        {"GameObject.Destroy(42)", "can't destroy Lua value: 42"},
        {"print(pcall(function() self.script:StartCoroutine('Fly') end))", "false\tno function named 'Fly'"},
        {"self.script.StartCoroutine(nil)", "argument 'value' is nil"},
        {"ann.transform:GetChild(99)",
         "An exception occured in a wrapper function: there is no such element"},
        {"print(CurrentEvent.isConsumed)", "The ScriptEvent callstack is empty"},
    };
    ScriptWorld world;
    for (const Case& row : cases)
    {
        const std::string words = world.Run(row.script);
        // Just the beginning has to match, so a row may leave out what follows, such as further
        // digits of a number.
        EXPECT_EQ(words.substr(0, std::string(row.words).size()), row.words) << row.script << ": " << words;
    }
}

TEST(Scripting, ModsHaveTheirOwnGlobals)
{
    ScriptWorld world;
    // Besides plain globals this clears Vector3 and adds a method to the string table. Both must
    // stay within the mod that Run uses when none is named.
    world.Run("secret = 5; Vector3 = nil; function Shout() print('!') end function string.shout(s) return s "
              ".. '!' end");
    // Strings share one metatable in plain Lua, so a method added by one mod would show up here if
    // the string tables weren't kept apart as well.
    EXPECT_EQ(world.Run("print(secret, Vector3.up, Shout, ('a').shout)", "mods/two"),
              "nil\t(0.0, 1.0, 0.0)\tnil\tnil");
    // Back in the first mod everything is still there. Calling behaviour with a name gives the
    // same value as the global of that name, and _G is the mod's own table.
    EXPECT_EQ(
        world.Run("print(secret, behaviour('piece1') == piece1, _G.Shout == Shout, ('a'):shout()) Shout()"),
        "5\ttrue\ttrue\ta!; !");
}

TEST(Scripting, DestroyedObjectsAreNil)
{
    ScriptWorld world;
    // Awake keeps two handles, the object and its transform, so that Update can meet both after
    // the crate is gone.
    ScriptWorld::Add("Keeper", R"(
        behaviour("Keeper")
        function Keeper:Awake() self.crate = GameObject("Crate") self.place = self.crate.transform end
        function Keeper:Update() print(self.crate, GameObject.Find("Crate")) print(self.place.position) end)");
    DestroyNow(*GameObject::Find("Crate"));
    ScriptWorld::RunFrames(1);
    EXPECT_EQ(world.GetWords(), "a destroyed GameObject\tnil; An exception occured in a wrapper function: "
                                "mods/one/scripts/Keeper.lua:4: Transform no longer exists");
}

TEST(Scripting, CallbacksAndRoutinesRun)
{
    ScriptWorld world;
    // Callbacks are found under several spellings, such as awake, late_update and On_disable.
    // Where two spellings of one callback exist, OnEnable is taken and on_enable is left alone.
    ScriptedBehaviour& script = ScriptWorld::Add("Diary", R"(
        local Diary = behaviour("Diary")
        function Diary:awake() print("awake") end
        function Diary:OnEnable() print("enabled") end
        function Diary:on_enable() print("never") end
        function Diary:start() print("start") self.script:StartCoroutine("Count") end
        function Diary:late_update() self.frames = (self.frames or 0) + 1 end
        function Diary:On_disable() print("disabled after " .. self.frames) end
        function Diary:Count()
            print("one")
            coroutine.yield()
            print("two at " .. self.frames)
            coroutine.yield(WaitForSeconds(0.1))
            print("three at " .. self.frames)
            self.nothing.x = 1
        end)");
    ScriptWorld::RunFrames(20);
    script.SetEnabled(false);
    EXPECT_EQ(world.GetWords(),
              "awake; enabled; start; one; two at 1; three at 7; mods/one/scripts/Diary.lua:15: attempt to "
              "index field 'nothing' (a nil value) (in coroutine); disabled after 20");
}

TEST(Scripting, EventsReachListeners)
{
    ScriptWorld world;
    // The same function under another spelling counts as a second listener, while repeating a
    // listener with the same name is ignored, even with other data. An unknown name fails when it
    // is added, not when the event comes.
    ScriptedBehaviour& script = ScriptWorld::Add("Medic", R"(
        local Medic = behaviour("Medic")
        function Medic:Awake()
            local ann = self.targets.ann:GetComponent(Actor)
            ann.onTakeDamage:AddListener(self, "OnHurt", "first")
            ann.onTakeDamage.AddListener(self, "on_hurt", "second")
            ann.onTakeDamage.AddListener(self, "OnHurt", "ignored")
            GameEvents.onActorDied.AddListener(self, "OnDied")
            GameEvents.onActorSelectedLoadout:AddListener(self, "OnLoadout")
            print(pcall(ann.onTakeDamage.AddListener, self, "OnFun"))
        end
        function Medic:OnHurt(soldier, source, info)
            print(CurrentEvent.listenerData, soldier.name, source, info.healthDamage, CurrentEvent.isConsumed)
            if info.healthDamage < 50 then CurrentEvent.Consume() end
            if info.healthDamage == 60 then soldier:Damage(nil, info) end
        end
        function Medic:OnDied(soldier, killer, silent) print("died", soldier.health <= 0, killer, silent) end
        function Medic:OnLoadout(soldier, loadout) loadout.secondary = nil end)");
    EXPECT_EQ(world.GetWords(), "false\tcannot find method 'OnFun'");

    // Damage returns false because 40 is below 50 and the first listener consumes the event. The
    // second one is called all the same and sees isConsumed as true.
    EXPECT_FALSE(world.ann->Damage(nullptr, {.healthDamage = 40}));
    EXPECT_EQ(world.GetWords(), "first\tAnn\tnil\t40\tfalse; second\tAnn\tnil\t40\ttrue");
    world.ann->Damage(nullptr, {.healthDamage = 1000});
    // With 1000 nobody consumes the event, so the damage takes effect and the death is reported
    // after both listeners have run.
    EXPECT_EQ(world.GetWords(),
              "first\tAnn\tnil\t1000\tfalse; second\tAnn\tnil\t1000\tfalse; died\ttrue\tnil\tfalse");

    LoadoutSet loadout{new WeaponEntry, new WeaponEntry, {}, {}, {}};
    // The set goes in by address, so clearing the field in Lua clears it here; the primary weapon
    // shows that nothing else was touched.
    gameEvents.onActorSelectedLoadout.Invoke(world.ann, &loadout, nullptr);
    EXPECT_TRUE(loadout.primary && !loadout.secondary); // what a script does to it counts

    // The 1000 above killed her, so she has to come back before she can be hurt again.
    world.ann->SpawnAt({}, {});
    // At exactly 60 the listener deals the same damage again, which calls it anew, and so on until
    // the stack of events is full and an error breaks the chain.
    world.ann->Damage(nullptr, {.healthDamage = 60});
    const std::string words = world.GetWords();
    // The message is cut to 500 characters, because every nested call prints a line of its own.
    EXPECT_NE(words.find("Event Call Stack is full"), std::string::npos) << words.substr(0, 500);

    // Destroying the behaviour must take its listeners off ann's event, else the next damage would
    // still print.
    DestroyNow(script);
    world.ann->Damage(nullptr, {.healthDamage = 10});
    EXPECT_EQ(world.GetWords(), "");
}

TEST(Scripting, WhatIsLeftOfAnOldGameHarmsNobody)
{
    // Makes a table in the Lua state that is running now. The pop leaves the stack as it was, so
    // from then on the returned value is what holds the table.
    const auto makeTable = [] {
        lua_newtable(Running::now);
        ScriptValue table(Running::now, -1);
        lua_pop(Running::now, 1);
        return table;
    };
    // Declared outside the block, so it outlives the game whose table it holds.
    ScriptValue left;
    {
        const ScriptWorld old;
        left = makeTable();
    }
    const ScriptWorld world;
    // Fifty tables, so that one of them comes to sit at the place in the new state that the old
    // value remembers from its own.
    std::vector<ScriptValue> tables(50);
    std::vector<const void*> identities;
    for (ScriptValue& table : tables)
        identities.push_back((table = makeTable()).GetIdentity());
    left = {}; // must not free the place that one of them has now
    // If letting go of the old value had freed that place, this table would move in there and one
    // of the fifty would show another identity below.
    const ScriptValue another = makeTable();
    for (std::size_t i = 0; i < tables.size(); ++i)
        EXPECT_EQ(tables[i].GetIdentity(), identities[i]);
}

TEST(Scripting, WidgetsTellScripts)
{
    ScriptWorld world;
    // The button has to be there before the script is added, since Awake looks it up by name.
    auto& button = GameObject::Create("Ring").AddComponent<Button>();
    ScriptWorld::Add("Panel", R"(
        local Panel = behaviour("Panel")
        function Panel:Awake()
            local button = GameObject.Find("Ring"):GetComponent(Button)
            print(button.onClick == button.onClick, button.interactable)
            button.onClick.AddListener(self, "OnClick")
        end
        function Panel:OnClick() print("click") end)");
    // Raises the event directly, without mouse or canvas. The script must also get the same value
    // for onClick each time it reads it, or the comparison in Awake would print false.
    button.onClick.Raise();
    EXPECT_EQ(world.GetWords(), "true\ttrue; click");
}

TEST(Scripting, AScriptTakesPartInABattle)
{
    ScriptWorld world;
    Instantiate(Content::Get<GameObject>("tests/field-medic"));
    ScriptWorld::RunFrames(1);
    // Low health gives the script something to heal; below it has to be back at the maximum.
    world.ann->health = 10;
    // Bob has to be spawned again each round, as he can't die twice in a row. Ann is named as the
    // killer.
    for (int i = 0; i < 5; ++i)
    {
        world.bob->SpawnAt({5, 0, -20}, {});
        world.bob->Die({}, world.ann, false);
    }
    EXPECT_EQ(world.ann->health, world.ann->maxHealth);
    const std::string words = world.GetWords();
    EXPECT_NE(words.find("FieldMedic.lua:22: attempt to index field 'medals'"), std::string::npos) << words;

    TestLevel::Run(5);
    EXPECT_EQ(world.GetWords(), "5 dead, 1 healed, 1 crates");
    EXPECT_EQ(OverlayUi::instance->overlayText->text, "5 dead, 1 healed, 1 crates");
}

TEST(Scripting, NobodyButThePlayerRunsTheScriptsOfHisWeapon)
{
    const ScriptWorld world;
    WeaponEntry& entry = *new WeaponEntry;
    entry.prefab = Content::Get<GameObject>("weapons/aslm");
    // Without this the last check would prove nothing, as a weapon with no script on its prefab
    // has none in anybody's hands.
    ASSERT_TRUE(entry.prefab->FindComponent<ScriptedBehaviour>());
    EXPECT_FALSE(world.bob->EquipNewWeaponEntry(entry, 0, true)->FindComponent<ScriptedBehaviour>());
}

TEST(Scripting, WrongRowsFailAtTheStart)
{
    struct Case
    {
        // Lambdas that capture nothing turn into this plain function pointer, which the engine
        // calls to fill its class tables.
        void (*expose)();
        const char* reason;
    };
    // Each row breaks one rule. In the first two "health" is right, so the complaint must name the
    // second field.
    const Case cases[] = {
        {[] { Expose<Actor>("Actor") = {{"health helth"}}; },
         "Actor.helth: the class table has no such field"},
        {[] { Expose<Actor>("Actor") = {{"health Jiantou"}}; },
         "Actor.Jiantou: scripts don't know the type of this field"},
        {[] {
             // KnockOver takes a parameter that this row doesn't mention.
             Expose<Actor>("Actor") = {{"KnockOver()", &Actor::KnockOver}};
         },
         "KnockOver(): the function takes other parameters"},
        {[] {
             // Now the number of parameters fits, so the check gets as far as the type and
             // stumbles there.
             Expose<Actor>("Actor") = {{"KnockOver(force)", &Actor::KnockOver}};
         },
         "KnockOver(force): scripts don't know a parameter's type"},
        {[] { Expose<Actor>("Actor"), Expose<Behaviour>("MonoBehaviour"); },
         "expose MonoBehaviour before Actor"},
    };
    TestLevel::StartGame();
    World::Clear();
    for (const Case& row : cases)
        try
        {
            // The constructor itself has to throw; coming to the next line means that the wrong
            // row was accepted.
            const ScriptEngine engine(row.expose);
            ADD_FAILURE() << row.reason;
        }
        catch (const std::logic_error& error)
        {
            // Here the whole message has to match, not just its beginning.
            EXPECT_STREQ(error.what(), row.reason);
        }
}
