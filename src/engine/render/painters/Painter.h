#pragma once

#include "engine/render/painters/EffectPainter.h"
#include "engine/render/painters/ImagePainter.h"
#include "engine/render/painters/OutlinePainter.h"
#include "engine/render/painters/ShadowMap.h"
#include "engine/render/painters/SurfacePainter.h"
#include "engine/render/painters/TerrainPainter.h"
#include "engine/render/painters/WaterPainter.h"

#include <set>
#include <utility>

class Camera;

/// Draws what cameras see. Needs a current OpenGL context; there is one painter or, without a window, none.
class Painter
{
public:
    Painter();
    ~Painter();
    static Painter* Find() { return only; }

    void DrawAll();                  // every active camera, in its order
    void DrawFluently();             // the same; where there is no graphics card, as finely as time allows
    void Draw(const Camera& camera); // also one that is switched off
    const Camera* GetCamera() const { return current; }
    int GetDrawn() const { return solids.drawn; }
    int GetTriangles() const { return solids.triangles + terrains.triangles; }

private:
    void DrawPicture(const Camera& camera);
    void DrawScene(const Camera& camera, const View& view, const Lighting& lighting);
    void Rehearse(const View& view, Lighting lighting);
    void DrawShadows(const View& view, const ShadowView& shadow);
    static void Clear(const Camera& camera);
    void HideBehindWeapon(const Camera& camera);
    void DrawGround(const View& view, const Lighting& lighting);
    static void Collect(Effects& effects);
    void DrawSky();
    void DrawClear(Effects& effects, const Lighting& lighting, bool isPictureClear);

    static inline Painter* only = nullptr;
    const Camera* current = nullptr;
    SolidPainter solids;
    SurfacePainter surfaces;
    TerrainPainter terrains;
    WaterPainter waters;
    EffectPainter effectPainter;
    OutlinePainter outlines;
    ImagePainter images;
    const int skyColumns;
    GlProgram sky, starrySky, sun;
    ShadowMap shadowMap;
    GlHandle frameValues{GlHandle::Buffer}, weaponValues{GlHandle::Buffer}, noArrays{GlHandle::Arrays};
    Batches seen, casters;
    std::set<std::pair<bool, std::uint64_t>> rehearsed; // by the terrain's id
};
