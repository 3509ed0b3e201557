/*
 * Changes things through the property panel and the hierarchy, and checks the objects, the undo
 * steps and the saved file. Most tests select objects directly and then run some frames, because
 * the panel has to be filled for the new selection before its fields can be found by their paths.
 * Typing, pulling a bar and pressing buttons go through the same input as a user's. Where a test
 * counts undo steps, each finished edit is one step, so adding an edit means adding an undo.
 */
#include "support/OpenedMap.h"
#include "support/SmallMap.h"

#include "editor/MapEditor.h"
#include "editor/objects/MeoCapturePoint.h"
#include "editor/objects/MeoPrefab.h"
#include "editor/objects/MeoSpawners.h"
#include "engine/files/File.h"
#include "engine/input/Input.h"
#include "engine/ui/InputField.h"
#include "maps/EnumEncoder.h"
#include "maps/MapDescriptor.h"

#include <gtest/gtest.h>

namespace
{
/// Two bases of unlike size.
MapDescriptorDataV1 MakeBases()
{
    MapDescriptorDataV1 map = MakeSmallMap();
    // The other base keeps its 60, so a value shared by mistake shows up at once.
    map.capturePoints[1].protectRange = 80;
    return map;
}

template <class T>
Selection ChooseAll()
{
    Selection::Objects chosen;
    for (const Ref<T>& object : MapEditor::FindObjectsToSave<T>())
        chosen.push_back(object->GetSelectableObject());
    return Selection(chosen);
}

void Undo()
{
    OpenedMap::Tap(KeyCode::Z, KeyCode::LeftControl);
}
} // namespace

TEST(MapEditing, ChangesPropertiesOfOneAndOfMany)
{
    const OpenedMap map(MakeBases());
    MapEditor& editor = *MapEditor::instance;
    const auto bases = MapEditor::FindObjectsToSave<MeoCapturePoint>();
    Transform& place = bases[0]->GetTransform();
    // Typing a new x must leave this z alone: it still has to be nearly 0 afterwards, not some
    // other number read from its digits.
    place.SetPosition({place.GetPosition().x, place.GetPosition().y, 2e-7f}); // as rounding leaves behind
    const std::string before = OpenedMap::Print();
    const auto getRanges = [&] { return Vector2{bases[0]->protectRange, bases[1]->protectRange}; };
    ASSERT_EQ(getRanges(), (Vector2{60, 80}));

    editor.SelectOnly(bases[0]->GetSelectableObject());
    OpenedMap::Run(2);
    const std::string panel = "Properties/Panel/";
    OpenedMap::Write(panel + "Position/X/Field", "-42.5");
    EXPECT_EQ(place.GetPosition().x, -42.5f);
    EXPECT_NEAR(place.GetPosition().z, 0, 1e-4f);
    OpenedMap::Write(panel + "Rotation/Y/Field", "90");
    // A quarter turn makes the base face along x instead of z.
    EXPECT_NEAR(bases[0]->GetTransform().GetForward().x, 1, 1e-5f);
    const Vector2 bar = OpenedMap::GetPixel(panel + "Protect Range/Bar");
    OpenedMap::Drag(bar, bar + Vector2{20, 0});
    EXPECT_GT(bases[0]->protectRange, 80);
    EXPECT_EQ(bases[1]->protectRange, 80);
    Undo(); // the whole pull
    EXPECT_EQ(getRanges(), (Vector2{60, 80}));

    editor.SetSelection(ChooseAll<MeoCapturePoint>());
    OpenedMap::Run(2);
    // Several things at once have no common position to show. GetPixel throws when there is
    // nothing at the path.
    EXPECT_THROW(OpenedMap::GetPixel(panel + "Position"), std::runtime_error);
    // The number in the label says how many things the field changes.
    OpenedMap::Write(panel + "Protect Range [2]/Field", "100");
    EXPECT_EQ(getRanges(), (Vector2{100, 100}));
    Undo();
    EXPECT_EQ(getRanges(), (Vector2{60, 80})) << "each has its own back";
    // Two steps are left, the rotation and the position; the pull and the common range have been
    // undone already.
    Undo();
    Undo();
    EXPECT_EQ(OpenedMap::Print(), before);
}

