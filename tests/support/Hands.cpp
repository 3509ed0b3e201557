/*
 * Plays the game through injected input, with mouse and keys, with keys alone or with fingers. The
 * methods of Hands are built on the virtual ones and look at the game after each step, so LookAt,
 * WalkTo and TakeWeapon correct themselves whatever the device is. Many actions run the engine
 * themselves, so game time passes inside the call. A deed that was begun has to be ended by the
 * same hands.
 */
#include "support/Hands.h"

#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "engine/math/Maths.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "player/FpsActorController.h"
#include "player/touch/InputJoyStick.h"
#include "soldiers/Fighter.h"
#include "ui/loadout/LoadoutUi.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace
{
constexpr float frame = 1 / 60.0f;

KeyCode GetKey(Deed deed)
{
    switch (deed)
    {
    case Deed::Fire:
        return KeyCode::Mouse0;
    case Deed::Aim:
        return KeyCode::Mouse1;
    case Deed::Reload:
        return KeyCode::R;
    case Deed::Jump:
        return KeyCode::Space;
    case Deed::Run:
        return KeyCode::LeftShift;
    case Deed::Crouch:
        return KeyCode::C;
    case Deed::Prone:
        return KeyCode::Z;
    case Deed::Kick:
        return KeyCode::V;
    case Deed::Use:
        return KeyCode::F;
    case Deed::Call:
        return KeyCode::G;
    }
    return KeyCode::None;
}

const char* GetButton(Deed deed)
{
    // The deed is the index, so the names must keep the order of the enum: Use is 8 and finds
    // "Use".
    static constexpr const char* names[]{"Fire",   "Aim",   "Reload", "Jump", "Run",
                                         "Crouch", "Prone", "Kick",   "Use",  "Call"};
    return names[static_cast<int>(deed)];
}

void Tap(KeyCode key)
{
    // A frame runs between press and release, so that the game meets the key while it is down.
    Input::Press(key);
    Engine::Run(frame);
    Input::Release(key);
    Engine::Run(frame);
}

/// The middle of a widget that can be pressed.
Vector2 FindOnScreen(const std::string& widget)
{
    Canvas::ArrangeAll();
    for (const Ref<RectTransform>& rect : World::FindAll<RectTransform>())
    {
        const Vector2 middle = rect->GetBounds().GetMiddle();
        const Ref<GameObject> hit = Pointers::FindAt(middle);
        // The slash in front of both keeps "Box" from matching "BigBox". What lies under the
        // middle has to belong to the widget, so one that is covered by another is passed over.
        if (("/" + rect->GetPath()).ends_with("/" + widget) && hit && hit->GetTransform().IsChildOf(*rect))
            return middle;
    }
    throw std::runtime_error("nobody can press " + widget);
}
} // namespace

void Hands::Do(Deed deed, float seconds)
{
    Begin(deed);
    Engine::Run(seconds);
    End(deed);
    Engine::Run(frame);
}

/// As a player does: a little too far, and back.
void Hands::LookAt(const Vector3& place)
{
    const Ref<FpsActorController> player = FpsActorController::instance; // the battle may end meanwhile
    // The rest of the way is measured anew after each turn. After 60 tries he stops without
    // telling the caller.
    for (int tries = 0; player && tries < 60; ++tries)
    {
        const Vector3 eye = player->GetActiveCamera()->GetTransform().GetPosition(),
                      wanted = Quaternion::LookRotation(place - eye).GetEuler(),
                      now = Quaternion::LookRotation(player->FacingDirection()).GetEuler();
        // DeltaAngle takes the short way round: from 350 to 10 degrees it is 20, not -340. The
        // second angle changes its sign because Turn counts it the other way.
        const Vector2 left{DeltaAngle(now.y, wanted.y), -DeltaAngle(now.x, wanted.x)};
        if (std::abs(left.x) < 0.3f && std::abs(left.y) < 0.3f)
            return;
        Turn(left);
    }
}

