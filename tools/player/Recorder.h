#pragma once

#include <string>

/// Writes what the player hears from now on into a file, frame by frame in the game's own time.
class Recorder
{
public:
    static void Start(const std::string& file);
};
