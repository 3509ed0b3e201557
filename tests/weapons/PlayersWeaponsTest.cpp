/*
 * Drives the player's weapons through the keyboard and mouse and checks ammunition, animation
 * state and what can be seen of them. Most tests build a level, arm the player with Give, press
 * keys and let time run. Much of it is about interruptions: a fall, a death, a ladder or another
 * weapon comes in the middle of a motion, and nothing may be lost, doubled or left on screen.
 * Settings and loadouts that a test changes are changed before the action or spawn that reads
 * them.
 */
#include "support/PlayedLevel.h"
#include "support/Recruit.h"

#include "ai/ways/Ladder.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "engine/animation/Animator.h"
#include "engine/content/Content.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "player/FpsActorController.h"
#include "soldiers/Actor.h"
#include "ui/options/Options.h"
#include "weapons/CalderSword.h"
#include "weapons/NightVision.h"
#include "weapons/ThrowableWeapon.h"
#include "weapons/WeaponEntry.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <utility>

// What the player's weapons do depends on the events of their animations.

namespace
{
// Puts the weapon into the first slot and waits until it is drawn, so that the caller can fire or
// reload at once.
Weapon& Give(Fighter& soldier, const std::string& name)
{
    Weapon& weapon = *soldier.EquipNewWeaponEntry(Content::Get<WeaponEntry>("catalogue/" + name), 0, true);
    TestLevel::Run(weapon.configuration.unholsterTime + 0.3f);
    return weapon;
}
} // namespace

TEST(PlayersWeapons, AreLoadedShellByShellUntilSomethingInterferes)
{
    struct Case
    {
        const char* what;
        int missing;
        float seconds;
        void (*interfere)(Fighter&);
        int least, most; // shells loaded
    };
    // Six shells are missing in the interrupted rows, more than 1.6 seconds suffice for, so the
    // interruption surely falls into the loading. One to three may be in by then.
    for (const Case& row :
         {Case{"all", 4, 5, nullptr, 4, 4}, Case{"a single one takes little time", 1, 1.5f, nullptr, 1, 1},
          Case{"another weapon", 6, 1.6f, [](Fighter& actor) { actor.SwitchWeapon(1); }, 1, 3},
          Case{"a fall", 6, 1.6f, [](Fighter& actor) { actor.KnockOver({}); }, 1, 3}})
    {
        PlayedLevel level;
        Weapon& shotgun = Give(*level.soldier, "hunter");
        // The missing shells are taken away and not put back into the reserve, so loading only
        // moves shells and this sum must hold to the end.
        const int all = shotgun.ammo + shotgun.spareAmmo - row.missing;
        shotgun.ammo -= row.missing;
        const int loaded = shotgun.ammo;
        PlayedLevel::Hold(KeyCode::R, 0.05f);
        TestLevel::Run(row.seconds);
        if (row.interfere)
            row.interfere(*level.soldier);
        // No frame runs after the interference, so the reload has to be broken off within that
        // very call.
        EXPECT_FALSE(shotgun.reloading) << row.what;
        const int after = shotgun.ammo;
        EXPECT_GE(after, loaded + row.least) << row.what;
        EXPECT_LE(after, loaded + row.most) << row.what;
        // Long enough for a shell event of the abandoned motion to show itself if it still came.
        TestLevel::Run(6);
        EXPECT_EQ(shotgun.ammo, after) << row.what << ": nothing comes later";
        EXPECT_EQ(shotgun.ammo + shotgun.spareAmmo, all) << row.what << ": no shell is lost or won";
    }
}

