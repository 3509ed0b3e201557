#pragma once

#include "core/TimedAction.h"
#include "ui/dialog/DialogPlayerBase.h"
#include "ui/dialog/DialogRecord.h"

class BaseDialogActor;
class RawImage;
class RectTransform;

/// Plays a conversation from line to line, with flashes and fades over the whole screen.
class DialogCanvas : public DialogPlayerBase
{
public:
    static void Describe(Class<DialogCanvas>& type);

    void OnEnable() override { instance = *this; }
    void OnDisable() override { instance = {}; }
    void Start() override;
    void Update() override;
    void OnPrintDone() override;

    void StartDialog(const Ref<DialogRecord>& record);
    bool HasDialog() const { return static_cast<bool>(dialog); }
    void QueueAnimationAdvanceEvent() { ++animationAdvanceEvents; }

    /// With breaks where the field would wrap it, so that no word jumps while it is typed.
    static std::string FormatLineText(std::string text, Text& targetTextField);

    static inline Ref<DialogCanvas> instance; // the one on the screen

    std::vector<Ref<BaseDialogActor>> actors; // by their numbers in the lines
    Ref<RectTransform> dialogParent;
    Ref<GameObject> dialogPanel;
    Ref<Text> characterText, dialogText;
    Ref<RawImage> effectImage;
    Ref<DialogRecord> dialog; // begins as soon as the canvas is on
    int startLineIndex = 0;
    bool quitToMenuWhenDone = false;

private:
    const DialogRecord::Line& GetLine() const { return dialog->lines.at(lineIndex); }
    Ref<BaseDialogActor> FindSpeaker() const;
    void Advance();
    bool TryNextLine();
    void NextLine();
    void PrintCurrentLineText();
    void EndDialog();
    void UpdateEffect();

    int lineIndex = -1, animationAdvanceEvents = 0; // -1: nobody has spoken yet
    double currentLineStartTime = 0;                // game time
    std::string currentLineCumulativeString;        // since the last line that began anew
    int currentFormattedLineLength = 0;             // characters that are there already
    TimedAction effectAction{1};
    bool effectDoneLastFrame = true;
    DialogRecord::Effect activeEffect = DialogRecord::Effect::None;
};

/// Stands beside the animation whose events let the conversation go on.
class DialogAnimationEventListener : public Behaviour
{
public:
    static void Describe(Class<DialogAnimationEventListener>& type);

    void AdvanceDialog();
};
