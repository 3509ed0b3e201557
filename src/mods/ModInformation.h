#pragma once

#include "engine/scene/Component.h"
#include "vehicles/SpawnTypes.h"

#include <cstdint>
#include <vector>

class ActorSkin;

/// The vehicles and turrets that a mod brings along, by spawn type; none where it has nothing to offer.
class VehicleContentMod : public Component
{
public:
    static void Describe(Class<VehicleContentMod>& type);

    Ref<GameObject> GetVehiclePrefab(VehicleSpawnType type) const;
    Ref<GameObject> GetVehiclePrefab(TurretSpawnType type) const;

    std::vector<Ref<GameObject>> vehicles, turrets;
};

/// The looks that a mod offers to soldiers.
class ActorSkinContentMod : public Component
{
public:
    std::vector<Ref<ActorSkin>> skins;
};

/// One mod that is there.
class ModInformation : public Object
{
public:
    bool IsWorkshopItem() const { return workshopItemId != 0; }
    bool HasVehicleContentMod() const { return static_cast<bool>(vehicleContentMod); }
    bool HasSkinContentMod() const { return static_cast<bool>(skinContentMod); }

    std::string directoryName, title;
    std::uint64_t workshopItemId = 0; // 0: from this machine
    int requiredGameVersion = 0;
    Ref<VehicleContentMod> vehicleContentMod;
    Ref<ActorSkinContentMod> skinContentMod;
};
