/*
 * Binds Color to scripts by pairing script signatures with shared arithmetic templates and a few
 * local helpers. ToHsv and FromHsv are the two directions of one conversion: both treat hue as a
 * fraction of a full turn, so 1/3 is green, and alpha takes no part, since FromHsv sets it to 1.
 */
#include "engine/math/Color.h"
#include "scripting/Expose.h"
#include "scripting/bindings/Arithmetic.h"
#include "scripting/bindings/Bindings.h"

#include <algorithm>
#include <cmath>

namespace
{
float Brightness(const Color& c)
{
    return 0.299f * c.r + 0.587f * c.g + 0.114f * c.b;
}

template <float (*convert)(float)>
Color EachTone(const Color& c)
{
    // Alpha is no light intensity, so it passes through unconverted.
    return {convert(c.r), convert(c.g), convert(c.b), c.a};
}
void ToHsv(const Color& c, float& hue, float& saturation, float& value)
{
    value = std::max({c.r, c.g, c.b});
    const float range = value - std::min({c.r, c.g, c.b});
    saturation = value > 0 ? range / value : 0;
    // A gray has no range to divide by and gets hue 0. Otherwise the largest channel picks the
    // sector: blue (0, 0, 1) gives 4, hence hue 4/6.
    const float sector = range <= 0     ? 0
                         : value == c.r ? (c.g - c.b) / range
                         : value == c.g ? 2 + (c.b - c.r) / range
                                        : 4 + (c.r - c.g) / range;
    // Reds leaning to blue come out negative: (1, 0, 0.5) gives -0.5, wrapped to 5.5 and hue
    // 0.917.
    hue = (sector < 0 ? sector + 6 : sector) / 6;
}
} // namespace

Color FromHsv(float hue, float saturation, float value, bool hdr)
{
    // The shift sets each channel's place on the wheel. For hue 1/3 at full saturation and value,
    // k is 1, 5 and 3, which makes (0, 1, 0).
    const auto tone = [&](float shift) {
        const float k = std::fmod(shift + hue * 6, 6.0f);
        const float made = value - value * saturation * std::clamp(std::min(k, 4 - k), 0.0f, 1.0f);
        // With hdr, a value above 1 survives.
        return hdr ? made : Clamp01(made);
    };
    return {tone(5), tone(3), tone(1), 1};
}

void ExposeColors()
{
    ExposeNumbers<Color>("Color") = {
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
}
