#pragma once

#include "chance/Gambler.h"

/// What a map maker does who tries out everything, with mouse and keys.
namespace MapMaker
{
extern const std::vector<Gambler::Whim> whims; // all of it can be taken back
} // namespace MapMaker