TEST(MapEditing, WhatIsSetAfterAnUndoIsAStepOfItsOwn)
{
    const OpenedMap map(MakeBases());
    const auto base = MapEditor::FindObjectsToSave<MeoCapturePoint>().at(0);
    MapEditor::instance->SelectOnly(base->GetSelectableObject());
    OpenedMap::Run(2);
    const std::string panel = "Properties/Panel/";
    OpenedMap::Write(panel + "Name/Field", "Harbour");
    OpenedMap::Write(panel + "Protect Range/Field", "99");
    Undo();
    // Comes after an undo, so it ends the chance to redo the 99. It must not be merged with the
    // first change of the name either, or the undo below would skip Harbour.
    OpenedMap::Write(panel + "Name/Field", "Old harbour");
    OpenedMap::Tap(KeyCode::Y, KeyCode::LeftControl);
    EXPECT_EQ(base->protectRange, 60) << "nobody wanted that any more";
    Undo();
    EXPECT_EQ(base->GetName(), "Harbour");
}

TEST(MapEditing, FindsThingsByKindAndInGroups)
{
    const OpenedMap map(MakeBases());
    const MapEditor& editor = *MapEditor::instance;
    const auto countChosen = [&] { return editor.GetSelection().GetLength(); };
    OpenedMap::Press("Hierarchy/Title/Button");
    const std::string tree = "Hierarchy/Panel/Tree/View/Content/", buttons = "Hierarchy/Panel/Buttons/";
    OpenedMap::Press(tree + "Game Objects/Line/Expand");
    OpenedMap::Press(tree + "Game Objects/Items/Capture Points (2)");
    EXPECT_EQ(countChosen(), 2u);
    OpenedMap::Press(buttons + "Group");
    // Control adds to the selection: 25 prefabs and the 2 capture points make 27.
    OpenedMap::Press(tree + "Prefabs/Line", KeyCode::LeftControl);
    EXPECT_EQ(countChosen(), 27u);
    OpenedMap::Press(tree + "Group 1/Line");
    EXPECT_EQ(countChosen(), 2u);
    OpenedMap::Tap(KeyCode::Delete);
    // With its members deleted, the group has no such entry any more.
    EXPECT_THROW(OpenedMap::GetPixel(tree + "Group 1/Items/Capture Points (2)"), std::runtime_error);
}

TEST(MapEditing, SavesWhatIsStillBeingTyped)
{
    const OpenedMap map(MakeSmallMap());
    const std::string world =
        "Level Details Frame/Content/Level Details/Side/Shown/World Frame/Content/World/Water Level/Field";
    const auto typeAndSave = [](const std::string& field, const std::string& text) {
        OpenedMap::Press(field);
        // Selects the old text, so that what is typed replaces it.
        OpenedMap::Tap(KeyCode::A, KeyCode::LeftControl);
        Input::Inject({.kind = InputEvent::Text, .text = text});
        OpenedMap::Run();
        // No Return before saving: the field still has the focus and its text has not been
        // confirmed, yet it has to be in the file.
        OpenedMap::Tap(KeyCode::S, KeyCode::LeftControl);
        OpenedMap::Run(10);
        // Reads the file itself, as the editor's own values would not show what was saved.
        return MapDescriptor::ParseData(ReadFile(MapEditor::descriptorFilePath));
    };
    MapEditor::instance->SelectOnly(
        MapEditor::FindObjectsToSave<MeoCapturePoint>().at(0)->GetSelectableObject());
    OpenedMap::Run(2);
    EXPECT_EQ(typeAndSave("Properties/Panel/Protect Range/Field", "99").capturePoints.at(0).protectRange, 99);
    OpenedMap::Press("Tools Menu/Level");
    OpenedMap::Press("Level Details Frame/Content/Level Details/Tabs/World");
    EXPECT_EQ(typeAndSave(world, "23").worldData.waterLevel, 23);
}

