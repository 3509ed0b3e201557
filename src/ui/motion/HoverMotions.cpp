/*
 * Two ways for a widget to answer the pointer. ButtonHoverTransition starts a colour fade at each
 * event, and an override outranks the pointer until it is released. MoveOnHover only notes the
 * pointer in its handlers and lets Update move the target, always measured from the position it
 * had in Awake.
 */
#include "ui/motion/HoverMotions.h"

#include "engine/scene/Class.h"
#include "engine/scene/Time.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"

void ButtonHoverTransition::Describe(Class<ButtonHoverTransition>& type)
{
    type.Field("overlayGraphic", &ButtonHoverTransition::overlayGraphic);
    type.Field("normalColor", &ButtonHoverTransition::normalColor);
    type.Field("hoverColor", &ButtonHoverTransition::hoverColor);
    type.Field("transitionTime", &ButtonHoverTransition::transitionTime);
}

void ButtonHoverTransition::OnEnable()
{
    constexpr float atOnce = 0.01f;
    FadeTo(normalColor, atOnce);
}

void ButtonHoverTransition::OnPointerEnter(const PointerEvent&)
{
    // Noted even during an override, because ReleaseOverride picks the colour to return to by it.
    hovering = true;
    if (!overrideColor)
        FadeTo(hoverColor, transitionTime);
}

void ButtonHoverTransition::OnPointerExit(const PointerEvent&)
{
    hovering = false;
    if (!overrideColor)
        FadeTo(normalColor, transitionTime);
}

void ButtonHoverTransition::OverrideColor(const Color& color)
{
    overrideColor = true;
    FadeTo(color, transitionTime);
}

void ButtonHoverTransition::ReleaseOverride()
{
    overrideColor = false;
    FadeTo(hovering ? hoverColor : normalColor, transitionTime);
}

void ButtonHoverTransition::FadeTo(const Color& color, float seconds) const
{
    overlayGraphic->CrossFadeColor(color, seconds, false, true);
}

void MoveOnHover::Describe(Class<MoveOnHover>& type)
{
    type.Field("target", &MoveOnHover::target);
    type.Field("offset", &MoveOnHover::offset);
    type.Field("changeSpeed", &MoveOnHover::changeSpeed);
}

void MoveOnHover::Awake()
{
    origin = target->GetAnchoredPosition();
}

void MoveOnHover::Update()
{
    // The share of the way changes at a steady rate: a changeSpeed of 4 covers it in a quarter of
    // a second. If the pointer leaves halfway, the target turns back from there without a jump.
    delta = MoveTowards(delta, highlight ? 1 : 0, Time::delta * changeSpeed);
    target->SetAnchoredPosition(origin + offset * delta);
}
