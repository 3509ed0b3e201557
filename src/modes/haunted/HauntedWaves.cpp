/*
 * Carries the battle through its seven waves. PrepareNextPhase sets the numbers, gifts and field
 * for the next one, StartWave clears old gifts away and starts FightWave, and that keeps raising
 * skeletons until the phase is over. EndWave stops the routines and lets the explosion, the
 * message, the next preparation and the last cleanup follow by timed calls. currentPhase counts
 * from 0 as an index into waves, and the messages add one. AutoDamage and UpdateField look after
 * the border.
 */
#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Routine.h"
#include "engine/scene/World.h"
#include "localisation/Texts.h"
#include "modes/haunted/SpookOpsMode.h"
#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"

#include <fmt/format.h>

#include <algorithm>

const std::array<SpookOpsMode::Wave, SpookOpsMode::WAVES> SpookOpsMode::waves{{
    {10, 15, PickupType::None, 0.4f},
    {15, 30, PickupType::PrimaryEarly, 0.6f},
    {21, 45, PickupType::Secondary, 0.8f},
    {27, 60, PickupType::PrimaryEarly, 0.9f},
    {30, 80, PickupType::Secondary, 1.5f},
    {35, 110, PickupType::PrimaryLate, 1.1f},
    {50, 150, PickupType::PrimaryLate, 1.2f},
}};

float SpookOpsMode::GetShare(int difficulty)
{
    return difficulty == 0 ? 0.5f : difficulty == 1 ? 0.8f : 1;
}

SpookOpsMode::Strength SpookOpsMode::GetStrength(int wave, int difficulty)
{
    // A count of 21 at difficulty 1 is 16.8 and becomes 17.
    const auto scale = [share = GetShare(difficulty)](int count) {
        return RoundToInt(static_cast<float>(count) * share);
    };
    return {scale(waves.at(wave).skeletons), scale(waves.at(wave).tickets)};
}

/// The anomaly is chosen once. Between waves an altar appears beside a way that leads from it.
void SpookOpsMode::PrepareNextPhase()
{
    // Raised before it is used, so it has to be -1 ahead of the first wave.
    ++currentPhase;
    if (!currentSpawnPoint)
        currentSpawnPoint = Random::Pick(availableSpawnPoints);
    else if (const Ref<SpawnPoint> neighbor = ChooseAltarNeighbor())
        RequestAltar(*neighbor);
    pointHighlighter->SetPosition(currentSpawnPoint->GetTransform().GetPosition());
    pointHighlighter->GetGameObject().SetActive(true);
    forcefieldTransform->SetLocalScale(Vector3::one * TRIGGER_PHASE_START_DISTANCE);
    orb->SetActive(true);
    const Strength strength = GetStrength(currentPhase, difficulty);
    skeletonCount = strength.skeletons;
    targetKillCount = strength.kills;
    killCount = 0;
    phaseEnded = false;
    awaitingNextPhase = true;
    if (const Wave& wave = waves.at(currentPhase); wave.pickup != PickupType::None)
        SpawnPickup(wave);
}

void SpookOpsMode::StartWave()
{
    for (const Ref<GameObject>& object : objectsToCleanupOnStart)
        if (object)
            Destroy(*object);
    objectsToCleanupOnStart.clear();
    battleNews.Announce("PREPARE FOR INCOMING WAVE", 5);
    awaitingNextPhase = false;
    // Kills made during the preparation don't count for the wave.
    killCount = 0;
    prepareWaveAction.Start();
    StartRoutine(FightWave());
}

/// New ones rise when two thirds have fallen.
Routine SpookOpsMode::FightWave()
{
    co_await Seconds(15);
    battleNews.Announce(fmt::format(fmt::runtime(Texts::GetValue("WAVE {}")), currentPhase + 1));
    co_await Seconds(4);
    isWaveInSight = true;
    while (IsPlayingPhase())
    {
        const auto alive = static_cast<int>(waveSkeletons.size());
        // With a count of 30, nothing happens down to 10 in the list; at 9, 21 more are raised. An
        // empty list brings up the full count. The loop ends sooner if the queue runs out.
        if (alive < skeletonCount / 3)
            for (int i = alive; i < skeletonCount && RaiseSkeleton(Random::Pick(risingPlaces), true); ++i)
                ;
        SeekTheLiving();
        co_await Seconds(5);
    }
}

