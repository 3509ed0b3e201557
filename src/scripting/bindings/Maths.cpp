/*
 * Gives scripts Vector3, Vector4, Color and Quaternion, all set up by one call to ExposeMaths.
 * Fields, operators and common arithmetic are bound to members and to templates shared between the
 * types, so a row often differs from its neighbour type's only in a template argument. The
 * functions in the unnamed namespace cover what needs its own formula or another argument order:
 * damping, turning, orthonormal axes and colour conversion. They keep no state; those with several
 * results write them through reference parameters.
 */
#include "engine/math/Color.h"
#include "engine/math/Quaternion.h"
#include "engine/math/Vector4.h"
#include "engine/scene/Time.h"
#include "scripting/Expose.h"
#include "scripting/bindings/Arithmetic.h"
#include "scripting/bindings/Bindings.h"

#include <algorithm>
#include <cmath>

namespace
{
// Only told to scripts, as kEpsilon. No calculation here uses it, so changing it changes no
// comparison made here.
constexpr float epsilon = 0.00001f;

// For scripts that give no time step: the current frame's is used. The engine's SmoothDamp wants
// the step before the top speed, the reverse of the script's order.
Vector3 SmoothDampNow(const Vector3& from, const Vector3& to, Vector3& velocity, float time, float fastest)
{
    return SmoothDamp(from, to, velocity, time, Time::delta, fastest);
}
Vector3 SmoothDampFor(const Vector3& from, const Vector3& to, Vector3& velocity, float time, float fastest,
                      float delta)
{
    return SmoothDamp(from, to, velocity, time, delta, fastest);
}

// Scripts give the step in radians while RotateTowards counts in degrees. lengthStep is a distance
// and passes through unconverted.
Vector3 RotateByRadians(const Vector3& from, const Vector3& to, float radians, float lengthStep)
{
    return RotateTowards(from, to, radians * degreesPerRadian, lengthStep);
}

// Turns the direction and blends the length separately, with t free to leave 0 to 1. From (1, 0,
// 0) to (0, 2, 0), a t of 0.5 turns 45 degrees at length 1.5, about (1.06, 1.06, 0); a t of 2
// turns 180 degrees at length 3, so (-3, 0, 0).
Vector3 SlerpOn(const Vector3& from, const Vector3& to, float t)
{
    const float length = std::lerp(Length(from), Length(to), t), angle = Angle(from, to);
    const Vector3 axis = Normalize(Cross(from, to));
    // Parallel, opposite or zero vectors span no plane to turn in, so their cross product gives no
    // axis. A straight line is taken instead.
    if (axis == Vector3())
        return from + (to - from) * t;
    return Quaternion::AngleAxis(angle * t, axis) * Normalize(from) * length;
}

// Changes both vectors in place. The normal must come first, because the tangent is flattened
// against the finished normal; the tangent keeps only its part across the normal.
void OrthoNormalize(Vector3& normal, Vector3& tangent)
{
    normal = Normalize(normal);
    tangent = Normalize(ProjectOnPlane(tangent, normal));
}
void OrthoNormalizeAll(Vector3& normal, Vector3& tangent, Vector3& binormal)
{
    OrthoNormalize(normal, tangent);
    const Vector3 third = Cross(normal, tangent);
    // Of the given binormal only the side counts. With normal (0, 1, 0) and tangent (1, 0, 0) the
    // cross product is (0, 0, -1); a binormal of (0, 0, 5) lies on the other side, so the result
    // is (0, 0, 1).
    binormal = Dot(third, binormal) < 0 ? -third : third;
}

// Dividing by the squared length of b means that b needn't be a unit vector: (2, 2, 0, 0) on (4,
// 0, 0, 0) is 8 / 16 of b, so (2, 0, 0, 0).
Vector4 Project4(const Vector4& a, const Vector4& b)
{
    return b * (Dot(a, b) / Dot(b, b));
}

// The weights add up to 1, so a grey keeps its own value and white gives 1. Alpha doesn't count.
float Brightness(const Color& c)
{
    return 0.299f * c.r + 0.587f * c.g + 0.114f * c.b;
}

// Alpha passes through unconverted, since it is a share of coverage and not a brightness.
template <float (*convert)(float)>
Color EachTone(const Color& c)
{
    return {convert(c.r), convert(c.g), convert(c.b), c.a};
}
// The sRGB curve, with its straight piece near black. Negative tones take that piece too, so pow
// never gets a negative base. Tones above 1 aren't cut. 0.5 becomes about 0.735.
float ToGamma(float tone)
{
    return tone <= 0.0031308f ? tone * 12.92f : 1.055f * std::pow(tone, 1 / 2.4f) - 0.055f;
}
// Undoes ToGamma. The thresholds belong together, as 0.0031308 * 12.92 is about 0.04045; changing
// one alone would leave a step in the round trip. 0.5 becomes about 0.214.
float ToLinear(float tone)
{
    return tone <= 0.04045f ? tone / 12.92f : std::pow((tone + 0.055f) / 1.055f, 2.4f);
}

Color FromHsv(float hue, float saturation, float value, bool hdr)
{
    // One formula for all three channels, each starting at another point of the six-part colour
    // circle. The clamped term says how much of the saturation is taken away. For hue 0 at full
    // saturation and value, shift 5 gives k = 5 and takes nothing, while shifts 3 and 1 take
    // everything: pure red.
    const auto tone = [&](float shift) {
        // The remainder closes the circle, so hue 1 gives the same colour as hue 0.
        const float k = std::fmod(shift + hue * 6, 6.0f);
        const float made = value - value * saturation * std::clamp(std::min(k, 4 - k), 0.0f, 1.0f);
        // With hdr, a value above 1 survives as a tone above 1.
        return hdr ? made : Clamp01(made);
    };
    return {tone(5), tone(3), tone(1), 1};
}

// Writes hue, saturation and value through the references. Black would divide by a value of 0 and
// grey by a range of 0; they get saturation 0 and hue 0 instead.
void ToHsv(const Color& c, float& hue, float& saturation, float& value)
{
    value = std::max({c.r, c.g, c.b});
    const float range = value - std::min({c.r, c.g, c.b});
    saturation = value > 0 ? range / value : 0;
    // The strongest channel picks a third of the circle and the other two the place within it.
    // Comparing floats with == works because value is a copy of one of the channels. On a tie red
    // goes before green, and green before blue.
    const float sector = range <= 0     ? 0
                         : value == c.r ? (c.g - c.b) / range
                         : value == c.g ? 2 + (c.b - c.r) / range
                                        : 4 + (c.r - c.g) / range;
    // Tones between magenta and red come out negative and are moved up a full circle: (1, 0, 0.5)
    // gives -0.5, then 5.5, and a hue of about 0.917.
    hue = (sector < 0 ? sector + 6 : sector) / 6;
}
} // namespace

