/*
 * Films one recruit per act on a test course. An act gives his start, his goal, the camera's place
 * beside him and perhaps a function that steers him. Film builds a level for the act, runs it at
 * 60 frames a second and saves every fifteenth frame. The steering function is called before each
 * step of the world and changes the recruit's way, view or stance, or acts on his actor directly.
 */
#include "support/OffScreen.h"
#include "support/Recruit.h"
#include "support/TestLevel.h"

#include "ai/ways/Ladder.h"
#include "engine/content/Content.h"
#include "engine/platform/CommandLine.h"
#include "engine/render/Camera.h"
#include "engine/render/Picture.h"
#include "engine/render/painters/Painter.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "soldiers/Actor.h"
#include "vehicles/Vehicle.h"

#include <algorithm>

namespace
{
/// Climbs the tower, and goes on at its top.
void Climb(Recruit& recruit, float)
{
    Actor& actor = *recruit.actor;
    // He gets on once he has walked his way to its end. The height below 1 keeps him from getting
    // on again when he has reached the top and his way is empty once more.
    if (!actor.ladder && recruit.way.empty() && actor.Position().y < 1)
    {
        actor.GetOnLadder(*World::Find<Ladder>());
        recruit.climb = 0.6f;
    }
    else if (actor.ladder && actor.CanExitLadderAtTop())
    {
        actor.ExitLadder();
        // Leads on from the act's goal at z 4.7, since his way was used up before the climb.
        recruit.way = {{20, 0, 8}};
    }
}

/// Rides beside a driver, looks all around and gets out.
void Ride(Recruit& recruit, float seconds)
{
    // 60 degrees a second make a full circle in six seconds, after which he gets out.
    recruit.view = Quaternion::Euler({0, seconds * 60, 0}) * Vector3::forward;
    if (seconds == 0)
    {
        // Film has already set the act's goal as his way; he is to sit, not walk.
        recruit.way.clear();
        Vehicle& car = Instantiate(Content::Get<Vehicle>("tests/car"), {.position = Vector3{-40, 0, 0}});
        Recruit::Add(0, {-42, 0, 0}).actor->EnterVehicle(car);
        recruit.actor->EnterVehicle(car);
    }
    else if (seconds > 6 && recruit.actor->seat)
        recruit.actor->LeaveSeat(false);
}

/// Stands, kneels, lies, and crawls away, with his eyes on the horizon.
void Duck(Recruit& recruit, float seconds)
{
    recruit.view = {0, 0, 1};
    recruit.stance = seconds < 2 ? Stance::Stand : seconds < 4 ? Stance::Crouch : Stance::Prone;
    // Equality is enough: Film passes frame / 60, and 420 / 60 is exactly 7, so this happens in
    // one frame only.
    if (seconds == 7)
        recruit.way = {{-10, 0, 8}};
}

// One push at frame 60; before and after it he is left to his way.
void Stumble(Recruit& recruit, float seconds)
{
    if (seconds == 1)
        recruit.actor->KnockOver({120, 100, 60});
}

// Strikes once, at frame 60. The force points up and towards negative z, against his way from z 0
// to 8.
void Die(Recruit& recruit, float seconds)
{
    if (seconds == 1)
        recruit.actor->Damage({}, {.healthDamage = 1000, .impactForce = {0, 50, -200}});
}

struct Act
{
    const char* name;
    float seconds;
    Vector3 from, to;
    Vector3 eye; // from him
    // Gets the seconds since the act began, starting at 0; null leaves him to walk from one point
    // to the other.
    void (*go)(Recruit& recruit, float seconds) = nullptr;
};
// In "car" and "stances" the goal is at or next to the start, so that he stays in place until the
// function moves him.
constexpr Act acts[]{{"steps", 5, {0, 0, 0}, {0, 0, 16}, {4.5f, 1.6f, -1}},
                     {"obstacles", 5, {10, 0, 0}, {10, 0, 16}, {4.5f, 1.6f, -1}},
                     {"ladder", 6, {20, 0, 3}, {20, 0, 4.7f}, {3.5f, 1.6f, -3}, Climb},
                     {"pool", 8, {36, 0, -2}, {36, 0, 18}, {6, 1.8f, -2}},
                     {"parachute", 9, {60, 60, 0}, {60, 0, 10}, {9, 2.5f, -9}},
                     {"car", 8, {-38, 0, -3}, {-38, 0, -3}, {3.5f, 2.2f, 3}, Ride},
                     {"stances", 9, {-10, 0, 0}, {-10, 0, 0.1f}, {3.5f, 1.2f, 1}, Duck},
                     {"fall", 7, {-10, 0, 0}, {-10, 0, 8}, {3.5f, 1.8f, 3}, Stumble},
                     {"death", 5, {-10, 0, 0}, {-10, 0, 8}, {3.5f, 1.8f, 3}, Die}};

void Film(const Act& act, Painter& painter, const std::string& folder)
{
    TestLevel level("course");
    Recruit& recruit = Recruit::Add(0, act.from, 0, "m4");
    recruit.way = {act.to};
    Camera& camera = GameObject::Create("Camera").AddComponent<Camera>();
    Picture& picture = Picture::Create(420, 380, 4);
    camera.target = picture;
    camera.fieldOfView = 40;
    // 5 seconds are 300 frames and 20 pictures, numbered 00 to 19.
    const int frames = static_cast<int>(act.seconds * 60);
    for (int frame = 0; frame < frames; ++frame)
    {
        // Steering comes before the step, so that it counts in the same frame.
        if (act.go)
            act.go(recruit, static_cast<float>(frame) / 60);
        TestLevel::Run(1 / 60.0f);
        if (frame % 15)
            continue;
        // Read after the step, so that the camera keeps up with him; it aims 0.9 above his
        // position.
        const Vector3 place = recruit.actor->Position();
        camera.GetTransform().SetPosition(place + act.eye);
        camera.GetTransform().LookAt(place + Vector3::up * 0.9f);
        painter.Draw(camera);
        char name[64];
        std::snprintf(name, sizeof name, "/%s-%02d.png", act.name, frame / 15);
        picture.Save(folder + name);
    }
    DestroyNow(picture);
}

void FilmAll(std::vector<std::string> names, const std::string& folder)
{
    std::vector<std::string> known;
    for (const Act& act : acts)
        known.emplace_back(act.name);
    // Names are checked before a context or a level is made.
    CommandLine::Check("act", names, known);
    const OffScreen screen(64, 64);
    {
        // This tool doesn't call Engine::Start itself; a level is made and dropped before the
        // painter is created.
        const TestLevel level;
    }
    Painter painter;
    // Goes through the table, not the names: acts are filmed in the table's order, and a name
    // given twice is filmed once.
    for (const Act& act : acts)
        if (names.empty() || std::ranges::find(names, act.name) != names.end())
            Film(act, painter, folder);
}
} // namespace

int main(int count, char** arguments)
{
    std::string folder;
    std::vector<std::string> names;
    CommandLine line("Films soldiers on their obstacle course, four pictures a second.");
    line.AddWord("FOLDER", folder, "where the pictures go");
    line.AddWords("ACT", names, "the name of one; all of them unless some are named");
    return line.Run(count, arguments, [&] { FilmAll(names, folder); });
}
