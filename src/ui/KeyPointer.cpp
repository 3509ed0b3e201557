#include "ui/KeyPointer.h"

#include "engine/input/Input.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Slider.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace
{
Ref<Selectable> FindUnder(const Vector2& pixel)
{
    const Ref<GameObject> hit = Pointers::FindAt(pixel);
    return hit ? hit->FindInParents<Selectable>() : Ref<Selectable>();
}

/// What lies straight ahead is nearer than what lies aside.
float GetDistance(const Rect& from, const Rect& to, const Vector2& way)
{
    constexpr float aside = 3;
    const auto gap = [](float low, float high, float otherLow, float otherHigh) {
        return std::max({0.0f, otherLow - high, low - otherHigh});
    };
    const Vector2 centers = to.GetMiddle() - from.GetMiddle();
    const float ahead = centers.x * way.x + centers.y * way.y;
    if (ahead < 1)
        return std::numeric_limits<float>::max();
    const float x = gap(from.x, from.x + from.width, to.x, to.x + to.width),
                y = gap(from.y, from.y + from.height, to.y, to.y + to.height);
    return ahead * 0.1f + (way.x != 0 ? x + aside * y : y + aside * x);
}

Vector2 GetWay(KeyCode key)
{
    return key == KeyCode::LeftArrow    ? Vector2{-1, 0}
           : key == KeyCode::RightArrow ? Vector2{1, 0}
           : key == KeyCode::UpArrow    ? Vector2{0, 1}
           : key == KeyCode::DownArrow  ? Vector2{0, -1}
                                        : Vector2();
}
} // namespace

bool KeyPointer::CanBePressed(const Selectable& widget)
{
    const Ref<GameObject> hit = Pointers::FindAt(RectOf(widget).GetBounds().GetMiddle());
    return widget.IsInteractable() && hit && hit->FindInParents<Selectable>().Find() == &widget;
}

void KeyPointer::Describe(Class<KeyPointer>& type)
{
    type.Field("frame", &KeyPointer::frame);
}

void KeyPointer::Awake()
{
    canvas = FindComponent<Canvas>();
    canvas->SetEnabled(false);
}

void KeyPointer::Update()
{
    for (const InputEvent& event : Input::GetEvents())
        if (event.kind == InputEvent::Touch || (event.kind == InputEvent::Mouse && event.moved != Vector2()))
            canvas->SetEnabled(false);
        else if (isListening && !Cursor::isLocked)
            UseKey(event);
}

void KeyPointer::UseKey(const InputEvent& event)
{
    const bool isPressed =
        event.kind == InputEvent::Repeat || (event.kind == InputEvent::Key && event.isDown);
    if (const Vector2 way = GetWay(event.key); isPressed && way != Vector2())
        return Move(way);
    if (event.kind != InputEvent::Key || (event.key != KeyCode::Return && event.key != KeyCode::KeypadEnter))
        return;
    if (!event.isDown)
        Input::Release(KeyCode::Mouse0);
    else if (FindUnder(Input::mousePosition))
        Input::Press(KeyCode::Mouse0);
    else
        Move({1, 0});
}

/// Screens change under it.
void KeyPointer::LateUpdate()
{
    isListening = !Input::isTyping && !Cursor::isLocked;
    const Ref<Selectable> widget =
        canvas->IsEnabled() && !Cursor::isLocked ? FindUnder(place) : Ref<Selectable>();
    frame->GetGameObject().SetActive(static_cast<bool>(widget));
    if (!widget)
        return;
    constexpr float gap = 3; // pixels
    const Rect bounds = RectOf(*widget).GetBounds();
    frame->SetAnchoredPosition({bounds.x - gap, bounds.y - gap});
    frame->SetSizeDelta({bounds.width + 2 * gap, bounds.height + 2 * gap});
}

void KeyPointer::Move(const Vector2& way)
{
    const Ref<Selectable> from = FindUnder(Input::mousePosition);
    if (const Ref<Slider> slider = from ? from->FindComponent<Slider>() : Ref<Slider>(); slider && way.x != 0)
    {
        constexpr float step = 0.05f;
        slider->SetNormalizedValue(slider->GetNormalizedValue() + step * way.x);
        return PointAt(*from);
    }
    const Rect start = from ? RectOf(*from).GetBounds() : Rect{0, 0, 1, 1};
    Ref<Selectable> nearest;
    float least = std::numeric_limits<float>::max();
    for (const Ref<Selectable>& widget : World::FindAll<Selectable>())
        if (const float distance =
                GetDistance(start, RectOf(*widget).GetBounds(), from ? way : Vector2{1, 0});
            distance < least && widget != from && CanBePressed(*widget))
        {
            least = distance;
            nearest = widget;
        }
    if (nearest)
        PointAt(*nearest);
    else if (way.y != 0)
        Input::Inject({.kind = InputEvent::Wheel, .moved = way}); // a list may go on
}

void KeyPointer::PointAt(const Selectable& widget)
{
    place = RectOf(widget).GetBounds().GetMiddle();
    canvas->SetEnabled(true);
    Input::Inject({.kind = InputEvent::Mouse, .position = place});
}
