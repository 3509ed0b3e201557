/*
 * Checks that whatever the asset table offers can be seen and clicked once it is placed, that a
 * search in the asset window leads to a placed object, and that FuzzySearch ranks and names things
 * as expected. The first two work on an opened map, which has to live as long as the test does;
 * the others need only strings.
 */
#include "editor/assets/FuzzySearch.h"
#include "engine/input/Input.h"
#include "support/OpenedMap.h"
#include "support/SmallMap.h"

#include "editor/MapEditor.h"
#include "editor/objects/MeoPrefab.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"

#include <gtest/gtest.h>

TEST(MapEditing, ShowsAllThatCanBePlaced)
{
    const OpenedMap map(MakeSmallMap());
    for (const PrefabAsset& asset : AssetTable::GetAllPrefabs())
    {
        MeoPrefab& placed = MeoPrefab::Create(asset.id, MapEditor::instance->GetLevel());
        OpenedMap::Run();
        const GameObject& object = placed.GetGameObject();
        EXPECT_TRUE(object.FindInChildren<Renderer>()) << asset.id.guid << " can't be seen";
        EXPECT_TRUE(object.FindInChildren<Collider>()) << asset.id.guid << " can't be clicked";
        placed.Destroy();
    }
    OpenedMap::Run();
}

TEST(MapEditing, PlacesWhatIsSearched)
{
    const OpenedMap map(MakeSmallMap());
    OpenedMap::LookAt({0, 45, 0}, 40);
    const std::string window = "Assets Frame/Content/Assets/", things = window + "Things/View/Content/";
    // Both the English and the Chinese name must lead to the same entry, Pine 1.
    for (const char* query : {"pine", "松树"}) // as it is shown
    {
        OpenedMap::Press("Tools Menu/Place");
        OpenedMap::Write(window + "Search", query);
        OpenedMap::Run(3);
        OpenedMap::Press(things + "Pine 1");
        OpenedMap::Click(OpenedMap::GetPixel(Vector3{5, 47, -5}));
        ASSERT_EQ(MapEditor::instance->GetSelection().GetLength(), 1u);
    }
    // The small map brings 25 and each of the two searches adds one.
    EXPECT_EQ(MapEditor::FindObjectsToSave<MeoPrefab>().size(), 27u);
}

TEST(FuzzySearch, PrefersLongRunsAndBeginnings)
{
    struct Case
    {
        const char *query, *text;
        int score;
    };
    // Four letters in a row are worth 26 at the beginning of a word but 16 inside of Street, and
    // scattered ones far less. Words in the wrong order still count, 35 instead of 85, and a query
    // longer than the text isn't refused.
    for (const Case& c : std::initializer_list<Case>{{"rock", "Big Rock", 26},
                                                     {"brk", "Big Rock", 6},
                                                     {"ro", "Rock Pile", 7},
                                                     {"tree", "Street", 16},
                                                     {"house", "Big House 2", 32},
                                                     {"aa", "a", 3},
                                                     {"big rock", "Big Rock", 85},
                                                     {"rock big", "Big Rock", 35},
                                                     {"", "Rock", 0},
                                                     {"x", "", 0}})
        EXPECT_EQ(FuzzySearch::GetScore(c.query, c.text), c.score) << c.query << " in " << c.text;
    EXPECT_EQ(FuzzySearch::GetDisplayName("BigRock_01"), "Big Rock 01");
    EXPECT_EQ(FuzzySearch::GetDisplayName("house"), "house");
}
