/*
 * Gathers injected events in a queue, from which Update applies once a frame those that may happen
 * now and keeps the rest for later. Applying them changes the shared state that the game asks
 * about: switches for keys and buttons, axes, touches, the mouse and typed text. A switch
 * remembers the frame of its last change, so Time::frame must stay the same from Update until the
 * game has finished asking.
 */
#include "engine/input/Input.h"

#include "engine/math/Maths.h"
#include "engine/scene/Time.h"
#include "engine/scene/types/EnumNames.h"

#include <algorithm>
#include <array>
#include <set>
#include <stdexcept>
#include <utility>

namespace
{
constexpr float pixelsPerUnit = 20; // of the mouse axes

struct Switch
{
    bool isDown = false;
    long changed = -1; // in which frame

    void Set(bool value)
    {
        // Setting the same value again keeps the old frame. Thus a finger that moves while it is
        // down sets Mouse0 each time without pressing it anew.
        changed = isDown != value ? Time::frame : changed;
        isDown = value;
    }
    bool HasChanged() const { return changed == Time::frame; }
};

std::array<Switch, 300> keys; // by key code
std::array<Switch, Input::stickButtons> buttons;
std::array<float, Input::stickAxes> axes{};
Vector2 mouseMoved; // in this frame
std::vector<InputEvent> waiting;

Switch& Get(KeyCode key)
{
    return keys.at(static_cast<std::size_t>(key));
}

/// What is done with one of them stays in its order. Fingers have their numbers, from 1. Sticks, and a mouse
/// that turns the view, needn't wait for their buttons.
int GetDevice(const InputEvent& event)
{
    // None is above 0, so they can't be mistaken for a finger.
    constexpr int mouse = 0, keyboard = -1, gamepad = -2, view = -3;
    switch (event.kind)
    {
    case InputEvent::Touch:
        return event.number;
    case InputEvent::Mouse:
        // A free pointer waits behind its buttons, so that a delayed click still happens where it
        // was made.
        return Cursor::isLocked ? view : mouse;
    case InputEvent::Wheel:
        return mouse;
    case InputEvent::Stick:
        return view;
    case InputEvent::StickButton:
        return gamepad;
    default:
        // Mouse buttons arrive as keys, with codes from Mouse0 on.
        return event.key >= KeyCode::Mouse0 ? mouse : keyboard;
    }
}

Input::Touch* FindTouch(std::vector<Input::Touch>& touches, int finger)
{
    // The pointer holds only until a touch is added or erased.
    const auto found = std::ranges::find(touches, finger, &Input::Touch::finger);
    return found == touches.end() ? nullptr : &*found;
}

/// Two directions that keys and a stick share. Keys are on or off at once; whoever likes it softer gets them
/// a third of a second later.
struct KeyAxis
{
    KeyCode negative, otherNegative, positive, otherPositive;
    int stick;
    float smooth = 0;

    float ReadKeys() const
    {
        // Opposite keys cancel each other out, and two keys for the same direction count once.
        return static_cast<float>((Input::GetKey(positive) || Input::GetKey(otherPositive)) -
                                  (Input::GetKey(negative) || Input::GetKey(otherNegative)));
    }
    float Read() const { return ClampUnit(ReadKeys() + axes[stick]); }
    float ReadSmooth() const { return ClampUnit(smooth + axes[stick]); }
    void Follow()
    {
        constexpr float speed = 3;
        const float goal = ReadKeys();
        // When the direction turns round, the old value is dropped first: with smooth at 0.8 and a
        // goal of -1, it sets out from 0, and a frame of 0.02 seconds takes it to -0.06.
        smooth = MoveTowards(smooth * goal < 0 ? 0 : smooth, goal, speed * Time::delta);
    }
};
KeyAxis horizontal{KeyCode::A, KeyCode::LeftArrow, KeyCode::D, KeyCode::RightArrow, 0},
    vertical{KeyCode::S, KeyCode::DownArrow, KeyCode::W, KeyCode::UpArrow, 1};

struct Axis
{
    std::string_view name;
    float (*read)();
};
const Axis namedAxes[] = {
    {"Mouse X", [] { return mouseMoved.x / pixelsPerUnit; }},
    {"Mouse Y", [] { return mouseMoved.y / pixelsPerUnit; }},
    {"Mouse ScrollWheel", [] { return Input::mouseScrollDelta.y; }},
    {"Horizontal Joy", [] { return axes[0]; }},
    {"Vertical Joy", [] { return axes[1]; }},
    {"Horizontal", [] { return horizontal.Read(); }},
    {"Vertical", [] { return vertical.Read(); }},
};
} // namespace

bool Input::GetKey(KeyCode key)
{
    return Get(key).isDown;
}

bool Input::GetKeyDown(KeyCode key)
{
    return Get(key).isDown && Get(key).HasChanged();
}

bool Input::GetKeyUp(KeyCode key)
{
    return !Get(key).isDown && Get(key).HasChanged();
}

bool Input::IsAnyKeyDown()
{
    // Mouse buttons are among the keys and count here; joystick buttons have an array of their own
    // and don't.
    return std::ranges::any_of(keys, [](const Switch& key) { return key.isDown && key.HasChanged(); });
}

