#pragma once

#include <string>

/// Opens a map as players do and finds all ways through it, as map files keep them.
std::string FindGraphs(const std::string& mapFile);
