/*
 * Checks what a hit costs a soldier, depending on his flags, his seat and the spot that is struck.
 * Most tests recruit a soldier into a TestLevel, strike him through Actor::Damage and read the
 * loss as maxHealth - health. Two follow the seat itself, from entering and swapping to being
 * thrown out, alive or dead. Time passes only in TestLevel::Run, so whatever needs time, such as
 * recovering or getting up, has to be run before it is checked.
 */
#include "engine/content/Content.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "modes/GameModeBase.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "soldiers/body/ActiveRaggy.h"
#include "soldiers/body/Hitbox.h"
#include "support/PlayedLevel.h"
#include "support/Recruit.h"
#include "support/TestLevel.h"
#include "vehicles/Vehicle.h"

#include <gtest/gtest.h>

namespace
{
// All three cost the same 30 health, so a different loss in the tables below comes from what
// protects him.
constexpr DamageInfo shot{.healthDamage = 30, .balanceDamage = 60},
    piercing{.healthDamage = 30, .isPiercing = true},
    blast{.healthDamage = 30, .balanceDamage = 250, .isSplashDamage = true};

Vehicle& AddCar(const Vector3& place)
{
    return Instantiate(Content::Get<Vehicle>("tests/car"), {.position = place});
}
} // namespace

TEST(SoldierDamage, DependsOnWhatProtectsHim)
{
    struct Case
    {
        const char* what;
        void (*prepare)(Actor& actor);
        // Dealt one after another with no time run in between, so he can't recover from one before
        // the next.
        std::vector<DamageInfo> hits;
        float loss;
        bool falls;
    };
    // Four shots take 4 x 60 = 240 balance and 4 x 30 = 120 health, and he falls; a single blast
    // takes 250 balance at once. The hero would lose 90 without his armour, but loses 40. The dead
    // man stays at 600, not 630, and doesn't count as fallen over.
    const std::vector<Case> cases{
        {"he flinches", [](Actor&) {}, {shot}, 30, false},
        {"he loses his balance in the end", [](Actor&) {}, {shot, shot, shot, shot}, 120, true},
        {"he is thrown over", [](Actor&) {}, {blast}, 30, true},
        {"nothing harms him", [](Actor& actor) { actor.isInvulnerable = true; }, {shot, blast}, 0, false},
        {"heroes lose little at a time",
         [](Actor& actor) { actor.hasHeroArmor = true; },
         {shot, shot, blast},
         40,
         false},
        {"the dead feel nothing",
         [](Actor& actor) { actor.Damage({}, {.healthDamage = 600}); },
         {shot},
         600,
         false}};
    for (const Case& row : cases)
    {
        // A level for each row, so that neither flags nor wounds reach the next one.
        TestLevel level;
        Actor& actor = *Recruit::Add(0, {0, 0, 0}).actor;
        row.prepare(actor);
        for (const DamageInfo& hit : row.hits)
            actor.Damage({}, hit);
        EXPECT_EQ(actor.maxHealth - actor.health, row.loss) << row.what;
        EXPECT_EQ(actor.fallenOver, row.falls) << row.what;
    }
}

TEST(SoldierDamage, SeatsProtectAsTheyAreBuilt)
{
    struct Case
    {
        const char* what;
        int seat; // the first is enclosed
        bool directFire;
        DamageInfo hit;
        float loss;
    };
    for (const Case& row :
         {Case{"armour stops shots", 0, false, shot, 0},
          Case{"but not what pierces it", 0, false, piercing, 30},
          Case{"a window lets shots in", 0, true, shot, 30}, Case{"but no blast", 0, true, blast, 0},
          Case{"an open seat is no protection", 1, false, shot, 30}})
    {
        TestLevel level;
        Actor& actor = *Recruit::Add(0, {0, 0, 0}).actor;
        Vehicle& car = AddCar({3, 0, 0});
        car.seats[row.seat]->enclosedDamagedByDirectFire = row.directFire;
        ASSERT_TRUE(actor.EnterSeat(car.seats[row.seat]));
        // Damage also tells its caller whether the hit did anything: true for just those rows that
        // expect a loss.
        EXPECT_EQ(actor.Damage({}, row.hit), row.loss > 0) << row.what;
        EXPECT_EQ(actor.maxHealth - actor.health, row.loss) << row.what;
        // Only the open seat lets a hit shake him. The shot through the window costs 30 health,
        // yet his balance stays full.
        EXPECT_EQ(actor.balance < actor.maxBalance, row.seat == 1) << "inside he sits firmly";
    }
}

TEST(SoldierDamage, ShotsFindHisPartsWhereTheyAre)
{
    TestLevel level;
    Recruit& recruit = Recruit::Add(0, {0, 0, 0}, 90);
    recruit.stance = Stance::Crouch;
    TestLevel::Run(1);
    const auto high = Physics::Raycast({{0, 1.6f, -5}, {0, 0, 1}}, 10, Layer::Hitbox);
    EXPECT_FALSE(high) << "he ducks";
    // Crouching moves the head away from where it is when he stands, so the ray is aimed by the
    // animated bone, a little above its origin.
    const Vector3 head =
        recruit.actor->ragdoll->HumanBoneTransformAnimated(HumanBodyBones::Head).GetPosition();
    const auto hit = Physics::Raycast({{head.x, head.y + 0.12f, -5}, {0, 0, 1}}, 10, Layer::Hitbox);
    ASSERT_TRUE(hit);
    // The factor shows which part was struck, and the parent leads from there to the soldier who
    // has to bear the damage.
    EXPECT_EQ(hit->collider->FindComponent<Hitbox>()->multiplier, 4);
    EXPECT_EQ(hit->collider->FindComponent<Hitbox>()->parent, Ref<Hurtable>(recruit.actor));
}

