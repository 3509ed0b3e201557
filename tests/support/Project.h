#pragma once

#include <string>

/// Where a file of this checkout lies: InProject("content").
std::string InProject(const std::string& path);
