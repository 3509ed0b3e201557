#pragma once

#include <string>

/// What a map needs so that nobody has to look for it when it is played.
struct Ways
{
    std::string graphs, coverPoints; // as map files hold them
};

class GeneratedLevel;

/// Builds the level of a map file and scans it. Of land among mountains only the valley and its roads are
/// kept.
Ways FindWays(const std::string& mapFile, const GeneratedLevel& level);
