/*
 * Converts places and anchors between JSON and their types. FindSpot understands a name or a pair
 * of numbers and serves both readers; the TypeFor functions join each reader with a writer in one
 * lasting type object. Writing gives numbers, so a place read as "TL" comes out as [0, 1].
 */
#include "engine/ui/layout/Anchors.h"

#include "engine/scene/types/ValueType.h"

namespace
{
bool FindSpot(const Json& json, Vector2& spot)
{
    if (json.is_array() && json.size() == 2)
    {
        spot = {json[0].get<float>(), json[1].get<float>()};
        return true;
    }
    static const std::string names[] = {"BL", "B", "BR", "L", "C", "R", "TL", "T", "TR"};
    for (int i = 0; i < 9; ++i)
        if (json == names[i])
        {
            // The names run from left to right and from the bottom row up: "TL" is number 6 and
            // gives (0, 1), "R" is number 5 and gives (1, 0.5).
            spot = {static_cast<float>(i % 3) / 2, static_cast<float>(i / 3) / 2};
            return true;
        }
    return false;
}

Spot ReadSpot(const Json& json)
{
    Spot spot;
    if (!FindSpot(json, spot))
        Refuse("a place such as \"TL\", or two numbers", json);
    return spot;
}

Anchors ReadAnchors(const Json& json)
{
    Anchors anchors{{0, 0}, {1, 1}};
    if (json == "fill")
        return anchors;
    if (json.is_array() && json.size() == 4)
        return {{json[0].get<float>(), json[1].get<float>()}, {json[2].get<float>(), json[3].get<float>()}};
    if (!FindSpot(json, anchors.min))
        Refuse("a place such as \"TL\", \"fill\", or two or four numbers", json);
    // One place means that both anchors coincide, so the rectangle doesn't stretch with its
    // parent.
    anchors.max = anchors.min;
    return anchors;
}
} // namespace

const MemberType& TypeFor(TypeTag<Spot>)
{
    static const ValueType<Spot> type(ReadSpot, [](const Spot& spot) -> Json { return {spot.x, spot.y}; });
    return type;
}

const MemberType& TypeFor(TypeTag<Anchors>)
{
    static const ValueType<Anchors> type(ReadAnchors, [](const Anchors& value) -> Json {
        return {value.min.x, value.min.y, value.max.x, value.max.y};
    });
    return type;
}
