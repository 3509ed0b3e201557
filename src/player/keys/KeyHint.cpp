/*
 * Builds a hint such as "[F] Open" from a bound key or a touch button, shows it for a few seconds
 * and returns it. Without either, it shows nothing and returns an empty text.
 */
#include "player/keys/KeyHint.h"

#include "localisation/Texts.h"
#include "player/keys/TamberInput.h"
#include "ui/hud/OverlayUi.h"

std::string ShowKeyHint(KeyBinds key, const std::string& deed, const std::string& touchButton)
{
    constexpr float shown = 3.5f; // seconds
    const InputAxis& bound = TamberInput::GetInput(key);
    const bool usesFingers = TamberInput::UsesFingers();
    if (usesFingers ? touchButton.empty() : !bound.IsBound())
        return "";
    const std::string name = usesFingers ? Texts::GetValue(touchButton) : bound.PositiveLabel();
    const std::string text = "[" + name + "] " + Texts::GetValue(deed);
    OverlayUi::ShowOverlayText(text, shown);
    return text;
}
