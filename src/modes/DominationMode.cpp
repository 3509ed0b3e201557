#include "modes/DominationMode.h"

#include "ai/squads/Order.h"
#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "battle/BattleResult.h"
#include "battle/CurrentBattle.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "localisation/multiLangConst.h"
#include "modes/DominationFlagEntry.h"
#include "modes/VictoryUi.h"
#include "places/CapturePoint.h"
#include "ui/map/MinimapCamera.h"
#include "ui/map/MinimapUi.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace
{
constexpr std::array DOMINATION_SPEED{1 / 210.0f, 1 / 180.0f, 1 / 100.0f}; // of the bar, by places held
constexpr float SPEEDUP_CAPTURE_MULTIPLIER = 3, SPEEDUP_CAPTURE_START_TIME = 60,
                SPEEDUP_CAPTURE_MAX_TIME = 300; // seconds
} // namespace

void DominationMode::Describe(Class<DominationMode>& type)
{
    type.Field("flagUIEntry", &DominationMode::flagUIEntry);
    type.Field("flagUIContainer", &DominationMode::flagUIContainer);
    type.Field("dominationBar", &DominationMode::dominationBar);
    type.Field("arrow", &DominationMode::arrow);
    type.Field("battalionIndicatorsBlue", &DominationMode::battalionIndicatorsBlue);
    type.Field("battalionIndicatorsRed", &DominationMode::battalionIndicatorsRed);
    type.Field("infoText", &DominationMode::infoText);
    type.Field("minimapIndicatorBlipTexture", &DominationMode::minimapIndicatorBlipTexture);
    type.Field("blipColor", &DominationMode::blipColor);
}

void DominationMode::OnSurrender()
{
    Win(1 - CurrentBattle::PlayerTeam());
}

void DominationMode::Awake()
{
    GameModeBase::Awake();
    infoText->GetGameObject().SetActive(false);
    const GameModeParameters& parameters = CurrentBattle::GameParameters();
    if (parameters.useConquestRules)
        for (const int team : {0, 1})
            remainingBattalions.at(team) = std::clamp(parameters.conquestBattalions.at(team), 0, 3);
}

void DominationMode::StartGame()
{
    GameModeBase::StartGame();
    ActorManager::instance->CreateDefaultAiActors();
    UpdateBattalionsUI();
    InitializeFlagSets();
    GenerateNewRound(-1);
}

void DominationMode::PlayerAcceptedLoadoutFirstTime()
{
    GameModeBase::PlayerAcceptedLoadoutFirstTime();
    StartRoutine(StartDominationRoundRoutine());
}

void DominationMode::UpdateBattalionsUI()
{
    for (std::size_t i = 0; i < battalionIndicatorsBlue.size(); ++i)
    {
        battalionIndicatorsBlue[i]->SetActive(static_cast<int>(i) < remainingBattalions[0]);
        battalionIndicatorsRed[i]->SetActive(static_cast<int>(i) < remainingBattalions[1]);
    }
}

/// Every place with two of its neighbours.
void DominationMode::InitializeFlagSets()
{
    std::vector<Ref<CapturePoint>> points;
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        if (auto* const place = dynamic_cast<CapturePoint*>(&*point); place && !place->isGhostSpawn)
            points.emplace_back(*place);
    allFlagSets.clear();
    for (const Ref<CapturePoint>& a : points)
        for (const Ref<CapturePoint>& b : points)
            for (const Ref<CapturePoint>& c : points)
                if (a != b && a != c && b != c && a->IsNeighborTo(*b) && a->IsNeighborTo(*c))
                    if (const FlagSet set({a, b, c});
                        std::ranges::find(allFlagSets, set) == allFlagSets.end())
                        allFlagSets.push_back(set);
    if (allFlagSets.empty()) // a small level: all that there is
        allFlagSets.emplace_back(
            std::vector(points.begin(), points.begin() + std::min<std::ptrdiff_t>(std::ssize(points), 3)));
}

void DominationMode::GenerateNewRound(int favorTeam)
{
    dominationRatio = {};
    barsHaveMet = false;
    const FlagSet* best = &allFlagSets.front();
    float bestScore = std::numeric_limits<float>::lowest();
    for (const FlagSet& set : allFlagSets)
        if (const float score = set == activeFlagSet ? bestScore : set.GetScore(favorTeam); score > bestScore)
        {
            best = &set;
            bestScore = score;
        }
    SetActiveFlagSet(*best);
}

void DominationMode::SetActiveFlagSet(const FlagSet& set)
{
    activeFlagSet = set;
    ResetFlagUI();
    animateFlagContainerAction.Start();
}

void DominationMode::ResetFlagUI()
{
    for (Transform* const entry : flagUIContainer->GetChildren())
        Destroy(entry->GetGameObject());
    for (const Ref<CapturePoint>& flag : activeFlagSet.flags)
        Instantiate(*flagUIEntry, {.parent = &*flagUIContainer})
            .GetComponent<DominationFlagEntry>()
            .Initialize(*flag);
    MarkOnMinimap();
}

