/*
 * Ties a map blip to one vehicle: SetVehicle picks the picture and size, and the overrides hand
 * position, heading and visibility to MinimapBlip. LateUpdate recolors the blip each frame and
 * removes it once the vehicle is dead or gone.
 */
#include "ui/map/VehicleBlip.h"

#include "ai/squads/Squad.h"
#include "battle/CurrentBattle.h"
#include "core/ColorScheme.h"
#include "engine/content/Content.h"
#include "engine/scene/World.h"
#include "engine/ui/Image.h"
#include "engine/ui/drawing/Sprite.h"
#include "places/SpawnPoint.h"
#include "soldiers/TargetType.h"
#include "vehicles/Vehicle.h"
#include "vehicles/VehicleSpawner.h"

namespace
{
const char* GetIcon(const Vehicle& vehicle)
{
    // The first match wins, so AirFastMover has to be tested before IsAircraft, whose answer is
    // the helicopter.
    if (vehicle.isTurret)
        return "icons/turretgun";
    if (vehicle.IsWatercraft())
        return "icons/boat";
    if (vehicle.targetType == TargetType::AirFastMover)
        return "icons/plane";
    if (vehicle.IsAircraft())
        return "icons/helicopter";
    return vehicle.targetType == TargetType::Armored ? "icons/tank" : "icons/jeep";
}
} // namespace

void VehicleBlip::SetVehicle(Vehicle& target)
{
    vehicle = target;
    GetComponent<Image>().sprite = GetPicture(target);
    // Multiplies the scale already there, so a second call would add to the first: scale 1 with
    // blipScale 0.75 gives 1.5.
    GetTransform().SetLocalScale(GetTransform().GetLocalScale() * (2 * target.blipScale));
}

Sprite& VehicleBlip::GetPicture(const Vehicle& vehicle)
{
    return vehicle.blip ? *vehicle.blip : Content::Get<Sprite>(GetIcon(vehicle));
}

Vector3 VehicleBlip::GetWorldPosition() const
{
    return vehicle->GetTransform().GetPosition();
}

float VehicleBlip::GetYAngle() const
{
    return vehicle->GetTransform().GetRotation().GetEuler().y;
}

bool VehicleBlip::IsVisible() const
{
    const int team = CurrentBattle::PlayerTeam();
    const bool isShownAnyway = vehicle->IsHighlighted() || CurrentBattle::IsSpectating();
    // A manned turret shows to its own team, an empty one to nobody, not even spectators.
    if (vehicle->isTurret)
        return !vehicle->IsEmpty() && (isShownAnyway || vehicle->ownerTeam == team);
    if (vehicle->dead)
        return false;
    if (isShownAnyway || vehicle->ownerTeam == team || !vehicle->spawner)
        return true;
    const VehicleSpawner& spawner = *vehicle->spawner;
    // An ownerless vehicle shows to both teams once it has been used; until then only the owner of
    // its spawn point sees it.
    if (vehicle->ownerTeam == -1 && spawner.lastSpawnedVehicleHasBeenUsed)
        return true;
    return spawner.spawnPoint && spawner.spawnPoint->owner == team;
}

void VehicleBlip::LateUpdate()
{
    if (!vehicle || vehicle->dead)
    {
        Destroy(GetGameObject());
        SetEnabled(false);
        // The base update must not run here, as the position and heading come from the vehicle.
        return;
    }
    const bool isPlayers = vehicle->claimingSquad && vehicle->claimingSquad->HasPlayerLeader();
    // The player's own squad stands out: its vehicle goes 80% of the way from team color to
    // Color(), others 20%.
    image->color = vehicle->ownerTeam == -1
                       ? Color{0.5f, 0.5f, 0.5f, 1}
                       : Lerp(ColorScheme::TeamColor(vehicle->ownerTeam), Color(), isPlayers ? 0.8f : 0.2f);
    MinimapBlip::LateUpdate();
}