TEST(PlayersWeapons, KeepTheirPaceWithFewPicturesAndWithMany)
{
    for (const int pictures : {20, 60, 200}) // a second
    {
        PlayedLevel level;
        Weapon& rifle = Give(*level.soldier, "ak47");
        const int all = rifle.ammo;
        Input::Press(KeyCode::Mouse0);
        // Two seconds whatever the rate: 40 frames of 0.05 seconds, or 400 of 0.005.
        for (int i = 0; i < 2 * pictures; ++i)
            World::RunFrame(1.0f / static_cast<float>(pictures));
        // With a cooldown of 0.1 this would be 20 shots. The tolerance covers the first shot,
        // which needs no wait, and the frame in which the last one falls.
        EXPECT_NEAR(all - rifle.ammo, 2 / rifle.configuration.cooldown, 1.2f) << pictures;
    }
}

TEST(PlayersWeapons, AreLoadedInMotionsAsLongAsOneFits)
{
    struct Case
    {
        const char* what;
        int loaded;
        std::vector<int> motions;
        int after;
    };
    // From 22 to 30 eight are missing: one motion of five, then three single ones. From 28 only
    // two are missing, so a motion of five doesn't fit and the rifle stays as it is.
    for (const Case& row :
         {Case{"five, then singly", 22, {1, 5}, 30}, Case{"too few are missing", 28, {5}, 28}})
    {
        PlayedLevel level;
        Weapon& rifle = Give(*level.soldier, "ak47");
        rifle.configuration.advancedReload = true;
        rifle.configuration.allowedReloads = row.motions;
        rifle.ammo = row.loaded;
        PlayedLevel::Hold(KeyCode::R, 0.05f);
        TestLevel::Run(3);
        EXPECT_FALSE(rifle.reloading) << row.what;
        EXPECT_EQ(rifle.ammo, row.after) << row.what;
    }
}

TEST(PlayersWeapons, AreLoadedInFullViewAlthoughTheLastShotCameInTheSameFrame)
{
    struct Case
    {
        const char* weapon;
        const char* motion;
        float seconds;
    };
    for (const Case& row :
         {Case{"ak47", "reload", 3}, Case{"kar98", "motion", 2}, Case{"hunter", "reload", 2}})
    {
        PlayedLevel level;
        Weapon& weapon = Give(*level.soldier, row.weapon);
        // No frame lies between the shot and the reload, so the animator gets both at once and
        // must still end up in the loading motion.
        weapon.Shoot(true);
        weapon.Reload();
        TestLevel::Run(0.1f);
        EXPECT_EQ(weapon.animator->GetStateName(), row.motion) << row.weapon;
        // Another animation is started in the middle of it; the loading must be completed all the
        // same.
        FpsActorController::instance->PlayCallAnimation();
        TestLevel::Run(row.seconds);
        EXPECT_FALSE(weapon.reloading) << row.weapon;
        EXPECT_TRUE(weapon.AmmoFull()) << row.weapon;
    }
}

TEST(PlayersWeapons, AreLoadedAsLongAsOneSeesIt)
{
    for (const char* const name : {"usp", "rpg7"})
    {
        PlayedLevel level;
        Weapon& weapon = Give(*level.soldier, name);
        weapon.ammo = 0;
        weapon.Reload();
        for (const bool isLoading : {true, false})
        {
            // The times add up: at 90 percent of the reload time it is still loading, at 105
            // percent it has finished. The flag and the animation must agree at both moments.
            TestLevel::Run(weapon.configuration.reloadTime * (isLoading ? 0.9f : 0.15f));
            EXPECT_EQ(weapon.reloading, isLoading) << name;
            EXPECT_EQ(weapon.animator->GetStateName() == "reload", isLoading) << name;
        }
    }
}

