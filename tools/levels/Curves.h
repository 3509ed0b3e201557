#pragma once

#include "engine/math/Vector2.h"

#include <vector>

using Curve = std::vector<Vector2>;

/// A smooth curve through the given points, one sample every two metres.
Curve MakeCurve(const Curve& points);
float GetDistance(const Vector2& place, const Curve& line, bool isClosed = false);
bool IsInside(const Vector2& place, const Curve& shape);
/// Metres outside a turned rectangle, 0 within.
float GetOutside(const Vector2& place, const Vector2& at, const Vector2& size, float turn);

/// The same everywhere and always: a number from 0 to 1 that changes from one whole place to the next.
float GetGrain(float x, float y);
