/*
 * Checks whether somebody can still play a battle, by doing what a player would do and looking at
 * the result. GoOn first brings him into a playable state: it closes what is open and returns him
 * to the battle if he is dead. FindFault then asks a list of questions in order and gives the
 * first that fails. Most of these run frames, so the battle may end or he may die in the middle of
 * one, and the code looks again after each wait.
 */
#include "support/PlaysOn.h"

#include "support/Hands.h"
#include "support/PlayedLevel.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "engine/input/Input.h"
#include "engine/math/Maths.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "game/GameManager.h"
#include "modes/GameModeBase.h"
#include "player/FpsActorController.h"
#include "player/cameras/KillCamera.h"
#include "player/cameras/PhotoMode.h"
#include "player/cameras/SpectatorCamera.h"
#include "player/touch/PlayerOperation.h"
#include "scripting/console/CalderscriptRepl.h"
#include "ui/hud/EffectUi.h"
#include "ui/hud/ScoreboardUi.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/map/MinimapUi.h"
#include "ui/map/StrategyUi.h"
#include "ui/menus/IngameMenuUi.h"
#include "ui/options/Options.h"
#include "weapons/Weapon.h"

#include <cmath>

namespace
{
FpsActorController& GetController()
{
    return *FpsActorController::instance;
}

void Tap(KeyCode key)
{
    PlayedLevel::Hold(key, 0.1f);
}

bool IsOut() // of the battle that goes on
{
    return !PlaysOn::IsOver() && !CurrentBattle::IsSpectating() && PlaysOn::GetSoldier().dead;
}

bool IsOfferedToReturn()
{
    // Compares the whole text, blank included, so it holds only if nothing else is open besides
    // the deployment screen.
    return IsOut() && PlaysOn::PrintOpen() == "deployment ";
}

void CloseAll()
{
    // One Escape may close just one layer, hence several tries. For a dead soldier the deployment
    // screen is left open, since he needs it to come back.
    for (int tries = 0; tries < 6 && !PlaysOn::PrintOpen().empty() && !IsOfferedToReturn(); ++tries)
        Tap(KeyCode::Escape);
}

bool GetsOut()
{
    const Ref<Fighter> soldier = PlaysOn::GetSoldier(); // none once the battle has ended
    // Asked anew after each try, because the soldier may be gone by then.
    const auto isOut = [&] { return !soldier || (!soldier->IsSeated() && !soldier->IsOnLadder()); };
    for (int tries = 0; tries < 2 && !isOut(); ++tries)
    {
        Tap(KeyCode::F);
        TestLevel::Run(3);
    }
    return isOut();
}

bool GetsUp() // the ground may be far below
{
    const Ref<Fighter> soldier = PlaysOn::GetSoldier();
    // Waits up to 40 seconds of game time, but only while he lies or hangs on a parachute;
    // otherwise the rounds pass without running a frame. Still gliding at the end is no fault,
    // still lying is.
    for (int seconds = 0; seconds < 40; ++seconds)
        if (soldier && (soldier->fallenOver || soldier->parachuteDeployed))
            TestLevel::Run(1);
    return !soldier || !soldier->fallenOver;
}

bool Turns()
{
    const auto getHeading = [] { return GetController().GetTransform().GetRotation().GetEuler().y; };
    const float before = getHeading();
    // Dividing by the sensitivity asks for the same turn whatever he has set: at 2 the mouse moves
    // 15, at 0.5 it moves 60.
    KeyHands().Turn({30 / GetController().mouseSensitivity, 0}); // he may have changed it
    TestLevel::Run(0.2f);
    // The difference is taken around the circle, so going from 350 to 20 degrees counts as 30.
    return std::abs(DeltaAngle(before, getHeading())) > 10;
}

bool Walks()
{
    const Ref<Fighter> soldier = PlaysOn::GetSoldier();
    // Tries four directions, then turns, jumps and tries again, up to eight times. More than a
    // metre in any one direction is enough, and a soldier who is gone counts as no fault.
    for (int turn = 0; turn < 8; ++turn) // something may stand there
    {
        for (const KeyCode way : {KeyCode::W, KeyCode::S, KeyCode::A, KeyCode::D})
        {
            const Vector3 start = soldier->Position();
            PlayedLevel::Hold(way, 1.5f); // he may have to crawl through water
            if (!soldier || Distance(start, soldier->Position()) > 1)
                return true;
        }
        KeyHands().Turn({25, 0});
        Tap(KeyCode::Space);
        if (!soldier)
            return true;
    }
    Tap(KeyCode::F); // a car that has shut him in takes him along
    return !soldier || (soldier->IsSeated() && GetsOut());
}

bool Pauses()
{
    Tap(KeyCode::Escape);
    const bool isOpen = IngameMenuUi::IsOpen();
    Tap(KeyCode::Escape);
    return isOpen && PlaysOn::PrintOpen().empty();
}

bool Flies()
{
    const Transform& eye = SpectatorCamera::instance->GetTransform();
    const Vector3 start = eye.GetPosition();
    PlayedLevel::Hold(KeyCode::W, 1);
    // The end of the battle during the flight excuses an eye that stood still.
    return PlaysOn::IsOver() || Distance(start, eye.GetPosition()) > 0.1f;
}

using Questions = std::vector<std::pair<const char*, bool (*)()>>; // each fault, and whether all is well

// The order matters, as the first fault is the one reported and later questions build on earlier
// ones: he must be out of his seat and on his feet before it makes sense to ask whether he walks.
const Questions ofEverybody{
    {"something stays open", [] { return PlaysOn::PrintOpen().empty(); }},
    {"time doesn't run as usual", [] { return Time::scale == 1; }},
    {"he can't pause", Pauses},
},
    ofWatchers{
        {"his eye doesn't fly", Flies},
    },
    ofSoldiers{
        {"the mouse is free", [] { return Cursor::isLocked; }},
        {"he sees nothing", [] { return GetController().GetActiveCamera()->IsActiveAndEnabled(); }},
        {"he still sees his killer",
         [] { return !KillCamera::instance->GetComponent<Canvas>().IsEnabled(); }},
        {"his eyes stay closed", [] { return !EffectUi::instance->fadeImage->IsEnabled(); }},
        {"he doesn't get out", GetsOut},
        {"he doesn't get up", GetsUp},
        {"he sees through another's eye",
         [] { return GetController().GetActiveCamera() == GetController().fpCamera; }},
        {"his view stays narrow", [] { return GetController().fpCamera->fieldOfView > 46; }},
        {"he doesn't turn", Turns},
        {"he doesn't walk", Walks},
        {"he doesn't fire", [] { return PlaysOn::Fires(0) && PlaysOn::Fires(1); }},
    };
} // namespace

