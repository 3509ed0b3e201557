#pragma once

#include "engine/math/Color.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"

class Texture;
struct Effects;

/// A picture that always faces the eye.
class Billboard : public Component
{
public:
    static void Describe(Class<Billboard>& type);

    void Collect(Effects& effects) const;

    Ref<Texture> picture;
    Vector2 size{1, 1}; // metres
    Color color;
    bool staysUpright = false; // as trees do
};
