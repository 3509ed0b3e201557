#pragma once

#include "engine/render/painters/Gl.h"
#include "engine/render/painters/GrassPainter.h"
#include "engine/render/painters/LandTree.h"
#include "engine/render/painters/View.h"
#include "engine/scene/Ref.h"

#include <map>
#include <string>
#include <vector>

class Terrain;

/// Draws terrain in patches of fitting detail, and the plants on it.
class TerrainPainter
{
public:
    TerrainPainter();
    void Update(Terrain& terrain); // sends what has changed, and binds its textures
    void Draw(const Terrain& terrain, const View& view, const Lighting& lighting);
    static Vector4 GetLand(const Terrain& terrain); // as shaders want it

    int triangles = 0; // since somebody set them to 0

private:
    struct Pattern // the triangles of a patch
    {
        GlHandle indices{GlHandle::Buffer};
        int count = 0;
    };
    struct Copy // on the graphics card
    {
        Ref<Terrain> terrain;
        GlHandle arrays{GlHandle::Arrays}, corners{GlHandle::Buffer}, splat{GlHandle::Texture},
            moreSplats{GlHandle::Texture}, heights{GlHandle::Texture};
        int side = 0;
        std::size_t weights = 0;
        std::map<std::pair<int, LandTree::Steps>, Pattern> patterns; // by level
        LandTree tree;
    };

    LitProgram& FindProgram(const Terrain& terrain, bool isFar);
    static void Create(Copy& copy, const Terrain& terrain);
    static void UploadCorners(Copy& copy, const Terrain& terrain, int from, int to);
    static void UploadWeights(const Terrain& terrain, int from, int to);
    static int BindPattern(Copy& copy, const LandTree::Patch& patch); // says how many corners it has

    std::map<std::uint64_t, Copy> copies; // by the terrain's id
    GlHandle grain{GlHandle::Texture};
    std::map<std::string, LitProgram> lands; // by their colours: as constants those cost pixels nothing
    GrassPainter grass;
};
