#pragma once

#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"

#include <unistd.h>

#include <filesystem>
#include <string>

/// The settings of a tool that plays by itself. The player's don't matter to it, and stay as they are.
class OwnFolder
{
public:
    explicit OwnFolder(const std::string& tool)
        : path(std::filesystem::temp_directory_path() /
               ("brackmoor-" + tool + "-" + std::to_string(getpid())))
    {
        Folders::SetPersistent(path);
    }
    ~OwnFolder()
    {
        Preferences::Reload(); // nobody writes any more
        std::filesystem::remove_all(path);
    }
    OwnFolder(const OwnFolder&) = delete;

private:
    const std::string path;
};
