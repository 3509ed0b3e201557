/*
 * Sows plants on the ground around the eye and draws them as instances of three small forms. The
 * land is divided into square cells, which Find sows when they first come into view and then
 * keeps, while Draw goes through the plants one after another, has Find refill the shared list of
 * visible roots, uploads it and draws. Sowing is random but seeded by the cell's coordinates, so a
 * forgotten cell grows back the same on the same ground. Heights and colours are stored in the
 * roots, which is why Forget has to follow a change of the ground.
 */
#include "engine/render/painters/GrassPainter.h"

#include "engine/render/Daylight.h"
#include "engine/render/Effects.h"
#include "engine/render/Grain.h"
#include "engine/render/RenderQuality.h"
#include "engine/render/Terrain.h"
#include "engine/render/Water.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>

namespace
{
constexpr float cellSize = 16, plantsPerSquareMetre = 2; // metres
constexpr float visible = 0.87f; // of their reach: beyond that plants have shrunk to a pixel

/// A low double pyramid.
void AddGem(std::vector<Vector3>& corners, const Vector3& middle, const Vector3& size)
{
    // Four points around the middle; each neighbouring pair forms one triangle with the upper tip
    // and one with the lower, which makes 8 triangles or 24 corners.
    const Vector3 ring[] = {{size.x, 0, 0}, {0, 0, size.z}, {-size.x, 0, 0}, {0, 0, -size.z}};
    for (int i = 0; i < 4; ++i)
        for (const float side : {1.0f, -1.0f})
            corners.insert(corners.end(), {middle + ring[i], middle + ring[(i + 1) % 4],
                                           middle + Vector3{0, size.y * side, 0}});
}

std::vector<Vector3> MakeTuft()
{
    std::vector<Vector3> corners;
    for (int i = 0; i < 7; ++i)
    {
        // Seven blades of one triangle each. Turning by 2.4 radians, about the golden angle, while
        // the distance grows with the square root spreads them evenly over a disc, from 0.03 m to
        // about 0.27 m away. The remainder varies their heights between 0.11 and 0.245 m.
        const float turn = static_cast<float>(i) * 2.4f, x = std::cos(turn), z = std::sin(turn),
                    away = 0.1f * std::sqrt(static_cast<float>(i)) + 0.03f,
                    height = 0.11f + 0.045f * static_cast<float>(i * 5 % 4);
        // The foot lies 5 cm below the root's place, so that blades don't hover where the ground
        // slopes.
        constexpr float half = 0.034f, lean = 0.09f, root = -0.05f;
        for (const Vector3& corner : {Vector3{-z * half, root, x * half}, Vector3{z * half, root, -x * half},
                                      Vector3{x * lean, height, z * lean}})
            corners.push_back(corner + Vector3{x * away, 0, z * away});
    }
    return corners;
}
} // namespace

GrassPainter::GrassPainter() : programs("grass")
{
    std::vector<Vector3> petals, pebbles;
    for (int i = 0; i < 4; ++i)
        AddGem(petals,
               {static_cast<float>(i) * 0.19f - 0.28f, 0.26f + static_cast<float>(i % 2) * 0.07f,
                static_cast<float>(i * i) * 0.07f - 0.2f},
               {0.045f, 0.035f, 0.045f});
    AddGem(pebbles, {0, 0, 0}, {0.13f, 0.08f, 0.1f});
    AddGem(pebbles, {0.26f, 0, 0.12f}, {0.06f, 0.05f, 0.07f});
    AddGem(pebbles, {-0.1f, 0, 0.3f}, {0.05f, 0.03f, 0.04f});
    SetForm(Tuft, MakeTuft());
    SetForm(Flower, petals);
    SetForm(Pebble, pebbles);
}

void GrassPainter::SetForm(Plant plant, const std::vector<Vector3>& corners)
{
    Form& form = forms[plant];
    form.count = static_cast<int>(corners.size());
    glBindVertexArray(form.arrays);
    // The vertex array remembers for each attribute the buffer that was bound when its layout was
    // applied. So corners must be bound for place 0 and roots for places 3 and 4, and the latter
    // advance once per plant instead of once per corner.
    glBindBuffer(GL_ARRAY_BUFFER, form.corners);
    glBufferData(GL_ARRAY_BUFFER, corners.size() * sizeof(Vector3), corners.data(), GL_STATIC_DRAW);
    GlLayout{0, 3, GL_FLOAT, sizeof(Vector3), 0}.Apply();
    glBindBuffer(GL_ARRAY_BUFFER, form.roots);
    GlLayout{3, 4, GL_FLOAT, sizeof(Root), offsetof(Root, at), 1}.Apply();
    GlLayout{4, 4, GL_UNSIGNED_BYTE, sizeof(Root), offsetof(Root, color), 1}.Apply();
}

GrassPainter::Cell GrassPainter::Sow(const Terrain& terrain, int x, int z)
{
    Cell cell;
    // Depends on the cell alone: cell (0, 0) starts from 1000003 and cell (1, 0) from 1007922.
    std::minstd_rand random(static_cast<unsigned>(x * 7919 + z * 104729 + 1000003));
    std::uniform_real_distribution<float> within(0, cellSize);
    // These are attempts rather than plants, since SowOne may leave a spot bare. A density of 1
    // gives 2 * 16 * 16 = 512 of them.
    for (int i = 0; i < static_cast<int>(plantsPerSquareMetre * terrain.plantDensity * cellSize * cellSize);
         ++i)
    {
        const float u = static_cast<float>(x) * cellSize + within(random),
                    v = static_cast<float>(z) * cellSize + within(random);
        SowOne(terrain, {u, terrain.GetHeight(u, v), v}, random, cell);
    }
    return cell;
}

