/*
 * Keeps one folder per workshop item, named by the item's id, and fills it with what is to be
 * uploaded. The folder names are the only record of local items here: Create makes them and
 * FindItems reads them back. ReadPhoto checks the level's picture and hands out its bytes, which
 * Write later stores beside the saved map. Problems are thrown with a text that can be shown to
 * the user.
 */
#include "editor/sharing/StagedMap.h"

#include "editor/MapEditor.h"
#include "editor/tools/PhotoTool.h"
#include "engine/files/File.h"
#include "engine/files/Text.h"
#include "engine/platform/Log.h"
#include "engine/ui/drawing/Texture.h"
#include "maps/MapDescriptor.h"
#include "mods/FolderModContent.h"

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <stdexcept>

namespace fs = std::filesystem;

namespace
{
fs::path GetStagingFolder()
{
    return fs::path(MapDescriptor::GetDataPath()) / StagedMap::STAGING_FOLDER;
}
} // namespace

std::vector<std::uint64_t> StagedMap::FindItems()
{
    // Iterating over a folder that does not exist would throw, so it is made first.
    fs::create_directories(GetStagingFolder());
    std::vector<std::uint64_t> items;
    for (const fs::directory_entry& entry : fs::directory_iterator(GetStagingFolder()))
    {
        const std::string name = entry.path().filename();
        std::uint64_t item = 0;
        // The whole name must be a number that fits 64 bits. "123" is taken, while "123a" stops at
        // the "a", before the end of the name, and is passed over.
        const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), item);
        if (entry.is_directory() && error == std::errc() && end == name.data() + name.size())
            items.push_back(item);
    }
    std::ranges::sort(items, std::greater());
    return items;
}

std::string StagedMap::GetPath(std::uint64_t item)
{
    return GetStagingFolder() / std::to_string(item);
}

void StagedMap::Create(std::uint64_t item)
{
    fs::create_directories(GetPath(item));
}

std::string StagedMap::ReadPhoto()
{
    constexpr int least = 32; // pixels a side
    if (!MapEditor::HasDescriptorFilePath())
        throw std::runtime_error("File path is empty. Please capture a photo and try again.");
    const std::string png = ReadFile(PhotoTool::DescriptorIconFilePath());
    if (png.size() > MAX_ICON_FILE_SIZE_BYTES)
        throw std::runtime_error("File is too large. File size must be less than 1 MB.");
    int width = 0, height = 0;
    try
    {
        // The picture is decoded only to learn its size and is destroyed at once. What is returned
        // is the file's bytes, unchanged.
        const Ref<Texture> picture = Texture::Decode(png);
        width = picture->width;
        height = picture->height;
        DestroyNow(*picture);
    }
    catch (const std::exception&)
    {
        throw std::runtime_error("File is not a valid PNG image. Please try with another file.");
    }
    // Both sides must reach the limit: 32x32 passes, 31x200 does not.
    if (width < least || height < least)
        throw std::runtime_error("Image resolution too low. Please use an image larger than 32x32 pixels.");
    return png;
}

void StagedMap::Write(std::uint64_t item, const std::string& photo)
{
    const fs::path folder = GetPath(item),
                   file = folder / (MapEditor::HasDescriptorFilePath()
                                        ? fs::path(MapEditor::descriptorFilePath).filename()
                                        : fs::path(LEVEL_DESCRIPTOR_FILE_NAME));
    Create(item);
    Log("Staging map: " + file.string());
    // A map staged earlier under another file name would otherwise remain and be counted as a
    // second entry below.
    for (const fs::path& old : FolderModContent(folder).allContent)
        fs::remove(old);
    if (!photo.empty())
        WriteFile(folder / FolderModContent::ICON_FILE_NAME, photo);
    MapDescriptor::SaveScene(file, {.savePathfinding = true});

    // The folder is read anew after writing, so the checks judge what really lies on the disk.
    const FolderModContent staged(folder);
    if (!photo.empty() && !staged.HasIconImage())
        throw std::runtime_error("Preview image not found in staging folder.");
    if (!staged.HasLevelDescriptor())
        throw std::runtime_error("Level descriptor not found in staging folder.");
    if (staged.HasDisallowedFiles() || staged.allContent.size() > 1)
        throw std::runtime_error("Disallowed content found in staging folder. Please make sure the staging "
                                 "folder is empty and then try again.");
}
