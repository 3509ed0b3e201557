#pragma once

#include "core/TimedAction.h"
#include "engine/math/Color.h"
#include "engine/math/Curve.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

class Graphic;

/// Comes and goes, for what waits to be touched.
class PulsingGraphic : public Behaviour
{
public:
    static void Describe(Class<PulsingGraphic>& type);

    void Awake() override;
    void Update() override;

    Ref<Graphic> graphic;
    float pulseSpeed = 1, startupTime = 1; // seconds until it pulses at full range

private:
    Color baseColor;
    TimedAction startupAction{1};
};

/// Grows and turns as a curve says, again and again.
class UiAnimator : public Behaviour
{
public:
    static void Describe(Class<UiAnimator>& type);

    void Update() override;

    Vector3 scale{1, 1, 1}, rotation; // degrees
    Curve curve;
    float periodTime = 1; // seconds
};

/// The same between two sizes and two directions.
class UiAnimatorExtended : public Behaviour
{
public:
    static void Describe(Class<UiAnimatorExtended>& type);

    void Update() override;

    Vector3 startScale{1, 1, 1}, endScale{1, 1, 1}, startRotation, endRotation; // degrees
    Curve curve{{{0, 0}, {1, 1}}};
    float periodTime = 1, phaseOffset = 0; // seconds
};
