#include "modes/SkirmishMode.h"

#include "ai/squads/Order.h"
#include "ai/squads/OrderManager.h"
#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "battle/BattleResult.h"
#include "battle/CurrentBattle.h"
#include "core/Extensions.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "localisation/multiLangConst.h"
#include "modes/LevelLayout.h"
#include "modes/VictoryUi.h"
#include "places/CapturePoint.h"
#include "soldiers/Actor.h"
#include "ui/map/MinimapUi.h"
#include "vehicles/VehicleSpawner.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float DOMINATION_RATE_SLOW = 0.001f, DOMINATION_RATE_FAST = 0.0022f,
                DOMINATION_RATE_FULL = 0.015f; // of the bar, per second
constexpr float DOMINATION_LOW_ENEMY_COUNT_MULTIPLIER = 2;
constexpr std::size_t DOMINATION_LOW_ENEMY_COUNT_THRESHOLD = 5;
constexpr int mostWaves = 5;
constexpr std::array wavesByGameLength{0, 2, 3, 5};

void ShowMarks(const std::vector<Ref<GameObject>>& marks, int count)
{
    for (int i = 0; i < static_cast<int>(marks.size()); ++i)
        marks[i]->SetActive(i < count);
}
} // namespace

void SkirmishMode::Describe(Class<SkirmishMode>& type)
{
    type.Field("blueInfantry", &SkirmishMode::blueInfantry);
    type.Field("redInfantry", &SkirmishMode::redInfantry);
    type.Field("blueFlags", &SkirmishMode::blueFlags);
    type.Field("redFlags", &SkirmishMode::redFlags);
    type.Field("info", &SkirmishMode::info);
    type.Field("padlock", &SkirmishMode::padlock);
    type.Field("blueArrow", &SkirmishMode::blueArrow);
    type.Field("redArrow", &SkirmishMode::redArrow);
    type.Field("arrowParent", &SkirmishMode::arrowParent);
    type.Field("blueBar", &SkirmishMode::blueBar);
    type.Field("blueReinforcements", &SkirmishMode::blueReinforcements);
    type.Field("redReinforcements", &SkirmishMode::redReinforcements);
    type.Field("airdropPrefab", &SkirmishMode::airdropPrefab);
    type.Field("satelliteAudio", &SkirmishMode::satelliteAudio);
    type.Field("controlBotAudio", &SkirmishMode::controlBotAudio);
}

void SkirmishMode::Awake()
{
    GameModeBase::Awake();
    allowDefaultRespawn = false;
    audioSource = GetGameObject().GetComponent<AudioSource>();
    blueArrow->SetActive(false);
    redArrow->SetActive(false);
    const GameModeParameters& parameters = CurrentBattle::GameParameters();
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
    return order.type == OrderType::Defend ? never : currentPriority;
}

void SkirmishMode::PlayerAcceptedLoadoutFirstTime()
{
    SpawnEveryone();
    MinimapUi::SetPlayerCanSelectSpawnPoint(false);
}

void SkirmishMode::SpawnEveryone()
{
    ForceSpawnDeadActors();
    UpdateActorUI();
    gameStarted = true;
    lockDominationAction.Start();
}

void SkirmishMode::SetupFlags()
{
    const Ref<GameModeInfo>& bases = GameModeInfo::instance;
    float longest = -1;
    if (bases && bases->attackerBase && bases->defenderMainBase)
    {
        blueStart = bases->attackerBase;
        redStart = bases->defenderMainBase;
    }
    else
        for (const Ref<SpawnPoint>& blue : ActorManager::instance->spawnPoints)
            for (const Ref<SpawnPoint>& red : ActorManager::instance->spawnPoints)
            {
                const float distance =
                    Length(ToGround(red->GetTransform().GetPosition() - blue->GetTransform().GetPosition()));
                if (blue->defaultOwner != 0 || red->defaultOwner != 1 || distance <= longest)
                    continue;
                longest = distance;
                blueStart = blue;
                redStart = red;
            }
    if (blueStart && redStart)
    {
        blueStart->SetOwner(0, true);
        redStart->SetOwner(1, true);
    }
}

void SkirmishMode::UpdateActorUI()
{
    const std::size_t blue = ActorManager::AliveActorsOnTeam(0).size(),
                      red = ActorManager::AliveActorsOnTeam(1).size();
    blueInfantry->text = std::to_string(blue);
    redInfantry->text = std::to_string(red);
    if (VictoryUi::GameHasEnded())
        return;
    if (blue == 0)
        Win(1);
    else if (red == 0)
        Win(0);
}

