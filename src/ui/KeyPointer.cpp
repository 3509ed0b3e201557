/*
 * Turns arrow keys and Return into mouse input. Update hands key events to UseKey; an arrow goes
 * on to Move, which picks a goal, and PointAt injects a mouse event at its middle, while Return
 * presses a button where the pointer stands. The canvas being enabled doubles as the flag that
 * keys are leading, and a touch or real mouse movement clears it. LateUpdate looks up again what
 * lies at the remembered place, fits the frame round it, and decides whether the next Update may
 * listen to keys.
 */
#include "ui/KeyPointer.h"

#include "ai/ways/PathfindingManager.h"
#include "battle/CurrentBattle.h"
#include "engine/input/Input.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EscapeHandler.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollBar.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Slider.h"
#include "ui/KeyPlaces.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace
{
/// What lies straight ahead is nearer than what lies aside.
float GetDistance(const Rect& from, const Rect& to, const Vector2& way)
{
    // A pixel of gap to the side costs as much as three pixels ahead.
    constexpr float aside = 3;
    const auto gap = [](float low, float high, float otherLow, float otherHigh) {
        // Zero when the two spans overlap or touch; 0 to 10 against 15 to 20 gives 5.
        return std::max({0.0f, otherLow - high, low - otherHigh});
    };
    const Vector2 centers = to.GetMiddle() - from.GetMiddle();
    const float ahead = centers.x * way.x + centers.y * way.y;
    // A middle less than one pixel ahead is out of the question: FindNearest wants a distance
    // strictly below this maximum.
    if (ahead < 1)
        return std::numeric_limits<float>::max();
    const float x = gap(from.x, from.x + from.width, to.x, to.x + to.width),
                y = gap(from.y, from.y + from.height, to.y, to.y + to.height);
    const float offset = std::abs(way.x != 0 ? centers.y : centers.x); // squares also touch at their corners
    // Going right from a 10 by 10 square at (0, 0), one at (20, 0) costs 2 + 0 + 10 = 12, and one
    // at (20, 20) costs 2 + 0.2 + 10 + 30 = 42.2.
    return ahead * 0.1f + offset * 0.01f + (way.x != 0 ? x + aside * y : y + aside * x);
}

/// A list cuts its last row, which mustn't count as lying beside what is below the list.
Rect GetSeen(const Component& owner, const Rect& bounds)
{
    const Ref<ScrollRect> list = owner.GetGameObject().FindInParents<ScrollRect>();
    const RectTransform* const view = list && list->content ? list->content->GetParentRect() : nullptr;
    // Bounds wholly outside the view stay uncut, so that rows scrolled out of sight can still be
    // measured by FindNextInList.
    return view && bounds.Overlaps(view->GetBounds()) ? Intersect(bounds, view->GetBounds()) : bounds;
}

Vector2 GetWay(KeyCode key)
{
    return key == KeyCode::LeftArrow    ? Vector2{-1, 0}
           : key == KeyCode::RightArrow ? Vector2{1, 0}
           : key == KeyCode::UpArrow    ? Vector2{0, 1}
           : key == KeyCode::DownArrow  ? Vector2{0, -1}
                                        : Vector2();
}

/// They choose which ways are shown.
bool AreArrowsTaken()
{
    const Ref<PathfindingManager>& ways = PathfindingManager::instance;
    return ways && ways->IsShown();
}

bool CanBeUsed(const Component& widget)
{
    // What isn't a Selectable has no such state and passes.
    const auto* const selectable = dynamic_cast<const Selectable*>(&widget);
    return !selectable || selectable->IsInteractable();
}
} // namespace

void KeyPointer::Describe(Class<KeyPointer>& type)
{
    type.Field("frame", &KeyPointer::frame);
}

void KeyPointer::Awake()
{
    instance = *this;
    canvas = FindComponent<Canvas>();
    canvas->SetEnabled(false);
}

bool KeyPointer::IsLeading()
{
    return instance && instance->canvas->IsEnabled() && !Cursor::isLocked;
}

