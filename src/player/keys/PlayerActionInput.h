#pragma once

#include "player/keys/TamberInput.h"
#include "ui/options/Options.h"

#include <optional>

/// An action that holds while its key is held, or changes with each press, as the player prefers.
class PlayerActionInput
{
public:
    PlayerActionInput(KeyBinds input, OptionToggle::Id toggle) : input(input), toggle(toggle) {}
    explicit PlayerActionInput(KeyBinds input) : input(input) {} // always changes

    void Update()
    {
        if (TamberInput::GetButtonDown(input))
            toggleEnabled = Toggles() && !toggleEnabled;
    }
    bool GetInput() const { return toggleEnabled || (!Toggles() && TamberInput::GetButton(input)); }
    void Reset() { toggleEnabled = false; }
    void Force() { toggleEnabled = true; } // until the key is pressed

private:
    bool Toggles() const { return !toggle || Options::GetToggle(*toggle); }

    KeyBinds input;
    std::optional<OptionToggle::Id> toggle;
    bool toggleEnabled = false;
};
