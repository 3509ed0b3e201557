#pragma once

#include <string>
#include <utility>

struct lua_State;

/// Keeps any value of a script for as long as C++ needs it.
class ScriptValue
{
public:
    ScriptValue() = default;
    ScriptValue(lua_State* lua, int index);
    ScriptValue(const ScriptValue& other);
    ScriptValue(ScriptValue&& other) noexcept
        : reference(std::exchange(other.reference, 0)), machine(other.machine)
    {
    }
    ScriptValue& operator=(ScriptValue other) noexcept
    {
        std::swap(reference, other.reference);
        std::swap(machine, other.machine);
        return *this;
    }
    ~ScriptValue();

    explicit operator bool() const { return reference > 0; } // not nil
    void Push(lua_State* lua) const;
    bool IsTable() const;
    std::string ToText() const;
    const void* GetIdentity() const; // the same for the same table or function

private:
    int reference = 0; // in Lua's registry
    int machine = 0;   // which one: values may outlive it
};

struct ScriptTable : ScriptValue
{
};
