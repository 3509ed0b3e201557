/*
 * Random mischief in a battle: weighted lists of whims press keys, touch, click, push sticks or
 * turn the wheel. Fumble draws one list and hands it to Gambler::Follow, which calls its whims by
 * weight. They feed events to Input, through Gambler::Hold if something must be released later, or
 * straight through Input::Inject if not. Afterwards CalmDown releases what is held and brings him
 * back into the game, and PlayOn asks PlaysOn whether anything has broken.
 */
#include "chance/Fumbling.h"

#include "support/PlaysOn.h"

#include "engine/input/Input.h"
#include "engine/scene/types/EnumNames.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "soldiers/Fighter.h"
#include "ui/hud/OverlayUi.h"

#include <fmt/format.h>

namespace
{
// A key that stands here twice is drawn twice as often: W is 2 of 11 entries, Mouse0 below 3 of
// 14, F 2 of 16.
constexpr KeyCode moves[]{KeyCode::W,     KeyCode::W, KeyCode::A, KeyCode::S, KeyCode::D, KeyCode::LeftShift,
                          KeyCode::Space, KeyCode::C, KeyCode::Z, KeyCode::Q, KeyCode::E},
    fights[]{KeyCode::Mouse0, KeyCode::Mouse0, KeyCode::Mouse0, KeyCode::Mouse1,      KeyCode::R,
             KeyCode::V,      KeyCode::H,      KeyCode::N,      KeyCode::LeftBracket, KeyCode::Alpha1,
             KeyCode::Alpha2, KeyCode::Alpha3, KeyCode::Alpha4, KeyCode::Alpha5},
    rarities[]{KeyCode::F,  KeyCode::F,      KeyCode::G,      KeyCode::B,  KeyCode::M,        KeyCode::Tab,
               KeyCode::T,  KeyCode::Escape, KeyCode::Return, KeyCode::F8, KeyCode::CapsLock, KeyCode::X,
               KeyCode::F1, KeyCode::F2,     KeyCode::F3,     KeyCode::J};

/// "[F] Get in" or something like it stands there.
bool IsOfferedToUse()
{
    if (!PlaysOn::Lives() || !PlaysOn::PrintOpen().empty())
        return false;
    const Text& line = *OverlayUi::instance->overlayText;
    return line.IsEnabled() && line.text.starts_with("[F]");
}

// Takes the offer and complains if he is in a seat or on a ladder just as before. LetGo lets the
// game run for 0.1 s, in which the offer may vanish, so it is looked for again before the tap.
void Use(Gambler& gambler)
{
    if (!IsOfferedToUse())
        return;
    gambler.LetGo();
    const Ref<Fighter> soldier = PlaysOn::GetSoldier();
    const auto isInOrOn = [&] { return soldier->IsSeated() || soldier->IsOnLadder(); };
    const bool before = isInOrOn();
    if (!IsOfferedToUse())
        return;
    // Copied before the tap, because the line may say something else by the time he complains.
    const std::string offer = OverlayUi::instance->overlayText->text;
    gambler.Tap(KeyCode::F, 0.3f);
    if (soldier && !soldier->dead && isInOrOn() == before)
        gambler.Complain("nothing comes of " + offer);
}

// Three times in ten 0.01 s, less than one picture at 60 a second; otherwise up to 0.3 s or up to
// 1.5 s, with equal chances.
float AnyTime(Gambler& gambler)
{
    return gambler.Is(0.3f) ? 0.01f : gambler.Between(0, gambler.Is(0.5f) ? 0.3f : 1.5f);
}

/// Some widget, or any other place. He doesn't leave the battle, and keeps his settings.
Vector2 FindPlace(Gambler& gambler)
{
    // An empty place is passed over four times in five, which favours widgets. If 20 tries find
    // nothing fit, he takes the pixel at 1, 1.
    for (int tries = 0; tries < 20; ++tries)
    {
        const Vector2 place = gambler.AnyPlace();
        const Ref<Component> widget = Pointers::FindPressable(place);
        if (!widget && gambler.Is(0.8f))
            continue;
        const std::string path = widget ? widget->GetGameObject().GetPath() : "nothing";
        const auto isIn = [&](const char* part) { return path.find(part) != path.npos; };
        if (isIn("Ingame Menu") || isIn("Options") || isIn("SliderModifier"))
            continue;
        gambler.Note("points at " + path);
        return place;
    }
    return {1, 1};
}

void Touch(Gambler& gambler)
{
    const int finger = 1 + gambler.Below(4);
    const Vector2 place = FindPlace(gambler);
    gambler.Touch(finger, place, AnyTime(gambler));
    if (!gambler.Is(0.4f))
        return;
    // One picture passes with the finger down. The second Touch then replaces the hold of the same
    // finger without lifting it, so it is dragged there.
    gambler.Run(0);
    const Vector2 moved{gambler.Between(-150, 150), gambler.Between(-150, 150)};
    gambler.Touch(finger, place + moved, AnyTime(gambler));
}

std::vector<Gambler::Whim> Join(std::vector<Gambler::Whim> all, const std::vector<Gambler::Whim>& more)
{
    all.insert(all.end(), more.begin(), more.end());
    return all;
}

// These weights add up to 100, so each reads as a percentage. In withEverything the sum is 180,
// and Touch comes 40 times in 180. That list stands last because it copies the others, which must
// be filled by then.
const std::vector<Gambler::Whim> withKeys{{30, [](Gambler&he) { he.Hold(he.AnyOf(moves), AnyTime(he)); }},
                                          {30, [](Gambler&he) { he.Hold(he.AnyOf(fights), AnyTime(he)); }},
                                          {12, [](Gambler&he) { he.Hold(he.AnyOf(rarities), AnyTime(he)); }},
                                          {15, Fumbling::LookAround},
                                          {4, Fumbling::TurnWheel},
                                          {3, Use},
                                          {6, [](Gambler&he) { he.Click(FindPlace(he)); }}},
    withFingers{{40, Touch}}, withSticks{{20, Fumbling::PushStick}, {20, Fumbling::PressStickButton}},
    withEverything = Join(Join(withKeys, withFingers), withSticks);
} // namespace

