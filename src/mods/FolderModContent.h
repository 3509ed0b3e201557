/*
 * Holds the paths of a mod's files, grouped by use, and answers questions about them. The
 * constructor scans the folder, and Scan can be called again to catch up with the disk. The
 * getters for maps, content, configuration and descriptors build a new list from allContent on
 * every call, and the Has methods for game content and descriptors go through them.
 */
#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

/// The files of a mod's folder, at any depth, sorted by what the game does with them.
class FolderModContent
{
public:
    using Files = std::vector<std::filesystem::path>;

    static constexpr const char* ICON_FILE_NAME = "icon.png";

    explicit FolderModContent(const std::string& path); // throws if the folder can't be read
    void Scan();

    bool HasIconImage() const { return !iconFile.empty(); }
    // Autosaved maps count too, as allContent holds each file with a content ending, so this can
    // be true while GetMaps is empty.
    bool HasAnyContent() const { return !allContent.empty(); }
    bool IsEmpty() const { return allContent.empty(); }
    bool HasDisallowedFiles() const { return !disallowedFiles.empty(); }
    bool HasGameContent() const { return !GetGameContent().empty(); }
    bool HasLevelDescriptor() const { return !GetLevelDescriptor().empty(); }

    Files GetMaps() const;
    Files GetGameContent() const;
    Files GetGameConfiguration() const;
    Files GetLevelDescriptor() const;

    static bool IsMap(const std::filesystem::path& file);
    static bool IsLevelDescriptor(const std::filesystem::path& file);
    static bool IsGameContent(const std::filesystem::path& file);
    static bool IsGameConfiguration(const std::filesystem::path& file);

    std::filesystem::path GetFileOfName(const std::string& name) const; // empty: there is none
    bool ContainsFileOfName(const std::string& name) const { return !GetFileOfName(name).empty(); }
    void MarkAsUpdated(const std::filesystem::path& file, const std::filesystem::path& newFile);
    void MarkAsUpdated(const std::string& name);
    bool IsMarkedAsUpdated(const std::filesystem::path& file) const;
    bool HasNewerVersionOfFile(const std::filesystem::path& file, std::filesystem::path& newer) const;

    std::string path;
    Files allContent; // by name
    Files disallowedFiles;
    std::vector<std::string> unreadable; // folders inside, and why
    std::filesystem::path iconFile;

private:
    // The value is always true; being in the map is what counts.
    std::map<std::filesystem::path, bool> updated;
};
