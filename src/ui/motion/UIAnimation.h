#pragma once

#include "engine/math/Curve.h"
#include "engine/math/Quaternion.h"
#include "engine/scene/Behaviour.h"

class CanvasGroup;

/// Brings a widget in from another place, size, angle or opacity, whenever it appears. Goes on while the game
/// is paused.
class UIAnimation : public Behaviour
{
public:
    /// One way in which it comes.
    struct UIAnimationItem
    {
        static void Describe(Class<UIAnimationItem>& type);

        bool enableAnimation = false;
        Vector3 vector;
        Curve curve;
    };

    static void Describe(Class<UIAnimation>& type);

    void Awake() override;
    void OnEnable() override;
    void Show();
    void ResetAll();

    bool isAutoPlay = true, loop = false;
    float delay = 0, duration = 0.5f; // seconds
    Ref<CanvasGroup> canvasGroup;
    UIAnimationItem positionAnim, scaleAnim, rotationAnim, alphaAnim;

private:
    template <class Change>
    void Run(const UIAnimationItem& item, Change change);

    Vector3 oriPosition, oriScale;
    Quaternion oriRotation;
    float oriAlpha = 1;
};
