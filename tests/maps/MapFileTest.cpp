/*
 * Checks how map files are named, found, listed, read and written, and how bytes and enum values
 * are turned into text. A map leaves MapDescriptor::Print as a byte order mark and one line of
 * JSON, and comes back through ParseData, which is given the JSON without the mark. Two of the
 * tests write to the folder of GetDataPath and remove it when done, so they must not run side by
 * side.
 */
#include "support/SmallMap.h"
#include "support/TestLevel.h"

#include "engine/files/ContentError.h"
#include "engine/files/File.h"
#include "engine/platform/Log.h"
#include "maps/EnumEncoder.h"
#include "maps/MapDescriptor.h"
#include "maps/MapEntry.h"
#include "maps/UtilsIO.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <filesystem>

TEST(MapFile, ReadsWhatItWrote)
{
    const std::string text = MapDescriptor::Print(MakeSmallMap());
    EXPECT_TRUE(text.starts_with("\xEF\xBB\xBF{\"version\":3,\"name\":\"Small map\",\"isAutosave\":false,"
                                 "\"capturePoints\":[{\"transform\":{\"position\":{\"x\":-60.0,\"y\":"));
    EXPECT_EQ(text.find('\n'), std::string::npos);
    const std::string json = text.substr(byteOrderMark.size());
    EXPECT_EQ(MapDescriptor::Print(MapDescriptor::ParseData(json)), text);
}

// Unknown members are skipped, a version of 7 is accepted, null leaves a list empty and a missing
// number stays 0. A value of the wrong kind stops the reading, and the error gives the way to it,
// with list entries counted from 0.
TEST(MapFile, ForgivesStrangersAndRefusesMisfits)
{
    const MapDescriptorDataV1 data = MapDescriptor::ParseData(
        R"({"version": 7, "weather": {"rain": [1]}, "prefabs": null, "worldData": {"waterLevel": 4}})");
    EXPECT_EQ(data.version, 7);
    EXPECT_EQ(data.worldData.waterLevel, 4);
    EXPECT_EQ(data.worldData.serializedVersion, 0);
    EXPECT_TRUE(data.prefabs.empty());

    EXPECT_THROW(MapDescriptor::ParseHeader(" \n"), MapDescriptorException::NoHeader);
    EXPECT_THROW(MapDescriptor::ParseHeader("{\"version\":"), ContentError);
    try
    {
        MapDescriptor::ParseData(R"({"version": 3, "prefabs": [{"name": "Crate"}, {"name": 5}]})");
        FAIL();
    }
    catch (const MapDescriptorException::InvalidFormat& error)
    {
        EXPECT_EQ(GetFullMessage(error), "JSON does not represent a valid map descriptor of version 3. "
                                         "prefabs[1].name: expected a text, found 5");
    }
}

TEST(MapFile, IsReadAnewIfItChangedMeanwhile)
{
    TestLevel::StartGame();
    const std::string file = MapDescriptor::GetDataPath() + "/Bay.cwld";
    const auto readAhead = [&] { MapDescriptor::ReadAhead({.sceneName = file, .isCustomMap = true}); };
    const LogRecorder log;
    WriteFile(file, "{}");
    readAhead();
    EXPECT_NO_THROW(MapDescriptor::LoadFile(file));
    readAhead();
    WriteFile(file, "damaged");
    // Moves the time an hour ahead, as two writes in quick succession could carry the same one and
    // hide the change.
    std::filesystem::last_write_time(file,
                                     std::filesystem::file_time_type::clock::now() + std::chrono::hours(1));
    EXPECT_THROW(MapDescriptor::LoadFile(file), ContentError);
    // Reading ahead meets the damage but must not throw; the error is to come out of LoadFile.
    readAhead();
    EXPECT_THROW(MapDescriptor::LoadFile(file), ContentError);
    std::filesystem::remove_all(MapDescriptor::GetDataPath());
}

