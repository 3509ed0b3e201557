#pragma once

#include <exception>

/// For failures in what mods bring along: they don't stop the game.
void HandleModException(const std::exception& exception);
