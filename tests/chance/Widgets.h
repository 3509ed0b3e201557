#pragma once

#include "engine/math/Vector2.h"

#include <map>
#include <string>

class Gambler;

/// What a hasty player does to whatever can be pressed.
namespace Widgets
{
using List = std::multimap<std::string, Vector2>; // where they are, by their paths

List FindAll(); // that can be pressed now
void PressOneOf(Gambler& gambler, const List& widgets);
void PressAny(Gambler& gambler);
void Press(Gambler& gambler, const std::string& end); // of its path; nothing happens if it isn't there
void ClickAt(Gambler& gambler, const Vector2& pixel);
} // namespace Widgets
