/*
 * Lets a simulated learner fly helicopters and planes through start, turn and landing, and checks
 * hovering, flares and missile locks besides. In the long flights a plan is called for each frame
 * with a delayed sight; it sets yaw and throttle itself and returns the lean it wants, which the
 * pilot turns into stick movement. The stages of a flight share one aircraft, so a later stage
 * begins wherever the earlier one ended. The shorter tests drive the touch controls or keys
 * directly.
 */
#include "support/Devices.h"
#include "support/PlayedLevel.h"
#include "support/Recruit.h"

#include "engine/content/Content.h"
#include "engine/scene/Instantiate.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <memory>

namespace
{
/// Flies as somebody does who has just learned it: he sees everything a fifth of a second late.
class Beginner
{
public:
    struct Sight
    {
        Vector3 place, velocity, angles, turning; // metres and degrees
    };

    Beginner(Vehicle& aircraft, Hands& hands) : aircraft(aircraft), hands(hands) {}

    // The plan runs before Lean and with the same sight, so both halves of the control rest on the
    // same moment. A destroyed aircraft ends the flight early, and the checks that follow then
    // report it.
    template <class Plan>
    void Fly(float seconds, const Plan& plan) // which says how far he wants it to lean, down and to the right
    {
        for (float passed = 0; passed < seconds && !aircraft.dead; passed += 1 / 60.0f)
        {
            const Sight now = Look();
            Lean(now, plan(now));
        }
    }
    void Turn(float yaw, float throttle) { hands.Go({yaw, throttle}); }

private:
    Sight Look()
    {
        const Transform& body = aircraft.GetTransform();
        const Vector3 angles = body.GetRotation().GetEuler();
        // The angles are taken as differences from 0, so a small lean to either side is a small
        // number with a sign, which Lean can subtract and clamp.
        seen.push_back({body.GetPosition(),
                        aircraft.Velocity(),
                        {DeltaAngle(0, angles.x), DeltaAngle(0, angles.y), DeltaAngle(0, angles.z)},
                        aircraft.LocalAngularVelocity() * degreesPerRadian});
        // As 12 sights are kept, he acts on one that is 11 frames old. Until the queue has filled
        // he keeps getting the first.
        if (seen.size() > 12)
            seen.pop_front();
        return seen.front();
    }
    void Lean(const Sight& now, const Vector2& wanted)
    {
        // The missing angle, cut to 25, is the turning speed he wants, and the present turning
        // speed is taken off it as a damper. With 10 degrees missing and no turning the stick goes
        // to 10 * 0.05 = 0.5; from 20 upwards it is at its stop.
        constexpr float fastest = 25, force = 0.05f;
        // A lean to the right is a negative angle about z, hence the plus signs in the second line
        // where the first has minus signs.
        const float down = std::clamp(wanted.x - now.angles.x, -fastest, fastest) - now.turning.x,
                    right = std::clamp(wanted.y + now.angles.z, -fastest, fastest) + now.turning.z;
        hands.Turn({ClampUnit(right * force), ClampUnit(down * force)});
    }

    Vehicle& aircraft;
    Hands& hands;
    std::deque<Sight> seen;
};

struct Case
{
    const char* aircraft;
    Device device;
    // Stays 0 in the helicopters' rows, whose test doesn't read it.
    float landingSpeed = 0; // metres per second
};
} // namespace

