/*
 * Crosses each entry of one table, something the player has open, holds or sits in, with each
 * entry of another, something that happens to him meanwhile. Every pair gets a level of its own:
 * the state is begun, what is open is noted, the event strikes, and time runs on with keys first
 * still held and then let go. After that nothing new may be left open, and either the battle has
 * ended in the main menu or the soldier is alive and without faults. The helpers on top run the
 * level a little after each action, so that the next one finds it done.
 */
#include "support/PlaysOn.h"
#include "scripting/ScriptWorld.h"
#include "support/Hands.h"
#include "support/PlayedLevel.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "engine/content/Content.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Screen.h"
#include "game/GameManager.h"
#include "modes/GameModeBase.h"
#include "player/FpsActorController.h"
#include "player/cameras/KillCamera.h"
#include "scripting/console/CalderscriptRepl.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "ui/hud/EffectUi.h"
#include "ui/hud/ScoreboardUi.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/map/MinimapUi.h"
#include "ui/map/StrategyUi.h"
#include "ui/menus/IngameMenuUi.h"
#include "ui/options/Options.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace
{
void Tap(KeyCode key)
{
    PlayedLevel::Hold(key, 0.1f);
}

// The key stays down when this returns, so it is still held while the event happens; the test lets
// go of it afterwards.
void Begin(KeyCode key) // and holds it
{
    Input::Press(key);
    TestLevel::Run(0.5f);
}

// The name is completed to a content path, so "awp" is looked up as "catalogue/awp". The long run
// afterwards matters to the states that press a mouse button next, with the new weapon in hand.
void Take(const char* weapon, int slot)
{
    PlaysOn::GetSoldier().EquipNewWeaponEntry(Content::Get<WeaponEntry>(std::string("catalogue/") + weapon),
                                              slot, true);
    TestLevel::Run(2);
}

// Puts the vehicle half a unit above the soldier's own position and lets it settle before he gets
// in. A seat that the vehicle lacks makes at() throw instead of going unnoticed.
void Board(const char* kind, int seat = 0)
{
    const Vehicle& vehicle =
        Instantiate(Content::Get<Vehicle>(std::string("vehicles/") + kind),
                    {.position = PlaysOn::GetSoldier().Position() + Vector3{0, 0.5f, 0}});
    TestLevel::Run(0.5f);
    PlaysOn::GetSoldier().EnterSeat(vehicle.seats.at(seat), true);
    TestLevel::Run(0.5f);
}

void MoveTo(const Vector3& place)
{
    PlaysOn::GetSoldier().SpawnAt(place, {});
    TestLevel::Run(0.8f);
}

/// What can be open, held or sat in.
const struct
{
    const char* name;
    // A plain function pointer suffices because none of the lambdas captures anything; they reach
    // the current level through static functions, so one table serves every level.
    void (*begin)();
} states[]{{"the squad's map", [] { Tap(KeyCode::B); }},
           {"the large map", [] { Tap(KeyCode::M); }},
           {"the scoreboard", [] { Begin(KeyCode::Tab); }},
           {"a tap on the scoreboard", [] { Thumb::ShowControls(), TouchHands().Press("Hud/Safe/Player"); }},
           {"the menu", [] { Tap(KeyCode::Escape); }},
           {"the options", [] { Tap(KeyCode::Escape), KeyHands().Press("Column/Options"); }},
           {"the deployment screen", [] { Tap(KeyCode::Return); }},
           {"the console", [] { Tap(KeyCode::BackQuote); }},
           {"a photograph", [] { Tap(KeyCode::F8); }},
           {"slow motion", [] { Tap(KeyCode::CapsLock); }},
           {"a look through a scope", [] { Take("awp", 0), Begin(KeyCode::Mouse1); }},
           {"a look at the tablet", [] { Take("tablet", 2), Begin(KeyCode::Mouse1); }},
           {"a look through goggles", [] { Tap(KeyCode::N); }},
           {"reloading", [] { PlayedLevel::Hold(KeyCode::Mouse0, 0.5f), Tap(KeyCode::R); }},
           {"a throw", [] { KeyHands().TakeWeapon(2), Begin(KeyCode::Mouse0); }},
           {"a jump by parachute",
            [] {
                // Dropped from a height of 110, he falls for 2.3 in all, 0.8 of it within MoveTo,
                // before the key is tapped.
                MoveTo({-30, 110, 0}), TestLevel::Run(1.5f), Tap(KeyCode::Space);
            }},
           {"a climb",
            [] {
                // He looks at a point 1.5 ahead of him and 1.5 up before the key is tapped, since
                // the climb depends on what he faces.
                MoveTo({20, 0, 4.5f}), KeyHands().LookAt({20, 1.5f, 6}), Tap(KeyCode::F);
            }},
           {"a swim",
            [] {
                MoveTo({36, 0, 5});
            }},
           {"a drive", [] { Board("jeep"), Tap(KeyCode::T); }}, // seen from behind
           {"a ride at a jeep's gun", [] { Board("gun-jeep", 1); }},
           {"a drive in a tank", [] { Board("tank"); }},
           {"a flight", [] { Board("attack-helicopter"), PlayedLevel::Hold(KeyCode::W, 3); }}};

/// What can happen meanwhile.
const struct
{
    const char* name;
    void (*happen)();
    // Makes the test board a jeep before the state begins. States that board something themselves
    // then start from a seat, and the event strikes whichever vehicle he sits in by that time.
    bool isInJeep = false; // he has got into one before
} events[]{{"death", [] { PlaysOn::GetSoldier().Die({}, {}, false); }},
           {"another body",
            [] {
                ActorManager::PlayerTakeOverBot(*Ref<Actor>(TestLevel::AddSoldier(0, {-10, 0, -20})));
            }},
           {"another place",
            [] {
                PlaysOn::GetSoldier().SpawnAt({0, 0, -30}, {});
            }},
           {"a blow",
            [] {
                PlaysOn::GetSoldier().KnockOver({0, 300, 300});
            }},
           {"the end", [] { GameModeBase::instance->Win(0); }},
           {"a new battle", TestLevel::Restart},
           {"a pause",
            [] {
                // Some states have paused the battle already. Resuming here would close what they
                // opened, and the pair would no longer be about that state.
                if (CurrentBattle::IsPaused())
                    return;
                IngameMenuUi::Show();
                TestLevel::Run(0.5f);
                IngameMenuUi::instance->Resume();
            }},
           {"a pause by finger",
            [] {
                // Asks about the menu alone, not about any pause as the event above does, because
                // the button tapped here is there to open that menu.
                if (IngameMenuUi::IsOpen())
                    return;
                Thumb::ShowControls();
                Thumb(1).Tap("Settings");
                TestLevel::Run(0.5f);
                IngameMenuUi::instance->Resume();
            }},
           {"another window", PlayedLevel::LetGo},
           {"another size",
            [] {
                Screen::size = {1, 1}, TestLevel::Run(0.5f), Screen::size = {800, 600};
            }}, // minimized first
           {"an explosion",
            [] {
                // The state may have taken him out of the jeep again, as those that move him with
                // SpawnAt can, and then there is no seat to follow to a vehicle.
                if (PlaysOn::GetSoldier().IsSeated())
                    PlaysOn::GetSoldier().seat->vehicle->Die({});
            },
            true},
           {"a thief",
            [] {
                // The script destroys the vehicle from its Start function, so it goes without
                // having exploded and while he may be sitting in it. The mod's content outlasts
                // the level and is removed at the end of the test.
                ScriptWorld::Add(
                    "Thief",
                    "local thief = behaviour('Thief')\nfunction thief:Start() local v = "
                    "Player.actor.activeVehicle if v then GameObject.Destroy(v.gameObject) end end",
                    ScriptWorld::AddMod("one"));
            },
            true}};
} // namespace

