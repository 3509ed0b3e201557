/*
 * Empties SDL's queue of events and passes on to Input what it can use: keys, text, mouse, fingers
 * and joysticks. `Poll` gives each event to `Take`, which handles window, keyboard and mouse
 * itself and leaves fingers to `TakeFinger` and whatever remains to `TakeStick`. Positions are
 * turned upside down on the way, since SDL counts from the upper edge and Input from the lower
 * one. The places of fingers, the state of the hat and the open joysticks are kept between events,
 * because later events refer to them.
 */
#include "engine/platform/WindowEvents.h"

#include "engine/input/Input.h"
#include "engine/ui/Screen.h"

#include <SDL.h>

#include <algorithm>

namespace
{
// For keys that `ToKey` can't find by counting. Letters, the upper row of digits, F1 to F12 and
// the keypad's 1 to 9 are therefore not in the table.
struct KeyPlace
{
    SDL_Scancode place;
    KeyCode key;
};
// Places on an American keyboard.
constexpr KeyPlace keyPlaces[] = {
    {SDL_SCANCODE_BACKSPACE, KeyCode::Backspace},
    {SDL_SCANCODE_TAB, KeyCode::Tab},
    {SDL_SCANCODE_RETURN, KeyCode::Return},
    {SDL_SCANCODE_ESCAPE, KeyCode::Escape},
    {SDL_SCANCODE_SPACE, KeyCode::Space},
    {SDL_SCANCODE_APOSTROPHE, KeyCode::Quote},
    {SDL_SCANCODE_COMMA, KeyCode::Comma},
    {SDL_SCANCODE_MINUS, KeyCode::Minus},
    {SDL_SCANCODE_PERIOD, KeyCode::Period},
    {SDL_SCANCODE_SLASH, KeyCode::Slash},
    {SDL_SCANCODE_SEMICOLON, KeyCode::Semicolon},
    {SDL_SCANCODE_NONUSBACKSLASH, KeyCode::Less},
    {SDL_SCANCODE_EQUALS, KeyCode::Equals},
    {SDL_SCANCODE_LEFTBRACKET, KeyCode::LeftBracket},
    {SDL_SCANCODE_BACKSLASH, KeyCode::Backslash},
    {SDL_SCANCODE_NONUSHASH, KeyCode::Backslash},
    {SDL_SCANCODE_RIGHTBRACKET, KeyCode::RightBracket},
    {SDL_SCANCODE_GRAVE, KeyCode::BackQuote},
    {SDL_SCANCODE_DELETE, KeyCode::Delete},
    {SDL_SCANCODE_UP, KeyCode::UpArrow},
    {SDL_SCANCODE_DOWN, KeyCode::DownArrow},
    {SDL_SCANCODE_LEFT, KeyCode::LeftArrow},
    {SDL_SCANCODE_RIGHT, KeyCode::RightArrow},
    {SDL_SCANCODE_INSERT, KeyCode::Insert},
    {SDL_SCANCODE_HOME, KeyCode::Home},
    {SDL_SCANCODE_END, KeyCode::End},
    {SDL_SCANCODE_PAGEUP, KeyCode::PageUp},
    {SDL_SCANCODE_PAGEDOWN, KeyCode::PageDown},
    {SDL_SCANCODE_LSHIFT, KeyCode::LeftShift},
    {SDL_SCANCODE_RSHIFT, KeyCode::RightShift},
    {SDL_SCANCODE_LCTRL, KeyCode::LeftControl},
    {SDL_SCANCODE_RCTRL, KeyCode::RightControl},
    {SDL_SCANCODE_LALT, KeyCode::LeftAlt},
    {SDL_SCANCODE_RALT, KeyCode::RightAlt},
    {SDL_SCANCODE_LGUI, KeyCode::LeftSystem},
    {SDL_SCANCODE_RGUI, KeyCode::RightSystem},
    {SDL_SCANCODE_APPLICATION, KeyCode::Menu},
    {SDL_SCANCODE_CAPSLOCK, KeyCode::CapsLock},
    {SDL_SCANCODE_NUMLOCKCLEAR, KeyCode::NumLock},
    {SDL_SCANCODE_SCROLLLOCK, KeyCode::ScrollLock},
    {SDL_SCANCODE_PAUSE, KeyCode::Pause},
    {SDL_SCANCODE_PRINTSCREEN, KeyCode::Print},
    {SDL_SCANCODE_KP_0, KeyCode::Keypad0},
    {SDL_SCANCODE_KP_PERIOD, KeyCode::KeypadPeriod},
    {SDL_SCANCODE_KP_DIVIDE, KeyCode::KeypadDivide},
    {SDL_SCANCODE_KP_MULTIPLY, KeyCode::KeypadMultiply},
    {SDL_SCANCODE_KP_MINUS, KeyCode::KeypadMinus},
    {SDL_SCANCODE_KP_PLUS, KeyCode::KeypadPlus},
    {SDL_SCANCODE_KP_ENTER, KeyCode::KeypadEnter},
    {SDL_SCANCODE_AC_BACK, KeyCode::Escape}, // a phone's
};

// Works only where the key codes from `first` on follow each other in the same order as SDL's
// places do.
KeyCode After(KeyCode first, int steps)
{
    return static_cast<KeyCode>(static_cast<int>(first) + steps);
}

/// Whether letters stand where games expect them. If not (in France, in Russia), places count, not letters.
bool HasUsualLetters()
{
    // Asks for the layout in use at the moment, so a player who switches it during the game gets
    // the right answer at the next key.
    return SDL_GetKeyFromScancode(SDL_SCANCODE_W) == 'w' && SDL_GetKeyFromScancode(SDL_SCANCODE_A) == 'a' &&
           SDL_GetKeyFromScancode(SDL_SCANCODE_S) == 's' && SDL_GetKeyFromScancode(SDL_SCANCODE_D) == 'd';
}

KeyCode ToKey(const SDL_Keysym& key)
{
    const SDL_Scancode place = key.scancode;
    // On a German keyboard W, A, S and D are in their usual places, so the key that writes "z"
    // counts as Z although it is at the American Y. On a French one they aren't, and the key that
    // writes "a" counts as Q, by its place. The cast relies on the key codes of letters being the
    // numbers of their small characters.
    if (place >= SDL_SCANCODE_A && place <= SDL_SCANCODE_Z)
        return key.sym >= 'a' && key.sym <= 'z' && HasUsualLetters()
                   ? static_cast<KeyCode>(key.sym)
                   : After(KeyCode::A, place - SDL_SCANCODE_A);
    if (place >= SDL_SCANCODE_1 && place <= SDL_SCANCODE_9)
        return After(KeyCode::Alpha1, place - SDL_SCANCODE_1);
    // SDL has 0 after 9, as on the keyboard, so counting on from Alpha1 would end up beyond
    // Alpha9.
    if (place == SDL_SCANCODE_0)
        return KeyCode::Alpha0;
    if (place >= SDL_SCANCODE_F1 && place <= SDL_SCANCODE_F12)
        return After(KeyCode::F1, place - SDL_SCANCODE_F1);
    if (place >= SDL_SCANCODE_KP_1 && place <= SDL_SCANCODE_KP_9)
        return After(KeyCode::Keypad1, place - SDL_SCANCODE_KP_1);
    // Two places may share a key, as those for Backslash do, but each place is listed once. A
    // place that isn't found gives None, which `InjectKey` drops.
    const auto found = std::ranges::find(keyPlaces, place, &KeyPlace::place);
    return found == std::end(keyPlaces) ? KeyCode::None : found->key;
}

/// Left, right, middle and the two at the side.
KeyCode ToMouseButton(int button)
{
    // SDL counts from 1 and has the middle button before the right one, so 2 becomes Mouse2 and 3
    // becomes Mouse1. Nothing has the number 0, and further buttons are ignored.
    constexpr KeyCode buttons[] = {KeyCode::None,   KeyCode::Mouse0, KeyCode::Mouse2,
                                   KeyCode::Mouse1, KeyCode::Mouse3, KeyCode::Mouse4};
    return button < static_cast<int>(std::size(buttons)) ? buttons[button] : KeyCode::None;
}

void InjectKey(KeyCode key, bool isDown, bool isRepeat = false)
{
    if (key != KeyCode::None)
        Input::Inject(
            {.kind = isRepeat ? InputEvent::Repeat : InputEvent::Key, .key = key, .isDown = isDown});
}
} // namespace