void KeyPointer::Update()
{
    // The event that PointAt injects doesn't set moved, so it isn't taken for a hand on the mouse
    // and the frame stays.
    for (const InputEvent& event : Input::GetEvents())
        if (event.kind == InputEvent::Touch || (event.kind == InputEvent::Mouse && event.moved != Vector2()))
            canvas->SetEnabled(false);
        else if (isListening && !Cursor::isLocked)
            UseKey(event);
}

void KeyPointer::UseKey(const InputEvent& event)
{
    // Holding an arrow down repeats the step; Return below reacts to real presses and releases
    // only.
    const bool isPressed =
        event.kind == InputEvent::Repeat || (event.kind == InputEvent::Key && event.isDown);
    if (const Vector2 way = GetWay(event.key); isPressed && way != Vector2())
        return AreArrowsTaken() ? void() : Move(way);
    if (event.kind != InputEvent::Key || (event.key != KeyCode::Return && event.key != KeyCode::KeypadEnter))
        return;
    // Shift may have changed since the press, so both buttons are let go, whichever was pressed.
    if (!event.isDown)
        for (const KeyCode button : {KeyCode::Mouse0, KeyCode::Mouse1})
            Input::Release(button);
    else if (!FindUnder(Input::mousePosition).owner)
        Move({1, 0});
    else
    {
        const Vector2 pixel = Input::mousePosition; // a finger may have led there, unlike the mouse
        Input::Inject({.kind = InputEvent::Mouse, .position = pixel});
        Input::Press(event.shift ? KeyCode::Mouse1 : KeyCode::Mouse0);
    }
}

/// Screens change under it.
void KeyPointer::LateUpdate()
{
    // Taken at the end of the frame and used in the next Update, so a key that changes either
    // state is still judged by the state before it.
    isListening = !Input::isTyping && !Cursor::isLocked;
    // If the widget at this place has gone, the frame is hidden but the canvas stays enabled, and
    // the frame returns when something can be found there again.
    const Goal goal = canvas->IsEnabled() && !Cursor::isLocked ? FindUnder(place) : Goal();
    frame->GetGameObject().SetActive(static_cast<bool>(goal.owner));
    if (!goal.owner)
        return;
    constexpr float gap = 3; // pixels
    frame->SetAnchoredPosition({goal.bounds.x - gap, goal.bounds.y - gap});
    frame->SetSizeDelta({goal.bounds.width + 2 * gap, goal.bounds.height + 2 * gap});
}

std::vector<KeyPointer::Goal> KeyPointer::FindGoals()
{
    std::vector<Goal> goals;
    // Owners of key places are left out here even if they can be pressed, as the second loop adds
    // their single places instead.
    for (Component* const owner : World::FindAll(&::IsA<PressHandler>))
        if (!::IsA<KeyPlaces>(*owner))
            goals.push_back({*owner, RectOf(*owner).GetBounds()});
    for (Component* const owner : World::FindAll(&::IsA<KeyPlaces>))
        for (const Rect& bounds : dynamic_cast<const KeyPlaces&>(*owner).GetKeyPlaces())
            goals.push_back({*owner, bounds});
    return goals;
}

/// What stands in the world has no widget under the pointer.
bool KeyPointer::CanReach(const Goal& goal)
{
    const bool isOnCanvas = RectTransform::Cast(&goal.owner->GetTransform());
    // On a canvas, the owner itself must be what is found at the middle, so a covered widget
    // fails. For anything else nothing pressable may be found there.
    return Pointers::FindPressable(goal.bounds.GetMiddle()) == (isOnCanvas ? goal.owner : Ref<Component>()) &&
           CanBeUsed(*goal.owner);
}

KeyPointer::Goal KeyPointer::FindUnder(const Vector2& pixel)
{
    const Ref<Component> pressed = Pointers::FindPressable(pixel);
    // An owner of key places is too coarse an answer, so the search goes on for the place that
    // contains the pixel.
    if (pressed && !::IsA<KeyPlaces>(*pressed))
        return {pressed, RectOf(*pressed).GetBounds()};
    for (const Goal& goal : FindGoals())
        if (goal.bounds.Contains(pixel) && CanReach(goal))
            return goal;
    return {};
}

