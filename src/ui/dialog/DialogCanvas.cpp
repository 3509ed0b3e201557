/*
 * Plays a dialog record line by line: poses, text, effect and sound. Update starts a waiting
 * dialog, lets Advance move on when the line's trigger and delay allow it, and then updates the
 * speaker's mouth and the effect. A lineIndex below 0 with a dialog set means that it has yet to
 * start, and NextLine ends the dialog after the last line. When the text is printed, OnPrintDone
 * stops the speaker's talking.
 */
#include "ui/dialog/DialogCanvas.h"

#include "engine/audio/AudioSource.h"
#include "engine/scene/Class.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/TextBlock.h"
#include "game/GameManager.h"
#include "localisation/Texts.h"
#include "ui/dialog/SpriteDialogActor.h"

#include <cmath>

namespace
{
int CountCharacters(const std::string& text)
{
    int count = 0;
    for (std::size_t at = 0; at < text.size(); ++count)
        NextCharacter(text, at);
    return count;
}
} // namespace

void DialogCanvas::Describe(Class<DialogCanvas>& type)
{
    type.Field("actors", &DialogCanvas::actors);
    type.Field("dialogParent", &DialogCanvas::dialogParent);
    type.Field("dialogPanel", &DialogCanvas::dialogPanel);
    type.Field("characterText", &DialogCanvas::characterText);
    type.Field("dialogText", &DialogCanvas::dialogText);
    type.Field("effectImage", &DialogCanvas::effectImage);
    type.Field("dialog", &DialogCanvas::dialog);
    type.Field("startLineIndex", &DialogCanvas::startLineIndex);
    type.Field("quitToMenuWhenDone", &DialogCanvas::quitToMenuWhenDone);
}

void DialogCanvas::Start()
{
    constexpr int TEXT_LINES = 3;
    Canvas::ArrangeAll();
    SetFontSize(*dialogText, TEXT_LINES);
    effectImage->color = {0, 0, 0, 0};
}

void DialogCanvas::StartDialog(const Ref<DialogRecord>& record)
{
    dialog = record;
    animationAdvanceEvents = 0;
    lineIndex = startLineIndex - 1;
    blipSound = actors.at(0)->blipSound;
    for (const Ref<BaseDialogActor>& actor : actors)
        if (auto* const portrait = dynamic_cast<SpriteDialogActor*>(&*actor))
            portrait->SetActiveDatabases(record->spriteDatabases);
    NextLine();
}

// A line may have no speaker: an index out of range gives an empty Ref, which the callers check
// for.
Ref<BaseDialogActor> DialogCanvas::FindSpeaker() const
{
    const int speaker = GetLine().actorIndex;
    return speaker >= 0 && speaker < std::ssize(actors) ? actors[speaker] : Ref<BaseDialogActor>();
}

void DialogCanvas::NextLine()
{
    constexpr float FLASH_TIME = 0.4f, FADE_TIME = 2;
    ++lineIndex;
    currentLineStartTime = Time::now;
    if (lineIndex >= std::ssize(dialog->lines))
        return EndDialog();
    const DialogRecord::Line& line = GetLine();
    // Poses come before the text, because PrintCurrentLineText takes the speaker's blipSound,
    // which belongs to the current pose.
    for (const DialogRecord::ActorAction& action : line.actorActions)
        actors.at(action.actorIndex)->TriggerPose(action.actionName);
    dialogPanel->SetActive(line.showDialogPanel);
    if (line.showDialogPanel)
        PrintCurrentLineText();
    // A line without an effect leaves an earlier one running.
    if (line.effect != DialogRecord::Effect::None)
    {
        activeEffect = line.effect;
        effectAction.StartLifetime(activeEffect == DialogRecord::Effect::Flash ? FLASH_TIME : FADE_TIME);
    }
    if (line.sound)
        audioSource->PlayOneShot(line.sound);
}

void DialogCanvas::PrintCurrentLineText()
{
    const DialogRecord::Line& line = GetLine();
    if (!line.character.empty())
        characterText->text = line.character;
    if (line.clearText)
    {
        currentLineCumulativeString.clear();
        currentFormattedLineLength = 0;
    }
    currentLineCumulativeString += Texts::Translate(line.text);
    const std::string text = FormatLineText(currentLineCumulativeString, *dialogText);
    // Where the text so far ended, so that printing goes on with the new part: after 12
    // characters, start is 12, and after clearText it is 0.
    const int start = currentFormattedLineLength;
    currentFormattedLineLength = CountCharacters(text);
    if (const Ref<BaseDialogActor> speaker = FindSpeaker())
    {
        blipSound = speaker->blipSound;
        speaker->StartTalking();
    }
    StartPrinting(*dialogText, text, start, true);
}

