/*
 * Leads a night from its setup to its result. Awake sets the rules, and StartGame makes the
 * soldiers, finds the places and schedules the first texts and the player's arrival, in an order
 * where later steps use what earlier ones found. From then on Update starts a wave when the living
 * player comes near the anomaly, and ActorDied counts the fallen until the wave is won or the
 * player is dead. The phase flags and gameOver decide which of these may still act.
 */
#include "modes/haunted/SpookOpsMode.h"

#include "ai/ways/SpawnPointNeighborManager.h"
#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "core/ColorScheme.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/navigation/Seeker.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Log.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/RenderSettings.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "level/SceneryCamera.h"
#include "level/scenery/SceneCameras.h"
#include "modes/haunted/SkeletonAltar.h"
#include "places/PlayerStart.h"
#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"
#include "vehicles/Vehicle.h"
#include "weapons/pickups/ResupplyPacks.h"

#include <algorithm>

void SpookOpsMode::Describe(Class<SpookOpsMode>& type)
{
    type.Field("skeletonLoadout", &SpookOpsMode::skeletonLoadout);
    type.Field("skeletonSpecialLoadout", &SpookOpsMode::skeletonSpecialLoadout);
    type.Field("allyLoadout", &SpookOpsMode::allyLoadout);
    type.Field("playerLoadout", &SpookOpsMode::playerLoadout);
    type.Field("secondaryPickups", &SpookOpsMode::secondaryPickups);
    type.Field("earlyPrimaryPickups", &SpookOpsMode::earlyPrimaryPickups);
    type.Field("latePrimaryPickups", &SpookOpsMode::latePrimaryPickups);
    type.Field("skeletonModifier", &SpookOpsMode::skeletonModifier);
    type.Field("specialSkeletonAccessory", &SpookOpsMode::specialSkeletonAccessory);
    type.Field("skeletonBlow", &SpookOpsMode::skeletonBlow);
    type.Field("atmosphere", &SpookOpsMode::atmosphere);
    type.Field("pointHighlighter", &SpookOpsMode::pointHighlighter);
    type.Field("forcefieldTransform", &SpookOpsMode::forcefieldTransform);
    type.Field("orb", &SpookOpsMode::orb);
    type.Field("pickupPrefab", &SpookOpsMode::pickupPrefab);
    type.Field("coffinPrefab", &SpookOpsMode::coffinPrefab);
    type.Field("altarPrefab", &SpookOpsMode::altarPrefab);
    type.Field("jeepPrefab", &SpookOpsMode::jeepPrefab);
    type.Field("explosionCurve", &SpookOpsMode::explosionCurve);
    type.Field("explosionAudio", &SpookOpsMode::explosionAudio);
    type.Field("skeletonWalkSounds", &SpookOpsMode::skeletonWalkSounds);
    type.Field("skeletonApproachSoundBank", &SpookOpsMode::skeletonApproachSoundBank);
    // StartGame hands some of these names to Invoke and InvokeRepeating as text, so a method
    // renamed here must be renamed there too.
    type.Method("StartText", &SpookOpsMode::StartText);
    type.Method("SpawnPlayer", &SpookOpsMode::SpawnPlayer);
    type.Method("MapHint", &SpookOpsMode::MapHint);
    type.Method("AutoDamage", &SpookOpsMode::AutoDamage);
    type.Method("Explode", &SpookOpsMode::Explode);
    type.Method("WaveCompleteMessage", &SpookOpsMode::WaveCompleteMessage);
    type.Method("PrepareNextPhase", &SpookOpsMode::PrepareNextPhase);
    type.Method("CleanupWaveActorsList", &SpookOpsMode::CleanupWaveActorsList);
}

void SpookOpsMode::Awake()
{
    GameModeBase::Awake();
    issuesWeapons = true;
    // This count is static and would otherwise carry over from the night before.
    SkeletonAltar::used = 0;
    for (const Ref<ResupplyCrate>& crate : World::FindAll<ResupplyCrate>())
        Destroy(crate->GetGameObject());
    seeker = FindComponent<Seeker>();
    forcefieldRenderer = forcefieldTransform->GetGameObject().FindInChildren<MeshRenderer>(true);
    forcefieldColor = forcefieldRenderer->GetOwnMaterial().GetColor("_TintColor");
    pointHighlighter->GetGameObject().SetActive(false); // or it would be on the map where it isn't
    GameModeParameters& rules = CurrentBattle::GameParameters();
    rules.noVehicles = rules.noTurrets = rules.nightMode = true;
    rules.playerTeam = PLAYER_TEAM;
}