TEST(PlayersWeapons, AreLoadedAgainWhenEmptyIfHeWantsIt)
{
    for (const bool isWanted : {true, false})
    {
        PlayedLevel level;
        for (const Ref<OptionToggle>& option :
             Options::instance->GetGameObject().FindAllInChildren<OptionToggle>(true))
            if (option->id == OptionToggle::AutoReload)
                option->value = isWanted;
        Weapon& rifle = Give(*level.soldier, "ak47");
        rifle.ammo = 2;
        // Held long enough to fire both rounds. Whether a reload starts after them depends on the
        // option alone, as no other key is pressed.
        PlayedLevel::Hold(KeyCode::Mouse0, 0.6f);
        EXPECT_EQ(rifle.reloading, isWanted);
        TestLevel::Run(rifle.configuration.reloadTime + 0.2f);
        EXPECT_EQ(rifle.ammo, isWanted ? rifle.configuration.ammo : 0);
    }
}

TEST(PlayersWeapons, GiveWayToTheirScopeWhileHeAims)
{
    PlayedLevel level;
    const Weapon& rifle = Give(*level.soldier, "awp");
    const MeshRenderer& model = *rifle.thirdPersonTransform->GetGameObject().FindInChildren<MeshRenderer>();
    // Ends with the aim taken, so that the change of weapon below happens while the scope is
    // before his eye.
    for (const bool isAiming : {true, false, true})
    {
        (isAiming ? Input::Press : Input::Release)(KeyCode::Mouse1);
        TestLevel::Run(0.5f);
        EXPECT_EQ(rifle.configuration.scopeAimObject->IsActive(), isAiming);
        EXPECT_EQ(model.IsEnabled(), !isAiming);
    }
    level.soldier->SwitchWeapon(1);
    // Asked without a frame in between: the switch itself must put the scope away.
    EXPECT_FALSE(rifle.configuration.scopeAimObject->IsActive()) << "drawn again, it is before him";
    Input::Release(KeyCode::Mouse1);
}

TEST(PlayersWeapons, ChangeTheirSightWithoutALookAtTheWideView)
{
    PlayedLevel level;
    Give(*level.soldier, "barrett");
    Input::Press(KeyCode::Mouse1);
    TestLevel::Run(0.5f);
    // The same key leads to one sight and then back to the other.
    for (const float wanted : {7.0f, 12.0f})
    {
        Input::Press(KeyCode::LeftBracket);
        float widest = 0;
        for (int pictures = 0; pictures < 30; ++pictures)
        {
            TestLevel::Run(0);
            widest = std::max(widest, FpsActorController::instance->fpCamera->fieldOfView);
        }
        // The limit lies just above the wider of the two sights, so a single frame of the ordinary
        // view in between would break it.
        EXPECT_LE(widest, 12.1f);
        EXPECT_NEAR(FpsActorController::instance->fpCamera->fieldOfView, wanted, 0.1f);
        Input::Release(KeyCode::LeftBracket);
        // The key has to be seen as released for a frame before the next press counts.
        TestLevel::Run(0);
    }
}

TEST(PlayersWeapons, ShowTheirWarheadUntilItHasLeft)
{
    PlayedLevel level;
    Weapon& lance = Give(*level.soldier, "lunge");
    MeshRenderer& head = lance.GetTransform().FindChild("View/Gun/Model/Head")->GetComponent<MeshRenderer>();
    EXPECT_TRUE(head.IsEnabled());
    // Something else has hidden the head although it is still loaded, and the weapon must not show
    // it again by itself.
    head.SetEnabled(false); // as a scope does that takes the weapon's place
    TestLevel::Run(0.1f);
    EXPECT_FALSE(head.IsEnabled());
    lance.Hide(); // as on a ladder
    TestLevel::Run(0.1f);
    EXPECT_FALSE(head.IsEnabled());
    lance.Show();
    PlayedLevel::Hold(KeyCode::Mouse0, 0.1f);
    ASSERT_EQ(lance.ammo, 0);
    // Looks three times: after the shot, with the other weapon in hand, and after the loop with
    // this one drawn again.
    for (const int slot : {1, 0})
    {
        EXPECT_FALSE(head.IsEnabled());
        level.soldier->SwitchWeapon(slot);
        TestLevel::Run(0.5f);
    }
    EXPECT_FALSE(head.IsEnabled()) << "drawn again";
}

