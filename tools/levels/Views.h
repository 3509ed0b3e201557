#pragma once

#include <string>

/// Draws a level or a map file from above, from its scenery camera and from the places in views.json, by day
/// and by night.
void DrawViews(const std::string& level, const std::string& folder);
