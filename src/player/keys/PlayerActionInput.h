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
        if (Toggles() && TamberInput::GetButtonDown(input))
            toggleEnabled = !toggleEnabled;
    }
    bool GetInput() const { return Toggles() ? toggleEnabled : TamberInput::GetButton(input); }
    void Reset() { toggleEnabled = false; }

private:
    bool Toggles() const { return !toggle || Options::GetToggle(*toggle); }

    KeyBinds input;
    std::optional<OptionToggle::Id> toggle;
    bool toggleEnabled = false;
};
