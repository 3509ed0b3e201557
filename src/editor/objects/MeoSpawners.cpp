/*
 * Shows and stores the places where vehicles and turrets appear. Create takes a list of prefabs
 * from the rendering template; OnPropertyChanged picks the one for the current type and makes both
 * the picture and the clickable form from it. Load sets only the fields, so OnPropertyChanged must
 * run afterwards, through Start or directly, before the object shows them. Vehicles are also
 * lifted onto the ground, and that height goes into their record.
 */
#include "editor/objects/MeoSpawners.h"

#include "battle/ActorManager.h"
#include "editor/objects/Assistants.h"
#include "engine/math/Maths.h"
#include "engine/scene/Transform.h"
#include "maps/EnumEncoder.h"
#include "maps/MapEditorAssistant.h"
#include "maps/properties/Utils.h"

namespace
{
/// What the template shows for a type, or else what the game places; or what says that something is missing.
template <class Usual, class E>
const GameObject& Choose(const std::vector<Ref<GameObject>>& prefabs, const Usual& usual, E type)
{
    // The enum's value is the index into both lists. With type 3 and a template list of two, the
    // first test fails and usual[3] is tried; a null entry falls through in the same way. A
    // negative value becomes a huge index and ends at the missing prefab.
    const auto place = static_cast<std::size_t>(type);
    if (place < prefabs.size() && prefabs[place])
        return *prefabs[place];
    return place < usual.size() && usual[place] ? *usual[place]
                                                : *MapEditorAssistant::instance->missingPrefab;
}
} // namespace

void MeoVehicleSpawner::Describe(Class<MeoVehicleSpawner>& type)
{
    type.Field("vehicle", &MeoVehicleSpawner::vehicle).Edit(1);
    type.Field("respawn", &MeoVehicleSpawner::respawn).Edit(2);
    type.Field("spawnTime", &MeoVehicleSpawner::spawnTime).Edit(3).Range(0, 60);
}

MeoVehicleSpawner& MeoVehicleSpawner::Create(Transform& parent)
{
    const GameObject& look = *MapEditorAssistant::instance->vehicleSpawnRenderingPrefab;
    MeoVehicleSpawner& spawner = MapEditorObject::Create<MeoVehicleSpawner>(look, "", parent, false);
    // The template must contain this assistant, as its list is read without a test.
    spawner.vehiclePrefabs = look.FindInChildren<MeoVehicleSpawnerAssistant>(true)->vehiclePrefabs;
    spawner.selectableObject->DisableAction(EditorAction::Scale);
    return spawner;
}

const GameObject& MeoVehicleSpawner::GetVehiclePrefab(VehicleSpawnType type) const
{
    return Choose(vehiclePrefabs, ActorManager::instance->defaultVehiclePrefabs, type);
}

void MeoVehicleSpawner::OnPropertyChanged()
{
    const GameObject& look = GetVehiclePrefab(vehicle);
    GameObject& rendering = prefabRenderer->RenderPrefab(look, PrefabRenderer::RenderMode::Strict);
    // Picture and colliders come from the same prefab and are lifted together, so a click lands on
    // what is seen.
    PlaceRenderingOnGround(rendering, selectableObject->GenerateColliders(look));
}

/// Vehicles keep their size, even if somebody has scaled the place where they appear.
void MeoVehicleSpawner::PlaceRenderingOnGround(GameObject& rendering, GameObject& colliders)
{
    // The offset is measured at scale one and without rotation, so a scaled or tilted spawner
    // gives the same height as an upright one. Both are put back at the end.
    const Vector3 scale = GetTransform().GetLocalScale();
    GetTransform().SetLocalScale(Vector3::one);
    Transform& place = rendering.GetTransform();
    const Quaternion rotation = place.GetRotation();
    place.SetRotation({});
    constexpr float exact = 1000; // millimetres; more would differ each time
    // A bottom 0.73149 below the origin gives 731.49, rounded to 731, and so a height of 0.731.
    spawnHeight = static_cast<float>(RoundToInt(-Utils::GetBottomOffset(rendering) * exact)) / exact;
    place.SetLocalPosition({0, spawnHeight, 0});
    colliders.GetTransform().SetLocalPosition({0, spawnHeight, 0});
    place.SetRotation(rotation);
    GetTransform().SetLocalScale(scale);
}

void MeoVehicleSpawner::Load(const VehicleSpawnerDataV1& record)
{
    // The height in the record isn't read, as OnPropertyChanged measures it afresh from the
    // prefab.
    SetName(record.name);
    SetPlace(record.transform);
    vehicle = record.GetVehicleType();
    respawn = record.GetRespawnType();
    spawnTime = record.spawnTime;
}

VehicleSpawnerDataV1 MeoVehicleSpawner::Save() const
{
    return {GetName(),
            GetPlace(),
            EnumEncoder<VehicleSpawnType>::Encode(vehicle),
            EnumEncoder<VehicleRespawnType>::Encode(respawn),
            spawnTime,
            spawnHeight};
}

void MeoTurretSpawner::Describe(Class<MeoTurretSpawner>& type)
{
    type.Field("turret", &MeoTurretSpawner::turret).Edit(1);
}

MeoTurretSpawner& MeoTurretSpawner::Create(Transform& parent)
{
    const GameObject& look = *MapEditorAssistant::instance->turretSpawnRenderingPrefab;
    MeoTurretSpawner& spawner = MapEditorObject::Create<MeoTurretSpawner>(look, "", parent, false);
    spawner.turretPrefabs = look.FindInChildren<MeoTurretSpawnerAssistant>(true)->turretPrefabs;
    spawner.selectableObject->DisableAction(EditorAction::Scale);
    return spawner;
}

const GameObject& MeoTurretSpawner::GetTurretPrefab(TurretSpawnType type) const
{
    return Choose(turretPrefabs, ActorManager::instance->defaultTurretPrefabs, type);
}

void MeoTurretSpawner::OnPropertyChanged()
{
    // The turret stays at the spawner's origin: no height is measured or saved for it.
    const GameObject& look = GetTurretPrefab(turret);
    prefabRenderer->RenderPrefab(look, PrefabRenderer::RenderMode::Strict);
    selectableObject->GenerateColliders(look);
}

void MeoTurretSpawner::Load(const TurretSpawnerDataV1& record)
{
    SetName(record.name);
    SetPlace(record.transform);
    turret = record.GetTurretType();
}

TurretSpawnerDataV1 MeoTurretSpawner::Save() const
{
    return {GetName(), GetPlace(), EnumEncoder<TurretSpawnType>::Encode(turret)};
}
