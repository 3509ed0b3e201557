#include "engine/render/meshes/Blinds.h"

#include "engine/render/painters/Batches.h"

#include <gtest/gtest.h>

struct Case
{
    const char* where;
    Vector3 middle;
    float radius;
    bool isHidden;
};

TEST(Blinds, HideWhatLiesWhollyBehindAWall)
{
    Instance wall; // 8 metres wide and 4 high, 10 metres ahead and turned a little
    wall.Place(Matrix::Place({0, 0, 10}, Quaternion::Euler({0, 20, 0}), {4, 2, 0.2f}));
    Blinds blinds(Vector3{});
    blinds.Add(wall);
    for (const Case& row :
         {Case{"behind", {0, 0, 20}, 1, true}, Case{"far behind", {0, 5, 100}, 10, true},
          Case{"before", {0, 0, 5}, 1, false}, Case{"within it", {0, 0, 10}, 0.5f, false},
          Case{"beside", {12, 0, 20}, 1, false}, Case{"above", {0, 8, 20}, 1, false},
          Case{"it looks out", {0, 0, 20}, 5, false}, Case{"at one's back", {0, 0, -20}, 1, false}})
        EXPECT_EQ(blinds.Hide(row.middle, row.radius), row.isHidden) << row.where;

    Blinds inside(Vector3{0, 0, 10});
    inside.Add(wall);
    EXPECT_FALSE(inside.Hide({0, 0, 20}, 1)) << "nothing is hidden from within a box";
}
