#pragma once

#include <string>

/// What mods bring along, each in one file: a zip archive of a folder with content. bundle.json in it names
/// the object with which everything begins. The folder itself does as well, while somebody works on it.
struct ContentBundles
{
    /// Gives the path of that object: "mods/desert/mod". Empty if another one of the same name is open.
    /// Throws ContentError for what is no bundle.
    static std::string Open(const std::string& file);
    /// Gives the scene with the shortest path instead: "content:mods/arena/scenes/arena".
    static std::string OpenMap(const std::string& file);
    static void Close(const std::string& file);
    static void CloseAll(); // all that came from them ends
};
