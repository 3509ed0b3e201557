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
Fighter& GetPlayer()
{
    return *ActorManager::instance->player;
}

void Tap(KeyCode key)
{
    PlayedLevel::Hold(key, 0.1f);
}

void Begin(KeyCode key) // and holds it
{
    Input::Press(key);
    TestLevel::Run(0.5f);
}

void Take(const char* weapon, int slot)
{
    GetPlayer().EquipNewWeaponEntry(Content::Get<WeaponEntry>(std::string("catalogue/") + weapon), slot,
                                    true);
    TestLevel::Run(2);
}

void Board(const char* kind, int seat = 0)
{
    const Vehicle& vehicle = Instantiate(Content::Get<Vehicle>(std::string("vehicles/") + kind),
                                         {.position = GetPlayer().Position() + Vector3{0, 0.5f, 0}});
    TestLevel::Run(0.5f);
    GetPlayer().EnterSeat(vehicle.seats.at(seat), true);
    TestLevel::Run(0.5f);
}

void MoveTo(const Vector3& place)
{
    GetPlayer().SpawnAt(place, {});
    TestLevel::Run(0.8f);
}

/// What can be open, held or sat in.
const struct
{
    const char* name;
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
                MoveTo({-30, 110, 0}), TestLevel::Run(1.5f), Tap(KeyCode::Space);
            }},
           {"a climb",
            [] {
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
    bool isInJeep = false; // he has got into one before
} events[]{{"death", [] { GetPlayer().Die({}, {}, false); }},
           {"another body",
            [] {
                ActorManager::PlayerTakeOverBot(*Ref<Actor>(TestLevel::AddSoldier(0, {-10, 0, -20})));
            }},
           {"another place",
            [] {
                GetPlayer().SpawnAt({0, 0, -30}, {});
            }},
           {"a blow",
            [] {
                GetPlayer().KnockOver({0, 300, 300});
            }},
           {"the end", [] { GameModeBase::instance->Win(0); }},
           {"a new battle", TestLevel::Restart},
           {"a pause",
            [] {
                if (CurrentBattle::IsPaused())
                    return;
                IngameMenuUi::Show();
                TestLevel::Run(0.5f);
                IngameMenuUi::instance->Resume();
            }},
           {"a pause by finger",
            [] {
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
                if (GetPlayer().IsSeated())
                    GetPlayer().seat->vehicle->Die({});
            },
            true},
           {"a thief",
            [] {
                ScriptWorld::Add(
                    "Thief",
                    "local thief = behaviour('Thief')\nfunction thief:Start() local v = "
                    "Player.actor.activeVehicle if v then GameObject.Destroy(v.gameObject) end end",
                    ScriptWorld::AddMod("one"));
            },
            true}};

std::string PrintOpen()
{
    std::string text;
    for (const auto& [name, isOpen] : {std::pair{"menu ", IngameMenuUi::IsOpen()},
                                       {"options ", Options::IsOpen()},
                                       {"deployment ", LoadoutUi::IsOpen()},
                                       {"squad's map ", StrategyUi::IsOpen()},
                                       {"large map ", !MinimapUi::instance->isSmallMap},
                                       {"scoreboard ", ScoreboardUi::IsOpen()},
                                       {"console ", CalderscriptRepl::instance->IsVisible()},
                                       {"pause ", CurrentBattle::IsPaused()}})
        text += isOpen ? name : "";
    return text;
}

bool IsOfferedToReturn()
{
    return GetPlayer().dead && PrintOpen() == "deployment ";
}

/// He closes what he has opened, and comes back if he is dead.
void GoOn()
{
    Tap(KeyCode::Menu); // after fingers, a key brings the mouse back
    const bool isSlow = Time::scale < 1;
    for (int tries = 0; tries < 4 && !PrintOpen().empty() && !IsOfferedToReturn(); ++tries)
        Tap(KeyCode::Escape);
    if (Time::scale < 1)
        Tap(KeyCode::CapsLock);
    TestLevel::Run(isSlow ? 10 : 1);
    if (GetPlayer().dead)
        LoadoutUi::IsOpen() ? KeyHands().Choose("Start") : Tap(KeyCode::Mouse0);
    for (int seconds = 0; !GameManager::gameOver && GetPlayer().dead && seconds < 20; ++seconds)
        TestLevel::Run(1);
    TestLevel::Run(1); // his eyes open
}

void CheckThatHeSees()
{
    const FpsActorController& player = *FpsActorController::instance;
    EXPECT_EQ(PrintOpen(), "");
    EXPECT_TRUE(player.GetActiveCamera()->IsActiveAndEnabled());
    EXPECT_FALSE(KillCamera::instance->GetComponent<Canvas>().IsEnabled());
    EXPECT_FALSE(EffectUi::instance->fadeImage->IsEnabled());
    EXPECT_TRUE(Cursor::isLocked);
}

void CheckThatHeMoves()
{
    FpsActorController& player = *FpsActorController::instance;
    const Fighter& soldier = GetPlayer();
    if (soldier.IsSeated() || soldier.IsOnLadder())
    {
        Tap(KeyCode::F);
        TestLevel::Run(6); // the ground may be far below
    }
    EXPECT_FALSE(soldier.IsSeated() || soldier.IsOnLadder());
    EXPECT_TRUE(player.GetActiveCamera() == player.fpCamera);
    EXPECT_GT(player.fpCamera->fieldOfView, 50);
    const Vector3 ahead = player.FacingDirection();
    KeyHands().Turn({30, 0});
    TestLevel::Run(0.2f);
    EXPECT_GT(Distance(ahead, player.FacingDirection()), 0.2f);
    float farthest = 0;
    for (const KeyCode way : {KeyCode::W, KeyCode::S, KeyCode::A, KeyCode::D}) // something may stand there
    {
        const Vector3 start = soldier.Position();
        PlayedLevel::Hold(way, 1);
        farthest = std::max(farthest, Distance(start, soldier.Position()));
    }
    EXPECT_GT(farthest, 1);
}

void CheckThatHeFires()
{
    if (GetPlayer().IsSwimming())
        return;
    Tap(KeyCode::Alpha1);
    TestLevel::Run(1.5f);
    ASSERT_TRUE(GetPlayer().activeWeapon);
    const int loaded = GetPlayer().activeWeapon->ammo;
    Tap(KeyCode::Mouse0);
    EXPECT_LT(GetPlayer().activeWeapon->ammo, loaded);
}

void CheckThatHeCanPause()
{
    Tap(KeyCode::Escape);
    EXPECT_TRUE(IngameMenuUi::IsOpen());
    Tap(KeyCode::Escape);
    EXPECT_EQ(PrintOpen(), "");
}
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
            const std::string before = PrintOpen();
            event.happen();
            TestLevel::Run(5);
            PlayedLevel::LetGo();
            TestLevel::Run(5);
            if (!GameManager::IsInMainMenu())
            {
                EXPECT_TRUE(PrintOpen().empty() || PrintOpen() == before || GetPlayer().dead) << PrintOpen();
                GoOn();
            }
            if (GameManager::gameOver)
            {
                TestLevel::Run(20);
                EXPECT_TRUE(GameManager::IsInMainMenu());
                EXPECT_FALSE(CurrentBattle::IsPaused() || Cursor::isLocked);
            }
            else if (GetPlayer().dead)
                ADD_FAILURE() << "he doesn't come back";
            else
            {
                CheckThatHeSees();
                CheckThatHeMoves();
                CheckThatHeFires();
                CheckThatHeCanPause();
            }
            Screen::size = {1280, 720};
        }
    Content::RemoveFolder("mods");
}