/// Whoever is just rising stays below.
void SpookOpsMode::EndWave()
{
    isWaveInSight = false;
    phaseEnded = true;
    explosionAction.Start();
    explosionAudio->Play();
    // This stops FightWave and also each Rise under way. Those skeletons have left the queue but
    // never came up, so without the loop below they couldn't be raised again.
    StopRoutines();
    for (const Ref<Actor>& skeleton : skeletonsPendingSpawn)
    {
        std::erase(waveSkeletons, skeleton);
        spawnableSkeletonActors.push_back(skeleton);
    }
    skeletonsPendingSpawn.clear();
    Invoke("Explode", 1.5f);
    // The message names currentPhase, so it must come before PrepareNextPhase raises it two
    // seconds later.
    Invoke("WaveCompleteMessage", 3);
    if (currentPhase < WAVES - 1)
        Invoke("PrepareNextPhase", 5);
    // No skeleton of the next wave is in the list yet: its phase is ready after 5 seconds, and
    // FightWave waits another 19 before it raises one.
    Invoke("CleanupWaveActorsList", 10);
}

void SpookOpsMode::Explode()
{
    const Vector3 center = forcefieldTransform->GetPosition();
    // A copy, because deaths can change the list of the living during the loop.
    for (const Ref<Actor>& skeleton : ActorList(ActorManager::AliveActorsOnTeam(SPOOKY_TEAM)))
    {
        const Vector3 place = skeleton->CenterPosition(), direction = Normalize(place - center);
        skeleton->Damage({}, {.healthDamage = 110,
                              .balanceDamage = 50,
                              .isPiercing = true,
                              .point = place,
                              .direction = direction,
                              .impactForce = (direction + Vector3::up) * 100});
    }
    orb->SetActive(false);
    ShakePlayer(15, 5);
}

void SpookOpsMode::WaveCompleteMessage()
{
    if (gameOver)
        return;
    if (currentPhase == WAVES - 1)
        EndGame(true);
    else
        battleNews.Announce(
            fmt::format(fmt::runtime(Texts::GetValue("WAVE {} COMPLETED")), currentPhase + 1));
}

void SpookOpsMode::CleanupWaveActorsList()
{
    // Whoever lived through the explosion is struck now; the list is then empty for the next wave.
    for (const Ref<Actor>& skeleton : ActorList(waveSkeletons))
        if (skeleton && !skeleton->dead)
            skeleton->Damage({}, {.healthDamage = 200,
                                  .isPiercing = true,
                                  .point = skeleton->CenterPosition(),
                                  .direction = Vector3::up});
    waveSkeletons.clear();
}

/// It is no good to leave the field while a wave is on.
void SpookOpsMode::AutoDamage()
{
    if (gameOver || !IsDraining())
        return;
    const Vector3 center = currentSpawnPoint->GetTransform().GetPosition();
    for (const Ref<Actor>& soldier : ActorList(ActorManager::AliveActorsOnTeam(PLAYER_TEAM)))
    {
        // Inside the border nobody is hurt; outside, each call takes one point, and only the human
        // player feels a shake.
        if (Distance(soldier->Position(), center) < TRIGGER_PHASE_START_DISTANCE)
            continue;
        soldier->Damage({}, {.healthDamage = 1,
                             .isPiercing = true,
                             .point = soldier->CenterPosition(),
                             .direction = soldier->controller->FacingDirection(),
                             .impactForce = Vector3::up});
        if (!soldier->aiControlled)
            ShakePlayer(2, 1);
    }
}

/// It draws in, then bursts, and pales meanwhile.
void SpookOpsMode::UpdateField()
{
    constexpr Color white{1, 1, 1, 1};
    const bool bursts = !explosionAction.TrueDone();
    // Once the burst is over the field keeps its last size until the next phase is prepared.
    if (!bursts && phaseEnded)
        return;
    // Paleness rises and falls with the burst: 0 at its start, 0.35 at a quarter, held at 0.5
    // around the middle, and 0 again at the end.
    const float ratio = explosionAction.Ratio(), size = bursts ? explosionCurve.Evaluate(ratio) : 1,
                paleness = std::clamp((1 - std::abs(2 * ratio - 1)) * 0.7f, 0.0f, 0.5f);
    forcefieldTransform->SetLocalScale(Vector3::one * (TRIGGER_PHASE_START_DISTANCE * size));
    forcefieldRenderer->GetOwnMaterial().SetColor(
        "_TintColor", bursts ? Lerp(forcefieldColor, white, paleness) : forcefieldColor);
}

void SpookOpsMode::ShakePlayer(float strength, int times) const
{
    ActorManager::instance->player->controller->Shake(strength, times);
}
