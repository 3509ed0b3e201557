/*
 * Draws a small picture of the world off screen and tells the colour at a place in the world. Look
 * has to come before GetColor, which uses the pixels that were read last.
 */
#include "support/Eye.h"

#include "engine/content/Template.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"

Eye::Eye(const Vector3& position)
    : picture(Picture::Create(side, side)), camera(Instantiate(ReadTemplate(R"({ "components": { "Camera": {
                 "clear": "color", "backgroundColor": "#00000000", "shadowRange": 0 } } })",
                                                                            "eye"),
                                                               {.position = position})
                                                       .GetComponent<Camera>())
{
    camera.target = picture;
}

Eye::~Eye()
{
    // The picture is destroyed by itself, before the world is cleared of the camera and the rest.
    DestroyNow(picture);
    World::Clear();
}

void Eye::Look()
{
    painter.Draw(camera);
    picture.Read();
}

Color Eye::GetColor(const Vector3& where) const
{
    const Vector3 place = camera.WorldToScreenPoint(where);
    // Rows count downwards but screen places upwards: (10, 5) is in row 58, at byte (58 * 64 + 10)
    // * 4 = 14888.
    const unsigned char* const pixel =
        &picture.pixels.at(((side - 1 - static_cast<int>(place.y)) * side + static_cast<int>(place.x)) * 4);
    return {static_cast<float>(pixel[0]) / 255, static_cast<float>(pixel[1]) / 255,
            static_cast<float>(pixel[2]) / 255, static_cast<float>(pixel[3]) / 255};
}