TEST(Flying, ABeginnerTakesAHelicopterUpRoundAndHome)
{
    for (const Case& row : {Case{"attack-helicopter", Device::Keys},
                            {"attack-helicopter", Device::Stick},
                            {"attack-helicopter", Device::Fingers},
                            {"transport-helicopter", Device::Keys}})
    {
        SCOPED_TRACE(std::string(row.aircraft) + ", device " + std::to_string(static_cast<int>(row.device)));
        PlayedLevel level;
        constexpr Vector3 pad{0, 0, -20};
        Vehicle& vehicle = TakeSeat(level, row.aircraft, pad);
        const std::unique_ptr<Hands> hands = MakeHands(row.device, vehicle);
        Beginner pilot(vehicle, *hands);
        // Wants 0.4 m/s for each metre that is missing, at most 6, and compares that with the
        // present climb. At 20 metres with 30 as the goal it wants 4 m/s; the limit holds from 15
        // metres of difference on.
        const auto climb = [](const Beginner::Sight& now, float height) {
            return Press(std::clamp((height - now.place.y) * 0.4f, -6.0f, 6.0f) - now.velocity.y, 0.7f);
        };
        pilot.Fly(6, [&](const Beginner::Sight& now) {
            pilot.Turn(0, climb(now, 30));
            return Vector2();
        });
        EXPECT_GT(vehicle.GetTransform().GetPosition().y, 15);

        // Both are gathered inside the plan, frame by frame, because the position at the end would
        // not show how far round or away he had been.
        float turned = 0, farthest = 0;
        pilot.Fly(26, [&](const Beginner::Sight& now) {
            // The comparison becomes 1 or 0: he presses the pedal while it turns slower than 15
            // degrees a second and lets go above that. Held for 26 seconds this rate gives 390
            // degrees, which leaves room above the 300 demanded.
            pilot.Turn(now.turning.y < 15, climb(now, 30));
            // Degrees per second over 60 frames a second, so the sum is in degrees and may exceed
            // 360.
            turned += now.turning.y / 60;
            farthest = std::max(farthest, Distance(now.place, pad));
            return Vector2(10, 12);
        });
        EXPECT_GT(turned, 300) << "nearly all the way round";
        EXPECT_GT(farthest, 60);

        pilot.Fly(35, [&](const Beginner::Sight& now) {
            // Undoes the heading alone, so that z is the way ahead and x the way to the right
            // however the aircraft leans. Lean needs both in these axes.
            const Quaternion ahead = Inverse(Quaternion::Euler({0, now.angles.y, 0}));
            const Vector3 way = ahead * (pad - now.place), speed = ahead * now.velocity;
            // He stays at 25 metres until he is within 15 metres of the pad across the ground, and
            // only then goes down. Drifting out of that circle makes him climb again.
            pilot.Turn(0, climb(now, std::hypot(way.x, way.z) > 15 ? 25 : 0));
            // A quarter of the distance is the speed he wants, at most 10. At 20 metres and 8 m/s
            // that is 2 * (5 - 8) = -6, so he leans back and brakes before he arrives.
            const auto lean = [](float distance, float velocity) {
                return std::clamp(2 * (std::clamp(distance / 4, -10.0f, 10.0f) - velocity), -15.0f, 15.0f);
            };
            return Vector2(lean(way.z, speed.z), lean(way.x, speed.x));
        });
        EXPECT_LT(Distance(vehicle.GetTransform().GetPosition(), pad), 15);
        EXPECT_LT(Length(vehicle.Velocity()), 1);
        EXPECT_EQ(vehicle.health, vehicle.maxHealth);
    }
}

TEST(Flying, ABeginnerTakesAPlaneUpRoundAndDown)
{
    for (const Case& row : {Case{"attack-plane", Device::Keys, 27},
                            {"attack-plane", Device::Stick, 27},
                            {"attack-plane", Device::Fingers, 27},
                            {"bomber", Device::Keys, 33}})
    {
        SCOPED_TRACE(std::string(row.aircraft) + ", device " + std::to_string(static_cast<int>(row.device)));
        PlayedLevel level;
        Vehicle& vehicle = TakeSeat(level, row.aircraft, {0, 0, -600});
        const std::unique_ptr<Hands> hands = MakeHands(row.device, vehicle);
        Beginner pilot(vehicle, *hands);
        // Full throttle with the nose level until 40 m/s, then 12 degrees up. The speed is read
        // along the world's z axis, so this plan fits a run in that direction and no other.
        pilot.Fly(15, [&](const Beginner::Sight& now) {
            pilot.Turn(0, 1);
            return Vector2(now.velocity.z > 40 ? -12.0f : 0, 0);
        });
        EXPECT_GT(vehicle.GetTransform().GetPosition().y, 40);
        EXPECT_EQ(vehicle.health, vehicle.maxHealth);

        float turned = 0;
        pilot.Fly(16, [&](const Beginner::Sight& now) {
            pilot.Turn(1, 0);
            turned += now.turning.y / 60;
            // Keeps about 60 metres: at 70 in level flight it gives 4 degrees down, and a climb of
            // 5 m/s adds 5, which the limit cuts to 5. He may pull up further than push down, as
            // the turn with 20 degrees of lean costs height.
            return Vector2(std::clamp((now.place.y - 60) * 0.4f + now.velocity.y, -15.0f, 5.0f), 20);
        });
        // Half a circle in 16 seconds needs a little over 11 degrees a second on average.
        EXPECT_GT(turned, 180);
        EXPECT_EQ(vehicle.health, vehicle.maxHealth);

        pilot.Fly(60, [&](const Beginner::Sight& now) { // the brake is also what lets the wheels out
            // Above the landing speed he brakes, below it he lets the plane glide, and under 2
            // metres he brakes whatever the speed, so that it also comes to a stop on the ground.
            pilot.Turn(0, Length(now.velocity) > row.landingSpeed || now.place.y < 2 ? -1.0f : 0);
            // Sinks at 5 m/s down to 15 metres and at 1.5 below. Falling at 3 m/s near the ground
            // gives (-3 + 1.5) * 4 = -6, so the nose rises by 6 degrees and softens the fall.
            const float sink = now.place.y > 15 ? -5.0f : -1.5f;
            return Vector2(std::clamp((now.velocity.y - sink) * 4, -12.0f, 10.0f), 0);
        });
        EXPECT_LT(vehicle.GetTransform().GetPosition().y, 1);
        EXPECT_LT(Length(vehicle.Velocity()), 2);
        EXPECT_EQ(vehicle.health, vehicle.maxHealth);
    }
}

