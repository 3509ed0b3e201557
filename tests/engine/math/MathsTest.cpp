/*
 * Checks the engine's vectors, rotations, matrices, rays, smoothing, curves and random numbers
 * against values that can be worked out by hand or against properties that must hold for any
 * input. Rotations are tried on a few fixed edge cases and on seeded random ones, so a failure
 * shows up again on the next run. The random generator is shared, which is why the tests that draw
 * from it set a seed first.
 */
#include "engine/files/ContentError.h"
#include "engine/files/Json.h"
#include "engine/math/Bounds.h"
#include "engine/math/Curve.h"
#include "engine/math/EndlessPlane.h"
#include "engine/math/Matrix4.h"
#include "engine/math/Random.h"
#include "engine/scene/types/MemberType.h"

#include <gtest/gtest.h>

namespace
{
// The comparison also fails when the distance is not a number, so a broken calculation can't slip
// through.
void ExpectNear(const Vector3& a, const Vector3& b, const std::string& what, float error = 1e-4f)
{
    EXPECT_LT(Distance(a, b), error) << what << ": " << a.x << ", " << a.y << ", " << a.z << " instead of "
                                     << b.x << ", " << b.y << ", " << b.z;
}

// The four fixed rotations are the awkward ones: none at all, a pitch of 90 degrees and two half
// turns. The seed makes every call return the same list, so comparing two such lists also pairs
// each rotation with itself.
std::vector<Quaternion> DrawRotations(int count)
{
    std::vector<Quaternion> rotations{
        {}, Quaternion::Euler({90, 0, 0}), Quaternion::Euler({0, 180, 0}), Quaternion::Euler({0, 0, 180})};
    Random::Seed(3);
    for (int i = 0; i < count; ++i)
        rotations.push_back(Random::Rotation());
    return rotations;
}
} // namespace

TEST(Maths, AxesAreLeftHandedAndAnglesTurnAboutZThenXThenY)
{
    ExpectNear(Quaternion::Euler({0, 90, 0}) * Vector3::forward, Vector3::right, "yaw turns right");
    ExpectNear(Quaternion::Euler({90, 0, 0}) * Vector3::forward, -Vector3::up, "pitch lowers the nose");
    ExpectNear(Quaternion::Euler({0, 0, 90}) * Vector3::right, Vector3::up, "roll lifts the right side");
    // The pitch takes up to forward, then the yaw takes forward to right. In the other order up
    // would end at forward.
    ExpectNear(Quaternion::Euler({90, 90, 0}) * Vector3::up, Vector3::right, "x comes before y");
    // Compares the turns and not the angles, since different triples can describe the same turn,
    // notably at a pitch of 90 degrees.
    for (const Quaternion& turn : DrawRotations(100))
        EXPECT_LT(Angle(Quaternion::Euler(turn.GetEuler()), turn), 0.1f);
}

TEST(Maths, RotationsLeadWhereTheyShould)
{
    for (const Quaternion& from : DrawRotations(20))
        for (const Quaternion& to : DrawRotations(20))
        {
            const float whole = Angle(from, to);
            EXPECT_NEAR(Angle(from, Slerp(from, to, 0.3f)), whole * 0.3f, 0.1f);
            // The step is 10 degrees but ends at the goal: rotations 4 degrees apart give 4.
            EXPECT_NEAR(Angle(from, RotateTowards(from, to, 10)), std::min(whole, 10.0f), 0.1f);
            const Vector3 a = from * Vector3::forward, b = to * Vector3::forward;
            ExpectNear(Quaternion::FromToRotation(a, b) * a, b, "from one direction to another", 0.01f);
            const Quaternion look = Quaternion::LookRotation(a, b);
            ExpectNear(look * Vector3::forward, a, "looks ahead", 0.001f);
            // The second direction is only a hint for up, so up has to lean to its side. The small
            // allowance covers directions that lie along the view, where the product is 0 but for
            // rounding.
            EXPECT_GT(Dot(look * Vector3::up, b), -0.001f);
            const Quaternion turn = Inverse(from) * to;
            EXPECT_LT(Angle(Quaternion::AngleAxis(turn.GetAngle(), turn.GetAxis()), turn), 0.1f);
        }
    // From x towards z, 45 degrees lie halfway, and the length may grow by 1 from 2 towards 4,
    // which makes 3.
    ExpectNear(RotateTowards(Vector3{2, 0, 0}, Vector3{0, 0, 4}, 45, 1), Normalize(Vector3{1, 0, 1}) * 3,
               "vector");
}