TEST(PlayersWeapons, HaveNoRocketBeforeTheNextIsLoaded)
{
    PlayedLevel level;
    Weapon& launcher = Give(*level.soldier, "rpg7");
    // Far longer than the test runs, so the rocket stays away until the reload is asked for.
    launcher.configuration.autoReloadDelay = 100; // he does it himself
    const MeshRenderer& rocket =
        launcher.GetTransform().FindChild("View/Gun/Model/Magazine")->GetComponent<MeshRenderer>();
    PlayedLevel::Hold(KeyCode::Mouse0, 0.1f);
    TestLevel::Run(3);
    EXPECT_FALSE(rocket.IsEnabled());
    launcher.Reload();
    TestLevel::Run(launcher.configuration.reloadTime);
    EXPECT_TRUE(rocket.IsEnabled());
}

TEST(PlayersWeapons, CoolWhileHeHoldsAnother)
{
    PlayedLevel level;
    Weapon& pistol = Give(*level.soldier, "pulse");
    PlayedLevel::Hold(KeyCode::Mouse0, 4);
    EXPECT_TRUE(pistol.isOverheating);
    level.soldier->SwitchWeapon(1);
    TestLevel::Run(5);
    level.soldier->SwitchWeapon(0);
    // Too short a time to cool in his hand; the heat must have gone during the five seconds when
    // it was put away.
    TestLevel::Run(0.1f);
    EXPECT_FALSE(pistol.isOverheating);
}

TEST(PlayersWeapons, AreAimedUntilTheNextClickIfHeWantsIt)
{
    PlayedLevel level;
    for (const Ref<OptionToggle>& option :
         Options::instance->GetGameObject().FindAllInChildren<OptionToggle>(true))
        if (option->id == OptionToggle::ToggleAim)
            option->value = true;
    for (const bool isAiming : {true, false})
    {
        // Each pass is a whole click, pressed and released, so the aim must outlast the release
        // and end with the second click.
        PlayedLevel::Hold(KeyCode::Mouse1, 0.1f);
        EXPECT_EQ(level.soldier->IsAiming(), isAiming);
    }
    level.soldier->Die({}, {}, false);
    // This click falls between death and return and must not be kept as a wish to aim.
    PlayedLevel::Hold(KeyCode::Mouse1, 0.1f);
    level.soldier->SpawnAt({}, {});
    TestLevel::Run(2);
    EXPECT_FALSE(level.soldier->IsAiming()) << "he clicked when he was dead";
}

TEST(PlayersWeapons, AreOutOfSightOnLaddersAlthoughHeHasJustAimed)
{
    PlayedLevel level;
    const Weapon& rifle = Give(*level.soldier, "awp");
    const MeshRenderer& model = *rifle.thirdPersonTransform->GetGameObject().FindInChildren<MeshRenderer>();
    Input::Press(KeyCode::Mouse1);
    TestLevel::Run(0.5f);
    EXPECT_TRUE(rifle.configuration.scopeAimObject->IsActive());
    Actor& climber = *Ref<Actor>(level.soldier);
    climber.GetOnLadder(GameObject::Create("Ladder").AddComponent<Ladder>());
    // The first pass has the aim button still down from before the ladder, the second has it
    // released. Neither the scope nor the rifle may appear in either.
    for (const bool isAiming : {true, false})
    {
        TestLevel::Run(0.5f);
        EXPECT_FALSE(rifle.configuration.scopeAimObject->IsActive());
        EXPECT_FALSE(model.IsEnabled()) << isAiming;
        Input::Release(KeyCode::Mouse1);
    }
    // The button is up by now, so it is the rifle that comes back and not its scope.
    climber.ExitLadder();
    TestLevel::Run(0.1f);
    EXPECT_TRUE(model.IsEnabled());
}

