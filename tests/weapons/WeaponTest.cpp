/*
 * Tries the weapons of the catalogue in a soldier's hands, looks along their sights, and checks
 * the arithmetic of reloading and the hash of names. The first two tests walk through everything
 * that WeaponManager lists, so a newly added weapon is covered without a change here. The reload
 * test instead puts its own numbers into an ak47 before each reload.
 */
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
        // Magazine and spare rounds are counted together, because a reload during the burst moves
        // rounds from one to the other and would hide what was fired.
        const int before = weapon.ammo + weapon.spareAmmo;
        for (int i = 0; i < 90; ++i)
        {
            // Ninety frames of a sixtieth make 1.5 seconds with the trigger held. Weapons without
            // a magazine or with a target tracker needn't use up anything in that time, but they
            // too must run without errors.
            weapon.Fire({0, 0.1f, 1}, false);
            TestLevel::Run(1 / 60.0f);
        }
        weapon.StopFire();
        if (weapon.configuration.ammo > 0 && !weapon.targetTracker)
        {
            EXPECT_LT(weapon.ammo + weapon.spareAmmo, before) << entry->prefab->name;
        }
    }
    // What is still in flight or burning gets five more seconds, so that errors that come late are
    // counted too.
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
        // The eye is 20 cm behind the sight and 2 mm above it, so that the sight itself doesn't
        // block the view.
        const Vector3 eye = model.FindChild("Sight")->GetLocalPosition() + Vector3{0, 0.002f, -0.2f};
        Mesh& mesh = model.GetGameObject().GetComponent<MeshRenderer>().BakeMesh();
        for (const Mesh::Part& part : mesh.parts)
        {
            // Every part is treated as a box of size one that its matrix has put in place. Going
            // back through the inverse lets one unit box at the origin serve for all of them. The
            // direction is the image of the z axis and is normalized again, since the scale of the
            // part changes its length.
            const Matrix into = Inverse(part.place);
            float distance = 0;
            EXPECT_TRUE(part.isDistant ||
                        !Bounds({}, Vector3::one).Raycast({into * eye, Normalize(into.z)}, distance))
                << entry->prefab->name << " has something " << part.color << " there";
        }
        // The baked mesh is a separate object that this loop has to destroy, one for each weapon.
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
    // With a limit of 10, 5 loaded rounds become 15 and 50 spare ones 40. When the magazine is
    // dropped nothing is lost: 12 + 50 before equals 30 + 32 after. A spare count of -2 stands for
    // an endless supply and must not be reduced.
    for (const Case& row : {Case{"too little is left", 30, 12, 10, 0, false, 22, 0},
                            Case{"one reload has a limit", 30, 5, 50, 10, false, 15, 40},
                            Case{"the rest of the magazine goes back", 30, 12, 50, 0, true, 30, 32},
                            Case{"endless", 30, 1, -2, 0, false, 30, -2}})
    {
        Weapon& weapon = *TestLevel::Arm(soldier, "ak47");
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

TEST(WeaponManager, NamesAreKnownByStableNumbers)
{
    // A changed algorithm fails here, as numbers kept from earlier would then no longer match
    // their names.
    EXPECT_EQ(WeaponManager::HashName("abc"), 1099313834);
}
