/*
 * Compares where shots, throws and the laser's dot go with where the player looks. The helpers
 * equip a weapon, build walls, hold a plate before the active camera and find what was thrown; the
 * tests work the player's keys and mouse and read the outcome from the plate's health or from the
 * projectile. View and weapon have to come to rest before a plate is held up, since its place and
 * size are taken from them at that moment.
 */
#include "support/Hands.h"
#include "support/PlayedLevel.h"

#include "engine/content/Content.h"
#include "engine/input/Input.h"
#include "engine/math/Maths.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/Camera.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "player/FpsActorController.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"
#include "vehicles/guns/MountedWeapon.h"
#include "weapons/Attachments.h"
#include "weapons/Destructible.h"
#include "weapons/Weapon.h"
#include "weapons/projectiles/Projectile.h"

#include <gtest/gtest.h>

// Where the player's shots, throws and sights go, as he sees it.

namespace
{
// Returns only after the weapon has been drawn, with half a second to spare, so that callers may
// fire at once.
Weapon& Give(Fighter& soldier, const std::string& name)
{
    Weapon& weapon = *soldier.EquipNewWeaponEntry(Content::Get<WeaponEntry>("catalogue/" + name), 0, true);
    TestLevel::Run(weapon.configuration.unholsterTime + 0.5f);
    return weapon;
}

// The size is given in whole edge lengths, as the collider is scaled by it: a depth of 0.2 reaches
// 0.1 to either side of the middle.
GameObject& Build(const Vector3& middle, const Vector3& size)
{
    GameObject& wall = GameObject::Create("Wall");
    wall.GetTransform().SetPosition(middle);
    wall.GetTransform().SetLocalScale(size);
    wall.AddComponent<BoxCollider>();
    return wall;
}

/// A plate in the crosshair, as large as the weapon's spread there.
Destructible& HoldUp(const Weapon& weapon, float distance, float fall = 0)
{
    const Transform& eye = FpsActorController::instance->GetActiveCamera()->GetTransform();
    // Twice the spread's radius at that distance, plus the drop and 2 cm to spare. A spread of
    // 0.01 at 100 m gives 2 * (1 + 0.02) = 2.04 m.
    const float size = 2 * (weapon.GetCurrentSpreadMagnitude() * distance + fall + 0.02f);
    GameObject& plate = Build(eye.GetPosition() + eye.GetForward() * distance, {size, size, 0.05f});
    plate.GetTransform().SetRotation(eye.GetRotation());
    Destructible& target = plate.AddComponent<Destructible>();
    target.armorDamagedBy = ArmorRating::SmallArms;
    // Far more than a shot takes, so the plate survives and a hit shows as a loss. The tests
    // compare with this same number.
    target.health = 1e6f;
    return target;
}

// Inactive projectiles are skipped, as they aren't in flight. The result is null if there is none,
// and the world keeps ownership of it.
const Projectile* FindThrown()
{
    for (const Ref<Projectile>& thing : World::FindAll<Projectile>())
        if (thing->GetGameObject().IsActive())
            return &*thing;
    return nullptr;
}
} // namespace

TEST(Aim, WhatTheCrosshairCoversIsHit)
{
    const PlayedLevel level("flat", {0, 0, -60});
    for (const char* name : {"m4", "ak47", "mp5", "hk45", "eagle", "svd", "awp", "barrett", "rpk", "ump"})
    {
        Weapon& weapon = Give(*level.soldier, name);
        for (const bool isAiming : {false, true})
            for (const float distance : {5.0f, 100.0f})
            {
                if (isAiming)
                    Input::Press(KeyCode::Mouse1);
                TestLevel::Run(1.2f); // until his hands have come to rest
                // Refilled for every shot, so that no reload gets in the way.
                weapon.ammo = 5;
                const Ref<Destructible> target = HoldUp(weapon, distance);
                // Held just long enough for one pull of the trigger.
                PlayedLevel::Hold(KeyCode::Mouse0, 0.02f);
                TestLevel::Run(0.5f);
                EXPECT_LT(target->health, 1e6f) << name << " at " << distance << " m, aimed: " << isAiming;
                // Removed at once, or it would stand in the way of the next plate. Its health has
                // to be read before.
                DestroyNow(target->GetGameObject());
                // Done in either case, so that the next round starts with the button up.
                Input::Release(KeyCode::Mouse1);
            }
    }
}

