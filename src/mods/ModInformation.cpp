#include "mods/ModInformation.h"

#include "engine/scene/Class.h"
#include "engine/scene/GameObject.h"

namespace
{
Ref<GameObject> Find(const std::vector<Ref<GameObject>>& prefabs, std::size_t type)
{
    return type < prefabs.size() ? prefabs[type] : Ref<GameObject>();
}
} // namespace

void VehicleContentMod::Describe(Class<VehicleContentMod>& type)
{
    type.Field("vehicles", &VehicleContentMod::vehicles);
    type.Field("turrets", &VehicleContentMod::turrets);
}

Ref<GameObject> VehicleContentMod::GetVehiclePrefab(VehicleSpawnType type) const
{
    return Find(vehicles, static_cast<std::size_t>(type));
}

Ref<GameObject> VehicleContentMod::GetVehiclePrefab(TurretSpawnType type) const
{
    return Find(turrets, static_cast<std::size_t>(type));
}
