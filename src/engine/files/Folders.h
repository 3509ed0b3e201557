#pragma once

#include <string>

/// Where the files lie. No path ends with a slash.
class Folders
{
public:
    static const std::string& GetData();       // what comes with the game
    static std::string GetStreamingAssets();   // the part of it that is read as if it came from the network
    static const std::string& GetPersistent(); // the player's own: settings, saves, maps

    static void SetData(const std::string& path);
    static void SetPersistent(const std::string& path);
};
