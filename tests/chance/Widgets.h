#pragma once

#include "engine/math/Vector2.h"

#include <map>
#include <string>

class Gambler;

/// What a hasty player does to whatever can be pressed.
namespace Widgets
{
std::map<std::string, Vector2> FindAll(); // that can be pressed now, by their paths

void Press(Gambler& gambler, const std::string& end); // of its path; nothing happens if it isn't there
void PressAny(Gambler& gambler);
void ClickAt(Gambler& gambler, const Vector2& pixel);
} // namespace Widgets
