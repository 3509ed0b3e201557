/*
 * Hands Effects a card with the component's picture, placed where the component is and turned like
 * the eye; without a picture nothing is added.
 */
#include "engine/render/Billboard.h"

#include "engine/render/Effects.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/ui/drawing/Texture.h"

void Billboard::Describe(Class<Billboard>& type)
{
    type.Field("picture", &Billboard::picture);
    type.Field("size", &Billboard::size);
    type.Field("color", &Billboard::color);
    type.Field("staysUpright", &Billboard::staysUpright);
}

void Billboard::Collect(Effects& effects) const
{
    if (!picture)
        return;
    Matrix place = effects.view.eye;
    place.position = GetTransform().GetPosition();
    // Without the height in its direction the card turns only about the vertical, even if the eye
    // looks down from above.
    if (staysUpright)
        place = LookingAlong(Vector3{place.z.x, 0, place.z.z}, place.position);
    const Vector3 scale = GetTransform().GetWorldScale();
    const Vector2 shown{size.x * scale.x, size.y * scale.y};
    Effects::Sign sign{&*picture, {}};
    const bool isDrawn = picture->isDrawn; // with its lowest row first
    // Centred on the position: 2 by 4 metres begin at -1, -2. Pictures that weren't drawn are read
    // from 1 down to 0, or they would be upside down.
    effects.AddCard(sign, place, {shown.x / -2, shown.y / -2, shown.x, shown.y},
                    {0, isDrawn ? 0.0f : 1.0f, 1, isDrawn ? 1.0f : -1.0f}, color);
    effects.signs.push_back(std::move(sign));
}
