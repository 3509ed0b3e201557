/*
 * Checks the window with the level's details: the sanity check lists just what a map lacks,
 * pressing a problem leads to where it can be solved, and settings typed there reach the level.
 * Maps are spoilt as plain data before they are opened, starting from one that lacks only a photo.
 * Widgets are found by paths made of the tab's name, so renaming a tab or a frame breaks these
 * tests.
 */
#include "support/OpenedMap.h"
#include "support/SmallMap.h"

#include "editor/MapEditor.h"
#include "editor/objects/MeoSpawners.h"
#include "editor/tools/MeTools.h"
#include "editor/tools/PhotoTool.h"
#include "editor/widgets/Lists.h"
#include "editor/windows/MapEditorUI.h"
#include "editor/windows/SaveMapUI.h"
#include "editor/windows/TabbedWindow.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "level/TimeOfDay.h"
#include "maps/EnumEncoder.h"
#include "maps/ground/MapEditorTerrain.h"
#include "maps/records/Surroundings.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace
{
const std::string window = "Level Details Frame/Content/Level Details/";

void Open(const std::string& tab)
{
    OpenedMap::Press("Tools Menu/Level");
    OpenedMap::Press(window + "Tabs/" + tab);
}

// The name comes twice, for the frame and for what is in it: World gives "Side/Shown/World
// Frame/Content/World/" after the window's own path.
std::string GetPath(const std::string& tab)
{
    return window + "Side/Shown/" + tab + " Frame/Content/" + tab + "/";
}

std::vector<std::string> ListProblems()
{
    // Opening the tab again has the map checked as it is now. The texts come in the order they are
    // shown, which the tests compare as well.
    Open("Sanity Check");
    std::vector<std::string> problems;
    for (const Ref<ListView>& list : World::FindAll<ListView>())
        if (list->GetGameObject().name == "Problems")
            for (const Ref<Button>& item : list->Items())
                problems.push_back(GetObjectText(item->GetGameObject()));
    return problems;
}

/// Two linked bases and a jeep that belongs to one of them.
MapDescriptorDataV1 MakeSoundMap()
{
    MapDescriptorDataV1 map = MakeSmallMap();
    // The jeep takes the place of the first capture point itself, so it surely stands inside of
    // its ring.
    map.vehicleSpawners = {{"", map.capturePoints.at(0).transform,
                            EnumEncoder<VehicleSpawnType>::Encode(VehicleSpawnType::Jeep),
                            EnumEncoder<VehicleRespawnType>::Encode(VehicleRespawnType::AfterDestroyed)}};
    return map;
}

/// It alone.
template <class T>
bool IsChosen()
{
    // Exactly one object must be chosen, since a problem should lead to its cause and to nothing
    // besides.
    const Selection& selection = MapEditor::instance->GetSelection();
    return selection.GetLength() == 1 && selection.GetObjects()[0]->FindComponent<T>();
}

// Expected for each map here, as none has a photo unless a test puts one there.
const char* const noPhoto = "A photo is required (snap one with the Photo tool)";
} // namespace

TEST(SanityCheck, FindsWhatAMapLacks)
{
    struct Case
    {
        const char* problem; // none: the map is sound
        void (*spoil)(MapDescriptorDataV1& map);
    };
    for (const auto& [problem, spoil] :
         {Case{nullptr, [](MapDescriptorDataV1&) {}},
          {"Some neighbours are unassigned", [](MapDescriptorDataV1& map) { map.neighbours.clear(); }},
          {"Some vehicle spawners are not inside the protection ring of any capture point",
           [](MapDescriptorDataV1& map) {
               // Far enough from the capture points to be outside of every ring.
               map.vehicleSpawners[0].transform.position = {Vector3{200, 30, 200}};
           }},
          {"Some turrent spawners are not inside the protection ring of any capture point",
           [](MapDescriptorDataV1& map) {
               map.turretSpawners = {{"",
                                      {{Vector3{200, 30, 200}}, {}},
                                      EnumEncoder<TurretSpawnType>::Encode(TurretSpawnType::MachineGun)}};
           }},
          {"A capture point must belong to the blue team", [](MapDescriptorDataV1& map) {
               // All points go to the owner of the last one, which leaves the blue team with none.
               // The red team still has some, so only one problem is added.
               for (CapturePointDataV1& point : map.capturePoints)
                   point.owner = map.capturePoints.back().owner;
           }}})
    {
        MapDescriptorDataV1 data = MakeSoundMap();
        spoil(data);
        const OpenedMap map(data);
        std::vector<std::string> expected{noPhoto};
        // The photo is listed after these problems, so the other one goes in front.
        if (problem)
            expected.insert(expected.begin(), problem);
        EXPECT_EQ(ListProblems(), expected);
    }
    MapDescriptorDataV1 empty = MakeSoundMap();
    empty.capturePoints.clear();
    // Neighbours and vehicles go along with the points, so that only the lack of points is
    // complained about.
    empty.neighbours.clear();
    empty.vehicleSpawners.clear();
    // An autosave doesn't count as a map with a name.
    empty.isAutosave = true;
    const OpenedMap map(empty);
    EXPECT_EQ(ListProblems(), (std::vector<std::string>{"The level must contain at-least two capture points",
                                                        "A capture point must belong to the blue team",
                                                        "A name is required (save level to disk)", noPhoto,
                                                        "A capture point must belong to the red team"}));
}

