/*
 * Works the editor with mouse and keys against three crates that stand 4 metres apart, and checks
 * choosing, flying, the handles, copying and undoing. Places in the world are turned into pixels
 * through the editor's camera, so the view that Crates sets up decides what a click hits, and many
 * results are compared with some tolerance. Within a test each step builds on the ones before it,
 * the history of undoing included.
 */
#include "editor/gizmos/TransformGizmo.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"
#include "support/OpenedMap.h"
#include "support/SmallMap.h"

#include "editor/MapEditor.h"
#include "editor/objects/MeoPrefab.h"
#include "editor/tools/MeTools.h"
#include "engine/input/Input.h"

#include <gtest/gtest.h>

#include <cmath>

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
        // The tests count on the order of the row: 0 stands at x = 100, 1 at 104 and 2 at 108.
        all = MapEditor::FindObjectsToSave<MeoPrefab>();
        LookAt(Vector3{104, 29, 100}, 15);
    }
    Vector2 Find(int crate) const
    {
        // Asked anew for each click, because crates and camera move. The point is in the crate's
        // own space, a little above its origin.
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
    // Nothing is there to hit, and a click on nothing lets go of everything.
    map.Click({20, 20});
    EXPECT_EQ(Crates::CountChosen(), 0u);

    const Vector2 corner{60, 60};
    map.Drag(map.Find(2) + corner, map.Find(1) - corner); // to the left and down
    EXPECT_EQ(Crates::CountChosen(), 2u);
    // With control a frame only adds: crate 1 is in it and already chosen, yet it stays chosen,
    // where a click would have dropped it.
    map.Drag(map.Find(0) - corner, map.Find(1) + corner, KeyCode::LeftControl);
    EXPECT_EQ(Crates::CountChosen(), 3u);
}

TEST(MapEditing, FliesWhereItLooks)
{
    const Crates map;
    const Transform& eye = MapEditor::instance->GetCamera().GetTransform();
    const Vector3 ahead = eye.GetForward();
    // Returns how far the camera came in half a second. The last frame after the release makes
    // sure that the key no longer counts when the next flight starts.
    const auto fly = [&](KeyCode key, KeyCode speed) {
        const Vector3 before = eye.GetPosition();
        Input::Press(speed);
        Input::Press(key);
        Crates::Run(30);
        Input::Release(key);
        Input::Release(speed);
        Crates::Run();
        return eye.GetPosition() - before;
    };
    EXPECT_NEAR(Distance(fly(KeyCode::W, KeyCode::LeftControl), ahead * 5), 0, 0.5f); // half a second, slowly
    // F12 only fills the place of the speed key, so this is the usual speed: 20 metres in half a
    // second, against 5 with control and 100 with shift.
    EXPECT_NEAR(Length(fly(KeyCode::S, KeyCode::F12)), 20, 1.5f);
    EXPECT_NEAR(Length(fly(KeyCode::E, KeyCode::LeftShift)), 100, 7);

    Input::Press(KeyCode::Mouse1);
    // The button has to be down for a frame before the mouse moves, so that the whole way of 100
    // pixels turns the view.
    Crates::Run();
    Crates::MoveTo(Input::mousePosition + Vector2{100, 0}); // 5 steps of 3 degrees
    Input::Release(KeyCode::Mouse1);
    Crates::Run();
    EXPECT_NEAR(eye.GetRotation().GetEuler().y, 15, 0.1f);
}

