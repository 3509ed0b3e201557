#include "modes/PointMatch.h"

#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "battle/BattleResult.h"
#include "battle/CurrentBattle.h"
#include "engine/scene/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "localisation/multiLangConst.h"
#include "modes/VictoryUi.h"
#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"
#include "ui/hud/OverlayUi.h"

void PointMatch::Describe(Class<PointMatch>& type)
{
    type.Field("victoryPoints", &PointMatch::victoryPoints);
    type.Field("blueScoreText", &PointMatch::blueScoreText);
    type.Field("redScoreText", &PointMatch::redScoreText);
    type.Field("blueFlagsText", &PointMatch::blueFlagsText);
    type.Field("redFlagsText", &PointMatch::redFlagsText);
    type.Field("blueBar", &PointMatch::blueBar);
    type.Field("redBar", &PointMatch::redBar);
    type.Field("intercept", &PointMatch::intercept);
    type.Field("gameTimeText", &PointMatch::gameTimeText);
    type.Method("Tooltip", &PointMatch::Tooltip);
}

void PointMatch::Awake()
{
    GameModeBase::Awake();
    UpdateUi();
}

void PointMatch::Start()
{
    StartRoutine(GameTime());
}

/// A score swells when it grows.
void PointMatch::Update()
{
    for (const auto& [score, pulse] : {std::pair(blueScoreText, &bluePulse), {redScoreText, &redPulse}})
    {
        const float scale = pulse->TrueDone() ? 1 : 1 + 0.3f * (1 - pulse->Ratio());
        if (Transform& place = score->GetTransform(); place.GetLocalScale().x != scale)
            place.SetLocalScale({scale, scale, 1});
    }
}

Routine PointMatch::GameTime()
{
    for (int passed = 1;; ++passed)
    {
        co_await Seconds(1);
        gameTimeText->text = std::to_string(passed / 60) + " : " + std::to_string(passed % 60);
    }
}

void PointMatch::PlayerAcceptedLoadoutFirstTime()
{
    GameModeBase::PlayerAcceptedLoadoutFirstTime();
    Invoke("Tooltip", 4);
}

void PointMatch::Tooltip()
{
    battleNews.Announce(multiLangConst::GetValue("比敌人分数多") + std::to_string(victoryPoints) +
                            multiLangConst::GetValue(" 点 获得胜利"),
                        5);
    if (OverlayUi::instance)
        OverlayUi::instance->StartRoutine(OverlayUi::instance->ShowCountDownText());
}

void PointMatch::UpdateUi()
{
    blueScoreText->text = std::to_string(blueScore);
    redScoreText->text = std::to_string(redScore);
    blueFlagsText->text = std::to_string(blueFlags);
    redFlagsText->text = std::to_string(redFlags);
    const auto most = static_cast<float>(victoryPoints);
    blueBar->fillAmount = static_cast<float>(blueScore) / most;
    redBar->fillAmount = static_cast<float>(redScore) / most;
    intercept->GetGameObject().SetActive(blueScore + redScore >= victoryPoints);
}

void PointMatch::StartGame()
{
    GameModeBase::StartGame();
    UpdateFlags(true);
    ActorManager::instance->CreateDefaultAiActors();
}

void PointMatch::OnSurrender()
{
    BattleResult::SetWinner(1 - CurrentBattle::PlayerTeam());
}

void PointMatch::ActorDied(Actor& actor, const Vector3&, bool wasSilentKill)
{
    if (!wasSilentKill)
        AddScore(actor.team == 1, actor.team == 0);
}

void PointMatch::AddScore(int blue, int red)
{
    blueScore += blue * blueFlags;
    redScore += red * redFlags;
    if (blue > 0)
        bluePulse.Start();
    if (red > 0)
        redPulse.Start();
    UpdateUi();
    if (VictoryUi::GameHasEnded())
        return;
    if (blueScore >= redScore + victoryPoints)
        Win(0);
    else if (redScore >= blueScore + victoryPoints)
        Win(1);
}

void PointMatch::CapturePointChangedOwner(CapturePoint& capturePoint, int oldOwner, bool initialOwner)
{
    GameModeBase::CapturePointChangedOwner(capturePoint, oldOwner, initialOwner);
    UpdateFlags(initialOwner);
}

void PointMatch::UpdateFlags(bool initialOwner)
{
    blueFlags = redFlags = 0;
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        if (!point->isGhostSpawn)
        {
            blueFlags += point->owner == 0;
            redFlags += point->owner == 1;
        }
    UpdateUi();
    if (initialOwner || VictoryUi::GameHasEnded())
        return;
    for (const int team : {0, 1})
        if (!ActorManager::TeamHasAnySpawnPoint(team))
        {
            VictoryUi::EndGame(1 - team, true);
            BattleResult::SetWinner(1 - team);
            return;
        }
}
