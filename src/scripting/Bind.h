/*
 * Makes a Binding from a C++ function, method, field, variable or lambda, so that scripts can use
 * it. Bind erases the type of the target and stores beside it a piece of code, such as
 * CallFunction or GetField, that knows the type and restores it. That code reads arguments through
 * Crossing, does the work, pushes the result and returns how many results there are. BindSetter
 * makes the counterpart that writes, where writing is possible.
 */
#pragma once

#include "scripting/Crossing.h"

#include <memory>

// Without const and reference, const T& and T share one description.
template <class A>
constexpr Parameter parameterOf = Crossing<std::remove_cvref_t<A>>::parameter;
template <>
constexpr Parameter parameterOf<float&>{Takes::Result};

// The extra element avoids an array of length zero when there are no parameters; the count in the
// Binding leaves it out.
template <class... A>
inline constexpr Parameter parametersOf[sizeof...(A) + 1] = {parameterOf<A>..., Parameter{Takes::Anything}};

/// Numbers that a function sets: float& parameters. They come back as further results.
template <class... A>
inline constexpr int resultsAmong = (0 + ... + std::is_same_v<A, float&>);

template <class A>
decltype(auto) Get(lua_State* lua, int index, [[maybe_unused]] float* numbers)
{
    // The function gets a reference into numbers, at the same index as on the Lua stack, so what
    // it writes can be found there after the call.
    if constexpr (std::is_same_v<A, float&>)
        return (numbers[index] = static_cast<float>(lua_tonumber(lua, index)));
    else
        return Crossing<std::remove_cvref_t<A>>::Get(lua, index);
}

constexpr int mostArguments = 16;

// The following code exists once for each list of parameter types, not for each function.
template <class R, class... A, int... I>
int CallFunction(lua_State* lua, const Binding& binding, int self, int first,
                 std::integer_sequence<int, I...>)
{
    // Must be exactly the type that Bind erased; calling through another would be undefined.
    const auto function = reinterpret_cast<R (*)(A...)>(binding.target.function);
    // With hasSelf the first parameter is the object and comes from self. If first is 2, start is
    // 1, and the second parameter is read at 2 as it should be.
    const int start = first - binding.hasSelf;
    // Allows up to 11 parameters, which leaves room in numbers for a list that doesn't begin at
    // index 0.
    static_assert(sizeof...(A) + 4 < mostArguments);
    float numbers[resultsAmong<A...> ? mostArguments : 1];
    if constexpr (std::is_void_v<R>)
        function(Get<A>(lua, I == 0 && binding.hasSelf ? self : start + I, numbers)...);
    else
        Crossing<std::remove_cvref_t<R>>::Push(
            lua, function(Get<A>(lua, I == 0 && binding.hasSelf ? self : start + I, numbers)...));
    // Only after the call do numbers hold their results, and they follow the function's own.
    if constexpr (resultsAmong < A... >> 0)
        PushNumbers(lua, binding, first, numbers);
    // A function that returns a bool and sets one float& gives 2.
    return !std::is_void_v<R> + resultsAmong<A...>;
}
template <class R, class... A>
int CallFunction(lua_State* lua, const Binding& binding, int self, int first)
{
    return CallFunction<R, A...>(lua, binding, self, first, std::make_integer_sequence<int, sizeof...(A)>());
}

template <class T, class R, class... A, int... I>
int CallMethod(lua_State* lua, const Binding& binding, int self, int first, std::integer_sequence<int, I...>)
{
    const auto method = __builtin_bit_cast(R(T::*)(A...), binding.target.method);
    // Reads the object as T, which for engine objects is Object, whatever their class.
    T& object = Crossing<T>::Get(lua, self);
    if constexpr (std::is_void_v<R>)
        return (object.*method)(Get<A>(lua, first + I, nullptr)...), 0;
    else
        return Crossing<std::remove_cvref_t<R>>::Push(lua,
                                                      (object.*method)(Get<A>(lua, first + I, nullptr)...)),
               1;
}
template <class T, class R, class... A>
int CallMethod(lua_State* lua, const Binding& binding, int self, int first)
{
    static_assert(resultsAmong<A...> == 0, "write a function that takes the object");
    return CallMethod<T, R, A...>(lua, binding, self, first, std::make_integer_sequence<int, sizeof...(A)>());
}

template <class M>
int GetField(lua_State* lua, const Binding& binding, int self, int)
{
    Crossing<M>::Push(lua, *static_cast<M*>(FindField(lua, binding, self)));
    return 1;
}