TEST(PlayersWeapons, ChangeTheirFireModeWhileHeAims)
{
    PlayedLevel level;
    Weapon& rifle = Give(*level.soldier, "awp");
    Weapon& launcher =
        Instantiate(*Content::Get<WeaponEntry>("catalogue/m320").prefab, {.parent = &rifle.GetTransform()})
            .GetComponent<Weapon>();
    rifle.AddSubWeapon(launcher); // as a script does
    TestLevel::Run(0.1f);
    EXPECT_EQ(rifle.alternativeWeapons.size(), 1u);
    Input::Press(KeyCode::Mouse1);
    TestLevel::Run(0.5f);
    // The aim button stays down during the change, so the launcher takes over the aim.
    PlayedLevel::Hold(KeyCode::H, 0.5f);
    EXPECT_TRUE(launcher.aiming);
    Input::Release(KeyCode::Mouse1);
    TestLevel::Run(0.5f);
    // The aim ended while the launcher was active, and the rifle's scope must have gone with it.
    EXPECT_FALSE(rifle.configuration.scopeAimObject->IsActive());

    Input::Press(KeyCode::Mouse1);
    TestLevel::Run(0.5f);
    // This second press leads back to the rifle in the same frame in which the aim ends. The rifle
    // must not come back with the aim it had before.
    Input::Press(KeyCode::H);
    Input::Release(KeyCode::Mouse1); // both at once
    TestLevel::Run(0.5f);
    Input::Release(KeyCode::H);
    EXPECT_FALSE(rifle.animator->GetBool("aim")) << "it is before his eye";
}

TEST(PlayersWeapons, AreLoweredOnlyWhileTheirFireModeHasNothingLeft)
{
    PlayedLevel level;
    Weapon& launcher = Give(*level.soldier, "aslm");
    launcher.ammo = launcher.spareAmmo = 0;
    // The rounds were taken away by hand, so the weapon has to be told before its posture can
    // follow.
    launcher.OnAmmoChanged();
    for (const char* const posture : {"empty", "hold", "empty"})
    {
        TestLevel::Run(1);
        EXPECT_EQ(launcher.animator->GetStateName(), posture);
        // Changes the mode after each look: the other mode still has its own rounds and is held
        // normally, and the way back finds the first one empty again.
        PlayedLevel::Hold(KeyCode::H, 0.1f);
    }
}

TEST(PlayersWeapons, ThrowOnceAPullAndAgainAfterAFall)
{
    PlayedLevel level;
    Weapon& grenades = Give(*level.soldier, "frag");
    const auto count = [&] { return grenades.ammo + grenades.spareAmmo; };
    const int all = count();

    Input::Press(KeyCode::Mouse0);
    TestLevel::Run(0.2f);
    // Only 0.2 seconds after the pull, the grenade is still in his hand. The button is released
    // while he lies, which must not throw it either.
    level.soldier->KnockOver({});
    Input::Release(KeyCode::Mouse0);
    TestLevel::Run(8); // he lies, gets up and draws it again
    EXPECT_EQ(count(), all) << "it has never left his hand";

    // Held for the whole 2.5 seconds, the button still gives a single throw.
    PlayedLevel::Hold(KeyCode::Mouse0, 2.5f);
    EXPECT_EQ(count(), all - 1);
    EXPECT_EQ(grenades.ammo, 1) << "the next one is in his hand";
    PlayedLevel::Hold(KeyCode::Mouse0, 0.1f);
    TestLevel::Run(1.5f);
    EXPECT_EQ(count(), all - 2) << "a short tap is enough";

    level.soldier->Die({}, {}, false);
    // Stands for the animation event that arrives after his death; it must not cost a grenade.
    static_cast<ThrowableWeapon&>(grenades).SpawnThrowable(); // its motion goes on until the frame ends
    EXPECT_EQ(count(), all - 2);
}

