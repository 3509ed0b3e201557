#pragma once

#include "engine/ui/drawing/Sprite.h"

/// The opacities of one layer of shapes, drawn with soft edges.
std::vector<unsigned char> Rasterize(const std::vector<Shape>& shapes, const Vector2& grid, int width,
                                     int height, bool accent);
