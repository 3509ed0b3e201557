/*
 * Runs rounds in which each team fills a bar by holding places of one chosen set, and ends the
 * battle when a team runs out of battalions. The choice of a set scores the current owners, so
 * these have to be handed out before the first round. A routine then waits out a countdown and
 * switches on the update of every frame. This moves the bars until one is full, which costs the
 * loser a battalion and leads to the next countdown.
 */
#include "modes/DominationMode.h"

#include "ai/squads/Order.h"
#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "battle/BattleResult.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "localisation/Texts.h"
#include "places/CapturePoint.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace
{
constexpr std::array DOMINATION_SPEED{1 / 210.0f, 1 / 180.0f, 1 / 100.0f}; // of the bar, by places held
constexpr float SPEEDUP_CAPTURE_MULTIPLIER = 3, SPEEDUP_CAPTURE_START_TIME = 60,
                SPEEDUP_CAPTURE_MAX_TIME = 300; // seconds
} // namespace

// The base class only stores a result here. Going through Win makes the battle count as ended and
// tells the listeners.
void DominationMode::OnSurrender()
{
    Win(1 - CurrentBattle::PlayerTeam());
}

void DominationMode::Awake()
{
    GameModeBase::Awake();
    const GameModeParameters& parameters = CurrentBattle::GameParameters();
    // A team with 0 loses the battle with its first lost round, just as with 1, because the count
    // is lowered before it is compared.
    if (parameters.useConquestRules)
        for (const int team : {0, 1})
            remainingBattalions.at(team) = std::clamp(parameters.conquestBattalions.at(team), 0, 3);
}

void DominationMode::StartGame()
{
    GameModeBase::StartGame();
    ActorManager::instance->CreateDefaultAiActors();
    if (!CurrentBattle::GameParameters().configFlags) // else the player may still leave some out
        ChooseFirstPlaces();
}

void DominationMode::PlayerAcceptedLoadoutFirstTime()
{
    GameModeBase::PlayerAcceptedLoadoutFirstTime();
    // Still empty if the player had to hand out the places first. Choosing earlier would have
    // scored owners that were not settled yet.
    if (allFlagSets.empty())
        ChooseFirstPlaces();
    StartRoutine(StartDominationRoundRoutine());
}

void DominationMode::ChooseFirstPlaces()
{
    InitializeFlagSets();
    GenerateNewRound(-1);
}

/// Every place with two of its neighbours.
void DominationMode::InitializeFlagSets()
{
    std::vector<Ref<CapturePoint>> points;
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        if (auto* const place = dynamic_cast<CapturePoint*>(&*point);
            place && !place->isGhostSpawn && place->IsActiveAndEnabled())
            points.emplace_back(*place);
    allFlagSets.clear();
    // The place a is the middle one, so b and c need not be neighbours. The same three turn up in
    // several orders, and the comparison ignores order, so only one set is kept.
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
    // InitializeFlagSets leaves at least one set, so there is a front. It stays the choice if no
    // other can be used, and a level with a single set plays it again.
    const FlagSet* best = &allFlagSets.front();
    float bestScore = std::numeric_limits<float>::lowest();
    for (const FlagSet& set : allFlagSets)
    {
        if (set == activeFlagSet)
            continue;
        if (const float score = set.GetScore(favorTeam); score > bestScore)
        {
            best = &set;
            bestScore = score;
        }
    }
    activeFlagSet = *best;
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
    co_await Seconds(startDominationAction.lifetime);
    runDomination = true;
    dominationStartTime = Time::now;
}

void DominationMode::LateUpdate()
{
    if (runDomination)
        UpdateDomination();
}

/// Each bar grows on its own until they meet. Then the side with more places pushes.
void DominationMode::UpdateDomination()
{
    const std::array count{activeFlagSet.CountOwnedBy(0), activeFlagSet.CountOwnedBy(1)};
    const auto passed = static_cast<float>(Time::now - dominationStartTime);
    // At 180 seconds, halfway between 60 and 300, the factor is 2. At that rate two places fill a
    // whole bar in 90 seconds instead of 180.
    const float speedup = Lerp(1, SPEEDUP_CAPTURE_MULTIPLIER,
                               InverseLerp(SPEEDUP_CAPTURE_START_TIME, SPEEDUP_CAPTURE_MAX_TIME, passed));
    if (!barsHaveMet || count[0] != count[1])
        for (const int team : {0, 1})
            if (count.at(team) > 0)
            {
                float& ratio = dominationRatio.at(team);
                ratio += speedup * DOMINATION_SPEED.at(count.at(team) - 1) * Time::delta;
                // The ended round may already have reset the bars and chosen another set, to which
                // the counts above don't apply.
                if (ratio >= 1)
                    return EndDominationRound(team);
            }
    advances = {count[0] > 0, count[1] > 0};
    if (dominationRatio[0] + dominationRatio[1] > 1)
    {
        barsHaveMet = true;
        if (count[0] != count[1])
        {
            const int weaker = count[0] < count[1] ? 0 : 1;
            // From here on the bars share one length. With 0.62 against 0.40 the weaker one is cut
            // to 0.38, and it then loses whatever the stronger one gains.
            dominationRatio.at(weaker) = 1 - dominationRatio.at(1 - weaker);
            advances.at(weaker) = false;
        }
    }
}

void DominationMode::EndDominationRound(int winner)
{
    const int loser = 1 - winner;
    runDomination = false;
    if (--remainingBattalions.at(loser) <= 0)
        return Win(winner);
    GenerateNewRound(loser);
    StartRoutine(StartDominationRoundRoutine());
    advances = {};
    battleNews.Announce(CurrentBattle::GetRichTextColorTeamName(loser) + Texts::GetValue(" 损失一个营"));
}

void DominationMode::StoreResult(int winningTeam) const
{
    BattleResult::Store(winningTeam, remainingBattalions);
}