Fighter& PlaysOn::GetSoldier()
{
    return *ActorManager::instance->player;
}

std::string PlaysOn::PrintOpen()
{
    std::string text;
    // Each name ends in a blank, so several can be joined, and callers compare with the text as it
    // stands.
    for (const auto& [name, isOpen] : {std::pair{"menu ", IngameMenuUi::IsOpen()},
                                       {"options ", Options::IsOpen()},
                                       {"deployment ", LoadoutUi::IsOpen()},
                                       {"squad's map ", StrategyUi::IsOpen()},
                                       {"large map ", !MinimapUi::instance->isSmallMap},
                                       {"scoreboard ", ScoreboardUi::IsOpen()},
                                       {"console ", CalderscriptRepl::instance->IsVisible()},
                                       {"photograph ", GetController().photoMode->IsOn()},
                                       {"pause ", CurrentBattle::IsPaused()}})
        text += isOpen ? name : "";
    return text;
}

bool PlaysOn::IsOver()
{
    return !GameManager::instance->ingame || GameManager::IsInMainMenu() || CurrentBattle::gameOver;
}

bool PlaysOn::Lives()
{
    return !IsOver() && !CurrentBattle::IsSpectating() && !GetSoldier().dead;
}

// Returns true also when there is nothing to judge, such as an empty slot, a swimmer or a dead
// man. False means that he should have been able to fire and didn't.
bool PlaysOn::Fires(int slot)
{
    const Fighter& soldier = GetSoldier();
    const Ref<Weapon> weapon = soldier.weapons[slot];
    // A lambda, because each wait below can change the answer.
    const auto isBusy = [&] { return !Lives() || soldier.fallenOver || soldier.IsSwimming() || !weapon; };
    if (isBusy() || weapon->IsToggleable())
        return true;
    if (soldier.activeWeapon != weapon)
        Tap(static_cast<KeyCode>(static_cast<int>(KeyCode::Alpha1) + slot));
    // If he is busy by now, that excuses him; if he is free and still holds something else, the
    // change of weapon has failed.
    if (isBusy() || soldier.activeWeapon != weapon)
        return isBusy();
    const Ref<Weapon> part = weapon->GetActiveSubWeapon();
    TestLevel::Run(part->configuration.unholsterTime + 0.5f);
    if (!isBusy() && !part->HasLoadedAmmo())
        Tap(KeyCode::R);
    // Leaves up to 15 seconds for reloading or cooling down, and stops as soon as the weapon can
    // fire.
    for (int seconds = 0; seconds < 15 && !isBusy() && !part->CanFire(); ++seconds)
        TestLevel::Run(1);
    if (isBusy())
        return true;
    const double last = part->lastFiredTimestamp;
    // Weapons that charge need the trigger held that much longer before a shot leaves.
    PlayedLevel::Hold(KeyCode::Mouse0, 0.3f + part->configuration.chargeTime);
    TestLevel::Run(0.5f);
    const bool showsMap = !PrintOpen().empty(); // of his squad
    // A new time stamp proves the shot. Without one he is still excused if he became busy, if
    // something opened over the battle, if no ammunition is left, or if the weapon has a target
    // tracker.
    return isBusy() || part->lastFiredTimestamp != last || showsMap || !part->HasAnyAmmo() ||
           part->targetTracker;
}

