/*
 * Draws water from one fixed buffer that holds a grid of tiles for the sea and a unit square for
 * ponds. Draw picks the part, places it and chooses a program with or without lamps.
 */
#include "engine/render/painters/WaterPainter.h"

#include "engine/render/Water.h"
#include "engine/render/painters/TerrainPainter.h"
#include "engine/scene/Transform.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <vector>

namespace
{
constexpr int seaTiles = 8, seaCorners = seaTiles * seaTiles * 6;
constexpr float seaTile = 900; // metres
// Has the form that GetLand returns: a terrain at the origin, a millimetre wide, with two corners
// per side.
constexpr Vector4 noLand{0, 0, 1e-3f, 2};
} // namespace

/// The sea's tiles come first, and then the single one of a pond.
WaterPainter::WaterPainter() : programs("water")
{
    std::vector<Vector3> all;
    const auto add = [&](float x, float z, float width) {
        for (const auto& [u, v] : {std::pair{0, 0}, {0, 1}, {1, 0}, {1, 0}, {0, 1}, {1, 1}})
            all.push_back({x + static_cast<float>(u) * width, 0, z + static_cast<float>(v) * width});
    };
    for (int z = 0; z < seaTiles; ++z)
        for (int x = 0; x < seaTiles; ++x)
            add(static_cast<float>(x - seaTiles / 2) * seaTile,
                static_cast<float>(z - seaTiles / 2) * seaTile, seaTile);
    add(-0.5f, -0.5f, 1);
    glBindVertexArray(arrays);
    glBindBuffer(GL_ARRAY_BUFFER, corners);
    glBufferData(GL_ARRAY_BUFFER, all.size() * sizeof(Vector3), all.data(), GL_STATIC_DRAW);
    GlLayout{0, 3, GL_FLOAT, sizeof(Vector3), 0}.Apply();
}

void WaterPainter::Draw(const Water& water, const Terrain* terrain, const Lighting& lighting)
{
    const Transform& place = water.GetTransform();
    // A pond takes its whole pose from its transform, the sea only its height.
    const Matrix surface = water.isPond ? static_cast<const Matrix&>(place.GetWorld())
                                        : Matrix{.position = {0, place.GetPosition().y, 0}};
    const bool isLit = std::ranges::any_of(lighting.lamps, [&](const Vector4& lamp) {
        // Only the height counts: a lamp with a reach of 20 metres matters within 15 metres above
        // or below.
        return std::fabs(lamp.y - place.GetPosition().y) < lamp.w * 0.75f; // else it hardly shines there
    });
    const GlProgram& program = programs.Use(isLit ? Lighting::Lamps : Lighting::Plain);
    program.Set("surface", surface);
    program.Set("isSea", water.isPond ? 0.0f : 1.0f);
    program.Set("shallow", water.shallow);
    program.Set("deep", water.deep);
    program.Set("land", terrain ? TerrainPainter::GetLand(*terrain) : noLand);
    glBindVertexArray(arrays);
    // The pond's six corners follow the sea's 8 * 8 * 6 = 384.
    glDrawArrays(GL_TRIANGLES, water.isPond ? seaCorners : 0, water.isPond ? 6 : seaCorners);
}
