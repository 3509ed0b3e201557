/*
 * Fills a dropdown with the sizes the screen offers and keeps the chosen one in the preferences.
 * Labels and sizes grow in step through Add, so the index chosen in the dropdown finds its size.
 * Save only stores the choice; Apply resizes the window from the dropdown, and ApplyStored does it
 * from the preferences without needing a widget.
 */
#include "ui/options/OptionResolution.h"

#include "engine/files/Preferences.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Screen.h"
#include "ui/options/Options.h"

#include <algorithm>

void OptionResolution::Start()
{
    uiElement = GetGameObject().FindInChildren<Dropdown>(true);
    for (const Resolution& one : Screen::resolutions)
        Add(one.width, one.height);
    Load();
    uiElement->onValueChanged.AddListener(*this, [this](int) { valueChanged = true; });
}

void OptionResolution::Add(int width, int height)
{
    options.push_back(std::to_string(width) + " x " + std::to_string(height));
    resolutions.emplace_back(width, height);
}

void OptionResolution::Load()
{
    const std::pair<int, int> stored{Preferences::GetInt("d_ResolutionX", static_cast<int>(Screen::size.x)),
                                     Preferences::GetInt("d_ResolutionY", static_cast<int>(Screen::size.y))};
    auto found = std::ranges::find(resolutions, stored);
    // A stored size the screen doesn't offer gets its own entry at the end, so the dropdown has
    // something to select.
    if (found == resolutions.end())
    {
        Add(stored.first, stored.second);
        // Adding may move the vector's storage, so the iterator is taken anew.
        found = resolutions.end() - 1;
    }
    uiElement->options = options;
    uiElement->SetValueWithoutNotify(static_cast<int>(found - resolutions.begin()));
}

void OptionResolution::Save()
{
    const auto [width, height] = resolutions.at(uiElement->GetValue());
    Preferences::SetInt("d_ResolutionX", width);
    Preferences::SetInt("d_ResolutionY", height);
    valueChanged = false;
}

void OptionResolution::Apply() const
{
    const auto [width, height] = resolutions.at(uiElement->GetValue());
    Screen::SetResolution(width, height, Options::GetToggle(OptionToggle::FullScreen));
}

void OptionResolution::ApplyStored()
{
    if (Preferences::Has("d_ResolutionX"))
        Screen::SetResolution(Preferences::GetInt("d_ResolutionX"), Preferences::GetInt("d_ResolutionY"),
                              Options::GetToggle(OptionToggle::FullScreen));
}
