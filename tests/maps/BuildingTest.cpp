/*
 * Checks the geometry behind generated buildings: walls that face outwards for either order of the
 * plan's corners, triangles that can be queried and culled, and the rounding of cell coordinates.
 * Walls are judged from outside by casting rays at a finished building's collider.
 */
#include "support/TestWorld.h"

#include "engine/physics/MeshCollider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/World.h"
#include "maps/Register.h"
#include "maps/construction/Building.h"
#include "maps/construction/Coordinate.h"
#include "maps/construction/ProceduralMesh.h"

#include <gtest/gtest.h>

TEST(Building, HasWallsThatFaceOutwardsWhicheverWayThePlanRuns)
{
    const TestWorld world;
    RegisterMaps();
    const std::vector<Vector2> plan{{-5, -5}, {5, -5}, {5, 5}, {-5, 5}};
    for (const bool isTurned : {false, true})
    {
        Building& building = TestWorld::Add<Building>("House", {});
        building.GetGameObject().AddComponent<MeshRenderer>();
        building.GetGameObject().AddComponent<MeshCollider>();
        building.vertices = isTurned ? std::vector(plan.rbegin(), plan.rend()) : plan;
        building.Generate();
        for (const Vector3& from :
             {Vector3{20, 7, 1}, Vector3{1, 7, 20}, Vector3{-20, 7, 1}, Vector3{1, 7, -20}})
        {
            const Vector3 ahead = Normalize(Vector3{0, 7, 0} - from);
            const auto hit = Physics::Raycast({from, ahead});
            ASSERT_TRUE(hit);
            // A normal that faces the ray gives a product near -1, while a wall turned inside out
            // would give a positive one.
            EXPECT_LT(Dot(hit->normal, ahead), -0.9f);
        }
        EXPECT_FALSE(Physics::Raycast({{20, 7.6f, 0}, {-1, 0, 0}})); // above three floors
        // The next building stands in the same place, so this one must be gone before its rays are
        // cast.
        DestroyNow(building.GetGameObject());
    }
}

TEST(Building, TrianglesCanBeFoundAndCut)
{
    ProceduralMesh mesh(1);
    mesh.AddQuad({0, 0, 0}, {0, 1, 0}, {1, 1, 0}, {1, 0, 0}, 0);
    mesh.AddTriangle({2, 0, 0}, {2, 1, 0}, {3, 0, 0}, 0);
    EXPECT_EQ(mesh.QueryTriangles([](const auto&) { return true; }).size(), 3u);
    // Triangles are named by their first index: 0 and 3 for the quad, 6 for the last. Cutting 3
    // moves the last one down to 3, also in the stored query result, while its vertices keep their
    // numbers from 6 on.
    mesh.CullTriangle(3, 0);
    EXPECT_EQ(mesh.lastQueryResult[2].triangleBaseIndex, 3);
    EXPECT_EQ(mesh.GetTriangleVertIndices(3, 0).a, 6);
}

TEST(Building, CellsRoundToTheEvenNeighbour)
{
    // Halving gives 0.5, 1 and 1.5, and the halves go to the even neighbours 0 and 2.
    EXPECT_EQ(Coordinate(1, 2, 3) * 0.5f, Coordinate(0, 1, 2));
    EXPECT_EQ(ManhattanDistance({1, 2, 3}, {0, 4, 3}), 3);
}
