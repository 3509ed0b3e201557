#pragma once

#include "engine/input/InputEvent.h"
#include "engine/math/Rect.h"

#include <string_view>
#include <vector>

/// What the player does with keys, mouse, fingers and joysticks, as of this frame. The window's events come
/// in through Inject, and so do those of tests.
class Input
{
public:
    static bool GetKey(KeyCode key);                                         // held
    static bool GetKeyDown(KeyCode key);                                     // pressed in this frame
    static bool GetKeyUp(KeyCode key);                                       // released in this frame
    static bool GetMouseButton(int button) { return GetKey(ToKey(button)); } // left, right, middle
    static bool GetMouseButtonDown(int button) { return GetKeyDown(ToKey(button)); }
    static bool GetMouseButtonUp(int button) { return GetKeyUp(ToKey(button)); }
    static bool IsAnyKeyDown();
    static const std::vector<KeyCode>& GetKeyCodes(); // all of them, in their order

    /// "Mouse X", "Mouse Y" (1 is 20 pixels), "Mouse ScrollWheel" (steps), "Horizontal Joy", "Vertical Joy",
    /// "Joy Axis 3" to 7, "Joy Button 0" to 19; "Horizontal" and "Vertical" are also worked by W, A, S, D and
    /// the arrows. Anything else is an error.
    static float GetAxisRaw(std::string_view name);
    static float GetAxis(std::string_view name); // the same, but keys set in and fade out softly
    static void ResetAxes();                     // whatever is held counts again once it has been let go

    /// A finger on the screen. The first one also counts as the left mouse button.
    struct Touch
    {
        int finger; // from 1
        Vector2 position, moved;
        bool hasBegun, hasEnded; // in this frame
    };
    static const std::vector<Touch>& GetTouches() { return touches; }

    static inline Vector2 mousePosition;         // pixels from the lower left corner
    static inline Vector2 mouseScrollDelta;      // steps: x right, y up
    static inline std::string inputString;       // typed in this frame
    static inline std::string compositionString; // what an input method is at

    static constexpr int stickAxes = 7, stickButtons = 20;
    static inline std::vector<std::string> joysticks; // names; together they are one

    /// Set while something can be written, with the place where the next letter goes. Otherwise keys are only
    /// keys, also for input methods.
    static inline bool isTyping = false;
    static inline Rect typingPlace;

    static void Inject(const InputEvent& event); // happens at the beginning of the next frame
    static void Press(KeyCode key) { Inject({.kind = InputEvent::Key, .key = key, .isDown = true}); }
    static void Release(KeyCode key) { Inject({.kind = InputEvent::Key, .key = key}); }

    static void Update(); // once a frame, before everything else
    static const std::vector<InputEvent>& GetEvents() { return events; } // of this frame, in order

private:
    static KeyCode ToKey(int button)
    {
        return static_cast<KeyCode>(static_cast<int>(KeyCode::Mouse0) + button);
    }
    static void Apply(const InputEvent& event);
    static void ApplyTouch(const InputEvent& event);

    static inline std::vector<InputEvent> events;
    static inline std::vector<Touch> touches;
};

/// The mouse pointer. A locked one stays where it is, and only its movements count.
struct Cursor
{
    static inline bool isLocked = false, isVisible = true;
};