/// Grass grows in clumps, flowers in patches of one colour, pebbles lie where nothing grows.
void GrassPainter::SowOne(const Terrain& terrain, const Vector3& at, std::minstd_rand& random, Cell& cell)
{
    constexpr float rare = 0.16f;
    std::uniform_real_distribution<float> chance;
    // Keeps the beach bare up to half a metre above the sea.
    if (at.y < Water::GetSeaLevel() + 0.5f)
        return;
    const TerrainLayer* const ground = terrain.FindCover(at);
    if (ground && !ground->hasPlants)
    {
        // Every throw advances the generator that the whole cell shares, so adding, removing or
        // reordering one changes the plants sown after it.
        if (chance(random) < rare * terrain.GetDensity(TerrainDetail::Pebble, at) && ground->pebbles.a > 0)
            cell.roots[Pebble].push_back({at, chance(random), PackColor(ground->pebbles)});
        return;
    }
    // Where the noise is low, four of five attempts are dropped, which leaves gaps between the
    // clumps. The shifts by 40 here and 50 below keep the two patterns from coinciding.
    if (grain::Noise(at.x / 2.6f, at.z / 2.6f + 40) < 0.5f && chance(random) < 0.8f)
        return;
    const float patch = grain::Noise(at.x / 9 + 50, at.z / 9);
    // A spot within a flower patch that loses this throw goes on and may still get grass.
    if (patch > 0.66f && chance(random) < rare * terrain.GetDensity(TerrainDetail::Flower, at))
    {
        const Color white{0.96f, 0.95f, 0.89f, 1}, yellow{0.97f, 0.81f, 0.3f, 1},
            lilac{0.79f, 0.63f, 0.86f, 1};
        const Color& petals = patch > 0.8f ? white : patch > 0.72f ? yellow : lilac;
        cell.roots[Flower].push_back({at, chance(random), PackColor(petals)});
        return;
    }
    // At a density of 0 no throw is low enough, so nothing grows; from 1 on the throw is spared.
    if (const float density = terrain.GetDensity(TerrainDetail::Grass, at);
        density < 1 && chance(random) >= density)
        return;
    // Mostly the coarse grain with a little of the fine one. Up to 0.42 a blade has the colour of
    // the grass, from 0.58 on that of the meadow, and 0.5 lies midway.
    const float mixed = grain::At(at.x, at.z, 0.011f).x * 0.87f + grain::At(at.x, at.z, 0.093f).y * 0.13f;
    // Between about 1.02 and 1.16, so single tufts stand out from their neighbours.
    const float bright = std::sqrt(1.05f + 0.3f * chance(random));
    const Color &grass = ground ? ground->color : terrain.grass,
                &meadow = ground ? ground->GetPatches() : terrain.meadow;
    const Color blade = Lerp(grass, meadow, SmoothStep(0, 1, (mixed - 0.42f) / 0.16f));
    cell.roots[Tuft].push_back({at, chance(random), PackColor(blade * Color{bright, bright, bright, 1})});
}

void GrassPainter::Draw(const Terrain& terrain, const View& view, int lighting)
{
    // More detail than 1 doesn't carry plants beyond the terrain's own distance.
    const float reach = terrain.plantDistance * std::min(RenderQuality::GetDetail(), 1.0f);
    programs.Use(lighting).Set("reach", reach);
    for (const Plant plant : {Tuft, Flower, Pebble})
    {
        Find(plant, terrain, view, reach);
        if (seen.empty())
            continue;
        glBindVertexArray(forms[plant].arrays);
        glBindBuffer(GL_ARRAY_BUFFER, forms[plant].roots);
        // New storage each time spares waiting for the card to finish with the previous contents.
        // The vertex array stays valid, because the buffer keeps its name.
        glBufferData(GL_ARRAY_BUFFER, seen.size() * sizeof(Root), seen.data(), GL_STREAM_DRAW);
        glDrawArraysInstanced(GL_TRIANGLES, 0, forms[plant].count, static_cast<int>(seen.size()));
    }
}

void GrassPainter::Find(Plant plant, const Terrain& terrain, const View& view, float reach)
{
    // Rounds down also below zero, where a plain cast would put -1 m into cell 0 instead of cell
    // -1.
    const auto cellOf = [](float place) { return static_cast<int>(std::floor(place / cellSize)); };
    const Vector3 eye = view.eye.position;
    seen.clear();
    for (int z = cellOf(eye.z - reach); z <= cellOf(eye.z + reach); ++z)
        for (int x = cellOf(eye.x - reach); x <= cellOf(eye.x + reach); ++x)
        {
            Vector3 middle{(static_cast<float>(x) + 0.5f) * cellSize, 0,
                           (static_cast<float>(z) + 0.5f) * cellSize};
            middle.y = terrain.GetHeight(middle.x, middle.z);
            // Half the diagonal of a cell is about 11.3 m, so a radius of 16 m leaves some room
            // for slopes and for the plants themselves.
            if (!view.Sees(middle, cellSize) || Length(middle - eye) > reach + cellSize)
                continue;
            // A cell is sown with all three plants at once, so the searches for the other two find
            // it ready.
            auto cell = cells.find({x, z});
            if (cell == cells.end())
                cell = cells.emplace(std::pair{x, z}, Sow(terrain, x, z)).first;
            // Sunlight is taken once for the whole cell and anew in every search, so a moving sun
            // needs no new sowing. It replaces the top byte of the packed colour: 0.5 becomes 127,
            // or 0x7f000000.
            const auto sunny = static_cast<std::uint32_t>(Daylight::GetSunlight(middle) * 255) << 24;
            for (const Root& root : cell->second.roots[plant])
                if (Length(root.at - eye) < reach * visible)
                    seen.push_back({root.at, root.chance, (root.color & 0xffffff) | sunny});
        }
}
