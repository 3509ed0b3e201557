#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"

/// Ends its object after a while.
class Lifetime : public Behaviour
{
public:
    static void Describe(Class<Lifetime>& type);

    void Start() override;
    void Update() override;

    float lifetime = 1; // seconds

private:
    TimedAction lifetimeAction{1};
};

/// Ends its object after a while, even if it is inactive by then.
class AutoDestroy : public Behaviour
{
public:
    static void Describe(Class<AutoDestroy>& type);

    void Start() override;

    float duration = 10; // seconds
};
