#pragma once

#include "engine/math/Color.h"
#include "engine/scene/Component.h"
#include "engine/scene/Ref.h"

#include <vector>

class MeshRenderer;

/// Draws a line around all that its object shows, in the pictures of cameras with an OutlineEffect.
class Outline : public Component
{
public:
    std::vector<Ref<MeshRenderer>> renderers; // that the painter has found
};

/// Lets a camera see outlines, through everything that stands before them.
class OutlineEffect : public Component
{
public:
    static void Describe(Class<OutlineEffect>& type);

    Color lineColor{1, 0.73f, 0, 1};
    float lineThickness = 2; // pixels
    float fillAmount = 0;    // how far the colour covers what is within the line
};
