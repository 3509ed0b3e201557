/*
 * Finds, reads and writes map files. Loading turns text into JSON, then into checked data, and
 * finally into a pair of constructors that share this data, one for the editor and one for the
 * game. ReadAhead can start the reading in another thread; it leaves the result in a single shared
 * slot, which the next LoadFile empties. Saving goes the other way, from the scene through a
 * descriptor to text. The editor must have set makeEditorConstructor before anything is loaded.
 */
#include "maps/MapDescriptor.h"

#include "engine/content/Content.h"
#include "engine/content/Record.h"
#include "engine/files/ContentError.h"
#include "engine/files/File.h"
#include "engine/files/Folders.h"
#include "engine/files/Json.h"
#include "engine/platform/Log.h"
#include "maps/MapEntry.h"
#include "maps/construction/GameSceneConstructorV1.h"

#include <algorithm>
#include <filesystem>
#include <future>
#include <set>

namespace fs = std::filesystem;

namespace
{
constexpr const char* legacyExtension = ".json";

// Cuts the given letters from both ends only: " a b." without spaces and dots becomes "a b". Text
// made of nothing else becomes empty.
std::string Trim(const std::string& text, const char* letters)
{
    const std::size_t first = text.find_first_not_of(letters);
    return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(letters) + 1 - first);
}
} // namespace

std::string MapDescriptor::GetDataPath()
{
    return Folders::GetPersistent() + "/MapDescriptors";
}

// Turns a map name into a single file name inside the data folder. Trimming comes before the
// replacement, so " ../a/b. " first becomes "/a/b" and then "-a-b". A name such as ".." has
// nothing left and throws.
std::string MapDescriptor::GetFilePathToSave(const std::string& mapName)
{
    std::string name = Trim(mapName, " \t.");
    std::ranges::replace_if(
        name, [](char letter) { return letter == 0 || letter == '/'; }, '-');
    if (name.empty())
        throw std::invalid_argument("Map name is empty (or contains only spaces.)");
    return GetDataPath() + "/" + name + FILE_EXTENSION;
}

// The older ending is used only if that file exists and the current one doesn't. If neither
// exists, the current path is returned, so the result may name no file.
std::string MapDescriptor::GetFilePathToLoad(const std::string& mapName)
{
    const fs::path path = GetFilePathToSave(mapName);
    fs::path legacy = path;
    legacy.replace_extension(legacyExtension);
    return !fs::exists(path) && fs::exists(legacy) ? legacy : path;
}

// For a custom map the player's own file comes first, then a level of that name. If neither
// exists, the own path is returned all the same.
std::string MapDescriptor::FindFile(const MapEntry& entry)
{
    const std::string level = Content::FindFile("levels/" + entry.sceneName + FILE_EXTENSION);
    if (!entry.isCustomMap)
        return level;
    const fs::path path = entry.sceneName;
    // Only the two known endings are cut off. "Hill 1.5" keeps its ".5", which a plain stem would
    // lose.
    const bool hasEnding = path.extension() == FILE_EXTENSION || path.extension() == legacyExtension;
    const std::string own =
        path.is_absolute() ? entry.sceneName : GetFilePathToLoad(hasEnding ? path.stem() : path.filename());
    return fs::exists(own) || level.empty() ? own : level;
}

// Looks at names only and opens no file. The current ending goes first, so with "Hill.cwld" and
// "Hill.json" only the former is listed. The results are sorted by name within each ending, not
// overall.
std::vector<std::string> MapDescriptor::FindMapDescriptorsFast(bool includeAutosaves)
{
    std::vector<std::string> found;
    if (!fs::exists(GetDataPath()))
        return found;
    const std::set<fs::path> files(fs::directory_iterator(GetDataPath()), {}); // by name
    std::set<std::string> seen;
    for (const char* const extension : {FILE_EXTENSION, legacyExtension})
        for (const fs::path& file : files)
            if (const std::string name = file.stem();
                file.extension() == extension && !name.ends_with(FILE_EXTENSION) && // what suits a map
                seen.insert(name).second && (includeAutosaves || !name.starts_with(AUTOSAVE_PREFIX)))
                found.push_back(file);
    return found;
}

// Autosaves are filtered twice: by file name before reading, and by the flag in the header, which
// also catches renamed ones. A file that can't be read is logged and left out, so it doesn't spoil
// the list.
std::vector<MapDescriptorInfo> MapDescriptor::FindMapDescriptors(bool includeAutosaves)
{
    std::vector<MapDescriptorInfo> found;
    for (const std::string& path : FindMapDescriptorsFast(includeAutosaves))
        try
        {
            const MapDescriptorDataHeader header = ParseHeader(ReadText(path));
            if (includeAutosaves || !header.isAutosave)
                found.push_back({header, path, fs::path(path).stem()});
        }
        catch (const std::exception& error)
        {
            Log(LogKind::Error, "Unable to parse '" + path + "' while enumerating descriptor files. " +
                                    GetFullMessage(error));
        }
    return found;
}

void MapDescriptor::SaveScene(const std::string& filePath, const MapDescriptorSettings& settings)
{
    Write(filePath, DescriptorConstructorV1::ConstructFromScene(settings));
}

namespace
{
/// A file as it was at a certain time, on its way into memory.
struct ExpectedMap
{
    std::string filePath;
    fs::file_time_type written;
    std::future<MapDescriptorDataV1> data;

