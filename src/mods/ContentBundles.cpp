/*
 * Makes a mod, packed or as a plain folder, readable through Content under a path made from its
 * file name. Packed ones are written to a temporary folder that is locked while in use and deleted
 * with its entry in the map; plain folders are read where they are. The lock lets a later start
 * tell folders in use from those left by a game that died. Unpacking ends before Content hears of
 * the mod, so an archive that fails leaves nothing registered.
 */
#include "mods/ContentBundles.h"

#include "engine/content/Content.h"
#include "engine/files/Archive.h"
#include "engine/files/ContentError.h"
#include "engine/files/File.h"
#include "engine/files/Json.h"
#include "engine/render/meshes/Model.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <map>
#include <optional>
#include <sys/file.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace
{
// 512 MiB, or 536,870,912 bytes. It bounds the archive before it is read and then what comes out
// of it, as little packed data can grow large.
constexpr std::size_t largest = 512 << 20; // bytes, of all files together
constexpr int newestFormat = 1;

constexpr const char* prefix = "brackmoor-unpacked-";

/// Belongs to whoever has locked it, until he ends.
int Lock(const fs::path& folder) // -1: somebody has
{
    // The system drops the lock when the handle closes, even if the game is killed. O_CLOEXEC
    // keeps the handle from programs the game starts, and LOCK_NB returns at once instead of
    // waiting.
    const int handle = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_NOFOLLOW | O_CLOEXEC);
    if (handle < 0 || flock(handle, LOCK_EX | LOCK_NB) == 0)
        return handle;
    close(handle);
    return -1;
}

/// A game that is killed leaves its mods unpacked, and they may be large.
void RemoveLeftovers()
{
    std::error_code ignored;
    for (const fs::directory_entry& entry : fs::directory_iterator(fs::temp_directory_path(), ignored))
        if (entry.path().filename().string().starts_with(prefix))
            if (const int handle = Lock(entry); handle >= 0)
            {
                fs::remove_all(entry, ignored);
                close(handle);
            }
}

/// Holds what was packed, and goes with the program.
class UnpackedFolder
{
public:
    UnpackedFolder()
    {
        [[maybe_unused]] static const bool once = (RemoveLeftovers(), true);
        // Between mkdtemp and Lock another game may lock or delete the new folder, so the lock
        // must be held and the folder still be there. Ten attempts are made; the eleventh pass
        // throws.
        for (int tries = 10; handle < 0 || !fs::exists(path); --tries) // another game may think it left over
        {
            std::string pattern = fs::temp_directory_path() / (prefix + std::string("XXXXXX"));
            if (tries == 0 || !mkdtemp(pattern.data()))
                throw ContentError("there is no room to unpack it");
            path = pattern;
            handle = Lock(path);
        }
    }
    ~UnpackedFolder()
    {
        std::error_code ignored;
        fs::remove_all(path, ignored);
        close(handle);
    }
    UnpackedFolder(const UnpackedFolder&) = delete;

    void Write(const std::string& name, const std::string& bytes) const
    {
        const fs::path file = path / name;
        fs::create_directories(file.parent_path());
        std::ofstream stream(file, std::ios::binary);
        // The flush belongs to the test: bytes still in the buffer could otherwise fail unnoticed
        // when the stream closes, for example on a full disk.
        if (!stream.write(bytes.data(), static_cast<std::streamsize>(bytes.size())).flush())
            throw ContentError("it can't be unpacked").InFile(name);
    }

    fs::path path;

private:
    int handle = -1;
};

std::map<std::string, std::unique_ptr<UnpackedFolder>> opened; // by the path of their content; none: a folder

std::string GetBelow(const std::string& file)
{
    // A file tools/desert.zip becomes mods/desert. Two files with the same stem share this key,
    // and the second counts as already open.
    return "mods/" + fs::path(file).stem().string();
}

std::unique_ptr<UnpackedFolder> Unpack(const std::string& file)
{
    if (!fs::exists(file))
        throw ContentError("there is no such file or folder");
    if (fs::file_size(file) > largest)
        throw ContentError("the file is larger than the game accepts");
    auto folder = std::make_unique<UnpackedFolder>(); // it goes again if a file fails
    for (const auto& [name, bytes] : UnpackArchive(ReadFile(file), largest))
        folder->Write(name, bytes);
    return folder;
}

/// The paths in one of the lists of bundle.json.
std::vector<std::string> ReadList(const std::string& below, const char* list, const char* meaning)
{
    const std::string file = below + "/bundle.json";
    const Json json = ParseJson(Content::Read(file), file);
    // It always throws, so each check may rely on those before it.
    const auto refuse = [&](const std::string& reason) { throw ContentError(reason).InFile(file); };
    if (!json.is_object() || !json.contains("format") || !json["format"].is_number_integer())
        refuse("it should say \"format\": 1");
    if (json["format"] > newestFormat)
        refuse("it was made for a newer version of the game");
    // An empty list is refused too, as Open takes its front and OpenMap its shortest entry without
    // asking.
    if (!json.contains(list) || !json[list].is_array() || json[list].empty() ||
        !std::ranges::all_of(json[list], [](const Json& path) { return path.is_string(); }))
        refuse(fmt::format("it should list \"{}\", {}", list, meaning));
    return json[list];
}

/// Nothing if one of the same name is open.
std::optional<std::string> AddContent(const std::string& file)
{
    const std::string below = GetBelow(file);
    if (opened.contains(below))
        return {};
    std::unique_ptr<UnpackedFolder> unpacked = fs::is_directory(file) ? nullptr : Unpack(file);
    Content::AddFolder(below, unpacked ? unpacked->path.string() : file);
    opened[below] = std::move(unpacked);
    LoadModels(below + "/");
    return below;
}
} // namespace

std::string ContentBundles::Open(const std::string& file)
{
    const std::optional<std::string> below = AddContent(file);
    return below ? *below + "/" + ReadList(*below, "assets", "the mod's object first").front() : "";
}

std::string ContentBundles::OpenMap(const std::string& file)
{
    // Unlike in Open, a mod that is already open is used again under the same key. Of its scenes
    // the one with the shortest path is taken, and on a tie the first listed.
    const std::string below = AddContent(file).value_or(GetBelow(file));
    const std::vector<std::string> scenes = ReadList(below, "scenes", "where the battles are");
    return "content:" + below + "/" + *std::ranges::min_element(scenes, {}, &std::string::size);
}

void ContentBundles::Close(const std::string& file)
{
    const std::string below = GetBelow(file);
    // Content lets go before erase deletes an unpacked folder from the disk.
    Content::RemoveFolder(below);
    opened.erase(below);
}

void ContentBundles::CloseAll()
{
    // A plain folder has no UnpackedFolder, so clearing the map leaves its files alone.
    for (const auto& [below, folder] : opened)
        Content::RemoveFolder(below);
    opened.clear();
}
