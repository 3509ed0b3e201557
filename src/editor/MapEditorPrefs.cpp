/*
 * Keeps the editor's settings in the engine's Preferences, each under its own key, with booleans
 * stored as integers.
 */
#include "editor/MapEditorPrefs.h"

#include "engine/files/Preferences.h"

namespace
{
constexpr const char *showAutosaveFiles = "MapEditor.showAutosaveFiles", *gridSize = "MapEditor.gridSize",
                     *autosaveInterval = "MapEditor.autosaveInterval", *muteAudio = "MapEditor.muteAudio";
} // namespace

bool MapEditorPrefs::GetShowAutosaveFiles()
{
    return Preferences::GetInt(showAutosaveFiles) != 0;
}

void MapEditorPrefs::SetShowAutosaveFiles(bool value)
{
    Preferences::SetInt(showAutosaveFiles, value);
}

float MapEditorPrefs::GetGridSize()
{
    // With nothing stored, the grid is half a metre; MapEditor::Awake puts this in place of the 1
    // its member starts with.
    return Preferences::GetFloat(gridSize, 0.5f);
}

void MapEditorPrefs::SetGridSize(float value)
{
    Preferences::SetFloat(gridSize, value);
}

float MapEditorPrefs::GetAutosaveInterval()
{
    // Ten minutes if nothing is stored. A stored 0 remains 0, which means never.
    return Preferences::GetFloat(autosaveInterval, 600);
}

void MapEditorPrefs::SetAutosaveInterval(float value)
{
    Preferences::SetFloat(autosaveInterval, value);
}

bool MapEditorPrefs::GetMuteAudio()
{
    return Preferences::GetInt(muteAudio) != 0;
}

void MapEditorPrefs::SetMuteAudio(bool value)
{
    Preferences::SetInt(muteAudio, value);
}
