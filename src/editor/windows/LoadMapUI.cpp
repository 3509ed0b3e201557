/*
 * Lists maps and built-in levels, puts a clicked one's name into the text field and opens what the
 * field names. Load reads just that field, so a name can also be typed without being in the list.
 * It resolves the name to a path, asks first if unsaved work would be lost, and goes to the
 * loading screen in the current mode. SetMode may be called at any time and also sets the button's
 * text.
 */
#include "editor/windows/LoadMapUI.h"

#include "editor/MapEditor.h"
#include "editor/MapEditorPrefs.h"
#include "editor/widgets/Inputs.h"
#include "editor/widgets/Lists.h"
#include "editor/windows/MapList.h"
#include "editor/windows/Messages.h"
#include "engine/content/Content.h"
#include "engine/scene/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "maps/MapDescriptor.h"
#include "maps/construction/SceneConstructor.h"

#include <filesystem>

void LoadMapUI::Describe(Class<LoadMapUI>& type)
{
    type.Field("mapList", &LoadMapUI::mapList);
    type.Field("mapName", &LoadMapUI::mapName);
    type.Field("showAutosaveFiles", &LoadMapUI::showAutosaveFiles);
    type.Field("buttonLoad", &LoadMapUI::buttonLoad);
    type.Field("buttonCancel", &LoadMapUI::buttonCancel);
}

void LoadMapUI::SetMode(MapEditorMode value)
{
    mode = value;
    SetObjectText(buttonLoad->GetGameObject(), mode == MapEditorMode::Edit ? "LOAD" : "PLAY");
}

void LoadMapUI::OnInitialize()
{
    // Writes the button's text for the mode held so far, even if nobody has called SetMode.
    SetMode(mode);
    buttonLoad->onClick.AddListener(*this, [this] { Load(); });
    buttonCancel->onClick.AddListener(*this, [this] { Hide(); });
    showAutosaveFiles->onValueChanged.AddListener(*this, [this](bool) { BuildList(); });
}

void LoadMapUI::OnShow()
{
    // Set without notice, because the listener would build the list and the next line does so
    // anyway.
    showAutosaveFiles->SetOnWithoutNotify(MapEditorPrefs::GetShowAutosaveFiles());
    BuildList();
}

void LoadMapUI::BuildList()
{
    // ListMaps clears the list first, so the levels have to be added after it.
    ListMaps(*mapList, *mapName, showAutosaveFiles->IsOn(), "load");
    // A level is left out if the player has a map of the same name, since FindMap would open that
    // map and not the level.
    for (const std::string& level : Content::List("levels"))
        if (!std::filesystem::exists(MapDescriptor::GetFilePathToLoad(level)))
            mapList->Add(level, [this, level] { mapName->SetText(level); });
}

std::string LoadMapUI::FindMap() const
{
    const std::string name = mapName->GetText(), own = MapDescriptor::GetFilePathToLoad(name);
    // An empty path means that nothing was found, and Load tests for that.
    return std::filesystem::exists(own) ? own
                                        : Content::FindFile("levels/" + name + MapDescriptor::FILE_EXTENSION);
}

void LoadMapUI::Load() const
try
{
    // The choice about autosaves is remembered when the load button is pressed; leaving with
    // Cancel does not store it.
    MapEditorPrefs::SetShowAutosaveFiles(showAutosaveFiles->IsOn());
    // IsAvailable is asked before the instance is used, as this window also opens where no editor
    // is running. The path and mode are copied into the answer's handler, so later changes to the
    // field do not alter what is loaded.
    if (const std::string path = FindMap();
        !path.empty() && MapEditor::IsAvailable() && MapEditor::instance->HasUnsavedWork())
        MessageUI::ShowQuestion("Are you sure? Any changes are lost.", "Load Map",
                                [path, mode = mode](const MessageUI& window) {
                                    if (window.GetDialogResult() == MessageUI::DialogResult::Yes)
                                        SceneConstructor::GotoLoadingScreen(path, mode, false);
                                });
    else if (!path.empty())
        SceneConstructor::GotoLoadingScreen(path, mode, false);
    else
        MessageUI::ShowMessage(
            "No map descriptor was found with that name. Please try another name, or select "
            "a map from the list.\n\nEntered name: '" +
                mapName->GetText() + "'",
            "Not found");
}
catch (const std::exception& error)
{
    MessageUI::ShowError("An error occurred while trying to load the map descriptor.", error);
}
