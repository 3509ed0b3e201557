#pragma once

#include "engine/scene/Behaviour.h"

/// Paints ground by its height and slope.
class PileTexturer : public Behaviour
{
};
