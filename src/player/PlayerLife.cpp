#include "core/ActorManager.h"
#include "core/GameManager.h"
#include "core/soldier/ActiveRaggy.h"
#include "core/soldier/Actor.h"
#include "engine/audio/AudioMixer.h"
#include "engine/math/Random.h"
#include "engine/render/Camera.h"
#include "modes/SpawnPoint.h"
#include "player/FirstPersonMover.h"
#include "player/FpsActorController.h"
#include "player/PlayerFpParent.h"
#include "ui/EffectUi.h"
#include "ui/LoadoutUi.h"
#include "ui/MinimapUi.h"
#include "weapons/WeaponManager.h"

namespace
{
/// Until the player chooses, he takes what the catalogue suggests.
LoadoutSet GetUsualLoadout()
{
    LoadoutSet usual;
    Ref<WeaponEntry>* const slots[]{&usual.primary, &usual.secondary, &usual.gear1, &usual.gear2,
                                    &usual.gear3};
    for (const Ref<WeaponEntry>& entry : WeaponManager::instance->weapons)
        if (entry->isDeafaultWp)
            *slots[entry->deafaultWpSlot] = entry;
    return usual;
}
} // namespace

LoadoutSet FpsActorController::GetLoadout()
{
    LoadoutSet& loadout = GameManager::instance->loadout;
    if (!loadout.primary && !loadout.secondary && !loadout.gear1 && !loadout.gear2 && !loadout.gear3)
        loadout = GetUsualLoadout();
    return loadout;
}

void FpsActorController::CloseLoadout()
{
    LoadoutUi::Hide();
    hasAcceptedLoadoutAfterDeath = true;
}

/// His own choice, as long as it is his team's.
Ref<SpawnPoint> FpsActorController::SelectedSpawnPoint()
{
    const int team = actor->team;
    if (const Ref<SpawnPoint> chosen = MinimapUi::SelectedSpawnPoint(); chosen && chosen->owner == team)
        return chosen;
    return Random::Value() < 0.3f ? ActorManager::RandomSpawnPointForTeam(team)
                                  : ActorManager::RandomFrontlineSpawnPointForTeam(team);
}

void FpsActorController::SetPositionAndRotation(const Vector3& position, const Quaternion& rotation)
{
    GetTransform().SetPositionAndRotation(position, rotation);
    actor->GetTransform().SetLocalPosition(actorLocalOrigin);
    actor->GetTransform().SetLocalRotation({});
    actor->animatedParentObject->SetLocalPosition({});
    controller->ResetVelocity();
}

void FpsActorController::SpawnAt(const Vector3& position, const Quaternion& rotation)
{
    faceKillerAction.Stop();
    EffectUi::FadeIn(FadeType::EyeAndFullScreen, 0.3f, {0, 0, 0, 1});
    CancelOverrideCamera();
    ResetFirstPersonCameraParent();
    SetPositionAndRotation(position + Vector3{0, 0.1f, 0},
                           GameManager::instance->isZombieMode ? Quaternion::Euler({0, 180, 0}) : rotation);
    kickCooldownAction.Start();
    hasNotBeenGroundedAction.Start();
    allowPlayerControlledTpCamera = allowExitVehicle = true;
    attractMode = false;
    FirstPersonCamera();
    ForceStandStance();
    fpParent->ResetRecoil();
    fpParent->ResetCameraOffset();
    cameraHeight = targetCameraHeight;
    fpCameraRoot->SetLocalPosition({0, cameraHeight, 0});
    defaultMix->TransitionTo(1);
    FormSquad();
}

void FpsActorController::StartRagdoll()
{
    crouchInput.Reset();
    proneInput.Reset();
    actor->SetImposterRenderingEnabled(false);
    ThirdPersonCamera();
}

void FpsActorController::GettingUp()
{
    GetTransform().SetPosition(actor->ragdoll->Position());
    actor->GetTransform().SetLocalPosition(actorLocalOrigin);
}

void FpsActorController::EndRagdoll()
{
    actor->SetImposterRenderingEnabled(true);
    hasNotBeenGroundedAction.Start();
    FirstPersonCamera();
}

void FpsActorController::Die(Ref<Actor> newKiller)
{
    hasAcceptedLoadoutAfterDeath = false;
    readyToRespawnCooldownAction.Start();
    LeaveSquad();
    ThirdPersonCamera();
    UpdateThirdPersonCamera(true);
    if (newKiller && newKiller != actor && !GameManager::gameOver)
    {
        faceKillerOrigin = fpCameraRoot->GetRotation();
        killer = newKiller;
        faceKillerAction.Start();
    }
    defaultMix->TransitionTo(4);
}
