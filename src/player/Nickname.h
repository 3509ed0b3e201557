#pragma once

#include <string>

/// What the player calls himself. The first name is made up, and follows the language.
std::string GetNickname();
