#include "editor/MapEditor.h"
#include "editor/MapEditorPrefs.h"
#include "editor/windows/Messages.h"
#include "engine/files/File.h"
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
bool IsSaved()
try
{
    if (!MapEditor::HasDescriptorFilePath())
        return false;
    const MapDescriptorDataV1 now = DescriptorConstructorV1::ConstructFromScene({});
    MapDescriptorDataV1 saved = MapDescriptor::ParseData(ReadText(MapEditor::descriptorFilePath));
    saved.astarPath = now.astarPath;
    saved.coverPoints = now.coverPoints;
    return MapDescriptor::Print(saved) == MapDescriptor::Print(now);
}
catch (const std::exception&) // the file has gone, say
{
    return false;
}
} // namespace

void MapEditor::Autosave()
{
    if (autosaveInterval <= 0 || Time::now - lastAutosave < autosaveInterval)
        return;
    lastAutosave = Time::now;
    SaveByItself();
}

/// Nobody is asked any more, so what isn't in the map's file waits among the autosaves.
void MapEditor::KeepWork()
{
    if (IsSaved())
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
