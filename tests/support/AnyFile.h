#pragma once

#include <string>

// Whatever the bytes are: these come back, soon, and without harm. Files that are no good may be refused.

void ReadAnyMap(const std::string& bytes);
void ReadAnyGrid(const std::string& bytes); // packed
void BuildAnyLevel(const std::string& bytes);
void ReadAnyCover(const std::string& bytes);
void WalkAnyGraphs(const std::string& bytes);