bool PlaysOn::GoOn()
{
    Tap(KeyCode::Menu); // after fingers, a key brings the mouse back
    // Remembered before anything is closed, because time may run normally again afterwards and the
    // longer wait of 10 seconds would be lost.
    const bool isSlow = Time::scale < 1;
    CloseAll();
    if (Time::scale < 1)
        Tap(KeyCode::CapsLock);
    TestLevel::Run(isSlow ? 10 : 1);
    // In seconds 0, 6, 12 he chooses Start, or clicks if the deployment screen isn't there. In
    // seconds 3, 9, 15 he presses Escape if something is open and clicks otherwise. An open menu
    // is closed in any second.
    for (int seconds = 0; IsOut() && seconds < 30; ++seconds)
    {
        if ((seconds % 6 == 3 && !PrintOpen().empty()) || IngameMenuUi::IsOpen())
            Tap(KeyCode::Escape); // a list may lie over the button
        else if (seconds % 3 == 0)
            LoadoutUi::IsOpen() ? KeyHands().Choose("Start") : Tap(KeyCode::Mouse0);
        TestLevel::Run(1);
    }
    // Staying dead is accepted if the mode brings nobody back or his team has no spawn point left.
    // This is settled before the closing steps below, which run more frames.
    const bool isBack = !IsOut() || !GameModeBase::instance->BringsBack() ||
                        !ActorManager::TeamHasAnySpawnPoint(GetSoldier().team);
    if (PlayerOperation::IsFireStarePressed())
        Tap(KeyCode::Mouse1); // he has chosen to aim until he presses it again
    TestLevel::Run(1);        // his eyes open
    CloseAll();               // he may have been about to look at his squad's map
    return isBack;
}

std::string PlaysOn::FindFault()
{
    // What everybody needs comes first, then the questions for a watcher or a soldier. That choice
    // is made once, before the first question is asked.
    for (const Questions* const questions :
         {&ofEverybody, CurrentBattle::IsSpectating() ? &ofWatchers : &ofSoldiers})
        for (const auto& [fault, isFine] : *questions)
            if (IsOver() || IsOut())
                return {};
            else if (!isFine() && !IsOver() && !IsOut())
                return fault;
    return {};
}
