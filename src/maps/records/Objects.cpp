/*
 * Records for the things on a map, and the steps that carry them over to objects in the scene.
 * Each Describe ties field names to members, and kinds are held as text until a getter decodes
 * them through EnumEncoder. The CopyTo methods then write the object's name, its transform and the
 * settings of its component. Placed prefabs take their properties through bindings, and materials
 * are turned both ways between record and editor object.
 */
#include "maps/records/Objects.h"

#include "ai/ways/AvoidanceBox.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "maps/EnumEncoder.h"
#include "maps/ground/MaterialList.h"
#include "maps/properties/GoPropertyProvider.h"
#include "places/CapturePoint.h"
#include "vehicles/TurretSpawner.h"

#include <algorithm>

// The names are written out apart from the members, so renaming a member doesn't change them.
// Changing a name here changes what the record calls the field.
void SpawnPointDataV1::Describe(Class<SpawnPointDataV1>& type)
{
    type.Field("name", &SpawnPointDataV1::name);
    type.Field("type", &SpawnPointDataV1::type);
    type.Field("transform", &SpawnPointDataV1::transform);
}

SpawnType SpawnPointDataV1::GetSpawnType() const
{
    return EnumEncoder<SpawnType>::Decode(type);
}

void CapturePointDataV1::Describe(Class<CapturePointDataV1>& type)
{
    type.Field("transform", &CapturePointDataV1::transform);
    type.Field("name", &CapturePointDataV1::name);
    type.Field("shortName", &CapturePointDataV1::shortName);
    type.Field("owner", &CapturePointDataV1::owner);
    type.Field("protectRange", &CapturePointDataV1::protectRange);
    type.Field("captureRange", &CapturePointDataV1::captureRange);
    type.Field("captureCeiling", &CapturePointDataV1::captureCeiling);
    type.Field("captureFloor", &CapturePointDataV1::captureFloor);
    type.Field("captureRate", &CapturePointDataV1::captureRate);
    type.Field("spawnPoints", &CapturePointDataV1::spawnPoints);
}

Team CapturePointDataV1::GetOwner() const
{
    return EnumEncoder<Team>::Decode(owner);
}

// Sets up the point alone. The spawnPoints of the record aren't touched here, so whoever calls
// this has to deal with them.
void CapturePointDataV1::CopyTo(CapturePoint& point) const
{
    transform.CopyTo(point.GetTransform());
    point.GetGameObject().name = name;
    const Team team = GetOwner();
    // Only Blue and Red keep their number. Whatever else GetOwner decodes becomes -1, a point
    // without an owner.
    point.defaultOwner = team == Team::Blue || team == Team::Red ? static_cast<int>(team) : -1;
    point.shortName = shortName;
    point.protectRange = protectRange;
    point.captureRange = captureRange;
    point.captureCeiling = captureCeiling;
    point.captureFloor = captureFloor;
    point.captureRate = captureRate;
}

void NeighbourDataV1::Describe(Class<NeighbourDataV1>& type)
{
    type.Field("capturePointA", &NeighbourDataV1::capturePointA);
    type.Field("capturePointB", &NeighbourDataV1::capturePointB);
    type.Field("landConnection", &NeighbourDataV1::landConnection);
    type.Field("waterConnection", &NeighbourDataV1::waterConnection);
    type.Field("oneWay", &NeighbourDataV1::oneWay);
}

void PrefabObjectDataV1::Describe(Class<PrefabObjectDataV1>& type)
{
    type.Field("name", &PrefabObjectDataV1::name);
    type.Field("prefab", &PrefabObjectDataV1::prefab);
    type.Field("transform", &PrefabObjectDataV1::transform);
    type.Field("properties", &PrefabObjectDataV1::properties);
}

void PrefabObjectDataV1::CopyPropertiesTo(GoPropertyProvider& provider, const MaterialList& materials) const
{
    // Values are applied in the order of the bindings, not of the record. A key without a binding
    // is passed over, and a binding without a key keeps its value. If a key occurs twice, both
    // values are applied and the later one comes last.
    for (const PropertyBinding& binding : provider.GetBindings())
        for (const auto& [key, value] : properties)
            if (key == binding.memberName)
                GoPropertyProvider::Deserialize(binding, value, &materials);
}

// Puts the record's turn and size on top of the template's by way of a temporary parent. With a
// template turned by 90 degrees about y and scaled by 2, a record with 30 degrees about y and
// scale 3 should give 120 degrees and scale 6. This relies on SetParent keeping the pose in the
// world.
void UtilsV1::ConvertV1Transform(const PrefabObjectDataV1& data, GameObject& placed, const PrefabAsset& asset,
                                 Transform& lateAwake)
{
    const Transform& original = asset.gameObject->GetTransform();
    Transform& place = placed.GetTransform();
    // The template's pose has to be in place before the object goes under the pivot, because
    // moving the pivot afterwards is what combines the two.
    place.SetPositionAndRotation(original.GetPosition(), original.GetRotation());
    place.SetLocalScale(original.GetLocalScale());
    GameObject& pivot = GameObject::Create("Pivot", &lateAwake);
    place.SetParent(&pivot.GetTransform());
    data.transform.CopyTo(pivot.GetTransform());
    // Drops the template's own position, so the object stands exactly where the record puts the
    // pivot.
    place.SetLocalPosition({});
    // The object has to leave the pivot before the pivot is destroyed.
    place.SetParent(&lateAwake);
    DestroyNow(pivot);
}

