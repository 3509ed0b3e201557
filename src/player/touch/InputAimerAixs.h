#pragma once

#include "engine/math/Vector2.h"
#include "engine/scene/Behaviour.h"
#include "engine/ui/PointerHandlers.h"

class Slider;
class Text;

/// Turns what a finger moves into what the eye turns, in this frame alone. A finger that rests turns nothing.
class InputAimerAixs : public Behaviour, public PressHandler, public DragHandler
{
public:
    static void Describe(Class<InputAimerAixs>& type);

    void Awake() override;
    void Start() override;
    void LateUpdate() override;
    void OnDisable() override { LetGo(); }
    void OnPointerDown(const PointerEvent& event) override { Move(event.moved); }
    void OnPointerUp(const PointerEvent&) override { LetGo(); }
    void OnBeginDrag(const PointerEvent&) override {}
    void OnDrag(const PointerEvent& event) override { Move(event.moved); }
    void OnEndDrag(const PointerEvent&) override {}
    float GetDragDistance() const override { return 0; }

    void Move(const Vector2& pixels);
    static Vector2 GetAxisDelta() { return ins ? ins->pos_begin : Vector2(); }

    static inline Ref<InputAimerAixs> ins;
    static inline bool IsTouch = false;

    Vector2 pos_begin;     // right and up
    float GlobalScale = 1; // 1: half as much again as the slider at its middle

private:
    void LetGo();
    float GetModifier() const;

    Ref<Slider> modifier; // beside it
    Ref<Text> label;
};