/// One touch, and a helicopter stays where it is: time to look for the next button.
TEST(Flying, FingersTakeAHelicopterUpAndLetItHover)
{
    PlayedLevel level;
    Vehicle& vehicle = TakeSeat(level, "attack-helicopter", {0, 0, -20});
    Thumb::ShowControls();
    TouchHands hands;
    hands.Go({0, 1});
    TestLevel::Run(5);
    // The nudge leaves the helicopter out of balance just before the tap, so hovering has
    // something to put right.
    hands.Turn({3, 2}); // as a clumsy thumb does
    hands.Go({});
    Thumb(3).Tap("Hover");
    TestLevel::Run(10);
    const Vector3 place = vehicle.GetTransform().GetPosition();
    EXPECT_GT(place.y, 20);
    // 0.99 allows about 8 degrees of lean. Together with the height and the small vertical speed
    // it shows that ten seconds without a finger on the stick changed little.
    EXPECT_GT(vehicle.GetTransform().GetUp().y, 0.99f);
    EXPECT_LT(std::abs(vehicle.Velocity().y), 1);

    // The lock is set by hand, since without one the check after the flares would hold from the
    // start.
    vehicle.MarkAsBeingLocked();
    Thumb(3).Tap("Flares");
    EXPECT_FALSE(vehicle.IsBeingLocked());
    EXPECT_TRUE(vehicle.CountermeasuresAreActive());
}

/// The missile waits for its lock, and a frame shows whom it will follow.
TEST(Flying, AMissileFollowsTheCarOnWhichItWasLocked)
{
    PlayedLevel level;
    TakeSeat(level, "attack-helicopter", {0, 0, -60});
    Vehicle& car = Instantiate(Content::Get<Vehicle>("vehicles/carrier"), {.position = Vector3{9, 0.1f, 60}});
    TestLevel::Run(1);
    ASSERT_TRUE(Recruit::Add(1, {14, 0, 60}).GetFighter().EnterVehicle(car));
    PlayedLevel::Hold(KeyCode::Alpha2, 0.1f);
    // Both are looked up while he sits in the helicopter. The last check still reads the frame
    // after he has left the seat, when activeWeapon may name something else.
    const Weapon& missiles = *level.soldier->activeWeapon;
    const Transform& frame = *missiles.GetTransform().FindChild("Lock");
    // The two waits bracket the time to lock: after 0.8 seconds it still searches, and 1.5 seconds
    // later it holds.
    TestLevel::Run(0.8f);
    EXPECT_TRUE(frame.FindChild("Search")->GetGameObject().IsActive());
    TestLevel::Run(1.5f);
    EXPECT_TRUE(frame.FindChild("Held")->GetGameObject().IsActive());
    EXPECT_LT(Distance(frame.GetPosition(), car.GetLockPoint().GetPosition()), 1);
    PlayedLevel::Hold(KeyCode::Mouse0, 0.1f);
    TestLevel::Run(3);
    EXPECT_LT(car.health, car.maxHealth);
    EXPECT_TRUE(frame.FindChild("Held")->GetGameObject().IsActive());
    // The lock has outlasted the shot, so what ends it here is his leaving the seat.
    level.soldier->LeaveSeat(false);
    TestLevel::Run(0.2f);
    EXPECT_FALSE(frame.FindChild("Held")->GetGameObject().IsActive()) << "nobody aims any more";
}
