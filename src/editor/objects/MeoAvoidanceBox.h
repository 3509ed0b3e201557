/*
 * Declares a map object that holds the settings of an area for bots to avoid, along with their
 * record.
 */
#pragma once

#include "editor/objects/MapEditorObject.h"
#include "maps/records/Objects.h"

/// Ground that bots avoid: as large as it is scaled.
class MeoAvoidanceBox : public MapEditorObject
{
public:
    static void Describe(Class<MeoAvoidanceBox>& type);
    static MeoAvoidanceBox& Create(Transform& parent);

    std::string GetCategoryName() const override { return "Avoidance Box"; }
    // The copy gets the same parent, so the local transform that CopyTo copies puts it in the same
    // place.
    MapEditorObject& Clone() const override { return CopyTo(Create(*GetTransform().GetParent())); }

    void Load(const AvoidanceBoxDataV1& record);
    AvoidanceBoxDataV1 Save() const;

    bool applyToAllTypes = true;
    PathfindingBoxType type = PathfindingBoxType::Infantry;
    float penalty = 100;
    bool unwalkable = false;
};
