#pragma once

#include <string>

/// What a group of weapons is called on the screen: a key of the text table.
std::string GetWeaponTagTitle(const std::string& tag);
