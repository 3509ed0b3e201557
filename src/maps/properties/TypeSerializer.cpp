/*
 * Turns property values into text and back, with a pair of functions for each supported type. Find
 * picks the pair from a table, and callers then use its two function pointers. Reading gives an
 * empty optional where a function refuses the text, so a bad value can be told from a real one
 * such as 0 or False. Only materials need the list passed to every reader; the others ignore it.
 */
#include "maps/properties/TypeSerializer.h"

#include "engine/content/Record.h"
#include "engine/files/ContentError.h"
#include "engine/files/Text.h"
#include "engine/math/Color.h"
#include "maps/ground/MaterialList.h"
#include "maps/records/Places.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace
{
using Value = std::optional<AnyValue>;

std::string Trim(const std::string& text)
{
    // Text of nothing but blanks gives an empty string. In "  12 " the first kept character is at
    // 2 and the last at 3, so 3 + 1 - 2 = 2 characters remain.
    constexpr const char* blanks = " \t\n\v\f\r";
    const std::size_t first = text.find_first_not_of(blanks);
    return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(blanks) + 1 - first);
}

std::string FromBool(const AnyValue& value)
{
    return value.As<bool>() ? "True" : "False";
}

Value ToBool(const std::string& text, const MaterialList*)
{
    // Case and outer blanks don't matter, so " TRUE" is read, but "1" and "yes" give no value.
    const std::string word = ToLower(Trim(text));
    return word == "true" ? Value(true) : word == "false" ? Value(false) : Value();
}

/// The whole text must be a number. A sign may stand before it.
template <class V>
Value ToNumber(const std::string& from, const MaterialList*)
{
    // For float and double "1,250.5" becomes 1250.5. For int the comma stays, parsing stops at it
    // and "1,250" is refused.
    std::string text = Trim(from);
    if (std::is_floating_point_v<V>)
        std::erase(text, ','); // between groups of digits
    // from_chars takes a minus but no plus, so a plus is removed first. "+-5" keeps its plus and
    // is refused; without the second test it would pass as -5.
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.erase(0, 1);
    V number{};
    const char* const end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, number);
    // Refuses empty text, numbers too large for the type and anything left over, as in "12m".
    // from_chars also accepts "inf" and "nan", which the last test keeps out.
    if (error != std::errc() || rest != end || !std::isfinite(static_cast<double>(number)))
        return {};
    return Value(number);
}

std::string FromInt(const AnyValue& value)
{
    return std::to_string(value.As<int>());
}
std::string FromFloat(const AnyValue& value)
{
    // Seven significant digits write 0.1f as 0.1 and not as 0.100000001. Large values get an
    // exponent, which ToNumber can read.
    return fmt::format("{:.7G}", value.As<float>());
}
std::string FromDouble(const AnyValue& value)
{
    return fmt::format("{:.15G}", value.As<double>());
}

std::string FromText(const AnyValue& value)
{
    return value.As<std::string>();
}
Value ToText(const std::string& text, const MaterialList*)
{
    // Neither trimmed nor refused: blanks and empty text are values of a string too.
    return Value(text);
}

/// What is no record counts as no value.
template <class R>
std::optional<R> ReadIf(const std::string& json)
try
{
    return ReadRecord<R>(json);
}
catch (const ContentError&)
{
    return {};
}

std::string FromColor(const AnyValue& value)
{
    // Channels are handed over as they are; the limit to 0 and 1 comes in ToColor, when the text
    // is read.
    return PrintRecord(ColorDataV1(value.As<Color>()));
}
Value ToColor(const std::string& text, const MaterialList*)
{
    const auto read = ReadIf<ColorDataV1>(text);
    return read ? Value(read->ToColor()) : Value();
}

std::string FromVector(const AnyValue& value)
{
    return PrintRecord(VectorDataV1(value.As<Vector3>()));
}
Value ToVector(const std::string& text, const MaterialList*)
{
    const auto read = ReadIf<VectorDataV1>(text);
    return read ? Value(Vector3(*read)) : Value();
}

std::string FromMaterial(const AnyValue& value)
{
    const Ref<MapEditorMaterial> material = value.As<Ref<MapEditorMaterial>>();
    return material ? material->guid : "";
}
Value ToMaterial(const std::string& text, const MaterialList* materials)
{
    // Without a list no material can be found, so the text gives no value, just as with an unknown
    // material.
    const Ref<MapEditorMaterial> found = materials ? materials->FindOrNull(text) : nullptr;
    return found ? Value(found) : Value();
}

std::string FromSound(const AnyValue& value)
{
    return value.As<AudioAsset>().id.guid;
}
Value ToSound(const std::string& text, const MaterialList*)
{
    return Value(AssetTable::GetAudioClip({text}));
}
} // namespace

const TypeSerializer* TypeSerializer::Find(const MemberType& type)
{
    static const TypeSerializer all[] = {
        {&TypeFor(TypeTag<bool>()), FromBool, ToBool},
        {&TypeFor(TypeTag<int>()), FromInt, ToNumber<int>},
        {&TypeFor(TypeTag<float>()), FromFloat, ToNumber<float>},
        {&TypeFor(TypeTag<double>()), FromDouble, ToNumber<double>},
        {&TypeFor(TypeTag<std::string>()), FromText, ToText},
        {&TypeFor(TypeTag<Color>()), FromColor, ToColor},
        {&TypeFor(TypeTag<Vector3>()), FromVector, ToVector},
        {&TypeFor(TypeTag<Ref<MapEditorMaterial>>()), FromMaterial, ToMaterial},
        {&TypeFor(TypeTag<AudioAsset>()), FromSound, ToSound},
    };
    // Types are compared by address, so this relies on TypeFor giving the same object for a type
    // each time. The table is static, which keeps the returned row valid after the call.
    const auto found = std::ranges::find(all, &type, &TypeSerializer::serializedType);
    return found == std::end(all) ? nullptr : found;
}
