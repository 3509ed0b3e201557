/*
 * Builds a running battle out of a loaded level. StartGame first calls PrepareLevel, which makes
 * the UI and the game mode and starts the managers, and then PlaceEverybody, which adds the
 * player, the turrets and the orders. Mutators and vehicles follow, and a spectator gets his
 * camera through a routine of his own. The steps share the active parameters and the managers'
 * instances, above all GameModeBase::instance, which the later steps need. Calls that may fail in
 * one mode or spawner run under Guard.
 */
#include "ai/squads/OrderManager.h"
#include "ai/ways/CoverManager.h"
#include "ai/ways/PathfindingManager.h"
#include "ai/ways/SpawnPointNeighborManager.h"
#include "battle/ActorManager.h"
#include "battle/GameModeParameters.h"
#include "battle/SoundRouting.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Log.h"
#include "engine/render/RenderSettings.h"
#include "engine/scene/Active.h"
#include "engine/scene/Guard.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "game/GameManager.h"
#include "level/LevelMarkers.h"
#include "level/ReflectionProber.h"
#include "level/SceneryCamera.h"
#include "level/TimeOfDay.h"
#include "modes/GameModeBase.h"
#include "modes/missions/ScriptedMode.h"
#include "mods/ModManager.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "soldiers/Actor.h"
#include "ui/hud/EffectUi.h"
#include "ui/hud/ScoreboardUi.h"
#include "ui/map/MinimapCamera.h"
#include "ui/menus/ConfigFlagsUi.h"
#include "ui/options/Options.h"
#include "vehicles/TurretSpawner.h"
#include "vehicles/Vehicle.h"
#include "vehicles/VehicleSpawner.h"
#include "weapons/DecalManager.h"
#include "weapons/WeaponManager.h"
#include "weapons/projectiles/ProjectilePoolManager.h"

namespace
{
/// Not every level has everything.
template <class Manager>
void Begin()
{
    // A manager the level lacks is skipped. ActorManager, DecalManager and others that are used
    // directly must be there.
    if (Manager::instance)
        Manager::instance->StartGame();
}

void SetupPaths(PathfindingManager& paths)
{
    paths.SetupGraphMasks();
    paths.ApplyAvoidanceBoxes();
    paths.FindClosestNavmeshesToSpawnPoints();
    paths.GenerateLandingZones();
}
} // namespace

/// Some levels can only be played by rules of their own.
GameObject& GameManager::GetMode() const
{
    // A LevelMode in the level wins over the mode that was chosen. Its prefab is dereferenced, so
    // it must be set.
    const Ref<LevelMode> own = World::Find<LevelMode>();
    return own ? *own->gameModePrefab : *gameModeParameters->gameModePrefab;
}

/// Everybody relies on this order, and on a start that goes on without a part that fails.
void GameManager::StartGame()
{
    Log("Starting game on " + Scene::GetActive().GetName() +
        ", game mode prefab: " + gameModeParameters->gameModePrefab->name);
    // Set before the preparation, so whatever starts below already sees a battle that is going on.
    ingame = hudEnabled = true;
    gameOver = false;
    PrepareLevel();
    PlaceEverybody();
    // Taken after the preparation, so the time spent on it doesn't count as time played.
    gameStartTime = Time::now;
    if (IsSpectating())
        StartRoutine(StartSpectatorModeCoroutine());
    // Mutators are spawned before the vehicles, so they are already there when the first vehicle
    // comes.
    if (gameModeParameters->usesMutators)
        ModManager::SpawnAllEnabledMutatorPrefabs();
    SpawnAllVehicles();
}

void GameManager::PrepareLevel()
{
    ActorManager& actors = *ActorManager::instance;
    actors.LoadActorNameSet(NameSource(Options::GetDropdown(OptionDropdown::BotNames)));
    // Sends the level's own sounds through the world's mixer group. Sources outside the active
    // scene keep their output, and so do those of the UI and the mode, which are made only
    // afterwards.
    EachActive<AudioSource>([&](AudioSource& source) {
        if (source.GetGameObject().FindScene() == &Scene::GetActive())
            source.output = SoundRouting::instance->worldMixerGroup;
    });
    Instantiate(*ingameUiPrefab);
    // Modes already in the world have to go at once, before the new one is made, or two sets of
    // rules would be there together.
    for (const Ref<GameModeBase>& mode : World::FindAll<GameModeBase>())
        DestroyNow(*mode); // a level names its own rules with a LevelMode
    // From here on a mode exists; PlaceEverybody calls its StartGame and SetupOrders later, once
    // the spawn points and the player are ready.
    Instantiate(GetMode());
    constexpr float fadeTime = 0.2f; // seconds
    EffectUi::FadeIn(FadeType::FullScreen, fadeTime, {0, 0, 0, 1});
    if (SceneryCamera::instance)
        SceneryCamera::instance->EnableRender();
    ScoreboardUi::activeScoreboardType = ActiveScoreboardUI::Scoreboard;
    WeaponManager::instance->SetupAiWeaponEntries(WeaponManager::instance->allWeapons);
    actors.StartGame();
    Begin<SpawnPointNeighborManager>();
    Begin<CoverManager>();
    DecalManager::instance->ResetDecals();
    ProjectilePoolManager::instance->InitializePools(teamInfo);
    // Halloween takes the place of the usual time of day: TimeOfDay's own StartGame is then not
    // called.
    if (gameModeParameters->halloweenMode)
        ApplyHalloweenTheme();
    else
        Begin<TimeOfDay>();
    if (MinimapCamera::instance)
        MinimapCamera::instance->Render();
    // Comes after the time of day or the Halloween theme has been applied, so it finds the light
    // that the battle will have.
    UpdateSceneLight();
    if (PathfindingManager::instance)
        SetupPaths(*PathfindingManager::instance);
    // A level without a LevelGravity leaves the gravity as it is.
    if (const Ref<LevelGravity> level = World::Find<LevelGravity>())
        Physics::gravity = level->gravity;
}

