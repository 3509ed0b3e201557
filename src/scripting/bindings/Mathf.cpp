/*
 * Gives scripts the types Mathf, Random and MathUtils, all set up by one call to ExposeMathf. Each
 * table row pairs the signature a script writes with the C++ function that answers it. Standard
 * and engine functions are bound directly where they fit; the helpers in the unnamed namespace
 * step in where argument order, edge cases or the result type differ. Nothing is remembered here
 * between calls: damping velocity belongs to the caller and comes in by reference, the frame time
 * is read from Time::delta, and random numbers come from the engine's Random.
 */
#include "core/SMath.h"
#include "engine/math/Random.h"
#include "engine/scene/Time.h"
#include "scripting/Expose.h"
#include "scripting/bindings/Arithmetic.h"
#include "scripting/bindings/Bindings.h"

#include <glm/gtc/packing.hpp>

#include <algorithm>
#include <bit>
#include <cmath>

namespace
{
struct Mathf // scripts may make one, which is good for nothing
{
};
// Stands for the script type Random, because the name Random already means the engine's own source
// here.
struct RandomSource
{
};

// The search is a template argument, so one body serves both Min and Max over a list. An empty
// list makes the search return end(), which must not be read; the answer is then 0.
template <auto choose>
float Choose(const std::vector<float>& values)
{
    const auto best = choose(values.begin(), values.end());
    return best == values.end() ? 0 : *best;
}
using Values = std::vector<float>::const_iterator;

// Scripts pass the top speed before the time step, the engine's SmoothDamp takes them the other
// way round. Both are floats, so a mix-up would compile without a word.
float SmoothDampNumber(float from, float to, float& velocity, float time, float fastest, float delta)
{
    return SmoothDamp(from, to, velocity, time, delta, fastest);
}
float SmoothDampNumberNow(float from, float to, float& velocity, float time, float fastest)
{
    return SmoothDamp(from, to, velocity, time, Time::delta, fastest);
}
// The target is restated as the start plus the signed difference, so the damping takes the short
// way round: 350 to 10 is damped as 350 to 370. The result isn't wrapped back and may pass 360.
float SmoothDampAngle(float from, float to, float& velocity, float time, float fastest, float delta)
{
    return SmoothDamp(from, from + DeltaAngle(from, to), velocity, time, delta, fastest);
}
float SmoothDampAngleNow(float from, float to, float& velocity, float time, float fastest)
{
    return SmoothDampAngle(from, to, velocity, time, fastest, Time::delta);
}

// 5 gives 8, and 8 stays 8. Anything up to 1, negatives included, gives 1. Above 2^30 the answer
// stays 2^30, because the next power doesn't fit an int.
int NextPowerOfTwo(int value)
{
    return value <= 1 ? 1 : value > 1 << 30 ? 1 << 30 : static_cast<int>(std::bit_ceil(unsigned(value)));
}
int ClosestPowerOfTwo(int value)
{
    value = std::max(value, 1);
    const int above = NextPowerOfTwo(value), below = above / 2;
    // The nearer power wins and a tie goes up: 5 gives 4, but 6 is as far from 4 as from 8 and
    // gives 8. Above 2^30 the right side is negative, so the capped power is returned.
    return value - below < above - value ? std::max(below, 1) : above;
}

// Bends the size and puts the sign back afterwards, since a negative base with a fractional
// exponent gives NaN. With highest 1 and gamma 2, -0.5 becomes -0.25. Sizes beyond highest come
// back unchanged.
float BendTone(float value, float highest, float gamma)
{
    const float size = std::fabs(value);
    return std::copysign(size > highest ? size : std::pow(size / highest, gamma) * highest, value);
}

/// What shines at this heat. Fitted to the colours of a black body.
Color GetHeatColor(float kelvin)
{
    // Works in hundreds of kelvin, so from 10 to 400. The limits also keep the fitted curves
    // within the range they are evaluated for.
    const float heat = std::clamp(kelvin, 1000.0f, 40000.0f) / 100;
    const float red = heat <= 66 ? 255 : 329.7f * std::pow(heat - 60, -0.1332f);
    const float green =
        heat <= 66 ? 99.47f * std::log(heat) - 161.12f : 288.12f * std::pow(heat - 60, -0.0755f);
    // The branch at 19 keeps the logarithm away from 0 and below, as heat can be as low as 10.
    const float blue = heat >= 66 ? 255 : heat <= 19 ? 0 : 138.52f * std::log(heat - 10) - 305.04f;
    // The curves overshoot a little where they meet the constants: just above 66, red comes to
    // about 260. Hence the clamping. At 1000 kelvin the result is about (1, 0.27, 0).
    return {Clamp01(red / 255), Clamp01(green / 255), Clamp01(blue / 255), 1};
}

// Draws hue, saturation and value each from its own range. Alpha is drawn last and set on the
// finished colour, as the conversion doesn't take one.
Color PickColor(float hueMin, float hueMax, float saturationMin, float saturationMax, float valueMin,
                float valueMax, float alphaMin, float alphaMax)
{
    Color color = FromHsv(Random::Range(hueMin, hueMax), Random::Range(saturationMin, saturationMax),
                          Random::Range(valueMin, valueMax), true);
    color.a = Random::Range(alphaMin, alphaMax);
    return color;
}

// Rounds while still a float and converts after that. A bare conversion would cut towards zero:
// -1.5 must give -2 for FloorToInt, not -1.
template <float (*round)(float)>
int ToInt(float value)
{
    return ToWhole<int>(round(value));
}
} // namespace

