/*
 * Checks the generation of cover points and their stored form. The first test builds a wall in an
 * otherwise plain level, scans the ways, lets CoverPlacer work on that wall and reads the
 * resulting CoverPoint objects back from the World. The others work on bytes alone: the same three
 * sample entries are serialized, then read back unchanged in one test and damaged before reading
 * in the other, where each damage has to end in a ContentError.
 */
#include "support/TestLevel.h"

#include "ai/ways/CoverPlacer.h"
#include "ai/ways/CoverPointList.h"
#include "ai/ways/PathfindingManager.h"
#include "engine/files/ContentError.h"
#include "engine/physics/Collider.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

#include <limits>
#include <set>

TEST(CoverPlacer, FindsWallsToFirePast)
{
    struct Wall
    {
        const char* what;
        float height, width;
        std::set<CoverPointType> types; // of the places before its middle
    };
    using enum CoverPointType;
    for (const Wall& wall : {Wall{"a low one", 1.2f, 3, {Crouch}},
                             Wall{"a tall one", 3, 2.4f, {LeanLeft, LeanRight}}, Wall{"a step", 0.5f, 3, {}}})
    {
        const TestLevel level("front");
        GameObject& box = GameObject::Create("Wall");
        // The centre sits at half the height, so that the wall stands on y 0: 1.2 high means a
        // centre at 0.6.
        box.GetTransform().SetPosition({20, wall.height / 2, 20});
        box.GetTransform().SetLocalScale({wall.width, wall.height, 0.4f});
        box.AddComponent<BoxCollider>();
        GameObject::Create("Ways").AddComponent<PathfindingManager>().ScanCustomLevel();
        CoverPlacer::Generate(box.GetTransform());
        std::set<CoverPointType> types;
        // Only points that cover against +z count, which are those on the near side of the wall.
        // As a set is compared, two crouching places side by side count as one kind, and for the
        // step the set has to stay empty.
        for (const Ref<CoverPoint>& point : World::FindAll<CoverPoint>())
            if (point->CoversDirection({0, 0, 1}))
            {
                types.insert(point->type);
                // The wall is 0.4 thick around z 20, so its near face is at 19.8 and a point may
                // stand at most 1.3 m before it.
                EXPECT_LT(point->GetTransform().GetPosition().z, 20) << wall.what;
                EXPECT_GT(point->GetTransform().GetPosition().z, 18.5f) << wall.what;
            }
        EXPECT_EQ(types, wall.types) << wall.what;
    }
}

namespace
{
std::vector<CoverPointList::Entry> MakeCover()
{
    return {{{1, 2, 3}, {}, CoverPointType::LeanLeft, 0},
            {{-4, 5.5f, 6}, Quaternion::Euler({0, 90, 0}), CoverPointType::LeanRight, 128},
            {{7, 8, -9}, Quaternion::Euler({0, 200, 0}), CoverPointType::Crouch, 255}};
}
} // namespace

TEST(CoverPointList, HoldsEveryPointInThePublishedForm)
{
    const std::vector<CoverPointList::Entry> entries = MakeCover();
    const std::string bytes = CoverPointList::Serialize(entries);
    // The length is given because the bytes begin with a zero, at which a plain C string would
    // already end.
    const std::string_view start("\0\1\0\0\0\377\377\377\377\1\0\0\0\0\0\0\0\f\2\0\0\0", 22);
    EXPECT_TRUE(bytes.starts_with(start));
    EXPECT_EQ(bytes.back(), 11);
    const std::vector<CoverPointList::Entry> read = CoverPointList::Deserialize(bytes);
    ASSERT_EQ(read.size(), entries.size());
    for (std::size_t i = 0; i < read.size(); ++i)
    {
        EXPECT_EQ(read[i].position, entries[i].position);
        EXPECT_EQ(read[i].rotation, entries[i].rotation);
        EXPECT_EQ(read[i].type, entries[i].type);
        EXPECT_EQ(read[i].coverage, entries[i].coverage);
    }
    EXPECT_TRUE(CoverPointList::Deserialize(CoverPointList::Serialize({})).empty());
}

TEST(CoverPointList, RefusesEverythingElse)
{
    const std::string bytes = CoverPointList::Serialize(MakeCover());
    // Swaps the first occurrence. If the bytes to be replaced were absent, find would return npos
    // and replace would throw out_of_range, so a damage that misses its mark can't go unnoticed.
    const auto replace = [&](const std::string& from, const std::string& to) {
        std::string changed = bytes;
        return changed.replace(changed.find(from), from.size(), to);
    };
    const float wrong = std::numeric_limits<float>::quiet_NaN(), three = 3;
    const std::string count("\0\0\1\0\0\0\3\0\0\0", 10);
    // Nothing, two truncations, then five replacements of equal length, which leave all other
    // bytes where they were. The last one puts NaN in place of a 3, such as the z of the first
    // entry.
    for (const std::string& damaged :
         {std::string(), bytes.substr(0, 30), bytes.substr(0, bytes.size() - 1),
          replace("CoverPointList", "DataFolderWipe"), replace("coverage", "CoverAge"),
          replace(count, std::string("\0\0\1\0\0\0\377\377\377\177", 10)), // so many points
          replace({reinterpret_cast<const char*>(&three), 4}, {reinterpret_cast<const char*>(&wrong), 4})})
        EXPECT_THROW(CoverPointList::Deserialize(damaged), ContentError);
}
