#pragma once

#include "core/ScriptArgument.h"
#include "engine/scene/Ref.h"
#include "scripting/ScriptValue.h"

#include <deque>
#include <functional>

class Component;
class ScriptedBehaviour;

/// Who listens to a script event. Scripts know it as ScriptEvent.
class EventListeners : public Object
{
public:
    void Add(Component& owner, std::function<void(const ScriptArguments&)> hear);
    void AddScript(const ScriptValue& script, const std::string& method, const ScriptValue& data);
    void RemoveScript(const ScriptValue& script, const std::string& method);

    bool IsEmpty() const { return listeners.empty(); }
    bool Deliver(const ScriptArguments& arguments); // whether it was consumed

    static EventListeners& GetCurrent(); // throws outside of events
    ScriptValue GetListenerData() const { return currentData; }

    bool isConsumed = false; // as of the last time

private:
    struct Listener
    {
        Ref<Component> owner; // none: it was removed
        std::function<void(const ScriptArguments&)> hear;
        std::string method;
        ScriptValue data;
    };
    class Delivery;
    Listener* Find(const ScriptedBehaviour& behaviour, const std::string& method);

    std::deque<Listener> listeners; // stay in place while others are added
    ScriptValue currentData;
    int deliveries = 0; // that run now
};
