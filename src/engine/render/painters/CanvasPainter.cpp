/*
 * Draws a draw list of quads in screen pixels with one shader, blended over what the target holds.
 * The constructor builds the program and a vertex array that remembers the layout and the index
 * buffer. Paint then uploads the corners, grows the shared indices if needed and issues one draw
 * call per batch, in the list's order, so later batches lie on top. PaintScreen does the same
 * after turning to the window's own framebuffer.
 */
#include "engine/render/painters/CanvasPainter.h"

#include "engine/ui/Screen.h"
#include "engine/ui/drawing/DrawList.h"

#include <epoxy/gl.h>

#include <cstddef>
#include <stdexcept>
#include <string>

namespace
{
// Positions count pixels from the lower left: on a screen 800 wide, x = 400 lands at 0, the
// middle. The clip window and source are flat, so they aren't blended between corners.
constexpr char vertexCode[] = R"(#version 330 core
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 art;
layout(location = 2) in vec4 color;
layout(location = 3) in vec4 clip;
layout(location = 4) in float source;
uniform vec2 screen;
out vec2 place;
out vec4 tone;
flat out vec4 window;
flat out int from;
void main()
{
    gl_Position = vec4(position / screen * 2 - 1, 0, 1);
    place = art;
    tone = color;
    window = clip;
    from = int(source);
})";

// Clips per pixel, so quads with different windows can share a draw call. Source 0 takes only
// opacity from the atlas, whose coordinates are in texels; 1 multiplies by the picture, with
// coordinates from 0 to 1; other values leave the plain colour.
constexpr char pixelCode[] = R"(#version 330 core
in vec2 place;
in vec4 tone;
flat in vec4 window;
flat in int from;
uniform sampler2D atlas;
uniform sampler2D picture;
out vec4 result;
void main()
{
    if (any(lessThan(gl_FragCoord.xy, window.xy)) || any(greaterThan(gl_FragCoord.xy, window.zw)))
        discard;
    result = tone;
    if (from == 0)
        result.a *= texture(atlas, place / vec2(textureSize(atlas, 0))).r;
    else if (from == 1)
        result *= texture(picture, place);
})";

void AddShader(unsigned program, unsigned kind, const char* code)
{
    const unsigned shader = glCreateShader(kind);
    glShaderSource(shader, 1, &code, nullptr);
    glCompileShader(shader);
    int isFine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isFine);
    if (!isFine)
    {
        char reason[512];
        glGetShaderInfoLog(shader, sizeof reason, nullptr, reason);
        throw std::runtime_error("the canvas shader doesn't compile: " + std::string(reason));
    }
    glAttachShader(program, shader);
    // Only marks the shader: being attached, it lives until the program is deleted.
    glDeleteShader(shader);
}

template <class Member>
void DescribeCorner(unsigned place, int count, unsigned type, bool isFraction,
                    Member DrawList::Vertex::*member)
{
    // A pointer to a data member holds the member's offset here, which the cast reads out. Where
    // count exceeds the member itself, the fields after it have to follow without a gap, as a
    // second float after x or u.
    const std::size_t offset = __builtin_bit_cast(std::size_t, member);
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, count, type, isFraction, sizeof(DrawList::Vertex),
                          reinterpret_cast<void*>(offset));
}
} // namespace

CanvasPainter::CanvasPainter() : program(glCreateProgram())
{
    AddShader(program, GL_VERTEX_SHADER, vertexCode);
    AddShader(program, GL_FRAGMENT_SHADER, pixelCode);
    glLinkProgram(program);
    glUseProgram(program);
    // The atlas sampler keeps its initial value 0, so Paint has to bind the atlas to unit 0 and
    // pictures to unit 1.
    glUniform1i(glGetUniformLocation(program, "picture"), 1);
    screenPlace = glGetUniformLocation(program, "screen");

    glGenVertexArrays(1, &arrays);
    glBindVertexArray(arrays);
    glGenBuffers(1, &corners);
    glGenBuffers(1, &indices);
    glBindBuffer(GL_ARRAY_BUFFER, corners);
    // The vertex array records this binding, so Paint needn't repeat it; the array buffer's
    // binding isn't recorded and is set anew there.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
    DescribeCorner(0, 2, GL_FLOAT, false, &DrawList::Vertex::x);
    DescribeCorner(1, 2, GL_FLOAT, false, &DrawList::Vertex::u);
    DescribeCorner(2, 4, GL_UNSIGNED_BYTE, true, &DrawList::Vertex::color);
    DescribeCorner(3, 4, GL_SHORT, false, &DrawList::Vertex::clip);
    DescribeCorner(4, 1, GL_FLOAT, false, &DrawList::Vertex::source);
}

CanvasPainter::~CanvasPainter()
{
    glDeleteBuffers(1, &corners);
    glDeleteBuffers(1, &indices);
    glDeleteVertexArrays(1, &arrays);
    glDeleteProgram(program);
}

void CanvasPainter::GrowIndices(int wanted)
{
    if (wanted <= quads)
        return;
    // Doubling makes reuploads rare: a list of 10 quads makes room for 20, or 120 indices. The
    // pattern is the same for all lists, so it is never rewritten for smaller ones.
    quads = wanted * 2;
    std::vector<unsigned> order;
    order.reserve(static_cast<std::size_t>(quads) * 6);
    for (unsigned first = 0; first < static_cast<unsigned>(quads) * 4; first += 4)
        order.insert(order.end(), {first, first + 1, first + 2, first + 2, first + 3, first});
    // Goes to the index buffer of the bound vertex array, so the caller has to bind that first.
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(order.size() * sizeof(unsigned)),
                 order.data(), GL_STATIC_DRAW);
}

void CanvasPainter::PaintScreen(const DrawList& list)
{
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, static_cast<int>(Screen::size.x), static_cast<int>(Screen::size.y));
    Paint(list);
}

void CanvasPainter::Paint(const DrawList& list)
{
    glEnable(GL_BLEND);
    // Alpha has its own factors, so the target's opacity builds up properly when it is itself a
    // picture that is blended later.
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glUseProgram(program);
    glUniform2f(screenPlace, Screen::size.x, Screen::size.y);
    glBindVertexArray(arrays);
    glActiveTexture(GL_TEXTURE0);
    atlas.Bind();
    glBindBuffer(GL_ARRAY_BUFFER, corners);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(list.vertices.size() * sizeof(DrawList::Vertex)),
                 list.vertices.data(), GL_STREAM_DRAW);
    GrowIndices(static_cast<int>(list.vertices.size() / 4));

    glActiveTexture(GL_TEXTURE1);
    std::size_t first = 0;
    for (const DrawList::Batch& batch : list.batches)
    {
        if (batch.picture)
            pictures.Bind(*batch.picture);
        // Four corners make two triangles: 8 corners give 12 indices, and the next batch starts 48
        // bytes further on. Corners therefore have to come in fours, or later batches would start
        // at the wrong quad.
        const int count = batch.corners / 4 * 6;
        glDrawElements(GL_TRIANGLES, count, GL_UNSIGNED_INT,
                       reinterpret_cast<void*>(first * sizeof(unsigned)));
        first += count;
    }
}