void ExposeMathf()
{
    // As picks one overload of a function that has several. Round uses rint, which in the default
    // rounding mode takes halves to the even neighbour: 2.5 gives 2, 3.5 gives 4. Clamp is spelled
    // out because std::clamp is undefined when min exceeds max; here min is tested first, so
    // Clamp(5, 10, 0) gives 10. IsPowerOfTwo needs its sign test, as the lowest int has a single
    // bit set once unsigned.
    Expose<Mathf>("Mathf") = {
        {"Mathf()", Make<Mathf>},
        {"PI", Constant<pi>},
        {"Deg2Rad", Constant<0.017453292f>},
        {"Rad2Deg", Constant<degreesPerRadian>},
        {"Infinity", Constant<infinity>},
        {"NegativeInfinity", Constant<-infinity>},
        {"Epsilon", Constant<1.401298e-45f>},
        {"Abs(f)", As<float(float)>(std::fabs)},
        {"Sqrt(f)", As<float(float)>(std::sqrt)},
        {"Pow(f, p)", As<float(float, float)>(std::pow)},
        {"Exp(power)", As<float(float)>(std::exp)},
        {"Log(f)", As<float(float)>(std::log)},
        {"Log(f, p)", [](float f, float p) { return std::log(f) / std::log(p); }},
        {"Log10(f)", As<float(float)>(std::log10)},
        {"Sin(f)", As<float(float)>(std::sin)},
        {"Cos(f)", As<float(float)>(std::cos)},
        {"Tan(f)", As<float(float)>(std::tan)},
        {"Asin(f)", As<float(float)>(std::asin)},
        {"Acos(f)", As<float(float)>(std::acos)},
        {"Atan(f)", As<float(float)>(std::atan)},
        {"Atan2(y, x)", As<float(float, float)>(std::atan2)},
        {"Sign(f)", Sign},
        {"Round(f)", As<float(float)>(std::rint)},
        {"RoundToInt(f)", ToInt<std::rint>},
        {"Floor(f)", As<float(float)>(std::floor)},
        {"FloorToInt(f)", ToInt<std::floor>},
        {"Ceil(f)", As<float(float)>(std::ceil)},
        {"CeilToInt(f)", ToInt<std::ceil>},
        {"Min(a, b)", As<float(float, float)>(std::fmin)},
        {"Min(values)", Choose<std::min_element<Values>>},
        {"Max(a, b)", As<float(float, float)>(std::fmax)},
        {"Max(values)", Choose<std::max_element<Values>>},
        {"Clamp(value, min, max)",
         [](float value, float min, float max) { return value < min   ? min
                                                        : value > max ? max
                                                                      : value; }},
        {"Clamp01(value)", Clamp01},
        {"Approximately(a, b)", Approximately},
        {"Lerp(a, b, t)", As<float(float, float, float)>(Lerp)},
        {"LerpUnclamped(a, b, t)", [](float a, float b, float t) { return a + (b - a) * t; }},
        {"InverseLerp(a, b, value)", InverseLerp},
        {"SmoothStep(from, to, t)", SmoothStep},
        {"MoveTowards(current, target, maxDelta)", As<float(float, float, float)>(MoveTowards)},
        {"PingPong(t, length)", PingPong},
        {"Repeat(t, length)", Repeat},
        {"DeltaAngle(current, target)", DeltaAngle},
        {"LerpAngle(a, b, t)", LerpAngle},
        {"MoveTowardsAngle(current, target, maxDelta)", MoveTowardsAngle},
        {"SmoothDamp(current, target, currentVelocity, smoothTime, maxSpeed = inf)", SmoothDampNumberNow},
        {"SmoothDamp(current, target, currentVelocity, smoothTime, maxSpeed, deltaTime)", SmoothDampNumber},
        {"SmoothDampAngle(current, target, currentVelocity, smoothTime, maxSpeed = inf)", SmoothDampAngleNow},
        {"SmoothDampAngle(current, target, currentVelocity, smoothTime, maxSpeed, deltaTime)",
         SmoothDampAngle},
        {"IsPowerOfTwo(value)", [](int value) { return value > 0 && std::has_single_bit(unsigned(value)); }},
        {"NextPowerOfTwo(value)", NextPowerOfTwo},
        {"ClosestPowerOfTwo(value)", ClosestPowerOfTwo},
        {"GammaToLinearSpace(value)", ToLinear},
        {"LinearToGammaSpace(value)", ToGamma},
        {"Gamma(value, absmax, gamma)", BendTone},
        {"CorrelatedColorTemperatureToRGB(kelvin)", GetHeatColor},
        {"PerlinNoise(x, y)", Noise},
        {"FloatToHalf(val)", [](float value) { return int(glm::packHalf1x16(value)); }},
        {"HalfToFloat(val)", [](int value) { return glm::unpackHalf1x16(static_cast<glm::uint16>(value)); }},
        {"ToString()", [](const Mathf&) { return "Mathf"; }},
    };

    // ColorHSV without arguments spells out the full ranges with alpha fixed at 1, the same values
    // that the longer signature names as defaults. Keep the two in step.
    Expose<RandomSource>("Random") = {
        {"Random()", Make<RandomSource>},
        {"value", Random::Value},
        {"insideUnitCircle", Random::InsideUnitCircle},
        {"insideUnitSphere", Random::InsideUnitSphere},
        {"onUnitSphere", Random::OnUnitSphere},
        {"rotation", Random::Rotation},
        {"rotationUniform", Random::Rotation},
        {"Range(min, max)", Random::RangeInt}, // when both are whole numbers
        {"Range(min, max)", Random::Range},
        {"InitState(seed)", [](int seed) { Random::Seed(static_cast<unsigned>(seed)); }},
        {"ColorHSV()", [] { return PickColor(0, 1, 0, 1, 0, 1, 1, 1); }},
        {"ColorHSV(hueMin, hueMax, saturationMin = 0, saturationMax = 1, valueMin = 0, valueMax = 1, "
         "alphaMin = 1, alphaMax = 1)",
         PickColor},
    };

    // There is no C++ type behind MathUtils, only functions. Both Damp rows have the same
    // signature text and differ in their C++ types, float and Vector3.
    ExposeStatic("MathUtils") = {
        {"Damp(current, target, smoothing, deltaTime)", As<float(float, float, float, float)>(SMath::Damp)},
        {"Damp(current, target, smoothing, deltaTime)",
         As<Vector3(const Vector3&, const Vector3&, float, float)>(SMath::Damp)},
        {"DampLinear(current, target, smoothing, deltaTime)", SMath::DampLerp},
        {"DampSpherical(current, target, smoothing, deltaTime)", SMath::DampSlerp},
        {"LineVsPointClosest(lineOrigin, lineDirection, point)", SMath::LineVsPointClosest},
        {"LineVsPointClosestT(lineOrigin, lineDirection, point)", SMath::LineVsPointClosestT},
        {"LineSegmentVsPointClosest(segmentStart, segmentEnd, point)", SMath::LineSegmentVsPointClosest},
        {"LineSegmentVsPointClosestT(segmentStart, segmentEnd, point)", SMath::LineSegmentVsPointClosestT},
        {"LookRotationConstrainUp(forward, up)", SMath::LookRotationRespectUp},
    };
}
