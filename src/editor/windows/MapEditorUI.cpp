/*
 * Decides which panel lies over the editor. Showing an exclusive panel hides the others first, and
 * when none is open, Update calls ToolChanged to bring back the one that belongs to the current
 * tool. Update also takes the keyboard focus away from controls that don't need it. Trying out a
 * map goes from ShowOnlyPlayDialog, through the save dialog if wanted, to PlayMap, which always
 * works from a file.
 */
#include "editor/windows/MapEditorUI.h"

#include "editor/MapEditor.h"
#include "editor/materials/MaterialBrowserUI.h"
#include "editor/selection/SelectionRectangle.h"
#include "editor/tools/MeTools.h"
#include "editor/widgets/ColorPicker.h"
#include "editor/widgets/Lists.h"
#include "editor/windows/HierarchySidebarUI.h"
#include "editor/windows/LoadMapUI.h"
#include "editor/windows/Messages.h"
#include "editor/windows/SaveMapUI.h"
#include "editor/windows/TabbedWindow.h"
#include "engine/input/Input.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Pointers.h"
#include "maps/construction/SceneConstructor.h"
#include "player/keys/TamberInput.h"
#include "weapons/NightVision.h"

#include <algorithm>

void MapEditorUI::Describe(Class<MapEditorUI>& type)
{
    type.Field("exclusiveWindows", &MapEditorUI::exclusiveWindows);
    type.Field("exclusiveSidebars", &MapEditorUI::exclusiveSidebars);
    type.Field("propertiesSidebar", &MapEditorUI::propertiesSidebar);
    type.Field("terrainSidebar", &MapEditorUI::terrainSidebar);
    type.Field("hierarchySidebar", &MapEditorUI::hierarchySidebar);
    type.Field("saveMapWindow", &MapEditorUI::saveMapWindow);
    type.Field("loadMapWindow", &MapEditorUI::loadMapWindow);
    type.Field("editorSettingsWindow", &MapEditorUI::editorSettingsWindow);
    type.Field("helpWindow", &MapEditorUI::helpWindow);
    type.Field("assetBrowser", &MapEditorUI::assetBrowser);
    type.Field("levelDetailsWindow", &MapEditorUI::levelDetailsWindow);
    type.Field("selectionRectangle", &MapEditorUI::selectionRectangle);
    type.Field("progressWindow", &MapEditorUI::progressWindow);
    type.Field("systemMessages", &MapEditorUI::systemMessages);
    type.Field("colorPickerWindow", &MapEditorUI::colorPickerWindow);
    type.Field("materialBrowser", &MapEditorUI::materialBrowser);
    type.Field("textureBrowser", &MapEditorUI::textureBrowser);
    type.Field("photoFrame", &MapEditorUI::photoFrame);
    type.Field("nightVisionIndicator", &MapEditorUI::nightVisionIndicator);
}

void MapEditorUI::Start()
{
    MeTools::instance->onToolChanged.AddListener(*this, [this] { ToolChanged(); });
    hierarchySidebar->Show();
    // It is shown first and then folded, so that it is there from the start without taking much
    // room.
    hierarchySidebar->Collapse();
    SetObjectText(*nightVisionIndicator,
                  "NIGHT VISION (" + TamberInput::GetInput(KeyBinds::Goggles).PositiveLabel() + ")");
    // No change of tool has been reported yet, so the panel for the initial tool is chosen here.
    ToolChanged();
}

namespace
{
/// Else keys would mean nothing to the scene after each click on a button or pull at a slider.
void GiveKeyboardBack()
{
    // The focus is kept while the mouse button is down, so that a press or pull can finish. Text
    // fields keep it for typing, and so does anything inside a Dropdown, whose entries lie below
    // it.
    const Ref<GameObject> selected = Pointers::GetSelected();
    if (selected && !Input::GetMouseButton(0) && !selected->FindInParents<Dropdown>() &&
        !selected->FindComponent<InputField>())
        Pointers::Select({});
}
} // namespace

