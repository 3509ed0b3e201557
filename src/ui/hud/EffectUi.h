#pragma once

#include "core/TimedAction.h"
#include "engine/math/Color.h"
#include "engine/scene/Behaviour.h"

class Graphic;
class RectTransform;

enum class FadeType
{
    FullScreen,
    Eye,
    EyeAndFullScreen
};

/// Darkens the whole screen, or closes the player's eyes, and lets it light up again.
class EffectUi : public Behaviour
{
public:
    static void Describe(Class<EffectUi>& type);

    void Awake() override { instance = *this; }
    void LateUpdate() override;

    static void FadeOut(FadeType type, float duration, const Color& color); // and stays so
    static void FadeIn(FadeType type, float duration, const Color& color);
    static void ChangeFadeColor(const Color& color, float changeTime);
    static void Clear() { FadeIn(FadeType::FullScreen, 0, {0, 0, 0, 1}); }

    static inline Ref<EffectUi> instance;

    std::vector<Ref<Graphic>> fadeGraphics; // that take the colour
    Ref<Graphic> fadeImage;
    Ref<RectTransform> eyeLidParent, eyeLidTop, eyeLidBottom;

private:
    void Fade(FadeType type, float duration, const Color& color, bool isOut);

    FadeType fadeType = FadeType::FullScreen;
    TimedAction fadeAction{1};
    bool fadeOut = false;
};
