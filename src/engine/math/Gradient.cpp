/*
 * Reads and writes gradients as JSON pairs and blends the colour at a position. Evaluate searches
 * by halves, so it relies on the ascending order that ReadGradient checks.
 */
#include "engine/math/Gradient.h"

#include "engine/scene/types/ValueType.h"

#include <algorithm>

namespace
{
Gradient ReadGradient(const Json& json)
{
    Gradient gradient;
    for (const Json& part : json)
    {
        Gradient::Point point;
        if (!part.is_array() || part.size() != 2 || !part[0].is_number() || !part[1].is_string() ||
            !FindColor(part[1].get<std::string>(), point.color))
            Refuse("pairs of a number and a colour", json);
        point.at = part[0];
        gradient.points.push_back(point);
    }
    // Equal positions pass, which allows a hard step between two colours.
    if (!std::ranges::is_sorted(gradient.points, {}, &Gradient::Point::at))
        Refuse("ascending points", json);
    return gradient;
}

Json WriteGradient(const Gradient& gradient)
{
    Json json = Json::array();
    for (const Gradient::Point& point : gradient.points)
        json.push_back({ToJson(point.at), ToText(point.color)});
    return json;
}
} // namespace

Color Gradient::Evaluate(float at) const
{
    // The first point strictly beyond the position; of several points at exactly this position,
    // the last one gives the colour.
    const auto next = std::ranges::upper_bound(points, at, {}, &Point::at);
    if (next == points.begin())
        return points.empty() ? Color() : next->color;
    if (next == points.end())
        return points.back().color;
    // The point before is at or below the position and the next one above it, so the two never
    // coincide and the share is well defined.
    return Lerp(next[-1].color, next->color, InverseLerp(next[-1].at, next->at, at));
}

const MemberType& TypeFor(TypeTag<Gradient>)
{
    static const ValueType<Gradient> type(ReadGradient, WriteGradient);
    return type;
}