TEST(PlayersWeapons, LeaveHisHandWhateverHisFootDoes)
{
    PlayedLevel level;
    Weapon& grenades = Give(*level.soldier, "frag");
    // With the one in his hand that makes three: the throw mixed with a kick leaves two, and the
    // loop counts down to one and none.
    grenades.spareAmmo = 2;
    const auto isInHand = [&] {
        // The grenade is hidden by shrinking it, so its scale tells whether it can be seen.
        return grenades.GetTransform().FindChild("View/Gun")->GetLocalScale().x > 0.1f;
    };
    PlayedLevel::Hold(KeyCode::Mouse0, 0.1f);
    PlayedLevel::Hold(KeyCode::V, 0.1f);
    TestLevel::Run(1.5f);
    for (const int left : {1, 0})
    {
        EXPECT_TRUE(isInHand());
        PlayedLevel::Hold(KeyCode::Mouse0, 0.1f);
        // He has thrown, and the next one isn't drawn yet; a second later it must be there if any
        // is left.
        TestLevel::Run(0.4f);
        EXPECT_FALSE(isInHand());
        TestLevel::Run(1);
        EXPECT_EQ(grenades.ammo + grenades.spareAmmo, left);
        EXPECT_EQ(isInHand(), left > 0) << "the next one";
    }
    for (const char* const motion : {"kick", "call", "direct"})
    {
        // These motions move the same hand and might bring the model back, so every frame of them
        // is looked at and not just the end.
        grenades.animator->SetTrigger(std::string(motion));
        for (int pictures = 0; pictures < 60; ++pictures)
        {
            TestLevel::Run(0);
            EXPECT_FALSE(isInHand()) << "none is left to be seen " << motion;
        }
    }
}

TEST(PlayersWeapons, ExplodeOnceToldWhateverBecomesOfHim)
{
    struct Case
    {
        const char* when;
        void (*happens)(Fighter&);
    };
    for (const Case& row : {Case{"he takes his pistol", [](Fighter& soldier) { soldier.SwitchWeapon(1); }},
                            Case{"he falls over", [](Fighter& soldier) { soldier.KnockOver({}); }},
                            Case{"he dies", [](Fighter& soldier) { soldier.Die({}, {}, false); }}})
    {
        PlayedLevel level;
        int explosions = 0;
        Give(*level.soldier, "c4");
        ActorManager::OnExplosion(*level.soldier, [&](const ActorManager::Explosion&) { ++explosions; });
        // The first pull throws the charge and two seconds let it land; the pull below, with the
        // aim taken, gives the order to explode.
        PlayedLevel::Hold(KeyCode::Mouse0, 0.1f);
        TestLevel::Run(2);
        Input::Press(KeyCode::Mouse1);
        TestLevel::Run(0.3f);
        PlayedLevel::Hold(KeyCode::Mouse0, 0.05f);
        Input::Release(KeyCode::Mouse1);
        // The order has been given but not yet carried out. Whatever happens to him now, the
        // explosion must come between 0.1 and 0.5 seconds later, and just once.
        row.happens(*level.soldier);
        TestLevel::Run(0.1f);
        EXPECT_EQ(explosions, 0) << "a moment later";
        TestLevel::Run(0.4f);
        EXPECT_EQ(explosions, 1) << row.when;
    }
}

