#pragma once

#include "core/ScriptArgument.h"

#include <functional>

class Component;
class EventListeners;

/// What all script events share.
class AnyScriptEvent
{
public:
    AnyScriptEvent() = default;
    AnyScriptEvent(const AnyScriptEvent&) = delete;
    ~AnyScriptEvent();

    void Consume();
    bool HasListeners() const;
    EventListeners& GetListeners() const; // what scripts hold in their hands

protected:
    void Listen(Component& owner, std::function<void(const ScriptArguments&)> hear);
    bool Deliver(const ScriptArguments& arguments);

private:
    mutable EventListeners* listeners = nullptr; // there from when somebody asks: most events never need any
};

/// Tells scripts that something has happened, or is about to. A script that consumes it prevents the latter.
template <class... A>
class ScriptEvent : public AnyScriptEvent
{
public:
    /// It goes with its owner.
    void AddListener(Component& owner, std::function<void(const A&...)> listener)
    {
        Listen(owner, [hear = std::move(listener)]([[maybe_unused]] const ScriptArguments& arguments) {
            [&]<std::size_t... i>(std::index_sequence<i...>)
            {
                hear(*static_cast<const A*>(arguments.begin()[i].value)...);
            }
            (std::index_sequence_for<A...>());
        });
    }

    /// Whether a script has consumed the event.
    bool Invoke(const A&... arguments)
    {
        return HasListeners() && Deliver({{pushToScripts<A>, &arguments}...});
    }
};
