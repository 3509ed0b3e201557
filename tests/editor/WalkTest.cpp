/*
 * Edits a rich map at random and checks that the history can take all of it back and make it
 * again. Each call of Walker::Step carries out one habit, mostly through simulated mouse and keys,
 * and the test counts the steps that change the top of the undo stack. After 500 of them it undoes
 * everything, compares the map with the first print, redoes the same number of steps and compares
 * it with the last print. The seed decides the walk, so a failure can be repeated.
 */
#include "support/OpenedMap.h"
#include "support/SmallMap.h"

#include "editor/MapEditor.h"
#include "editor/gizmos/TransformGizmo.h"
#include "editor/materials/MaterialBrowserUI.h"
#include "editor/windows/MapEditorUI.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "maps/EnumEncoder.h"
#include "maps/MapDescriptor.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

namespace
{
/// A map maker who tries out everything that can be taken back, by mouse and keys alone.
class Walker
{
public:
    // A seed repeats its walk only with the same build tools: the standard leaves open how
    // uniform_int_distribution maps its numbers, and in which order the arguments of a call are
    // evaluated.
    explicit Walker(int seed) : random(seed) {}
    // Chooses one habit by weight and carries it out. It may well change nothing, for instance
    // when there is no field to write in; the caller has to notice that.
    void Step()
    {
        struct Habit
        {
            int weight;
            void (Walker::*act)();
        };
        // The weights add up to 100, the range of the pick below. With a smaller sum some steps
        // would do nothing, with a larger one the last habits would be cut short.
        static constexpr Habit habits[] = {
            {16, &Walker::ChooseOne},     {6, &Walker::ChooseSome},  {4, &Walker::TakeTool},
            {20, &Walker::Pull},          {5, &Walker::PlaceCopy},   {3, &Walker::Remove},
            {12, &Walker::Write},         {6, &Walker::Flip},        {4, &Walker::Hesitate},
            {2, &Walker::GoElsewhere},    {6, &Walker::PlaceNew},    {7, &Walker::ShapeLand},
            {5, &Walker::Paint},          {1, &Walker::RemoveLayer}, {1, &Walker::PaintByRules},
            {1, &Walker::RemoveMaterial}, {1, &Walker::Interrupt}};
        MapEditor::instance->editorUI->materialBrowser->Hide(); // what is changed there can't be taken back
        // Each weight is taken off until the rest falls below zero. A pick of 20 leaves 4 after
        // ChooseOne and -2 after ChooseSome, so ChooseSome is called; it owns the picks 16 to 21.
        int left = Pick(100);
        for (const Habit& habit : habits)
            if (left -= habit.weight; left < 0)
                return (this->*habit.act)();
    }

private:
    // Paths as OpenedMap takes them; GameObject::Find needs "Editor UI/" in front.
    inline static const std::string materials = "Materials Frame/Content/Materials/",
                                    terrain = "Terrain/Panel/",
                                    answers = "Message Frame/Content/Message/Buttons/";

    // From 0 to count - 1. The count must be at least 1, as the distribution has no meaning for an
    // empty range.
    int Pick(int count) { return std::uniform_int_distribution(0, count - 1)(random); }
    // Whole numbers from low up to, but not including, high: -40 and 40 give -40 to 39.
    float PickNumber(int low, int high) { return static_cast<float>(low + Pick(high - low)); }
    Vector2 PickPixel() { return {PickNumber(250, 950), PickNumber(50, 600)}; }
    // The key in one case out of three, otherwise none.
    KeyCode Maybe(KeyCode key) { return Pick(3) ? KeyCode::None : key; }