TEST(SanityCheck, LeadsToWhatIsWrong)
{
    MapDescriptorDataV1 data = MakeSoundMap();
    data.neighbours.clear();
    data.vehicleSpawners[0].transform.position = {Vector3{200, 30, 200}};
    // Away from the jeep, on the other side, so that the two can't be mistaken for each other.
    data.turretSpawners = {{"",
                            {{Vector3{-200, 30, 200}}, {}},
                            EnumEncoder<TurretSpawnType>::Encode(TurretSpawnType::MachineGun)}};
    data.isAutosave = true; // and so has no name yet
    const OpenedMap map(data);
    struct Case
    {
        const char* problem;
        // Whether the editor has arrived where the problem is solved: a tab, a chosen object, a
        // window or a tool.
        bool (*isThere)();
    };
    for (const auto& [problem, isThere] :
         {Case{"Some neighbours are unassigned",
               [] { return GameObject::Find("Editor UI/" + GetPath("Neighbours") + "Map")->IsActive(); }},
          {"Some vehicle spawners are not inside the protection ring of any capture point",
           [] { return IsChosen<MeoVehicleSpawner>(); }},
          {"Some turrent spawners are not inside the protection ring of any capture point",
           [] { return IsChosen<MeoTurretSpawner>(); }},
          {"A name is required (save level to disk)",
           [] { return MapEditor::instance->editorUI->saveMapWindow->IsVisible(); }},
          {noPhoto, [] { return MeTools::instance->IsCurrent<PhotoTool>(); }}})
    {
        // Called only to open the tab again, because the problem pressed before has led away from
        // it.
        ListProblems();
        OpenedMap::Press(GetPath("Sanity Check") + "Problems/" + problem);
        EXPECT_TRUE(isThere()) << problem;
    }
}

TEST(SanityCheck, IsContentWithAPhoto)
{
    const OpenedMap map(MakeSoundMap());
    // Only the file has to be there; these words are no picture and still do.
    std::ofstream(PhotoTool::DescriptorIconFilePath()) << "a picture";
    EXPECT_TRUE(ListProblems().empty());
    // Left in place, it would take the missing photo away from the other tests.
    std::filesystem::remove(PhotoTool::DescriptorIconFilePath());
}

TEST(LevelSettings, ChangeTheLevelAndAreSaved)
{
    const OpenedMap map(MakeSoundMap());
    // The whole map as text, so that any value that a tab changes while it merely shows it will be
    // noticed.
    const std::string before = OpenedMap::Print();
    for (const char* tab : {"World", "Atmosphere", "Skybox", "Minimap", "Scenery Camera"})
        Open(tab);
    MapEditor::instance->editorUI->HideAll();
    EXPECT_EQ(OpenedMap::Print(), before) << "looking changes nothing";

    Open("World");
    OpenedMap::Write(GetPath("World") + "Water Level/Field", "500");
    Open("Skybox");
    OpenedMap::Write(GetPath("Skybox") + "Sun Pitch/Field", "12");
    // The windows are closed before the level is asked, so what was typed has to last beyond them.
    MapEditor::instance->editorUI->HideAll();
    EXPECT_NEAR(MapEditor::instance->editorTerrain->GetWaterLevel(), 500, 0.01f);
    // Read through the record that a map keeps, not from the light itself, so the way into the
    // saved form is checked too.
    EXPECT_NEAR(TimeOfDayDataV1::From(*TimeOfDay::instance).sunlightPitch, 12, 0.01f);
}
