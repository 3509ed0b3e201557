/*
 * Measures vehicle hulls against what is drawn of them, with rays, live rounds and a camera. Each
 * test builds a new level per vehicle, instantiates it by its content name and lets it settle
 * before measuring. Where pictures are needed, the drawn parts move to a layer of their own that
 * the Eye alone is set to show, so the alpha of a pixel tells whether the vehicle covers it.
 */
#include "support/Eye.h"
#include "support/PlayedLevel.h"
#include "support/Recruit.h"

#include "core/Layers.h"
#include "engine/content/Content.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Instantiate.h"
#include "player/FpsActorController.h"
#include "soldiers/Fighter.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"
#include "vehicles/guns/MountedStabilizedTurret.h"
#include "weapons/VehicleDestructibleHitbox.h"
#include "weapons/Weapon.h"

#include <gtest/gtest.h>

/// Wheels, tracks and engines included.
TEST(Hulls, AreHitWhereverOneSeesThem)
{
    for (const char* name : {"jeep", "quad", "assault-car", "carrier", "tank", "flak-tank", "mech",
                             "attack-plane", "bomber", "attack-helicopter", "attack-boat"})
    {
        const TestLevel level;
        Vehicle& vehicle = Instantiate(Content::Get<Vehicle>(std::string("vehicles/") + name),
                                       {.position = Vector3{0, 0.3f, 0}});
        TestLevel::Run(2); // until it stands on its wheels
        for (const Ref<MeshRenderer>& part : vehicle.GetGameObject().FindAllInChildren<MeshRenderer>())
            part->GetGameObject().SetLayer(Layer::Picture);
        Eye eye({});
        eye.camera.orthographic = true;
        eye.camera.orthographicSize = 4;
        eye.camera.cullingMask = Layer::Picture;
        int drawn = 0, missed = 0; // pixels
        for (const float yaw : {0.0f, 90.0f})
        {
            const Quaternion turn = Quaternion::Euler({0, yaw, 0});
            // The camera stands 20 m from the vehicle and 2 m above its origin. Yaw 0 looks along
            // z, yaw 90 looks at it from the side.
            eye.camera.GetTransform().SetPositionAndRotation(
                vehicle.GetTransform().GetPosition() + turn * Vector3{0, 2, -20}, turn);
            eye.Look();
            for (int y = 0; y < Eye::side; ++y)
                for (int x = 0; x < Eye::side; ++x)
                {
                    // The picture's rows run opposite to the screen's y, so y 0 reads the last
                    // row. Each pixel takes four values, of which the fourth is alpha; zero means
                    // that nothing was drawn there.
                    if (eye.picture.pixels.at(((Eye::side - 1 - y) * Eye::side + x) * 4 + 3) == 0)
                        continue;
                    // The half leads the ray through the middle of the pixel instead of its
                    // corner.
                    const Vector2 pixel{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
                    ++drawn;
                    // The ray reaches 20 m beyond the vehicle's middle, far enough for its far
                    // side. A ray without a hit adds one.
                    missed += !Physics::Raycast(eye.camera.ScreenPointToRay(pixel), 40, Layers::shootable);
                }
        }
        // The share below would mean little if it were taken from a handful of pixels. With 1000
        // drawn, 200 misses pass and 240 fail.
        EXPECT_GT(drawn, 100) << name;
        EXPECT_LT(missed, drawn * 0.22f) << name;
    }
}

TEST(Hulls, AreNotHarmedThroughWhatHangsOnThem)
{
    struct Case
    {
        const char *vehicle, *weapon;
        bool isHarmed;
    };
    // The part must break in all three rows. What differs is whether the vehicle behind it loses
    // health as well.
    for (const Case& row :
         {Case{"carrier", "hk45", false}, {"carrier", "barrett", true}, {"tank", "barrett", false}})
    {
        const TestLevel level;
        const Vehicle& vehicle = Instantiate(Content::Get<Vehicle>(std::string("vehicles/") + row.vehicle),
                                             {.position = Vector3{0, 0.1f, 0}});
        TestLevel::Run(2);
        const Ref<VehicleDestructibleHitbox> part =
            vehicle.GetGameObject().FindInChildren<VehicleDestructibleHitbox>();
        const Vector3 place = part->GetTransform().GetPosition();
        // He stands on the part's own side, level with it along z. A part at x = 1.5 puts him at x
        // = 6, so 4.5 m away.
        Recruit& rifleman = Recruit::Add(1, {place.x * 4, 0, place.z}, 0, row.weapon);
        TestLevel::Run(1);
        for (int shot = 0; shot < 20 && !part->isDead; ++shot)
        {
            // Aimed anew each round, because the muzzle moves as he turns.
            rifleman.view =
                Normalize(place - rifleman.GetFighter().activeWeapon->CurrentMuzzle().GetPosition());
            // Even rounds let go of the trigger and odd ones pull it, which also serves weapons
            // that need a new pull per shot. The first half second is left for aiming, and at most
            // ten pulls follow.
            rifleman.fires = shot % 2 == 1;
            TestLevel::Run(0.5f);
        }
        EXPECT_TRUE(part->isDead) << row.vehicle << ", " << row.weapon;
        EXPECT_EQ(vehicle.health < vehicle.maxHealth, row.isHarmed) << row.vehicle << ", " << row.weapon;
    }
}

TEST(Hulls, LetShotsPassBesideTheirTurrets)
{
    for (const char* name : {"tank", "flak-tank"})
    {
        const TestLevel level;
        Instantiate(Content::Get<Vehicle>(std::string("vehicles/") + name),
                    {.position = Vector3{0, 0.1f, 0}});
        TestLevel::Run(2);
        // Both rays cross from x = -10 to x = 10 at a height of 1.75 m. The one through the middle
        // must strike something, the one 2.3 m along z must meet nothing.
        for (const float z : {0.0f, 2.3f})
            EXPECT_EQ(Physics::Raycast({{-10, 1.75f, z}, {1, 0, 0}}, 20, Layers::shootable).has_value(),
                      z == 0)
                << name << ", " << z << " m before its middle";
    }
}

/// The eye moves with the gun.
TEST(Hulls, DontHideWhatTheirGunnersAimAt)
{
    for (const char* name : {"tank", "carrier", "gun-jeep", "bomber"})
    {
        const PlayedLevel level("flat", {0, 0, -30});
        Vehicle& vehicle = Instantiate(Content::Get<Vehicle>(std::string("vehicles/") + name),
                                       {.position = Vector3{0, 0.3f, 0}});
        TestLevel::Run(2);
        for (const Ref<MeshRenderer>& part : vehicle.GetGameObject().FindAllInChildren<MeshRenderer>())
            part->GetGameObject().SetLayer(Layer::Picture);
        Seat& seat = *vehicle.seats.at(1);
        ASSERT_TRUE(level.soldier->EnterSeat(seat));
        auto& gun = dynamic_cast<MountedStabilizedTurret&>(*seat.weapons.at(0));
        Eye eye({});
        eye.camera.cullingMask = Layer::Picture;
        // The two ends of the tilt are where the vehicle is likeliest to fill the view.
        for (const float pitch : {gun.clampY.min, gun.clampY.max})
        {
            // Set directly on the transform; the run after it lets the player's camera follow
            // before its place is read.
            gun.pitchTransform->SetLocalRotation(Quaternion::Euler({pitch, 0, 0}));
            TestLevel::Run(0.2f);
            const Camera& view = *FpsActorController::instance->GetActiveCamera();
            // The Eye takes over lens and place of the player's camera, so that it sees what he
            // sees, but the vehicle alone.
            eye.camera.fieldOfView = view.fieldOfView;
            eye.camera.nearClipPlane = view.nearClipPlane;
            eye.camera.GetTransform().SetPositionAndRotation(view.GetTransform().GetPosition(),
                                                             view.GetTransform().GetRotation());
            eye.Look();
            int hidden = 0; // pixels
            // Starting at 3 in steps of 4 visits only the alpha values.
            for (std::size_t i = 3; i < eye.picture.pixels.size(); i += 4)
                hidden += eye.picture.pixels[i] != 0;
            EXPECT_LT(hidden, 0.33f * Eye::side * Eye::side) << name << ", " << pitch << " degrees down";
        }
    }
}
