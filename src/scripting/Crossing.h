#pragma once

#include "core/ScriptEvent.h"
#include "engine/scene/Layer.h"
#include "scripting/Limits.h"
#include "scripting/Running.h"
#include "scripting/ScriptValue.h"
#include "scripting/TypeRegistry.h"
#include "scripting/Userdata.h"

#include <array>
#include <limits>
#include <optional>
#include <string>

template <class T>
concept EngineObject = std::is_base_of_v<Object, T>;

/// How values of a C++ type get to scripts and back. Get relies on the arguments having been checked. This
/// general form is for structs: scripts get copies, functions that take a T& change the script's own copy.
template <class T>
struct Crossing
{
    static constexpr Parameter parameter{Takes::Value, &scriptTypeOf<T>};
    static void Push(lua_State* lua, const T& value) { PushBox(lua, scriptTypeOf<T>, value); }
    static T& Get(lua_State* lua, int index) { return Unbox<T>(lua, index); }

    /// A script changes its copy, which goes back when its call ends.
    static void Lend(lua_State* lua, T* value)
    {
        if (!value)
            return lua_pushnil(lua);
        static_assert(std::is_trivially_copyable_v<T>);
        NoteLoan(lua, &PushBox(lua, scriptTypeOf<T>, *value), value, sizeof(T));
    }
};

template <>
struct Crossing<bool>
{
    static constexpr Parameter parameter{Takes::Boolean};
    static void Push(lua_State* lua, bool value) { lua_pushboolean(lua, value); }
    static bool Get(lua_State* lua, int index) { return lua_toboolean(lua, index); }
};

/// The nearest whole number that there is; none of them is nearer to what isn't a number.
template <class T>
T ToWhole(double value)
{
    using Limits = std::numeric_limits<T>;
    const bool fits =
        value > static_cast<double>(Limits::min()) && value < static_cast<double>(Limits::max());
    return fits ? static_cast<T>(value) : value > 0 ? Limits::max() : Limits::min();
}

template <class T>
requires std::is_arithmetic_v<T>
struct Crossing<T>
{
    static constexpr Parameter parameter{std::is_integral_v<T> ? Takes::WholeNumber : Takes::Number};
    static void Push(lua_State* lua, T value) { lua_pushnumber(lua, static_cast<double>(value)); }
    static T Get(lua_State* lua, int index)
    {
        if constexpr (std::is_integral_v<T>)
            return ToWhole<T>(lua_tonumber(lua, index));
        else
            return static_cast<T>(lua_tonumber(lua, index));
    }
};

template <class T>
requires std::is_enum_v<T>
struct Crossing<T>
{
    static constexpr Parameter parameter{Takes::Enum, &scriptTypeOf<T>};
    static void Push(lua_State* lua, T value) { PushEnum(lua, scriptTypeOf<T>, static_cast<int>(value)); }
    static T Get(lua_State* lua, int index)
    {
        return static_cast<T>(lua_isnumber(lua, index) ? lua_tointeger(lua, index) : Unbox<int>(lua, index));
    }
};

/// Scripts know layers by their numbers, and masks as these have always been: a bit for each.
template <>
struct Crossing<Layer>
{
    static constexpr Parameter parameter{Takes::WholeNumber};
    static void Push(lua_State* lua, Layer value) { lua_pushnumber(lua, static_cast<int>(value)); }
    static Layer Get(lua_State* lua, int index) { return ToLayer(Crossing<int>::Get(lua, index)); }
};
template <>
struct Crossing<LayerMask>
{
    static constexpr Parameter parameter{Takes::WholeNumber};
    static void Push(lua_State* lua, LayerMask value)
    {
        lua_pushnumber(lua, static_cast<int>(value.GetBits()));
    }
    static LayerMask Get(lua_State* lua, int index) // bit32 gives numbers without a sign
    {
        return LayerMask(static_cast<int>(Crossing<long>::Get(lua, index)));
    }
};

template <>
struct Crossing<std::string>
{
    static constexpr Parameter parameter{Takes::Text};
    static void Push(lua_State* lua, const std::string& value)
    {
        lua_pushlstring(lua, value.data(), value.size());
    }
    static std::string Get(lua_State* lua, int index) { return GetText(lua, index); }
};

template <>
struct Crossing<const char*>
{
    static constexpr Parameter parameter{Takes::Text};
    static void Push(lua_State* lua, const char* value) { lua_pushstring(lua, value); }
    static const char* Get(lua_State* lua, int index) { return lua_tostring(lua, index); }
};

/// A parameter Actor& must be there, Actor* and Ref<Actor> may be nil.
template <EngineObject T>
struct Crossing<T>
{
    static constexpr Parameter parameter{Takes::Object, &scriptTypeOf<T>};
    static void Push(lua_State* lua, const T& value) { PushObject(lua, scriptTypeOf<T>, &value); }
    static T& Get(lua_State* lua, int index) { return static_cast<T&>(ToLiveObject(lua, index)); }
};

template <EngineObject T>
struct Crossing<T*>
{
    static constexpr Parameter parameter{Takes::ObjectOrNil, &scriptTypeOf<T>};
    static void Push(lua_State* lua, const T* value) { PushObject(lua, scriptTypeOf<T>, value); }
    static T* Get(lua_State* lua, int index) { return static_cast<T*>(ToObject(lua, index)); }
};