template <class M>
int SetField(lua_State* lua, const Binding& binding, int self, int first)
{
    *static_cast<M*>(FindField(lua, binding, self)) = Crossing<M>::Get(lua, first);
    return 0;
}

// Records what kind of value comes back; for void, result stays as it was.
template <class R>
Binding Giving(Binding binding)
{
    if constexpr (!std::is_void_v<R>)
        binding.result = &answer<std::remove_cvref_t<R>>;
    return binding;
}

template <class R, class... A>
Binding Bind(R (*function)(A...))
{
    return Giving<R>(
        {&CallFunction<R, A...>, {reinterpret_cast<void (*)()>(function)}, parametersOf<A...>, sizeof...(A)});
}

/// All objects share one copy of the code.
template <class T>
using CodeOwner = std::conditional_t<EngineObject<T>, Object, T>;

template <class T, class R, class... A>
Binding Bind(R (T::*method)(A...))
{
    // Casting to a method of the base lets classes with the same signature share one CallMethod.
    // The object passed later really has to be a T, as nothing here checks it.
    const auto erased = static_cast<R (CodeOwner<T>::*)(A...)>(method);
    return Giving<R>({&CallMethod<CodeOwner<T>, R, A...>,
                      {.method = __builtin_bit_cast(void(Object::*)(), erased)},
                      parametersOf<A...>,
                      sizeof...(A),
                      false});
}

// A const method has a type of its own, which the form above doesn't match.
template <class T, class R, class... A>
Binding Bind(R (T::*method)(A...) const)
{
    const auto erased = static_cast<R (CodeOwner<T>::*)(A...) const>(method);
    return Giving<R>({&CallMethod<CodeOwner<T>, R, A...>,
                      {.method = __builtin_bit_cast(void(Object::*)(), erased)},
                      parametersOf<A...>,
                      sizeof...(A),
                      false});
}

template <class T, class M>
requires std::is_object_v<M> Binding Bind(M T::*field)
{
    return Giving<M>(
        {&GetField<M>, {.offset = __builtin_bit_cast(std::ptrdiff_t, field)}, parametersOf<>, 0, false});
}

template <class M>
requires std::is_object_v<M> Binding Bind(M* variable)
{
    return Giving<M>({&GetField<M>, {.data = variable}, parametersOf<>});
}

template <class F>
requires std::is_class_v<F> Binding Bind(F lambda)
{
    // The plus turns a lambda into a function pointer, which works only if it captures nothing.
    return Bind(+lambda);
}

/// What scripts have written into settings that the engine has no use for.
const void* FindKept(const Object& owner, const char* member); // none: nothing yet
// The shared_ptr<void> still destroys the value as the type it was made with.
void Keep(const Object& owner, const char* member, std::shared_ptr<void> value);

template <class T>
T ReadKept(const Object& owner, const char* member, const T& usual)
{
    const void* const kept = FindKept(owner, member);
    // Nothing checks the type, so a member has to be read as the same T that it was written with.
    return kept ? *static_cast<const T*>(kept) : usual;
}
template <class T>
void WriteKept(const Object& owner, const char* member, const T& value)
{
    Keep(owner, member, std::make_shared<T>(value));
}

/// Such a setting, with its usual value: {"lightmapIndex", Kept<int, -1>()}.
template <class T, auto... usual>
struct Kept
{
    static int Get(lua_State* lua, const Binding& binding, int self, int)
    {
        // With no usual value given, T{} is the default.
        Crossing<T>::Push(lua, ReadKept(ToLiveObject(lua, self), binding.target.name, T{usual...}));
        return 1;
    }
    static int Set(lua_State* lua, const Binding& binding, int self, int first)
    {
        WriteKept<T>(ToLiveObject(lua, self), binding.target.name, Crossing<T>::Get(lua, first));
        return 0;
    }
};

template <class M>
Binding SetterOf(Binding getter)
{
    // Anything that can't be read from Lua or assigned, such as a const field, gets an empty
    // Binding. Otherwise the setter takes its target from the getter, so both reach the same
    // place.
    if constexpr (requires { Crossing<M>::parameter; } && std::is_copy_assignable_v<M>)
        return {&SetField<M>, getter.target, parametersOf<M>, 1, getter.isFree, false, true};
    else
        return {};
}

// Chosen only when no other form matches, so functions, methods and lambdas end up without a
// setter.
inline Binding BindSetter(...)
{
    return {};
}

template <class T, class M>
requires std::is_object_v<M> Binding BindSetter(M T::*field)
{
    return SetterOf<M>(Bind(field));
}

template <class M>
requires std::is_object_v<M> Binding BindSetter(M* variable)
{
    return SetterOf<M>(Bind(variable));
}
