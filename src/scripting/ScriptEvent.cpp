/*
 * Tracks which events are being delivered inside one another, and refuses to go deeper when 101
 * are under way; with 100, one more still passes.
 */
#include "scripting/ScriptEvent.h"

#include "engine/platform/Log.h"

AnyScriptEvent::Delivery::Delivery(AnyScriptEvent& event)
{
    delivering.push_back(&event);
}

bool AnyScriptEvent::IsTooDeep()
{
    constexpr std::size_t deepest = 100;
    if (delivering.size() <= deepest)
        return false;
    Log(LogKind::Error,
        "Event Call Stack is full, escaping event callback. If you see this message, one or more "
        "scripts generated an event feedback loop.");
    return true;
}
