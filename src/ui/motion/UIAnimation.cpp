/*
 * Leads a widget from chosen starting values to the state it rests in. Awake records that state,
 * Show starts a tween for each enabled item, and ResetAll stops them and restores the record.
 * Starts and ends are worked out from the record and not from the current values, so calling Show
 * in the middle of a run causes no drift.
 */
#include "ui/motion/UIAnimation.h"

#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Tween.h"

void UIAnimation::UIAnimationItem::Describe(Class<UIAnimationItem>& type)
{
    type.Field("enableAnimation", &UIAnimationItem::enableAnimation);
    type.Field("vector", &UIAnimationItem::vector);
    type.Field("curve", &UIAnimationItem::curve);
}

void UIAnimation::Describe(Class<UIAnimation>& type)
{
    type.Field("isAutoPlay", &UIAnimation::isAutoPlay);
    type.Field("loop", &UIAnimation::loop);
    type.Field("delay", &UIAnimation::delay);
    type.Field("duration", &UIAnimation::duration);
    type.Field("canvasGroup", &UIAnimation::canvasGroup);
    type.Field("positionAnim", &UIAnimation::positionAnim);
    type.Field("scaleAnim", &UIAnimation::scaleAnim);
    type.Field("rotationAnim", &UIAnimation::rotationAnim);
    type.Field("alphaAnim", &UIAnimation::alphaAnim);
    type.Method("Show", &UIAnimation::Show);
}

void UIAnimation::Awake()
{
    const Transform& transform = GetTransform();
    oriPosition = transform.GetLocalPosition();
    oriScale = transform.GetLocalScale();
    oriRotation = transform.GetLocalRotation();
    // A group assigned beforehand wins. If none is found either, opacity is left alone throughout.
    if (!canvasGroup)
        canvasGroup = FindComponent<CanvasGroup>();
    if (canvasGroup)
        oriAlpha = canvasGroup->alpha;
}

void UIAnimation::OnEnable()
{
    if (isAutoPlay)
        Show();
}

/// It stands at the beginning until the delay is over.
template <class Change>
void UIAnimation::Run(const UIAnimationItem& item, Change change)
{
    if (!item.enableAnimation)
        return;
    change(0.0f);
    // A curve without points goes in as null, so an item that was given none isn't evaluated on an
    // empty curve.
    Tween::Run(*this,
               {.seconds = duration,
                .delay = delay,
                .loops = loop,
                .curve = item.curve.points.empty() ? nullptr : &item.curve},
               change);
}

void UIAnimation::Show()
{
    // Ends the tweens of an earlier call, which would otherwise write to the same properties as
    // the new ones.
    Tween::Stop(*this);
    Transform& transform = GetTransform();
    // Here the vector is an offset from the resting place: of 100 units, 75 are left at share
    // 0.25. For the other items it is the starting value itself.
    Run(positionAnim, [this, &transform](float share) {
        transform.SetLocalPosition(oriPosition + positionAnim.vector * (1 - share));
    });
    Run(scaleAnim, [this, &transform](float share) {
        transform.SetLocalScale(scaleAnim.vector + (oriScale - scaleAnim.vector) * share);
    });
    Run(rotationAnim, [this, &transform](float share) {
        transform.SetLocalRotation(Slerp(Quaternion::Euler(rotationAnim.vector), oriRotation, share));
    });
    // Opacity needs one number, so only x of the vector is used.
    if (canvasGroup)
        Run(alphaAnim, [this](float share) {
            canvasGroup->alpha = alphaAnim.vector.x + (oriAlpha - alphaAnim.vector.x) * share;
        });
}

void UIAnimation::ResetAll()
{
    // Stopped first, or a running tween would overwrite the restored values.
    Tween::Stop(*this);
    GetTransform().SetLocalPosition(oriPosition);
    GetTransform().SetLocalScale(oriScale);
    GetTransform().SetLocalRotation(oriRotation);
    if (canvasGroup)
        canvasGroup->alpha = oriAlpha;
}
