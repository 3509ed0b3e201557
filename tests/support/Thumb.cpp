/*
 * Plays a finger by injecting touch events into Input, at a pixel or at the middle of a control
 * found by name. Tap and ShowControls run the frames they need; after Press, Move and Lift that is
 * left to the caller.
 */
#include "support/Thumb.h"

#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "player/touch/InputCancasRoot.h"

#include <stdexcept>
#include <utility>

void Thumb::Press(const Vector2& pixel)
{
    isDown = true;
    Move(pixel);
}

void Thumb::Move(const Vector2& pixel)
{
    place = pixel;
    Input::Inject({.kind = InputEvent::Touch, .number = finger, .isDown = true, .position = place});
}

void Thumb::Lift()
{
    // The exchange makes a second Lift do nothing, so the destructor may follow an explicit one.
    if (std::exchange(isDown, false))
        Input::Inject({.kind = InputEvent::Touch, .number = finger, .position = place});
}

void Thumb::Tap(const std::string& control)
{
    Press(control);
    Engine::Run(1 / 60.0f);
    Lift();
    Engine::Run(1 / 60.0f);
}

void Thumb::ShowControls()
{
    Thumb thumb(1);
    thumb.Press(Vector2{600, 600});
    Engine::Run(1 / 60.0f);
    thumb.Lift();
    Engine::Run(1 / 60.0f);
}

Vector2 Thumb::Find(const std::string& control)
{
    // The layout is brought up to date before any bounds are read.
    Canvas::ArrangeAll();
    for (const Ref<RectTransform>& rect :
         InputCancasRoot::ins->GetGameObject().FindAllInChildren<RectTransform>())
        if (rect->GetGameObject().name == control)
            return rect->GetBounds().GetMiddle();
    throw std::invalid_argument("there is no control " + control + " to be touched");
}
