#pragma once

#include "core/ScriptArgument.h"
#include "engine/scene/Class.h"
#include "scripting/Bind.h"

/// One member, or several fields, of a type that scripts see. The text is what scripts write; the shape of
/// the function says the rest.
///
///     {"health armour"}                          fields that the class table lists
///     {"textComponent=writing"}                  one that scripts know by another name
///     {"const team"}                             only to be read
///     {"speed", &Actor::speed}                   a field that it doesn't list
///     {"position", &Actor::GetPosition, &Actor::SetPosition}
///     {"Damage(source, health, balance = 0)", &Actor::Damage}
///     {"Normalize()", [](Vector3& v) {...}}      one parameter more than named: the object itself
///     {"Distance(a, b)", Distance}               as many as named: static, Vector3.Distance(a, b)
///     {"Vector3(x, y, z)", ...}                  the type's own name: its constructor
///     {"*(a, d)", ...}                           an operator
///
/// Several rows of one name are forms among which the arguments choose. A parameter Actor& must be there,
/// Actor* and Ref<Actor> may be nil. Vector3& changes the script's own vector, float& comes back as a further
/// result.
struct Row
{
    Row(const char* fields) : text(fields) {}
    template <class F>
    Row(const char* text, F function) : text(text), get(Bind(function)), set(BindSetter(function))
    {
    }
    template <class F>
    requires std::is_class_v<F> Row(const char* text, F lambda) : Row(text, +lambda) {}
    template <class T, auto... usual>
    Row(const char* text, Kept<T, usual...>)
        : text(text), get(Giving<T>({&Kept<T, usual...>::Get, {.name = text}, parametersOf<>, 0, false})),
          set{&Kept<T, usual...>::Set, {.name = text}, parametersOf<T>, 1, false}
    {
        get.isIdle = true;
    }
    template <class G, class S>
    Row(const char* text, G getter, S setter) : text(text), get(Bind(getter)), set(Bind(setter))
    {
    }

    const char* text;
    Binding get, set;
};

/// The ways of scripts to the fields of one type that class tables list.
struct FieldAccess
{
    Binding get, set;
};
void AddFieldAccess(const MemberType& type, const FieldAccess& access);

template <class M>
void MakeKnown()
{
    pushToScripts<M> = [](lua_State* lua, const void* value) {
        Crossing<M>::Push(lua, *static_cast<const M*>(value));
    };
    if constexpr (std::is_class_v<M> && std::is_trivially_copyable_v<M>)
    {
        pushToScripts<M*> = [](lua_State* lua, const void* value) {
            Crossing<M>::Lend(lua, *static_cast<M* const*>(value));
        };
        pushToScripts<const M*> = [](lua_State* lua, const void* value) {
            const M* const lent = *static_cast<const M* const*>(value);
            lent ? Crossing<M>::Push(lua, *lent) : lua_pushnil(lua);
        };
    }
    if constexpr (requires { TypeFor(TypeTag<M>()); })
    {
        const Binding get = Giving<M>({&GetField<M>, {}, parametersOf<>, 0, false});
        AddFieldAccess(TypeFor(TypeTag<M>()), {get, SetterOf<M>(get)});
    }
}

/// What a type shows to scripts: Expose<Actor>("Actor") = {rows}.
struct ExposedType
{
    void operator=(std::initializer_list<Row> rows) const { AddRows(type, rows); }

    ScriptType& type;
};

/// Shows scripts a class, a struct or an enum. Base classes come first.
template <class T>
ExposedType Expose(const char* name)
{
    if constexpr (EngineObject<T>)
    {
        pushToScripts<Ref<T>> = [](lua_State* lua, const void* value) {
            PushObject(lua, scriptTypeOf<T>, static_cast<const AnyRef*>(value)->Find());
        };
        return {AddScriptType(name, &scriptTypeOf<T>, classOf<T>)};
    }
    else
    {
        ScriptType& type = AddScriptType(name, &scriptTypeOf<T>);
        MakeKnown<T>();
        if constexpr (std::is_enum_v<T>)
            AddEnumValues(type, TypeFor(TypeTag<T>()));
        return {type};
    }
}

/// A struct or a vector that consists of numbers alone, all of which have to be numbers when it gets into the
/// game.
template <class T>
ExposedType ExposeNumbers(const char* name)
{
    const ExposedType exposed = Expose<T>(name);
    exposed.type.floats = sizeof(T) / sizeof(float);
    return exposed;
}

/// An enum whose values can be combined.
template <class T>
ExposedType ExposeMask(const char* name)
{
    const ExposedType exposed = Expose<T>(name);
    exposed.type.isMask = true;
    return exposed;
}

/// Another name for some objects of a class, with members of their own. Without a test it is one for all of
/// them.
template <class T>
ExposedType ExposeKind(const char* name, bool (*isOne)(const Component& component) = nullptr)
{
    return {AddKind(name, *scriptTypeOf<T>, isOne)};
}

/// What several classes have in common. Scripts don't see it by itself.
template <class T>
ExposedType ExposeBase(const char* name)
{
    return {AddScriptType(name, nullptr, classOf<T>)};
}

/// A global name that has static members only.
inline ExposedType ExposeStatic(const char* name)
{
    return {AddScriptType(name)};
}

/// Chooses one of several functions of a name: As<float(const Vector3&)>(Length).
template <class F>
constexpr F* As(F* function)
{
    return function;
}

/// The constructor of a component, which can't do anything without its object.
template <class T>
Nowhere<T> MakeNowhere()
{
    return {};
}

/// A constructor that fills in the members in their order.
template <class T, class... A>
T Make(A... values)
{
    return {values...};
}
