#pragma once

#include "engine/math/Color.h"

enum class FadeType
{
    FullScreen,
    Eye,
    EyeAndFullScreen
};

/// Darkens the whole screen, and lets it light up again.
class EffectUi
{
public:
    static void FadeOut(FadeType, float /*duration*/, const Color&) {}
    static void FadeIn(FadeType, float /*duration*/, const Color&) {}
    static void Clear() {}
};
