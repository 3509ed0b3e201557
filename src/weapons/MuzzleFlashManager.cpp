/*
 * Moves a single light to the flash that matters most. RegisterMuzzleFlash works out how far off a
 * shot is and whether it is the player's, then RegisterLightFlash weighs it against the flash now
 * showing, kept in isPlayer and closestDistance. Update puts the light out and clears both. The
 * static methods go through instance, so flashes before Awake are dropped.
 */
#include "weapons/MuzzleFlashManager.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "battle/GlobalCache.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/scene/Transform.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"

void MuzzleFlashManager::Awake()
{
    instance = *this;
    light = FindComponent<Light>();
    // Brightness is static and may have been set before there was a light, so it is applied once
    // the light is found.
    SetBrightness(brightness);
}

void MuzzleFlashManager::SetBrightness(float value)
{
    brightness = value;
    if (instance && instance->light)
        instance->light->intensity = value;
}

void MuzzleFlashManager::RegisterMuzzleFlash(const Vector3& position, Actor& source, bool isMountedWeapon)
{
    if (!instance || brightness == 0 || source.distanceCull)
        return;
    const Ref<Fighter>& player = ActorManager::instance->player;
    // In first person, the player gets no flash from a mounted weapon that a bot fires in his own
    // vehicle.
    if (source.aiControlled && isMountedWeapon && player && player->seat && source.seat &&
        player->seat->vehicle == source.seat->vehicle && player->controller->IsFirstPerson())
        return;
    // Spectators measure from the camera, bots' shots from the player, and the player's own shot
    // counts as 0.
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
    if (!instance || !instance->light || brightness == 0)
        return;
    MuzzleFlashManager& self = *instance;
    // With a bot's flash at 40 metres showing, one at 60 is dropped and one at 25 takes over. The
    // player's shot always takes over, and no bot's flash replaces it until Update clears it.
    if (!isPlayerSource && (self.isPlayer || distance >= self.closestDistance))
        return;
    self.isPlayer = isPlayerSource;
    self.closestDistance = distance;
    Vector3 place = position;
    const Ref<Fighter>& player = ActorManager::instance->player;
    // In first person the light is shifted a quarter of a metre sideways and up, as the camera is
    // turned.
    if (isPlayerSource && player && player->controller->IsFirstPerson())
        if (const Ref<Camera> eye = GlobalCache::GetMainCamera())
            place += eye->GetTransform().TransformDirection({-0.25f, 0.25f, 0});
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
    // Without this reset, the last flash would go on shutting out those farther away.
    isPlayer = false;
    closestDistance = MAX_DISTANCE;
    light->SetEnabled(false);
}