bool Hands::WalkTo(const Vector3& place, float seconds)
{
    const Fighter& soldier = *ActorManager::instance->player;
    const auto distance = [&] { return Length(ToGround(place - soldier.Position())); };
    for (float passed = 0; distance() > 0.6f && passed < seconds; passed += 0.25f)
    {
        // He looks at the height of his own eyes, so that a goal on a hill or in a hollow doesn't
        // tilt the view.
        LookAt({place.x, FpsActorController::instance->GetActiveCamera()->GetTransform().GetPosition().y,
                place.z});
        Go({0, 1});
        // Steps get shorter near the goal, so that he doesn't run past it: a quarter of a second
        // from 2 metres on, an eighth at 1 metre. The loop still counts a quarter for each round,
        // and the time for looking not at all.
        Engine::Run(std::min(0.25f, distance() / 8));
    }
    Go({});
    Engine::Run(0.2f);
    // Wider than the 0.6 he aims for, since he stops only after the last step.
    return distance() < 1.5f;
}

void Hands::TakeWeapon(int slot)
{
    const Fighter& soldier = *ActorManager::instance->player;
    // He goes from weapon to weapon until the slot is right, at most five times; a slot he can't
    // reach brings no error.
    for (int tries = 0; tries < 5 && soldier.activeWeaponSlot != slot; ++tries)
    {
        TakeNextWeapon();
        Engine::Run(0.1f);
    }
    Engine::Run(1);
}

void Hands::Press(const std::string& widget)
{
    Click(FindOnScreen(widget));
    Engine::Run(0.1f);
}

void Hands::Choose(const std::string& button)
{
    Canvas::ArrangeAll();
    // The first widget of that name is clicked. If there is none nothing happens, whereas Press
    // throws.
    for (const Ref<RectTransform>& rect :
         LoadoutUi::instance->GetGameObject().FindAllInChildren<RectTransform>())
        if (rect->GetGameObject().name == button)
            return Click(rect->GetBounds().GetMiddle());
}

void KeyHands::Begin(Deed deed)
{
    // A tap switches these two, so End taps once more where other keys are let go.
    if (deed == Deed::Crouch || deed == Deed::Prone)
        Tap(GetKey(deed));
    else
        Input::Press(GetKey(deed));
}

void KeyHands::End(Deed deed)
{
    if (deed == Deed::Crouch || deed == Deed::Prone)
        Tap(GetKey(deed));
    else
        Input::Release(GetKey(deed));
}

void KeyHands::Go(const Vector2& way)
{
    // A key changes only if it isn't yet as wanted, so the same way can be given again without a
    // second press. Only the signs count: {0.1, 0} holds D just as {1, 0} does.
    for (const auto& [key, isWanted] : {std::pair{KeyCode::W, way.y > 0},
                                        {KeyCode::S, way.y < 0},
                                        {KeyCode::D, way.x > 0},
                                        {KeyCode::A, way.x < 0}})
        if (isWanted != Input::GetKey(key))
            isWanted ? Input::Press(key) : Input::Release(key);
}

void KeyHands::Turn(const Vector2& degrees)
{
    constexpr float pixels = 20; // for each degree
    Input::Inject({.kind = InputEvent::Mouse, .moved = degrees * pixels});
    Engine::Run(frame);
}

void KeyHands::Click(const Vector2& pixel)
{
    // The mouse is there a frame before the button goes down, so that the click meets what lies
    // under it.
    Input::Inject({.kind = InputEvent::Mouse, .position = pixel});
    Engine::Run(frame);
    Tap(KeyCode::Mouse0);
}

void KeyHands::TakeNextWeapon()
{
    Input::Inject({.kind = InputEvent::Wheel, .moved = {0, -1}});
    Engine::Run(frame);
}

void ArrowHands::Tap(KeyCode key)
{
    Input::Press(key);
    Engine::Run(0.04f);
    Input::Release(key);
    Engine::Run(0.04f);
}

