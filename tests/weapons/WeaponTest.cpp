#include "weapons/Weapon.h"
#include "engine/math/Bounds.h"
#include "engine/platform/Log.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/World.h"
#include "soldiers/Fighter.h"
#include "support/Recruit.h"
#include "support/TestLevel.h"
#include "weapons/ThrowableWeapon.h"
#include "weapons/WeaponManager.h"
#include "weapons/projectiles/Projectile.h"

#include <gtest/gtest.h>

namespace
{
Weapon& GiveAtOnce(Fighter& soldier, const std::string& prefab)
{
    for (const Ref<WeaponEntry>& entry : WeaponManager::instance->weapons)
        if (entry->prefab->name == prefab)
            return *soldier.EquipNewWeaponEntry(entry, 0, true);
    throw std::runtime_error("there is no " + prefab);
}
} // namespace

TEST(Weapon, AllOfTheCatalogueWorkInASoldiersHands)
{
    TestLevel level;
    Fighter& soldier = Recruit::Add(0, {0, 0, -20}).GetFighter();
    LogRecorder log;
    for (const Ref<WeaponEntry>& entry : WeaponManager::instance->weapons)
    {
        if (entry->prefab->GetComponent<Weapon>().IsToggleable())
            continue; // the player's alone
        Weapon& weapon = *soldier.EquipNewWeaponEntry(entry, 0, true);
        TestLevel::Run(2);
        const int before = weapon.ammo + weapon.spareAmmo;
        for (int i = 0; i < 90; ++i)
        {
            weapon.Fire({0, 0.1f, 1}, false);
            TestLevel::Run(1 / 60.0f);
        }
        weapon.StopFire();
        if (weapon.configuration.ammo > 0 && !weapon.targetTracker)
        {
            EXPECT_LT(weapon.ammo + weapon.spareAmmo, before) << entry->prefab->name;
        }
    }
    TestLevel::Run(5);
    EXPECT_EQ(log.Count(LogKind::Exception) + log.Count(LogKind::Error), 0) << log.texts.back();
}

TEST(Weapon, NothingOfItHidesWhatItsSightPointsAt)
{
    const TestLevel level;
    for (const Ref<WeaponEntry>& entry : WeaponManager::instance->weapons)
    {
        const Weapon& weapon = entry->prefab->GetComponent<Weapon>();
        if (weapon.IsMeleeWeapon() || weapon.IsToggleable() || weapon.configuration.scopeAimObject ||
            IsA<ThrowableWeapon>(weapon))
            continue; // nobody looks along them
        const Transform& model = *weapon.thirdPersonTransform;
        const Vector3 eye = model.FindChild("Sight")->GetLocalPosition() + Vector3{0, 0.002f, -0.2f};
        Mesh& mesh = model.GetGameObject().GetComponent<MeshRenderer>().BakeMesh();
        for (const Mesh::Part& part : mesh.parts)
        {
            const Matrix into = Inverse(part.place);
            float distance = 0;
            EXPECT_TRUE(part.isDistant ||
                        !Bounds({}, Vector3::one).Raycast({into * eye, Normalize(into.z)}, distance))
                << entry->prefab->name << " has something " << part.color << " there";
        }
        DestroyNow(mesh);
    }
}

TEST(Weapon, ReloadsTakeWhatIsThere)
{
    struct Case
    {
        const char* what;
        int magazine, loaded, spare, most; // of one reload; 0: no such limit
        bool drops;
        int loadedAfter, spareAfter;
    };
    TestLevel level;
    Fighter& soldier = Recruit::Add(0, {0, 0, -20}).GetFighter(); // bots would help themselves
    for (const Case& row : {Case{"too little is left", 30, 12, 10, 0, false, 22, 0},
                            Case{"one reload has a limit", 30, 5, 50, 10, false, 15, 40},
                            Case{"the rest of the magazine goes back", 30, 12, 50, 0, true, 30, 32},
                            Case{"endless", 30, 1, -2, 0, false, 30, -2}})
    {
        Weapon& weapon = GiveAtOnce(soldier, "ak47");
        TestLevel::Run(1);
        weapon.configuration.ammo = row.magazine;
        weapon.ammo = row.loaded;
        weapon.spareAmmo = row.spare;
        weapon.configuration.useMaxAmmoPerReload = row.most > 0;
        weapon.configuration.maxAmmoPerReload = row.most;
        weapon.configuration.dropAmmoWhenReloading = row.drops;
        weapon.configuration.maxRemainingAmmoAfterDrop = 1;
        weapon.Reload();
        TestLevel::Run(weapon.configuration.reloadTime + 0.1f);
        EXPECT_EQ(weapon.ammo, row.loadedAfter) << row.what;
        EXPECT_EQ(weapon.spareAmmo, row.spareAfter) << row.what;
    }
}

TEST(Weapon, ShotsHitSoldiersAndSpareFriendsOfBots)
{
    struct Case
    {
        const char* what;
        int team;
        bool isHurt;
    };
    for (const Case& row : {Case{"an enemy", 1, true}, Case{"a friend of a bot", 0, false}})
    {
        TestLevel level;
        Fighter& shooter = Recruit::Add(0, {0, 0, -20}).GetFighter();
        Fighter& target = Recruit::Add(row.team, {0, 0, 0}).GetFighter();
        Weapon& weapon = GiveAtOnce(shooter, "kar98");
        TestLevel::Run(2);
        const Vector3 way = target.CenterPosition() - shooter.activeWeapon->CurrentMuzzle().GetPosition();
        weapon.configuration.spread = 0;
        weapon.Fire(Normalize(way), false);
        weapon.StopFire();
        TestLevel::Run(0.3f);
        EXPECT_EQ(target.health < target.maxHealth, row.isHurt) << row.what;
    }
}

TEST(WeaponManager, NamesAreKnownByStableNumbers)
{
    EXPECT_EQ(WeaponManager::HashName("abc"), 1099313834);
}
