/*
 * Checks the geometry and smoothing of SMath, mostly against numbers worked out by hand, and for
 * rotations against properties that must hold whatever the random input.
 */
#include "core/SMath.h"
#include "core/Extensions.h"
#include "engine/math/Maths.h"
#include "engine/math/Random.h"

#include <gtest/gtest.h>

TEST(SMath, FindsClosestPoints)
{
    const Vector3 a, b{10, 0, 0};
    struct Case
    {
        Vector3 point;
        float onSegment, onLine;
    };
    // The line runs along x, so the closest point has just the x of the asked one. The segment
    // ends at 0 and 10: there 14 becomes 10 and -4 becomes 0.
    for (const Case& row : {Case{{4, 3, 0}, 4, 4}, Case{{14, 3, 9}, 10, 14}, Case{{-4, 3, 0}, 0, -4}})
    {
        EXPECT_EQ(SMath::LineSegmentVsPointClosest(a, b, row.point), Vector3(row.onSegment, 0, 0));
        EXPECT_EQ(SMath::LineVsPointClosest(a, b, row.point), Vector3(row.onLine, 0, 0));
    }
    EXPECT_EQ(SMath::LineSegmentVsPointClosest(b, b, {1, 2, 3}), b) << "a segment without length";
}

TEST(SMath, MeasuresAngles)
{
    // Bearings count from +x towards +z, and the height of 5 plays no part.
    EXPECT_NEAR(SMath::Bearing({0, 5, 1}), 90, 1e-4f);
    EXPECT_NEAR(SMath::Bearing({-1, 0, 0}), 180, 1e-4f);
    EXPECT_NEAR(SMath::SignedAngleBetween(Vector3::forward, Vector3::right, Vector3::up), 90, 1e-4f);
    EXPECT_NEAR(SMath::SignedAngleBetween(Vector3::right, Vector3::forward, Vector3::up), -90, 1e-4f);
    // A negative difference gains a full turn: 1 - 3 = -2, and -2 + 6.2831855 = 4.2831855.
    EXPECT_NEAR(SMath::V2D::RadiansFromTo(3, 1), 4.2831855f, 1e-5f);
    EXPECT_NEAR(SMath::V2D::RadiansFromTo(1, 3), 2, 1e-5f);
}

TEST(SMath, RespectsTheUpAxis)
{
    for (int i = 0; i < 50; ++i)
    {
        // The two are hardly ever at right angles, so forward has to give way: up is kept and
        // forward is laid into the plane across it.
        const Vector3 up = Random::OnUnitSphere(), forward = Random::OnUnitSphere();
        const Quaternion look = SMath::LookRotationRespectUp(forward, up);
        EXPECT_LT(Distance(look * Vector3::up, up), 1e-3f);
        EXPECT_LT(Distance(look * Vector3::forward, Normalize(ProjectOnPlane(forward, up))), 1e-3f);
    }
}

TEST(SMath, DampsAtAnyFrameRate)
{
    // Half of the way is left after each second: 10, 5, then 2.5, which puts the value at 7.5.
    EXPECT_NEAR(SMath::Damp(0, 10, 0.5f, 2), 7.5f, 1e-5f);
    EXPECT_EQ(SMath::Damp(0, 10, 1, 1), 0);
    Vector3 place;
    // Thirty small steps must end where one step of a second does, at 5.
    for (int i = 0; i < 30; ++i)
        place = SMath::Damp(place, {10, 0, 0}, 0.5f, 1 / 30.0f);
    EXPECT_NEAR(place.x, 5, 1e-3f);
}

TEST(SMath, TakesTheMedianOfEachAxis)
{
    // Each axis is sorted alone, and of an even count the upper middle is taken: x is 1, 2, 3, 9
    // and gives 3, z is 1, 4, 5, 6 and gives 5.
    EXPECT_EQ(SMath::Median({{1, 0, 5}, {3, 0, 4}, {2, 0, 6}, {9, 0, 1}}), Vector3(3, 0, 5));
    EXPECT_THROW(SMath::Median({}), std::out_of_range);
}

TEST(SMath, CrossesSegments)
{
    struct Case
    {
        const char* what;
        Vector2 p, p2, q, q2;
        bool meet;
    };
    for (const Case& row : {Case{"crossing", {0, 0}, {2, 0}, {1, -1}, {1, 1}, true},
                            Case{"touching", {0, 0}, {1, 0}, {1, 0}, {1, 1}, true},
                            Case{"apart", {0, 0}, {1, 0}, {2, -1}, {2, 1}, false},
                            Case{"parallel", {0, 0}, {2, 0}, {0, 1}, {2, 1}, false},
                            Case{"on one line", {0, 0}, {2, 0}, {1, 0}, {3, 0}, false}})
    {
        Vector2 place;
        EXPECT_EQ(SMath::V2D::LineSegmentsIntersect(row.p, row.p2, row.q, row.q2, place), row.meet)
            << row.what;
        EXPECT_EQ(place, row.meet ? Vector2(1, 0) : Vector2()) << row.what;
    }
}
