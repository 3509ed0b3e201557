#include "support/OpenedMap.h"
#include "support/SmallMap.h"

#include "editor/MapEditor.h"
#include "editor/objects/MeoPrefab.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"

#include <gtest/gtest.h>

TEST(MapEditing, ShowsAllThatCanBePlaced)
{
    const OpenedMap map(MakeSmallMap());
    for (const PrefabAsset& asset : AssetTable::GetAllPrefabs())
    {
        MeoPrefab& placed = MeoPrefab::Create(asset.id, MapEditor::instance->GetLevel());
        OpenedMap::Run();
        const GameObject& object = placed.GetGameObject();
        EXPECT_TRUE(object.FindInChildren<Renderer>()) << asset.id.guid << " can't be seen";
        EXPECT_TRUE(object.FindInChildren<Collider>()) << asset.id.guid << " can't be clicked";
        placed.Destroy();
    }
    OpenedMap::Run();
}
