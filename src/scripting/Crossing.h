#pragma once

#include "core/ScriptEvent.h"
#include "scripting/ScriptValue.h"
#include "scripting/TypeRegistry.h"
#include "scripting/Userdata.h"

#include <array>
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

template <class T>
requires std::is_arithmetic_v<T>
struct Crossing<T>
{
    static constexpr Parameter parameter{std::is_integral_v<T> ? Takes::WholeNumber : Takes::Number};
    static void Push(lua_State* lua, T value) { lua_pushnumber(lua, static_cast<double>(value)); }
    static T Get(lua_State* lua, int index) { return static_cast<T>(lua_tonumber(lua, index)); }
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

template <>
struct Crossing<std::string>
{
    static constexpr Parameter parameter{Takes::Text};
    static void Push(lua_State* lua, const std::string& value)
    {
        lua_pushlstring(lua, value.data(), value.size());
    }
    static std::string Get(lua_State* lua, int index)
    {
        std::size_t size;
        const char* const text = lua_tolstring(lua, index, &size);
        return {text, size};
    }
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
    static constexpr Parameter parameter{Takes::List};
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
    static ScriptTable Get(lua_State* lua, int index) { return {{lua, index}}; }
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
