/*
 * Draws terrain from copies kept in graphics memory, one for each terrain id. Update has to come
 * before Draw: it makes the copy, sends the rows marked as changed, clears those marks and leaves
 * the textures bound. Draw asks the copy's tree for patches, groups them by light, sorts them by
 * distance and draws them with index patterns that patches of the same level and steps share.
 * Colours and relief become constants in the shader, so terrains that look alike share a program.
 */
#include "engine/render/painters/TerrainPainter.h"

#include "engine/render/Grain.h"
#include "engine/render/Relief.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Screen.h"

#include <epoxy/gl.h>
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

namespace
{
constexpr float fineReach = 200; // metres, beyond which nobody sees the finest noise and bumps

// The unit stays active afterwards, and the texture calls that follow rely on it.
void Bind(int unit, unsigned kind, unsigned texture)
{
    glActiveTexture(GL_TEXTURE0 + unit);
    glBindTexture(kind, texture);
}

/// Software takes longer to choose among a texture's smaller copies than to read it.
void FilterBound(unsigned kind)
{
    // Has to agree with ShrinkBound: a filter that wants smaller copies makes a texture without
    // them incomplete, and OpenGL's default is such a filter.
    glTexParameteri(kind, GL_TEXTURE_MIN_FILTER, Screen::hasCard ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
}
void ShrinkBound(unsigned kind)
{
    // OpenGL doesn't renew the smaller copies by itself, so this has to follow each upload.
    if (Screen::hasCard)
        glGenerateMipmap(kind);
}

std::string PrintLinear(const Color& c)
{
    // Squaring approximates gamma decoding: a channel of 0.5 becomes 0.25.
    return fmt::format("vec3({}, {}, {})", c.r * c.r, c.g * c.g, c.b * c.b);
}
constexpr const char* smooth = "vec3(0)";

/// How often the noise repeats per metre, and how steep its bumps are.
std::string PrintRelief(const Ref<Texture>& texture)
{
    const auto* const relief = dynamic_cast<const Relief*>(texture.Find());
    if (!relief || relief->shape.depth == 0)
        return smooth;
    const float pixels = 1 / Relief::step; // of a bump
    // With 4 pixels to a bump, noise 256 pixels wide and bumps of 0.5 metres, this gives 4 / 128 =
    // 0.03125: the noise repeats every 32 metres.
    const auto repeat = [&](float bump) { return pixels / (grain::side * bump); };
    return fmt::format("vec3({}, {}, {})", repeat(relief->shape.bump.x), repeat(relief->shape.bump.y),
                       relief->shape.depth * Relief::steepness);
}
} // namespace

TerrainPainter::TerrainPainter()
{
    // The edges aren't clamped here, as the noise has to tile and OpenGL repeats textures by
    // default.
    Bind(GlProgram::Grain, GL_TEXTURE_2D, grain);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, grain::side, grain::side, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 grain::GetPixels());
    ShrinkBound(GL_TEXTURE_2D);
    FilterBound(GL_TEXTURE_2D);
}

Vector4 TerrainPainter::GetLand(const Terrain& terrain)
{
    const Vector3 middle = terrain.GetTransform().GetPosition();
    return {middle.x, middle.z, terrain.size, static_cast<float>(terrain.GetSide())};
}

