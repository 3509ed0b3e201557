#pragma once

/// What the editor remembers of its own ways, apart from any map.
class MapEditorPrefs
{
public:
    static bool GetShowAutosaveFiles();
    static void SetShowAutosaveFiles(bool value);
    static float GetGridSize(); // metres
    static void SetGridSize(float value);
    static float GetAutosaveInterval(); // seconds
    static void SetAutosaveInterval(float value);
    static bool GetMuteAudio();
    static void SetMuteAudio(bool value);
};
