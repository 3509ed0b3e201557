/*
 * Keeps a text in step with the sensitivity that belongs to the slider above it.
 */
#include "ui/options/MouseSensitivityLabel.h"

#include "engine/scene/GameObject.h"
#include "engine/ui/Text.h"
#include "ui/options/Options.h"

#include <fmt/format.h>

#include <cmath>

void MouseSensitivityLabel::Start()
{
    option = GetGameObject().FindInParents<OptionSlider>();
    text = FindComponent<Text>();
}

void MouseSensitivityLabel::Update()
{
    // Rounded to two decimals, with trailing zeros dropped: 1.504 reads 1.5.
    text->text =
        fmt::format("{:g}", std::nearbyint(Options::GetScaledMouseSensitivity(option->id) * 100) / 100);
}
