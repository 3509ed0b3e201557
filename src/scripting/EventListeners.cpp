/*
 * Delivers script events to their listeners, in the order in which these were added.
 * AnyScriptEvent creates its EventListeners on first use and passes calls on to it. Each Delivery
 * puts its event on a shared stack for GetCurrent and counts the deliveries that run. Until that
 * count is back at zero, removed listeners only lose their owner and stay in the list, since
 * erasing would shift the indexes that Deliver goes by.
 */
#include "scripting/EventListeners.h"

#include "core/ScriptEvent.h"
#include "scripting/ScriptError.h"
#include "scripting/ScriptedBehaviour.h"
#include "scripting/console/ScriptConsole.h"

#include <algorithm>

namespace
{
std::vector<EventListeners*> delivering; // each inside the one before
} // namespace

class EventListeners::Delivery
{
public:
    explicit Delivery(EventListeners& event) : event(event)
    {
        delivering.push_back(&event);
        ++event.deliveries;
    }
    ~Delivery()
    {
        delivering.pop_back();
        // Only the outermost delivery of this event erases.
        if (event && --event->deliveries == 0)
            std::erase_if(event->listeners, [](const Listener& listener) { return !listener.owner; });
    }
    Delivery(const Delivery&) = delete;

    const Ref<EventListeners> event; // a listener may end whom it belongs to
};

EventListeners& EventListeners::GetCurrent()
{
    if (delivering.empty())
        throw ScriptError("The ScriptEvent callstack is empty");
    return *delivering.back();
}

void EventListeners::Add(Component& owner, std::function<void(const ScriptArguments&)> hear)
{
    if (deliveries == 0)
        std::erase_if(listeners, [](const Listener& listener) { return !listener.owner; });
    listeners.push_back({owner, std::move(hear), {}, {}});
}

EventListeners::Listener* EventListeners::Find(const ScriptedBehaviour& behaviour, const std::string& method)
{
    // A removed listener has no owner and so never matches, which lets a script add the same
    // method again.
    const auto found = std::ranges::find_if(listeners, [&](const Listener& listener) {
        return listener.owner.Find() == &behaviour && listener.method == method;
    });
    return found == listeners.end() ? nullptr : &*found;
}

void EventListeners::AddScript(const ScriptValue& script, const std::string& method, const ScriptValue& data)
{
    ScriptedBehaviour& behaviour = ScriptedBehaviour::FromSelf(script);
    const ScriptValue& function = behaviour.GetMethod(method);
    if (!function)
        throw ScriptError("cannot find method '" + method + "'");
    // A second call for the same method changes nothing, not even the data.
    if (Find(behaviour, method))
        return;
    Add(behaviour,
        [&behaviour, &function](const ScriptArguments& arguments) { behaviour.Call(function, arguments); });
    listeners.back().method = method;
    listeners.back().data = data;
}

void EventListeners::RemoveScript(const ScriptValue& script, const std::string& method)
{
    if (Listener* const listener = Find(ScriptedBehaviour::FromSelf(script), method))
        listener->owner = {};
}

bool EventListeners::Deliver(const ScriptArguments& arguments)
{
    constexpr std::size_t deepest = 100;
    // Deliveries of all events count together: with 100 running another still starts, with 101 it
    // is refused.
    if (delivering.size() > deepest)
    {
        ScriptConsole::LogError(
            "Event Call Stack is full, escaping event callback. If you see this message, one "
            "or more scripts generated an event feedback loop.");
        return isConsumed;
    }
    const Delivery delivery(*this);
    isConsumed = false;
    // The count is fixed beforehand, so listeners added meanwhile wait for the next delivery.
    // Consuming the event doesn't stop the loop. delivery.event is tested first, because a
    // listener may have destroyed this object.
    for (std::size_t i = 0, count = listeners.size(); delivery.event && i < count; ++i)
        if (const Listener& listener = listeners[i]; listener.owner)
        {
            currentData = listener.data;
            listener.hear(arguments);
        }
    return delivery.event && isConsumed;
}

AnyScriptEvent::~AnyScriptEvent()
{
    delete listeners;
}

EventListeners& AnyScriptEvent::GetListeners() const
{
    return *(listeners ? listeners : listeners = new EventListeners);
}

void AnyScriptEvent::Consume()
{
    GetListeners().isConsumed = true;
}

// Removed listeners that haven't been erased yet still count.
bool AnyScriptEvent::HasListeners() const
{
    return listeners && !listeners->IsEmpty();
}

void AnyScriptEvent::Listen(Component& owner, std::function<void(const ScriptArguments&)> hear)
{
    GetListeners().Add(owner, std::move(hear));
}

// Needs an existing list, so HasListeners must have been true or GetListeners called before.
bool AnyScriptEvent::Deliver(const ScriptArguments& arguments)
{
    return listeners->Deliver(arguments);
}
