#pragma once

#include "chance/Gambler.h"

#include <map>

/// What hasty hands do wherever there is something to click.
namespace Clicking
{
using Widgets = std::map<std::string, Vector2>; // by their paths: the middle of each

Widgets FindWidgets(); // those that can be pressed now
std::string PrintChange(const Widgets& before, const Widgets& after);

void Press(Gambler& gambler, const Widgets::value_type& widget); // with the mouse or a finger

extern const std::vector<Gambler::Whim> whims;

extern const std::vector<Vector2> sizes; // of windows that players have
} // namespace Clicking
