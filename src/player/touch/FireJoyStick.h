/*
 * Declares the fire stick, which other code reaches through ins and polls for its state, its
 * holding time and its direction. The pointer handlers and Update write that state, and outsiders
 * can only reset the time.
 */
#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/ui/PointerHandlers.h"

class Image;
class Text;

/// A stick that fires: it knows how long it has been held, and shows the ammunition.
class FireJoyStick : public Behaviour, public PressHandler, public DragHandler
{
public:
    static void Describe(Class<FireJoyStick>& type);

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent&) override {}
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent&) override {}
    float GetDragDistance() const override { return 0; }

    float DragTime() const { return mDragTime; } // seconds
    void ResetDragTime() { mDragTime = 0; }
    bool IsDown() const { return mDown; }
    // Both directions are -1, 0 or 1, never anything between.
    float StickX() const { return mStickX; }
    float StickY() const { return mStickY; }
    void SetBulletVisible(bool isVisible);
    void SetBulletNum(int left, int total);
    void resetImage();

    static inline Ref<FireJoyStick> ins;

    // Start replaces mImgCenter with mImgPunch, so whatever was assigned to it before is dropped.
    Ref<Image> mImgBg, mImgCenter, mImgPunch, mImgWeaponSingle, mImgWeaponMulti, mImgPoint;
    Ref<GameObject> BulletNumObj;
    Ref<Text> LeftNum, TotalNum;
    float mRadius = 70; // pixels on a screen 1136 wide
    // When false, the stick jumps to where the finger comes down.
    bool FixedBackGround = true;

private:
    float mDragTime = 0, mStickX = 0, mStickY = 0;
    bool mDown = false;
};