void TerrainPainter::Update(Terrain& terrain)
{
    std::erase_if(copies, [](const auto& entry) { return !entry.second.terrain; });
    // A new entry starts with side 0 and no weights, so the comparison below sends it to Create.
    Copy& copy = copies[terrain.GetId()];
    copy.terrain = terrain;
    // Create only reserves room. A terrain that changes its size must therefore mark all its rows
    // as changed too, or the copy's contents stay undefined.
    if (copy.side != terrain.side || copy.weights != terrain.weights.size())
        Create(copy, terrain);
    Bind(GlProgram::Grain, GL_TEXTURE_2D, grain);
    // Bound after the noise, because UploadCorners writes to the texture of the active unit.
    Bind(GlProgram::Heights, GL_TEXTURE_2D, copy.heights);
    // Has to be asked before the exchanges below, which empty both ranges.
    if (terrain.changedCorners.to || terrain.changedWeights.to)
        grass.Forget();
    // The range excludes its end: from 3 to 5 sends rows 3 and 4, and an end of 0 means that
    // nothing has changed.
    if (const Terrain::Rows rows = std::exchange(terrain.changedCorners, {}); rows.to)
        UploadCorners(copy, terrain, rows.from, rows.to);
    // The array goes first so that the first picture's unit is the active one when UploadWeights
    // begins.
    Bind(GlProgram::MoreSplats, GL_TEXTURE_2D_ARRAY, copy.moreSplats);
    Bind(GlProgram::Splat, GL_TEXTURE_2D, copy.splat);
    if (const Terrain::Rows rows = std::exchange(terrain.changedWeights, {}); rows.to)
        UploadWeights(terrain, rows.from, rows.to);
}

void TerrainPainter::Create(Copy& copy, const Terrain& terrain)
{
    copy.side = terrain.side;
    copy.weights = terrain.weights.size();
    glBindVertexArray(copy.arrays);
    glBindBuffer(GL_ARRAY_BUFFER, copy.corners);
    glBufferData(GL_ARRAY_BUFFER, terrain.corners.size() * sizeof(Terrain::Corner), nullptr, GL_STATIC_DRAW);
    GlLayout{0, 1, GL_FLOAT, sizeof(Terrain::Corner), 0}.Apply();
    // The shader gets one float from the start of a corner and the four signed bytes right after
    // it, so these must stay in front and in this order.
    GlLayout{1, 4, GL_BYTE, sizeof(Terrain::Corner), sizeof(float)}.Apply();
    // Their indices were computed with the old side as the length of a row.
    copy.patterns.clear();

    // Each picture holds four weights per point. With a side of 512 it takes 1048576 bytes, so
    // 2097152 bytes of weights make two pictures.
    const int side = terrain.weightSide,
              pictures = static_cast<int>(terrain.weights.size()) / (side * side * 4);
    Bind(GlProgram::Splat, GL_TEXTURE_2D, copy.splat);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, side, side, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    FilterBound(GL_TEXTURE_2D);
    GlClampEdges(GL_TEXTURE_2D);
    Bind(GlProgram::MoreSplats, GL_TEXTURE_2D_ARRAY, copy.moreSplats);
    // The first picture has its own texture, so three pictures need two layers here. With just
    // one, a single pixel keeps the array valid.
    glTexImage3D(GL_TEXTURE_2D_ARRAY, 0, GL_RGBA8, pictures > 1 ? side : 1, pictures > 1 ? side : 1,
                 std::max(pictures - 1, 1), 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    FilterBound(GL_TEXTURE_2D_ARRAY);
    GlClampEdges(GL_TEXTURE_2D_ARRAY);
    Bind(GlProgram::Heights, GL_TEXTURE_2D, copy.heights);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_R32F, copy.side, copy.side, 0, GL_RED, GL_FLOAT, nullptr);
    // The heights get no smaller copies, so the default filter would leave this texture
    // incomplete.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    GlClampEdges(GL_TEXTURE_2D);
}

