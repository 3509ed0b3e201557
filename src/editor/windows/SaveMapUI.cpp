/*
 * Saves the edited map under the name typed into the window. A chain of routines does the work:
 * Save trims and checks the name, SaveAs warns and builds the navigation mesh where it is wanted,
 * ConfirmPath settles whether the file may be written, and Write stores it and closes the window.
 * They share mayWrite, which ConfirmPath sets and the cancel button clears, so it is looked at
 * again after a long wait. The outcome lies in dialogResult and savedFilePath until OnHidden hands
 * it to the callback.
 */
#include "editor/windows/SaveMapUI.h"

#include "editor/MapEditor.h"
#include "editor/objects/MeoCapturePoint.h"
#include "editor/widgets/Inputs.h"
#include "editor/widgets/Lists.h"
#include "editor/windows/MapList.h"
#include "editor/windows/Messages.h"
#include "engine/scene/Routine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "maps/MapDescriptor.h"

#include <algorithm>
#include <filesystem>
#include <utility>

namespace fs = std::filesystem;

void SaveMapUI::Describe(Class<SaveMapUI>& type)
{
    type.Field("mapList", &SaveMapUI::mapList);
    type.Field("mapName", &SaveMapUI::mapName);
    type.Field("buttonSave", &SaveMapUI::buttonSave);
    type.Field("buttonCancel", &SaveMapUI::buttonCancel);
    type.Field("togglePathfinding", &SaveMapUI::togglePathfinding);
}

void SaveMapUI::OnInitialize()
{
    buttonSave->onClick.AddListener(*this, [this] { StartSaving(false); });
    buttonCancel->onClick.AddListener(*this, [this] {
        mayWrite = false;
        Hide();
    });
}

void SaveMapUI::OnShow()
{
    // Canceled is the answer until Write says otherwise, so a window closed in another way reports
    // no file.
    dialogResult = DialogResult::Canceled;
    savedFilePath.clear();
    if (MapEditor::HasDescriptorFilePath())
        mapName->SetText(fs::path(MapEditor::descriptorFilePath).stem());
    ListMaps(*mapList, *mapName, false, "save");
    mapName->Focus();
}

void SaveMapUI::OnHidden()
{
    // The callback is taken out before it is called. It therefore runs once, and may itself set a
    // new one for the next time without losing it.
    if (const Callback answer = std::exchange(callback, nullptr))
        answer(dialogResult, savedFilePath);
}

void SaveMapUI::QuickSave()
{
    if (MapEditor::HasDescriptorFilePath())
        StartSaving(true);
}

/// It goes on when another window takes its place meanwhile.
void SaveMapUI::StartSaving(bool quick)
{
    // The routine belongs to the editor and not to this window, whose objects are switched off
    // when it hides.
    MapEditor::instance->StartRoutine(Save(quick));
}

bool SaveMapUI::AreAllNeighboursAssigned()
{
    const std::vector<Ref<MeoCapturePoint>> points = MapEditor::FindObjectsToSave<MeoCapturePoint>();
    // A link in one direction is enough. If A lists B and B lists nobody, both pass, but a C that
    // neither lists nor is listed makes the result false. Without any points the result is true.
    return std::ranges::all_of(points, [&](const Ref<MeoCapturePoint>& point) {
        return !point->GetNeighbours().empty() ||
               std::ranges::any_of(points, [&](const auto& other) { return other->NeighbourExists(*point); });
    });
}

