/*
 * Selects a forest of 5000 things with one pull of the mouse, moves it with another and takes the
 * move back with a single undo.
 */
#include "support/OpenedMap.h"
#include "support/SmallMap.h"

#include "editor/MapEditor.h"
#include "editor/objects/MeoPrefab.h"
#include "engine/input/Input.h"

#include <gtest/gtest.h>

TEST(MapEditing, MovesThousandsOfThingsAtOnce)
{
    constexpr int many = 5000;
    const OpenedMap map(MakeForest(many));
    OpenedMap::LookAt({0, 50, 0}, 500);
    OpenedMap::MoveTo({2, 2});
    Input::Press(KeyCode::Mouse0);
    OpenedMap::Run();
    OpenedMap::MoveTo({1270, 670});
    Input::Release(KeyCode::Mouse0);
    OpenedMap::Run();
    // At least, not exactly: the frame may also catch other things of the map.
    EXPECT_GE(MapEditor::instance->GetSelection().GetLength(), many);

    OpenedMap::Press("Tools Menu/Tools/Move");
    // The handle is gripped at the pivot of the whole selection.
    const Vector2 middle = OpenedMap::GetPixel(MapEditor::instance->GetSelection().GetPivot());
    OpenedMap::MoveTo(middle);
    Input::Press(KeyCode::Mouse0);
    OpenedMap::Run();
    OpenedMap::MoveTo(middle + Vector2{60, 0});
    Input::Release(KeyCode::Mouse0);
    OpenedMap::Run();

    const auto trees = MapEditor::FindObjectsToSave<MeoPrefab>();
    const auto getPlace = [&] { return trees.at(0)->GetTransform().GetPosition().x; };
    // The first tree stood at x = -140, and undoing has to bring back exactly that.
    EXPECT_GT(getPlace(), -139);
    OpenedMap::Tap(KeyCode::Z, KeyCode::LeftControl);
    EXPECT_EQ(getPlace(), -140);
}