/// Along sides with fewer corners than within, those between them move onto the next, so that no gap opens.
int TerrainPainter::BindPattern(Copy& copy, const LandTree::Patch& patch)
{
    const auto [entry, isNew] = copy.patterns.try_emplace({patch.level, patch.steps});
    Pattern& pattern = entry->second;
    // This binding belongs to the vertex array, so the copy's own must be bound before the call.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, pattern.indices);
    if (!isNew)
        return pattern.count;

    constexpr int quads = LandTree::quads;
    const auto fit = [&](int along, int across, int side) {
        // steps[0] is for the inside, 1 and 2 for the sides at x = 0 and x = quads, 3 and 4 for
        // those at z = 0 and z = quads. On a side with step 4, corner 6 moves to 6 / 4 * 4 = 4.
        // The steps must divide quads, or the patch would fall short of its end.
        const int step = across == 0 ? patch.steps[side] : across == quads ? patch.steps[side + 1] : 1;
        return along / step * step;
    };
    const auto corner = [&](int x, int z) {
        // The shift scales row and column at once. At level 2 and a side of 513, corner (3, 1)
        // becomes (513 + 3) * 4 = 2064, which is row 4, column 12 of the full grid.
        return static_cast<std::uint32_t>(fit(z, x, 1) * copy.side + fit(x, z, 3)) << patch.level;
    };
    const int step = patch.steps[0];
    std::vector<std::uint32_t> indices;
    for (int z = 0; z < quads; z += step)
        for (int x = 0; x < quads; x += step)
        {
            const std::uint32_t a = corner(x, z), b = corner(x + step, z), c = corner(x, z + step),
                                d = corner(x + step, z + step);
            // By default OpenGL takes flat values from a triangle's last corner, here a and d, so
            // the two halves of a square can differ. Where fit has merged two corners, the
            // triangle has no area and draws nothing.
            indices.insert(indices.end(), {c, b, a, b, c, d}); // each lends its tint to one below it
        }
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * sizeof(std::uint32_t), indices.data(),
                 GL_STATIC_DRAW);
    return pattern.count = static_cast<int>(indices.size());
}

void TerrainPainter::UploadCorners(Copy& copy, const Terrain& terrain, int from, int to)
{
    const int side = copy.side;
    const Terrain::Corner* const first = terrain.corners.data() + static_cast<std::size_t>(from) * side;
    const std::size_t count = static_cast<std::size_t>(to - from) * side;
    glBindBuffer(GL_ARRAY_BUFFER, copy.corners);
    glBufferSubData(GL_ARRAY_BUFFER, static_cast<GLintptr>(from) * side * sizeof(Terrain::Corner),
                    count * sizeof(Terrain::Corner), first);
    // The texture takes bare floats, while in the corners other data lies between the heights.
    std::vector<float> heights(count);
    std::transform(first, first + count, heights.begin(), [](const Terrain::Corner& c) { return c.height; });
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, from, side, to - from, GL_RED, GL_FLOAT, heights.data());
    // The tree gets the same rows, so that its patches keep up with the new heights.
    copy.tree.Update(terrain, from, to);
}

void TerrainPainter::UploadWeights(const Terrain& terrain, int from, int to)
{
    const int side = terrain.weightSide;
    // The pictures lie one after another. With a side of 512, row 10 starts 20480 bytes into each
    // of them, and picture i goes to layer i - 1 of the array.
    const std::size_t picture = static_cast<std::size_t>(side) * side * 4,
                      first = static_cast<std::size_t>(from) * side * 4;
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, from, side, to - from, GL_RGBA, GL_UNSIGNED_BYTE,
                    terrain.weights.data() + first);
    ShrinkBound(GL_TEXTURE_2D);
    if (terrain.weights.size() == picture)
        return;
    // Choosing the unit is enough, since Update has already bound the array to it.
    glActiveTexture(GL_TEXTURE0 + GlProgram::MoreSplats);
    for (std::size_t i = 1; i * picture < terrain.weights.size(); ++i)
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, from, static_cast<int>(i) - 1, side, to - from, 1, GL_RGBA,
                        GL_UNSIGNED_BYTE, terrain.weights.data() + i * picture + first);
    ShrinkBound(GL_TEXTURE_2D_ARRAY);
}