WindowEvents::WindowEvents(SDL_Window* window) : window(window)
{
    // SDL also reports joysticks that are already plugged in as added, so `TakeStick` opens those
    // in the same way as later ones.
    SDL_InitSubSystem(SDL_INIT_JOYSTICK); // without it there are none
}

WindowEvents::~WindowEvents()
{
    for (const auto& [number, joystick] : joysticks)
        SDL_JoystickClose(joystick);
}

bool WindowEvents::Poll()
{
    for (SDL_Event event; SDL_PollEvent(&event);)
        Take(event);
    // Nothing sets `isClosed` back, so once the window has been closed every later call returns
    // false too.
    return !isClosed;
}

Vector2 WindowEvents::ToPixels(float x, float y) const
{
    int width = 1, height = 1;
    SDL_GetWindowSize(window, &width, &height);
    // The window's units may be larger than pixels. With 800 by 600 units and 1600 by 1200 pixels,
    // the point 200, 150 is at 0.25 and 0.75 of the size, which gives 400, 900.
    return Vector2{x / static_cast<float>(width), 1 - y / static_cast<float>(height)} * Screen::size;
}

void WindowEvents::PlaceTyping(const Rect& place)
{
    int width = 1, height = 1;
    SDL_GetWindowSize(window, &width, &height);
    const Vector2 unit{static_cast<float>(width) / Screen::size.x,
                       static_cast<float>(height) / Screen::size.y};
    // The way back from `ToPixels`: from pixels to the window's units, and from the lower edge to
    // the upper one. SDL wants the upper edge of the place, hence `GetMax`. With 600 units for
    // 1200 pixels, an upper edge at pixel 300 becomes 600 - 150 = 450.
    const SDL_Rect seen{static_cast<int>(place.x * unit.x),
                        static_cast<int>(static_cast<float>(height) - place.GetMax().y * unit.y),
                        static_cast<int>(place.width * unit.x), static_cast<int>(place.height * unit.y)};
    SDL_SetTextInputRect(&seen);
}

