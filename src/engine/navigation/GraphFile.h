#pragma once

#include "engine/navigation/NavWorld.h"

#include <string_view>

/// Graphs with their tags, penalties and walkability. Links are not part of them: they attach anew.
std::string PrintGraphs(const std::vector<NavWorld::Graph>& graphs);

/// Throws ContentError unless the bytes are a complete file of this version.
std::vector<NavWorld::Graph> ParseGraphs(std::string_view bytes);
