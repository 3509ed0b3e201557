#pragma once

#include "engine/math/Maths.h"
#include "engine/scene/Time.h"

/// A timer, kept by value. One that was never started counts as done.
class TimedAction
{
public:
    explicit TimedAction(float lifetime, bool unscaledTime = false)
        : lifetime(lifetime), unscaledTime(unscaledTime)
    {
    }

    void Start()
    {
        lied = false;
        end = GetTime() + lifetime;
    }
    void StartLifetime(float seconds)
    {
        lifetime = seconds;
        Start();
    }
    void Stop()
    {
        lied = true;
        end = 0;
    }

    double GetTime() const { return unscaledTime ? Time::realNow : Time::now; }
    double GetEnd() const { return end; }
    float Remaining() const { return static_cast<float>(end - GetTime()); } // below 0 after the end
    float Elapsed() const { return lifetime - Remaining(); }
    float Ratio() const { return lifetime > 0 ? Clamp01(Elapsed() / lifetime) : 1; }

    bool TrueDone() const { return end <= GetTime(); }

    /// Answers false once more at the first question after the end: "it has only just ended".
    bool Done()
    {
        if (!TrueDone())
            return false;
        return lied || !(lied = true);
    }

    float lifetime; // seconds

private:
    double end = 0; // doubles, since floats lose milliseconds after a few hours
    bool unscaledTime;
    bool lied = true;
};
