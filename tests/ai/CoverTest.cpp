#include "support/TestLevel.h"

#include "ai/CoverPlacer.h"
#include "ai/CoverPoint.h"
#include "ai/PathfindingManager.h"
#include "engine/physics/Collider.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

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
        box.GetTransform().SetPosition({20, wall.height / 2, 20});
        box.GetTransform().SetLocalScale({wall.width, wall.height, 0.4f});
        box.AddComponent<BoxCollider>();
        GameObject::Create("Ways").AddComponent<PathfindingManager>().ScanCustomLevel();
        CoverPlacer::Generate(box.GetTransform());
        std::set<CoverPointType> types;
        for (const Ref<CoverPoint>& point : World::FindAll<CoverPoint>())
            if (point->CoversDirection({0, 0, 1}))
            {
                types.insert(point->type);
                EXPECT_LT(point->GetTransform().GetPosition().z, 20) << wall.what;
                EXPECT_GT(point->GetTransform().GetPosition().z, 18.5f) << wall.what;
            }
        EXPECT_EQ(types, wall.types) << wall.what;
    }
}
