#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Routine.h"

class Image;
class RectTransform;
class Text;

/// One message about a kill, wiped in from the left and out to the right.
class KillIndicator : public Behaviour
{
public:
    static constexpr float BACKGROUND_FADE_IN_TIME = 0.05f, BACKGROUND_FADE_OUT_TIME = 0.1f, MASK_TIME = 0.2f,
                           PAUSE_TIME = 2; // seconds

    static void Describe(Class<KillIndicator>& type);

    void Awake() override;
    void Update() override;

    void ShowMessage(const std::string& message);
    void Hide();

    Ref<Image> background;
    Ref<RectTransform> mask, plate; // the plate carries the text, and stays where it is
    Ref<Text> text;

private:
    Routine Show();

    TimedAction maskAction{MASK_TIME};
    bool maskFadeIn = true;
};
