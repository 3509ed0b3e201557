/*
 * Checks parts that turn or move along with something else: sights that glide between two poses, a
 * wheel geared to a gun, and a needle that shows the angle between two transforms. Bare objects
 * with only the component under test are set up, World::RunFrame is given chosen time steps, and
 * the resulting poses are compared with values worked out by hand.
 */
#include "weapons/TurningParts.h"
#include "engine/scene/World.h"
#include "soldiers/Fighter.h"
#include "soldiers/Seat.h"
#include "support/Recruit.h"
#include "support/TestLevel.h"

#include <gtest/gtest.h>

#include <utility>

namespace
{
Transform& Place(const Vector3& position, const Vector3& angles = {})
{
    Transform& place = GameObject::Create("Place").GetTransform();
    place.SetPositionAndRotation(position, Quaternion::Euler(angles));
    return place;
}

// Euler angles come back between 0 and 360, so a turn of -50 degrees reads as 310.
float GetRoll(const Behaviour& part)
{
    return part.GetTransform().GetLocalRotation().GetEuler().z;
}
} // namespace

TEST(TurningParts, MoveToTheirAimingPoseWhileTheirUserAims)
{
    TestLevel level;
    Fighter& user = Recruit::Add(0, {0, 0, -20}).GetFighter();
    Seat& seat = GameObject::Create("Seat").AddComponent<Seat>();
    AimTransform& sight = GameObject::Create("Sight").AddComponent<AimTransform>();
    // This one gets no seat and therefore moves to its aiming pose from the first frame on,
    // whereas the other waits for an occupant who aims.
    AimTransform& fixed = GameObject::Create("Fixed").AddComponent<AimTransform>();
    for (AimTransform* part : {&sight, &fixed})
    {
        part->idleTransform = Place({0, 5, 0});
        part->aimTransform = Place({2, 5, 0}, {0, 90, 0});
    }
    sight.userSeat = seat;

    World::RunFrame(0.1f);
    EXPECT_NEAR(sight.GetTransform().GetPosition().x, 0, 1e-4f); // nobody sits there
    EXPECT_NEAR(fixed.GetTransform().GetPosition().x, 1, 1e-4f); // half the time, half the way
    EXPECT_NEAR(fixed.GetTransform().GetRotation().GetEuler().y, 45, 0.1f);

    seat.occupant = user;
    user.SetEnabled(false); // he would lower his weapon
    user.aiming = true;
    World::RunFrame(0.05f);
    // The whole way takes 0.2 seconds, so 0.05 is a quarter of it. Eased at both ends that gives 3
    // * 0.25² - 2 * 0.25³ = 0.15625 of the 2 metres.
    EXPECT_NEAR(sight.GetTransform().GetPosition().x, 2 * 0.15625f, 1e-3f); // it starts gently
    World::RunFrame(0.2f);
    EXPECT_NEAR(sight.GetTransform().GetPosition().x, 2, 1e-4f);
    EXPECT_NEAR(fixed.GetTransform().GetPosition().x, 2, 1e-4f);

    seat.occupant = {};
    World::RunFrame(0.3f);
    EXPECT_NEAR(sight.GetTransform().GetPosition().x, 0, 1e-4f);
}

TEST(TurningParts, FollowWhatTurns)
{
    TestLevel level;
    Transform& gun = Place({}, {350, 0, 0});
    AimingWheel& wheel = GameObject::Create("Wheel").AddComponent<AimingWheel>();
    wheel.target = gun;
    Transform& turret = Place({}, {0, 30, 0});
    DeltaRotationIndicator& needle = GameObject::Create("Needle").AddComponent<DeltaRotationIndicator>();
    needle.target = turret;
    needle.relativeTo = Place({}, {0, 10, 0});
    // It has neither a target nor a reference, so its update throws. That must end up in the log
    // without keeping the wheel and the other needle from turning in the same frame.
    GameObject::Create("Broken").AddComponent<DeltaRotationIndicator>();

    World::RunFrame(0.02f);
    EXPECT_NEAR(GetRoll(wheel), 310, 0.1f); // 10 degrees back, five times
    EXPECT_NEAR(GetRoll(needle), 20, 0.1f);
    // Takes the list out of the level's log and leaves an empty one behind, so that the expected
    // exception isn't still there afterwards.
    EXPECT_EQ(std::exchange(level.log.exceptions, {}).size(), 1u); // one needle has nothing to show
}
