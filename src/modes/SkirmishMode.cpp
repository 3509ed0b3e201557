/*
 * Runs a battle in which reinforcements come in a limited number of waves and a bar between 0 and
 * 1 can decide the winner. Awake sets the number of waves, and SpawnEveryone brings all to life
 * and starts the timer that keeps the bar locked. Each change of owner lets UpdateLeader work out
 * who leads and how clearly, and MoveBar pushes the bar by that in every Update. ActorDied looks
 * for a beaten team first and then for a need of reinforcements. A team loses when the bar reaches
 * the other's end or all its soldiers are dead.
 */
#include "modes/SkirmishMode.h"

#include "ai/squads/Order.h"
#include "ai/squads/OrderManager.h"
#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "battle/BattleResult.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "core/Extensions.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "localisation/Texts.h"
#include "modes/LevelLayout.h"
#include "places/CapturePoint.h"
#include "soldiers/Actor.h"
#include "vehicles/VehicleSpawner.h"

#include <algorithm>
#include <cmath>
#include <tuple>
#include <utility>

namespace
{
constexpr float DOMINATION_RATE_SLOW = 0.001f, DOMINATION_RATE_FAST = 0.0022f,
                DOMINATION_RATE_FULL = 0.015f; // of the bar, per second
constexpr float DOMINATION_LOW_ENEMY_COUNT_MULTIPLIER = 2;
constexpr std::size_t DOMINATION_LOW_ENEMY_COUNT_THRESHOLD = 5;
constexpr int mostWaves = 5;
constexpr std::array wavesByGameLength{0, 2, 3, 5};
} // namespace

void SkirmishMode::Describe(Class<SkirmishMode>& type)
{
    type.Field("airdropPrefab", &SkirmishMode::airdropPrefab);
}

void SkirmishMode::Awake()
{
    GameModeBase::Awake();
    allowDefaultRespawn = false;
    const GameModeParameters& parameters = CurrentBattle::GameParameters();
    // Conquest takes one battalion off, so 3 of them leave 2 waves; StoreResult adds that one
    // back. Otherwise gameLength picks from the table, and the clamp to 0 to 3 keeps the index
    // within its four entries.
    for (const int team : {0, 1})
        reinforcementWavesRemaining.at(team) =
            parameters.useConquestRules ? std::clamp(parameters.conquestBattalions.at(team) - 1, 0, mostWaves)
                                        : wavesByGameLength.at(std::clamp(parameters.gameLength, 0, 3));
}

void SkirmishMode::StartGame()
{
    GameModeBase::StartGame();
    ActorManager::instance->CreateDefaultAiActors();
    for (const Ref<VehicleSpawner>& spawner : World::FindAll<VehicleSpawner>())
        if (spawner->respawnType == VehicleRespawnType::AfterDestroyed)
            spawner->respawnType = VehicleRespawnType::Never;
    constexpr float captureRate = 5; // places change hands quickly here
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
    {
        point->refreshTurretsOnCaptured = false;
        if (auto* const place = dynamic_cast<CapturePoint*>(&*point))
            place->captureRate = captureRate;
    }
}

void SkirmishMode::SetupOrders()
{
    OrderManager::SetupDefaultOrders(true, true, true, false);
}

/// Nobody stays behind to defend as long as there is something to attack.
int SkirmishMode::ModifyOrderPriority(Order& order, int currentPriority)
{
    constexpr int never = -999999;
    const int modifiers = currentPriority - order.basePriority; // they spread the squads
    // Defend orders sink far down but keep their rank among themselves: base 10 and current 13
    // give -999996, base 10 and current 11 give -999998.
    return order.type == OrderType::Defend ? never + modifiers : currentPriority;
}

void SkirmishMode::PlayerAcceptedLoadoutFirstTime()
{
    SpawnEveryone();
}

void SkirmishMode::SpawnEveryone()
{
    // Everyone must be alive before the check, or a team still waiting to spawn would lose at
    // once.
    ForceSpawnDeadActors();
    CheckSurvivors();
    gameStarted = true;
    lockDominationAction.Start();
}

namespace
{
using Starts = std::pair<Ref<SpawnPoint>, Ref<SpawnPoint>>;

/// Of those that belong to blue and red at first.
Starts FindFarthestPoints()
{
    Starts farthest;
    // Below any real distance, so that even two points in one spot are taken.
    float longest = -1;
    for (const Ref<SpawnPoint>& blue : ActorManager::instance->spawnPoints)
        for (const Ref<SpawnPoint>& red : ActorManager::instance->spawnPoints)
        {
            const float distance =
                Length(ToGround(red->GetTransform().GetPosition() - blue->GetTransform().GetPosition()));
            if (blue->defaultOwner != 0 || red->defaultOwner != 1 || distance <= longest)
                continue;
            longest = distance;
            farthest = {blue, red};
        }
    return farthest;
}
} // namespace

