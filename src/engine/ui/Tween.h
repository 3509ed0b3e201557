#pragma once

#include "engine/scene/Component.h"

#include <utility>

struct Curve;

/// How a change goes on.
struct Pace
{
    float seconds = 0.15f, delay = 0;
    bool inRealTime = true, loops = false;
    const Curve* curve = nullptr; // from 0 to 1 over the time from 0 to 1; none: fast at first, then slower
};

/// Changes that go on by themselves, once a frame, until they are done or their owner is gone.
class Tween
{
public:
    /// Calls show(share) with a share that goes from 0 to 1.
    template <class Show>
    static void Run(Component& owner, const Pace& pace, Show show)
    {
        struct Made final : Tween
        {
            explicit Made(Show show) : show(std::move(show)) {}
            void Change(float share) override { show(share); }
            Show show;
        };
        Start(new Made(std::move(show)), owner, pace, nullptr);
    }

    /// Leads a field of the owner to a value, from wherever it is. A later call for that field takes its
    /// place.
    static void Lead(Component& owner, float& field, float target, const Pace& pace = {});
    static void Stop(Component& owner);

    static void Update();

    virtual ~Tween() = default;

protected:
    virtual void Change(float share) = 0;

private:
    static void Start(Tween* tween, Component& owner, const Pace& pace, const float* field);
    bool Step(); // false: that was the last one
    double GetNow() const;

    Ref<Component> owner;
    Pace pace;
    double start = 0;
    const float* field = nullptr;
};
