// Films soldiers on their obstacle course, four pictures a second: soldiers PROJECT FOLDER [act...]
#include "support/OffScreen.h"
#include "support/Recruit.h"
#include "support/TestLevel.h"

#include "core/Actor.h"
#include "core/ActorManager.h"
#include "core/Ladder.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/render/Camera.h"
#include "engine/render/Painter.h"
#include "engine/render/Picture.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "vehicles/Vehicle.h"

#include <algorithm>
#include <functional>
#include <iostream>

namespace
{
struct Act
{
    const char* name;
    float seconds;
    Vector3 eye, look; // from the soldier, and relative to him
    std::function<Recruit&()> begin;
    std::function<void(Recruit&, float)> go = {}; // with the seconds that have passed
};

Recruit& Add(int team, const Vector3& place, std::vector<Vector3> way = {}, float yaw = 0)
{
    Recruit& recruit = Recruit::Add(team, place, yaw, team == 0 ? "m4" : "ak47");
    recruit.way = std::move(way);
    return recruit;
}

const std::vector<Act> acts{
    {"steps",
     5,
     {4.5f, 1.6f, -1},
     {0, 0.9f, 0},
     [] {
         return std::ref(Add(0, {0, 0, 0}, {{0, 0, 16}}));
     }},
    {"obstacles",
     4.5f,
     {4.5f, 1.6f, -1},
     {0, 0.9f, 0},
     [] {
         return std::ref(Add(1, {10, 0, 2}, {{10, 0, 16}}));
     }},
    {"ladder",
     6,
     {3.5f, 1.6f, -3},
     {0, 0.9f, 0},
     [] {
         return std::ref(Add(0, {20, 0, 3}, {{20, 0, 4.7f}}));
     },
     [](Recruit& recruit, float) {
         Actor& actor = *recruit.actor;
         if (!actor.ladder && recruit.way.empty() && actor.Position().y < 1)
         {
             actor.GetOnLadder(*World::Find<Ladder>());
             recruit.climb = 0.6f;
         }
         else if (actor.ladder && actor.CanExitLadderAtTop())
         {
             actor.ExitLadder();
             recruit.way = {{20, 0, 8}};
         }
     }},
    {"pool",
     8,
     {6, 1.8f, -2},
     {0, 0.6f, 0},
     [] {
         return std::ref(Add(1, {36, 0, -2}, {{36, 0, 18}}));
     }},
    {"parachute",
     9,
     {6, 0.5f, -6},
     {0, 1.5f, 0},
     [] {
         return std::ref(Add(0, {60, 60, 0}, {{60, 0, 10}}));
     }},
    {"car",
     8,
     {3.5f, 2.2f, 3},
     {0, 0.9f, 0},
     [] {
         Actor& driver = *Add(0, {-40, 0, -3}).actor;
         Actor& passenger = *Add(0, {-38, 0, -3}).actor;
         Vehicle& car = Instantiate(Content::Get<Vehicle>("tests/car"), {.position = Vector3{-40, 0, 0}});
         driver.EnterVehicle(car);
         passenger.EnterVehicle(car);
         return std::ref(static_cast<Recruit&>(*passenger.controller));
     },
     [](Recruit& recruit, float seconds) {
         recruit.view = Quaternion::Euler({0, seconds * 60, 0}) * Vector3::forward;
         if (seconds > 6 && recruit.actor->seat)
             recruit.actor->LeaveSeat(false);
     }},
    {"push",
     7,
     {3.5f, 1.8f, 3},
     {0, 0.6f, 0},
     [] {
         return std::ref(Add(1, {-10, 0, 0}, {{-10, 0, 8}}));
     },
     [](Recruit& recruit, float seconds) {
         if (seconds > 1 && seconds < 1.02f)
             recruit.actor->KnockOver({120, 100, 60});
     }},
    {"death",
     5,
     {3.5f, 1.8f, 3},
     {0, 0.6f, 0},
     [] {
         return std::ref(Add(1, {-10, 0, 0}, {{-10, 0, 8}}));
     },
     [](Recruit& recruit, float seconds) {
         if (seconds > 1 && !recruit.actor->dead)
             recruit.actor->Damage({}, {.healthDamage = 1000,
                                        .point = recruit.actor->CenterPosition(),
                                        .impactForce = {0, 50, -200}});
     }},
};

void Film(const Act& act, Painter& painter, const std::string& folder)
{
    TestLevel level("course");
    Recruit& recruit = act.begin();
    Camera& camera = GameObject::Create("Camera").AddComponent<Camera>();
    Picture& picture = Picture::Create(420, 380, 4);
    camera.target = picture;
    camera.fieldOfView = 40;
    const int frames = static_cast<int>(act.seconds * 60);
    for (int frame = 0; frame < frames; ++frame)
    {
        if (act.go)
            act.go(recruit, static_cast<float>(frame) / 60);
        TestLevel::Run(1 / 60.0f);
        if (frame % 15)
            continue;
        const Vector3 place = recruit.actor->Position();
        camera.GetTransform().SetPosition(place + act.eye);
        camera.GetTransform().LookAt(place + act.look);
        painter.Draw(camera);
        char name[64];
        std::snprintf(name, sizeof name, "/%s-%02d.png", act.name, frame / 15);
        picture.Save(folder + name);
    }
    DestroyNow(picture);
}
} // namespace

int main(int count, char** arguments)
try
{
    if (count < 3)
        throw std::runtime_error("soldiers PROJECT FOLDER [act...]");
    OffScreen screen(64, 64);
    {
        TestLevel level;
    }
    Painter painter;
    const std::vector<std::string> wanted(arguments + 3, arguments + count);
    for (const Act& act : acts)
        if (wanted.empty() || std::ranges::find(wanted, act.name) != wanted.end())
            Film(act, painter, arguments[2]);
}
catch (const std::exception& error)
{
    std::cerr << error.what() << "\n";
    return 1;
}
