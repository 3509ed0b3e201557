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

std::string data, persistent = FindHome() + "/Brackmoor";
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
    return persistent;
}

void Folders::SetData(const std::string& path)
{
    data = path;
}

void Folders::SetPersistent(const std::string& path)
{
    persistent = path;
}