TEST(PlayersWeapons, GogglesAreWornBesideTheWeaponInHand)
{
    PlayedLevel level;
    const Ref<WeaponEntry> goggles = Content::Get<WeaponEntry>("catalogue/goggles");
    // An empty loadout with only two pieces of gear, so that the goggles come before the grenades
    // but can't be held. The grenades must be chosen.
    const LoadoutSet usual = std::exchange(CurrentBattle::instance->loadout, {});
    CurrentBattle::instance->loadout.gear1 = goggles;
    CurrentBattle::instance->loadout.gear2 = Content::Get<WeaponEntry>("catalogue/frag");
    level.soldier->SpawnAt({}, {});
    EXPECT_EQ(level.soldier->activeWeapon, level.soldier->weapons[3]) << "he has nothing else for his hands";
    CurrentBattle::instance->loadout = usual;
    level.soldier->SpawnAt({}, {});

    level.soldier->SwitchWeapon(1);
    const Ref<Weapon> pistol = level.soldier->activeWeapon;
    // Slot 4 is the one that the key 5 stands for, as slots count from 0.
    level.soldier->EquipNewWeaponEntry(goggles, 4, true);
    for (const bool isOn : {true, false})
    {
        PlayedLevel::Hold(KeyCode::Alpha5, 0.1f);
        TestLevel::Run(0.6f);
        EXPECT_EQ(NightVision::isEnabled, isOn);
        // The key puts the goggles on or takes them off and must leave the pistol in his hand.
        EXPECT_EQ(level.soldier->activeWeapon, pistol);
    }
    // The pistol that he held is replaced while he lies, so on getting up he needs another weapon
    // than the one he had.
    level.soldier->KnockOver({});
    level.soldier->EquipNewWeaponEntry(goggles, 1, true);
    TestLevel::Run(6);
    EXPECT_EQ(level.soldier->activeWeapon, level.soldier->weapons[0]) << "they have taken the pistol's place";
}

TEST(PlayersWeapons, GogglesThatHeBringsAlongReplaceTheUsualOnes)
{
    PlayedLevel level;
    const auto press = [] {
        PlayedLevel::Hold(KeyCode::N, 0.1f);
        TestLevel::Run(0.6f);
        return NightVision::isEnabled;
    };
    EXPECT_TRUE(press());
    // He dies with the goggles on, so the effect is still active when he comes back with a pair of
    // his own.
    level.soldier->Die({}, {}, true);
    const LoadoutSet usual = CurrentBattle::instance->loadout;
    CurrentBattle::instance->loadout.gear3 = Content::Get<WeaponEntry>("catalogue/goggles");
    level.soldier->SpawnAt({}, {});
    // The loadout is read by the spawn, so it can be put back at once and doesn't reach later
    // tests.
    CurrentBattle::instance->loadout = usual;
    TestLevel::Run(0.1f);
    EXPECT_FALSE(NightVision::isEnabled) << "the key would never take them off";
    // Had the old effect stayed on, this first press and the next would come out the wrong way
    // round.
    EXPECT_TRUE(press());
    EXPECT_FALSE(press());
}

TEST(PlayersWeapons, AChargeWithTheSwordCarriesWhoeverIsInItsWay)
{
    PlayedLevel level("flat", {0, 0, -30});
    Fighter& enemy = Recruit::Add(1, {0, 0, -12}).GetFighter();
    auto& sword = static_cast<CalderSword&>(
        *level.soldier->EquipNewWeaponEntry(Content::Get<WeaponEntry>("catalogue/calder"), 0, true));
    TestLevel::Run(2);
    Input::Press(KeyCode::LeftShift);
    Input::Press(KeyCode::W);
    // He starts 18 away from the enemy and gets up to four seconds to reach him; the loop ends at
    // the first hit.
    for (int i = 0; i < 40 && !sword.HasSkeweredActor(); ++i)
        TestLevel::Run(0.1f);
    ASSERT_TRUE(sword.HasSkeweredActor());
    TestLevel::Run(0.5f);
    EXPECT_TRUE(enemy.isDeactivated) << "he hangs on the blade";

    // The end of the sprint lets the enemy go: he acts for himself again, has lost at least 200
    // health and lies ahead of the player, not behind.
    Input::Release(KeyCode::LeftShift);
    TestLevel::Run(0.3f);
    EXPECT_FALSE(sword.HasSkeweredActor());
    EXPECT_FALSE(enemy.isDeactivated);
    EXPECT_LE(enemy.health, enemy.maxHealth - 200);
    EXPECT_GT(enemy.Position().z, level.soldier->Position().z);
}