    // Looks at a random object from a random distance and clicks just above its origin. The list
    // must not be empty, which is why Remove spares large selections.
    void ChooseOne()
    {
        const auto objects = MapEditor::FindObjectsToSave<MapEditorObject>();
        const Ref<MapEditorObject> object = objects.at(Pick(static_cast<int>(objects.size())));
        const Vector3 place = object->GetTransform().GetPosition();
        OpenedMap::LookAt(place, PickNumber(8, 48));
        OpenedMap::Click(OpenedMap::GetPixel(place + Vector3::up * 0.3f), Maybe(KeyCode::LeftControl));
        if (!MapEditor::instance->GetSelection().Any()) // a brush is in hand, or a hill before it
            TakeTool();
    }
    void ChooseSome()
    {
        const Vector2 from = PickPixel();
        OpenedMap::Drag(from, from + Vector2{200, 150}, Maybe(KeyCode::LeftControl));
    }
    void TakeTool()
    {
        static constexpr const char* tools[] = {"Select", "Move", "Rotate", "Scale"};
        OpenedMap::Press(std::string("Tools Menu/Tools/") + tools[Pick(4)]);
        if (!Pick(3))
            OpenedMap::Press("Tools Menu/Orientation");
    }
    // Drags a handle of the visible gizmo. Without a gizmo it prepares for a later pull instead:
    // another tool if something is selected, otherwise a selection.
    void Pull()
    {
        const std::vector<Ref<TransformGizmo>> gizmos = World::FindAll<TransformGizmo>();
        const auto gizmo = std::ranges::find_if(gizmos, [](const auto& known) { return known->IsActive(); });
        if (gizmo == gizmos.end())
            return MapEditor::instance->GetSelection().Any() ? TakeTool() : ChooseOne();
        // Points in the gizmo's own space, so TransformPoint makes them follow its place, turn and
        // size. Three lie on the axes and one in the centre; the last two are at distance 1 (0.36
        // + 0.64 = 1) in the xz and xy planes, between the axes.
        static constexpr Vector3 grips[] = {{0.7f, 0, 0}, {0, 0.7f, 0},     {0, 0, 0.7f},
                                            {},           {0.6f, 0, -0.8f}, {0.6f, -0.8f, 0}};
        const Vector2 from = OpenedMap::GetPixel((*gizmo)->GetTransform().TransformPoint(grips[Pick(6)]));
        OpenedMap::Drag(from, from + Vector2{PickNumber(-40, 40), PickNumber(-30, 30)},
                        Maybe(Pick(2) ? KeyCode::LeftShift : KeyCode::LeftControl));
    }
    void PlaceCopy()
    {
        // Copies of large selections would make the map grow with every round.
        if (MapEditor::instance->GetSelection().GetLength() > 5)
            return;
        OpenedMap::Tap(Pick(2) ? KeyCode::C : KeyCode::X, KeyCode::LeftControl);
        OpenedMap::Tap(KeyCode::V, KeyCode::LeftControl);
        OpenedMap::Click(PickPixel(), Maybe(KeyCode::LeftShift));
        OpenedMap::Tap(KeyCode::Escape);
    }
    void Remove()
    {
        // A frame drawn by ChooseSome can catch many objects; deleting only up to three at once
        // keeps the map from running empty.
        if (MapEditor::instance->GetSelection().GetLength() < 4)
            OpenedMap::Tap(KeyCode::Delete);
    }

    /// One of the widgets that are seen below an object.
    template <class T>
    Ref<T> FindIn(const std::string& place)
    {
        // Gives an empty Ref if the panel is missing, hidden or has no such widget, so callers
        // must check it unless the widget is sure to be there.
        const Ref<GameObject> panel = GameObject::Find("Editor UI/" + place);
        const auto all =
            panel && panel->IsActive() ? panel->template FindAllInChildren<T>(false) : std::vector<Ref<T>>();
        return all.empty() ? Ref<T>() : all[Pick(static_cast<int>(all.size()))];
    }
    // Climbs to "Editor UI" and puts each parent's name in front, as in
    // "Terrain/Panel/Size/Field". The widget must lie below that object, or the climb runs past
    // the root. Siblings of the same name get the same path.
    static std::string GetPath(const Component& widget)
    {
        std::string path = widget.GetGameObject().name;
        for (const Transform* at = widget.GetTransform().GetParent(); at->GetGameObject().name != "Editor UI";
             at = at->GetParent())
            path = at->GetGameObject().name + "/" + path;
        return path;
    }
    void Write()
    {
        // Numbers from -40 to 59, half of them with a fraction: a pick of 15 gives "-25" or
        // "-25.25".
        if (const Ref<InputField> field = FindIn<InputField>("Properties/Panel"))
            OpenedMap::Write(GetPath(*field), std::to_string(Pick(100) - 40) + (Pick(2) ? ".25" : ""));
    }
    // A dropdown gets its turn only if the panel shows no toggle. The new value may be the old
    // one, and then nothing has changed.
    void Flip()
    {
        if (const Ref<Toggle> toggle = FindIn<Toggle>("Properties/Panel"))
            OpenedMap::Press(GetPath(*toggle));
        else if (const Ref<Dropdown> list = FindIn<Dropdown>("Properties/Panel"))
            list->SetValue(Pick(static_cast<int>(list->options.size())));
        OpenedMap::Run();
    }
    // Undoes up to five steps and redoes them, in one case out of four all but one: with steps = 3
    // and lost = 1 there are three undos and two redos.
    void Hesitate()
    {
        const int steps = Pick(6), lost = Pick(4) == 0; // the last one may be taken back for good
        for (int i = 0; i < steps; ++i)
            OpenedMap::Tap(KeyCode::Z, KeyCode::LeftControl);
        for (int i = lost; i < steps; ++i)
            OpenedMap::Tap(KeyCode::Y, KeyCode::LeftControl);
    }
    void GoElsewhere() { OpenedMap::LookAt({PickNumber(-40, 40), 40, PickNumber(-40, 40)}, 40); }