// The order matters. ChoosePlayerSpawn and PlaceSpectator read currentSpawnPoint, which must be
// set by then, and ParkJeep needs both the answer of FindAvailableSpawnPoints and the place that
// ChoosePlayerSpawn picked.
void SpookOpsMode::StartGame()
{
    constexpr Color grey{0.5f, 0.5f, 0.5f, 1};
    difficulty = AiActorController::difficulty;
    // The comparison counts as 1 or 0, so only the lowest difficulty begins with an extra favor.
    favors += difficulty == 0;
    ColorScheme::teamColors.at(SPOOKY_TEAM) = grey;
    // The points are switched off but stay in the manager's list, where FindAvailableSpawnPoints
    // goes on to read them.
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        point->GetGameObject().SetActive(false);
    CreateSoldiers();
    FindAvailableSpawnPoints();
    PrepareNextPhase();
    FindRisingPlaces();
    ChoosePlayerSpawn();
    if (shouldSpawnJeep)
        ParkJeep();
    Darken();
    PlaceSpectator();
    introAction.Start();
    Invoke("StartText", 10); // nothing is written before there is a player
    Invoke("SpawnPlayer", 10);
    Invoke("MapHint", 14);
    InvokeRepeating("AutoDamage", 10, 0.5f);
}

void SpookOpsMode::CreateSoldiers()
{
    constexpr int TEAMMATES = 3, SKELETON_MAX_ACTOR_COUNT = 50;
    constexpr float calm = 0.3f; // they take aim as the special squad does, on easy nights as well
    const auto teams = ActorManager::instance->InitializeAiActors(TEAMMATES, SKELETON_MAX_ACTOR_COUNT);
    for (const Ref<Actor>& comrade : teams[PLAYER_TEAM])
        ActorManager::FindBot(*comrade)->modifier.aquireTargetAimOffsetMultiplier = calm;
    DressSkeletons(teams[SPOOKY_TEAM]);
}

/// The largest group of places that can be reached from each other on foot. Far apart, they call for a car.
void SpookOpsMode::FindAvailableSpawnPoints()
{
    constexpr float longWalk = 400; // metres
    // Distances are gathered from the groups of all starting points, not just from the group that
    // wins. A pair connected both ways is therefore counted twice, which leaves the median much
    // the same.
    std::vector<float> distances;
    for (const Ref<SpawnPoint>& start : ActorManager::instance->spawnPoints)
    {
        std::vector<Ref<SpawnPoint>> group{start};
        // Only direct connections to the starting point count; the search doesn't go on from the
        // places it finds.
        for (const Ref<SpawnPoint>& other : ActorManager::instance->spawnPoints)
            if (other != start && SpawnPointNeighborManager::HasLandConnection(start, other))
            {
                group.push_back(other);
                distances.push_back(
                    Distance(start->GetTransform().GetPosition(), other->GetTransform().GetPosition()));
            }
        // Among groups of equal size the first one stays. As a group holds at least its own start,
        // the result is empty only on a level without spawn points.
        if (group.size() > availableSpawnPoints.size())
            availableSpawnPoints = group;
    }
    std::ranges::sort(distances);
    // For an even number this takes the upper of the two middle values: 100, 200, 450 and 600 give
    // 450, which is enough for a jeep. Without any connection the median is 0 and there is none.
    const float median = distances.empty() ? 0 : distances[distances.size() / 2];
    shouldSpawnJeep = median > longWalk;
    Log("Median travel distance: " + std::to_string(median));
    std::string names;
    for (const Ref<SpawnPoint>& point : availableSpawnPoints)
        names += point->shortName + "\n";
    Log("Available spawn points: \n" + names + "---");
}

// Begins at a random neighbor and goes once around the list until one can be reached by land. With
// five neighbors and a start at 3 the order is 3, 4, 0, 1, 2.
void SpookOpsMode::ChoosePlayerSpawn()
{
    const std::vector<Ref<SpawnPoint>>& neighbors = currentSpawnPoint->allNeighbors;
    const auto count = static_cast<int>(neighbors.size());
    const int first = count ? Random::RangeInt(0, count) : 0;
    // This remains the answer if no neighbor is connected, and then the player starts at the
    // anomaly itself.
    playerSpawn = currentSpawnPoint;
    for (int i = 0; i < count; ++i)
        if (const Ref<SpawnPoint>& point = neighbors[(first + i) % count];
            SpawnPointNeighborManager::HasLandConnection(currentSpawnPoint, point))
        {
            playerSpawn = point;
            return;
        }
}

void SpookOpsMode::ParkJeep()
{
    Instantiate(*jeepPrefab, {.position = playerSpawn->GetSpawnPosition(), .rotation = Quaternion()})
        .GetComponent<Vehicle>()
        .applyAutoDamage = false;
}

/// Other nights are for seeing the enemy from afar.
void SpookOpsMode::Darken() const
{
    if (!TimeOfDay::instance) // the season has seen to it
        return;
    TimeOfDay::instance->SetCurrentAtmosphere(atmosphere);
    RenderSettings& scene = RenderSettings::Get();
    scene.fogMode = FogMode::Exponential;
    scene.grading = {};
}

