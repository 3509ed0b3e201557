#pragma once

#include "engine/math/Color.h"
#include "engine/scene/Component.h"

#include <string>

struct Effects;

/// Writes in the scene, in the typeface of the canvases. The object's place is the middle of the text.
class TextMesh : public Component
{
public:
    static void Describe(Class<TextMesh>& type);

    void Collect(Effects& effects) const;

    std::string text;   // <color=red>, <b> and <i> are allowed
    float size = 0.3f;  // metres from line to line
    float align = 0.5f; // 0: left, 1: right
    bool bold = false;
    bool facesEye = true;
    Color color;
};
