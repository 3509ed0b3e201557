/*
 * Shows a speaker's portrait, name and typed words in a panel that unfolds and folds up. The
 * static methods work on instance, so Awake must have run before the first call. PrintActorText
 * starts Speak, which opens the panel, lets the grain clear and hands the translated line to
 * StartPrinting; OnPrintDone then ends the talking. Speech and delayed hiding each have a routine
 * handle, through which a newer call stops the older one.
 */
#include "ui/dialog/IngameDialog.h"

#include "engine/math/Random.h"
#include "engine/scene/Class.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"
#include "ui/dialog/SpriteDialogActor.h"

void IngameDialog::Describe(Class<IngameDialog>& type)
{
    type.Field("dialogContainer", &IngameDialog::dialogContainer);
    type.Field("title", &IngameDialog::title);
    type.Field("text", &IngameDialog::text);
    type.Field("actor", &IngameDialog::actor);
    type.Field("grain", &IngameDialog::grain);
}

void IngameDialog::Awake()
{
    DialogPlayerBase::Awake();
    instance = *this;
    dialogContainer->SetActive(false);
}

void IngameDialog::Appear(bool visible)
{
    // A second call for the same state must not start the unfolding again.
    if (visible == isVisible)
        return;
    isVisible = visible;
    // On for hiding too: Update folds the panel only while the container is active, and switches
    // it off at the end.
    dialogContainer->SetActive(true);
    appearAction.Start();
}

void IngameDialog::Show()
{
    CancelAutoHide();
    instance->Appear(true);
}

void IngameDialog::Hide()
{
    CancelAutoHide();
    instance->Appear(false);
    instance->isClearing = false;
}

void IngameDialog::HideInstant()
{
    Hide();
    instance->StopRoutine(instance->actorPrintCoroutine); // or somebody would go on speaking unseen
    instance->dialogContainer->SetActive(false);
}

void IngameDialog::HideAfter(float delay)
{
    CancelAutoHide();
    instance->autoHideCoroutine = instance->StartRoutine(instance->HideLater(delay));
}

void IngameDialog::CancelAutoHide()
{
    instance->StopRoutine(instance->autoHideCoroutine);
}

Routine IngameDialog::HideLater(float delay)
{
    co_await Seconds(delay);
    Appear(false);
    isClearing = false;
}

void IngameDialog::PrintActorText(const std::string& actorPose, const std::string& text,
                                  const std::string& overrideName)
{
    // A hiding still due from the line before would close the panel on this one.
    CancelAutoHide();
    instance->StopRoutine(instance->actorPrintCoroutine);
    instance->actorPrintCoroutine = instance->StartRoutine(instance->Speak(actorPose, text, overrideName));
}

// Takes copies, because the caller's strings may be gone by the time a wait is over. StartPrinting
// is reached after 0.5 seconds, or after 0.7 if the panel was closed and has to unfold first.
Routine IngameDialog::Speak(std::string pose, std::string line, std::string name)
{
    title->text = text->text = "";
    isClearing = false;
    // Must be read before Appear, which changes it.
    const bool wasVisible = isVisible;
    Appear(true);
    if (!wasVisible)
    {
        actor->Hide();
        co_await Seconds(0.2f);
    }
    actor->TriggerPose(pose);
    co_await Seconds(0.2f);
    isClearing = true;
    grainAction.Start();
    co_await Seconds(0.3f);
    blipSound = actor->blipSound;
    title->text = name.empty() ? actor->GetPose().defaultDisplayName : name;
    StartPrinting(*text, Texts::Translate(line), 0, false);
    actor->StartTalking();
}

void IngameDialog::OnPrintDone()
{
    actor->StopTalking();
}

void IngameDialog::Update()
{
    if (!dialogContainer->IsActive())
        return;
    actor->forceMouthIdle = !isPrintingNormalCharacter;
    if (appearAction.TrueDone())
        dialogContainer->SetActive(isVisible);
    // Folding runs the ratio backwards: 0.025 seconds into the 0.1 it is 0.25, which leaves a
    // height of 0.75.
    const float height = isVisible ? appearAction.Ratio() : 1 - appearAction.Ratio();
    dialogContainer->GetTransform().SetLocalScale({1, appearAction.TrueDone() ? 1 : height, 1});
    UpdateGrain();
}

void IngameDialog::UpdateGrain()
{
    // Full until Speak sets isClearing, then gone within the 0.2 seconds of grainAction.
    grain->color.a = isClearing ? 1 - grainAction.Ratio() : 1;
    // A new random place each frame makes a still picture flicker.
    grain->window = {Random::Value(), Random::Value(), 1, 1};
}