bool SkirmishMode::UpdateFlagUI()
{
    std::array<int, 2> held{};
    const std::vector<Ref<SpawnPoint>>& points = ActorManager::instance->spawnPoints;
    for (const Ref<SpawnPoint>& point : points)
        if (!point->isGhostSpawn && (point->owner == 0 || point->owner == 1))
            ++held.at(point->owner);
    const auto [blue, red] = held;
    blueFlags->text = std::to_string(blue);
    redFlags->text = std::to_string(red);

    const int leader = blue > red ? 0 : red > blue ? 1 : -1, before = dominatingTeam;
    if (leader >= 0)
        fullDomination = held.at(leader) == static_cast<int>(points.size());
    fastDomination = std::abs(blue - red) > 1;
    dominatingTeam = leader;
    if (leader < 0 || leader == before)
        return true;
    if (AllowDomination())
        battleNews.Announce(CurrentBattle::GetRichTextColorTeamName(leader) +
                            multiLangConst::GetValue(" 占据优势"));
    return false;
}

void SkirmishMode::CapturePointChangedOwner(CapturePoint& capturePoint, int oldOwner, bool initialOwner)
{
    if (UpdateFlagUI())
        GameModeBase::CapturePointChangedOwner(capturePoint, oldOwner, initialOwner);
}

void SkirmishMode::Update()
{
    for (const int team : {0, 1})
        speedupDomination.at(team) =
            ActorManager::AliveActorsOnTeam(1 - team).size() <= DOMINATION_LOW_ENEMY_COUNT_THRESHOLD &&
            reinforcementWavesRemaining.at(1 - team) == 0;
    ShowMarks(blueReinforcements, reinforcementWavesRemaining[0]);
    ShowMarks(redReinforcements, reinforcementWavesRemaining[1]);
    if (AllowDomination())
        MoveBar();
    else if (gameStarted)
        info->text = multiLangConst::GetValue("解锁倒计时 ") +
                     std::to_string(static_cast<int>(std::ceil(lockDominationAction.Remaining())));
    const float sway = 0.02f * static_cast<float>(std::sin(5 * Time::now));
    arrowParent->SetAnchors({sway, 0}, {1 + sway, 1});
}

void SkirmishMode::MoveBar()
{
    if (dominatingTeam >= 0)
    {
        const float usual =
                        (fastDomination ? DOMINATION_RATE_FAST : DOMINATION_RATE_SLOW) *
                        (speedupDomination.at(dominatingTeam) ? DOMINATION_LOW_ENEMY_COUNT_MULTIPLIER : 1),
                    rate = fullDomination ? DOMINATION_RATE_FULL : usual;
        domination = MoveTowards(domination, dominatingTeam == 0 ? 1.0f : 0.0f, rate * Time::delta);
    }
    blueArrow->SetActive(dominatingTeam == 0);
    redArrow->SetActive(dominatingTeam == 1);
    padlock->SetActive(false);
    info->GetGameObject().SetActive(false);
    blueBar->SetAnchors({0, 0}, {domination, 1});
    if (!VictoryUi::GameHasEnded() && (domination == 0 || domination == 1))
        Win(domination == 1 ? 0 : 1);
}

void SkirmishMode::ActorDied(Actor& actor, const Vector3&, bool wasSilentKill)
{
    if (!wasSilentKill)
    {
        UpdateActorUI();
        if (NeedsReinforcements(actor.team))
            SpawnReinforcementWave(actor.team);
    }
    if (actor.aiControlled)
        return;
    if (spawningReinforcements.at(actor.team))
        StartRoutine(ActivateAirdropCamera());
    else
        takeOverCoroutine = StartRoutine(PlayerTakeOverBot());
}

void SkirmishMode::Win(int winningTeam)
{
    const bool wasTakingOver = takeOverCoroutine.id != 0;
    StopTakeOver();
    VictoryUi::EndGame(winningTeam, true);
    StoreResult(winningTeam);
    if (wasTakingOver && !CurrentBattle::gameOver) // the battle goes on, and so does the player
        takeOverCoroutine = StartRoutine(PlayerTakeOverBot());
}

void SkirmishMode::OnSurrender()
{
    StoreResult(1 - CurrentBattle::PlayerTeam());
}

void SkirmishMode::StoreResult(int winningTeam) const
{
    const auto [blue, red] = reinforcementWavesRemaining;
    BattleResult::Store(winningTeam, {blue + 1, red + 1});
}
