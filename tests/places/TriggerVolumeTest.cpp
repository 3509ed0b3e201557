/*
 * Checks which points an L-shaped volume contains, how it takes the place of a capture point's own
 * area, and how it counts the soldiers inside. The tests share one builder and differ in where
 * they put the volume. Counting has to be requested with RegisterActorTrigger first, and the
 * counts then follow as the level runs, for as long as the object is active.
 */
#include "places/CapturePoint.h"
#include "support/TestLevel.h"

#include "engine/platform/Log.h"
#include "engine/scene/Transform.h"
#include "places/CaptureZone.h"
#include "places/TriggerVolume.h"
#include "soldiers/Fighter.h"

#include <gtest/gtest.h>

namespace
{
/// An L of six metres, turned by 90 degrees around a place.
TriggerVolume& MakeVolume(const Vector3& place)
{
    GameObject& object = GameObject::Create("Zone");
    // The object stays off until the outline and heights are set, so that the volume doesn't
    // become active with incomplete data.
    object.SetActive(false);
    object.GetTransform().SetPositionAndRotation(place, Quaternion::Euler({0, 90, 0}));
    TriggerVolume& volume = object.AddComponent<TriggerVolume>();
    volume.data.vertices = {{0, 0}, {6, 0}, {6, 3}, {3, 3}, {3, 6}, {0, 6}};
    volume.data.ceiling = 2;
    // Measured downwards from the object's place, so the volume reaches from 1 below it to 2
    // above.
    volume.data.floor = 1;
    object.SetActive(true);
    return volume;
}
} // namespace

TEST(TriggerVolume, IsAPrism)
{
    const TestLevel level;
    TriggerVolume& volume = MakeVolume({10, 0, 10});
    struct Case
    {
        const char* where;
        Vector3 point; // relative to its place
        bool isInside;
    };
    // The turn takes a corner (x, z) of the outline to (z, -x). So {1, 0, -5} is (5, 1) in the
    // outline, inside the arm along x, and {5, 0, -5} is (5, 5), in the corner that the L leaves
    // out.
    for (const Case& row : {Case{"in the long side", {1, 0, -5}, true},
                            {"in the short side", {5, 0, -1}, true},
                            {"in the notch", {5, 0, -5}, false},
                            {"on the ceiling", {1, 2, -1}, true},
                            {"above it", {1, 2.1f, -1}, false},
                            {"below the floor", {1, -1.1f, -1}, false},
                            {"behind", {-1, 0, -1}, false}})
        EXPECT_EQ(volume.PointIsInVolume(row.point + Vector3{10, 0, 10}), row.isInside) << row.where;
}

TEST(TriggerVolume, ReplacesThePlaceWhereACapturePointIsTaken)
{
    const TestLevel level;
    CapturePoint& point = GameObject::Create("Mill").AddComponent<CapturePoint>();
    point.GetTransform().SetPosition({11, 0, 9});
    EXPECT_TRUE(point.IsInCaptureZone({20, 0, 0}));
    MakeVolume({10, 0, 10}).GetGameObject().AddComponent<CaptureZone>();
    level.Run(0.1f);
    // Seen from the volume this is {10, 0, -10}, beyond its six metres, while the next point is
    // {1, 0, -5}, in the long side.
    EXPECT_FALSE(point.IsInCaptureZone({20, 0, 0}));
    EXPECT_TRUE(point.IsInCaptureZone({11, 0, 5}));
}

TEST(TriggerVolume, KnowsWhoIsInside)
{
    const TestLevel level;
    TriggerVolume& volume = MakeVolume({10, -0.5f, 10});
    EXPECT_THROW(volume.GetTeamCount(0), std::logic_error);
    volume.RegisterActorTrigger();

    Fighter &blue = level.AddSoldier(0, {12, 0, 8}), &red = level.AddSoldier(1, {30, 0, 30});
    level.Run(0.1f);
    EXPECT_EQ(volume.GetTeamCount(0), 1);
    EXPECT_EQ(volume.GetTeamCount(1), 0);
    EXPECT_TRUE(volume.ActorIsInside(blue));

    // Red is now at {2, -2} from the volume in x and z, just where blue was before.
    volume.GetTransform().SetPosition({28, -0.5f, 32}); // it moves over to the other one
    level.Run(0.1f);
    EXPECT_FALSE(volume.ActorIsInside(blue));
    EXPECT_TRUE(volume.ActorIsInside(red));

    // Switched off, the volume no longer follows who is inside, so moving it away from red leaves
    // the count at 1.
    volume.GetGameObject().SetActive(false);
    volume.GetTransform().SetPosition({});
    level.Run(0.1f);
    EXPECT_EQ(volume.GetTeamCount(1), 1); // as it last was
}
