/*
 * Fires real weapons in small levels and checks where the shots end, what they cost and how many
 * projectiles exist. Most tests arm a recruit, wait until the weapon is ready, change its
 * configuration and then pull the trigger through ShootOnce, while others let a bot or the
 * player's mouse button do it. Results are read from the health of targets, from listeners on the
 * weapon's events or from the counts of the projectile pool. The waits matter, as a weapon that is
 * still being drawn isn't ready to fire.
 */
#include "support/PlayedLevel.h"
#include "support/Recruit.h"
#include "support/TestWorld.h"

#include "engine/content/Template.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponEntry.h"
#include "weapons/projectiles/Projectile.h"
#include "weapons/projectiles/ProjectilePoolManager.h"

#include <gtest/gtest.h>

#include <limits>

namespace
{
// Pulls and releases the trigger without a frame in between, so that holding it can't add further
// shots. The direction may have any length but zero, as it is normalized here.
void ShootOnce(Weapon& weapon, const Vector3& direction = Vector3::forward)
{
    weapon.Fire(Normalize(direction), false);
    weapon.StopFire();
}

// Takes the weapon that the soldier holds and sets its basic spread to zero, so that a single shot
// goes exactly where it is aimed. The gain from follow-up shots is left alone, and the soldier
// must be armed already.
Weapon& GetSteadyWeapon(const Recruit& soldier)
{
    Weapon& weapon = *soldier.GetFighter().activeWeapon;
    weapon.configuration.spread = 0;
    return weapon;
}
} // namespace

TEST(Shot, GoesAsFarAsItMay)
{
    struct Case
    {
        const char* what;
        const char* weapon;
        int team; // of the one in its way; the shooter is a blue bot
        float metres;
        float wallAt; // metres from the muzzle; 0: there is none
        const char* wallTag;
        bool isHurt;
    };
    for (const Case& row :
         {Case{"an enemy", "kar98", 1, 20, 0, "", true},
          Case{"a friend nearby is spared", "kar98", 0, 60, 0, "", false},
          Case{"a friend beyond 100 m isn't", "kar98", 0, 110, 0, "", true},
          Case{"a wall", "kar98", 1, 20, 5, "", false},
          Case{"the edge of his own cover", "kar98", 1, 20, 0.6f, "", true},
          Case{"a plate", "kar98", 1, 20, 18.5f, "Piercable", false},
          Case{"a plate, with a shot that pierces it", "barrett", 1, 20, 18.5f, "Piercable", true}})
    {
        const TestLevel level;
        const Recruit& shooter = Recruit::Add(0, {0, 0, -55}, 0, row.weapon);
        Fighter& target = Recruit::Add(row.team, {0, 0, -55 + row.metres}).GetFighter();
        Weapon& weapon = GetSteadyWeapon(shooter);
        TestLevel::Run(weapon.configuration.unholsterTime + 0.5f);
        // Measured only after the weapon is drawn, because the muzzle moves with the soldier's
        // pose. The wall is placed from this point, which makes wallAt the true distance that the
        // shot travels to its middle.
        const Vector3 muzzle = shooter.GetFighter().activeWeapon->CurrentMuzzle().GetPosition();
        if (row.wallAt > 0)
            TestWorld::AddBox(muzzle + Vector3{0, 0, row.wallAt}, {6, 6, 0.2f}).GetGameObject().tag =
                row.wallTag;
        // The lead is added to the line from the muzzle to the centre of the target. With no
        // spread left, a miss can then only come from what stands in between or from the rules
        // about friends.
        ShootOnce(weapon,
                  weapon.GetLead(muzzle, target.CenterPosition(), {}) + target.CenterPosition() - muzzle);
        TestLevel::Run(0.5f);
        EXPECT_EQ(target.health < target.maxHealth, row.isHurt) << row.what;
    }
}