    void PlaceNew()
    {
        const std::string window = "Assets Frame/Content/Assets/";
        OpenedMap::Press("Tools Menu/Place");
        // The event is raised directly, so it doesn't matter whether the list has scrolled the
        // button out of sight. The frames after it let the things of the new category appear
        // before one is picked.
        if (const Ref<Button> category = FindIn<Button>(window + "Categories/View/Content"))
            category->onClick.Raise();
        OpenedMap::Run(2);
        if (const Ref<Button> thing = FindIn<Button>(window + "Things/View/Content"))
            thing->onClick.Raise();
        OpenedMap::Click(PickPixel());
        OpenedMap::Tap(KeyCode::Escape);
    }
    void TakeBrush(const std::string& brush)
    {
        OpenedMap::Press("Tools Menu/Tools/Terrain");
        OpenedMap::Press(terrain + brush);
    }
    void Brush()
    {
        const Vector2 from = PickPixel();
        OpenedMap::Drag(from, from + Vector2{PickNumber(-150, 150), PickNumber(-100, 100)},
                        Maybe(KeyCode::LeftControl));
    }
    void ShapeLand()
    {
        static constexpr const char* brushes[] = {"Raise", "Smooth", "Flatten"};
        TakeBrush(std::string("Brushes/") + brushes[Pick(3)]);
        // Three times out of four the size is 1 to 60, otherwise 1 to 300.
        OpenedMap::Write(terrain + "Size/Field", std::to_string(1 + Pick(Pick(4) ? 60 : 300)));
        Brush();
    }
    void Paint()
    {
        OpenedMap::Press("Tools Menu/Tools/Terrain");
        // Used without a check because there is always a layer: RemoveLayer takes none but Moss,
        // and MakeRichMap has four others.
        FindIn<Toggle>(terrain + "Layers/View/Content")->onValueChanged.Raise(true);
        Brush();
    }
    void PaintByRules() { TakeBrush("Auto Paint"); }
    void RemoveLayer()
    {
        OpenedMap::Press("Tools Menu/Tools/Terrain");
        // Moss may be gone already, and an undo may have brought it back, so it is looked up each
        // time.
        if (!GameObject::Find("Editor UI/" + terrain + "Layers/View/Content/Moss"))
            return;
        OpenedMap::Press(terrain + "Layers/View/Content/Moss");
        OpenedMap::Press(terrain + "Layer buttons/Remove");
        OpenedMap::Press(answers + "Yes");
    }
    void RemoveMaterial()
    {
        OpenedMap::Press("Tools Menu/Materials");
        FindIn<Toggle>(materials + "Materials List/View/Content")->onValueChanged.Raise(true);
        OpenedMap::Press(materials + "Remove");
        // Either message can follow, so only the button that is really shown gets pressed.
        for (const char* const answer : {"OK", "Yes"}) // it lies on the ground, or something has it
            if (const Ref<GameObject> button = GameObject::Find("Editor UI/" + answers + answer);
                button && button->IsActive())
                OpenedMap::Press(answers + answer);
        OpenedMap::Press(materials + "Buttons/Close");
    }
    /// Keys while the mouse is busy.
    void Interrupt()
    {
        static constexpr KeyCode keys[] = {KeyCode::Delete, KeyCode::Escape, KeyCode::Z,
                                           KeyCode::Y,      KeyCode::X,      KeyCode::V};
        const Vector2 from = PickPixel();
        OpenedMap::MoveTo(from);
        Input::Press(KeyCode::Mouse0);
        OpenedMap::Run(2);
        OpenedMap::MoveTo(from + Vector2{30, 20});
        OpenedMap::Tap(keys[Pick(6)], KeyCode::LeftControl);
        OpenedMap::MoveTo(from + Vector2{60, 40});
        Input::Release(KeyCode::Mouse0);
        OpenedMap::Run(3);
        OpenedMap::Tap(KeyCode::Escape);
    }

