#pragma once

#include <string>

/// The number of a layer, by its name in content/layers.json.
int GetLayer(const std::string& name);
