#pragma once

#include "engine/scene/Ref.h"
#include "scripting/MemberTable.h"

#include <vector>

class Component;
struct ScriptType;
struct lua_State;

/// What a parameter accepts.
enum class Takes : char
{
    Anything,
    Boolean,
    Number,
    WholeNumber,
    Text,
    Name, // a text, or the number that stands for it
    Value,
    Object, // that still exists
    ObjectOrNil,
    Enum,
    List,
    Table,
    Event, // only to be read
    Result // a number that the function sets: it may be left out, and comes back as a further result
};

struct Parameter
{
    Takes takes;
    ScriptType* const* type = nullptr;
    const Parameter* parts = nullptr; // what a list consists of, or all that an event tells
    int count = 0;                    // of the latter
};

/// How to call one C++ function, or to reach a field.
struct Binding
{
    /// The object lies at self, the arguments from first on.
    using Call = int (*)(lua_State* lua, const Binding& binding, int self, int first);
    union Target
    {
        void (*function)();
        void (Object::*method)();
        std::ptrdiff_t offset;
        void* data;
        const char* name;
    };

    Call call = nullptr;
    Target target{};
    const Parameter* parameters = nullptr;
    short count = 0;
    bool isFree = true;                // not a member in C++
    bool hasSelf = false;              // its first C++ parameter is the object
    bool isField = false;              // sets a field behind its owner's back
    bool isGame = false;               // reaches the game, where numbers have to be numbers
    bool isIdle = false;               // scripts find again what they write, and that is all
    const Parameter* result = nullptr; // none: nothing comes back
};

/// A binding behind a name that scripts use.
struct Function : Binding
{
    const char* signature = "";     // "Damage(source, health = 10)"
    std::vector<double> defaults{}; // of the last parameters
    const Function* next = nullptr; // another form under the same name
};

enum class Operator : char
{
    Add,
    Subtract,
    Multiply,
    Divide,
    Negate,
    Equal,
    Construct, // Vector3(1, 2, 3)
    Count
};

/// What scripts see of one class, struct or enum.
struct ScriptType
{
    const char* name;
    ScriptType** variable = nullptr; // that C++ finds it by
    ScriptType* base = nullptr;      // members come from there, and its parameters accept this type
    ScriptType* handle = nullptr;    // the static side: what the global name stands for
    ScriptType* instances = nullptr; // in a handle: the type
    const ClassInfo* info = nullptr; // none for values
    bool (*isOne)(const Component& component) = nullptr; // for a kind that isn't a class of its own
    bool isComponent = false;
    bool isGlobal = false; // the others are only there for what classes inherit
    bool isMask = false;   // values of this enum may be combined
    int floats = 0;        // so many numbers are all that a value consists of
    int cache = 0;         // registry index: the userdata of each object, or of each value of an enum
    MemberTable members{};
    const Function* operators[static_cast<int>(Operator::Count)]{};
};

/// The type under which scripts see a C++ type.
template <class T>
inline ScriptType* scriptTypeOf = nullptr;
