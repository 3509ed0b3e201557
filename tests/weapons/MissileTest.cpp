/*
 * Follows guided missiles from the aim to the hit: locking on, diving, being shaken off, steering
 * by wire, and what the shooter and the target are shown. Ambush sets up the common scene, in
 * which the player keeps the aim button down from the start, so a test has only to let time pass
 * before it pulls the trigger. The spawned missile is caught by a listener on the launcher. Other
 * tests build their own scene, with a bot or a helicopter.
 */
#include "support/PlayedLevel.h"
#include "support/Recruit.h"
#include "support/TestWorld.h"

#include "engine/content/Content.h"
#include "engine/input/Input.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Instantiate.h"
#include "soldiers/Fighter.h"
#include "vehicles/TemplatePreparation.h"
#include "vehicles/Vehicle.h"
#include "weapons/TargetTracker.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponEntry.h"
#include "weapons/projectiles/TargetSeekingMissile.h"

#include <gtest/gtest.h>

namespace
{
/// The player with a launcher at his shoulder, and an enemy's car before him.
struct Ambush
{
    // A wallAt of 0 means no wall; otherwise it is the z of a box between the player at -60 and
    // the car at 50. With fromAbove the launcher is switched to its other fire mode.
    explicit Ambush(float wallAt = 0, bool fromAbove = false)
    {
        car = Instantiate(Content::Get<Vehicle>("tests/car"), {.position = Vector3{0, 0.3f, 50}});
        car->GetComponent<Rigidbody>().isKinematic = true;
        car->maxHealth = car->health = 2000;
        car->hasCountermeasures = true;
        Recruit::Add(1, {4, 0, 50}).GetFighter().EnterVehicle(*car);
        if (wallAt > 0)
            TestWorld::AddBox({0, 2, wallAt}, {20, 8, 0.5f});
        launcher = level.soldier->EquipNewWeaponEntry(Content::Get<WeaponEntry>("catalogue/aslm"), 0, true);
        if (fromAbove)
        {
            TestLevel::Run(2);
            launcher->SwitchFireMode();
            // From here on the reference means the sub-weapon, so the settings, the listener and
            // the tracker used later belong to the mode that really fires.
            launcher = launcher->GetActiveSubWeapon();
        }
        launcher->configuration.effUnarmored = Effectiveness::Yes;
        // The listener keeps a pointer to this object, so an Ambush must stay where it was built.
        launcher->onSpawnProjectiles.AddListener(*launcher, [this](const auto& spawned) {
            missile = ObjectCast<TargetSeekingMissile>(&*spawned.at(0));
        });
        Input::Press(KeyCode::Mouse1);
    }

    void Fire()
    {
        // The time to draw the weapon and the time to lock on follow each other; the extra second
        // is a margin.
        TestLevel::Run(launcher->configuration.unholsterTime + launcher->targetTracker->lockTime + 1);
        PlayedLevel::Hold(KeyCode::Mouse0, 0.1f);
    }

    // Declared first, the level exists before the constructor's body puts anything into it and is
    // destroyed after the references below.
    PlayedLevel level{"flat", {0, 0, -60}};
    Ref<Vehicle> car;
    Ref<Weapon> launcher;
    Ref<TargetSeekingMissile> missile;
};
} // namespace

TEST(Missile, IsFiredWhenTheTargetHasBeenInSightForLongEnough)
{
    struct Case
    {
        const char* what;
        float wallAt;
        bool locks;
    };
    for (const Case& row : {Case{"in the open", 0, true}, Case{"behind a wall", 20, false}})
    {
        Ambush ambush(row.wallAt);
        const TargetTracker& tracker = *ambush.launcher->targetTracker;
        // Half a second after the weapon is drawn, the target is seen but the lock isn't complete
        // yet.
        TestLevel::Run(ambush.launcher->configuration.unholsterTime + 0.5f);
        EXPECT_EQ(tracker.HasVehicleTarget(), row.locks) << row.what;
        EXPECT_FALSE(tracker.TargetIsLocked()) << row.what;
        TestLevel::Run(tracker.lockTime);
        EXPECT_EQ(tracker.TargetIsLocked(), row.locks) << row.what;
        EXPECT_EQ(ambush.car->IsBeingLocked(), row.locks) << row.what;
        // The trigger is pulled in both rows; behind the wall there is no lock and so no missile
        // may appear.
        PlayedLevel::Hold(KeyCode::Mouse0, 0.1f);
        EXPECT_EQ(static_cast<bool>(ambush.missile), row.locks) << row.what;
    }
}