TEST(Maths, MatricesInvert)
{
    const Matrix place = Matrix::Place({1, 2, 3}, Quaternion::Euler({20, 40, 60}), {2, 3, 0.5f});
    ExpectNear(Inverse(place) * (place * Vector3{4, 5, 6}), {4, 5, 6}, "placement");
    const Matrix4 screen =
        Matrix4::Perspective(60, 1.5f, 0.1f, 500) * Matrix4::Looking(LookingAlong({1, -1, 2}));
    const Vector4 seen = screen * Vector3{3, -4, 9};
    // The point on screen has to be divided by w before it goes back, and the result has a w of
    // its own to divide by.
    const Vector4 back = Inverse(screen) * (seen.GetVector() / seen.w);
    ExpectNear(back.GetVector() / back.w, {3, -4, 9}, "projection", 0.01f);
}

TEST(Maths, BoxesAndPlanesMeetRays)
{
    // The second vector is half the size: the box reaches from z = 4 to 6, so a ray from the
    // origin meets it after 4.
    const Bounds box{{0, 0, 5}, {1, 2, 1}};
    struct Case
    {
        const char* what;
        Ray ray;
        bool meets;
        float distance;
    };
    for (const Case& row :
         {Case{"ahead", {{}, {0, 0, 1}}, true, 4}, Case{"behind", {{}, {0, 0, -1}}, false, 0},
          Case{"beside", {{1.5f, 0, 0}, {0, 0, 1}}, false, 0},
          Case{"from inside", {{0, 0, 5}, {0, 1, 0}}, true, 0},
          Case{"aslant", {{-4, 0, 1}, Normalize(Vector3{1, 0, 1})}, true, 3 * 1.41421f}})
    {
        float distance = -1;
        EXPECT_EQ(box.Raycast(row.ray, distance), row.meets) << row.what;
        // The distance counts only for a hit. The slanted ray covers 3 m in x and in z until it
        // touches the edge at x = -1, z = 4.
        EXPECT_NEAR(row.meets ? distance : 0, row.distance, 1e-4f) << row.what;
    }
    // A cube of 1 m turned by 45 degrees needs a box as wide as its diagonal, while its height
    // stays 1.
    const Bounds turned = Matrix::Place({}, Quaternion::Euler({0, 45, 0})) * Bounds{{}, {0.5f, 0.5f, 0.5f}};
    ExpectNear(turned.GetSize(), {1.41421f, 1, 1.41421f}, "turned box");

    float away = 0;
    // The second vector has length 3, yet the distance must come out in metres: 5 - 2 = 3.
    const EndlessPlane ground = EndlessPlane::Through({0, 2, 0}, {0, 3, 0});
    EXPECT_TRUE(ground.Raycast({{0, 5, 0}, {0, -1, 0}}, away));
    EXPECT_NEAR(away, 3, 1e-5f);
    EXPECT_FALSE(ground.Raycast({{0, 5, 0}, {1, 0, 0}}, away));
}

TEST(Maths, AnglesWrapAndHalvesGoToTheEvenNumber)
{
    EXPECT_NEAR(DeltaAngle(350, 10), 20, 1e-4f);
    EXPECT_NEAR(MoveTowardsAngle(350, 10, 5), 355, 1e-4f);
    EXPECT_NEAR(Repeat(7, 3), 1, 1e-5f);
    EXPECT_NEAR(Repeat(-1, 3), 2, 1e-5f);
    EXPECT_NEAR(PingPong(4, 3), 2, 1e-5f);
    // Halves go to the even neighbour: 2 - 2 + 3 = 3. Rounding away from zero would give 4.
    EXPECT_EQ(RoundToInt(2.5f) + RoundToInt(-1.5f) + RoundToInt(2.6f), 3);
}