TEST(Shot, DoesntLeaveAWallThroughWhichTheMuzzlePokes)
{
    for (const std::string name : {"ak47", "wire"}) // the latter follows the player's aim from its muzzle on
        for (const bool isBehindWall : {false, true})
        {
            PlayedLevel level;
            Fighter& enemy = Recruit::Add(1, {0, 0, 6}).GetFighter();
            if (isBehindWall)
                TestWorld::AddBox({0, 1.5f, 0.6f}, {6, 3, 0.05f});
            Weapon& weapon = *TestLevel::Arm(*level.soldier, name);
            weapon.configuration.spread = 0;
            TestLevel::Run(weapon.configuration.unholsterTime + 0.5f);
            PlayedLevel::Hold(KeyCode::Mouse0, 0.3f);
            TestLevel::Run(0.3f);
            // The run without a wall shows that the same aim does hurt the enemy. Without it, the
            // run behind the wall could pass just because the shot went astray.
            EXPECT_EQ(enemy.health == enemy.maxHealth, isBehindWall) << name;
        }
}

TEST(Shot, NeverHappensWhenAScriptConsumesIt)
{
    const TestLevel level;
    Weapon& weapon = *Recruit::Add(0, {}, 0, "gatling").GetFighter().activeWeapon;
    // With a charge time, one short pull of the trigger might not fire at all, and the test
    // couldn't tell that from a consumed shot.
    weapon.configuration.useChargeTime = false;
    TestLevel::Run(3);
    int projectiles = 0;
    // The listener holds this by reference, so clearing it later lets the next shot through
    // without removing the listener.
    bool isPrevented = true;
    weapon.onFireScriptable.AddListener(weapon, [&] {
        if (isPrevented)
            weapon.onFireScriptable.Consume();
    });
    weapon.onSpawnProjectiles.AddListener(weapon,
                                          [&](const auto& spawned) { projectiles += spawned.size(); });

    // The consumed shot must cost no ammunition and spawn nothing. The same pull is then repeated
    // with consent and takes exactly one round, which shows that the script alone had stopped it.
    const int loaded = weapon.ammo;
    ShootOnce(weapon);
    EXPECT_EQ(weapon.ammo, loaded);
    EXPECT_EQ(projectiles, 0);
    EXPECT_GT(weapon.heat, 0) << "it heats all the same";

    isPrevented = false;
    TestLevel::Run(1);
    ShootOnce(weapon);
    EXPECT_EQ(weapon.ammo, loaded - 1);
    EXPECT_EQ(projectiles, 1);
}

TEST(Shot, TakesTheMuzzlesInTurnAndWidensTheNextOne)
{
    const TestLevel level;
    WeaponEntry& entry = *new WeaponEntry;
    // Builds on the ak47 and overrides only its list of muzzles. The paths lead to the three
    // children added below, whose names are single digits, so that the listener can write down
    // which one was current by appending its name.
    entry.prefab = ReadTemplate(R"({ "use": "weapons/ak47",
        "components": { "Weapon": { "configuration": {
            "muzzles": ["#View/Gun/Model/0", "#View/Gun/Model/1", "#View/Gun/Model/2"] } } },
        "children": [ { "name": "View", "children": [ { "name": "Gun", "children": [ { "name": "Model",
            "children": [ { "name": "0" }, { "name": "1" }, { "name": "2" } ] } ] } ] } ] })",
                                "three muzzles");
    Weapon& weapon = *Recruit::Add(0, {}).GetFighter().EquipNewWeaponEntry(entry, 0, true);
    TestLevel::Run(2);
    WeaponConfiguration& configuration = weapon.configuration;
    weapon.ammo = 10;
    // Before any shot the spread is 0.01. The first shot adds 0.02 and gives 0.03; the second
    // would bring the gain to 0.04, but it is held at 0.03, which gives 0.04 in all.
    configuration.spread = 0.01f;
    configuration.followupSpreadGain = 0.02f;
    configuration.followupMaxSpreadHip = 0.03f;

    std::string order;
    weapon.onFire.AddListener(weapon, [&] { order += weapon.CurrentMuzzle().GetGameObject().name; });
    std::vector<float> spreads{weapon.GetCurrentSpreadMagnitude()};
    for (int i = 0; i < 3; ++i)
    {
        ShootOnce(weapon);
        spreads.push_back(weapon.GetCurrentSpreadMagnitude());
        TestLevel::Run(0.12f);
    }
    EXPECT_EQ(order, "102");
    EXPECT_FLOAT_EQ(spreads[0], 0.01f);
    EXPECT_FLOAT_EQ(spreads[1], 0.03f);
    EXPECT_FLOAT_EQ(spreads[2], 0.04f) << "there is a limit";
}