/// The night falls and stays, and worse comes with it.
void GameManager::ApplyHalloweenTheme()
{
    // The theme sets the night first, then its own atmosphere and fog over it, and the reflection
    // probes last, so that they are set up with the final look.
    if (TimeOfDay::instance)
        TimeOfDay::instance->ApplyNight();
    if (halloweenPrefab)
        Instantiate(*halloweenPrefab);
    TimeOfDay::ApplyAtmosphere(halloweenAtmosphere);
    RenderSettings::Get().fogMode = FogMode::Exponential;
    if (ReflectionProber::instance)
        ReflectionProber::instance->SetupProbes();
    // From now on, code that asks for the instance finds no TimeOfDay and so can't change the
    // night through it. This has to stay last, since ApplyNight above needs the instance.
    TimeOfDay::instance = {};
}

void GameManager::PlaceEverybody()
{
    // Vehicles that were placed in the level itself are removed here, before SpawnAllVehicles
    // brings the others.
    for (const Ref<Vehicle>& vehicle : World::FindAll<Vehicle>())
        Destroy(vehicle->GetGameObject()); // only spawners bring vehicles
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        point->FindNearbyStuff();
    // The player's actor is registered before the mode starts, so the mode can already count on
    // him.
    InstantiatePlayerActor();
    Guard(*this, "StartGame", [] { GameModeBase::instance->StartGame(); });
    SpawnAllTurrets();
    // The manager starts before the mode sets up its orders, and the refresh comes after both, so
    // it covers the orders that were just made.
    Begin<OrderManager>();
    Guard(*this, "SetupOrders", [] { GameModeBase::instance->SetupOrders(); });
    OrderManager::RefreshAllOrders();
}

void GameManager::InstantiatePlayerActor()
{
    // The player is made far away from the level, 10000 up, and not at any spawn point.
    constexpr Vector3 farAbove{0, 10000, 0};
    // Team 1 gets the red prefab; any other value gets the usual one.
    const Ref<GameObject> prefab = PlayerTeam() == 1 ? playerPrefabRed : playerPrefab;
    Actor& actor =
        *Instantiate(*prefab, {.position = farAbove, .rotation = Quaternion()}).FindInChildren<Actor>();
    // The team is set before the actor is registered, so the manager never sees him without it.
    // The prefab must have an Actor among its children.
    actor.SetTeam(PlayerTeam());
    ActorManager::Register(actor);
}

void GameManager::SpawnAllTurrets()
{
    if (gameModeParameters->noTurrets)
        return;
    // Goes by the spawn points because a turret is activated for the owner of its point. This runs
    // after the mode's StartGame, so an owner set there counts.
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        for (const Ref<TurretSpawner>& spawner : point->turretSpawners)
            if (spawner->IsActiveAndEnabled())
                Guard(*spawner, "SpawnTurrets", [&] {
                    spawner->SpawnTurrets();
                    spawner->ActivateTurret(point->owner);
                });
}

void GameManager::SpawnAllVehicles()
{
    if (gameModeParameters->noVehicles)
        return;
    // Unlike turrets, vehicle spawners are looked for in the whole world and need not belong to a
    // spawn point.
    for (const Ref<VehicleSpawner>& spawner : World::FindAll<VehicleSpawner>())
        if (spawner->IsEnabled())
            Guard(*spawner, "SpawnVehicleWhenClear", [&] { spawner->SpawnVehicleWhenClear(); });
}

// Runs over several frames: the camera comes first, then the routine waits a frame's end and as
// long as the flags are being configured. Only then is the loadout accepted on the spectator's
// behalf, as he has no menu in which to do it.
Routine GameManager::StartSpectatorModeCoroutine()
{
    StartSpectatorMode();
    co_await EndOfFrame();
    while (ConfigFlagsUi::IsOpen()) // nobody can come before the places are handed out
        co_await NextFrame();
    if (GameModeBase::instance) // or he has left instead
        GameModeBase::instance->PlayerAcceptedLoadoutFirstTime();
}

void GameManager::StartSpectatorMode()
{
    // The spectator starts from the view of the scenery camera, if the level has one; otherwise
    // from where the prefab stands.
    auto& eye = Instantiate(*spectatorCameraPrefab).GetTransform();
    if (SceneryCamera::instance)
    {
        const Transform& place = SceneryCamera::instance->GetTransform();
        eye.SetPositionAndRotation(place.GetPosition(), place.GetRotation());
        // The other cameras are switched off, the scenery's and the player's, so that they don't
        // draw along with the spectator's.
        if (SceneryCamera::instance->camera)
            SceneryCamera::instance->camera->SetEnabled(false);
    }
    if (FpsActorController::instance)
        FpsActorController::instance->DisableCameras();
}