TEST(MapFile, PacksBytesAsText)
{
    for (const std::string& bytes : {std::string("a"), std::string(100000, 'x'), std::string("\0\xff", 2)})
        EXPECT_EQ(UtilsIO::Base64Decode(UtilsIO::Base64Encode(bytes)), bytes);
    for (const char* const broken : {"no Base64!", "bm8gZ3ppcA==", ""})
        EXPECT_THROW(UtilsIO::Base64Decode(broken), std::runtime_error) << broken;
}

TEST(MapFile, WritesKindsByName)
{
    using Encoder = EnumEncoder<Team>;
    EXPECT_EQ(Encoder::Encode(Team::Neutral), "Neutral");
    // A value without a name is written as its number and read back from it. Names are matched by
    // case, and a number has to be whole and fit.
    EXPECT_EQ(Encoder::Encode(static_cast<Team>(20)), "20");
    EXPECT_EQ(Encoder::Decode("Red"), Team::Red);
    EXPECT_EQ(Encoder::Decode("20"), static_cast<Team>(20));
    for (const char* const unknown : {"red", "", "2.5", "99999999999"})
        EXPECT_THROW(Encoder::Decode(unknown), std::invalid_argument) << unknown;
}

TEST(MapFile, StaysInItsFolder)
{
    struct Case
    {
        const char *name, *file;
    };
    // Blanks and dots are cut from both ends and slashes become dashes: ../../home/x loses its
    // first two dots and ends as -..-home-x. If nothing is left, there is no name to save under.
    for (const Case& row : {Case{"  My Map. ", "My Map"}, {"../../home/x", "-..-home-x"}, {"a/b", "a-b"}})
        EXPECT_EQ(MapDescriptor::GetFilePathToSave(row.name),
                  MapDescriptor::GetDataPath() + "/" + row.file + ".cwld");
    for (const char* const empty : {"", "...", " \t "})
        EXPECT_THROW(MapDescriptor::GetFilePathToSave(empty), std::invalid_argument) << empty;
}

TEST(MapFile, IsListedOnce)
{
    const auto names = [](const std::vector<std::string>& paths) {
        std::vector<std::string> names;
        for (const std::string& path : paths)
            names.push_back(std::filesystem::path(path).filename());
        // Sorted, since a folder is listed in no particular order.
        std::ranges::sort(names);
        return names;
    };
    using Names = std::vector<std::string>;
    std::filesystem::remove_all(MapDescriptor::GetDataPath());
    // A folder that doesn't exist counts as an empty one.
    EXPECT_TRUE(MapDescriptor::FindMapDescriptorsFast(true).empty());

    const std::string folder = MapDescriptor::GetDataPath() + "/";
    for (const char* const file : {"Bay.cwld", "Bay.json", "Bay.cwld.json", "Old.json", "Autosave #3.cwld"})
        WriteFile(folder + file, R"({"version": 3, "name": "Bay"})");
    WriteFile(folder + "Copy.cwld", R"({"version": 3, "isAutosave": true})");
    WriteFile(folder + "Empty.cwld", "");
    // Goes by file names: the three files for Bay count once, with .cwld preferred, and Autosave
    // #3 is left out. That Copy is an autosave and Empty can't be read shows in their content, so
    // they drop out later, in FindMapDescriptors.
    EXPECT_EQ(names(MapDescriptor::FindMapDescriptorsFast(false)),
              (Names{"Bay.cwld", "Copy.cwld", "Empty.cwld", "Old.json"}));
    EXPECT_EQ(MapDescriptor::GetFilePathToLoad("Bay"), folder + "Bay.cwld");
    EXPECT_EQ(MapDescriptor::GetFilePathToLoad("Old"), folder + "Old.json");
    // A map without a file still gets a path, ending in .cwld, and no exception.
    EXPECT_EQ(MapDescriptor::GetFilePathToLoad("None"), folder + "None.cwld");

    const LogRecorder log;
    EXPECT_EQ(MapDescriptor::FindMapDescriptors(false).size(), 2u); // Bay and Old
    EXPECT_EQ(log.Count(LogKind::Error), 1);                        // about the empty one
    std::filesystem::remove_all(MapDescriptor::GetDataPath());
}