    std::mt19937 random;
};
} // namespace

namespace
{
/// Something of every kind, also a layer and materials that nobody needs.
MapDescriptorDataV1 MakeRichMap()
{
    MapDescriptorDataV1 map = MakeSmallMap();
    // Takes the rotation from the first capture point, so the small map must have one.
    const auto place = [&](float x, float z) {
        PositionRotationDataV1 at = map.capturePoints[0].transform;
        at.position = Vector3{x, 45, z};
        return at;
    };
    map.vehicleSpawners = {{"Jeep", place(-50, 5),
                            EnumEncoder<VehicleSpawnType>::Encode(VehicleSpawnType::Jeep),
                            EnumEncoder<VehicleRespawnType>::Encode(VehicleRespawnType::AfterDestroyed)}};
    map.turretSpawners = {
        {"Gun", place(-40, 8), EnumEncoder<TurretSpawnType>::Encode(TurretSpawnType::MachineGun)}};
    map.prefabs.push_back({"Cube", {"cube"}, {{Vector3{5, 52, 5}}, {}, Vector3::one * 4}, {}});
    for (const char* const name : {"earth", "rock", "Moss", "Brick", "Slate", "Straw", "Rust", "Cork"})
        map.materials.push_back({name, name, {"textures/earth"}, {}});

    const int side = map.terrain.alphamap.resolution;
    // Layer after layer, side x side weights each. The first layer, grass, gets full weight
    // everywhere, and the other four stay at zero. The cast comes before the multiplication by
    // side, so the product is formed in std::size_t.
    std::vector<float> weights(5 * static_cast<std::size_t>(side) * side);
    std::fill(weights.begin(), weights.begin() + side * side, 1.0f);
    map.terrain.alphamap = AlphamapDataV1(side, {"grass", "sand", "earth", "rock", "Moss"}, weights);
    return map;
}

/// Materials that were taken away come back at the end of the list.
std::string SortMaterials(const std::string& map)
{
    MapDescriptorDataV1 sorted = MapDescriptor::ParseData(map);
    std::ranges::sort(sorted.materials, {}, &MaterialDataV1::guid);
    return MapDescriptor::Print(sorted);
}
} // namespace

class RandomEditing : public testing::TestWithParam<int>
{
};

TEST_P(RandomEditing, IsTakenBackAndMadeAgain)
{
    constexpr int changes = 500;
    const OpenedMap map(MakeRichMap());
    const ActionHistory& history = MapEditor::instance->actionHistory;
    const std::string first = OpenedMap::Print();
    Walker walker(GetParam());
    // No count of its own: a step that leaves the same action on top of the stack isn't counted
    // and is followed by another.
    for (int made = 0; made < changes;)
    {
        const UndoableAction* const before = history.TopOfUndoStack<UndoableAction>();
        walker.Step();
        // One step counts once, however many actions it records. An undo that Hesitate doesn't
        // redo counts too, although it makes the stack shorter.
        made += history.TopOfUndoStack<UndoableAction>() != before;
    }
    const std::string last = OpenedMap::Print();
    int undone = 0;
    for (; history.CanUndo(); ++undone)
        OpenedMap::Tap(KeyCode::Z, KeyCode::LeftControl);
    // At least 400 of the 500, since counted steps can also be lost undos. A much lower number
    // would mean that the history drops actions.
    EXPECT_GE(undone, changes * 4 / 5);
    EXPECT_TRUE(SortMaterials(OpenedMap::Print()) == SortMaterials(first));
    for (; undone > 0; --undone)
        OpenedMap::Tap(KeyCode::Y, KeyCode::LeftControl);
    // Compared without sorting: after the redo even the order of the materials must be as it was.
    EXPECT_TRUE(OpenedMap::Print() == last);
}

// The seeds run as separate tests, each with its own map and walk.
INSTANTIATE_TEST_SUITE_P(Seeds, RandomEditing, testing::Values(1, 2, 3));