TEST(ProjectilePool, HasAnEndWhateverAWeaponSays)
{
    const TestLevel level;
    Weapon& weapon = GetSteadyWeapon(Recruit::Add(0, {0, 0, -55}, 0, "kar98"));
    // Asks for the largest number of projectiles that an int can hold. The shot has to end at 5000
    // of them rather than exhaust the memory or run without end.
    weapon.configuration.projectilesPerShot = std::numeric_limits<int>::max();
    TestLevel::Run(weapon.configuration.unholsterTime + 0.5f);
    ShootOnce(weapon);
    EXPECT_EQ(World::FindAll<Projectile>().size(), 5000u);
}

TEST(ProjectilePool, GrowsToWhatIsInFlightAndGetsEachShotBackOnce)
{
    const TestLevel level;
    ProjectilePoolManager& pools = *ProjectilePoolManager::instance;
    const GameObject& prefab =
        *Recruit::Add(0, {}, 0, "ak47").GetFighter().activeWeapon->configuration.projectilePrefab;
    ASSERT_TRUE(ProjectilePoolManager::IsPooledPrefab(prefab));
    const int before = pools.CountWaiting();
    for (int i = 0; i < 7; ++i)
    {
        // The three odd ones are sent down from a height of 2 m and end on the ground; the four
        // even ones climb and must come back without that. Both ways of ending have to return a
        // projectile to the pool.
        const bool hitsTheGround = i % 2;
        ProjectilePoolManager::InstantiateProjectile(
            prefab, {20, 2, 0}, Quaternion::LookRotation({0, hitsTheGround ? -1.0f : 0.5f, 1}))
            .StartTravelling();
    }
    // Seven are in flight and the pool has made one more: before + 1 - 7 is before - 6. Once all
    // have returned, before + 1 are waiting; a projectile returned twice would make it more, a
    // lost one less.
    EXPECT_EQ(pools.CountWaiting(), before - 6);
    TestLevel::Run(3);
    EXPECT_EQ(pools.CountWaiting(), before + 1);
}

TEST(Shot, OfABotPassesHisComradeAndNothingBehindHim)
{
    struct Case
    {
        const char* what;
        bool hasWall;
        float enemy; // metres ahead
    };
    for (const Case& row : {Case{"an enemy right behind him", false, 7}, Case{"one farther away", false, 15},
                            Case{"one behind a wall", true, 10}})
    {
        const TestLevel level;
        Recruit& bot = Recruit::Add(0, {0, 0, 0}, 0, "ak47");
        const Fighter& comrade = Recruit::Add(0, {0, 0, 5}).GetFighter();
        Fighter& enemy = Recruit::Add(1, {0, 0, row.enemy}).GetFighter();
        // So much health keeps him alive under a second of fire, and any loss shows that a shot
        // arrived.
        enemy.health = 10000;
        if (row.hasWall)
        {
            // The wall stands a metre behind the comrade. Shots that pass through him must still
            // be stopped by it, so sparing a friend may not mean ignoring everything farther along
            // the path.
            GameObject& wall = GameObject::Create("Wall");
            wall.GetTransform().SetPosition({0, 2, 6});
            wall.GetTransform().SetLocalScale({10, 4, 0.4f});
            wall.AddComponent<BoxCollider>();
        }
        TestLevel::Run(1);
        bot.fires = true;
        TestLevel::Run(1);
        EXPECT_EQ(enemy.health < 10000, !row.hasWall) << row.what;
        EXPECT_EQ(comrade.health, comrade.maxHealth) << row.what;
    }
}