// Lays out the whole text in the field and writes its automatic line breaks into the string. "one
// two" broken before "two" has its second line at byte 4, so the space at 3 becomes a newline; a
// break inside a word inserts one instead.
std::string DialogCanvas::FormatLineText(std::string text, Text& targetTextField)
{
    for (std::size_t at; (at = text.find("\\n")) != std::string::npos;)
        text.replace(at, 2, "\n");
    targetTextField.text = text;
    const std::vector<TextBlock::Line> lines = targetTextField.GetBlock().lines;
    int inserted = 0;
    for (std::size_t i = 1; i < lines.size(); ++i)
    {
        // lines was measured on the text before any insertion, so each newline added shifts the
        // later starts by one byte.
        const std::size_t start = lines[i].byte + inserted;
        if (text[start - 1] == ' ' || text[start - 1] == '\n')
            text[start - 1] = '\n';
        else
        {
            text.insert(start, 1, '\n');
            ++inserted;
        }
    }
    return text;
}

void DialogCanvas::OnPrintDone()
{
    if (const Ref<BaseDialogActor> speaker = dialog ? FindSpeaker() : Ref<BaseDialogActor>())
        speaker->StopTalking();
}

void DialogCanvas::Update()
{
    if (dialog && lineIndex < 0)
        StartDialog(dialog);
    if (!dialog)
        return;
    Advance();
    // Advance may have ended the dialog, and then there is no line to find a speaker for.
    if (!dialog)
        return;
    if (const Ref<BaseDialogActor> speaker = FindSpeaker())
        speaker->forceMouthIdle = !isPrintingNormalCharacter;
    UpdateEffect();
}

void DialogCanvas::Advance()
{
    switch (GetLine().nextLineTrigger)
    {
    case DialogRecord::Trigger::PlayerInput:
        if (GetNextLineInput())
            TryNextLine();
        break;
    case DialogRecord::Trigger::Automatic:
        TryNextLine();
        break;
    case DialogRecord::Trigger::AnimationTriggered:
        // The count is checked first because TryNextLine moves on by itself; an event that comes
        // too early stays queued until the line may end.
        if (animationAdvanceEvents > 0 && TryNextLine())
            --animationAdvanceEvents;
    }
}

bool DialogCanvas::TryNextLine()
{
    // With a delay of 2, a line begun at 10 can end only after 12, and not while its text is
    // printing.
    if (isPrintingText || Time::now - currentLineStartTime <= GetLine().nextLineDelay)
        return false;
    if (const Ref<BaseDialogActor> speaker = FindSpeaker())
        speaker->StopTalking();
    NextLine();
    return true;
}

void DialogCanvas::UpdateEffect()
{
    constexpr float FLASH_SHAKE_FREQUENCY_X = 150, FLASH_SHAKE_FREQUENCY_Y = 130, // a second, in radians
        FLASH_SHAKE_MAGNITUDE = 8;
    const float ratio = effectAction.Ratio();
    // The flag is from the frame before, so the frame that finishes an effect still draws its end
    // before the panel returns to its place.
    if (effectDoneLastFrame)
        dialogParent->SetAnchoredPosition({});
    else if (activeEffect == DialogRecord::Effect::Flash)
    {
        const auto time = static_cast<float>(Time::now);
        // Full strength for the first half, then fading out: ratio 0.25 gives 8, 0.75 gives 4.
        const float strength = FLASH_SHAKE_MAGNITUDE * Clamp01(2 - 2 * ratio);
        effectImage->color = {1, 1, 1, 1 - ratio};
        dialogParent->SetAnchoredPosition({std::sin(time * FLASH_SHAKE_FREQUENCY_X) * strength,
                                           std::sin(time * FLASH_SHAKE_FREQUENCY_Y) * strength});
    }
    else
        effectImage->color = {0, 0, 0, activeEffect == DialogRecord::Effect::FadeIn ? 1 - ratio : ratio};
    effectDoneLastFrame = effectAction.TrueDone();
}

void DialogCanvas::EndDialog()
{
    dialog = {};
    lineIndex = -1;
    if (quitToMenuWhenDone)
        GameManager::ReturnToMenu();
}

void DialogAnimationEventListener::Describe(Class<DialogAnimationEventListener>& type)
{
    type.Method("AdvanceDialog", &DialogAnimationEventListener::AdvanceDialog);
}

void DialogAnimationEventListener::AdvanceDialog()
{
    if (DialogCanvas::instance)
        DialogCanvas::instance->QueueAnimationAdvanceEvent();
}
