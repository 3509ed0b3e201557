#include "support/OpenedMap.h"
#include "support/SmallMap.h"

#include "editor/MapEditor.h"
#include "editor/objects/MeoPrefab.h"
#include "editor/tools/MeTools.h"
#include "engine/input/Input.h"

#include <gtest/gtest.h>

namespace
{
/// Three crates in a row, on open ground.
MapDescriptorDataV1 MakeCrates()
{
    MapDescriptorDataV1 map = MakeSmallMap();
    map.prefabs.clear();
    for (const float x : {100.0f, 104.0f, 108.0f})
        map.prefabs.push_back({"Crate", {"crate"}, {Vector3{x, 29.3f, 100}, {}, Vector3::one}, {}});
    return map;
}

struct Crates : OpenedMap
{
    Crates() : OpenedMap(MakeCrates())
    {
        all = MapEditor::FindObjectsToSave<MeoPrefab>();
        LookAt(Vector3{104, 29, 100}, 15);
    }
    Vector2 Find(int crate) const
    {
        return GetPixel(all.at(crate)->GetTransform().TransformPoint({0, 0.4f, 0}));
    }
    static std::size_t CountChosen() { return MapEditor::instance->GetSelection().GetLength(); }
    static std::size_t Count() { return MapEditor::FindObjectsToSave<MeoPrefab>().size(); }
    Vector3 GetPlace(int crate) const { return all.at(crate)->GetTransform().GetPosition(); }

    std::vector<Ref<MeoPrefab>> all;
};
} // namespace

TEST(MapEditing, ChoosesWithTheMouse)
{
    const Crates map;
    map.Click(map.Find(0));
    EXPECT_EQ(Crates::CountChosen(), 1u);
    EXPECT_TRUE(map.all[0]->GetSelectableObject()->IsOutlineEnabled());
    map.Click(map.Find(1), KeyCode::LeftControl);
    EXPECT_EQ(Crates::CountChosen(), 2u);
    map.Click(map.Find(0), KeyCode::LeftControl); // once more: no longer
    EXPECT_EQ(MapEditor::instance->GetSelection().GetObjects().at(0), map.all[1]->GetSelectableObject());
    map.Click({20, 20});
    EXPECT_EQ(Crates::CountChosen(), 0u);

    const Vector2 corner{60, 60};
    map.Drag(map.Find(2) + corner, map.Find(1) - corner); // to the left and down
    EXPECT_EQ(Crates::CountChosen(), 2u);
    map.Drag(map.Find(0) - corner, map.Find(1) + corner, KeyCode::LeftControl);
    EXPECT_EQ(Crates::CountChosen(), 3u);
}
