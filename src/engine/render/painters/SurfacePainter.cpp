/*
 * Draws the specials of a batch, which carry materials and perhaps skins. They are sorted first,
 * then EachRow cuts them into rows that can share a call, and Draw sets program, material and
 * bones before SolidPainter does the rest. DrawOpaque has to run before DrawClear, which removes
 * the opaque ones from the batch.
 */
#include "engine/render/painters/SurfacePainter.h"

#include "engine/render/Material.h"
#include "engine/render/meshes/Mesh.h"
#include "engine/ui/drawing/Texture.h"

#include <epoxy/gl.h>

#include <algorithm>

namespace
{
std::vector<GlProgram::Define> GetDefines(Shader shader, bool isBent)
{
    return {{"SHADOWS", 1},
            {"LAMPS", 1},
            {"CLEAR", shader == Shader::Clear},
            {"SHINE", shader == Shader::Shine},
            {"BENT", isBent},
            {"MOST_BONES", Mesh::mostBones}};
}

bool IsOpaque(const Batches::Special& special)
{
    return special.material->shader == Shader::Standard;
}

/// Calls back for each row of neighbours that one draw call can do.
template <class Visit>
void EachRow(std::span<const Batches::Special> specials, const Visit& visit)
{
    // Two alike, one other and two skinned specials give rows of 2, 1, 1 and 1. Skinned ones stay
    // alone because a draw call has only one set of bones. Only neighbours are joined, so the
    // order of the list is kept.
    for (std::size_t first = 0, end = 1; first < specials.size(); first = end++)
    {
        const Batches::Special& one = specials[first];
        const auto isAlike = [&](const Batches::Special& other) {
            return !one.skin && !other.skin && one.material == other.material && one.solid == other.solid;
        };
        while (end < specials.size() && isAlike(specials[end]))
            ++end;
        visit(specials.subspan(first, end - first));
    }
}
} // namespace

SurfacePainter::SurfacePainter() : bentCaster("caster", GetDefines(Shader::Standard, true))
{
    // Takes the place of pictures that a material lacks. A texture of one pixel is complete
    // without further mipmaps, so it works with the default filter.
    constexpr unsigned char pixel[] = {255, 255, 255, 255};
    glActiveTexture(GL_TEXTURE0 + GlProgram::Picture);
    glBindTexture(GL_TEXTURE_2D, white);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
    for (const unsigned axis : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glSamplerParameteri(sampler, axis, GL_REPEAT);
    glSamplerParameteri(sampler, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
}

const GlProgram& SurfacePainter::UseProgram(const Material& material, bool isBent)
{
    // The remainder keeps the index within the three shaders; bent and unbent versions are kept
    // apart.
    std::unique_ptr<GlProgram>& program = programs[static_cast<int>(material.shader) % 3][isBent];
    if (!program)
        program = std::make_unique<GlProgram>("surface", GetDefines(material.shader, isBent));
    program->Use();
    return *program;
}

void SurfacePainter::UseMaterial(const GlProgram& program, const Material& material)
{
    const auto bind = [&](GlProgram::TextureUnit unit, const Ref<Texture>& texture) {
        glActiveTexture(GL_TEXTURE0 + unit);
        if (texture)
            textures.Bind(*texture);
        else
            glBindTexture(GL_TEXTURE_2D, white);
        // A sampler overrides the settings of whatever texture is on its unit and stays until
        // replaced, so it is taken off for the white pixel.
        glBindSampler(unit, texture ? sampler : 0);
    };
    bind(GlProgram::Picture, material.texture);
    bind(GlProgram::NormalMap, material.normalMap);
    program.Set("hasNormals", static_cast<bool>(material.normalMap));
    program.Set("visibleTo", material.visibleTo);
    program.Set("textureArea", Vector4{material.textureOffset.x, material.textureOffset.y,
                                       material.textureScale.x, material.textureScale.y});
}

void SurfacePainter::UseSkin(const std::vector<Matrix>& skin) const
{
    // Each bone becomes three rows, with the axes as columns: a position of (5, 6, 7) puts 5, 6
    // and 7 at the ends of its rows. Bones beyond mostBones are dropped, and the whole array is
    // sent however few there are.
    Vector4 rows[Mesh::mostBones * 3];
    for (std::size_t i = 0; i < skin.size() && i < Mesh::mostBones; ++i)
    {
        const Matrix& m = skin[i];
        rows[i * 3] = {m.x.x, m.y.x, m.z.x, m.position.x};
        rows[i * 3 + 1] = {m.x.y, m.y.y, m.z.y, m.position.y};
        rows[i * 3 + 2] = {m.x.z, m.y.z, m.z.z, m.position.z};
    }
    glBindBuffer(GL_UNIFORM_BUFFER, skinValues);
    glBufferData(GL_UNIFORM_BUFFER, sizeof rows, rows, GL_STREAM_DRAW);
    glBindBufferBase(GL_UNIFORM_BUFFER, GlProgram::SkinBlock, skinValues);
}

void SurfacePainter::Draw(std::span<const Special> alike, SolidPainter& solids)
{
    // The row must not be empty. Its first special speaks for all, which holds because EachRow
    // joins only equal materials and solids without skins.
    const Special& first = alike.front();
    const GlProgram& program = UseProgram(*first.material, first.skin);
    UseMaterial(program, *first.material);
    if (first.skin)
        UseSkin(*first.skin);
    solids.Draw(first.solid, alike);
}

void SurfacePainter::DrawOpaque(Batches& batches, SolidPainter& solids)
{
    const auto isBefore = [](const Special& a, const Special& b) {
        return std::tie(a.material, a.solid) < std::tie(b.material, b.solid);
    };
    // The clear ones end up behind the opaque ones and stay in the batch for DrawClear.
    const auto clear = std::ranges::partition(batches.specials, IsOpaque);
    const std::span opaque(batches.specials.begin(), clear.begin());
    // The order of the addresses means nothing; it only brings equal materials and solids
    // together, for fewer calls.
    std::ranges::sort(opaque, isBefore);
    EachRow(opaque, [&](std::span<const Special> alike) { Draw(alike, solids); });
}

void SurfacePainter::DrawClear(Batches& batches, SolidPainter& solids)
{
    std::erase_if(batches.specials, IsOpaque);
    std::ranges::sort(batches.specials, {}, [](const Special& special) {
        constexpr int usualQueue = 3000;
        const int queue = special.material->renderQueue;
        // A negative queue counts as 3000. Within a queue the farthest comes first, as blending
        // needs: distances 10 and 4 become -10 and -4, so 10 is drawn before 4.
        return std::pair(queue < 0 ? usualQueue : queue, -special.distance);
    });
    EachRow(batches.specials, [&](std::span<const Special> alike) {
        const bool shines = alike.front().material->shader == Shader::Shine;
        // Shining surfaces add their colour to what is there, others cover it by their opacity.
        glBlendFunc(shines ? GL_ONE : GL_SRC_ALPHA, shines ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
        Draw(alike, solids);
    });
}

void SurfacePainter::DrawShadows(const Batches& batches, SolidPainter& solids)
{
    for (const Special& special : batches.specials)
    {
        bentCaster.Use();
        // The skin is read without a test, so each special among the casters must have one.
        UseSkin(*special.skin);
        solids.Draw(special.solid, {&special, 1});
    }
}
