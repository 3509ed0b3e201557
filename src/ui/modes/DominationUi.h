#pragma once

#include "core/TimedAction.h"
#include "engine/math/Color.h"
#include "engine/scene/Behaviour.h"

class CapturePoint;
class DominationMode;
class Image;
class RectTransform;
class Sprite;
class Text;

/// The round's places, here and on the map, and how far each side has come.
class DominationUi : public Behaviour
{
public:
    static void Describe(Class<DominationUi>& type);

    void Awake() override;
    void LateUpdate() override;

    Ref<GameObject> flagUIEntry; // a template
    Ref<RectTransform> flagUIContainer;
    std::vector<Ref<RectTransform>> dominationBar;
    std::vector<Ref<GameObject>> arrow, battalionIndicatorsBlue, battalionIndicatorsRed;
    Ref<Text> infoText;
    Ref<Sprite> minimapIndicatorBlipTexture; // around the round's places on the map
    Color blipColor;

private:
    void ShowFlags();
    void ShowBattalions();
    void ShowBars();
    void ShowCountdown();
    void MarkOnMinimap();
    void Move();

    Ref<DominationMode> mode;
    std::vector<Ref<CapturePoint>> shownFlags;
    std::vector<Ref<Image>> indicatorBlips;
    TimedAction animateFlagContainerAction{0.5f};
};
