/*
 * Gives scripts read access to a mutator's settings and to the values in a DataContainer, both
 * looked up by string id. Small templates take the member to search as a parameter, so one body
 * serves every value type, and the tables at the end only choose the instance. A single lookup
 * that fails never throws: it logs an error with the script's position and returns an empty value,
 * so the script runs on.
 */
#include "engine/audio/AudioClip.h"
#include "engine/render/Material.h"
#include "engine/ui/drawing/Sprite.h"
#include "engine/ui/drawing/Texture.h"
#include "mods/DataContainer.h"
#include "mods/MutatorEntry.h"
#include "scripting/Expose.h"
#include "scripting/Running.h"
#include "scripting/bindings/Bindings.h"
#include "scripting/console/ScriptConsole.h"
#include "soldiers/body/ActorSkin.h"
#include "weapons/WeaponEntry.h"

#include <algorithm>

namespace
{
/// With the line of the script that has asked.
void Complain(const std::string& text)
{
    // Running::now has to be the state whose script made the call, since the position is read from
    // its call stack.
    lua_State* const lua = Running::now;
    // Level 0 is the bound function itself and level 1 its caller, the script. If Lua knows no
    // line, this pushes an empty string, so lua_tostring still has text to return.
    luaL_where(lua, 1);
    ScriptConsole::LogError(lua_tostring(lua, -1) + text);
    // Takes the position off again, so the stack is as high as before and the bound function's
    // results aren't disturbed.
    lua_pop(lua, 1);
}

// Both parameters are member pointers: fields picks the list in the configuration, value the
// member to return from the match. For dropdowns that member is the index, not the text.
template <auto fields, auto value>
auto GetSetting(const MutatorEntry& mutator, const std::string& id)
{
    const auto& all = mutator.configuration.*fields;
    // With duplicate ids the first one wins.
    const auto found = std::ranges::find(all, id, [](const auto& field) { return field.id; });
    using Value = std::remove_cvref_t<decltype((*found).*value)>;
    // The copy keeps both returns at one type, as auto needs, and leaves the script no reference
    // into the configuration.
    if (found != all.end())
        return Value((*found).*value);
    Complain("No configuration found with id " + id);
    return Value();
}

/// What scripts get for a value that isn't there.
template <class T>
T nothing{};
// Needs its own version because the general one would take whatever Quaternion{} yields; a missing
// rotation has to read as four zeros.
template <>
const Quaternion nothing<Quaternion>{0, 0, 0, 0};

// Returns a copy. The fallback is nothing<T>, for example 0 for an int, which a script can't tell
// from a stored 0 unless it asks the matching Has function.
template <class T>
T ValueOf(const DataContainer::Entries<T>& entries, const std::string& id)
{
    if (const T* const value = DataContainer::Find(entries, id))
        return *value;
    Complain("Could not get value with id " + id + ", no such value exists.");
    return nothing<T>;
}
std::optional<std::string> GetString(const DataContainer& container, const std::string& id)
{
    // Presence is noted separately because ValueOf answers a missing string with an empty one.
    // ValueOf still runs in that case, since it writes the error.
    const bool isThere = DataContainer::Find(container.strings, id);
    const std::string value = ValueOf(container.strings, id);
    return isThere ? std::optional(value) : std::nullopt;
}

template <auto entries>
auto GetValue(const DataContainer& container, const std::string& id)
{
    return ValueOf(container.*entries, id);
}

// Collects all entries with the id. A missing id isn't reported here, unlike in ValueOf.
template <auto entries>
auto GetValues(const DataContainer& container, const std::string& id)
{
    return DataContainer::FindAll(container.*entries, id);
}

template <auto entries>
bool HasValue(const DataContainer& container, const std::string& id)
{
    return DataContainer::Find(container.*entries, id) != nullptr;
}
} // namespace

void ExposeMutators()
{
    using Settings = MutatorConfiguration;

    Expose<MutatorEntry>("Mutator") = {
        {"const name", &MutatorEntry::name},
        {"const description", &MutatorEntry::description},
        {"ToString()", [](const MutatorEntry& mutator) { return "Mutator: " + mutator.name; }},
        {"GetConfigurationInt(id)", GetSetting<&Settings::integers, &IntegerConfigurationField::value>},
        {"GetConfigurationFloat(id)", GetSetting<&Settings::floats, &FloatConfigurationField::value>},
        {"GetConfigurationRange(id)", GetSetting<&Settings::ranges, &RangeConfigurationField::value>},
        {"GetConfigurationBool(id)", GetSetting<&Settings::bools, &BoolConfigurationField::value>},
        {"GetConfigurationString(id)", GetSetting<&Settings::strings, &StringConfigurationField::value>},
        {"GetConfigurationDropdown(id)",
         GetSetting<&Settings::dropdowns, &DropdownConfigurationField::index>},
    };
}

void ExposeDataContainers()
{
// Adjacent literals join into one name. KIND("GameObject", "Object", gameObjects) yields
// GetGameObject(id), GetGameObjectArray(id) and HasObject(id), which is why the Has name is a
// parameter of its own. Strings are written out below because GetString returns an optional.
#define KIND(name, has, entries)                                                                             \
    {"Get" name "(id)", GetValue<&DataContainer::entries>},                                                  \
        {"Get" name "Array(id)", GetValues<&DataContainer::entries>},                                        \
        {"Has" has "(id)", HasValue<&DataContainer::entries>}
    Expose<DataContainer>("DataContainer") = {
        KIND("Bool", "Bool", bools),
        KIND("Int", "Int", ints),
        KIND("Float", "Float", floats),
        {"GetString(id)", GetString}, // nil is none
        {"GetStringArray(id)", GetValues<&DataContainer::strings>},
        {"HasString(id)", HasValue<&DataContainer::strings>},
        KIND("Vector", "Vector", vectors),
        KIND("Rotation", "Rotation", rotations),
        KIND("Texture", "Texture", textures),
        KIND("Sprite", "Sprite", sprites),
        KIND("AudioClip", "AudioClip", audioClips),
        KIND("Material", "Material", materials),
        KIND("GameObject", "Object", gameObjects),
        KIND("ActorSkin", "ActorSkin", skins),
        KIND("WeaponEntry", "WeaponEntry", weaponEntries),
    };
#undef KIND
}
