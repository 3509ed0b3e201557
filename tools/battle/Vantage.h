#pragma once

#include "engine/math/Vector3.h"

struct Vantage
{
    Vector3 eye, look;
};

/// Where a battle is best watched from: close to a fight, with both sides in view and nothing in the way.
Vantage FindVantage();
