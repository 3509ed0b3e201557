#pragma once

#include "player/keys/KeyBinds.h"

#include <string>

/// Writes over the picture which key does what he needs now. Fingers need the name of a button instead;
/// without one they are told nothing. Gives what is written.
std::string ShowKeyHint(KeyBinds key, const std::string& deed, const std::string& touchButton = "");