void MaterialDataV1::Describe(Class<MaterialDataV1>& type)
{
    type.Field("guid", &MaterialDataV1::guid);
    type.Field("name", &MaterialDataV1::name);
    type.Field("albedoTexture", &MaterialDataV1::albedoTexture);
    type.Field("normalTexture", &MaterialDataV1::normalTexture);
}

MaterialDataV1 MaterialDataV1::From(const MapEditorMaterial& material)
{
    // The values go to the members by position: guid, name, albedo, normal. Swapping two of the
    // same type would still compile. Textures are kept only by their ids.
    return {material.guid, material.name, {material.albedoAsset.id.guid}, {material.normalAsset.id.guid}};
}

MapEditorMaterial& MaterialDataV1::ToEditorMaterial(MaterialList& list) const
{
    // Made with new and not deleted here, so the caller has to see that something takes it over.
    MapEditorMaterial& material = *new MapEditorMaterial(list, name);
    // Takes over the recorded guid, since that is what properties of placed objects write down to
    // refer to a material.
    material.guid = guid;
    material.albedoAsset = AssetTable::GetTexture({albedoTexture.guid});
    material.normalAsset = AssetTable::GetTexture({normalTexture.guid});
    return material;
}

void VehicleSpawnerDataV1::Describe(Class<VehicleSpawnerDataV1>& type)
{
    type.Field("name", &VehicleSpawnerDataV1::name);
    type.Field("transform", &VehicleSpawnerDataV1::transform);
    type.Field("vehicle", &VehicleSpawnerDataV1::vehicle);
    type.Field("respawn", &VehicleSpawnerDataV1::respawn);
    type.Field("spawnTime", &VehicleSpawnerDataV1::spawnTime);
    type.Field("spawnHeight", &VehicleSpawnerDataV1::spawnHeight);
}

VehicleSpawnType VehicleSpawnerDataV1::GetVehicleType() const
{
    return EnumEncoder<VehicleSpawnType>::Decode(vehicle);
}

VehicleRespawnType VehicleSpawnerDataV1::GetRespawnType() const
{
    return EnumEncoder<VehicleRespawnType>::Decode(respawn);
}

void VehicleSpawnerDataV1::CopyTo(VehicleSpawner& spawner) const
{
    Transform& place = spawner.GetTransform();
    spawner.GetGameObject().name = name;
    transform.CopyTo(place);
    // Raised along the world's up, however the spawner is turned: a ground height of 12 and a
    // spawnHeight of 1.5 give 13.5. The transform is copied first, so calling this again starts
    // from the ground and doesn't add the height twice.
    place.SetPosition(place.GetPosition() + Vector3::up * spawnHeight);
    spawner.typeToSpawn = GetVehicleType();
    spawner.respawnType = GetRespawnType();
    spawner.spawnTime = spawnTime;
}

void TurretSpawnerDataV1::Describe(Class<TurretSpawnerDataV1>& type)
{
    type.Field("name", &TurretSpawnerDataV1::name);
    type.Field("transform", &TurretSpawnerDataV1::transform);
    type.Field("turret", &TurretSpawnerDataV1::turret);
}

TurretSpawnType TurretSpawnerDataV1::GetTurretType() const
{
    return EnumEncoder<TurretSpawnType>::Decode(turret);
}

void TurretSpawnerDataV1::CopyTo(TurretSpawner& spawner) const
{
    spawner.GetGameObject().name = name;
    // Unlike a vehicle spawner, a turret spawner stays at the recorded position, with no height
    // added.
    transform.CopyTo(spawner.GetTransform());
    spawner.typeToSpawn = GetTurretType();
}

void AvoidanceBoxDataV1::Describe(Class<AvoidanceBoxDataV1>& type)
{
    type.Field("name", &AvoidanceBoxDataV1::name);
    type.Field("transform", &AvoidanceBoxDataV1::transform);
    type.Field("applyToAllTypes", &AvoidanceBoxDataV1::applyToAllTypes);
    type.Field("type", &AvoidanceBoxDataV1::type);
    type.Field("penalty", &AvoidanceBoxDataV1::penalty);
    type.Field("unwalkable", &AvoidanceBoxDataV1::unwalkable);
}

PathfindingBoxType AvoidanceBoxDataV1::GetAvoidanceType() const
{
    return EnumEncoder<PathfindingBoxType>::Decode(type);
}

void AvoidanceBoxDataV1::CopyTo(AvoidanceBox& box) const
{
    // A double holds this largest 32-bit number exactly. A float would round it up to 4294967296,
    // which no longer fits.
    constexpr double largest = 4294967295;
    box.GetGameObject().name = name;
    transform.CopyTo(box.GetTransform());
    box.applyToAllTypes = applyToAllTypes;
    box.type = GetAvoidanceType();
    // Recorded penalties are scaled by 100, so 2.5 becomes 250. The limits come before the cast
    // because converting a number outside the range of unsigned is undefined: -1 becomes 0, and
    // 100000000 becomes 4294967295.
    box.penalty = static_cast<unsigned>(std::clamp(static_cast<double>(penalty * 100), 0.0, largest));
    box.unwalkable = unwalkable;
}