TEST(Seat, ThrowsTheDeadOntoTheGround)
{
    TestLevel level;
    GameModeBase::instance->CancelInvoke(); // nobody brings him back
    Actor& actor = *Recruit::Add(0, {0, 0, 0}).actor;
    Vehicle& car = AddCar({3, 0, 0});
    ASSERT_TRUE(actor.EnterVehicle(car));
    car.rigidbody->SetVelocity({0, 0, 15});
    TestLevel::Run(0.1f);
    // Piercing, because an enclosed seat takes all the harm out of a plain shot and he would live.
    actor.Damage({}, {.healthDamage = 1000, .isPiercing = true});
    // 240 frames are four seconds. Each is checked, since hips that sink through the ground for a
    // moment may be back above it at the end.
    for (int frame = 0; frame < 240; ++frame)
    {
        TestLevel::Run(1 / 60.0f);
        ASSERT_GT(actor.hipRigidbody->GetPosition().y, 0) << "frame " << frame;
    }
    EXPECT_LT(actor.hipRigidbody->GetPosition().y, 0.5f);
}

TEST(Seat, TakesWhoMaySitThere)
{
    TestLevel level;
    Vehicle& car = AddCar({0, 0, 0});
    // The car has two seats. Driver and gunner fill them in this order, so the enemy has to ask
    // while one is still free: he is refused for his team, the third for want of room.
    Actor &driver = *Recruit::Add(0, {-3, 0, 0}, 0, "m4").actor,
          &gunner = *Recruit::Add(0, {3, 0, 0}, 0, "m4").actor, &third = *Recruit::Add(0, {3, 0, 3}).actor,
          &enemy = *Recruit::Add(1, {3, 0, -3}).actor;
    EXPECT_TRUE(driver.EnterVehicle(car));
    EXPECT_TRUE(driver.IsDriver());
    EXPECT_FALSE(driver.HasUnholsteredWeapon()) << "he needs his hands";
    EXPECT_FALSE(enemy.EnterVehicle(car)) << "it is taken, and nobody says that it worked";
    EXPECT_TRUE(gunner.EnterVehicle(car));
    EXPECT_TRUE(gunner.IsPassenger());
    EXPECT_TRUE(gunner.HasUnholsteredWeapon());
    EXPECT_FALSE(third.EnterVehicle(car)) << "it is full";
    TestLevel::Run(0.5f);
    EXPECT_LT(Distance(driver.Position(), car.seats[0]->GetTransform().GetPosition()), 0.01f);
    EXPECT_EQ(driver.hitboxColliders[0]->GetLayer(), Layer::SeatedHitbox);

    // The second argument decides what happens when the seat is taken: false gives up, true swaps
    // the two.
    EXPECT_FALSE(gunner.SwitchSeat(0, false)) << "somebody sits there";
    EXPECT_TRUE(gunner.SwitchSeat(0, true));
    EXPECT_TRUE(gunner.IsDriver());
    EXPECT_TRUE(driver.IsPassenger()) << "they have swapped";

    // After the swap the driver sits in seat 1, so he is the one who has to go.
    EXPECT_TRUE(third.EnterSeat(car.seats[1], true));
    EXPECT_FALSE(driver.IsSeated()) << "thrown out, and not let in again at once";
    EXPECT_FALSE(driver.CanEnterSeat());
    EXPECT_TRUE(driver.HasUnholsteredWeapon());
    gunner.LeaveSeat(false);
    third.LeaveSeat(false);
    Destroy(car.GetGameObject());
    // The refusal after being thrown out wears off within this time.
    TestLevel::Run(1.1f);
    EXPECT_TRUE(driver.CanEnterSeat());
    EXPECT_EQ(driver.hitboxColliders[0]->GetLayer(), Layer::Hitbox);
}

TEST(SoldierDamage, ThePlayerRecoversWhenNobodyHurtsHim)
{
    const PlayedLevel level;
    Actor& player = *Ref<Actor>(level.soldier);
    EXPECT_EQ(player.health, 180);
    player.Damage({}, {.healthDamage = 120});
    EXPECT_EQ(player.health, 60);
    // After nine seconds nothing has come back, and 1.1 seconds later everything has: recovery
    // starts late and is quick.
    TestLevel::Run(9);
    EXPECT_EQ(player.health, 60);
    TestLevel::Run(1.1f);
    EXPECT_EQ(player.health, 180);
    player.KnockOver({0, 100, 200});
    TestLevel::Run(7);
    EXPECT_FALSE(player.fallenOver);
    player.Damage({}, {.healthDamage = 200});
    EXPECT_TRUE(player.dead);
}
