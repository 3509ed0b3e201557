/*
 * Wraps OpenGL objects in owning C++ types and builds shader programs from content files. A
 * GlHandle makes one object of its kind and deletes it again, while a GlProgram puts its defines
 * before the shared and its own source, compiles that text once per stage, links it and ties its
 * blocks and texture units to fixed numbers. The setters look a uniform up by name and write to
 * whichever program is in use, so Use has to come before Set. GlLayout likewise works on the
 * vertex array and buffer that are bound at that moment.
 */
#include "engine/render/painters/Gl.h"

#include "engine/content/Content.h"
#include "engine/files/ContentError.h"
#include "engine/math/Color.h"
#include "engine/math/Matrix.h"
#include "engine/math/Vector2.h"
#include "engine/math/Vector4.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <algorithm>

GlHandle::GlHandle(Kind kind) : kind(kind)
{
    if (kind == Buffer)
        glGenBuffers(1, &name);
    else if (kind == Arrays)
        glGenVertexArrays(1, &name);
    else if (kind == Texture)
        glGenTextures(1, &name);
    else if (kind == Sampler)
        glGenSamplers(1, &name);
    else if (kind == Renderbuffer)
        glGenRenderbuffers(1, &name);
    else
        glGenFramebuffers(1, &name);
}

GlHandle::~GlHandle()
{
    if (!SDL_GL_GetCurrentContext())
        return; // the graphics card has taken back everything
    if (kind == Buffer)
        glDeleteBuffers(1, &name);
    else if (kind == Arrays)
        glDeleteVertexArrays(1, &name);
    else if (kind == Texture)
        glDeleteTextures(1, &name);
    else if (kind == Sampler)
        glDeleteSamplers(1, &name);
    else if (kind == Renderbuffer)
        glDeleteRenderbuffers(1, &name);
    else
        glDeleteFramebuffers(1, &name);
}

namespace
{
void AddShader(unsigned program, unsigned kind, const std::string& head,
               const std::vector<std::string>& files)
{
    std::string code = head;
    // The second number of a #line is the source string number, so with the files common and grass
    // an error reported in string 1 lies in grass, counted from that file's own first line.
    for (std::size_t i = 0; i < files.size(); ++i) // errors name the file by its number
        code += "#line 1 " + std::to_string(i) + "\n" + Content::Read("shaders/" + files[i] + ".glsl");
    const char* const text = code.c_str();
    const unsigned shader = glCreateShader(kind);
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    int isFine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isFine);
    if (!isFine)
    {
        char reason[2048];
        glGetShaderInfoLog(shader, sizeof reason, nullptr, reason);
        throw ContentError(reason).InFile("shaders/" + files.back() + ".glsl");
    }
    glAttachShader(program, shader);
    // This only marks the shader for deletion: being attached, it lives on until the program is
    // deleted.
    glDeleteShader(shader);
}
} // namespace

GlProgram::GlProgram(const std::string& name, const std::vector<Define>& defines,
                     const std::string& morePixels)
    : program(glCreateProgram())
{
    // The version must come before everything else in the source. Flags that the caller leaves out
    // become 0, so that shaders can test them by value; those in defines are skipped here, since
    // defining a macro twice with different values is an error.
    std::string head = "#version 330 core\n";
    for (const char* flag :
         {"FLAT", "PUFF", "SHADOWS", "LAMPS", "STARS", "BENT", "CLEAR", "SHINE", "PICTURE"})
        if (std::ranges::find(defines, flag, &Define::name) == defines.end())
            head += std::string("#define ") + flag + " 0\n";
    for (const Define& define : defines)
        head.append("#define ").append(define.name).append(" ").append(define.value).append("\n");
    std::vector<std::string> files{"common", name};
    // Both stages share the same files, and CORNERS is what tells the vertex stage apart. The
    // extra file joins only afterwards, so it reaches the fragment stage alone.
    AddShader(program, GL_VERTEX_SHADER, head + "#define CORNERS\n", files);
    if (!morePixels.empty())
        files.push_back(morePixels);
    AddShader(program, GL_FRAGMENT_SHADER, head, files);
    glLinkProgram(program);
    // A program that doesn't use one of the blocks has no index for it, which is no error.
    for (const unsigned block : {FrameBlock, SkinBlock})
        if (const unsigned index = glGetUniformBlockIndex(program, block == FrameBlock ? "Frame" : "Skin");
            index != GL_INVALID_INDEX)
            glUniformBlockBinding(program, index, block);
    Use();
    // The names must stand in the order of TextureUnit, because the position in this list becomes
    // the unit. Samplers that a program lacks are found at -1, and OpenGL ignores writes to that
    // location.
    const char* const textures[UnitCount] = {"shadowMap", "splat",   "moreSplats", "grain",
                                             "heights",   "picture", "normalMap",  "depth"};
    for (int unit = 0; unit < UnitCount; ++unit)
        Set(textures[unit], unit);
}

GlProgram::~GlProgram()
{
    glDeleteProgram(program);
}

void GlProgram::Use() const
{
    glUseProgram(program);
}

int GlProgram::Find(const char* name) const
{
    return glGetUniformLocation(program, name);
}

void GlProgram::Set(const char* name, float value) const
{
    glUniform1f(Find(name), value);
}

void GlProgram::Set(const char* name, int value) const
{
    glUniform1i(Find(name), value);
}

void GlProgram::Set(const char* name, const Vector2& value) const
{
    glUniform2f(Find(name), value.x, value.y);
}

void GlProgram::Set(const char* name, const Vector3& value) const
{
    glUniform3f(Find(name), value.x, value.y, value.z);
}

void GlProgram::Set(const char* name, const Vector4& value) const
{
    glUniform4f(Find(name), value.x, value.y, value.z, value.w);
}

void GlProgram::Set(const char* name, const Matrix& m) const
{
    // The three axes and the position become the four columns, filled up with 0, 0, 0, 1 as the
    // bottom row. OpenGL expects column after column, hence no transposing.
    const float values[]{m.x.x, m.x.y, m.x.z, 0, m.y.x,        m.y.y,        m.y.z,        0,
                         m.z.x, m.z.y, m.z.z, 0, m.position.x, m.position.y, m.position.z, 1};
    glUniformMatrix4fv(Find(name), 1, false, values);
}

void GlClampEdges(unsigned kind)
{
    for (const unsigned axis : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(kind, axis, GL_CLAMP_TO_EDGE);
}

void GlLayout::Apply() const
{
    glEnableVertexAttribArray(place);
    // Whatever isn't a float is normalised, so a colour byte of 255 reaches the shader as 1. The
    // offset counts from the start of the buffer bound to GL_ARRAY_BUFFER, which must therefore be
    // bound before.
    glVertexAttribPointer(place, count, type, type != GL_FLOAT, stride, reinterpret_cast<void*>(offset));
    glVertexAttribDivisor(place, divisor);
}
