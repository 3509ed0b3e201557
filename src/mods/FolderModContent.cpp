/*
 * Walks a mod's folder with everything below it and sorts the files into content, icon and files
 * that don't belong there. Scan collects first and sorts afterwards; the getters then filter the
 * one sorted list, and the lookups by name search it. Marks for updated files are kept by path and
 * last until the next successful Scan. An unreadable folder inside is noted and passed over, while
 * an unreadable top folder throws.
 */
#include "mods/FolderModContent.h"

#include "engine/files/ContentError.h"
#include "engine/files/Text.h"

#include <algorithm>
#include <array>
#include <set>

namespace fs = std::filesystem;

namespace
{
constexpr std::array contentExtensions{".cwl", ".cwc", ".cwg", ".cwld"};
constexpr std::array allowedExtensions{".txt", ".png", ".json"};

std::string GetEnding(const fs::path& file)
{
    return ToLower(file.extension());
}

/// Authors link their work in. Each folder is read once, however many ways lead there; and a link may lead to
/// the whole disk.
void Collect(const fs::path& folder, std::set<fs::path>& seen, FolderModContent::Files& files,
             std::vector<std::string>& unreadable)
try
{
    constexpr std::size_t most = 1000;
    // canonical resolves links, so a folder reached by two ways has one entry in seen, and a link
    // back to a parent ends here. The limit of 1000 folders holds for the whole walk, as seen is
    // shared by all calls.
    if (seen.size() == most || !seen.insert(fs::canonical(folder)).second)
        return;
    std::vector<fs::path> folders;
    for (const fs::directory_entry& entry : fs::directory_iterator(folder))
    {
        std::error_code gone; // a link to nowhere
        if (entry.is_directory(gone))
            folders.push_back(entry.path());
        else if (entry.is_regular_file(gone))
            files.push_back(entry.path());
    }
    // Inner folders wait until the iterator above is gone, so directories don't stay open while
    // the walk goes deeper.
    for (const fs::path& inner : folders)
        try
        {
            Collect(inner, seen, files, unreadable);
        }
        catch (const ContentError& error) // the others may hold what the mod needs
        {
            unreadable.emplace_back(error.what());
        }
}
catch (const fs::filesystem_error& error)
{
    throw ContentError("the folder can't be read: " + error.code().message()).InFile(folder);
}

FolderModContent::Files Choose(const FolderModContent::Files& files, bool (*isWanted)(const fs::path& file))
{
    FolderModContent::Files chosen;
    std::ranges::copy_if(files, std::back_inserter(chosen), isWanted);
    return chosen;
}
} // namespace

FolderModContent::FolderModContent(const std::string& path) : path(path)
{
    Scan();
}

void FolderModContent::Scan()
{
    Files files;
    std::set<fs::path> seen;
    unreadable.clear();
    Collect(path, seen, files, unreadable);
    // Collect may throw, so the old lists are dropped only once it has come through.
    updated.clear();
    allContent.clear();
    disallowedFiles.clear();
    // Content is told first, then the icon, whose last match wins; .txt, .png and .json are passed
    // over in silence, and the rest is disallowed.
    for (const fs::path& file : files)
        if (std::ranges::find(contentExtensions, GetEnding(file)) != contentExtensions.end())
            allContent.push_back(file);
        else if (file.filename() == ICON_FILE_NAME)
            iconFile = file;
        else if (std::ranges::find(allowedExtensions, file.extension()) == allowedExtensions.end())
            disallowedFiles.push_back(file);
    // Sorts by name without the folder; files of the same name keep the order in which they were
    // found.
    std::ranges::stable_sort(allContent, {}, [](const fs::path& file) { return file.filename().string(); });
}

/// What the map editor saves by itself is nobody's map yet.
bool FolderModContent::IsLevelDescriptor(const fs::path& file)
{
    // "arena.cwld" counts, "Autosave #3.cwld" doesn't, though it stays in allContent.
    return GetEnding(file) == ".cwld" && !file.filename().string().starts_with("Autosave #");
}

bool FolderModContent::IsMap(const fs::path& file)
{
    return GetEnding(file) == ".cwl" || IsLevelDescriptor(file);
}

bool FolderModContent::IsGameContent(const fs::path& file)
{
    return GetEnding(file) == ".cwc";
}

bool FolderModContent::IsGameConfiguration(const fs::path& file)
{
    return GetEnding(file) == ".cwg";
}

FolderModContent::Files FolderModContent::GetMaps() const
{
    return Choose(allContent, IsMap);
}

FolderModContent::Files FolderModContent::GetGameContent() const
{
    return Choose(allContent, IsGameContent);
}

FolderModContent::Files FolderModContent::GetGameConfiguration() const
{
    return Choose(allContent, IsGameConfiguration);
}

FolderModContent::Files FolderModContent::GetLevelDescriptor() const
{
    return Choose(allContent, IsLevelDescriptor);
}

fs::path FolderModContent::GetFileOfName(const std::string& name) const
{
    // The first match wins, and case matters here.
    const auto found =
        std::ranges::find(allContent, name, [](const fs::path& file) { return file.filename().string(); });
    return found == allContent.end() ? fs::path() : *found;
}

void FolderModContent::MarkAsUpdated(const fs::path& file, const fs::path& newFile)
{
    std::ranges::replace(allContent, file, newFile);
    updated.erase(file);
    updated[newFile] = true;
}

void FolderModContent::MarkAsUpdated(const std::string& name)
{
    if (const fs::path file = GetFileOfName(name); !file.empty())
        updated[file] = true;
}

bool FolderModContent::IsMarkedAsUpdated(const fs::path& file) const
{
    return updated.contains(file);
}

bool FolderModContent::HasNewerVersionOfFile(const fs::path& file, fs::path& newer) const
{
    const fs::path found = GetFileOfName(file.filename());
    // Equal times don't count as newer. last_write_time throws if the file passed in doesn't
    // exist.
    if (found.empty() || fs::last_write_time(found) <= fs::last_write_time(file))
        return false;
    newer = found;
    return true;
}
