/*
 * Keeps the form of a trigger volume in step with its object and shares it with ActorManager.
 * Awake computes bounds and matrix, and Update renews them when the object has moved.
 * RegisterActorTrigger yields an index, under which a copy of the data is stored and the state of
 * those inside is read back.
 */
#include "places/TriggerVolume.h"

#include "battle/ActorManager.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "soldiers/Fighter.h"

#include <algorithm>
#include <stdexcept>

void TriggerVolumeRuntimeData::Describe(Class<TriggerVolumeRuntimeData>& type)
{
    type.Field("vertices", &TriggerVolumeRuntimeData::vertices);
    type.Field("ceiling", &TriggerVolumeRuntimeData::ceiling);
    type.Field("floor", &TriggerVolumeRuntimeData::floor);
}

void TriggerVolume::Describe(Class<TriggerVolume>& type)
{
    type.Field("data", &TriggerVolume::data);
}

void TriggerVolume::UpdateAllData()
{
    // The world bounds made here still rest on the old matrix; the next call renews them.
    data.GenerateBounds();
    UpdateVolumeTransformData();
}

void TriggerVolume::UpdateVolumeTransformData()
{
    data.UpdateTransform(Inverse(GetTransform().GetWorld()));
    if (IsRegisteredActorTrigger())
        UpdateActorTriggerData();
}

void TriggerVolume::UpdateTransformDataIfNeeded()
{
    if (!GetTransform().HasChanged())
        return;
    UpdateVolumeTransformData();
    // Otherwise the matrix would be inverted anew in each frame after the first move.
    GetTransform().ClearChanged();
}

void TriggerVolume::OnEnable()
{
    if (IsRegisteredActorTrigger())
        UpdateActorTriggerData();
}

void TriggerVolume::OnDisable()
{
    if (IsRegisteredActorTrigger())
        DisableActorTrigger();
}

void TriggerVolume::OnPropertyChanged()
{
    // Both are distances from the ground plane, the floor's downwards, so neither may be negative.
    data.ceiling = std::max(data.ceiling, 0.0f);
    data.floor = std::max(data.floor, 0.0f);
    data.GenerateBounds();
}

void TriggerVolume::RegisterActorTrigger()
{
    // A second registration would replace the index and leave the first entry behind.
    if (IsRegisteredActorTrigger())
        return;
    actorTriggerIndex = ActorManager::RegisterTrigger(data);
    UpdateActorTriggerData();
}

void TriggerVolume::UpdateActorTriggerData()
{
    data.actorQueryActive = true;
    ActorManager::instance->activeTriggers.at(actorTriggerIndex) = data;
}

void TriggerVolume::DisableActorTrigger()
{
    data.actorQueryActive = false;
    // The manager may already be gone or hold fewer triggers, so the index is checked instead of
    // letting at throw.
    if (ActorManager::instance &&
        actorTriggerIndex < static_cast<int>(ActorManager::instance->activeTriggers.size()))
        ActorManager::instance->activeTriggers[actorTriggerIndex] = data;
}

const TriggerVolumeActorState& TriggerVolume::GetActorState() const
{
    if (!IsRegisteredActorTrigger())
        throw std::logic_error("Trigger Volume is not a registered actor trigger");
    return ActorManager::instance->triggerStates.at(actorTriggerIndex);
}

int TriggerVolume::GetTeamCount(int team) const
{
    const TriggerVolumeActorState& state = GetActorState();
    // Any team but 0 gets the count of team 1.
    return team == 0 ? state.team0Actors : state.team1Actors;
}

bool TriggerVolume::ActorIsInside(const Fighter& actor) const
{
    return GetActorState().GetActorIsInside(actor.actorIndex);
}

void TriggerVolume::SetVertexPosition(int index, const Vector3& worldPosition)
{
    const Vector3 local = data.WorldToLocal(worldPosition);
    // The height is dropped, and the y of the vertex holds the local z: (2, 5, 7) is stored as (2,
    // 7).
    data.vertices.at(index) = {local.x, local.z};
    data.GenerateBounds();
}

Vector3 TriggerVolume::GetLocalVertexPosition(int index) const
{
    const Vector2 vertex = data.vertices.at(index);
    return {vertex.x, 0, vertex.y};
}