TEST(MapEditing, VehiclesStandOnTheGroundEvenIfTheirPlaceWasScaled)
{
    MapDescriptorDataV1 small = MakeSmallMap();
    small.vehicleSpawners = {{"Jeep", small.capturePoints[0].transform,
                              EnumEncoder<VehicleSpawnType>::Encode(VehicleSpawnType::Jeep),
                              EnumEncoder<VehicleRespawnType>::Encode(VehicleRespawnType::AfterDestroyed)}};
    const OpenedMap map(small);
    MeoVehicleSpawner& spawner = *MapEditor::FindObjectsToSave<MeoVehicleSpawner>().at(0);
    const float height = spawner.GetSpawnHeight();
    spawner.GetTransform().SetLocalScale({1, 3, 2});
    spawner.GetTransform().SetRotation(Quaternion::Euler({20, 30, 0}));
    // Told by hand, because the scale and rotation were set past the panel. The height has to come
    // out as before despite a scale of 3 upwards and a tilt of 20 degrees.
    spawner.OnPropertyChanged();
    EXPECT_NEAR(spawner.GetSpawnHeight(), height, 1e-4f);
}

TEST(MapEditing, NumbersFitIntoTheirFields)
{
    const OpenedMap map(MakeBases());
    MeoCapturePoint& base = *MapEditor::FindObjectsToSave<MeoCapturePoint>().at(0);
    base.captureRange = 33.49739f;
    MapEditor::instance->SelectOnly(base.GetSelectableObject());
    OpenedMap::Run(3);
    const std::string field = "Properties/Panel/Capture Range/Field";
    // The field shows a rounded number, while the object keeps all its digits.
    EXPECT_EQ(GameObject::Find("Editor UI/" + field)->GetComponent<InputField>().GetText(), "33.5");
    OpenedMap::Press(field); // looked at only
    // Leaving the field without typing must not write the rounded 33.5 back.
    OpenedMap::Tap(KeyCode::Return);
    EXPECT_EQ(base.captureRange, 33.49739f);
    // What is not a usable number is refused, and the old value stays.
    OpenedMap::Write(field, "nan");
    EXPECT_EQ(base.captureRange, 33.49739f);
}

TEST(MapEditing, AnOpenGroupWithoutMembersStaysOpenAndIsTheOneThatGetsTheName)
{
    const OpenedMap map(MakeBases());
    const std::string tree = "Hierarchy/Panel/Tree/View/Content/", buttons = "Hierarchy/Panel/Buttons/";
    const auto bases = MapEditor::FindObjectsToSave<MeoCapturePoint>();
    const auto choose = [&](int base) {
        MapEditor::instance->SelectOnly(bases.at(base)->GetSelectableObject());
        OpenedMap::Run(2);
    };
    OpenedMap::Press("Hierarchy/Title/Button");
    // With nothing selected this makes an empty Group 1, which is then opened. The loop adds
    // groups 2 and 3, and Group 1 has to stay open through both.
    OpenedMap::Press(buttons + "Group"); // of nothing
    OpenedMap::Press(tree + "Group 1/Line/Expand");
    for (const int base : {0, 1})
    {
        choose(base);
        OpenedMap::Press(buttons + "Group");
    }
    EXPECT_TRUE(GameObject::Find("Editor UI/" + tree + "Group 1/Items")->IsActive());

    // The question is about Group 3, the newest. Before it is answered, another base is chosen and
    // Remove is pressed, but the name still has to go to Group 3.
    OpenedMap::Press(buttons + "Rename"); // the third
    choose(0);
    OpenedMap::Press(buttons + "Remove");
    OpenedMap::Write("Message Frame/Content/Message/Input/Field", "Harbour");
    OpenedMap::Press("Message Frame/Content/Message/Buttons/OK");
    EXPECT_TRUE(GameObject::Find("Editor UI/" + tree + "Harbour"));
    EXPECT_FALSE(GameObject::Find("Editor UI/" + tree + "Group 3"));
}