void ExposeMaths()
{
    // One C++ function often serves two rows, such as Size for the property magnitude and for
    // Magnitude(a). Slerp goes to the engine, SlerpUnclamped to SlerpOn above. Multiplication has
    // a row for each order of vector and number.
    Expose<Vector3>("Vector3") = {
        {"Vector3()", Make<Vector3>},
        {"Vector3(x, y, z = 0)", Make<Vector3, float, float, float>},
        {"x", &Vector3::x},
        {"y", &Vector3::y},
        {"z", &Vector3::z},
        {"zero", Constant<Vector3{}>},
        {"one", Constant<Vector3{1, 1, 1}>},
        {"right", Constant<Vector3{1, 0, 0}>},
        {"left", Constant<Vector3{-1, 0, 0}>},
        {"up", Constant<Vector3{0, 1, 0}>},
        {"down", Constant<Vector3{0, -1, 0}>},
        {"forward", Constant<Vector3{0, 0, 1}>},
        {"back", Constant<Vector3{0, 0, -1}>},
        {"kEpsilon", Constant<epsilon>},
        {"magnitude", Size<Vector3>},
        {"sqrMagnitude", Square<Vector3>},
        {"normalized", Unit<Vector3>},
        {"Set(new_x, new_y, new_z)", SetAll<Vector3, float, float, float>},
        {"Normalize()", NormalizeHere<Vector3>},
        {"Scale(scale)", ScaleHere<Vector3>},
        {"ToString()", Print<Vector3>},
        {"ToString(format)", PrintAs<Vector3>},
        {"GetHashCode()", HashOf<Vector3>},
        {"Angle(from, to)", As<float(const Vector3&, const Vector3&)>(Angle)},
        {"ClampMagnitude(vector, maxLength)", ClampLength},
        {"Cross(lhs, rhs)", Cross},
        {"Dot(lhs, rhs)", As<float(const Vector3&, const Vector3&)>(Dot)},
        {"Distance(a, b)", Gap<Vector3>},
        {"Magnitude(a)", Size<Vector3>},
        {"SqrMagnitude(a)", Square<Vector3>},
        {"Lerp(a, b, t)", Between<Vector3>},
        {"LerpUnclamped(a, b, t)", Beyond<Vector3>},
        {"Slerp(a, b, t)", As<Vector3(const Vector3&, const Vector3&, float)>(Slerp)},
        {"SlerpUnclamped(a, b, t)", SlerpOn},
        {"Max(lhs, rhs)", As<Vector3(const Vector3&, const Vector3&)>(Max)},
        {"Min(lhs, rhs)", As<Vector3(const Vector3&, const Vector3&)>(Min)},
        {"MoveTowards(current, target, maxDistanceDelta)", MoveTowards<Vector3>},
        {"RotateTowards(current, target, maxRadiansDelta, maxMagnitudeDelta)", RotateByRadians},
        {"Normalize(value)", Unit<Vector3>},
        {"OrthoNormalize(normal, tangent)", OrthoNormalize},
        {"OrthoNormalize(normal, tangent, binormal)", OrthoNormalizeAll},
        {"Project(vector, onNormal)", Project},
        {"ProjectOnPlane(vector, planeNormal)", ProjectOnPlane},
        {"Reflect(inDirection, inNormal)", Reflect},
        {"Scale(a, b)", Product<Vector3>},
        {"SmoothDamp(current, target, currentVelocity, smoothTime, maxSpeed = inf)", SmoothDampNow},
        {"SmoothDamp(current, target, currentVelocity, smoothTime, maxSpeed, deltaTime)", SmoothDampFor},
        {"+(a, b)", Sum<Vector3>},
        {"-(a, b)", Difference<Vector3>},
        {"-(a)", Negative<Vector3>},
        {"*(a, d)", Product<Vector3, float>},
        {"*(d, a)", Product<float, Vector3>},
        {"/(a, d)", Quotient<Vector3>},
        {"==(lhs, rhs)", AreClose<Vector3>},
    };

    // Follows the Vector3 table, but Max and Min are put together from fmax and fmin for each
    // component, and Project has its own four-component version.
    Expose<Vector4>("Vector4") = {
        {"Vector4()", Make<Vector4>},
        {"Vector4(x, y, z = 0, w = 0)", Make<Vector4, float, float, float, float>},
        {"x", &Vector4::x},
        {"y", &Vector4::y},
        {"z", &Vector4::z},
        {"w", &Vector4::w},
        {"zero", Constant<Vector4{}>},
        {"one", Constant<Vector4{1, 1, 1, 1}>},
        {"kEpsilon", Constant<epsilon>},
        {"magnitude", Size<Vector4>},
        {"sqrMagnitude", Square<Vector4>},
        {"normalized", Unit<Vector4>},
        {"Set(new_x, new_y, new_z, new_w)", SetAll<Vector4, float, float, float, float>},
        {"Normalize()", NormalizeHere<Vector4>},
        {"Scale(scale)", ScaleHere<Vector4>},
        {"SqrMagnitude()", Square<Vector4>},
        {"ToString()", Print<Vector4>},
        {"ToString(format)", PrintAs<Vector4>},
        {"GetHashCode()", HashOf<Vector4>},
        {"Distance(a, b)", Gap<Vector4>},
        {"Dot(a, b)", As<float(const Vector4&, const Vector4&)>(Dot)},
        {"Lerp(a, b, t)", Between<Vector4>},
        {"LerpUnclamped(a, b, t)", Beyond<Vector4>},
        {"Magnitude(a)", Size<Vector4>},
        {"Max(lhs, rhs)", EachOf<Vector4, std::fmax>},
        {"Min(lhs, rhs)", EachOf<Vector4, std::fmin>},
        {"MoveTowards(current, target, maxDistanceDelta)", MoveTowards<Vector4>},
        {"Normalize(a)", Unit<Vector4>},
        {"Project(a, b)", Project4},
        {"Scale(a, b)", Product<Vector4>},
        {"SqrMagnitude(a)", Square<Vector4>},
        {"+(a, b)", Sum<Vector4>},
        {"-(a, b)", Difference<Vector4>},
        {"-(a)", Negative<Vector4>},
        {"*(a, d)", Product<Vector4, float>},
        {"*(d, a)", Product<float, Vector4>},
        {"/(a, d)", Quotient<Vector4>},
        {"==(lhs, rhs)", AreClose<Vector4>},
    };

    // Color() and clear spell out an alpha of 0; the other named colours leave alpha to the
    // default of Color. Yellow is deliberately not (1, 1, 0). HSVToRGB doesn't clamp unless a
    // script passes false for hdr.
    Expose<Color>("Color") = {
        {"Color()", Constant<Color{0, 0, 0, 0}>},
        {"Color(r, g, b, a = 1)", Make<Color, float, float, float, float>},
        {"r", &Color::r},
        {"g", &Color::g},
        {"b", &Color::b},
        {"a", &Color::a},
        {"black", Constant<Color{0, 0, 0}>},
        {"blue", Constant<Color{0, 0, 1}>},
        {"clear", Constant<Color{0, 0, 0, 0}>},
        {"cyan", Constant<Color{0, 1, 1}>},
        {"gray", Constant<Color{0.5f, 0.5f, 0.5f}>},
        {"grey", Constant<Color{0.5f, 0.5f, 0.5f}>},
        {"green", Constant<Color{0, 1, 0}>},
        {"magenta", Constant<Color{1, 0, 1}>},
        {"red", Constant<Color{1, 0, 0}>},
        {"white", Constant<Color{1, 1, 1}>},
        {"yellow", Constant<Color{1, 0.92156863f, 0.015686275f}>},
        {"gamma", EachTone<ToGamma>},
        {"linear", EachTone<ToLinear>},
        {"grayscale", Brightness},
        {"maxColorComponent",
         [](const Color& c) {
             // Alpha is left out, so an opaque dark colour doesn't count as bright.
             return std::max({c.r, c.g, c.b});
         }},
        {"ToString()", Print<Color>},
        {"ToString(format)", PrintAs<Color>},
        {"GetHashCode()", HashOf<Color>},
        {"HSVToRGB(H, S, V, hdr = true)", FromHsv},
        {"RGBToHSV(rgbColor, H, S, V)", ToHsv},
        {"Lerp(a, b, t)", Between<Color>},
        {"LerpUnclamped(a, b, t)", Beyond<Color>},
        {"+(a, b)", Sum<Color>},
        {"-(a, b)", Difference<Color>},
        {"*(a, b)", Product<Color>},
        {"*(a, b)", Product<Color, float>},
        {"*(b, a)", Product<float, Color>},
        {"/(a, b)", Quotient<Color>},
        {"==(lhs, rhs)", AreClose<Color>},
    };

    // There is no constructor row: in this table rotations come from identity, Euler and products.
    // The two products differ in the right side, another rotation or a point to turn.
    Expose<Quaternion>("Quaternion") = {
        {"identity", Constant<Quaternion{}>},
        {"eulerAngles", &Quaternion::GetEuler},
        {"Euler(x, y, z)", [](float x, float y, float z) { return Quaternion::Euler(Vector3(x, y, z)); }},
        {"*(lhs, rhs)", Product<Quaternion>},
        {"*(rotation, point)", Product<Quaternion, Vector3>},
    };
}
