/*
 * Creates avoidance boxes in the editor and converts them to and from their map record. Load and
 * Save cover the same values, so a new one belongs in both, and in Describe if it is to be edited.
 */
#include "editor/objects/MeoAvoidanceBox.h"

#include "engine/scene/Transform.h"
#include "maps/EnumEncoder.h"
#include "maps/MapEditorAssistant.h"

void MeoAvoidanceBox::Describe(Class<MeoAvoidanceBox>& type)
{
    type.Field("applyToAllTypes", &MeoAvoidanceBox::applyToAllTypes).Edit(2);
    type.Field("type", &MeoAvoidanceBox::type).Edit(3);
    type.Field("penalty", &MeoAvoidanceBox::penalty).Edit(4).Range(0, 100);
    type.Field("unwalkable", &MeoAvoidanceBox::unwalkable).Edit(5);
}

MeoAvoidanceBox& MeoAvoidanceBox::Create(Transform& parent)
{
    // The empty name makes Begin use the category name, and false leaves navigationForm unset.
    return MapEditorObject::Create<MeoAvoidanceBox>(
        *MapEditorAssistant::instance->avoidanceBoxRenderingPrefab, "", parent, false);
}

void MeoAvoidanceBox::Load(const AvoidanceBoxDataV1& record)
{
    SetName(record.name);
    // Includes the scale, which is the size of the box.
    SetPlaceAndSize(record.transform);
    applyToAllTypes = record.applyToAllTypes;
    type = record.GetAvoidanceType();
    penalty = record.penalty;
    unwalkable = record.unwalkable;
}

AvoidanceBoxDataV1 MeoAvoidanceBox::Save() const
{
    return {GetName(), GetPlaceAndSize(), applyToAllTypes, EnumEncoder<PathfindingBoxType>::Encode(type),
            penalty,   unwalkable};
}
