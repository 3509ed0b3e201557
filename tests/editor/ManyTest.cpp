#include "support/OpenedMap.h"
#include "support/SmallMap.h"

#include "editor/MapEditor.h"
#include "editor/objects/MeoPrefab.h"
#include "engine/input/Input.h"

#include <gtest/gtest.h>

#include <ctime>

namespace
{
MapDescriptorDataV1 MakeForest(int trees)
{
    static constexpr const char* kinds[] = {"pine1", "tree2", "bush", "rock", "crate"};
    MapDescriptorDataV1 map = MakeSmallMap();
    map.prefabs.clear();
    for (int i = 0; i < trees; ++i)
    {
        const Vector3 at{static_cast<float>(i % 70 - 35) * 4, 50, static_cast<float>(i / 70 - 35) * 4};
        const char* const kind = kinds[i % 5];
        map.prefabs.push_back({kind, {kind}, {at, {}, Vector3::one}, {}});
    }
    return map;
}

double GetOwnTime() // milliseconds that the processor has spent on this thread
{
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}
} // namespace

TEST(MapEditing, StaysQuickWithThousandsOfThings)
{
    constexpr int many = 5000;
    const OpenedMap map(MakeForest(many));
    OpenedMap::LookAt({0, 50, 0}, 500);
    const auto expectQuick = [](const char* deed, const Vector2& mouse = Input::mousePosition) {
        constexpr double atThirtyPictures = 1000 / 30.0;
        Input::Inject({.kind = InputEvent::Mouse, .position = mouse, .moved = mouse - Input::mousePosition});
        for (int frames = 0; frames < 3; ++frames)
        {
            const double start = GetOwnTime();
            OpenedMap::Run();
            EXPECT_LT(GetOwnTime() - start, atThirtyPictures) << deed;
        }
    };
    expectQuick("looking", {2, 2});
    Input::Press(KeyCode::Mouse0);
    expectQuick("beginning a frame");
    expectQuick("framing all", {1270, 670});
    Input::Release(KeyCode::Mouse0);
    expectQuick("choosing all");
    EXPECT_GE(MapEditor::instance->GetSelection().GetLength(), many);

    OpenedMap::Click(OpenedMap::GetPixel("Tools Menu/Tools/Move"));
    const Vector2 middle = OpenedMap::GetPixel(MapEditor::instance->GetSelection().GetPivot());
    expectQuick("pointing", middle);
    Input::Press(KeyCode::Mouse0);
    expectQuick("taking all");
    expectQuick("dragging all", middle + Vector2{60, 0});
    Input::Release(KeyCode::Mouse0);
    expectQuick("dropping all");

    Input::Press(KeyCode::LeftControl);
    for (const KeyCode key : {KeyCode::Z, KeyCode::Y, KeyCode::Z})
    {
        Input::Press(key);
        expectQuick("taking it back");
        Input::Release(key);
    }
    Input::Release(KeyCode::LeftControl);
    const auto trees = MapEditor::FindObjectsToSave<MeoPrefab>();
    EXPECT_EQ(trees.at(0)->GetTransform().GetPosition().x, -140);
}
