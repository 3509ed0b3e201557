#pragma once

#include "editor/objects/MapEditorObject.h"
#include "maps/AssetTable.h"
#include "maps/records/Objects.h"

/// Anything from the asset table.
class MeoPrefab : public MapEditorObject
{
public:
    static void Describe(Class<MeoPrefab>&) {}
    /// What the table doesn't know is shown as missing, and keeps its id.
    static MeoPrefab& Create(const AssetId& id, Transform& parent);

    std::string GetCategoryName() const override; // the template's name, or what somebody has called it
    MapEditorObject& Clone() const override;
    const AssetId& GetAssetId() const { return assetId; }

    void Load(const PrefabObjectDataV1& record, const MaterialList& materials);
    PrefabObjectDataV1 Save() const;

private:
    AssetId assetId;
};
