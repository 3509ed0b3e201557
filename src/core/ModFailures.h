#pragma once

#include "engine/platform/Log.h"
#include "engine/scene/Event.h"

#include <exception>

/// What goes to the log, and to whoever tries a mod out on the screen as well.
void TellModder(LogKind kind, const std::string& text);
inline Event<std::pair<LogKind, std::string>> onModderTold;

/// For failures in what mods bring along: they don't stop the game.
void HandleModException(const std::exception& exception);