TEST(Missile, DivesOnItsTargetUnlessThatEscapes)
{
    struct Case
    {
        const char* what;
        void (*escape)(Vehicle&); // a second after the launch
        bool isHit;
    };
    for (const Case& row : {Case{"it hits", [](Vehicle&) {}, true},
                            Case{"flares", [](Vehicle& car) { car.PopCountermeasures(); }, false},
                            Case{"nothing is left",
                                 [](Vehicle& car) {
                                     // The car dies and is removed in the same step, so the
                                     // missile in flight finds its target gone.
                                     car.Die({});
                                     DestroyNow(car.GetGameObject());
                                 },
                                 false}})
    {
        Ambush ambush(0, true);
        ambush.Fire();
        ASSERT_TRUE(ambush.missile) << row.what;
        float highest = 0, steepest = 0;
        // At most 15 seconds of flight. The missile may vanish or be switched off at any step, so
        // both are asked before it is touched.
        for (int frame = 0; frame < 900 && ambush.missile && ambush.missile->IsActiveAndEnabled(); ++frame)
        {
            if (frame == 60)
                row.escape(*ambush.car);
            TestLevel::Run(1 / 60.0f);
            highest = std::max(highest, ambush.missile->GetTransform().GetPosition().y);
            steepest = std::min(steepest, ambush.missile->GetTransform().GetForward().y);
        }
        // A destroyed car makes the reference empty and the whole expression false, which is what
        // the last row expects.
        EXPECT_EQ(ambush.car && ambush.car->health < ambush.car->maxHealth, row.isHit) << row.what;
        EXPECT_FALSE(ambush.car && ambush.car->IsBeingTrackedByMissile()) << row.what;
        if (row.isHit)
        {
            EXPECT_GT(highest, 15) << "it comes from above";
            // A forward y of -0.4 means that it points about 24 degrees downwards.
            EXPECT_LT(steepest, -0.4f);
        }
    }
}

TEST(Missile, FollowsTheAimOfWhoeverSteersItByWire)
{
    const PlayedLevel level{"flat", {0, 0, -60}};
    const Ref<Weapon> launcher =
        level.soldier->EquipNewWeaponEntry(Content::Get<WeaponEntry>("catalogue/wire"), 0, true);
    Ref<Projectile> missile;
    launcher->onSpawnProjectiles.AddListener(*launcher,
                                             [&](const auto& spawned) { missile = spawned.at(0); });
    Input::Press(KeyCode::Mouse1);
    TestLevel::Run(launcher->configuration.unholsterTime + 0.5f);
    PlayedLevel::Hold(KeyCode::Mouse0, 0.1f);
    TestLevel::Run(2);
    ASSERT_TRUE(missile);
    const Vector3 aim = level.soldier->controller->FacingDirection(),
                  way = missile->GetTransform().GetPosition() - level.soldier->CenterPosition();
    // The missile starts beside his eye, so it must have come onto his line of sight: 0.999 allows
    // some 2.6 degrees between the two directions.
    EXPECT_GT(Dot(Normalize(way), aim), 0.999f);
}