void WindowEvents::Take(const SDL_Event& event)
{
    switch (event.type)
    {
    case SDL_QUIT:
        isClosed = true;
        return;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        return InjectKey(ToKey(event.key.keysym), event.type == SDL_KEYDOWN, event.key.repeat);
    case SDL_TEXTINPUT:
        return Input::Inject({.kind = InputEvent::Text, .text = event.text.text});
    case SDL_TEXTEDITING:
        return Input::Inject({.kind = InputEvent::Compose, .text = event.edit.text});
    case SDL_MOUSEMOTION:
        // The half aims at the middle of what SDL names by its corner. Unlike the position,
        // `moved` isn't converted to pixels; only its vertical direction is turned around.
        return Input::Inject(
            {.kind = InputEvent::Mouse,
             .position = ToPixels(static_cast<float>(event.motion.x) + 0.5f,
                                  static_cast<float>(event.motion.y) + 0.5f),
             .moved = {static_cast<float>(event.motion.xrel), -static_cast<float>(event.motion.yrel)}});
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        return InjectKey(ToMouseButton(event.button.button), event.type == SDL_MOUSEBUTTONDOWN);
    case SDL_WINDOWEVENT:
        // All five are released, whether they were held or not, as nothing here remembers which
        // were.
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) // what is let go elsewhere isn't told
            for (KeyCode button :
                 {KeyCode::Mouse0, KeyCode::Mouse1, KeyCode::Mouse2, KeyCode::Mouse3, KeyCode::Mouse4})
                InjectKey(button, false);
        return;
    case SDL_MOUSEWHEEL:
        // The precise amounts keep parts of a notch, which touchpads report.
        return Input::Inject(
            {.kind = InputEvent::Wheel, .moved = {event.wheel.preciseX, event.wheel.preciseY}});
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
        return TakeFinger(event);
    // Events that nobody handles get here as well; `TakeStick` has no case for them and does
    // nothing.
    default:
        return TakeStick(event);
    }
}

void WindowEvents::TakeFinger(const SDL_Event& event)
{
    // A finger keeps its place in the list while it is down, and a lifted one leaves a 0 that the
    // next finger takes. If SDL's fingers 7 and 9 touch, the list is 8, 10 and they are numbers 1
    // and 2. When 7 is lifted it becomes 0, 10: finger 9 remains number 2, and a new one becomes
    // number 1.
    const long id = event.tfinger.fingerId + 1; // 0 is nobody
    auto finger = std::ranges::find(fingers, id);
    if (finger == fingers.end())
        finger = std::ranges::find(fingers, 0);
    if (finger == fingers.end())
        finger = fingers.insert(fingers.end(), id);
    *finger = event.type == SDL_FINGERUP ? 0 : id;
    // SDL gives fingers as fractions of the window, so they need only the size in pixels and not
    // `ToPixels`.
    Input::Inject({.kind = InputEvent::Touch,
                   .number = static_cast<int>(finger - fingers.begin()) + 1,
                   .isDown = event.type != SDL_FINGERUP,
                   .position = Vector2{event.tfinger.x, 1 - event.tfinger.y} * Screen::size});
}