TEST(PlaysOn, WhateverHappensDuringWhatever)
{
    for (const auto& state : states)
        for (const auto& event : events)
        {
            SCOPED_TRACE(std::string(event.name) + " during " + state.name);
            const PlayedLevel level("course");
            if (event.isInJeep)
                Board("jeep");
            state.begin();
            // Taken after the state has begun and before the event, so that whatever the state
            // opened by itself may still be open at the end.
            const std::string before = PlaysOn::PrintOpen();
            event.happen();
            // The first stretch runs with the state's keys still down, the second with them
            // released. A fault that shows only on release would be missed if they were let go at
            // once.
            TestLevel::Run(5);
            PlayedLevel::LetGo();
            TestLevel::Run(5);
            if (!GameManager::IsInMainMenu())
            {
                // Three outcomes are fine: nothing is open, exactly the same is open as before, or
                // he is dead, when other screens may show.
                const std::string open = PlaysOn::PrintOpen();
                EXPECT_TRUE(open.empty() || open == before || PlaysOn::GetSoldier().dead) << open;
                PlaysOn::GoOn();
            }
            // A finished battle gets 20 more to return to the main menu by itself, where neither a
            // pause nor a locked cursor may linger.
            if (PlaysOn::IsOver())
            {
                TestLevel::Run(20);
                EXPECT_TRUE(GameManager::IsInMainMenu());
                EXPECT_FALSE(CurrentBattle::IsPaused() || Cursor::isLocked);
            }
            else
            {
                EXPECT_FALSE(PlaysOn::GetSoldier().dead) << "he doesn't come back";
                EXPECT_EQ(PlaysOn::FindFault(), "");
            }
            // The size is static and survives the level, so the next pair would otherwise start
            // with the 800 by 600 left by a resize.
            Screen::size = {1280, 720};
        }
    Content::RemoveFolder("mods");
}