template <class T>
struct Crossing<Ref<T>> // works for classes that are only declared
{
    static constexpr Parameter parameter{Takes::ObjectOrNil, &scriptTypeOf<T>};
    static void Push(lua_State* lua, const Ref<T>& value) { PushObject(lua, scriptTypeOf<T>, value.Find()); }
    static Ref<T> Get(lua_State* lua, int index)
    {
        Ref<T> value;
        static_cast<AnyRef&>(value) = AnyRef(ToObject(lua, index));
        return value;
    }
};

void CheckElement(lua_State* lua, const Parameter& wanted, int position); // the element on top of the stack

void PushEvent(lua_State* lua, const AnyScriptEvent& event);

template <class T>
struct Crossing<std::optional<T>> // read only: nothing is nil
{
    static void Push(lua_State* lua, const std::optional<T>& value)
    {
        value ? Crossing<T>::Push(lua, *value) : lua_pushnil(lua);
    }
};

template <class List>
void PushList(lua_State* lua, const List& values)
{
    lua_createtable(lua, static_cast<int>(values.size()), 0);
    for (int i = 0; const auto& value : values)
    {
        Crossing<std::remove_cvref_t<decltype(value)>>::Push(lua, value);
        lua_rawseti(lua, -2, ++i);
    }
}

template <class T, std::size_t count>
struct Crossing<std::array<T, count>> // read only
{
    static void Push(lua_State* lua, const std::array<T, count>& values) { PushList(lua, values); }
};

/// Scripts get a fresh table with every read.
template <class T>
struct Crossing<std::vector<T>>
{
    static constexpr Parameter parameter{Takes::List, nullptr, &Crossing<T>::parameter};
    static void Push(lua_State* lua, const std::vector<T>& values) { PushList(lua, values); }
    static std::vector<T> Get(lua_State* lua, int index)
    {
        std::vector<T> values;
        for (int i = 1; lua_rawgeti(lua, index, i), !lua_isnil(lua, -1); ++i, lua_pop(lua, 1))
        {
            CheckElement(lua, Crossing<T>::parameter, i);
            values.push_back(Crossing<T>::Get(lua, -1));
        }
        lua_pop(lua, 1);
        CountBytes(lua, values.size() * sizeof(T));
        return values;
    }
};

template <>
struct Crossing<ScriptValue>
{
    static constexpr Parameter parameter{Takes::Anything};
    static void Push(lua_State* lua, const ScriptValue& value) { value.Push(lua); }
    static ScriptValue Get(lua_State* lua, int index) { return {lua, index}; }
};

template <>
struct Crossing<ScriptTable>
{
    static constexpr Parameter parameter{Takes::Table};
    static void Push(lua_State* lua, const ScriptTable& value) { value.Push(lua); }
    static ScriptTable Get(lua_State* lua, int index) { return {{lua, index}}; }
};

/// A table of the script's own, whose elements a function replaces.
template <class T>
class Filled
{
public:
    explicit Filled(const ScriptTable& table) : table(table) {}

    template <class List>
    void operator=(const List& values) const
    {
        lua_State* const lua = Running::now;
        table.Push(lua);
        int count = 0;
        for (const T& value : values)
        {
            Crossing<T>::Push(lua, value);
            lua_rawseti(lua, -2, ++count);
        }
        for (std::size_t old = lua_rawlen(lua, -1); static_cast<int>(old) > count; --old)
        {
            lua_pushnil(lua);
            lua_rawseti(lua, -2, static_cast<int>(old));
        }
        lua_pop(lua, 1);
    }

private:
    ScriptTable table;
};

template <class T>
struct Crossing<Filled<T>>
{
    static constexpr Parameter parameter{Takes::Table};
    static Filled<T> Get(lua_State* lua, int index) { return Filled<T>({{lua, index}}); }
};

/// What Camera() gives scripts: an object that lies nowhere. Whatever they ask of it fails.
template <class T>
struct Nowhere
{
};
template <class T>
struct Crossing<Nowhere<T>>
{
    static void Push(lua_State* lua, Nowhere<T>) { PushBox(lua, scriptTypeOf<T>, AnyRef()); }
};

template <>
struct Crossing<const ScriptType*> // a type or its name; none for anything else
{
    static constexpr Parameter parameter{Takes::Anything};
    static void Push(lua_State* lua, const ScriptType* value) { PushType(lua, value); }
    static const ScriptType* Get(lua_State* lua, int index) { return ToType(lua, index); }
};

template <class... A>
struct Crossing<ScriptEvent<A...>> // read only
{
    static void Push(lua_State* lua, const ScriptEvent<A...>& value) { PushEvent(lua, value); }
};

/// What scripts get when the game gives them a value of this type, for whoever reads about it.
template <class T>
constexpr Parameter answer{Takes::Anything};
template <class T>
requires requires
{
    Crossing<T>::parameter;
}
constexpr Parameter answer<T> = Crossing<T>::parameter;
template <class T>
constexpr Parameter answer<std::optional<T>> = answer<T>;
template <class T>
constexpr Parameter answer<Nowhere<T>>{Takes::Object, &scriptTypeOf<T>};
template <class T, std::size_t count>
constexpr Parameter answer<std::array<T, count>>{Takes::List, nullptr, &answer<T>};

template <class... A>
constexpr Parameter told[sizeof...(A) + 1] = {answer<std::remove_cv_t<std::remove_pointer_t<A>>>..., {}};
template <class... A>
constexpr Parameter answer<ScriptEvent<A...>>{Takes::Event, nullptr, told<A...>, sizeof...(A)};
