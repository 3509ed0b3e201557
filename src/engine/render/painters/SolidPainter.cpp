/*
 * Draws many copies of a numbered geometry with one call. All overloads of Draw end in the one
 * that takes a number and a list, which lets Upload renew the geometry if its version has changed,
 * sends the instances and counts them. The overloads with a pass choose the program themselves,
 * while the other two rely on the one in use.
 */
#include "engine/render/painters/SolidPainter.h"

#include "engine/render/meshes/Solid.h"

#include <epoxy/gl.h>

SolidPainter::SolidPainter()
    : smooth("solid"), faceted("solid", {{"FLAT", 1}}),
      puff("solid", {{"FLAT", 1}, {"PUFF", 1}, {"LAMPS", 1}}), caster("caster")
{
}

// Leaves the geometry's vertex array bound, even when nothing has changed, and Draw relies on
// that. Versions here start at 0, so a solid needs another number before its data is first sent.
void SolidPainter::Upload(int number)
{
    while (static_cast<int>(geometries.size()) <= number)
        geometries.emplace_back();
    Geometry& geometry = geometries[number];
    const Solid& solid = Solid::GetAll()[number];
    glBindVertexArray(geometry.arrays);
    if (geometry.version == solid.version)
        return;
    geometry.version = solid.version;
    // The vertex array remembers its index buffer, so it has to be bound before this. Of the
    // buffers below, each attribute remembers the one that is bound when its layout is applied.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, geometry.indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, solid.indices.size() * sizeof(std::uint32_t), solid.indices.data(),
                 GL_STATIC_DRAW);
    glBindBuffer(GL_ARRAY_BUFFER, geometry.corners);
    glBufferData(GL_ARRAY_BUFFER, solid.corners.size() * sizeof(Solid::Corner), solid.corners.data(),
                 GL_STATIC_DRAW);
    constexpr int corner = sizeof(Solid::Corner), instance = sizeof(Instance),
                  weights = sizeof(Solid::Weights);
    GlLayout{0, 3, GL_FLOAT, corner, offsetof(Solid::Corner, position)}.Apply();
    GlLayout{1, 3, GL_FLOAT, corner, offsetof(Solid::Corner, normal)}.Apply();
    GlLayout{2, 4, GL_FLOAT, corner, offsetof(Solid::Corner, inset)}.Apply();
    GlLayout{9, 4, GL_UNSIGNED_BYTE, corner, offsetof(Solid::Corner, color)}.Apply();
    GlLayout{10, 2, GL_FLOAT, corner, offsetof(Solid::Corner, uv)}.Apply();
    if (!solid.weights.empty())
    {
        glBindBuffer(GL_ARRAY_BUFFER, geometry.weights);
        glBufferData(GL_ARRAY_BUFFER, solid.weights.size() * weights, solid.weights.data(), GL_STATIC_DRAW);
        GlLayout{11, 4, GL_UNSIGNED_BYTE, weights, offsetof(Solid::Weights, bones)}.Apply();
        GlLayout{12, 4, GL_UNSIGNED_BYTE, weights, offsetof(Solid::Weights, shares)}.Apply();
    }
    glBindBuffer(GL_ARRAY_BUFFER, geometry.instances);
    // Attributes 3, 4 and 5 take four floats each, at bytes 0, 16 and 32 of an instance. The last
    // 1 makes them advance once per copy instead of once per corner.
    for (int row = 0; row < 3; ++row)
        GlLayout{3 + row, 4, GL_FLOAT, instance, row * 16u, 1}.Apply();
    GlLayout{6, 4, GL_UNSIGNED_BYTE, instance, offsetof(Instance, color), 1}.Apply();
    GlLayout{7, 4, GL_UNSIGNED_BYTE, instance, offsetof(Instance, traits), 1}.Apply();
    GlLayout{8, 2, GL_FLOAT, instance, offsetof(Instance, ground), 1}.Apply();
}

const GlProgram& SolidPainter::UseProgram(int solid, int lighting, Pass pass)
{
    if (pass == Pass::Color)
        return (Solid::GetAll()[solid].isFaceted ? faceted : smooth).Use(lighting);
    // Only the colour pass has versions by light; these two ignore lighting.
    const GlProgram& program = pass == Pass::Shadow ? caster : puff;
    program.Use();
    return program;
}

void SolidPainter::Draw(const Batches& batches, Pass pass)
{
    if (pass == Pass::Color)
        glEnable(GL_CLIP_DISTANCE0); // hides leaves before the eye
    batches.Each(
        [&](int solid, int lighting, const InstanceList& list) { Draw(solid, lighting, list, pass); });
    glDisable(GL_CLIP_DISTANCE0);
}

void SolidPainter::Draw(int solid, int lighting, const InstanceList& list, Pass pass)
{
    UseProgram(solid, lighting, pass).Set("isRound", Solid::GetAll()[solid].isRound);
    Draw(solid, list);
}

void SolidPainter::Draw(int solid, std::span<const Batches::Special> from)
{
    specials.count = 0;
    for (const Batches::Special& special : from)
        specials.Add() = special.instance;
    Draw(solid, specials);
}

void SolidPainter::Draw(int number, const InstanceList& list)
{
    const Solid& solid = Solid::GetAll()[number];
    Upload(number);
    glBindBuffer(GL_ARRAY_BUFFER, geometries[number].instances);
    // Only the first count items are sent, since the list may hold more left from earlier use.
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(list.count * sizeof(Instance)), list.items.data(),
                 GL_STREAM_DRAW);
    if (solid.isHalf) // its axes may have changed the direction of turning
        glDisable(GL_CULL_FACE);
    const auto corners = static_cast<int>(solid.indices.size()), copies = static_cast<int>(list.count);
    glDrawElementsInstanced(GL_TRIANGLES, corners, GL_UNSIGNED_INT, nullptr, copies);
    // Culling is on after every draw, whatever it was before, so a caller that wants it off has to
    // say so again.
    glEnable(GL_CULL_FACE);
    drawn += copies;
    // A solid of 36 indices in 10 copies adds 12 * 10 = 120 triangles.
    triangles += corners / 3 * copies;
}
