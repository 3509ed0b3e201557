/*
 * Moves widgets by the clock, so their motion doesn't depend on the frame rate. PulsingGraphic
 * drives opacity with a sine wave whose range grows during startup. The two animators look up a
 * curve at the current phase of their period: one multiplies scale and rotation by the result, the
 * other blends between a start and an end with it.
 */
#include "ui/motion/PeriodicMotions.h"

#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Graphic.h"

#include <cmath>

namespace
{
// The remainder is taken in double, so the phase stays exact after a long run. Time 7.5 with
// period 2 gives 1.5 / 2 = 0.75. The period must not be zero.
float GetPhase(double time, float period)
{
    return static_cast<float>(std::fmod(time, period)) / period;
}
} // namespace

void PulsingGraphic::Describe(Class<PulsingGraphic>& type)
{
    type.Field("graphic", &PulsingGraphic::graphic);
    type.Field("pulseSpeed", &PulsingGraphic::pulseSpeed);
    type.Field("startupTime", &PulsingGraphic::startupTime);
}

void PulsingGraphic::Awake()
{
    baseColor = graphic->color;
    startupAction.StartLifetime(startupTime);
    // Sets the opacity at once, so the graphic doesn't appear with the one it was made with.
    Update();
}

void PulsingGraphic::Update()
{
    // The range starts slowly: 0 at first, about 0.29 at half the startup time, then 1. Because of
    // the absolute value a pulse lasts pi / pulseSpeed seconds.
    const float range = 1 - std::cos(startupAction.Ratio() * pi / 2),
                wave = static_cast<float>(std::abs(std::sin(Time::now * pulseSpeed)));
    graphic->color = {baseColor.r, baseColor.g, baseColor.b, range * wave};
}

void UiAnimator::Describe(Class<UiAnimator>& type)
{
    type.Field("scale", &UiAnimator::scale);
    type.Field("rotation", &UiAnimator::rotation);
    type.Field("curve", &UiAnimator::curve);
    type.Field("periodTime", &UiAnimator::periodTime);
}

void UiAnimator::Update()
{
    const float share = curve.Evaluate(GetPhase(Time::now, periodTime));
    GetTransform().SetLocalScale(scale * share);
    GetTransform().SetLocalRotation(Quaternion::Euler(rotation * share));
}

void UiAnimatorExtended::Describe(Class<UiAnimatorExtended>& type)
{
    type.Field("startScale", &UiAnimatorExtended::startScale);
    type.Field("endScale", &UiAnimatorExtended::endScale);
    type.Field("startRotation", &UiAnimatorExtended::startRotation);
    type.Field("endRotation", &UiAnimatorExtended::endRotation);
    type.Field("curve", &UiAnimatorExtended::curve);
    type.Field("periodTime", &UiAnimatorExtended::periodTime);
    type.Field("phaseOffset", &UiAnimatorExtended::phaseOffset);
}

void UiAnimatorExtended::Update()
{
    // The offset puts widgets of equal period out of step: 0.5 in a period of 2 is a quarter
    // ahead.
    const float share = curve.Evaluate(GetPhase(Time::now + phaseOffset, periodTime));
    GetTransform().SetLocalScale(Lerp(startScale, endScale, share));
    GetTransform().SetLocalRotation(Quaternion::Euler(Lerp(startRotation, endRotation, share)));
}
