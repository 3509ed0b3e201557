#pragma once

#include "engine/math/Color.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Behaviour.h"
#include "engine/ui/PointerHandlers.h"

class Graphic;
class RectTransform;

/// Lays a colour over a button while the pointer is on it. Somebody else may choose another one for a time.
class ButtonHoverTransition : public Behaviour, public HoverHandler
{
public:
    static void Describe(Class<ButtonHoverTransition>& type);

    void OnEnable() override;
    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;
    void OverrideColor(const Color& color);
    void ReleaseOverride();

    Ref<Graphic> overlayGraphic;
    Color normalColor, hoverColor;
    bool overrideColor = false, hovering = false;
    float transitionTime = 0.1f; // seconds

private:
    void FadeTo(const Color& color, float seconds) const;
};

/// Moves something a little while the pointer is on its own object.
class MoveOnHover : public Behaviour, public HoverHandler
{
public:
    static void Describe(Class<MoveOnHover>& type);

    void Awake() override;
    void Update() override;
    void OnPointerEnter(const PointerEvent&) override { highlight = true; }
    void OnPointerExit(const PointerEvent&) override { highlight = false; }

    Ref<RectTransform> target;
    Vector2 offset;        // units
    float changeSpeed = 1; // ways a second

private:
    Vector2 origin;
    bool highlight = false;
    float delta = 0; // 0 to 1
};
