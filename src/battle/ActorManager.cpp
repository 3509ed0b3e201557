/*
 * Carries the manager from level to level. Awake sets the shared instance, reads the player's
 * saved progress and has ForgetLevel run whenever a scene has loaded. ForgetLevel clears what
 * belonged to the old level, while prefabs, skins and progress stay. StartGame then collects the
 * new level's spawn points, settles the team skins and has the lookup tables set up a little
 * later.
 */
#include "battle/ActorManager.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Squad.h"
#include "battle/InteractionTables.h"
#include "engine/files/Preferences.h"
#include "engine/platform/Log.h"
#include "engine/render/Material.h"
#include "engine/scene/Class.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"
#include "soldiers/body/CustomActorModel.h"

ActorManager::ActorManager() : interactions(*this) {}
// Stands here, where InteractionTables is a complete type; the header only declares that class.
ActorManager::~ActorManager() = default;

void ActorManager::Describe(Class<ActorManager>& type)
{
    type.Field("actorPrefabBlue", &ActorManager::actorPrefabBlue);
    type.Field("actorPrefabRed", &ActorManager::actorPrefabRed);
    type.Field("actorPrefabZombie", &ActorManager::actorPrefabZombie);
    type.Field("actorPrefabZombieBoos", &ActorManager::actorPrefabZombieBoos);
    type.Field("actorPrefabPanxie", &ActorManager::actorPrefabPanxie);
    type.Field("actorPrefabZombieZhizhu", &ActorManager::actorPrefabZombieZhizhu);
    type.Field("defaultActorSkin", &ActorManager::defaultActorSkin);
    type.Field("defaultActorSkinRed", &ActorManager::defaultActorSkinRed);
    type.Field("defaultActorSkinZombie", &ActorManager::defaultActorSkinZombie);
    type.Field("defaultActorSkinZombieDifficult", &ActorManager::defaultActorSkinZombieDifficult);
    type.Field("teamActorMaterial", &ActorManager::teamActorMaterial);
    type.Field("defaultActorNameSet", &ActorManager::defaultActorNameSet);
    type.Field("defaultEnglishActorNameSet", &ActorManager::defaultEnglishActorNameSet);
    type.Field("defaultVehiclePrefabs", &ActorManager::defaultVehiclePrefabs);
    type.Field("defaultTurretPrefabs", &ActorManager::defaultTurretPrefabs);
    type.Field("boxManMesh", &ActorManager::boxManMesh);
    type.Field("walkmanAccessory", &ActorManager::walkmanAccessory);
    type.Field("createAfterDeathPrefab", &ActorManager::createAfterDeathPrefab);
    type.Field("ammoReservePrefab", &ActorManager::ammoReservePrefab);
    type.Field("tapePrefab", &ActorManager::tapePrefab);
    type.Field("genericExplosionPrefab", &ActorManager::genericExplosionPrefab);
    type.Field("bloodExplosion", &ActorManager::bloodExplosion);
    type.Field("militaryRank", &ActorManager::militaryRank);
    type.Field("militaryRankSprites", &ActorManager::militaryRankSprites);
    // StartGame asks for this method by name through Invoke, so the two strings must agree.
    type.Method("InitializeLookupTables", &ActorManager::InitializeLookupTables);
}

void ActorManager::Awake()
{
    instance = *this;
    AiActorController::SetupParameters();
    playerLevel = Preferences::GetInt("playerLevel", playerLevel);
    // Without a saved value the kills start at levelExp, which is 60 by default.
    killNumber = Preferences::GetInt("killNumber", levelExp);
    Scene::OnLoaded().AddListener(*this, [this](const Ref<Scene>&) { ForgetLevel(); });
}

/// Whoever registers does so after his scene has loaded: nothing here belongs to the new one yet.
void ActorManager::ForgetLevel()
{
    // The squads have to go first, since the reset below empties the lists through which they are
    // found.
    for (const std::vector<Ref<Squad>>& squads : squadsOnTeam)
        for (const Ref<Squad>& squad : squads)
            DestroyNow(*squad);
    // Assigns only the LevelRegistry part of this object, so the manager's own fields keep their
    // values and have to be reset one by one where needed.
    static_cast<LevelRegistry&>(*this) = {};
    interactions.Make(*this);
    botTurns = {};
    next = {};
    explosionListeners.clear();
    // Drops delayed calls, such as the one StartGame makes for the lookup tables, so that none
    // from the old level runs in the new one.
    CancelInvoke();
    StopRoutines();
}

void ActorManager::StartGame()
{
    Log("ActorManager Start");
    SetupAllSpawnPointInformation();
    // The default skins come first, so that the custom models found below are applied after them.
    for (const int team : {0, 1})
        SetupTeamSkin(team);
    for (const Ref<CustomActorModel>& model : World::FindAll<CustomActorModel>())
        for (const int team : {0, 1})
            if (model->team < 0 || model->team == team)
                SetGlobalTeamSkin(team, model->ToActorSkin());
    Invoke("InitializeLookupTables", 0.1f);
}

void ActorManager::SetupAllSpawnPointInformation()
{
    // Replaces the whole list. SpawnPointNeighborManager links and groups the points only in its
    // own StartGame, so a later call here doesn't change its groups.
    spawnPoints = World::FindAll<SpawnPoint>();
}
