/*
 * Shows who has won, credits the player for the battle, and fades the result in. A win fills the
 * panel and leaves its text, line and background invisible; a later step fades them in, either
 * through FadeInVictoryGraphics at the final end or through Peek when the battle goes on. FadeIn
 * also starts the timer by which Update widens the line.
 */
#include "ui/hud/VictoryUi.h"

#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "battle/CurrentBattle.h"
#include "core/PlayerMoments.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/Tween.h"
#include "localisation/Texts.h"
#include "player/FpsActorController.h"
#include "ui/hud/IngameUi.h"

void VictoryUi::Describe(Class<VictoryUi>& type)
{
    type.Field("victoryContainer", &VictoryUi::victoryContainer);
    type.Field("victoryBackground", &VictoryUi::victoryBackground);
    type.Field("victoryLine", &VictoryUi::victoryLine);
    type.Field("VectoryImage", &VictoryUi::VectoryImage);
    type.Field("DefeatImage", &VictoryUi::DefeatImage);
    type.Field("victoryText", &VictoryUi::victoryText);
    type.Field("newVictoryText", &VictoryUi::newVictoryText);
    type.Field("levelText", &VictoryUi::levelText);
    type.Field("nextLevelText", &VictoryUi::nextLevelText);
    type.Field("expSlider", &VictoryUi::expSlider);
    type.Field("audio", &VictoryUi::audio);
    type.Field("victoryClip", &VictoryUi::victoryClip);
    type.Field("defeatClip", &VictoryUi::defeatClip);
}

void VictoryUi::Awake()
{
    instance = *this;
    victoryContainer->SetActive(false);
    battleNews.onWin.AddListener(*this, [this](int winner) { ShowWinner(winner); });
    // If the battle goes on, the result shows only for a while; otherwise the victory camera takes
    // over.
    battleNews.onEnd.AddListener(*this, [this](bool goesOn) {
        if (goesOn)
            StartRoutine(Peek());
        else
            FpsActorController::instance->PlayVictoryCameraAnimation();
    });
}

/// It can be read as soon as the graphics fade in.
void VictoryUi::ShowWinner(int winner)
{
    ShowResult(winner);
    ShowLevel();
    victoryContainer->SetActive(true);
    // Faded to nothing in no time, so that FadeIn can raise them from there.
    for (const Ref<Graphic>& graphic : {Ref<Graphic>(victoryText), victoryLine, victoryBackground})
        graphic->CrossFadeAlpha(0, 0, true);
    playerMoments.onResultShown.Raise();
}

// Winner 0 is blue and any other value is red. If red wins against a blue player, he hears
// defeatClip and reads 失败, with 红方胜利 in red below. A spectator hears victoryClip and reads the
// winning side instead of a result of his own.
void VictoryUi::ShowResult(int winner)
{
    const bool isSpectating = CurrentBattle::IsSpectating(), hasWon = winner == CurrentBattle::PlayerTeam();
    audio->PlayOneShot(isSpectating || hasWon ? victoryClip : defeatClip);
    const char* const winners = winner ? "红方胜利" : "蓝方胜利";
    const char* const result = isSpectating ? winners : hasWon ? "获胜" : "失败";
    victoryText->text = Texts::GetValue(result);
    const char* const congratulation = winner ? "恭喜红队获胜！" : "恭喜蓝队获胜！";
    newVictoryText->text = Texts::GetValue(isSpectating || hasWon ? congratulation : winners);
    newVictoryText->color = winner ? Color{1, 0, 0, 1} : Color{0, 0, 1, 1};
    VectoryImage->GetGameObject().SetActive(hasWon);
    DefeatImage->GetGameObject().SetActive(!hasWon);
}

/// The end of a battle is worth as much as 20 kills.
void VictoryUi::ShowLevel()
{
    // This has to come first: it updates playerLevel and, through ShowExperience, the fill of
    // expImage, which are both read below. Each call adds to the saved total.
    IngameUi::instance->AddKillNumber(20);
    const int level = ActorManager::instance->playerLevel;
    levelText->text = Texts::GetValue("等级") + std::to_string(level);
    nextLevelText->text = Texts::GetValue("等级") + std::to_string(level + 1);
    // The bar runs from where it stood to the new fill within a second.
    Tween::Lead(*expSlider, expSlider->fillAmount, IngameUi::instance->expImage->fillAmount, {.seconds = 1});
}

// Needs both this panel and the main display to exist, as neither is checked.
void VictoryUi::FadeInVictoryGraphics()
{
    IngameUi::instance->Hide();
    instance->StartRoutine(instance->FadeIn(0.6f));
}

Routine VictoryUi::FadeIn(float backgroundOpacity)
{
    victoryBackground->CrossFadeAlpha(backgroundOpacity, 4, false);
    victoryLine->CrossFadeAlpha(1, 2, false);
    scaleVictoryLineAction.Start();
    co_await Seconds(2);
    victoryText->CrossFadeAlpha(1, 2, false);
}

/// The battle goes on behind it, so it leaves again.
Routine VictoryUi::Peek()
{
    constexpr float timeToRead = 8, fade = 1; // seconds
    // Started but not awaited, so the 8 seconds include the fade in: the text is complete after 4
    // and stays for another 4.
    StartRoutine(FadeIn(0.2f));
    co_await Seconds(timeToRead);
    for (const Ref<Graphic>& graphic : victoryContainer->FindAllInChildren<Graphic>())
        graphic->CrossFadeAlpha(0, fade, false);
    // Switching the panel off without this wait would cut off the fade.
    co_await Seconds(fade);
    victoryContainer->SetActive(false);
}

/// The line grows from the middle.
void VictoryUi::Update()
{
    const float ratio = scaleVictoryLineAction.TrueDone() ? 1 : scaleVictoryLineAction.Ratio();
    // Halfway through, half is 0.25 and the line spans 0.25 to 0.75; at the end it spans 0 to 1.
    // The vertical anchors stay as they are.
    const float half = SmoothStep(0, 0.5f, ratio);
    RectTransform& line = RectOf(*victoryLine);
    line.SetAnchors({0.5f - half, line.GetAnchors().min.y}, {0.5f + half, line.GetAnchors().max.y});
}