void WindowEvents::TakeStick(const SDL_Event& event)
{
    switch (event.type)
    {
    case SDL_JOYDEVICEADDED:
        // Here `which` is an index among the devices present, but in all the later events it is
        // the number of the opened joystick. The map uses the latter, so that those events find
        // their entry.
        if (SDL_Joystick* const joystick = SDL_JoystickOpen(event.jdevice.which))
            joysticks[SDL_JoystickInstanceID(joystick)] = joystick;
        return ListJoysticks();
    case SDL_JOYDEVICEREMOVED:
        SDL_JoystickClose(joysticks[event.jdevice.which]);
        joysticks.erase(event.jdevice.which);
        // The events don't say which joystick they come from: all of them share one set of axes
        // and buttons.
        for (int axis = 0; axis < Input::stickAxes; ++axis) // whatever it held is let go
            Input::Inject({.kind = InputEvent::Stick, .number = axis});
        for (int button = 0; button < Input::stickButtons; ++button)
            Input::Inject({.kind = InputEvent::StickButton, .number = button});
        return ListJoysticks();
    case SDL_JOYAXISMOTION:
        return TakeAxis(event.jaxis.which, event.jaxis.axis, event.jaxis.value);
    case SDL_JOYBUTTONDOWN:
    case SDL_JOYBUTTONUP:
        if (event.jbutton.button < Input::stickButtons)
            Input::Inject({.kind = InputEvent::StickButton,
                           .number = event.jbutton.button,
                           .isDown = event.type == SDL_JOYBUTTONDOWN});
        return;
    case SDL_JOYHATMOTION:
        return TakeHat(event.jhat.value);
    }
}

/// The triggers of gamepads rest at the lower end of their axes, and count from there.
void WindowEvents::TakeAxis(int joystick, int axis, int place)
{
    constexpr int vertical = 1;
    constexpr float end = 32767;
    if (axis >= Input::stickAxes)
        return;
    SDL_Joystick* const device = SDL_JoystickFromInstanceID(joystick);
    Sint16 rest = 0;
    // Only gamepads are asked where an axis rests. For other devices `rest` remains 0, so that a
    // lever that happens to be at its lower end isn't taken for a trigger.
    if (device && SDL_JoystickGetType(device) == SDL_JOYSTICK_TYPE_GAMECONTROLLER)
        SDL_JoystickGetAxisInitialState(device, axis, &rest);
    const float value = static_cast<float>(place) / end;
    // SDL's vertical axis grows downwards, so its sign is turned. A trigger goes from -1 to 1 and
    // is moved to 0 to 1: half pressed, at 0, it gives (0 + 1) / 2 = 0.5.
    Input::Inject({.kind = InputEvent::Stick,
                   .number = axis,
                   .value = axis == vertical     ? -value
                            : rest < -0.9f * end ? (value + 1) / 2
                                                 : value});
}

/// The cross of a gamepad is its last four buttons: up, right, down, left.
void WindowEvents::TakeHat(int directions)
{
    // SDL reports the whole cross at once, one bit for each direction, so only the bits that
    // differ from the last report are passed on. From 1 (up) to 3 (up and right) the difference is
    // 2: only the second of the four buttons is pressed, and the first stays down without another
    // event.
    for (int i = 0; i < 4; ++i)
        if ((directions ^ hat) & 1 << i)
            Input::Inject({.kind = InputEvent::StickButton,
                           .number = Input::stickButtons - 4 + i,
                           .isDown = (directions & 1 << i) != 0});
    hat = directions;
}

void WindowEvents::ListJoysticks()
{
    // Listed anew in the order of the map's numbers. SDL returns null for a device without a name.
    Input::joysticks.clear();
    for (const auto& [number, joystick] : joysticks)
        Input::joysticks.emplace_back(SDL_JoystickName(joystick) ? SDL_JoystickName(joystick) : "Joystick");
}