TEST(Aim, WhatTheCrosshairOfAMountedGunCoversIsHit)
{
    struct Case
    {
        const char* vehicle;
        int seat;
        float height = 50; // metres, where it can aim at whatever lies below
    };
    for (const Case& row : {Case{"gun-jeep", 1},
                            {"carrier", 1},
                            {"tank", 1},
                            {"tank", 2},
                            {"mech", 0, 0},
                            {"attack-plane", 0},
                            {"attack-helicopter", 1}})
    {
        SCOPED_TRACE(std::string(row.vehicle) + ", seat " + std::to_string(row.seat));
        const PlayedLevel level("flat", {0, 0, -60});
        Vehicle& vehicle = Instantiate(Content::Get<Vehicle>(std::string("vehicles/") + row.vehicle),
                                       {.position = Vector3{0, row.height, -50}});
        // Keeps the vehicle in the air where it was put. Some have no body and need no holding.
        if (vehicle.rigidbody)
            vehicle.rigidbody->isKinematic = true;
        ASSERT_TRUE(level.soldier->EnterSeat(vehicle.seats.at(row.seat)));
        TestLevel::Run(1);
        // Three degrees down; the gun then gets a second to follow the view.
        KeyHands().Turn({0, -3});
        TestLevel::Run(1);
        auto& gun = dynamic_cast<MountedWeapon&>(*level.soldier->activeWeapon);
        for (const char* const view : {"through the sight", "from outside"})
        {
            SCOPED_TRACE(view);
            const Transform& eye = FpsActorController::instance->GetActiveCamera()->GetTransform();
            EXPECT_GT(Dot(eye.GetForward(), gun.CurrentMuzzle().GetForward()), 0.999f);
            // How far the muzzle lies ahead of the eye along the view. The distances below are
            // added to it, so they count from the muzzle.
            const float muzzle = Dot(gun.CurrentMuzzle().GetPosition() - eye.GetPosition(), eye.GetForward());
            for (const float distance : {20.0f, 60.0f}) // from there
            {
                // The plate grows by the shell's drop on the way: at 300 m/s, 60 m take 0.2 s, in
                // which a gravity of 9.81 pulls it down by about 0.2 m.
                const float flight = distance / gun.projectileSpeed;
                Destructible& target =
                    HoldUp(gun, muzzle + distance, Length(gun.projectileGravity) * flight * flight / 2);
                PlayedLevel::Hold(KeyCode::Mouse0, 0.02f);
                TestLevel::Run(0.5f);
                EXPECT_LT(target.health, 1e6f) << distance << " m";
                DestroyNow(target.GetGameObject());
                // Without this wait the next shot could fall into the reload.
                TestLevel::Run(gun.configuration.reloadTime);
            }
            if (!gun.FindBarrel())
                break; // he looks around freely out there
            PlayedLevel::Hold(KeyCode::T, 0.05f);
            // Turns far to the side, so that the second view has to bring the gun round and can't
            // pass with the old aim.
            KeyHands().Turn({70, 0});
            TestLevel::Run(1);
        }
    }
}

TEST(Aim, ThrowsLeaveAlongTheView)
{
    for (const char* name : {"frag", "molotov", "c4", "medic", "ammo"})
        for (const float up : {0.0f, 30.0f})
        {
            const PlayedLevel level("flat", {0, 0, -40});
            Give(*level.soldier, name);
            KeyHands().Turn({0, up});
            Input::Press(KeyCode::Mouse0);
            const Projectile* thrown = nullptr;
            // Looks after every frame for up to 1.5 seconds, so that the velocity is read before
            // gravity has bent it much. The 0.995 below allows a little under 6 degrees.
            for (int frame = 0; frame < 90 && !thrown; ++frame)
            {
                TestLevel::Run(1 / 60.0f);
                thrown = FindThrown();
            }
            ASSERT_TRUE(thrown) << name;
            const Vector3 view = level.soldier->controller->FacingDirection();
            EXPECT_GT(Dot(Normalize(thrown->velocity), view), 0.995f) << name << ", " << up << " degrees up";
        }
}

TEST(Aim, NothingIsThrownThroughAWall)
{
    for (const char* name : {"frag", "medic", "c4"})
    {
        const PlayedLevel level("flat", {0, 0, 0});
        // The wall fills z from 1.4 to 1.6, right in front of the player, who then walks up to it.
        Build({0, 2, 1.5f}, {10, 4, 0.2f});
        Give(*level.soldier, name);
        PlayedLevel::Hold(KeyCode::W, 1); // up to it
        Input::Press(KeyCode::Mouse0);
        TestLevel::Run(1.5f);
        const Projectile* const thrown = FindThrown();
        ASSERT_TRUE(thrown) << name;
        // After 1.5 seconds the thing must still be on the near side of the wall's middle.
        EXPECT_LT(thrown->GetTransform().GetPosition().z, 1.5f) << name;
    }
}

TEST(Aim, TheLasersDotLiesInTheCrosshair)
{
    for (const float distance : {3.0f, 30.0f})
    {
        const PlayedLevel level("flat", {0, 0, -20});
        // The wall is 1 m thick, so its near face is half a metre closer than the distance says:
        // 2.5 m and 29.5 m from where he starts.
        Build({0, 5, distance - 20}, {40, 10, 1});
        const Weapon& pistol = Give(*level.soldier, "hk45");
        const Vector3 dot =
            pistol.GetGameObject().FindInChildren<LaserSight>()->dotObject->GetTransform().GetPosition();
        const Vector3 way = Normalize(dot - level.soldier->controller->GetHeadPosition());
        // 0.9999 allows about 0.8 degrees, some 3.5 cm on the near wall and 42 cm on the far one.
        EXPECT_GT(Dot(way, level.soldier->controller->FacingDirection()), 0.9999f) << distance << " m";
    }
}
