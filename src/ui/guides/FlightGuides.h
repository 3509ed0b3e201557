#pragma once

#include "engine/scene/Behaviour.h"

class Rigidbody;

// What hangs before a pilot's eyes and turns with the flight instead of the cockpit.

/// Points where the aircraft really flies.
class HeadingGuide : public Behaviour
{
public:
    using Behaviour::Describe;

    void Awake() override;
    void LateUpdate() override;

private:
    Ref<Rigidbody> body;
};

/// Stays level from side to side.
class RollGuide : public Behaviour
{
public:
    using Behaviour::Describe;

    void LateUpdate() override;
};

/// Stays level: the horizon.
class PitchRollGuide : public Behaviour
{
public:
    using Behaviour::Describe;

    void LateUpdate() override;
};
