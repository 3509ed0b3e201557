#include "weapons/MuzzleFlashManager.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "engine/render/Light.h"
#include "engine/scene/Transform.h"
#include "player/FpsActorController.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "ui/options/Options.h"

void MuzzleFlashManager::Awake()
{
    instance = *this;
    light = FindComponent<Light>();
    UpdateIntensity();
}

void MuzzleFlashManager::UpdateIntensity()
{
    if (!instance || !instance->light)
        return;
    const int choice = Options::GetDropdown(OptionDropdown::MuzzleFlashLight);
    instance->isEnabled = choice > 0;
    instance->light->intensity = choice == 1 ? 0.5f : 1.05f;
}

void MuzzleFlashManager::RegisterMuzzleFlash(const Vector3& position, Actor& source, bool isMountedWeapon)
{
    if (!instance || !instance->isEnabled || source.distanceCull)
        return;
    const Ref<Actor>& player = ActorManager::instance->player;
    if (source.aiControlled && isMountedWeapon && player && player->seat && source.seat &&
        player->seat->vehicle == source.seat->vehicle && FpsActorController::instance->firstPerson)
        return;
    const float distance = CurrentBattle::IsSpectating()
                               ? Length(position - CurrentBattle::GetPlayerCameraPosition())
                           : source.aiControlled ? ActorManager::ActorDistanceToPlayer(source)
                                                 : 0;
    RegisterLightFlash(position, distance, !source.aiControlled,
                       isMountedWeapon ? RANGE_MOUNTED : RANGE_INFANTRY);
}

void MuzzleFlashManager::RegisterLightFlash(const Vector3& position, float distance, bool isPlayerSource,
                                            float range)
{
    if (!instance || !instance->light || !instance->isEnabled)
        return;
    MuzzleFlashManager& self = *instance;
    if (!isPlayerSource && (self.isPlayer || distance >= self.closestDistance))
        return;
    self.isPlayer = isPlayerSource;
    self.closestDistance = distance;
    Vector3 place = position;
    if (isPlayerSource && FpsActorController::instance && FpsActorController::instance->firstPerson)
        place += FpsActorController::instance->activeCameraLocalToWorldMatrix.Turn({-0.25f, 0.25f, 0});
    self.GetTransform().SetPosition(place);
    self.light->range = range;
    self.light->SetEnabled(true);
    self.lightStayOnAction.Start();
}

/// A flash lasts for one picture.
void MuzzleFlashManager::Update()
{
    if (!light || !lightStayOnAction.TrueDone())
        return;
    isPlayer = false;
    closestDistance = MAX_DISTANCE;
    light->SetEnabled(false);
}
