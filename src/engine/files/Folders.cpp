/*
 * Holds two base folders for the whole program: one is empty until SetData fills it, the other is
 * worked out from the environment when somebody first needs it.
 */
#include "engine/files/Folders.h"

#include <cstdlib>

namespace
{
std::string FindHome()
{
    const char* const data = std::getenv("XDG_DATA_HOME");
    if (data && *data == '/')
        return data;
    const char* const home = std::getenv("HOME");
    return (home ? home : ".") + std::string("/.local/share");
}

std::string data;

/// Tests set it before anything else has come to life.
std::string& Persistent()
{
    // SetPersistent comes through here too, so the environment is read once even if its result is
    // replaced immediately.
    static std::string folder = FindHome() + "/Brackmoor";
    return folder;
}
} // namespace

const std::string& Folders::GetData()
{
    return data;
}

std::string Folders::GetStreamingAssets()
{
    return data + "/streaming";
}

const std::string& Folders::GetPersistent()
{
    return Persistent();
}

void Folders::SetData(const std::string& path)
{
    data = path;
}

void Folders::SetPersistent(const std::string& path)
{
    Persistent() = path;
}