namespace Fumbling
{
void PushStick(Gambler& gambler)
{
    const int axis = gambler.Below(Input::stickAxes);
    gambler.Note(fmt::format("pushes axis {}", axis));
    // Hold ends this with the value 0, which puts the axis back in the middle.
    gambler.Hold({.kind = InputEvent::Stick, .number = axis, .value = gambler.Between(-1, 1)},
                 AnyTime(gambler));
}

void PressStickButton(Gambler& gambler)
{
    const int button = gambler.Below(Input::stickButtons);
    gambler.Note(fmt::format("presses button {}", button));
    gambler.Hold({.kind = InputEvent::StickButton, .number = button, .isDown = true}, AnyTime(gambler));
}

void TurnWheel(Gambler& gambler)
{
    gambler.Note("turns the wheel");
    // Injected without Hold: a turn of the wheel is a single step, with nothing to release.
    Input::Inject({.kind = InputEvent::Wheel, .moved = {0, gambler.Is(0.5f) ? 1.0f : -1.0f}});
}

void LookAround(Gambler& gambler)
{
    gambler.Note("looks around");
    Input::Inject({.kind = InputEvent::Mouse,
                   .position = gambler.AnyPlace(),
                   .moved = {gambler.Between(-600, 600), gambler.Between(-200, 200)}});
}

const char* ChooseLevel(Gambler& gambler)
{
    constexpr const char* levels[]{"outpost", "island", "coastline", "highland", "city"};
    const char* const level = gambler.AnyOf(levels);
    // Complain prints what is remembered, so a failure names the level.
    gambler.Remember(level);
    return level;
}

GameModeType ChooseMode(Gambler& gambler)
{
    constexpr GameModeType modes[]{GameModeType::PointMatch, GameModeType::Domination,
                                   GameModeType::Skirmish,   GameModeType::SpecOps,
                                   GameModeType::Haunted,    GameModeType::Battalion};
    const GameModeType mode = gambler.AnyOf(modes);
    gambler.Remember(NameOf(mode));
    return mode;
}

void Fumble(Gambler& gambler, float seconds)
{
    // The keys stand here twice and so are drawn two times in five, the other lists once in five
    // each.
    const std::vector<Gambler::Whim>* const devices[]{&withKeys, &withKeys, &withFingers, &withSticks,
                                                      &withEverything};
    gambler.Follow(*gambler.AnyOf(devices), seconds);
}

bool CalmDown(Gambler& gambler)
{
    gambler.LetGo();
    if (!PlaysOn::IsOver() && !PlaysOn::GoOn())
        gambler.Complain("he doesn't come back");
    // Stays true after the complaint above while the battle lasts, so PlayOn still looks for
    // faults then.
    return !PlaysOn::IsOver();
}

void PlayOn(Gambler& gambler)
{
    if (!CalmDown(gambler))
        return;
    if (const std::string fault = PlaysOn::FindFault(); !fault.empty())
        gambler.Complain(fault);
}

void Play(Gambler& gambler)
{
    Fumble(gambler, gambler.Between(2, 8));
    PlayOn(gambler);
}
} // namespace Fumbling