LitProgram& TerrainPainter::FindProgram(const Terrain& terrain, bool isFar)
{
    constexpr std::size_t most = 8; // they pile up while somebody tries out colours
    std::vector<std::string> colors, patches, rough, reliefs;
    const auto add = [&](const Color& color, const Color& patch, float fray, float grain,
                         const Ref<Texture>& relief) {
        reliefs.push_back(PrintRelief(relief));
        colors.push_back(PrintLinear(color));
        patches.push_back(PrintLinear(patch));
        rough.push_back(fmt::format("vec2({}, {})", fray, grain));
    };
    // If layers cover everything, the first one serves as the ground. It then stands in the lists
    // twice, at 0 and at 1, and FIRST is 1. The lists are always one longer than LAYERS.
    const bool hasGrass = !terrain.isFullyPainted || terrain.layers.empty();
    add(hasGrass ? terrain.grass : terrain.layers[0].color,
        hasGrass ? terrain.meadow : terrain.layers[0].GetPatches(), 0, hasGrass ? 0 : terrain.layers[0].grain,
        hasGrass ? nullptr : terrain.layers[0].normalMap);
    for (const TerrainLayer& layer : terrain.layers)
        add(layer.color, layer.GetPatches(), layer.fray, layer.grain, layer.normalMap);
    const bool hasReliefs =
        std::ranges::any_of(reliefs, [](const std::string& relief) { return relief != smooth; });

    const std::vector<GlProgram::Define> defines{
        {"FAR", isFar ? 1 : 0},
        {"FINE", fmt::format("{:.1f}", fineReach)},
        {"FIRST", hasGrass ? 0 : 1},
        {"LAYERS", static_cast<int>(terrain.layers.size())},
        {"WET", PrintLinear(terrain.wet)},
        {"COLORS", fmt::format("vec3[]({})", fmt::join(colors, ", "))},
        {"PATCHES", fmt::format("vec3[]({})", fmt::join(patches, ", "))},
        {"ROUGH", fmt::format("vec2[]({})", fmt::join(rough, ", "))},
        {"RELIEF", hasReliefs ? 1 : 0},
        {"RELIEFS", fmt::format("vec3[]({})", fmt::join(reliefs, ", "))}};
    std::string key;
    // The names and their order are the same each time, so the values alone tell programs apart.
    for (const GlProgram::Define& define : defines)
        key += define.value;
    // Near and far programs count separately, so four looks can fill the map. Clearing it ends
    // references returned earlier: use each one before asking for the next.
    if (lands.size() == most && !lands.contains(key))
        lands.clear();
    return lands.try_emplace(key, "terrain", defines).first->second;
}

/// Patches with the same light come together, the nearest ones first.
void TerrainPainter::Draw(const Terrain& terrain, const View& view, const Lighting& lighting)
{
    Copy& copy = copies.at(terrain.GetId());
    std::vector<LandTree::Patch> patches[Lighting::KindCount];
    for (const LandTree::Patch& patch : copy.tree.Find(terrain, view))
        patches[lighting.GetKind(patch.middle, patch.radius)].push_back(patch);
    glBindVertexArray(copy.arrays);
    for (int kind = Lighting::KindCount - 1; kind >= 0; --kind)
    {
        const auto getDistance = [&](const LandTree::Patch& patch) {
            // Measured to the near side of the patch's sphere: with its middle 230 metres away and
            // a radius of 40 it counts as 190, and so still gets the fine program.
            return Length(patch.middle - view.eye.position) - patch.radius;
        };
        std::ranges::sort(patches[kind], {}, getDistance);
        // Empty at first, so the first patch of each kind always sets a program. As the patches
        // are sorted, there is at most one more switch, from near to far.
        std::optional<bool> wasFar;
        for (const LandTree::Patch& patch : patches[kind])
        {
            if (const bool isFar = getDistance(patch) > fineReach; isFar != std::exchange(wasFar, isFar))
                FindProgram(terrain, isFar).Use(kind).Set("land", GetLand(terrain));
            const int count = BindPattern(copy, patch);
            // The indices count from the patch's own first corner, and the base vertex moves them
            // to its place in the grid. That is why patches can share a pattern.
            glDrawElementsBaseVertex(GL_TRIANGLES, count, GL_UNSIGNED_INT, nullptr,
                                     patch.z * copy.side + patch.x);
            triangles += count / 3;
        }
    }
    if (terrain.hasPlants && !view.isOrthographic)
    {
        glDisable(GL_CULL_FACE); // a blade has no back
        // All plants share one kind of light, so it has to suit everything within plantDistance of
        // the eye.
        grass.Draw(terrain, view, lighting.GetKind(view.eye.position, terrain.plantDistance));
    }
}
