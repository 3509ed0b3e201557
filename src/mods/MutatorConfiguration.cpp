/*
 * Describes the fields of a mutator's configuration page to the class system and turns their
 * values into text and back. Each kind of line adds its own members to the three that DescribeLine
 * gives to all of them. Numbers come back through ParseNumber, so unreadable text ends as 0 and
 * raises no error. GetAllFields gathers the separate lists into one list of base pointers, through
 * which callers can use any line without knowing its kind.
 */
#include "mods/MutatorConfiguration.h"

#include "engine/files/Text.h"
#include "engine/scene/Class.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>

namespace
{
/// The whole text, whatever the language of the machine; 0 if it is no number.
template <class Number>
Number ParseNumber(const std::string& text)
{
    Number number = 0;
    const char *const begin = text.data(), *const end = begin + text.size();
    const auto [stop, error] = std::from_chars(begin, end, number);
    // All three conditions must hold. For an int, "12" gives 12, but "12x" and "1.5" stop before
    // the end and give 0, as does a number too large for the type. The finite check matters for
    // floats, since from_chars accepts "inf" and "nan".
    return error == std::errc() && stop == end && std::isfinite(static_cast<double>(number)) ? number
                                                                                             : Number();
}

template <class Field>
void DescribeLine(Class<Field>& type)
{
    type.Field("id", &Field::id);
    type.Field("displayName", &Field::displayName);
    type.Field("orderPriority", &Field::orderPriority);
}
} // namespace

void MutatorConfigurationLabel::Describe(Class<MutatorConfigurationLabel>& type)
{
    DescribeLine(type);
}

void IntegerConfigurationField::Describe(Class<IntegerConfigurationField>& type)
{
    DescribeLine(type);
    type.Field("value", &IntegerConfigurationField::value);
}

std::string IntegerConfigurationField::SerializeValue() const
{
    return std::to_string(value);
}

void IntegerConfigurationField::DeserializeValue(const std::string& serializedValue)
{
    value = ParseNumber<int>(serializedValue);
}

void FloatConfigurationField::Describe(Class<FloatConfigurationField>& type)
{
    DescribeLine(type);
    type.Field("value", &FloatConfigurationField::value);
}

std::string FloatConfigurationField::SerializeValue() const
{
    // fmt writes the shortest text that reads back as the same float, so 0.1f becomes "0.1", with
    // a point in every locale. ParseNumber needs that point.
    return fmt::format("{}", value);
}

void FloatConfigurationField::DeserializeValue(const std::string& serializedValue)
{
    value = ParseNumber<float>(serializedValue);
}

void RangeConfigurationField::Describe(Class<RangeConfigurationField>& type)
{
    // Only the description is needed here: the text form of value is inherited from
    // FloatConfigurationField.
    DescribeLine(type);
    type.Field("value", &RangeConfigurationField::value);
    type.Field("min", &RangeConfigurationField::min);
    type.Field("max", &RangeConfigurationField::max);
    type.Field("wholeNumbers", &RangeConfigurationField::wholeNumbers);
}

void StringConfigurationField::Describe(Class<StringConfigurationField>& type)
{
    DescribeLine(type);
    type.Field("value", &StringConfigurationField::value);
}

void BoolConfigurationField::Describe(Class<BoolConfigurationField>& type)
{
    DescribeLine(type);
    type.Field("value", &BoolConfigurationField::value);
}

void BoolConfigurationField::DeserializeValue(const std::string& serializedValue)
{
    // Lower-casing lets the "True" that SerializeValue writes match, as well as "true". Other
    // text, "1" included, counts as false.
    value = ToLower(serializedValue) == "true";
}

void DropdownConfigurationField::Describe(Class<DropdownConfigurationField>& type)
{
    DescribeLine(type);
    type.Field("index", &DropdownConfigurationField::index);
    type.Field("labels", &DropdownConfigurationField::labels);
}

std::string DropdownConfigurationField::SerializeValue() const
{
    return std::to_string(index);
}

void DropdownConfigurationField::DeserializeValue(const std::string& serializedValue)
{
    // Text that is no number gives 0, which is the first label.
    index = ParseNumber<int>(serializedValue);
}

void MutatorConfiguration::Describe(Class<MutatorConfiguration>& type)
{
    type.Field("labels", &MutatorConfiguration::labels);
    type.Field("integers", &MutatorConfiguration::integers);
    type.Field("floats", &MutatorConfiguration::floats);
    type.Field("ranges", &MutatorConfiguration::ranges);
    type.Field("strings", &MutatorConfiguration::strings);
    type.Field("bools", &MutatorConfiguration::bools);
    type.Field("dropdowns", &MutatorConfiguration::dropdowns);
}

// The result is grouped by kind, labels first and dropdowns last. It isn't sorted by
// orderPriority; a caller that wants the order of the page has to sort it.
std::vector<MutatorConfigurationSortableField*> MutatorConfiguration::GetAllFields()
{
    std::vector<MutatorConfigurationSortableField*> all;
    // The parameter is generic because each list has another element type. The reference matters:
    // the pointers must lead to the members' own elements, not to copies.
    const auto add = [&](auto& fields) {
        for (auto& field : fields)
            all.push_back(&field);
    };
    add(labels);
    add(integers);
    add(floats);
    add(ranges);
    add(strings);
    add(bools);
    add(dropdowns);
    return all;
}
