/*
 * Lays out a text in pixels, scales it to metres and hands it to the effects as one sign made of
 * cards.
 */
#include "engine/render/TextMesh.h"

#include "engine/render/Effects.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/ui/drawing/TextBlock.h"

void TextMesh::Describe(Class<TextMesh>& type)
{
    type.Field("text", &TextMesh::text).Edit();
    type.Field("size", &TextMesh::size).Edit().Range(0.05, 5);
    type.Field("align", &TextMesh::align);
    type.Field("bold", &TextMesh::bold);
    type.Field("facesEye", &TextMesh::facesEye);
    type.Field("color", &TextMesh::color).Edit();
}

void TextMesh::Collect(Effects& effects) const
{
    constexpr int sharpness = 40; // pixels
    const TextBlock block = BreakText(text, {{sharpness, bold, false}, sharpness * 1.25f, true});
    Matrix place = GetTransform().GetWorld();
    // The eye's axes replace the object's, so its own turn and scale no longer count; just its
    // position stays.
    if (facesEye)
        place = {effects.view.eye.x, effects.view.eye.y, effects.view.eye.z, place.position};
    // Metres per pixel: with a size of 0.3 and a lineHeight of 50 it is 0.006. Dividing by the
    // line keeps the size of the text independent of the sharpness.
    const float pixel = size / block.lineHeight;
    Effects::Sign sign{};
    block.EachLetter({block.width / -2, block.GetHeight() / 2}, align, color,
                     [&](const Rect& where, const Rect& art, const Color& tone) {
                         effects.AddCard(
                             sign, place,
                             {where.x * pixel, where.y * pixel, where.width * pixel, where.height * pixel},
                             art, tone);
                     });
    effects.signs.push_back(std::move(sign));
}
