/*
 * Copies, compares, reads and writes maps whose value type is known only at run time. The derived
 * class reaches the entries, and the element type handles each value.
 */
#include "engine/scene/types/MapType.h"

#include "engine/files/ContentError.h"
#include "engine/scene/types/ValueType.h"

void MapType::Copy(void* to, const void* from) const
{
    Clear(to);
    for (const std::string& name : GetNames(from))
        element.Copy(At(to, name), Find(from, name));
}

bool MapType::Equal(const void* a, const void* b) const
{
    const std::vector<std::string> names = GetNames(a);
    // The names are compared first because Find would add a missing entry to the map. Only when
    // both lists agree are the values looked up.
    bool equal = names == GetNames(b);
    for (std::size_t i = 0; equal && i < names.size(); ++i)
        equal = element.Equal(Find(a, names[i]), Find(b, names[i]));
    return equal;
}

void MapType::Read(void* to, const JsonSource& from) const
{
    if (!from.json.is_object())
        Refuse("names with their values", from.json);
    // Names that the JSON doesn't mention are gone afterwards, not left at their old values.
    Clear(to);
    for (const auto& [name, value] : from.json.items())
        InField(name, [&, &name = name, &value = value] {
            element.Read(At(to, name), {value, from.root, from.owner});
        });
}

void MapType::Write(const void* from, const JsonTarget& to) const
{
    to.json = Json::object();
    for (const std::string& name : GetNames(from))
        element.Write(Find(from, name), {to.json[name], to.root});
}
