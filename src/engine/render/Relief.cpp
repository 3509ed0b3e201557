/*
 * Paints a normal map from a small JSON description. Load reads the shape and sets the size, which
 * Paint needs before it can turn the slopes of the noise into pixels.
 */
#include "engine/render/Relief.h"

#include "engine/content/Content.h"
#include "engine/files/ContentError.h"
#include "engine/files/Json.h"
#include "engine/math/Vector3.h"
#include "engine/render/Grain.h"
#include "engine/scene/Class.h"

void Relief::Shape::Describe(Class<Shape>& type)
{
    type.Field("bump", &Shape::bump);
    type.Field("depth", &Shape::depth);
}

Relief& Relief::Load(const std::string& file)
try
{
    Relief& relief = *new Relief;
    TypeFor(TypeTag<Shape>()).Read(&relief.shape, {ParseJson(Content::Read(file))});
    relief.width = relief.height = grain::side;
    return relief;
}
catch (ContentError& error)
{
    // Adds the file's name to the error, which the reader of the text can't know.
    throw error.InFile(file);
}

/// Eight metres of it. Green points up.
void Relief::Paint()
{
    constexpr float metres = 8;
    pixels.reserve(static_cast<std::size_t>(width) * height * 4);
    for (int row = 0; row < height; ++row)
        for (int column = 0; column < width; ++column)
        {
            // Both bumps must not be 0. A bump of 2 metres makes the eight metres span 4 units of
            // noise. Rows run down, so z falls with them.
            const float x = metres * static_cast<float>(column) / (grain::side * shape.bump.x),
                        z = -metres * static_cast<float>(row) / (grain::side * shape.bump.y);
            const float here = grain::Noise(x, z), right = grain::Noise(x + step, z),
                        above = grain::Noise(x, z + step);
            // Ground that rises to the right leans the normal left; a depth of 0 leaves it
            // upright.
            const Vector3 normal = Normalize(Vector3{(here - right) * shape.depth * steepness,
                                                     (here - above) * shape.depth * steepness, 1});
            for (const float way : {normal.x, normal.y, normal.z})
                pixels.push_back(static_cast<unsigned char>(way * 127 + 128));
            pixels.push_back(255);
        }
}
