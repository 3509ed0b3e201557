/*
 * Declares the display for squad orders and the limits by which it picks points and targets. Other
 * code uses the static methods, which reach the one display through instance, while LateUpdate and
 * the private methods draw it. What is aimed at is kept between frames, so that the closing flash
 * can show it unchanged.
 */
#pragma once

#include "core/TimedAction.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Behaviour.h"

class Actor;
class AudioClip;
class AudioSource;
class Camera;
class Canvas;
class RectTransform;
class SquadOrderPoint;
class Text;

/// What the player points at while he holds the call button.
enum class SquadPointOrderBaseType
{
    PointOrder, // a place or a vehicle
    TargetOrder // an enemy
};

/// Shows what the squad can be sent to, and frames what the player looks at.
class SquadPointUi : public Behaviour
{
public:
    // AIM_AT_DOT is the cosine between the view and the way to a point; 0.95 lets points up to
    // about 18 degrees off count.
    static constexpr float AIM_AT_DOT = 0.95f, TARGET_SELECTION_CAMERA_FOV_MULTIPLIER = 0.2f,
                           TARGET_SELECTION_MAX_CENTER_DISTANCE_BONUS = 50,
                           TARGET_SELECTION_VEHICLE_DISTANCE_BONUS = 50, // metres
        MIN_TARGET_VIEWPORT_SIZE = 0.03f;

    static void Describe(Class<SquadPointUi>& type);

    void Awake() override;
    void LateUpdate() override;

    static void Show(SquadPointOrderBaseType type);
    // With true the display stays for the flash and then closes itself; with false it goes at
    // once.
    static void Hide(bool flashLastPoint);
    static bool IsOpen();
    static void SetDefaultText(const std::string& text);
    static Ref<SquadOrderPoint> GetAimingAtPoint();
    static Ref<Actor> GetAttackTarget(); // also while nothing is shown

    static void PlayShowUi() { Play(&SquadPointUi::openUiSound); }
    static void PlayCommitOrder() { Play(&SquadPointUi::orderUiSound); }
    static void PlayCommitOrderQuick() { Play(&SquadPointUi::orderQuickUiSound); }
    static void PlayCancelOrderUi() { Play(&SquadPointUi::cancelOrderUiSound); }

    static inline Ref<SquadPointUi> instance;

    SquadPointOrderBaseType type{};
    Ref<RectTransform> pointOrderContainer, targetOrderContainer, selector;
    Ref<GameObject> selectorLabel, pointSelector, targetSelector;
    Ref<AudioClip> openUiSound, orderUiSound, orderQuickUiSound, cancelOrderUiSound;
    // Entries can become empty between two clean-ups, so each loop checks them.
    std::vector<Ref<SquadOrderPoint>> points;
    // Looked up through Texts::GetValue when drawn, so this is the key and not the translated
    // text.
    std::string defaultText = "下达命令";

private:
    static void Play(Ref<AudioClip> SquadPointUi::*sound);
    void TakeNewPoints();
    void ShowPoints(const Camera& eye, float scale);
    void ShowPoint(SquadOrderPoint& point, const Camera& eye, float scale, float& best);
    void FramePoint(float scale);
    void FrameTarget(const Camera& eye, float scale);
    static Ref<Actor> FindTarget(const Camera& eye);
    bool IsFlashing() const { return !flashAction.TrueDone(); }

    Ref<Canvas> canvas;
    Ref<Text> text;
    Ref<AudioSource> audio;
    Ref<Actor> aimActor;
    // Like aimActor, not chosen again while IsFlashing.
    Ref<SquadOrderPoint> aimPoint;
    // Seconds for growing on opening and for the flash after an order.
    TimedAction openAction{0.07f}, flashAction{0.4f};
    bool closeWhenFlashDone = false;
};