/// Until the player is there, one sees the anomaly from afar.
void SpookOpsMode::PlaceSpectator()
{
    if (!SceneryCamera::instance || !SceneryCamera::instance->camera)
        return;
    Transform& eye = SceneryCamera::instance->camera->GetTransform();
    // The camera keeps its direction and is moved back along it from a spot 10 m above the
    // anomaly, which thus ends up in the middle of the view. Looking along z at a point (100, 20,
    // 300), the eye goes to (100, 30, 220).
    eye.SetPosition(currentSpawnPoint->GetTransform().GetPosition() + Vector3{0, 10, 0} -
                    eye.GetForward() * 80);
    if (const Ref<CameraSway> old = eye.FindComponent<CameraSway>())
        DestroyNow(*old); // it would lead back to its place
    auto& sway = eye.GetGameObject().AddComponent<CameraSway>();
    sway.magnitude = 0.5f;
    sway.frequency = 0.02f;
}

void SpookOpsMode::StartText()
{
    battleNews.Announce("INVESTIGATE THE ANOMALY");
}

void SpookOpsMode::MapHint()
{
    battleNews.Announce("USE THE MAP TO FIND ANOMALIES", 5);
}

void SpookOpsMode::SpawnPlayer()
{
    SpawnDeadActorsOfTeam(PLAYER_TEAM, true);
}

// Skeletons are turned away here, as they rise by RaiseSkeleton. The list is a copy, so reordering
// it doesn't touch the caller's.
void SpookOpsMode::SpawnActorList(ActorList actorsToSpawn, int team)
{
    if (team != PLAYER_TEAM)
        return;
    // The player goes first, so that he is already in place when his comrades are put into his
    // squad.
    std::ranges::stable_partition(actorsToSpawn,
                                  [](const Ref<Actor>& actor) { return !actor->aiControlled; });
    for (int place = 0; const Ref<Actor>& actor : actorsToSpawn)
    {
        // The number grows only for comrades, who thus get 1, 2, 3 wherever the player stood in
        // the list.
        if (actor->aiControlled)
            actor->SpawnAt(PlayerStart::LeaveRoom(playerSpawn->GetSpawnPosition(), ++place), {});
        else
        {
            const PlayerStart start =
                PlayerStart::Find(*playerSpawn, currentSpawnPoint->GetTransform().GetPosition());
            actor->SpawnAt(start.position, start.rotation);
        }
        if (const Ref<Squad> squad = ActorManager::instance->player->controller->GetSquad())
            actor->controller->ChangeToSquad(*squad);
    }
}

// The player has to be asked for before the team, since he belongs to it and would otherwise get
// what his allies carry.
LoadoutSet SpookOpsMode::GetLoadout(Actor& actor)
{
    if (!actor.aiControlled)
        return playerLoadout;
    if (actor.team == PLAYER_TEAM)
        return allyLoadout;
    return std::ranges::count(specialSkeletons, Ref(actor)) ? skeletonSpecialLoadout : skeletonLoadout;
}

// The field and the missing skeletons are looked after in every frame, even when the game is over.
// The player is checked for null before IsPlayerOutside, which uses him unasked. StartWave is
// called again in each frame for as long as awaitingNextPhase stands.
void SpookOpsMode::Update()
{
    UpdateField();
    ReplaceMissing();
    const Ref<Fighter>& player = ActorManager::instance->player;
    if (!gameOver && awaitingNextPhase && player && !player->dead && !IsPlayerOutside())
        StartWave();
}

// Exactly 35 m still counts as outside. Both the player and currentSpawnPoint must exist.
bool SpookOpsMode::IsPlayerOutside() const
{
    return Distance(ActorManager::instance->player->Position(),
                    currentSpawnPoint->GetTransform().GetPosition()) >= TRIGGER_PHASE_START_DISTANCE;
}

void SpookOpsMode::ActorDied(Actor& actor, const Vector3& position, bool wasSilentKill)
{
    GameModeBase::ActorDied(actor, position, wasSilentKill);
    // A silent kill leaves before the mode's own counters and lists are touched, so it brings no
    // favor, ends no game and counts towards no wave.
    if (gameOver || wasSilentKill)
        return;
    if (actor.team != SPOOKY_TEAM)
    {
        // A fallen comrade also earns a favor; only the player's own death loses the night.
        ++favors;
        if (!actor.aiControlled)
            EndGame(false);
        return;
    }
    std::erase(waveSkeletons, Ref(actor));
    // The fallen skeleton joins the back of the queue, so those who have waited longest are in
    // front.
    spawnableSkeletonActors.emplace_back(actor);
    ++skeletonKills;
    // Between waves the kill still goes into skeletonKills, but the test stops before killCount is
    // raised. With a target of 20, the twentieth kill during the wave ends it.
    if (IsPlayingPhase() && ++killCount >= targetKillCount)
        EndWave();
}

/// What the player then reads is the display's affair.
void SpookOpsMode::EndGame(bool hasWon)
{
    // Set first, because it makes Update and ActorDied leave the outcome alone: a skeleton that
    // falls afterwards can't end a wave any more.
    gameOver = true;
    gameWon = hasWon;
    StopRoutines();
    winner = hasWon ? PLAYER_TEAM : SPOOKY_TEAM;
    StoreResult(winner);
}
