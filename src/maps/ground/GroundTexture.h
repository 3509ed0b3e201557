#pragma once

#include "engine/render/Terrain.h"
#include "engine/ui/drawing/Texture.h"

/// What ground looks like, painted from a few words: content/textures/NAME.json. Terrain draws it from the
/// same words, without ever repeating.
class GroundTexture : public Texture
{
public:
    static GroundTexture& Load(const std::string& file);

    /// How terrain shows a texture. Pictures that are no ground become their average colour.
    static TerrainLayer GetLayer(const Ref<Texture>& texture);

    void Paint() override;

    TerrainLayer layer;
};
