/*
 * Fades the screen with a coloured image, a pair of eyelids or both. FadeOut and FadeIn pass
 * through instance to Fade, which sets the colour, records type and direction and starts the
 * timer. LateUpdate then derives from these what is visible and how far the lids are open.
 */
#include "ui/hud/EffectUi.h"

#include "engine/scene/Class.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"

void EffectUi::Describe(Class<EffectUi>& type)
{
    type.Field("fadeGraphics", &EffectUi::fadeGraphics);
    type.Field("fadeImage", &EffectUi::fadeImage);
    type.Field("eyeLidParent", &EffectUi::eyeLidParent);
    type.Field("eyeLidTop", &EffectUi::eyeLidTop);
    type.Field("eyeLidBottom", &EffectUi::eyeLidBottom);
}

void EffectUi::LateUpdate()
{
    // A finished fade-out stays on screen, while a finished fade-in leaves nothing to show.
    const bool isRunning = !fadeAction.TrueDone(), isShown = isRunning || fadeOut;
    // Runs from 1 to 0 when fading out and from 0 to 1 when fading in; a quarter through a
    // fade-out it is 0.75. Once the timer is done it is 0, which keeps the eyes shut.
    const float ratio = fadeAction.Ratio(), open = !isRunning ? 0 : fadeOut ? 1 - ratio : ratio;
    const bool showsLids = isShown && fadeType != FadeType::FullScreen;
    fadeImage->SetEnabled(isShown && fadeType != FadeType::Eye);
    eyeLidParent->GetGameObject().SetActive(showsLids);
    if (!showsLids)
        return;
    eyeLidParent->SetLocalScale({1, 0.1f + 0.9f * open, 1});
    eyeLidTop->SetAnchors({0, open}, {1, open});
    eyeLidBottom->SetAnchors({0, 1 - open}, {1, 1 - open});
}

void EffectUi::FadeOut(FadeType type, float duration, const Color& color)
{
    if (instance)
        instance->Fade(type, duration, color, true);
}

void EffectUi::FadeIn(FadeType type, float duration, const Color& color)
{
    if (instance)
        instance->Fade(type, duration, color, false);
}

void EffectUi::Fade(FadeType type, float duration, const Color& color, bool isOut)
{
    ChangeFadeColor(color, 0);
    if (fadeType != FadeType::Eye)
        fadeImage->CrossFadeAlpha(isOut ? 1 : 0, duration, false);
    // LateUpdate reads the type, the direction and the timer, so all three are set before it is
    // called below.
    fadeType = type;
    fadeOut = isOut;
    fadeAction.StartLifetime(duration);
    LateUpdate(); // a battle's first picture is drawn before anything in it has its turn
}

void EffectUi::ChangeFadeColor(const Color& color, float changeTime)
{
    if (!instance)
        return;
    for (const Ref<Graphic>& graphic : instance->fadeGraphics)
        graphic->CrossFadeColor(color, changeTime, false, false);
}
