// Builds the game's levels from their plans in tools/levels, measures them and writes them as map files:
// levels [--check | --draw FOLDER] [outpost] [island] [coastline] [city] [highland]
// With --check nothing is written, and the program fails when a rule is broken. --draw makes pictures of the
// levels as they are.
#include "levels/Checks.h"
#include "levels/GeneratedLevel.h"
#include "levels/MapFile.h"
#include "levels/Views.h"
#include "levels/Ways.h"

#include "engine/scene/World.h"
#include "game/Game.h"
#include "maps/MapDescriptor.h"
#include "maps/UtilsIO.h"

#include <iostream>

namespace
{
void WriteLevel(const std::string& name, const GeneratedLevel& level)
{
    const std::string file = PROJECT_FOLDER "/content/levels/" + name + MapDescriptor::FILE_EXTENSION;
    MapDescriptorDataV1 map = MakeMap(level);
    MapDescriptor::Write(file, map);
    const Ways ways = FindWays(file, level);
    map.astarPath.data = UtilsIO::Base64Encode(ways.graphs);
    map.coverPoints.data = UtilsIO::Base64Encode(ways.coverPoints);
    MapDescriptor::Write(file, map);
}
} // namespace

int main(int count, char** arguments)
try
{
    std::vector<std::string> names(arguments + 1, arguments + count);
    const bool isCheck = std::erase(names, "--check") > 0;
    std::string pictures;
    if (names.size() > 1 && names[0] == "--draw")
    {
        pictures = names[1];
        names.erase(names.begin(), names.begin() + 2);
    }
    if (names.empty())
        names = {"outpost", "island", "coastline", "city", "highland"};
    bool isGood = true;
    for (const std::string& name : names)
    {
        Game::Start(PROJECT_FOLDER "/content");
        if (!pictures.empty())
        {
            DrawViews(name, pictures);
            continue;
        }
        const GeneratedLevel level(PROJECT_FOLDER "/tools/levels", name);
        if (isCheck)
            isGood &= CheckLevel(level);
        else
            WriteLevel(name, level);
        World::Clear();
    }
    return isGood ? 0 : 1;
}
catch (const std::exception& error)
{
    std::cerr << error.what() << "\n";
    return 1;
}
