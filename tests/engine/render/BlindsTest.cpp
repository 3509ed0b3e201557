/*
 * Asks whether balls around a slightly turned wall are hidden from an eye at the origin, and then
 * from an eye within the wall.
 */
#include "engine/render/meshes/Blinds.h"

#include "engine/render/painters/Batches.h"

#include <gtest/gtest.h>

namespace
{
struct Ball
{
    const char* where;
    Vector3 middle;
    float radius;
    bool isHidden;
};
} // namespace

TEST(Blinds, HideWhatLiesWhollyBehindAWall)
{
    Instance wall; // 8 metres wide and 4 high, 10 metres ahead and turned a little
    wall.Place(Matrix::Place({0, 0, 10}, Quaternion::Euler({0, 20, 0}), {4, 2, 0.2f}));
    Blinds blinds(Vector3{});
    blinds.Add(wall);
    // At 100 metres the wall, 2 high at a distance of 10, covers up to about 20, and the far ball
    // reaches only 15. At 20 metres it covers about 4, so a radius of 5 sticks out.
    for (const Ball& row :
         {Ball{"behind", {0, 0, 20}, 1, true}, Ball{"far behind", {0, 5, 100}, 10, true},
          Ball{"before", {0, 0, 5}, 1, false}, Ball{"within it", {0, 0, 10}, 0.5f, false},
          Ball{"beside", {12, 0, 20}, 1, false}, Ball{"above", {0, 8, 20}, 1, false},
          Ball{"it looks out", {0, 0, 20}, 5, false}, Ball{"at one's back", {0, 0, -20}, 1, false}})
        EXPECT_EQ(blinds.Hide(row.middle, row.radius), row.isHidden) << row.where;

    Blinds inside(Vector3{0, 0, 10});
    inside.Add(wall);
    EXPECT_FALSE(inside.Hide({0, 0, 20}, 1)) << "nothing is hidden from within a box";
}