TEST(Maths, SmoothDampArrivesWithoutSwingingPast)
{
    for (const float delta : {0.002f, 0.016f, 0.5f})
    {
        // The start speed of 30 towards a goal only 10 away invites an overshoot. SmoothDamp
        // changes velocity, so it has to be kept from step to step.
        Vector3 place, velocity{0, 0, 30};
        const Vector3 goal{0, 0, 10};
        for (float time = 0; time < 2; time += delta)
        {
            place = SmoothDamp(place, goal, velocity, 0.3f, delta);
            EXPECT_LE(place.z, 10.0f) << delta;
        }
        ExpectNear(place, goal, std::to_string(delta), 0.01f);
    }
    float value = 0, speed = 0;
    // Sixty steps make one second, so the last argument holds the value near 5 although the goal
    // is 100.
    for (int i = 0; i < 60; ++i)
        value = SmoothDamp(value, 100, speed, 0.1f, 1 / 60.0f, 5);
    EXPECT_NEAR(value, 5, 0.6f) << "no faster than 5 a second";
}

TEST(Maths, CurvesReadOldAndNewPointsAndKeepTheirEnd)
{
    struct Case
    {
        const char* json;
        float at, value;
    };
    const MemberType& type = TypeFor(TypeTag<Curve>());
    // A point is time, value and slope, with a fourth number for a different slope on the way out.
    // Without slopes the line is straight, and outside the points the end values hold. Slopes 0
    // and 2 give t * t, so 0.9 reads 0.81. Slopes 0 and 0 give 3t² - 2t³, so 0.25 reads 0.15625.
    for (const Case& row :
         {Case{"[[0,1],[2,3]]", 0.5f, 1.5f}, Case{"[[0,1],[2,3]]", 5, 3}, Case{"[[0,1],[2,3]]", -5, 1},
          Case{"[[0,0,0],[1,1,2]]", 0.5f, 0.25f}, Case{"[[0,0,0],[1,1,2]]", 0.9f, 0.81f},
          Case{"[[0,0,0],[1,1,0]]", 0.25f, 0.15625f}, Case{"[[0,0],[1,1,null,0],[2,0,0]]", 0.5f, 0.5f},
          Case{"[]", 1, 0}})
    {
        Curve curve;
        type.FromText(&curve, row.json);
        EXPECT_NEAR(curve.Evaluate(row.at), row.value, 1e-5f) << row.json << " at " << row.at;
        Curve again;
        type.FromText(&again, type.ToText(&curve));
        EXPECT_EQ(again, curve) << row.json;
    }
    // In turn: a point without a value, times that run backwards, a null value, a slope that is
    // text, and two texts that are no list.
    for (const char* wrong : {"[[0]]", "[[1,0],[0,0]]", "[[0,null]]", "[[0,1,\"steep\"]]", "3", "{\"a\":1}"})
    {
        Curve curve;
        EXPECT_THROW(type.FromText(&curve, wrong), ContentError) << wrong;
    }
}

TEST(Maths, ChanceIsEvenAndRepeats)
{
    Random::Seed(5);
    Vector3 sum;
    float turned = 0;
    int dice[6] = {};
    for (int i = 0; i < 6000; ++i)
    {
        sum += Random::OnUnitSphere();
        turned += Random::Rotation().GetAngle();
        // The upper bound is left out of the range, or the count would run past the six entries.
        ++dice[Random::RangeInt(0, 6)];
    }
    // Even directions nearly cancel out. A sum of 6000 of them is typically around 77 long, so 200
    // leaves ample room.
    EXPECT_LT(Length(sum), 200);
    EXPECT_NEAR(turned / 6000, 126.5f, 2); // the mean angle of even rotations
    for (const int count : dice)
        EXPECT_NEAR(count, 1000, 130);

    const float last = Random::Value();
    Random::Seed(5);
    // The generator has moved on by thousands of draws, so seeding it again has to give a
    // different number than last.
    EXPECT_NE(Random::Value(), last);
    Random::Seed(5);
    const float first = Random::Value();
    Random::Seed(5);
    EXPECT_EQ(Random::Value(), first);
}
