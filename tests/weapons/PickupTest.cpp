/*
 * Lets the player walk into pickups and checks what he gets: who may take a weapon and from how
 * far, how much ammunition comes with it, when an ammunition bag is used up, and how secret
 * weapons enter the catalogue. Pickups are made by Put and mostly moved onto the player
 * afterwards. The weapon he then holds is known by the name of its prefab.
 */
#include "support/PlayedLevel.h"

#include "battle/ActorManager.h"
#include "engine/content/Content.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Instantiate.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponManager.h"
#include "weapons/pickups/WeaponPickup.h"

#include <gtest/gtest.h>

namespace
{
GameObject& Put(const std::string& pickup, const Vector3& place)
{
    return Instantiate(Content::Get<GameObject>("pickups/" + pickup), {.position = place});
}

// He must have a weapon in hand, and it must come from an entry; neither is checked here.
std::string GetHeld(const Fighter& soldier)
{
    return soldier.activeWeapon->weaponEntry->prefab->name;
}
} // namespace

TEST(WeaponPickup, IsTakenByTheLivingPlayerWhoWalksIntoIt)
{
    struct Case
    {
        const char* what;
        Vector3 place;
        bool isDead, isTaken;
    };
    // The rows lie on both sides of the limits: a height of 1.9 is within reach and 2.1 isn't, 0.6
    // to the side is and 1.05 isn't.
    for (const Case& row :
         {Case{"beside him", {0.6f, 0, 0}, false, true},
          Case{"at the height of his head", {0.5f, 1.9f, 0}, false, true},
          Case{"above him", {0.5f, 2.1f, 0}, false, false}, Case{"too far away", {1.05f, 0, 0}, false, false},
          Case{"he is dead", {0, 0, 0}, true, false}})
    {
        PlayedLevel level;
        if (row.isDead)
            level.soldier->Damage({}, {.healthDamage = 1000});
        // Made far below the ground, so that it can't be taken before its entry is set.
        const Ref<WeaponPickup> pickup = Put("weapon", {0, -50, 0}).FindInChildren<WeaponPickup>();
        pickup->entry = Content::Get<WeaponEntry>("catalogue/awp");
        pickup->GetTransform().SetPosition(level.soldier->Position() + row.place);
        TestLevel::Run(0.5f);
        EXPECT_EQ(!pickup->GetGameObject().IsActive(), row.isTaken) << row.what;
        // GetHeld needs a weapon in hand, so it is asked only while he lives.
        if (!row.isDead)
        {
            EXPECT_EQ(GetHeld(*level.soldier) == "awp", row.isTaken) << row.what;
        }
    }
}

TEST(WeaponPickup, BringsWholeMagazines)
{
    struct Case
    {
        int spare, magazine;
        float share;
        int given;
    };
    // Half of 90 rounds is one and a half magazines of 30 and brings two, 60 rounds. 50 rounds are
    // two and a half magazines of 20 and bring two, 40 rounds. Nothing remains nothing, even
    // doubled.
    for (const Case& row : {Case{90, 30, 0.5f, 60}, Case{50, 20, 1, 40}, Case{0, 30, 2, 0}})
    {
        PlayedLevel level;
        GameObject& prefab =
            Instantiate(Content::Get<GameObject>("weapons/m4"), {.position = Vector3{0, -50, 0}});
        prefab.GetComponent<Weapon>().configuration.ammo = row.magazine;
        prefab.GetComponent<Weapon>().configuration.spareAmmo = row.spare;
        WeaponEntry& entry = *new WeaponEntry;
        entry.prefab = prefab;
        const Ref<WeaponPickup> pickup = Put("weapon", {0, -50, 0}).FindInChildren<WeaponPickup>();
        pickup->entry = entry;
        pickup->spareAmmoMultiplier = row.share;
        pickup->GetTransform().SetPosition(level.soldier->Position());
        TestLevel::Run(0.1f);
        EXPECT_EQ(level.soldier->activeWeapon->spareAmmo, row.given) << row.spare;
    }
}

TEST(AmmoBoxReserve, WaitsUntilItIsOfUse)
{
    PlayedLevel level;
    Weapon& rifle = *level.soldier->activeWeapon;
    const Ref<GameObject> bag = Put("ammo-reserve", level.soldier->Position() + Vector3{0, 0.5f, 0});
    // Keeps the bag on him and stops as soon as it has been used up, which empties the reference.
    const auto follow = [&](float seconds) {
        for (float passed = 0; passed < seconds && bag; passed += 0.1f)
        {
            bag->GetTransform().SetPosition(level.soldier->Position() + Vector3{0, 0.3f, 0});
            TestLevel::Run(0.1f);
        }
    };
    follow(1.5f);
    ASSERT_TRUE(bag) << "he needs nothing";
    // Now he lacks something, and the same bag that was ignored for 1.5 seconds must go at once.
    rifle.spareAmmo = 0;
    follow(0.3f);
    EXPECT_FALSE(bag);
    EXPECT_GT(rifle.spareAmmo, 0);
}

TEST(SecretWeapons, AreFoundOnceAndJoinTheCatalogue)
{
    for (const auto& [pickup, weapon] : {std::pair{"sword", "calder"}, std::pair{"rail", "coil"}})
    {
        PlayedLevel level;
        // The unlock and the additions to the catalogue outlive a level. They are cleared before
        // the count, so that one more weapon means this one, and again at the end for the tests
        // that follow.
        Preferences::Delete("sword unlock");
        WeaponManager::ClearContentModWeapons();
        const std::size_t known = WeaponManager::instance->allWeapons.size();
        Put(pickup, level.soldier->Position() + Vector3{0, 0, 1.2f});
        TestLevel::Run(0.5f);
        EXPECT_EQ(GetHeld(*level.soldier), weapon);
        EXPECT_EQ(WeaponManager::instance->allWeapons.size(), known + 1) << weapon;
        EXPECT_NE(level.soldier->activeWeapon->weaponEntry->nameHash, -1) << "it can be chosen later";
        Preferences::Delete("sword unlock");
        WeaponManager::ClearContentModWeapons();
    }
}
