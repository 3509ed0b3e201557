/*
 * Keeps a one-channel copy of the atlas's pixels on the card and brings it up to date at each
 * bind. Bind compares its own change number with the atlas's, so an unchanged atlas costs one
 * comparison. Otherwise it sends the whole atlas when the number of rows differs, or the band of
 * rows changed since.
 */
#include "engine/render/painters/AtlasTexture.h"

#include "engine/ui/drawing/Atlas.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <utility>

AtlasTexture::AtlasTexture()
{
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    GlClampEdges(GL_TEXTURE_2D);
}

void AtlasTexture::Bind()
{
    glBindTexture(GL_TEXTURE_2D, texture);
    if (changes == Atlas::changes)
        return;
    // Rows are one byte per pixel; the default alignment of four would skew widths that four
    // doesn't divide.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    const int all = static_cast<int>(Atlas::rowChanges.size());
    if (std::exchange(rows, all) != all)
        glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, Atlas::width, all, 0, GL_RED, GL_UNSIGNED_BYTE,
                     Atlas::pixels.data());
    else
    {
        // One band spans the first to the last newer row, unchanged ones between included: with
        // changes 5 and rows {3, 7, 5, 8} it sends rows 1 to 3.
        const auto isNew = [&](int change) { return change > changes; };
        const auto first = std::ranges::find_if(Atlas::rowChanges, isNew);
        const auto end = std::find_if(Atlas::rowChanges.rbegin(), Atlas::rowChanges.rend(), isNew).base();
        const auto from = first - Atlas::rowChanges.begin();
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, static_cast<int>(from), Atlas::width,
                        static_cast<int>(end - first), GL_RED, GL_UNSIGNED_BYTE,
                        Atlas::pixels.data() + from * Atlas::width);
    }
    changes = Atlas::changes;
}
