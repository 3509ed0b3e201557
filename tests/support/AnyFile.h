#pragma once

#include <string>

/// Reads a file that may come from anywhere, and uses what it brings as a player would. Whatever its bytes
/// are: the game takes it or refuses it, soon and without harm. The kinds are the folders of seeds in
/// tests/fuzz.
void UseAnyFile(const std::string& kind, const std::string& bytes);
