/*
 * Paints a faint tint over its rectangle, then the part of a moving texture strip that lies inside
 * it. The position follows from real time alone, so nothing is kept between frames.
 */
#include "ui/menus/SetFlowTexMaterial.h"

#include "engine/scene/Class.h"
#include "engine/scene/Time.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/drawing/CanvasPen.h"
#include "engine/ui/drawing/Texture.h"

#include <algorithm>
#include <cmath>

void SetFlowTexMaterial::Describe(Class<SetFlowTexMaterial>& type)
{
    type.Field("flowTex", &SetFlowTexMaterial::flowTex);
    type.Field("tintCol", &SetFlowTexMaterial::tintCol);
    type.Field("speed", &SetFlowTexMaterial::speed);
    type.Field("tiling", &SetFlowTexMaterial::tiling);
    type.Field("amScale", &SetFlowTexMaterial::amScale);
    type.Field("width", &SetFlowTexMaterial::width);
}

void SetFlowTexMaterial::Draw(CanvasPen& pen)
{
    constexpr double pause = 6; // images' widths from one gleam to the next
    const Rect place = RectOf(*this).GetRect();
    pen.Fill(place, tintCol * Color{1, 1, 1, amScale});
    // At speed 2 and width 1, left runs from -1 to 1 in half a second; the other 2.5 of each 3
    // seconds show no gleam.
    const auto left = static_cast<float>(std::fmod(Time::realNow * speed, pause)) * (1 + width) - width;
    const float from = std::clamp(left, 0.0f, 1.0f), to = std::clamp(left + width, 0.0f, 1.0f);
    if (!flowTex || to <= from)
        return;
    // Crops the texture like the strip, so it isn't squeezed at the edges: width 1 and left -0.5
    // show its right half.
    const Rect art{(from - left) / width * tiling.x, 0, (to - from) / width * tiling.x, tiling.y};
    pen.Stamp({place.x + place.width * from, place.y, place.width * (to - from), place.height}, art, tintCol,
              &*flowTex);
}
