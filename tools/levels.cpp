/*
 * Turns the named levels into map files, check reports or pictures. The command line fills a
 * Wishes, and Build takes its names one after another, starting the game anew for each. Pictures
 * come first: with a folder for them nothing is generated, whatever --check says. Otherwise
 * Generate makes a GeneratedLevel from the plan, which goes either to CheckLevel or to WriteLevel.
 */
#include "support/Project.h"

#include "levels/Checks.h"
#include "levels/GeneratedLevel.h"
#include "levels/MapFile.h"
#include "levels/Views.h"
#include "levels/Ways.h"

#include "engine/files/ContentError.h"
#include "engine/platform/CommandLine.h"
#include "engine/scene/World.h"
#include "game/Game.h"
#include "maps/MapDescriptor.h"
#include "maps/UtilsIO.h"

#include <filesystem>
#include <stdexcept>

namespace fs = std::filesystem;

namespace
{
const std::string plans = InProject("tools/levels");

/// The game's own levels go by their names; any other plan is a file, and its map goes beside it.
bool IsFile(const std::string& name)
{
    return name.ends_with(".json");
}

// The handler spans the whole function, so a ContentError thrown while the level is built leaves
// with the plan's file name added.
GeneratedLevel Generate(const std::string& name)
try
{
    // An absolute path replaces the folder it is joined to, so a plan given as a file is read from
    // its own place, while kinds.json still comes from plans. The extension goes because
    // GeneratedLevel appends ".json" itself.
    return {plans, IsFile(name) ? fs::absolute(name).replace_extension().string() : name};
}
catch (ContentError& error)
{
    throw error.InFile(IsFile(name) ? name : name + ".json");
}

std::string GetMap(const std::string& name)
{
    const fs::path place = IsFile(name) ? fs::absolute(name) : fs::path(InProject("content/levels/") + name);
    return fs::path(place).replace_extension(MapDescriptor::FILE_EXTENSION);
}

void WriteLevel(const std::string& name, const GeneratedLevel& level)
{
    const std::string file = GetMap(name);
    MapDescriptorDataV1 map = MakeMap(level);
    MapDescriptor::Write(file, map);
    // FindWays gets the path of the map, so the map is written once before its ways are known and
    // again with them filled in.
    const Ways ways = FindWays(file, level);
    map.astarPath.data = UtilsIO::Base64Encode(ways.graphs);
    map.coverPoints.data = UtilsIO::Base64Encode(ways.coverPoints);
    MapDescriptor::Write(file, map);
}

struct Wishes
{
    std::vector<std::string> names;
    std::string pictures;
    bool onlyCheck = false;
};

void Build(const Wishes& wishes)
{
    int bad = 0;
    for (const std::string& name : wishes.names)
    {
        Game::Start(InProject("content"));
        if (!wishes.pictures.empty())
        {
            DrawViews(IsFile(name) ? GetMap(name) : name, wishes.pictures);
            continue;
        }
        const GeneratedLevel level = Generate(name);
        if (!wishes.onlyCheck)
            WriteLevel(name, level);
        else if (!CheckLevel(level))
            ++bad;
        World::Clear();
    }
    // Thrown after the loop, so that one bad level doesn't keep the others from being measured.
    if (bad)
        throw std::runtime_error(std::to_string(bad) + " of the levels break a rule");
}
} // namespace

int main(int count, char** arguments)
{
    Wishes wishes;
    CommandLine line(
        "Builds levels from their plans in tools/levels, measures them and writes them as map files.");
    line.Add("--check", wishes.onlyCheck, "writes nothing, and fails when a level breaks a rule");
    line.Add("--draw", wishes.pictures, "a folder", "writes only pictures of the levels as they are");
    line.AddWords("LEVEL", wishes.names,
                  "a plan's name or file; all of the game's own unless some are named");
    return line.Run(count, arguments, [&] {
        if (wishes.names.empty())
            wishes.names = {"outpost", "island", "coastline", "city", "highland"};
        Build(wishes);
    });
}
