#pragma once

#include "Sounds.h"

#include <vector>

/// What is heard during battles: each level has a tune for the day, one for the night, and drums and bass
/// that join either of them while there is a fight. All three run through the same chords in the same time.
std::vector<Recipe> Tunes();