    // Compares the time of writing as well, so a file saved since then is read anew. A moved-out
    // or empty slot has no valid future and matches nothing.
    bool IsOf(const std::string& path) const
    {
        std::error_code missing;
        return data.valid() && filePath == path && written == fs::last_write_time(path, missing);
    }
};

/// Another thread may only read the type of its data, which is therefore made here, and before it: whoever
/// quits while a map is read waits for that thread first.
ExpectedMap& GetExpected()
{
    TypeFor(TypeTag<MapDescriptorDataV1>());
    static ExpectedMap expected;
    return expected;
}

// Both constructors hold the same constant data, so neither may change it for the other.
MapDescriptor::ParseResult Construct(MapDescriptorDataV1 read)
{
    const auto data = std::make_shared<const MapDescriptorDataV1>(std::move(read));
    return {MapDescriptor::makeEditorConstructor(data), std::make_shared<GameSceneConstructorV1>(data)};
}
} // namespace

// Does nothing for scenes, for files with the older ending or for a file that is already expected.
// Replacing another expected map waits until its thread has finished.
void MapDescriptor::ReadAhead(const MapEntry& entry)
{
    const std::string filePath = entry.isCustomMap ? entry.sceneName : FindFile(entry);
    if (!filePath.ends_with(FILE_EXTENSION) || GetExpected().IsOf(filePath))
        return;
    std::error_code missing;
    // The time is taken before the thread starts reading. If the file changes meanwhile, the times
    // differ and LoadFile drops the result.
    if (const auto written = fs::last_write_time(filePath, missing); !missing)
        GetExpected() = {filePath, written, std::async(std::launch::async, [filePath] {
                             return ParseData(ReadText(filePath));
                         })};
}

MapDescriptor::ParseResult MapDescriptor::LoadFile(const std::string& filePath)
try
{
    Log("Loading map descriptor: " + filePath);
    // Taking the map out of the slot means it is used once at most. If it doesn't fit, the file is
    // read here, and leaving the function still waits for the other thread. An error from that
    // thread is thrown again by get() and logged below.
    ExpectedMap expected = std::exchange(GetExpected(), {});
    return Construct(expected.IsOf(filePath) ? expected.data.get() : ParseData(ReadText(filePath)));
}
catch (const std::exception& error)
{
    Log(LogKind::Error, "Unable to read map descriptor file: " + filePath +
                            ". An exception occured: " + GetFullMessage(error));
    throw;
}

MapDescriptor::ParseResult MapDescriptor::ParseDescriptor(const std::string& json)
{
    return Construct(ParseData(json));
}

namespace
{
// Blank text gets its own exception instead of a general JSON error.
Json Parse(const std::string& json)
{
    if (json.find_first_not_of(" \t\r\n") == std::string::npos)
        throw MapDescriptorException::NoHeader();
    return ParseJson(json);
}

MapDescriptorDataHeader ReadHeader(const Json& json)
{
    MapDescriptorDataHeader header;
    TypeFor(TypeTag<MapDescriptorDataHeader>())
        .Read(&header, {.json = json, .tolerance = Tolerance::Misfits});
    return header;
}

/// A few megabytes could otherwise ask for more things than any memory holds.
void LimitObjects(const MapDescriptorDataV1& data)
{
    // The limit itself is still allowed: 250 capture points pass and 251 throw. Vehicle and turret
    // spawners count together, so 1500 and 600 are too many.
    const auto limit = [](std::size_t count, std::size_t most, const char* what) {
        if (count > most)
            throw ContentError("there are more than " + std::to_string(most) + " " + what);
    };
    limit(data.prefabs.size(), 100000, "objects");
    limit(data.avoidanceBoxes.size(), 10000, "avoidance boxes");
    limit(data.vehicleSpawners.size() + data.turretSpawners.size(), 2000, "spawners");
    limit(data.capturePoints.size(), 250, "capture points");
    limit(data.neighbours.size(), 10000, "links");
    for (const CapturePointDataV1& point : data.capturePoints)
        limit(point.spawnPoints.size(), 1000, "spawn points at one place");
    limit(data.materials.size(), 10000, "materials");
}
} // namespace

MapDescriptorDataHeader MapDescriptor::ParseHeader(const std::string& json)
{
    return ReadHeader(Parse(json));
}

// Bad JSON fails before the try block and keeps its own error. If the content doesn't fit or
// exceeds a limit, the header is read again from the same JSON, so that InvalidFormat can carry
// the file's version, with the cause nested inside.
MapDescriptorDataV1 MapDescriptor::ParseData(const std::string& json)
{
    const Json parsed = Parse(json);
    try
    {
        MapDescriptorDataV1 data;
        TypeFor(TypeTag<MapDescriptorDataV1>())
            .Read(&data, {.json = parsed, .tolerance = Tolerance::Strangers});
        LimitObjects(data);
        return data;
    }
    catch (const ContentError&)
    {
        std::throw_with_nested(MapDescriptorException::InvalidFormat(ReadHeader(parsed).version));
    }
}

std::string MapDescriptor::Print(const MapDescriptorDataV1& data)
{
    return std::string(byteOrderMark) + PrintRecord(data);
}

void MapDescriptor::Write(const std::string& filePath, const MapDescriptorDataV1& data)
{
    // The text is complete before the file is touched, so an error while printing leaves an
    // existing map as it was.
    const std::string text = Print(data);
    if (const std::string folder = fs::path(filePath).parent_path(); !folder.empty() && !fs::exists(folder))
        Log("Creating directory: " + folder);
    Log("Saving map descriptor: " + filePath);
    WriteFile(filePath, text);
}