template <class Condition>
KeyPointer::Goal KeyPointer::FindNearest(const Goal& from, const Vector2& way, Condition isMeant)
{
    Goal nearest;
    float least = std::numeric_limits<float>::max();
    for (const Goal& goal : FindGoals())
        if (const float distance = GetDistance(from.bounds, GetSeen(*goal.owner, goal.bounds), way);
            distance < least && isMeant(goal))
        {
            least = distance;
            nearest = goal;
        }
    return nearest;
}

/// What comes next lies at the lower left. Whoever has paused a battle finds there what ends it, and begins
/// with what leads back; so does whoever is asked whether he is sure.
KeyPointer::Goal KeyPointer::FindFirst()
{
    for (const Goal& goal : FindGoals())
        if ((goal.owner->FindComponent<KeyStart>() ||
             (CurrentBattle::IsPaused() && goal.owner->FindComponent<EscapeButton>())) &&
            CanReach(goal))
            return goal;
    // Searches rightwards from a one-pixel square at the origin, the lower left corner.
    return FindNearest({{}, {0, 0, 1, 1}}, {1, 0}, CanReach);
}

void KeyPointer::Move(const Vector2& way)
{
    Canvas::ArrangeAll(); // something may just have opened
    const Goal from = FindUnder(Input::mousePosition);
    if (!from.owner)
        return PointAt(FindFirst());
    // A slider or scroll bar that took the key keeps the pointer. Otherwise the list is tried
    // before the whole screen, and with no goal at all the pointer stays where it is.
    if (Turn(from, way))
        return PointAt(from);
    Goal next = FindNextInList(from, way);
    if (!next.owner)
        next = FindNearest(from, way, CanReach);
    PointAt(next.owner ? next : from);
}

/// Sliders and scroll bars move along.
bool KeyPointer::Turn(const Goal& widget, const Vector2& way)
{
    constexpr float step = 0.05f;
    // Only left and right move a slider, from 0.5 to 0.55 for one press to the right; up and down
    // lead away from it.
    if (auto* const slider = dynamic_cast<Slider*>(&*widget.owner); slider && way.x != 0)
    {
        slider->SetNormalizedValue(slider->GetNormalizedValue() + step * way.x);
        return true;
    }
    if (!::IsA<ScrollBar>(*widget.owner))
        return false;
    const Ref<ScrollRect> view = widget.owner->GetGameObject().FindInParents<ScrollRect>();
    const Vector2 before = view->GetNormalizedPosition();
    view->OnWheel(way);
    // A bar that can't go further reports false, which lets Move leave it.
    return view->GetNormalizedPosition() != before;
}

/// It may still have to be scrolled into sight.
KeyPointer::Goal KeyPointer::FindNextInList(const Goal& from, const Vector2& way)
{
    const Ref<ScrollRect> list = from.owner->GetGameObject().FindInParents<ScrollRect>();
    // The list must scroll along the axis of the key; otherwise Move searches the whole screen.
    if (!list || !list->content || !(way.x != 0 ? list->horizontal : list->vertical))
        return {};
    // CanReach would refuse rows out of sight, since they aren't found under their middle, so only
    // membership and usability are asked.
    const Goal next = FindNearest(from, way, [&](const Goal& goal) {
        return goal.owner->GetTransform().IsChildOf(*list->content) && CanBeUsed(*goal.owner);
    });
    if (!next.owner)
        return {};
    list->Reveal(RectOf(*next.owner));
    // Revealing may have moved the row, so its bounds are read again.
    return {next.owner, RectOf(*next.owner).GetBounds()};
}

void KeyPointer::PointAt(const Goal& goal)
{
    if (!goal.owner)
        return;
    // Remembered apart from the mouse position, because LateUpdate looks here for the frame.
    place = goal.bounds.GetMiddle();
    canvas->SetEnabled(true);
    Input::Inject({.kind = InputEvent::Mouse, .position = place});
}
