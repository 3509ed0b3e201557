#pragma once

#include <set>
#include <string>

/// Components that templates may have although there is nothing for them to do.
inline std::set<std::string> passedOver;
