/*
 * Links capture points in the level window and checks what becomes of the links when points are
 * deleted, restored or gone for good. A link is made by pressing two points on the map and is then
 * changed with the buttons beside it. The results are read from the points after the window has
 * been closed, since opening and closing it must not lose or double a link.
 */
#include "support/OpenedMap.h"
#include "support/SmallMap.h"

#include "editor/MapEditor.h"
#include "editor/objects/MeoCapturePoint.h"
#include "editor/objects/MeoPrefab.h"
#include "engine/render/Camera.h"
#include "ui/map/MinimapCamera.h"

#include <gtest/gtest.h>

namespace
{
const std::string level = "Level Details Frame/", details = level + "Content/Level Details/",
                  window = details + "Side/Shown/Neighbours Frame/Content/Neighbours/",
                  points = window + "Map/Points/";

void OpenNeighbours()
{
    OpenedMap::Press("Tools Menu/Level");
    OpenedMap::Press(details + "Tabs/Neighbours");
}

void CloseNeighbours()
{
    OpenedMap::Press(level + "Title/Button");
}
} // namespace

TEST(MapEditing, LinksCapturePoints)
{
    MapDescriptorDataV1 unlinked = MakeSmallMap();
    // The small map comes with a link of its own, which would hide whether the new one was made.
    unlinked.neighbours.clear();
    const OpenedMap map(unlinked);
    const auto west = MapEditor::FindObjectsToSave<MeoCapturePoint>().at(0);
    OpenNeighbours();
    OpenedMap::Press(points + "West");
    OpenedMap::Press(points + "East");
    // The new link is already chosen, so the button acts on it without a click on its line.
    OpenedMap::Press(window + "One Way");
    CloseNeighbours();
    ASSERT_EQ(west->GetNeighbours().size(), 1u);
    EXPECT_TRUE(west->GetNeighbours()[0].oneWay && west->GetNeighbours()[0].landConnection);

    MapEditor::instance->SelectOnly(west->GetNeighbours()[0].capturePointB->GetSelectableObject());
    OpenedMap::Tap(KeyCode::Delete);
    // The window now finds a link with one end missing. It must not drop it for good, because the
    // undo below brings that end back.
    OpenNeighbours(); // to look at what is left
    CloseNeighbours();
    OpenedMap::Tap(KeyCode::Z, KeyCode::LeftControl);
    EXPECT_EQ(west->GetNeighbours().size(), 1u) << "it comes back with its place";

    MapEditor::instance->SelectOnly(west->GetSelectableObject());
    OpenedMap::Tap(KeyCode::Delete);
    OpenNeighbours(); // where he sees that it was the wrong one
    // This time the point returns while the window is already showing the map without it.
    OpenedMap::Tap(KeyCode::Z, KeyCode::LeftControl);
    CloseNeighbours();
    EXPECT_EQ(west->GetNeighbours().size(), 1u) << "also while the window is open";

    OpenNeighbours(); // once more, to take it away
    OpenedMap::Click((OpenedMap::GetPixel(points + "West") + OpenedMap::GetPixel(points + "East")) / 2);
    OpenedMap::Press(window + "Delete");
    CloseNeighbours();
    EXPECT_TRUE(west->GetNeighbours().empty());
}

TEST(MapEditing, SeesEveryCapturePointWhateverTheMinimapShows)
{
    MapDescriptorDataV1 linkedTwice = MakeSmallMap();
    // The same link told from either end. It has to be kept once, so the sum over all points below
    // is 1.
    linkedTwice.neighbours = {{0, 1, true, true, false}, {1, 0, true, true, false}};
    const OpenedMap map(linkedTwice);
    Camera& eye = *MinimapCamera::instance->camera;
    // Far too narrow to show both points. The window has to widen the view while it is open and
    // give back the old one when it closes.
    eye.fieldOfView = 1;
    OpenNeighbours();
    EXPECT_GT(eye.fieldOfView, 1);
    CloseNeighbours();
    EXPECT_EQ(eye.fieldOfView, 1);
    std::size_t links = 0;
    for (const Ref<MeoCapturePoint>& point : MapEditor::FindObjectsToSave<MeoCapturePoint>())
        links += point->GetNeighbours().size();
    EXPECT_EQ(links, 1u);
}

TEST(MapEditing, ForgetsLinksToWhatIsGoneForGood)
{
    const OpenedMap map(MakeSmallMap());
    MapEditor& editor = *MapEditor::instance;
    // Fetched before the copy is made, so this holds the two original points only.
    const auto flags = MapEditor::FindObjectsToSave<MeoCapturePoint>();
    const Vector3 place{0, flags[0]->GetTransform().GetPosition().y, -40};
    editor.SelectOnly(flags[0]->GetSelectableObject());
    OpenedMap::Tap(KeyCode::C, KeyCode::LeftControl);
    OpenedMap::Tap(KeyCode::V, KeyCode::LeftControl);
    OpenedMap::LookAt(place);
    // Pasting waits for a click that says where the copy goes, and Escape ends it.
    OpenedMap::Click(OpenedMap::GetPixel(place));
    OpenedMap::Tap(KeyCode::Escape);
    // The copy needs a name of its own to be found among the points of the window.
    MapEditor::FindObjectsToSave<MeoCapturePoint>().back()->SetName("Third");
    OpenNeighbours();
    OpenedMap::Press(points + "Third");
    OpenedMap::Press(points + "East");
    OpenedMap::Tap(KeyCode::Z, KeyCode::LeftControl);
    // A new step after an undo throws away what could have been redone, and with it the third
    // point. Its link has to go too, which leaves the first point with the one it had from the
    // start.
    editor.SelectOnly(MapEditor::FindObjectsToSave<MeoPrefab>().at(0)->GetSelectableObject());
    OpenedMap::Tap(KeyCode::Delete); // now nobody can bring it back
    CloseNeighbours();
    EXPECT_EQ(flags[0]->GetNeighbours().size(), 1u);
}
