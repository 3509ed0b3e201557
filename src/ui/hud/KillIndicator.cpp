/*
 * Shows one message by widening a mask over it, holding it, and narrowing the mask again.
 * ShowMessage sets the text and starts the routine Show, which only switches the phase; Update
 * turns the phase and the timer into the mask's anchors in every frame.
 */
#include "ui/hud/KillIndicator.h"

#include "battle/CurrentBattle.h"
#include "engine/scene/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"

void KillIndicator::Describe(Class<KillIndicator>& type)
{
    type.Field("background", &KillIndicator::background);
    type.Field("mask", &KillIndicator::mask);
    type.Field("plate", &KillIndicator::plate);
    type.Field("text", &KillIndicator::text);
}

void KillIndicator::Awake()
{
    Hide();
    mask->SetAnchors({0, 0}, {0, 1});
}

void KillIndicator::ShowMessage(const std::string& message)
{
    if (CurrentBattle::gameOver)
        return;
    // An earlier message may still be waiting in Show, and would start its wipe out in the middle
    // of this one.
    StopRoutines();
    text->text = message;
    plate->GetGameObject().SetActive(true);
    constexpr float margins = 28;
    // The row fits its text: a text 100 wide gets 128.
    const float width = text->GetWish(0).preferred + margins;
    RectOf(*this).SetSize(0, width);
    plate->SetSize(0, width);
    StartRoutine(Show());
    background->color = {};
}

Routine KillIndicator::Show()
{
    background->color = {1, 1, 1, 0};
    background->CrossFadeAlpha(1, BACKGROUND_FADE_IN_TIME, false);
    maskAction.Start();
    maskFadeIn = true;
    // The pause includes the wipe in, so the text stands complete for about 1.8 of the 2 seconds.
    co_await Seconds(PAUSE_TIME);
    maskAction.Start();
    maskFadeIn = false;
    co_await Seconds(MASK_TIME);
    background->CrossFadeAlpha(0, BACKGROUND_FADE_OUT_TIME, false);
}

void KillIndicator::Update()
{
    // At ratio 0.25 the mask spans 0 to 0.25 on the way in, and 0.25 to 1 on the way out. The
    // plate is pinned to the edge that is at rest, so the text doesn't travel with the moving one.
    const float ratio = maskAction.TrueDone() ? 1 : maskAction.Ratio(), still = maskFadeIn ? 0 : 1;
    mask->SetAnchors({maskFadeIn ? 0 : ratio, 0}, {maskFadeIn ? ratio : 1, 1});
    plate->SetPivot({still, 0.5f});
    plate->SetAnchors({still, 0.5f}, {still, 0.5f});
}

void KillIndicator::Hide()
{
    StopRoutines();
    text->text.clear();
    plate->GetGameObject().SetActive(false);
    background->GetGameObject().SetActive(false);
    background->color = {1, 1, 1, 0};
}
