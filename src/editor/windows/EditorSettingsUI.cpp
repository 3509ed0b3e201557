/*
 * Lets the grid size and the autosave interval of MapEditor be changed through two sliders. The
 * ranges and buttons are set up once, and each showing loads the current values. OK writes them
 * back, while Cancel just hides the window, so what was moved is overwritten at the next showing.
 */
#include "editor/windows/EditorSettingsUI.h"

#include "editor/MapEditor.h"
#include "editor/widgets/Inputs.h"
#include "engine/ui/Button.h"

void EditorSettingsUI::Describe(Class<EditorSettingsUI>& type)
{
    type.Field("sliderGridSize", &EditorSettingsUI::sliderGridSize);
    type.Field("sliderAutosaveInterval", &EditorSettingsUI::sliderAutosaveInterval);
    type.Field("buttonOk", &EditorSettingsUI::buttonOk);
    type.Field("buttonCancel", &EditorSettingsUI::buttonCancel);
}

namespace
{
constexpr float longestInterval = 30, secondsPerMinute = 60;
}

void EditorSettingsUI::OnInitialize()
{
    sliderGridSize->SetRange(MapEditor::MIN_GRID_SIZE, MapEditor::MAX_GRID_SIZE);
    sliderGridSize->valueFormat = "0.0";
    sliderAutosaveInterval->SetRange(0, longestInterval);
    sliderAutosaveInterval->valueFormat = "0";
    buttonOk->onClick.AddListener(*this, [this] {
        MapEditor::instance->SetGridSize(sliderGridSize->GetValue());
        // The slider counts minutes and the editor seconds: 5 becomes 300 here, and OnShow divides
        // it back to 5.
        MapEditor::instance->autosaveInterval = sliderAutosaveInterval->GetValue() * secondsPerMinute;
        Hide();
    });
    buttonCancel->onClick.AddListener(*this, [this] { Hide(); });
}

void EditorSettingsUI::OnShow()
{
    sliderGridSize->SetValue(MapEditor::instance->GetGridSize());
    sliderAutosaveInterval->SetValue(MapEditor::instance->autosaveInterval / secondsPerMinute);
}
