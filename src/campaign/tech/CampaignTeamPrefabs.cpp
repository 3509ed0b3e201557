/*
 * Registers the fields of the data that ties weapons, vehicles and turrets to technologies.
 * CampaignTeamPrefabs holds the lists of groups, and each group pairs one techId with what it
 * brings.
 */
#include "campaign/tech/CampaignTeamPrefabs.h"

#include "engine/scene/Class.h"

void WeaponGroup::Describe(Class<WeaponGroup>& type)
{
    type.Field("techId", &WeaponGroup::techId);
    type.Field("weaponEntryNames", &WeaponGroup::weaponEntryNames);
}

// Unlike the weapons of a group, which are all added, vehicles compete for their slot, hence the
// priority.
void VehicleEntry::Describe(Class<VehicleEntry>& type)
{
    type.Field("vehicleName", &VehicleEntry::vehicleName);
    type.Field("slot", &VehicleEntry::slot);
    type.Field("priority", &VehicleEntry::priority);
}

void VehicleGroup::Describe(Class<VehicleGroup>& type)
{
    type.Field("techId", &VehicleGroup::techId);
    type.Field("entries", &VehicleGroup::entries);
}

// Its slot and priority must be called as in VehicleEntry, because ChoosePrefabs reads both
// through one template.
void TurretEntry::Describe(Class<TurretEntry>& type)
{
    type.Field("turretName", &TurretEntry::turretName);
    type.Field("slot", &TurretEntry::slot);
    type.Field("priority", &TurretEntry::priority);
}

void TurretGroup::Describe(Class<TurretGroup>& type)
{
    type.Field("techId", &TurretGroup::techId);
    type.Field("entries", &TurretGroup::entries);
}

void CampaignTeamPrefabs::Describe(Class<CampaignTeamPrefabs>& type)
{
    type.Field("weaponGroups", &CampaignTeamPrefabs::weaponGroups);
    type.Field("vehicleGroups", &CampaignTeamPrefabs::vehicleGroups);
    type.Field("turretGroups", &CampaignTeamPrefabs::turretGroups);
}
