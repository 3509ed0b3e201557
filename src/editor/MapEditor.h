#pragma once

#include <string>

/// What outlives the editor's scene while a map is tested.
class MapEditor
{
public:
    static bool IsAvailable() { return false; } // whether its scene is open

    static inline std::string descriptorFilePath; // empty: the map has no file yet
    static inline bool isTestingMap = false;
};