/// Nobody can save twice at once.
Routine SaveMapUI::Save(bool quick)
{
    // The button's own state is the lock, for quick saves too. Whoever finds it already false
    // leaves at once, and the last line of this routine opens it again after success and failure
    // alike.
    if (!std::exchange(buttonSave->interactable, false))
        co_return;
    std::string name = mapName->GetText();
    // Blanks and dots go from both ends but stay inside: " .Desert. " first becomes "Desert. " and
    // then "Desert". If nothing else was typed, the search gives npos and everything is erased;
    // the next line then erases from npos + 1, which is 0, and that is fine for an empty string.
    name.erase(0, name.find_first_not_of(" \t."));
    name.erase(name.find_last_not_of(" \t.") + 1);
    if (name.empty())
        MessageUI::ShowMessage("Please enter a file name. We need to know what to call this map!",
                               "Enter a file name");
    else if (name.find('/') != std::string::npos)
        MessageUI::ShowMessage("The entered file name contains invalid characters. Use only alpha numeric "
                               "characters such as ABC and 123.",
                               "Invalid file name");
    else
        try
        {
            co_await SaveAs(name, quick);
        }
        catch (const std::exception& error)
        {
            MessageUI::ShowError("An error occurred while saving the map descriptor to disk. Please try "
                                 "another name and with pathfinding disabled.",
                                 error);
        }
    buttonSave->interactable = true;
}

// The name comes by value because a routine outlives the call that starts it, and a reference
// might not.
Routine SaveMapUI::SaveAs(std::string name, bool quick)
{
    // A quick save leaves the pathfinding out whatever the toggle says, and with it the warning
    // and the wait for the mesh.
    const bool savesWays = togglePathfinding->IsOn() && !quick;
    if (savesWays && !AreAllNeighboursAssigned())
        co_await MessageUI::GetInstance().ShowMessageRoutine(
            "Neighbours are unassigned. Pathfinding will not work as expected.\n\nUse the NEIGHBOURS dialog "
            "to correct the problem.",
            "Warning");
    const std::string path = MapDescriptor::GetFilePathToSave(name);
    co_await ConfirmPath(path, quick);
    if (!mayWrite)
        co_return;
    if (savesWays)
    {
        MapEditor::HideNavMesh();
        co_await MapEditor::instance->GenerateNavMeshAsync();
        // The cancel button may have been pressed while the mesh was being built.
        if (!mayWrite)
            co_return;
    }
    Write(path, savesWays);
}

/// Ctrl+S asks nothing as long as it is the map's own file.
Routine SaveMapUI::ConfirmPath(std::string path, bool quick)
{
    try
    {
        // A new file needs no question. An existing one does, unless a quick save goes to exactly
        // the path that the map has now.
        mayWrite = !fs::exists(path) || (quick && path == MapEditor::descriptorFilePath);
    }
    catch (const fs::filesystem_error& error) // of a name that is too long, say
    {
        mayWrite = false;
        MessageUI::ShowError("An error occurred while trying to figure out if a map descriptor with the same "
                             "name already exists. Please try another name.",
                             error);
        co_return;
    }
    if (mayWrite)
        co_return;
    MessageUI& window = MessageUI::GetInstance();
    co_await window.ShowQuestionRoutine("Overwrite existing file?", "Overwrite");
    mayWrite = window.GetDialogResult() == MessageUI::DialogResult::Yes;
}

namespace
{
/// Files have spawn points below the capture points to which they belong.
void WarnOfLostSpawnPoints()
{
    if (MapEditor::FindObjectsToSave<MeoCapturePoint>().empty() &&
        !MapEditor::FindObjectsToSave<MeoSpawnPoint>().empty())
        MessageUI::ShowMessage("The spawn points were not saved, because the map has no capture point.\n\n"
                               "Files only keep them together with one.",
                               "Warning");
}
} // namespace

void SaveMapUI::Write(const std::string& path, bool savesWays)
{
    std::string& name = MapEditor::instance->mapDisplayName;
    // The name is a reference into the editor, so the map itself is renamed. A map that already
    // has a name keeps it, whatever its file is called.
    if (name == EditedMap::UNNAMED)
        name = fs::path(path).stem();
    // If this throws, the map does not count as saved, the window stays open and Save reports the
    // error.
    MapDescriptor::SaveScene(path, {.savePathfinding = savesWays});
    MapEditor::instance->RememberAsSaved();
    // The result and the path must be set before Hide, which calls OnHidden and so passes them to
    // the callback.
    dialogResult = DialogResult::Saved;
    MapEditor::descriptorFilePath = savedFilePath = path;
    Hide();
    SystemMessagesUI::ShowMessage("Saved");
    WarnOfLostSpawnPoints();
}
