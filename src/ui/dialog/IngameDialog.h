#pragma once

#include "core/TimedAction.h"
#include "ui/dialog/DialogPlayerBase.h"

class Canvas;
class RawImage;
class RectTransform;
class SpriteDialogActor;

/// The radio: who speaks, and what he says. Whoever speaks next cuts him off.
class IngameDialog : public DialogPlayerBase
{
public:
    static void Describe(Class<IngameDialog>& type);

    void Awake() override;
    void Update() override;
    void OnPrintDone() override;

    /// Without a name the pose has one.
    static void PrintActorText(const std::string& actorPose, const std::string& text,
                               const std::string& overrideName);
    static void Show();
    static void Hide();
    static void HideInstant();
    static void HideAfter(float delay); // seconds
    static void CancelAutoHide();

    static inline Ref<IngameDialog> instance;

    Ref<GameObject> dialogContainer;
    Ref<Text> title, text;
    Ref<SpriteDialogActor> actor;
    Ref<RawImage> grain; // over the portrait while the signal is bad

private:
    Routine Speak(std::string pose, std::string line, std::string name);
    Routine HideLater(float delay);
    void Appear(bool visible);
    void UpdateGrain();

    bool isVisible = false;
    TimedAction appearAction{0.1f}, grainAction{0.2f};
    RoutineHandle actorPrintCoroutine, autoHideCoroutine;
    bool isClearing = false; // the signal gets better
};
