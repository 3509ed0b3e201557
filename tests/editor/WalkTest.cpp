#include "editor/gizmos/TransformGizmo.h"
#include "support/OpenedMap.h"
#include "support/SmallMap.h"

#include "editor/MapEditor.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

namespace
{
/// A map maker who tries out everything.
class Walker
{
public:
    void Step()
    {
        struct Habit
        {
            int weight;
            void (Walker::*act)();
        };
        static constexpr Habit habits[] = {
            {25, &Walker::ChooseOne}, {8, &Walker::ChooseSome}, {8, &Walker::TakeTool},
            {30, &Walker::Pull},      {6, &Walker::PlaceCopy},  {3, &Walker::Remove},
            {10, &Walker::Write},     {6, &Walker::Hesitate},   {4, &Walker::LookElsewhere}};
        int left = Pick(100);
        for (const Habit& habit : habits)
            if (left -= habit.weight; left < 0)
                return (this->*habit.act)();
    }

private:
    int Pick(int count) { return std::uniform_int_distribution(0, count - 1)(random); }
    Vector2 PickPixel() { return {static_cast<float>(250 + Pick(700)), static_cast<float>(50 + Pick(550))}; }
    KeyCode Maybe(KeyCode key) { return Pick(3) ? KeyCode::None : key; }

    void ChooseOne()
    {
        const auto objects = MapEditor::FindObjectsToSave<MapEditorObject>();
        const Vector3 place =
            objects.at(Pick(static_cast<int>(objects.size())))->GetTransform().GetPosition();
        OpenedMap::LookAt(place, static_cast<float>(8 + Pick(40)));
        OpenedMap::Click(OpenedMap::GetPixel(place + Vector3::up * 0.3f), Maybe(KeyCode::LeftControl));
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
    void Pull()
    {
        const std::vector<Ref<TransformGizmo>> gizmos = World::FindAll<TransformGizmo>();
        const auto gizmo = std::ranges::find_if(gizmos, [](const auto& known) { return known->IsActive(); });
        if (gizmo == gizmos.end())
            return MapEditor::instance->GetSelection().Any() ? TakeTool() : ChooseOne();
        static constexpr Vector3 grips[] = {{0.7f, 0, 0}, {0, 0.7f, 0},     {0, 0, 0.7f},
                                            {},           {0.6f, 0, -0.8f}, {0.6f, -0.8f, 0}};
        const Vector2 from = OpenedMap::GetPixel((*gizmo)->GetTransform().TransformPoint(grips[Pick(6)]));
        OpenedMap::Drag(from,
                        from + Vector2{static_cast<float>(Pick(80) - 40), static_cast<float>(Pick(60) - 30)},
                        Maybe(Pick(2) ? KeyCode::LeftShift : KeyCode::LeftControl));
    }
    void PlaceCopy()
    {
        if (MapEditor::instance->GetSelection().GetLength() > 5)
            return;
        OpenedMap::Tap(Pick(2) ? KeyCode::C : KeyCode::X, KeyCode::LeftControl);
        OpenedMap::Tap(KeyCode::V, KeyCode::LeftControl);
        OpenedMap::Click(PickPixel(), Maybe(KeyCode::LeftShift));
        OpenedMap::Tap(KeyCode::Escape);
    }
    void Remove()
    {
        if (MapEditor::instance->GetSelection().GetLength() < 4)
            OpenedMap::Tap(KeyCode::Delete);
    }
    void Write()
    {
        static constexpr const char* fields[] = {"Position/X", "Rotation/Y", "Rotation/X", "Scale/Z",
                                                 "Protect Range"};
        const std::string field = std::string("Properties/Panel/") + fields[Pick(5)] + "/Field";
        if (GameObject::Find("Editor UI/" + field))
            OpenedMap::Write(field, std::to_string(Pick(100) - 40));
    }
    void Hesitate()
    {
        for (int i = Pick(6); i >= 0; --i)
            OpenedMap::Tap(Pick(2) ? KeyCode::Z : KeyCode::Y, KeyCode::LeftControl);
    }
    void LookElsewhere()
    {
        OpenedMap::LookAt({static_cast<float>(Pick(80) - 40), 40, static_cast<float>(Pick(80) - 40)}, 40);
    }

    std::mt19937 random{7};
};
} // namespace

TEST(MapEditing, TakesAThousandStepsBackAndMakesThemAgain)
{
    constexpr int steps = 1000;
    const OpenedMap map(MakeSmallMap());
    ActionHistory& history = MapEditor::instance->actionHistory;
    const std::string first = OpenedMap::Print();
    Walker walker;
    for (int i = 0; i < steps; ++i)
        walker.Step();
    const std::string last = OpenedMap::Print();
    EXPECT_NE(last, first);

    for (int turns = 0; turns < 2; ++turns)
    {
        int undone = 0;
        for (; history.CanUndo(); ++undone)
            OpenedMap::Tap(KeyCode::Z, KeyCode::LeftControl);
        EXPECT_GE(undone, 50);
        EXPECT_TRUE(OpenedMap::Print() == first);
        for (; undone > 0; --undone)
            OpenedMap::Tap(KeyCode::Y, KeyCode::LeftControl);
        EXPECT_TRUE(OpenedMap::Print() == last);
    }
}
