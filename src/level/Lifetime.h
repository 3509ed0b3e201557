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