TEST(Missile, BotsSpendOneAtATime)
{
    const TestLevel level;
    const Ref<Vehicle> car =
        Instantiate(Content::Get<Vehicle>("tests/car"), {.position = Vector3{0, 0.3f, 70}});
    car->GetComponent<Rigidbody>().isKinematic = true;
    car->maxHealth = 1900;
    TemplatePreparation::SetupRecursiveLayer(car->GetTransform(), Layer::Vehicle);
    Recruit::Add(1, {4, 0, 70}).GetFighter().EnterVehicle(*car);
    Fighter& bot = TestLevel::AddSoldier(0, {0, 0, -60});
    Weapon& launcher = *TestLevel::Arm(bot, "aslm");
    launcher.configuration.effUnarmored = Effectiveness::Preferred;
    // With 20 rounds loaded, the pace isn't set by reloading but by the bot's own restraint.
    launcher.configuration.ammo = launcher.ammo = 20;
    int fired = 0;
    launcher.onFire.AddListener(launcher, [&] {
        ++fired;
        // Asked at the very moment of a shot: the missile before must have finished with the car
        // by then.
        EXPECT_FALSE(car->IsBeingTrackedByMissile());
    });
    for (int i = 0; i < 200; ++i)
    {
        // Mended every tenth of a second for 20 seconds, the car remains a target however often it
        // is hit.
        car->health = car->maxHealth;
        TestLevel::Run(0.1f);
    }
    EXPECT_GT(fired, 3);
}

TEST(Missile, ItsUserSeesWhichSoldierHeAimsAt)
{
    const PlayedLevel level{"flat", {0, 0, -60}};
    Fighter& enemy = Recruit::Add(1, {1, 0, 0}).GetFighter();
    Recruit::Add(1, {40, 0, 0});
    // Neither this soldier nor the one 40 to the side may draw the marker away from the enemy
    // almost straight ahead.
    Recruit::Add(1, {0, 0, -90}); // behind him
    const Ref<Weapon> launcher =
        level.soldier->EquipNewWeaponEntry(Content::Get<WeaponEntry>("catalogue/aslm"), 0, true);
    const Transform& marker = *launcher->GetTransform().FindChild("Soldier Lock/Marker");
    TestLevel::Run(launcher->configuration.unholsterTime + 0.5f);
    EXPECT_FALSE(marker.GetGameObject().IsActive());
    Input::Press(KeyCode::Mouse1);
    TestLevel::Run(1);
    EXPECT_TRUE(marker.GetGameObject().IsActive());
    EXPECT_NEAR(marker.GetPosition().x, 660, 10) << "on the closer one";
    enemy.KillSilently();
    // The other two are still alive, but out of his aim, so the marker has nobody to go to.
    TestLevel::Run(0.1f);
    EXPECT_FALSE(marker.GetGameObject().IsActive());
}

TEST(Missile, ItsTargetIsWarned)
{
    const PlayedLevel level{"flat", {0, 0, -60}};
    const Ref<Vehicle> helicopter =
        Instantiate(Content::Get<GameObject>("vehicles/attack-helicopter"), {.position = Vector3{0, 1, -50}})
            .GetComponent<Vehicle>();
    const Transform& warning = *helicopter->GetTransform().FindChild("Display/Gauges/Missile Warning");
    // The short run before each check gives the display time to follow the helicopter's state. In
    // none of the three states are both warnings lit.
    const auto expect = [&](bool isAimedAt, bool isChased, const char* when) {
        TestLevel::Run(0.05f);
        EXPECT_EQ(warning.FindChild("Aimed At")->GetGameObject().IsActive(), isAimedAt) << when;
        EXPECT_EQ(warning.FindChild("Missile")->GetGameObject().IsActive(), isChased) << when;
    };
    level.soldier->EnterVehicle(*helicopter);
    expect(false, false, "nobody does anything");
    helicopter->MarkAsBeingLocked();
    expect(true, false, "somebody aims");
    helicopter->AddTrackingMissile(Instantiate(Content::Get<GameObject>("projectiles/missile-air"))
                                       .GetComponent<TargetSeekingMissile>());
    expect(false, true, "it comes");
}
