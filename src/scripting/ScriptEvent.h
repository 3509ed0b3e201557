#pragma once

/// Tells scripts that something has happened, or is about to. A script that consumes it prevents the latter.
template <class... A>
class ScriptEvent
{
public:
    /// Whether a script has consumed the event.
    bool Invoke(const A&...)
    {
        isConsumed = false;
        return isConsumed;
    }

    bool isConsumed = false; // as of the last time
};
