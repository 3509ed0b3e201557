#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Routine.h"

class Canvas;
class Text;

/// One line for everybody to read. It hides with the rest of the display.
class OverlayUi : public Behaviour
{
public:
    static void Describe(Class<OverlayUi>& type);

    void Awake() override;
    void Update() override;

    static void ShowOverlayText(const std::string& text, float duration); // seconds
    static void TakeBack(const std::string& text);                        // if it is still there
    Routine ShowCountDownText();

    static inline Ref<OverlayUi> instance;

    Ref<Text> overlayText;
    Ref<GameObject> image, countDown;

private:
    Ref<Canvas> canvas;
    TimedAction showOverlayAction{4};
};
