/*
 * Steers the listed vehicles, on land and afloat, past four posts in turn and then checks that
 * they come to rest upright and unhurt. A row of the table gives the vehicle, the input device,
 * the time allowed and how near a post counts as reached. The driver turns a queue of past sights
 * into a steering and throttle pair, hands it to the simulated device and lets the level run for a
 * sixtieth of a second before he decides again. Time is therefore counted in simulated seconds and
 * not by the clock.
 */
#include "support/Devices.h"
#include "support/PlayedLevel.h"

#include "core/Extensions.h"
#include "level/WaterLevel.h"
#include "vehicles/Vehicle.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <deque>

namespace
{
struct Lesson
{
    const char* kind;
    Device device;
    // Serves twice: as the limit for a single post and as the limit for the sum of the four.
    float seconds; // that he may take
    float width;   // metres between him and a post at most
    bool swims = false;
};

/// Drives as somebody does who has just learned it: he sees everything a fifth of a second late, and only
/// presses keys or lets them go.
class Learner
{
public:
    Learner(Vehicle& vehicle, Hands& hands) : vehicle(vehicle), hands(hands) {}

    /// Seconds that it took him, at most the longest that he may take.
    float DriveTo(const Vector3& post, float width, float longest)
    {
        // Giving up shows in the result: the loop then returns about the longest time, so the
        // caller's sum is no longer below the limit.
        float passed = 0;
        for (; passed < longest && GetDistance(post) > width; passed += 1 / 60.0f)
        {
            const auto [turn, distance, speed] = Look(post);
            // He aims at 5 m/s plus half the distance, so 15 at 20 metres and 10 at 10 metres.
            // Steering is full or nothing, and the 7 degrees without any keep him from swinging to
            // and fro on late sights.
            const float carefully = 5 + distance * 0.5f, steer = std::abs(turn) > 7 ? Sign(turn) : 0;
            // One with tank steering lets go of the throttle beyond 45 degrees whatever its speed.
            // The others do so beyond 30 degrees and only above the careful speed, since they need
            // to roll in order to turn.
            const bool isFast =
                vehicle.tankTurning ? std::abs(turn) > 45 : std::abs(turn) > 30 && speed > carefully;
            hands.Go({steer, isFast ? 0.0f : 1.0f});
            TestLevel::Run(1 / 60.0f);
        }
        return passed;
    }
    void Stop()
    {
        // Braking ends at half a metre per second, because holding the key longer could start it
        // backwards. The two seconds without input let it settle before the test measures it.
        for (float passed = 0; passed < 10 && vehicle.LocalVelocity().z > 0.5f; passed += 1 / 60.0f)
        {
            hands.Go({0, -1});
            TestLevel::Run(1 / 60.0f);
        }
        hands.Go({});
        TestLevel::Run(2);
    }

private:
    struct Sight
    {
        float turn, distance, speed;
    };

    float GetDistance(const Vector3& post) const
    {
        return Length(ToGround(post - vehicle.GetTransform().GetPosition()));
    }
    Sight Look(const Vector3& post)
    {
        // In the vehicle's own axes the angle is 0 straight ahead and positive to the right, the
        // sign that steering takes.
        const Vector3 way = vehicle.GetTransform().InverseTransformDirection(
            ToGround(post - vehicle.GetTransform().GetPosition()));
        seen.push_back({std::atan2(way.x, way.z) * degreesPerRadian, Length(way), vehicle.LocalVelocity().z});
        // Twelve sights stay, so the front one is 11 frames old, about 0.18 seconds. The queue
        // outlives a post: for the first frames towards a new one he still steers by the old one.
        if (seen.size() > 12)
            seen.pop_front();
        return seen.front();
    }

    Vehicle& vehicle;
    Hands& hands;
    std::deque<Sight> seen;
};
} // namespace

TEST(Course, ABeginnerGetsRoundThePostsAndStops)
{
    // The first row names its type because the bare braces after it have none from which the list
    // could be deduced.
    for (const Lesson& lesson : {Lesson{"jeep", Device::Keys, 30, 4},
                                 {"jeep", Device::Stick, 30, 4},
                                 {"jeep", Device::Fingers, 30, 4},
                                 {"gun-jeep", Device::Keys, 30, 4},
                                 {"quad", Device::Keys, 30, 4},
                                 {"assault-car", Device::Keys, 35, 5},
                                 {"carrier", Device::Keys, 40, 6},
                                 {"rocket-carrier", Device::Keys, 40, 6},
                                 {"tank", Device::Keys, 40, 5},
                                 {"tank", Device::Fingers, 40, 5},
                                 {"flak-tank", Device::Keys, 45, 5},
                                 {"mech", Device::Keys, 100, 4},
                                 {"carrier", Device::Keys, 70, 8, true},
                                 {"rubber-boat", Device::Keys, 35, 8, true},
                                 {"rubber-boat", Device::Fingers, 35, 8, true},
                                 {"attack-boat", Device::Stick, 50, 10, true}})
    {
        SCOPED_TRACE(fmt::format("{}, device {}, {}", lesson.kind, static_cast<int>(lesson.device),
                                 lesson.swims ? "afloat" : "ashore"));
        PlayedLevel level;
        constexpr float depth = 4; // metres
        if (lesson.swims)
        {
            GameObject& sea = GameObject::Create("Sea");
            sea.GetTransform().SetPosition({0, depth, 0});
            sea.AddComponent<WaterLevel>();
        }
        // A boat starts half a metre under the surface, at 3.5, and a car a little above the
        // ground.
        Vehicle& vehicle = TakeSeat(level, lesson.kind, {0, lesson.swims ? depth - 0.5f : 0.1f, -20});
        const std::unique_ptr<Hands> hands = MakeHands(lesson.device, vehicle);
        Learner learner(vehicle, *hands);
        float taken = 0;
        // The last post is the starting place, so the course is a closed round with turns to both
        // sides.
        for (const Vector3& post :
             {Vector3(25, 0, 30), Vector3(-25, 0, 70), Vector3(-60, 0, 20), Vector3(0, 0, -20)})
            taken += learner.DriveTo(post, lesson.width, lesson.seconds);
        EXPECT_LT(taken, lesson.seconds);
        learner.Stop();
        EXPECT_LT(Length(vehicle.Velocity()), 2);
        // An upward part of 0.95 allows a lean of about 18 degrees.
        EXPECT_GT(vehicle.GetTransform().GetUp().y, 0.95f);
        EXPECT_EQ(vehicle.health, vehicle.maxHealth);
    }
}
