#include "editor/MapEditor.h"
#include "editor/MapEditorPrefs.h"
#include "editor/windows/MapEditorUI.h"
#include "editor/windows/Messages.h"
#include "editor/windows/TabbedWindow.h"
#include "engine/input/Input.h"
#include "engine/platform/Log.h"
#include "engine/scene/Time.h"
#include "maps/MapDescriptor.h"

#include <filesystem>

namespace fs = std::filesystem;

namespace
{
/// The first free one of ten, or else the oldest.
std::string FindSlot()
{
    constexpr int slots = 10;
    std::string oldest;
    for (int slot = 0; slot < slots; ++slot)
    {
        const std::string file =
            MapDescriptor::GetFilePathToSave(MapDescriptor::AUTOSAVE_PREFIX + std::to_string(slot));
        if (!fs::exists(file))
            return file;
        if (oldest.empty() || fs::last_write_time(file) < fs::last_write_time(oldest))
            oldest = file;
    }
    return oldest;
}

/// Ways and cover don't count: they are found again.
std::size_t GetState()
{
    MapDescriptorDataV1 map = DescriptorConstructorV1::ConstructFromScene({});
    map.coverPoints = {};
    return std::hash<std::string>()(MapDescriptor::Print(map));
}
} // namespace

void MapEditor::Autosave()
{
    if (autosaveInterval <= 0 || Time::now - lastAutosave < autosaveInterval || Input::isTyping)
        return;
    lastAutosave = Time::now;
    TabbedWindow& level = *editorUI->levelDetailsWindow;
    const Ref<WindowBase> tab = level.FindShownTab();
    if (tab)
        level.ShowTab({}); // some hand over what was set in them when they close
    SaveByItself();
    if (tab)
        level.ShowTab(tab);
}

bool MapEditor::HasUnsavedWork() const
{
    return savedState != GetState();
}

void MapEditor::RememberAsSaved()
{
    savedState = GetState();
}

/// Nobody is asked any more, so what isn't in the map's file waits among the autosaves.
void MapEditor::KeepWork()
{
    editorUI->HideAll(); // as Autosave does
    if (!HasUnsavedWork())
        return;
    SaveByItself();
    MapEditorPrefs::SetShowAutosaveFiles(true); // else he would look for it in vain
}

void MapEditor::SaveByItself()
{
    try
    {
        const std::string file = FindSlot();
        MapDescriptor::SaveScene(file, {.isAutosave = true});
        SystemMessagesUI::ShowMessage("Autosaved as '" + fs::path(file).stem().string() + "'");
    }
    catch (const std::exception& error)
    {
        Log(LogKind::Error, "Unable to autosave map descriptor. See next exception for details.");
        Log(LogKind::Exception, error.what());
    }
}
