/*
 * Sends a texture to the graphics card when it is first bound, and lists it for the whole program
 * so that the destructor can refresh those that still exist.
 */
#include "engine/render/painters/TextureCard.h"

#include "engine/render/painters/Gl.h"
#include "engine/scene/Ref.h"
#include "engine/ui/drawing/Texture.h"

#include <epoxy/gl.h>

#include <utility>

namespace
{
std::vector<Ref<Texture>> sent;
} // namespace

TextureCard::~TextureCard()
{
    // The list is emptied first, so the loop is undisturbed if refreshing leads to changes in it.
    for (const Ref<Texture>& texture : std::exchange(sent, {}))
        if (texture)
            texture->Refresh();
}

void TextureCard::GiveBack(const Texture& texture)
{
    glDeleteTextures(1, &texture.handle);
}

void TextureCard::Bind(Texture& texture)
{
    // OpenGL never hands out 0 as a name, so 0 means not sent yet.
    if (texture.handle)
        return glBindTexture(GL_TEXTURE_2D, texture.handle);
    if (texture.pixels.empty())
        texture.Paint();
    glGenTextures(1, &texture.handle);
    glBindTexture(GL_TEXTURE_2D, texture.handle);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, texture.width, texture.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 texture.pixels.data());
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    GlClampEdges(GL_TEXTURE_2D);
    texture.giveBack = GiveBack;
    // Otherwise the list would keep growing with textures that are gone.
    std::erase_if(sent, [](const Ref<Texture>& other) { return !other; });
    sent.push_back(texture);
}
