/*
 * Reads the sprites of one JSON text and adds each to the content as folder/name. A sprite
 * consists either of a picture, perhaps only a window of it, or of shapes, whose outlines are
 * polygons or arcs. Values are checked while reading, and errors leave LoadShapes as a
 * ContentError that names the file, and also the sprite if the check itself failed.
 */
#include "engine/content/Content.h"
#include "engine/files/ContentError.h"
#include "engine/files/Json.h"
#include "engine/ui/drawing/Sprite.h"
#include "engine/ui/drawing/Texture.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float farthest = 4096; // units

Vector2 OnCircle(const Vector2& centre, float radius, float degrees)
{
    const float angle = degrees * pi / 180;
    return centre + Vector2{std::cos(angle), std::sin(angle)} * radius;
}

/// "arc": [x, y, radius, from, to] with the width "w" of its line.
std::vector<Vector2> ReadArc(const std::vector<float>& arc, float line)
{
    constexpr int steps = 32;
    std::vector<Vector2> outline;
    // Runs along the outer edge and back along the inner one, which makes a single closed outline
    // of 66 corners. A radius of 10 with a line of 2 goes out at 11 and returns at 9.
    for (const float side : {0.5f, -0.5f})
        for (int i = 0; i <= steps; ++i)
        {
            const float part = static_cast<float>(side > 0 ? i : steps - i) / steps;
            outline.push_back(OnCircle({arc.at(0), arc.at(1)}, arc.at(2) + side * line,
                                       std::lerp(arc.at(3), arc.at(4), part)));
        }
    return outline;
}

Shape ReadShape(const Json& json)
{
    Shape shape;
    shape.opacity = json.value("a", 1.0f);
    shape.accent = json.value("accent", false);
    if (json.contains("arc"))
        shape.outline = ReadArc(json["arc"], json.at("w"));
    else
        for (std::size_t i = 0; i + 1 < json.at("poly").size(); i += 2)
            shape.outline.push_back({json["poly"][i], json["poly"][i + 1]});
    constexpr std::size_t least = 3, most = 1000; // FreeType takes some more
    if (shape.outline.size() < least || shape.outline.size() > most)
        throw ContentError("a shape has " + std::to_string(shape.outline.size()) + " corners");
    for (const Vector2& corner : shape.outline)
        if (!(std::abs(corner.x) <= farthest && std::abs(corner.y) <= farthest))
            throw ContentError("a shape has a corner too far away");
    return shape;
}

void ReadSprite(Sprite& sprite, const Json& json)
{
    // Sprites measure 32 by 32 units, or 64 by 32 if wide, unless a size of their own follows.
    sprite.size = {json.value("wide", false) ? 64.0f : 32.0f, 32};
    if (json.contains("size"))
        sprite.size = {json["size"].at(0), json["size"].at(1)};
    if (!(std::min(sprite.size.x, sprite.size.y) >= 1 && std::max(sprite.size.x, sprite.size.y) <= farthest))
        throw ContentError("a size lies between 1 and 4096 units");
    if (json.contains("border"))
    {
        const std::vector<float> border = json["border"];
        sprite.left = border.at(0), sprite.right = border.at(1), sprite.top = border.at(2),
        sprite.bottom = border.at(3);
    }
    if (json.contains("pivot"))
        sprite.pivot = {json["pivot"].at(0), json["pivot"].at(1)};
    if (json.contains("picture")) // which may be larger or smaller than the sprite's size
        sprite.texture = dynamic_cast<Texture*>(Content::Find(json["picture"]));
    else
        for (const Json& shape : json.at("shapes"))
            sprite.shapes.push_back(ReadShape(shape));
    if (json.contains("window") && sprite.texture) // a part of it, in pixels from its upper left corner
    {
        const std::vector<float> part = json["window"];
        const Vector2 pixel{1 / static_cast<float>(sprite.texture->width),
                            1 / static_cast<float>(sprite.texture->height)};
        // Becomes fractions, from the lower edge with a negative height as in the atlas: [10, 20,
        // 30, 40] of a picture of 100 by 200 gives 0.1, 0.3, 0.3, -0.2.
        sprite.window = {part.at(0) * pixel.x, (part.at(1) + part.at(3)) * pixel.y, part.at(2) * pixel.x,
                         -part.at(3) * pixel.y};
    }
    if (sprite.shapes.empty() && !sprite.texture)
        throw ContentError("neither a picture nor shapes");
}
} // namespace

void Sprite::LoadShapes(const std::string& json, const std::string& file, const std::string& folder)
try
{
    const Json all = ParseJson(json);
    for (const auto& [name, icon] : all.at("icons").items())
    {
        Sprite& sprite = *new Sprite;
        try
        {
            ReadSprite(sprite, icon);
        }
        catch (ContentError& error)
        {
            // Adds the sprite's name; errors of other types pass by and get only the file.
            throw error.InObject(name);
        }
        Content::Add(folder + "/" + name, sprite);
    }
}
catch (const Json::exception& error)
{
    throw ContentError(error.what()).InFile(file);
}
catch (const std::out_of_range&)
{
    // Comes from at() on the vectors for arc, border and window; Json's own at() throws a
    // Json::exception.
    throw ContentError("a list is too short").InFile(file);
}
catch (ContentError& error)
{
    throw error.InFile(file);
}