void SkirmishMode::SetupFlags()
{
    const Ref<GameModeInfo>& bases = GameModeInfo::instance;
    // The attackers' base goes to blue and the defenders' main base to red. If either is missing,
    // both are passed over in favour of the search, which may itself return empty references.
    std::tie(blueStart, redStart) = bases && bases->attackerBase && bases->defenderMainBase
                                        ? Starts{bases->attackerBase, bases->defenderMainBase}
                                        : FindFarthestPoints();
    if (!blueStart || !redStart)
        return;
    blueStart->SetOwner(0, true);
    redStart->SetOwner(1, true);
}

void SkirmishMode::CheckSurvivors()
{
    for (const int team : {0, 1})
        if (ActorManager::AllActorsOnTeamAreDead(team))
            Win(1 - team);
}

bool SkirmishMode::UpdateLeader()
{
    ownedFlags = {};
    const std::vector<Ref<SpawnPoint>>& points = ActorManager::instance->spawnPoints;
    for (const Ref<SpawnPoint>& point : points)
        if (!point->isGhostSpawn && (point->owner == 0 || point->owner == 1))
            ++ownedFlags.at(point->owner);
    const auto [blue, red] = ownedFlags;
    const int leader = blue > red ? 0 : red > blue ? 1 : -1, before = dominatingTeam;
    // A draw leaves the old value standing; MoveBar doesn't read it without a leader.
    if (leader >= 0)
        fullDomination = ownedFlags.at(leader) == static_cast<int>(points.size());
    // A lead of 3 to 2 is slow, 4 to 2 is fast.
    fastDomination = std::abs(blue - red) > 1;
    dominatingTeam = leader;
    if (leader < 0 || leader == before)
        return true;
    if (AllowDomination())
        battleNews.Announce(CurrentBattle::GetRichTextColorTeamName(leader) + Texts::GetValue(" 占据优势"));
    return false;
}

void SkirmishMode::CapturePointChangedOwner(CapturePoint& capturePoint, int oldOwner, bool initialOwner)
{
    // A capture that gives a team a lead it didn't have before doesn't reach the base class.
    if (UpdateLeader())
        GameModeBase::CapturePointChangedOwner(capturePoint, oldOwner, initialOwner);
}

void SkirmishMode::Update()
{
    // Each entry is about the enemy of that team: at most 5 alive and no wave to come.
    for (const int team : {0, 1})
        speedupDomination.at(team) =
            ActorManager::AliveActorsOnTeam(1 - team).size() <= DOMINATION_LOW_ENEMY_COUNT_THRESHOLD &&
            reinforcementWavesRemaining.at(1 - team) == 0;
    if (AllowDomination())
        MoveBar();
}

void SkirmishMode::MoveBar()
{
    if (dominatingTeam >= 0)
    {
        // From the middle, slow takes 500 seconds to the end and fast about 227; the multiplier
        // halves that. Full domination takes about 33 and ignores the multiplier.
        const float usual =
                        (fastDomination ? DOMINATION_RATE_FAST : DOMINATION_RATE_SLOW) *
                        (speedupDomination.at(dominatingTeam) ? DOMINATION_LOW_ENEMY_COUNT_MULTIPLIER : 1),
                    rate = fullDomination ? DOMINATION_RATE_FULL : usual;
        domination = MoveTowards(domination, dominatingTeam == 0 ? 1.0f : 0.0f, rate * Time::delta);
    }
    // MoveTowards stops exactly at its target, which is what makes comparing floats for equality
    // work here.
    if (domination == 0 || domination == 1)
        Win(domination == 1 ? 0 : 1);
}

void SkirmishMode::ActorDied(Actor& actor, const Vector3&, bool wasSilentKill)
{
    if (wasSilentKill)
        return;
    // Waves still to come don't save a team whose last soldier has died.
    CheckSurvivors();
    if (NeedsReinforcements(actor.team))
        SpawnReinforcementWave(actor.team);
}

std::string SkirmishMode::GetWayBack() const
{
    const int team = CurrentBattle::PlayerTeam();
    if (!gameStarted || team < 0)
        return {};
    return spawningReinforcements.at(team) ? "复活时随增援部队空降" : "复活时接替一名战友，武器不变";
}

void SkirmishMode::StoreResult(int winningTeam) const
{
    const auto [blue, red] = reinforcementWavesRemaining;
    BattleResult::Store(winningTeam, {blue + 1, red + 1});
}
