/*
 * Stages short scenes with weapons and saves six pictures of each. The command line yields a
 * folder and the names of scenes, PlayAll picks the acts that match, and Play gives each a level
 * and a camera of its own, begins it, then draws and lets time pass in turn. Places in the acts
 * are relative to one spot in the level and are dropped onto the ground there, so moving that spot
 * moves every scene with its camera.
 */
#include "support/OffScreen.h"
#include "support/Recruit.h"
#include "support/TestLevel.h"

#include "engine/content/Content.h"
#include "engine/physics/Physics.h"
#include "engine/platform/CommandLine.h"
#include "engine/render/Camera.h"
#include "engine/render/Picture.h"
#include "engine/render/painters/Painter.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "weapons/Destructible.h"
#include "weapons/projectiles/Projectile.h"

#include <algorithm>

namespace
{
constexpr Vector3 stage{-22, 0, -9}; // on the road through the customs yard

// Looks down from 100 above the stage to about 100 below it, and only scenery stops the ray. On a
// hit the height of place has no effect on the result, so callers add their own height afterwards.
// Without a hit the point returned is the high one where the ray began.
Vector3 OnGround(const Vector3& place)
{
    const Vector3 above = stage + place + Vector3{0, 100, 0};
    const auto ground = Physics::Raycast({above, -Vector3::up}, 200, Layer::Scenery);
    return ground ? ground->point : above;
}

Recruit& Add(int team, const Vector3& place, float yaw, const std::string& weapon)
{
    return Recruit::Add(team, OnGround(place), yaw, weapon);
}

void AddCrowd()
{
    // Each gets a way with a single point, four times as far from the middle: whoever starts at x
    // = -1.4 is sent to -5.6. The yaw varies with x too, from 140 at x = -2 to 250 at x = 3.5.
    for (const Vector3& place :
         {Vector3{-1.4f, 0, 0}, {0.4f, 0, 2.6f}, {1.5f, 0, 0}, {3.5f, 0, 2}, {-2, 0, 4}})
        Add(1, place, 180 + place.x * 20, "ak47").way = {OnGround(place * 4)};
}

void ThrowGrenade()
{
    AddCrowd();
    Projectile& grenade = Instantiate(Content::Get<Projectile>("projectiles/grenade"),
                                      {.position = OnGround({0, 0, 1}) + Vector3::up * 0.2f});
    // Set before the grenade starts travelling. Its 0.3 s end shortly before the first picture,
    // which this act takes at 0.38 s.
    grenade.configuration.lifetime = 0.3f;
    grenade.configuration.speed = 0;
    grenade.StartTravelling();
}

void BlowUpBarrel()
{
    AddCrowd();
    GameObject& barrel =
        Instantiate(Content::Get<GameObject>("scenery/barrels"), {.position = OnGround({0, 0, 1})});
    // The crowd is already under way when the barrel goes. These 0.2 s come on top of the act's
    // own wait, so the first picture shows the scene 0.4 s after it was set up.
    TestLevel::Run(0.2f);
    barrel.FindInChildren<Destructible>()->Shatter();
}

void FireAt(const char* weapon, std::initializer_list<Vector3> places)
{
    for (const Vector3& place : places)
    {
        Recruit& soldier = Add(0, place, 90, weapon);
        // Those at a z above 0 crouch: in the tracers act that is the second and the fourth of the
        // four.
        soldier.stance = place.z > 0 ? Stance::Crouch : Stance::Stand;
        soldier.fires = true;
    }
}

struct Act
{
    const char* name;
    void (*begin)();
    // The first wait counts from the return of begin. Smoke is drawn at 3.5 s and then every 1.5
    // s, so its sixth picture comes at 11 s.
    float first, pause; // seconds: until the first picture, and between the others
    Vector3 eye, look;
};
const Act acts[]{{"explosion", ThrowGrenade, 0.38f, 0.12f, {-10, 2.2f, -1}, {0, 1.2f, 1}},
                 {"barrel", BlowUpBarrel, 0.2f, 0.12f, {-10, 2.2f, -1}, {0, 1.2f, 1}},
                 {"smoke",
                  [] {
                      Instantiate(Content::Get<Projectile>("projectiles/grenade-smoke"),
                                  {.position = OnGround({2, 0, 1}) + Vector3::up * 0.2f})
                          .configuration.speed = 1;
                  },
                  3.5f,
                  1.5f,
                  {-10, 2.2f, -1},
                  {0, 1.2f, 1}},
                 {"flash",
                  [] {
                      FireAt("ak47", {{0, 0, 0}});
                  },
                  1.5f,
                  0.0167f,
                  {2.2f, 1.7f, -2.2f},
                  {0.6f, 1.3f, 0}},
                 {"rocket",
                  [] {
                      FireAt("rpg7", {{0, 0, 0}});
                  },
                  1.22f,
                  0.05f,
                  {1.5f, 1.8f, -5},
                  {0.5f, 1.4f, 0}},
                 {"tracers",
                  [] {
                      FireAt("m240", {{0, 0, 0}, {-1, 0, 3}, {-3, 0, -3}, {-5, 0, 1}});
                  },
                  2.6f,
                  0.0167f,
                  {2, 2.4f, 7.5f},
                  {5, 1.3f, 0}}};

void Play(const Act& act, Painter& painter, const std::string& folder)
{
    const TestLevel level("outpost");
    Camera& camera = GameObject::Create("Camera").AddComponent<Camera>();
    Picture& picture = Picture::Create(1280, 720, 4);
    camera.target = picture;
    // OnGround drops the height, so it is added again here: an eye with y = 2.2 ends up 2.2 above
    // the ground at its own spot, whatever the slope between it and the stage.
    camera.GetTransform().SetPosition(OnGround(act.eye) + Vector3::up * act.eye.y);
    camera.GetTransform().LookAt(OnGround(act.look) + Vector3::up * act.look.y);
    painter.Draw(camera);
    act.begin();
    TestLevel::Run(act.first);
    for (int i = 0; i < 6; ++i)
    {
        painter.Draw(camera);
        picture.Save(folder + "/" + act.name + "-" + std::to_string(i) + ".png");
        TestLevel::Run(act.pause);
    }
    DestroyNow(picture);
}

void PlayAll(std::vector<std::string> names, const std::string& folder)
{
    std::vector<std::string> known;
    for (const Act& act : acts)
        known.emplace_back(act.name);
    // Comes before the screen, the level and the painter are made, as it needs none of them.
    CommandLine::Check("scene", names, known);
    const OffScreen screen(64, 64);
    {
        const TestLevel level;
    }
    Painter painter;
    // Goes by the order of the table, not of the command line, and a name given twice is still
    // played once.
    for (const Act& act : acts)
        if (names.empty() || std::ranges::find(names, act.name) != names.end())
            Play(act, painter, folder);
}
} // namespace

int main(int count, char** arguments)
{
    std::string folder;
    std::vector<std::string> names;
    CommandLine line("Stages what weapons do, and draws it from nearby.");
    line.AddWord("FOLDER", folder, "where the pictures go");
    line.AddWords("SCENE", names, "the name of one; all of them unless some are named");
    return line.Run(count, arguments, [&] { PlayAll(names, folder); });
}
