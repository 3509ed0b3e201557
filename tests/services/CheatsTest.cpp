/*
 * Plays a level with simulated keys and checks the cheat panel and the golden wrench. Time passes
 * through Engine::Run and PlayedLevel::Hold, and what a switch or a blow has done is read from
 * soldiers, objects and statics afterwards. Switches are tried on and then off, so that the second
 * pass shows the usual behaviour with the same input.
 */
#include "support/Hands.h"
#include "support/PlayedLevel.h"

#include "core/SuperKey.h"
#include "engine/Engine.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "game/GameManager.h"
#include "modes/GameModeBase.h"
#include "services/panels/SuperKeyPanel.h"
#include "soldiers/Actor.h"
#include "weapons/SuperWrench.h"
#include "weapons/WeaponManager.h"

#include <gtest/gtest.h>

TEST(Cheats, AreThereForWhoeverAsksForThemAndForThePlayerAlone)
{
    const PlayedLevel level;
    SuperKeyPanel& panel = *World::Find<SuperKeyPanel>();
    Engine::Run(0.1f);
    EXPECT_FALSE(panel.canvas->IsEnabled());
    // A static, which outlives the level, so the test sets it back at its end.
    SuperKey::isOffered = true;
    Engine::Run(0.1f);
    EXPECT_TRUE(panel.canvas->IsEnabled());
    EXPECT_FALSE(panel.obj->IsActive());
    panel.OnClickSwitchOpen();
    EXPECT_TRUE(panel.obj->IsActive());

    // True means protected here: the same 1000 damage leaves the player alive and kills the enemy.
    panel.SetTakeDamage(true);
    Fighter& enemy = TestLevel::AddSoldier(1, {0, 0, 20});
    level.soldier->Damage(enemy, {.healthDamage = 1000});
    enemy.Damage(level.soldier, {.healthDamage = 1000});
    EXPECT_FALSE(level.soldier->dead);
    EXPECT_TRUE(enemy.dead);

    for (const bool isEndless : {true, false})
    {
        panel.SetInfiniteAmmo(isEndless);
        // The shot is the same in both passes; the ammo stays equal only while the cheat is on.
        const int before = level.soldier->activeWeapon->ammo;
        PlayedLevel::Hold(KeyCode::Mouse0, 0.3f);
        EXPECT_EQ(level.soldier->activeWeapon->ammo == before, isEndless);
    }
    for (const bool isFast : {true, false})
    {
        panel.SetFastMovement(isFast);
        const Vector3 start = level.soldier->Position();
        PlayedLevel::Hold(KeyCode::W, 1);
        EXPECT_EQ(Length(level.soldier->Position() - start) > 10, isFast);
    }
    for (const float speed : {5.0f, 1.0f})
    {
        GameManager::PauseGame(); // only then the mouse can reach the panel
        panel.SetFastTimeScale(speed > 1);
        Engine::Run(0.1f);
        // The chosen speed must not end the pause. It takes effect once the game goes on.
        EXPECT_EQ(Time::scale, 0);
        GameManager::UnpauseGame();
        Engine::Run(0.1f);
        EXPECT_EQ(Time::scale, speed);
    }
    panel.GameOver(1);
    EXPECT_EQ(GameModeBase::instance->winner, 1);
    panel.SetTakeDamage(false);
    SuperKey::isOffered = false;
}

TEST(Cheats, HandOutTheWholeCatalogueWithFullMagazines)
{
    const PlayedLevel level;
    SuperKeyPanel& panel = *World::Find<SuperKeyPanel>();
    const auto& weapons = WeaponManager::instance->weapons;
    // False steps backwards, and from the start that leads round to the last entry.
    panel.TestGiveEntryToPlayer(false);
    EXPECT_EQ(level.soldier->weapons[0]->weaponEntry, weapons.back());
    // One step more than there are weapons, to see the wrap. With three of them the indices are 0,
    // 1, 2 and 0 again.
    for (std::size_t i = 0; i <= weapons.size(); ++i)
    {
        panel.TestGiveEntryToPlayer(true);
        const Weapon& weapon = *level.soldier->weapons[0];
        EXPECT_EQ(weapon.weaponEntry, weapons[i % weapons.size()]);
        // Weapons without a magazine are left out, which also avoids dividing by zero. For the
        // others the spare ammo must fill whole magazines.
        if (weapon.spareAmmo > 0 && weapon.configuration.ammo > 0)
        {
            EXPECT_EQ(weapon.spareAmmo % weapon.configuration.ammo, 0) << weapon.weaponEntry->name;
        }
    }
}

TEST(GoldWrench, TurnsLooseThingsToGoldAndLeavesOthersAsTheyAre)
{
    for (const bool isLoose : {true, false})
    {
        const PlayedLevel level;
        level.soldier->EquipNewWeaponEntry(WeaponManager::GetWeaponEntryByName("黄金扳手"), 0, true);
        Engine::Run(1);
        GameObject& crate = GameObject::Create("Crate");
        crate.GetTransform().SetPosition({0, 1.4f, 1.6f});
        crate.AddComponent<BoxCollider>();
        MeshRenderer& look = crate.AddComponent<MeshRenderer>();
        Rigidbody& body = crate.AddComponent<Rigidbody>();
        // Without gravity the crate hangs where the blow will land, so any movement comes from the
        // wrench.
        body.useGravity = false;
        body.isKinematic = !isLoose;
        PlayedLevel::Hold(KeyCode::Mouse0, 0.1f);
        Engine::Run(0.5f);
        const SuperWrench& wrench = static_cast<const SuperWrench&>(*level.soldier->activeWeapon);
        EXPECT_EQ(look.Uses(*wrench.goldMaterial), isLoose);
        // The crate starts at z 1.6; only a loose one is knocked beyond 2.
        EXPECT_EQ(crate.GetTransform().GetPosition().z > 2, isLoose);
    }
}

TEST(GoldWrench, TurnsTheFallenToGoldUntilTheyComeBack)
{
    const PlayedLevel level;
    level.soldier->EquipNewWeaponEntry(WeaponManager::GetWeaponEntryByName("黄金扳手"), 0, true);
    Actor& enemy = static_cast<Actor&>(TestLevel::AddSoldier(1, {0, 0, 1}));
    const SuperWrench& wrench = static_cast<const SuperWrench&>(*level.soldier->weapons[0]);
    // Looks at the ragdoll's renderer anew on each call, as the material changes in between.
    const auto isGolden = [&] { return enemy.skinnedRendererRagdoll->Uses(*wrench.goldMaterial); };
    enemy.FallOver();
    Engine::Run(1.5f);
    // Aims after the fall, since the body no longer is where the enemy stood.
    KeyHands().LookAt(enemy.CenterPosition());
    PlayedLevel::Hold(KeyCode::Mouse0, 0.1f);
    Engine::Run(0.5f);
    EXPECT_TRUE(isGolden());
    enemy.KillSilently();
    Engine::Run(0.5f);
    enemy.SpawnAt({0, 0, 20}, {});
    Engine::Run(0.1f);
    // The ragdoll is used again for the next life, so spawning has to give it back its former
    // look.
    EXPECT_FALSE(isGolden());
}
