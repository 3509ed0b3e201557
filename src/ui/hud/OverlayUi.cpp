/*
 * Shows an announcement for a given time, and a separate countdown picture when a start is near.
 * Both arrive as events of battleNews, and other code can call ShowOverlayText directly. The text
 * and its timer are the shared state: Update shows the line for as long as the timer runs.
 */
#include "ui/hud/OverlayUi.h"

#include "battle/BattleNews.h"
#include "engine/scene/Class.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "ui/hud/IngameUi.h"

void OverlayUi::Describe(Class<OverlayUi>& type)
{
    type.Field("overlayText", &OverlayUi::overlayText);
    type.Field("image", &OverlayUi::image);
    type.Field("countDown", &OverlayUi::countDown);
}

void OverlayUi::Awake()
{
    instance = *this;
    canvas = FindComponent<Canvas>();
    battleNews.onAnnouncement.AddListener(
        *this, [](const BattleNews::Announcement& said) { ShowOverlayText(said.text, said.seconds); });
    battleNews.onStartNear.AddListener(*this, [this] { StartRoutine(ShowCountDownText()); });
}

void OverlayUi::ShowOverlayText(const std::string& text, float duration)
{
    if (!instance)
        return;
    // There is no queue: a new text replaces the old one, and its duration starts afresh.
    instance->overlayText->text = text;
    instance->showOverlayAction.StartLifetime(duration);
}

void OverlayUi::TakeBack(const std::string& text)
{
    // The comparison keeps a late call from ending a newer message that has taken the place of
    // this one.
    if (instance && instance->overlayText->text == text)
        instance->showOverlayAction.Stop();
}

void OverlayUi::Update()
{
    // The canvas follows the main display, while the timer runs on even when hidden.
    if (IngameUi::instance)
        canvas->SetEnabled(IngameUi::instance->canvas->IsEnabled());
    const bool isShown = !showOverlayAction.TrueDone();
    overlayText->SetEnabled(isShown);
    image->SetActive(isShown);
}

Routine OverlayUi::ShowCountDownText()
{
    countDown->SetActive(true);
    co_await Seconds(5);
    countDown->SetActive(false);
}