TEST(MapEditing, MovesTurnsAndScalesWithHandles)
{
    Crates map;
    const auto takeTool = [&](const char* name) { Crates::Press(std::string("Tools Menu/Tools/") + name); };
    // Both ends are given in metres and become pixels just before the drag, so they fit the camera
    // as it is then.
    const auto pull = [&](const Vector3& from, const Vector3& to, KeyCode modifier = KeyCode::None) {
        Crates::Drag(Crates::GetPixel(from), Crates::GetPixel(to), modifier);
    };
    map.Click(map.Find(1));
    const Vector3 start = map.GetPlace(1), up = Vector3::up, right = Vector3::right;
    const float arm = 1.8f; // metres to the handles, from here

    takeTool("Move");
    pull(start + right * arm, start + right * (arm + 3));
    EXPECT_NEAR(map.GetPlace(1).x, start.x + 3, 0.2f);
    EXPECT_EQ(map.GetPlace(1).z, start.z);
    pull(map.GetPlace(1) + up * arm, map.GetPlace(1) + up * (arm + 2), KeyCode::LeftShift); // to the grid
    // The grid is half a metre wide and takes hold of x too, although only y was pulled: 107.1
    // would become 107.
    EXPECT_EQ(map.GetPlace(1).x, std::round(map.GetPlace(1).x * 2) / 2);
    EXPECT_NEAR(map.GetPlace(1).y, start.y + 2, 0.6f);
    // Each drag is one step, however many frames it took, so two steps lead back to the exact
    // start and one forward to the end of the first drag.
    Crates::Tap(KeyCode::Z, KeyCode::LeftControl);
    Crates::Tap(KeyCode::Z, KeyCode::LeftControl);
    EXPECT_EQ(map.GetPlace(1), start);
    Crates::Tap(KeyCode::Y, KeyCode::LeftControl);
    EXPECT_NEAR(map.GetPlace(1).x, start.x + 3, 0.2f);

    takeTool("Scale");
    pull(map.GetPlace(1) + up * arm, map.GetPlace(1) + up * (arm + 1));
    EXPECT_GT(map.all[1]->GetTransform().GetLocalScale().y, 1.2f);
    EXPECT_EQ(map.all[1]->GetTransform().GetLocalScale().x, 1);

    takeTool("Rotate");
    map.Click(map.Find(0));
    map.Click(map.Find(2), KeyCode::LeftControl); // both wander around their middle
    const Vector3 middle = (map.GetPlace(0) + map.GetPlace(2)) / 2;
    const float radius = World::Find<RotateGizmo>()->GetTransform().GetLocalScale().x;
    // 0.6 and 0.8 make a length of 1 (0.36 + 0.64), so the grip lies on the ring itself once it is
    // multiplied by the radius.
    const Vector3 grip = middle + Vector3{0.6f, 0, -0.8f} * radius; // of the level ring
    pull(grip, grip + Vector3{1, 0, 0});
    // The crates at 100 and 108 have their middle at 104, so each must stay 4 metres from it while
    // it turns.
    EXPECT_NEAR(Distance(map.GetPlace(0), middle), 4, 0.3f);
    EXPECT_GT(std::abs(map.GetPlace(0).z - middle.z), 0.3f);
    EXPECT_NEAR(Distance((map.GetPlace(0) + map.GetPlace(2)) / 2, middle), 0, 1e-3f);
    Crates::Tap(KeyCode::Z, KeyCode::LeftControl);
    EXPECT_EQ(map.GetPlace(0), (Vector3{100, 29.3f, 100}));
}

TEST(MapEditing, CopiesCutsAndDeletes)
{
    Crates map;
    const Vector2 free = Crates::GetPixel(Vector3{104, 29, 94});
    map.Click(map.Find(0));
    Crates::Tap(KeyCode::C, KeyCode::LeftControl);
    EXPECT_EQ(Crates::Count(), 3u);
    Crates::Tap(KeyCode::V, KeyCode::LeftControl);
    EXPECT_EQ(Crates::Count(), 3u) << "what isn't placed yet isn't part of the map";
    // Shift places a copy and keeps another in hand, the plain click places that one: 3 + 2 = 5.
    // Only the last remains chosen.
    Crates::Click(free, KeyCode::LeftShift); // and another one
    Crates::Click(free + Vector2{80, 0});
    EXPECT_EQ(Crates::Count(), 5u);
    EXPECT_EQ(Crates::CountChosen(), 1u);
    const Vector3 placed = MapEditor::instance->GetSelection().GetPivot();
    EXPECT_NEAR(Crates::GetPixel(placed).x, free.x + 80, 2);

    Crates::Tap(KeyCode::X, KeyCode::LeftControl);
    EXPECT_EQ(Crates::Count(), 4u);
    Crates::Tap(KeyCode::Z, KeyCode::LeftControl);
    EXPECT_EQ(Crates::Count(), 5u);
    Crates::Tap(KeyCode::X, KeyCode::LeftControl); // again, after it was taken back
    Crates::Tap(KeyCode::Z, KeyCode::LeftControl);
    EXPECT_EQ(Crates::Count(), 5u);

    Crates::Press("Tools Menu/Load");
    // While the list of maps is open, Delete must not reach the crate that is still chosen behind
    // it.
    Crates::Tap(KeyCode::Delete); // a map in the list, he thinks
    EXPECT_EQ(Crates::Count(), 5u);
    Crates::Press("Tools Menu/Help"); // which may stay open while he works
    map.Click(map.Find(0));
    Crates::Tap(KeyCode::Delete);
    EXPECT_EQ(Crates::Count(), 4u);
    // Goes back past the deletion and both copies to the 3 crates of the beginning. The same
    // number of steps forward must give 3 + 2 - 1 = 4 again.
    for (int i = 0; i < 4; ++i)
        Crates::Tap(KeyCode::Z, KeyCode::LeftControl);
    EXPECT_EQ(Crates::Count(), 3u);
    for (int i = 0; i < 4; ++i)
        Crates::Tap(KeyCode::Y, KeyCode::LeftControl);
    EXPECT_EQ(Crates::Count(), 4u);
}
