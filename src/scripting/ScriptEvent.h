#pragma once

#include "engine/scene/Ref.h"

#include <functional>
#include <vector>

class Component;

/// What all script events share.
class AnyScriptEvent
{
public:
    void Consume() { isConsumed = true; }

    static AnyScriptEvent* FindCurrent() { return delivering.empty() ? nullptr : delivering.back(); }

    bool isConsumed = false; // as of the last time

protected:
    /// Scripts may answer an event with another one, but not for ever.
    class Delivery
    {
    public:
        explicit Delivery(AnyScriptEvent& event);
        ~Delivery() { delivering.pop_back(); }
        Delivery(const Delivery&) = delete;
    };
    static bool IsTooDeep();

private:
    static inline std::vector<AnyScriptEvent*> delivering; // each inside the one before
};

/// Tells scripts that something has happened, or is about to. A script that consumes it prevents the latter.
template <class... A>
class ScriptEvent : public AnyScriptEvent
{
public:
    using Listener = std::function<void(const A&...)>;

    /// It goes with its owner.
    void AddListener(Component& owner, Listener listener)
    {
        std::erase_if(listeners, [](const Entry& entry) { return !entry.owner; });
        listeners.push_back({Ref<Component>(owner), std::move(listener)});
    }

    bool HasListeners() const { return !listeners.empty(); }

    /// Whether a script has consumed the event. What a listener throws ends the delivery.
    bool Invoke(const A&... arguments)
    {
        if (listeners.empty())
            return isConsumed = false;
        if (IsTooDeep())
            return isConsumed;
        const Delivery delivery(*this);
        isConsumed = false;
        for (const Entry& entry : std::vector(listeners)) // they may add and remove some
            if (entry.owner)
                entry.hear(arguments...);
        return isConsumed;
    }

private:
    struct Entry
    {
        Ref<Component> owner;
        Listener hear;
    };
    std::vector<Entry> listeners;
};