/// Widgets may still be on their way to their place, so whatever is there now is good enough.
void ArrowHands::PointAt(const Vector2& pixel)
{
    const Ref<Component> widget = Pointers::FindPressable(pixel);
    // With a closeness, the distance in pixels decides. Without one, the mouse must be on the same
    // pressable widget; if there is none at that place, this stays false until the tries run out.
    const auto isThere = [&] {
        return closeness > 0 ? Length(pixel - Input::mousePosition) < closeness
                             : widget && widget == Pointers::FindPressable(Input::mousePosition);
    };
    for (int tries = 0; !isThere(); ++tries)
    {
        if (tries == 40)
            throw std::runtime_error("no arrow leads there");
        const Vector2 way = pixel - Input::mousePosition;
        // The longer side goes first: from (100, 100) to (400, 150) he taps right.
        const bool isAside = std::abs(way.x) > std::abs(way.y);
        Tap(isAside ? (way.x > 0 ? KeyCode::RightArrow : KeyCode::LeftArrow)
                    : (way.y > 0 ? KeyCode::UpArrow : KeyCode::DownArrow));
    }
}

void ArrowHands::Click(const Vector2& pixel)
{
    PointAt(pixel);
    Tap(KeyCode::Return);
}

namespace
{
bool StaysOn(Deed deed)
{
    return deed == Deed::Aim || deed == Deed::Run || deed == Deed::Crouch || deed == Deed::Prone;
}
} // namespace

void TouchHands::Begin(Deed deed)
{
    std::unique_ptr<Thumb>& thumb = pressed[deed];
    // Fingers 3 to 12, one for each deed, as 1 and 2 are the stick and the pad. So he can aim, run
    // and fire at once.
    thumb = std::make_unique<Thumb>(3 + static_cast<int>(deed));
    if (StaysOn(deed))
        thumb->Tap(GetButton(deed));
    else
        thumb->Press(GetButton(deed));
}

void TouchHands::End(Deed deed)
{
    // Needs the thumb that Begin made. A button that stays on takes a second tap; for the others,
    // giving up the thumb is all that happens here.
    if (StaysOn(deed))
        pressed[deed]->Tap(GetButton(deed));
    pressed.erase(deed);
}

void TouchHands::Go(const Vector2& way)
{
    if (way == Vector2())
        return stick.Lift();
    // With a way of length 1 the thumb rests at nine tenths of the radius, still inside the ring.
    const float reach = InputJoyStick::ins->mRadius;
    stick.Press(Thumb::Find("Stick") + way * (reach * 0.9f));
}

void TouchHands::Turn(const Vector2& degrees)
{
    // Distances are meant for 1280 by 720 and grow with the screen. There, 10 degrees are 128
    // pixels, while 40 would be 512 and are cut to 400; LookAt makes up for the rest with another
    // turn.
    const Vector2 unit{Screen::size.x / 1280, Screen::size.y / 720}, free{800 * unit.x, 480 * unit.y},
        way = degrees * (12.8f * unit.x), // pixels
        least{-180 * unit.x, -150 * unit.y}, most{400 * unit.x, 150 * unit.y};
    // The thumb rests for a frame before it moves, so that the way is a drag from a known place
    // and not a jump.
    pad.Press(free);
    Engine::Run(frame);
    pad.Move(free + Vector2{std::clamp(way.x, least.x, most.x), std::clamp(way.y, least.y, most.y)});
    Engine::Run(frame);
    pad.Lift();
    Engine::Run(frame);
}

void TouchHands::Click(const Vector2& pixel)
{
    pad.Press(pixel);
    Engine::Run(frame);
    pad.Lift();
    Engine::Run(frame);
}

void TouchHands::TakeNextWeapon()
{
    // This thumb has the number of the pad, which is free by now because Turn and Click both lift
    // it before they return.
    Thumb(2).Tap("Next weapon");
}
