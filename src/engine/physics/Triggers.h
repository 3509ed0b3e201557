#pragma once

class Collider;

/// Looks after each step who is in which trigger, and tells the TriggerListeners.
class Triggers
{
public:
    static void Add(Collider& trigger);
    static void Remove(Collider& trigger);
    static void Report();
};
