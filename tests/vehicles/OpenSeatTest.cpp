/*
 * Tests what a seat gives its occupant: how far the hull covers him, and how much it dulls what he
 * hears. For cover, the same looks at each soldier are cast twice, first against the vehicle's
 * usual colliders and then against its drawn meshes, and compared one by one. Nothing may move
 * between the two passes, or the looks would no longer match.
 */
#include "support/PlayedLevel.h"
#include "support/Recruit.h"
#include "support/TestLevel.h"

#include "engine/audio/AudioMixer.h"
#include "engine/content/Content.h"
#include "engine/math/Maths.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Instantiate.h"
#include "player/FpsActorController.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "soldiers/body/ActiveRaggy.h"
#include "vehicles/Vehicle.h"

#include <gtest/gtest.h>

#include <cmath>

namespace
{
/// What is drawn of a vehicle, in place of what it usually collides with.
void MakeDrawnPartsSolid(GameObject& vehicle)
{
    // A renderer without a mesh has no shape to collide with and is passed over.
    for (const Ref<MeshRenderer>& renderer : vehicle.FindAllInChildren<MeshRenderer>())
        if (renderer->mesh)
            renderer->GetGameObject().AddComponent<MeshCollider>();
}

/// Of the looks at his head and chest from all around, those that nothing but he himself ends.
std::vector<bool> LookAt(const Actor& soldier)
{
    // One look every 22.5 degrees for each of the two bones makes 32, the head's first. Callers
    // compare two results by index, so the order must stay the same for every call.
    constexpr int directions = 16;
    std::vector<bool> seen;
    for (const HumanBodyBones bone : {HumanBodyBones::Head, HumanBodyBones::Chest})
        for (int i = 0; i < directions; ++i)
        {
            const float angle = 2 * pi * static_cast<float>(i) / directions;
            const Vector3 target =
                soldier.ragdoll->HumanBoneTransformAnimated(bone).GetPosition() + Vector3{0, 0.12f, 0};
            // The eye is 15 m out and 1 m higher, about 15.03 m from the target; the ray of 20 m
            // therefore reaches past him.
            const Vector3 eye = target + Vector3{std::cos(angle) * 15, 1, std::sin(angle) * 15};
            const auto hit =
                Physics::Raycast({eye, Normalize(target - eye)}, 20, Layer::Vehicle | Layer::SeatedHitbox);
            // Only the nearest hit counts. A ray that meets the vehicle first, or nothing at all,
            // is recorded as false.
            seen.push_back(hit && hit->collider->GetLayer() == Layer::SeatedHitbox);
        }
    return seen;
}
} // namespace

TEST(OpenSeats, WhoeverIsSeenThereCanBeShot)
{
    for (const char* name : {"jeep", "gun-jeep", "quad", "assault-car", "carrier", "rubber-boat",
                             "attack-boat", "attack-helicopter", "transport-helicopter"})
    {
        const TestLevel level;
        const Vehicle& vehicle = Instantiate(Content::Get<Vehicle>(std::string("vehicles/") + name),
                                             {.position = Vector3{0, 1, 0}});
        // Holds the vehicle where it was placed, so that neither its fall nor the crew's weight
        // shifts it.
        vehicle.rigidbody->isKinematic = true;
        std::vector<Ref<Actor>> crew;
        // Enclosed seats are left empty unless direct fire reaches into them.
        for (const Ref<Seat>& seat : vehicle.seats)
            if (!seat->enclosed || seat->enclosedDamagedByDirectFire)
            {
                crew.push_back(Recruit::Add(0, {20, 0, 0}).actor);
                ASSERT_TRUE(crew.back()->EnterSeat(seat));
            }
        TestLevel::Run(0.5f);
        // Taken while the usual colliders are still on, so it must come before they are switched
        // off.
        std::vector<std::vector<bool>> hit;
        for (const Ref<Actor>& soldier : crew)
            hit.push_back(LookAt(*soldier));
        // The soldiers' hitboxes are on another layer and stay on. The mesh colliders are added
        // only afterwards, or this loop would switch them off too.
        for (const Ref<Collider>& collider : vehicle.GetGameObject().FindAllInChildren<Collider>())
            if (collider->GetLayer() == Layer::Vehicle)
                collider->SetEnabled(false);
        MakeDrawnPartsSolid(vehicle.GetGameObject());
        for (std::size_t i = 0; i < crew.size(); ++i)
        {
            const std::vector<bool> seen = LookAt(*crew[i]);
            int shielded = 0;
            // Counts looks that the drawn vehicle leaves open but its colliders stop. The reverse,
            // a hit through something drawn, isn't counted.
            for (std::size_t look = 0; look < seen.size(); ++look)
                shielded += seen[look] && !hit[i][look];
            // Three looks of 32 are tolerated, as the colliders only roughly follow the drawn
            // shape.
            EXPECT_LE(shielded, 3) << name << ", " << crew[i]->seat->GetGameObject().name;
        }
    }
}

TEST(Armour, AloneMufflesTheWorldOnceABlastIsForgotten)
{
    for (const auto& [name, isArmour] : {std::pair{"attack-helicopter", false}, {"tank", true}})
    {
        const PlayedLevel level("flat", {0, 0, -30});
        const Vehicle& vehicle = Instantiate(Content::Get<Vehicle>(std::string("vehicles/") + name),
                                             {.position = Vector3{0, 0.5f, 0}});
        ASSERT_TRUE(level.soldier->EnterSeat(vehicle.seats[0]));
        FpsActorController& player = *FpsActorController::instance;
        const AudioMixerGroup& world = player.defaultMix->mixer->GetGroup("world");
        // A blast muffles both crews at first. After 15 seconds in all it must have worn off, so
        // that any treble still missing is due to the vehicle.
        player.Deafen();
        TestLevel::Run(1);
        EXPECT_LT(world.GetMix().treble, -20) << name;
        TestLevel::Run(14);
        EXPECT_EQ(world.GetMix().treble < 0, isArmour) << name;
    }
}
