#pragma once

#include "engine/math/Vector2.h"
#include "engine/scene/types/RecordType.h"
#include "engine/ui/drawing/Texture.h"

/// The bumps of a surface as a normal map, painted from a few words: content/reliefs/NAME.json. Terrain bends
/// its light by the same words.
class Relief : public Texture
{
public:
    struct Shape
    {
        static void Describe(Class<Shape>& type);

        Vector2 bump{1, 1}; // metres from one to the next, along x and z
        float depth = 0;    // 1: steep
    };
    static constexpr float step = 0.25f;     // of a bump, over which its slope is found
    static constexpr float steepness = 2.5f; // of a depth of 1

    static Relief& Load(const std::string& file);

    void Paint() override;

    Shape shape;
};
