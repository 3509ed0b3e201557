#pragma once

#include <cstdint>
#include <string>
#include <vector>

/// The folder from which a map is shared: its file, and the picture that players see first.
class StagedMap
{
public:
    static constexpr const char *STAGING_FOLDER = "Workshop Staging",
                                *LEVEL_DESCRIPTOR_FILE_NAME = "level.cwld"; // of a map without a file
    static constexpr std::size_t MAX_ICON_FILE_SIZE_BYTES = 1000000;

    static std::vector<std::uint64_t> FindItems(); // that were made on this computer, the newest first
    static std::string GetPath(std::uint64_t item);
    static void Create(std::uint64_t item);
    static std::string ReadPhoto(); // the bytes of the level's own. Throws what is wrong with it

    /// Throws what makes it unfit to be shared.
    static void Write(std::uint64_t item, const std::string& photo);
};
