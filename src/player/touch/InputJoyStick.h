#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"
#include "engine/ui/PointerHandlers.h"

class Image;

/// A stick for the left thumb: where the soldier goes, in eight directions.
class InputJoyStick : public Behaviour, public PressHandler, public DragHandler
{
public:
    static void Describe(Class<InputJoyStick>& type);

    void Awake() override;
    void Start() override;
    void OnDisable() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent&) override {}
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent&) override {}
    float GetDragDistance() const override { return 0; }

    float StickX() const { return mStickX; }
    float StickY() const;   // whoever runs goes ahead
    void setMode(int mode); // 1: hidden, 2: shown
    void SyncFromSettings();

    static inline Ref<InputJoyStick> ins;

    Ref<Image> mImgBg, mImgCenter;
    float mRadius = 70;         // pixels on a screen 1136 wide
    float criticalValue = 0.2f; // of the radius: nearer to the middle it goes nowhere
    bool FixedBackGround = true, isUsingStick = false, mIsDown = false;
    Vector3 originalPosition; // where it was when the finger came

private:
    void Turn(float angle);

    float mStickX = 0, mStickY = 0; // -1, 0 or 1
};
