/*
 * Translates single layers and sets of layers between JSON and the engine's types. A layer is read
 * by ReadLayer and written by NameOf, a set is read by ReadMask and written by WriteMask, and the
 * two TypeFor functions bundle each pair into one shared member type. Names, numbers and the list
 * in the error text come from EACH_LAYER, so a new row there reaches them together.
 */
#include "engine/scene/Layer.h"

#include "engine/scene/types/ValueType.h"

#include <fmt/format.h>

#include <bit>
#include <charconv>

namespace
{
constexpr int count = 32;

std::string NameOf(Layer layer)
{
    switch (layer)
    {
#define LAYER(name, number)                                                                                  \
    case Layer::name:                                                                                        \
        return #name;
        EACH_LAYER(LAYER)
#undef LAYER
    }
    return std::to_string(static_cast<int>(layer));
}

[[noreturn]] void RefuseLayer(const Json& found)
{
#define LAYER(name, number) #name ", "
    Refuse("one of " EACH_LAYER(LAYER) "or a number from 0 to 31", found);
#undef LAYER
}

Layer ReadName(const std::string& name, const Json& whole)
{
    // Comparing with NameOf also accepts "5" as text for layer 5, since a layer without a name is
    // written as its number. "0" is refused, because that layer answers only to "Scenery".
    for (int layer = 0; layer < count; ++layer)
        if (name == NameOf(static_cast<Layer>(layer)))
            return static_cast<Layer>(layer);
    RefuseLayer(whole);
}

Layer ReadLayer(const Json& json)
{
    if (json.is_string())
        return ReadName(json, json);
    if (!json.is_number_integer() || json < 0 || json >= count)
        RefuseLayer(json);
    return static_cast<Layer>(json.get<int>());
}

const std::string all = "all", allBut = "all but ", comma = ", ";

LayerMask ReadMask(const Json& json)
{
    if (!json.is_string())
    {
        int bits = 0;
        TypeFor(TypeTag<int>()).Read(&bits, {json});
        return LayerMask(bits);
    }
    std::string names = json;
    if (names == all)
        return allLayers;
    const bool isInverted = names.starts_with(allBut);
    if (isInverted)
        names.erase(0, allBut.size());
    LayerMask mask;
    // "Scenery, Vehicle" is cut at 7, goes on at 9 and ends when no comma is left. Empty text
    // skips the loop and gives no layers.
    for (std::size_t begin = 0; !names.empty() && begin != std::string::npos;)
    {
        const std::size_t end = names.find(comma, begin);
        mask = mask | ReadName(names.substr(begin, end - begin), json);
        begin = end == std::string::npos ? end : end + comma.size();
    }
    return isInverted ? ~mask : mask;
}

Json WriteMask(const LayerMask& mask)
{
    if (mask == allLayers)
        return all;
    // The shorter list is written: with only FirstPerson missing, 31 bits are set, more than 16,
    // so it becomes "all but FirstPerson".
    const bool isInverted = std::popcount(mask.GetBits()) > count / 2;
    std::string names;
    for (int i = 0; i < count; ++i)
        if (const auto layer = static_cast<Layer>(i); mask.Has(layer) != isInverted)
            names += (names.empty() ? "" : comma) + NameOf(layer);
    return (isInverted ? allBut : "") + names;
}
} // namespace

const MemberType& TypeFor(TypeTag<Layer>)
{
    static const ValueType<Layer> type(ReadLayer, [](const Layer& layer) -> Json { return NameOf(layer); });
    return type;
}

const MemberType& TypeFor(TypeTag<LayerMask>)
{
    static const ValueType<LayerMask> type(ReadMask, WriteMask);
    return type;
}

Layer ToLayer(int number)
{
    if (number < 0 || number >= count)
        throw std::invalid_argument(fmt::format("there is no layer {}, but there are 0 to 31", number));
    return static_cast<Layer>(number);
}
