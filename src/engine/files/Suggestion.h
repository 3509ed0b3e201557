#pragma once

#include <string>
#include <vector>

/// ", did you mean health?" for whoever wrote "helth" or only began the name, or nothing.
std::string SuggestName(const std::string& wanted, const std::vector<std::string>& names);