void MapEditorUI::Update()
{
    nightVisionIndicator->SetActive(NightVision::isEnabled);
    GiveKeyboardBack();
    // If the tool has a panel, this opens it and the next frame finds it open. For a tool without
    // one, HideAll simply runs again each frame.
    if (!IsAnythingOpen())
        ToolChanged(); // whoever closes a window finds his tool's panel again
}

bool MapEditorUI::IsAnythingOpen() const
{
    const auto isActive = [](const Ref<SidebarBase>& sidebar) { return sidebar->GetGameObject().IsActive(); };
    return std::ranges::any_of(exclusiveSidebars, isActive) || IsWindowOpen();
}

bool MapEditorUI::IsWindowOpen() const
{
    const auto isVisible = [](const Ref<WindowBase>& window) { return window->IsVisible(); };
    // materialBrowser is asked separately from the list, just as ShowOnly for windows hides it
    // separately.
    return std::ranges::any_of(exclusiveWindows, isVisible) || materialBrowser->IsVisible();
}

void MapEditorUI::HideAll()
{
    for (const Ref<SidebarBase>& sidebar : exclusiveSidebars)
        sidebar->Hide();
    for (const Ref<WindowBase>& window : exclusiveWindows)
        window->Hide();
}

void MapEditorUI::ShowOnly(WindowBase& window)
{
    // This comes before Show, because the window may itself be in the list and would be hidden
    // again.
    HideAll();
    materialBrowser->Hide(); // it would lie below
    window.Show();
}

void MapEditorUI::ShowOnly(SidebarBase& sidebar)
{
    // Unlike the overload for windows, this does not hide materialBrowser by name, so a sidebar
    // can open beside it.
    HideAll();
    sidebar.Show();
}

void MapEditorUI::ShowOnlySaveDialog()
{
    ShowOnly(*saveMapWindow);
}

void MapEditorUI::ShowOnlyLoadDialog()
{
    // The window keeps its last mode, so it is set anew before each showing.
    loadMapWindow->SetMode(MapEditorMode::Edit);
    ShowOnly(*loadMapWindow);
}

void MapEditorUI::ToolChanged()
{
    // The order matters for a tool that asks for both sidebars: it gets the properties.
    if (MeTools::instance->IsCurrent<IShowPropertiesSidebarUI>())
        ShowOnly(*propertiesSidebar);
    else if (MeTools::instance->IsCurrent<IShowTerrainSidebar>())
        ShowOnly(*terrainSidebar);
    else
        HideAll();
}

void MapEditorUI::ShowOnlyPlayDialog()
{
    HideAll();
    // A map that has never had a file must be saved first, as there would be nothing to play.
    if (!MapEditor::HasDescriptorFilePath())
        return SaveThenPlayMap();
    // Yes saves and then plays, No plays the file as it was last saved. Any other result does
    // nothing, and Update brings the tool's panel back.
    MessageUI::ShowQuestion("Save map? Changes are lost otherwise.", "Save before play",
                            [this](const MessageUI& window) {
                                if (window.GetDialogResult() == MessageUI::DialogResult::Yes)
                                    SaveThenPlayMap();
                                else if (window.GetDialogResult() == MessageUI::DialogResult::No)
                                    PlayMap(MapEditor::descriptorFilePath);
                            });
}

void MapEditorUI::SaveThenPlayMap()
{
    // Play starts from the callback with the path that was really saved, which may differ from the
    // former one. If the dialog ends without saving, the map is not played.
    saveMapWindow->SetCallback([this](SaveMapUI::DialogResult result, const std::string& filePath) {
        if (result == SaveMapUI::DialogResult::Saved)
            PlayMap(filePath);
    });
    ShowOnlySaveDialog();
}

void MapEditorUI::PlayMap(const std::string& filePath)
try
{
    // The editor's night setting goes along, so the test has the same time of day as the editor.
    SceneConstructor::GotoLoadingScreen(filePath, MapEditorMode::PlayTest, MapEditor::instance->isNight);
}
catch (const std::exception& error)
{
    MessageUI::ShowError("An error occurred while trying to load the map descriptor.", error);
}
