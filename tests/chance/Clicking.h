#pragma once

#include "chance/Gambler.h"

/// What hasty hands do wherever there is something to click.
namespace Clicking
{
using Widgets = std::map<std::string, Vector2>; // by their paths: the middle of each

using Parts = std::initializer_list<const char*>; // of paths

Widgets FindWidgets(Parts except = {}); // those that can be pressed now

void Press(Gambler& gambler, const Widgets::value_type& widget); // with the mouse or a finger
bool Press(Gambler& gambler, const std::string& end);            // of its path, if it is there
void PressAny(Gambler& gambler, Parts except);
void Type(Gambler& gambler);

/// Presses the first of these buttons that is there, or else Escape, until he has arrived.
bool FindWay(Gambler& gambler, Parts buttons, bool (*hasArrived)());

extern const std::vector<Gambler::Whim> whims;

void ChooseScreen(Gambler& gambler); // of any size, in any language
} // namespace Clicking