/// Levels without a map have none.
void DominationMode::MarkOnMinimap()
{
    if (!MinimapUi::instance || !MinimapCamera::instance)
        return;
    const auto& flags = activeFlagSet.flags;
    while (indicatorBlips.size() < flags.size())
    {
        Image& blip = MinimapUi::AddGenericBlip(minimapIndicatorBlipTexture, {}, {32, 32});
        blip.color = blipColor;
        indicatorBlips.emplace_back(blip);
    }
    for (std::size_t i = 0; i < flags.size(); ++i)
    {
        const Vector3 point =
            MinimapCamera::WorldToNormalizedPosition(flags[i]->GetTransform().GetPosition());
        RectOf(*indicatorBlips[i]).SetAnchors({point.x, point.y}, {point.x, point.y});
    }
}

int DominationMode::ModifyOrderPriority(Order& order, int currentPriority)
{
    constexpr int elsewhere = 6;
    if (order.type != OrderType::Attack && order.type != OrderType::Defend && order.type != OrderType::Move)
        return currentPriority;
    const auto* const point = order.target ? dynamic_cast<const CapturePoint*>(&*order.target) : nullptr;
    return point && activeFlagSet.Contains(*point) ? currentPriority : currentPriority - elsewhere;
}

Routine DominationMode::StartDominationRoundRoutine()
{
    startDominationAction.Start();
    infoText->GetGameObject().SetActive(true);
    co_await Seconds(startDominationAction.lifetime);
    infoText->GetGameObject().SetActive(false);
    runDomination = true;
    dominationStartTime = Time::now;
}

void DominationMode::LateUpdate()
{
    if (runDomination)
        UpdateDomination();
    UpdateBarUI();
    UpdateFlagUI();
}

/// Each bar grows on its own until they meet. Then the side with more places pushes.
void DominationMode::UpdateDomination()
{
    const std::array count{activeFlagSet.CountOwnedBy(0), activeFlagSet.CountOwnedBy(1)};
    const auto passed = static_cast<float>(Time::now - dominationStartTime);
    const float speedup = Lerp(1, SPEEDUP_CAPTURE_MULTIPLIER,
                               InverseLerp(SPEEDUP_CAPTURE_START_TIME, SPEEDUP_CAPTURE_MAX_TIME, passed));
    if (!barsHaveMet || count[0] != count[1])
        for (const int team : {0, 1})
            if (count.at(team) > 0)
            {
                float& ratio = dominationRatio.at(team);
                ratio += speedup * DOMINATION_SPEED.at(count.at(team) - 1) * Time::delta;
                if (ratio >= 1)
                    return EndDominationRound(team);
            }
    std::array advances{count[0] > 0, count[1] > 0};
    if (dominationRatio[0] + dominationRatio[1] > 1)
    {
        barsHaveMet = true;
        if (count[0] != count[1])
        {
            const int weaker = count[0] < count[1] ? 0 : 1;
            dominationRatio.at(weaker) = 1 - dominationRatio.at(1 - weaker);
            advances.at(weaker) = false;
        }
    }
    for (const int team : {0, 1})
        arrow.at(team)->SetActive(advances.at(team));
}

void DominationMode::UpdateBarUI()
{
    dominationBar.at(0)->SetAnchors({0, 0}, {dominationRatio[0], 1});
    dominationBar.at(1)->SetAnchors({1 - dominationRatio[1], 0}, {1, 1});
    const float sway = 2 * static_cast<float>(std::sin(5 * Time::now));
    for (const Ref<GameObject>& sign : arrow)
    {
        auto& place = static_cast<RectTransform&>(sign->GetTransform());
        place.SetAnchoredPosition({sway, place.GetAnchoredPosition().y});
    }
    for (const Ref<Image>& blip : indicatorBlips)
        blip->GetTransform().SetLocalRotation(
            Quaternion::Euler({0, 0, static_cast<float>(std::fmod(10 * Time::now, 360))}));
    if (!startDominationAction.TrueDone())
        infoText->text = multiLangConst::GetValue("统治开始于 ") +
                         std::to_string(static_cast<int>(std::ceil(startDominationAction.Remaining())));
}

void DominationMode::UpdateFlagUI()
{
    if (animateFlagContainerAction.Done())
        return;
    const float margin = SmoothStep(0.2f, 0, animateFlagContainerAction.Ratio());
    flagUIContainer->SetAnchors({margin, flagUIContainer->GetAnchors().min.y},
                                {1 - margin, flagUIContainer->GetAnchors().max.y});
}

void DominationMode::EndDominationRound(int winner)
{
    const int loser = 1 - winner;
    runDomination = false;
    if (--remainingBattalions.at(loser) <= 0)
        return Win(winner);
    UpdateBattalionsUI();
    GenerateNewRound(loser);
    StartRoutine(StartDominationRoundRoutine());
    for (const Ref<GameObject>& sign : arrow)
        sign->SetActive(false);
    battleNews.Announce(CurrentBattle::GetRichTextColorTeamName(loser) +
                        multiLangConst::GetValue(" 损失一个营"));
}

void DominationMode::Win(int winningTeam)
{
    VictoryUi::EndGame(winningTeam, true);
    BattleResult::Store(winningTeam, remainingBattalions);
}