const std::vector<KeyCode>& Input::GetKeyCodes()
{
    static const std::vector<KeyCode> codes = [] {
        std::vector<KeyCode> made;
        for (const EnumType::Value& value : NamesOf<KeyCode>())
            made.push_back(static_cast<KeyCode>(value.value));
        return made;
    }();
    return codes;
}

float Input::GetAxisRaw(std::string_view name)
{
    for (const Axis& axis : namedAxes)
        if (axis.name == name)
            return axis.read();
    constexpr std::string_view axis = "Joy Axis ", button = "Joy Button ";
    // "Joy Axis 3" reads axes[2]. A number out of range makes at() throw, and text that isn't a
    // number makes stoi throw.
    if (name.starts_with(axis)) // counted from 1
        return axes.at(std::stoi(std::string(name.substr(axis.size()))) - 1);
    if (name.starts_with(button))
        return buttons.at(std::stoi(std::string(name.substr(button.size())))).isDown;
    throw std::invalid_argument("there is no axis " + std::string(name));
}

float Input::GetAxis(std::string_view name)
{
    return name == "Horizontal" ? horizontal.ReadSmooth()
           : name == "Vertical" ? vertical.ReadSmooth()
                                : GetAxisRaw(name);
}

void Input::ResetAxes()
{
    // Fresh switches have no frame of change, so what was held disappears without being reported
    // as released. Touches, the pointer's position and waiting events stay as they are.
    keys.fill({});
    buttons.fill({});
    axes.fill(0);
    horizontal.smooth = vertical.smooth = 0;
    mouseMoved = mouseScrollDelta = {};
}

void Input::Inject(const InputEvent& event)
{
    waiting.push_back(event);
}

void Input::Update()
{
    events.clear();
    inputString.clear();
    mouseMoved = mouseScrollDelta = {};
    // A lifted finger stays in the list for the frame in which it ended, so that the game can see
    // it, and goes only now.
    std::erase_if(touches, &Touch::hasEnded);
    for (Touch& touch : touches)
    {
        touch.moved = {};
        touch.hasBegun = false;
    }
    // Nothing is pressed and released in the same frame, however short a tap or long a frame: the game would
    // miss it. Nor does a finger leave what it has just touched. What is done with the same device afterwards
    // waits, too.
    const auto mustWait = [](const InputEvent& event) {
        const Touch* const touch =
            event.kind == InputEvent::Touch ? FindTouch(touches, event.number) : nullptr;
        return (event.kind == InputEvent::Key && Get(event.key).HasChanged()) ||
               (event.kind == InputEvent::StickButton && buttons.at(event.number).HasChanged()) ||
               (touch && (touch->hasBegun || touch->hasEnded));
    };
    // If A is pressed, released and followed by typed text in one batch, the press is applied, the
    // release has to wait, and the text waits behind it because the keyboard is now late.
    std::set<int> late;
    // The queue is emptied before the loop, so what is put back keeps its order and stands ahead
    // of whatever is injected later.
    for (InputEvent& event : std::exchange(waiting, {}))
        if (const int device = GetDevice(event); late.contains(device) || mustWait(event))
        {
            late.insert(device);
            waiting.push_back(std::move(event));
        }
        else
        {
            Apply(event);
            // Asked after each event rather than once at the end, so that a key pressed before
            // Shift in the same frame doesn't carry it.
            event.shift = GetKey(KeyCode::LeftShift) || GetKey(KeyCode::RightShift);
            event.control = GetKey(KeyCode::LeftControl) || GetKey(KeyCode::RightControl);
            events.push_back(std::move(event));
        }
    // Needed in frames without events too, because the soft values go on moving while a key is
    // merely held or has been let go.
    horizontal.Follow();
    vertical.Follow();
}

void Input::Apply(const InputEvent& event)
{
    switch (event.kind)
    {
    case InputEvent::Key:
        return Get(event.key).Set(event.isDown);
    case InputEvent::Mouse:
        mousePosition = event.position;
        mouseMoved += event.moved;
        return;
    case InputEvent::Wheel:
        mouseScrollDelta += event.moved;
        return;
    case InputEvent::Touch:
        return ApplyTouch(event);
    case InputEvent::Text:
        inputString += event.text;
        // The finished text takes the place of what the input method was showing.
        compositionString.clear();
        return;
    case InputEvent::Compose:
        compositionString = event.text;
        return;
    case InputEvent::Stick:
        axes.at(event.number) = ClampUnit(event.value);
        return;
    case InputEvent::StickButton:
        return buttons.at(event.number).Set(event.isDown);
    case InputEvent::Repeat:
        // Changes no state, but still reaches those who go through GetEvents.
        return;
    }
}

void Input::ApplyTouch(const InputEvent& event)
{
    Touch* touch = FindTouch(touches, event.number);
    if (!touch && !event.isDown)
        return; // its beginning went elsewhere
    if (!touch)
        touch = &touches.emplace_back(Touch{event.number, event.position, {}, true, false});
    // Has to come before the position is overwritten. A new touch starts at the event's own
    // position and so has moved by nothing.
    touch->moved += event.position - touch->position;
    touch->position = event.position;
    touch->hasEnded = !event.isDown;
    if (event.number != 1)
        return;
    Get(KeyCode::Mouse0).Set(event.isDown);
    mousePosition = event.position;
    // Set, not added, because the touch already holds the sum for this frame: steps of 3 and 4
    // make 7, while adding would make 3 + 7 = 10.
    mouseMoved = touch->moved;
}
