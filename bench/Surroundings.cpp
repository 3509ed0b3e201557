#include "engine/files/Folders.h"

#include <unistd.h>

#include <filesystem>

namespace
{
/// Benchmarks play battles, too. They don't make the player rise.
const struct OwnFolder
{
    OwnFolder() { Folders::SetPersistent(path); }
    ~OwnFolder()
    {
        std::error_code stays;
        std::filesystem::remove_all(path, stays);
    }

    std::string path =
        std::filesystem::temp_directory_path() / ("brackmoor-bench-" + std::to_string(getpid()));
} ownFolder;
} // namespace
