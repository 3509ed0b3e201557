/*
 * Lets scripts listen to a widget's own events. Reading such a field runs GetWidgetEvent, which
 * finds the live widget and the event in it, then asks the cache on the widget's object for the
 * matching script event. The first request makes that event and subscribes it to the widget's;
 * later ones get the same event back.
 */
#pragma once

#include "core/ScriptEvent.h"
#include "engine/scene/Event.h"
#include "scripting/Bind.h"

#include <memory>
#include <unordered_map>

/// On a widget's object: the script events that stand for the widget's own.
class ScriptEventCache : public Component
{
public:
    static ScriptEventCache& Of(Component& widget);

    template <class... A, class E>
    const AnyScriptEvent& Find(E& event)
    {
        std::shared_ptr<AnyScriptEvent>& known = events[&event];
        if (!known)
        {
            const auto made = std::make_shared<ScriptEvent<A...>>();
            // The listener holds a bare pointer, while the map owns the script event.
            event.AddListener(*this, [made = made.get()](const A&... value) { made->Invoke(value...); });
            known = made;
        }
        return *known;
    }

private:
    std::unordered_map<const AnyEvent*, std::shared_ptr<AnyScriptEvent>> events;
};

template <class A>
int GetWidgetEvent(lua_State* lua, const Binding& binding, int self, int)
{
    auto& widget = static_cast<Component&>(ToLiveObject(lua, self));
    auto& event = *static_cast<Event<A>*>(FindField(lua, binding, self));
    if constexpr (std::is_void_v<A>)
        PushEvent(lua, ScriptEventCache::Of(widget).Find<>(event));
    else
        PushEvent(lua, ScriptEventCache::Of(widget).Find<A>(event));
    return 1;
}

template <class A>
constexpr Parameter widgetAnswer = answer<ScriptEvent<A>>;
template <>
constexpr Parameter widgetAnswer<void>{Takes::Event};

/// {"onClick", &Button::onClick}
template <class T, class A>
Binding Bind(Event<A> T::*field)
{
    // A pointer to a data member is stored as its offset, which FindField adds to the widget's
    // address.
    return {.call = &GetWidgetEvent<A>,
            .target = {.offset = __builtin_bit_cast(std::ptrdiff_t, field)},
            .parameters = parametersOf<>,
            .isFree = false,
            .result = &widgetAnswer<A>};
}
template <class T, class A>
Binding BindSetter(Event<A> T::*)
{
    // An event can't be assigned, so its setter stays empty.
    return {};
}
