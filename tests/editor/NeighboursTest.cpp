#include "support/OpenedMap.h"
#include "support/SmallMap.h"

#include "editor/MapEditor.h"
#include "editor/objects/MeoCapturePoint.h"

#include <gtest/gtest.h>

TEST(MapEditing, LinksCapturePoints)
{
    MapDescriptorDataV1 unlinked = MakeSmallMap();
    unlinked.neighbours.clear();
    const OpenedMap map(unlinked);
    const auto west = MapEditor::FindObjectsToSave<MeoCapturePoint>().at(0);
    const std::string level = "Level Details Frame/", details = level + "Content/Level Details/",
                      window = details + "Side/Shown/Neighbours Frame/Content/Neighbours/",
                      points = window + "Map/Points/";
    const auto open = [&] {
        OpenedMap::Click(OpenedMap::GetPixel("Tools Menu/Level"));
        OpenedMap::Click(OpenedMap::GetPixel(details + "Tabs/Neighbours"));
    };
    const auto close = [&] { OpenedMap::Click(OpenedMap::GetPixel(level + "Title/Button")); };
    open();
    OpenedMap::Click(OpenedMap::GetPixel(points + "West"));
    OpenedMap::Click(OpenedMap::GetPixel(points + "East"));
    OpenedMap::Click(OpenedMap::GetPixel(window + "One Way"));
    close();
    ASSERT_EQ(west->GetNeighbours().size(), 1u);
    EXPECT_TRUE(west->GetNeighbours()[0].oneWay && west->GetNeighbours()[0].landConnection);

    open(); // once more, to take it away
    OpenedMap::Click((OpenedMap::GetPixel(points + "West") + OpenedMap::GetPixel(points + "East")) / 2);
    OpenedMap::Click(OpenedMap::GetPixel(window + "Delete"));
    close();
    EXPECT_TRUE(west->GetNeighbours().empty());
}
