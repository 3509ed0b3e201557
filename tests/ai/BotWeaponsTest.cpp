/*
 * Puts bots into small scenes and checks which weapon they hold, when they fire and whom they aim
 * at. Each test builds a TestLevel, adds a bot and some recruits, and lets time pass with
 * TestLevel::Run before it looks at ammo, activeWeapon or target. Enemies are often made
 * invulnerable, so that a shot doesn't end the scene before the check. Distances and times are
 * chosen close to the rules' limits, so changing one may change what a test shows.
 */
#include "support/Recruit.h"
#include "support/TestLevel.h"
#include "support/TestWorld.h"

#include "ai/bots/AiActorController.h"
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "engine/content/Content.h"
#include "game/GameManager.h"
#include "modes/GameModeBase.h"
#include "soldiers/Actor.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponEntry.h"
#include "weapons/WeaponManager.h"

#include <gtest/gtest.h>

TEST(BotWeapons, ALoadedOneGoesBeforeABetterOneThatIsEmpty)
{
    const TestLevel level;
    Fighter& bot = TestLevel::AddSoldier(0, {0, 0, -60});
    const Ref<Weapon> rifle = TestLevel::Arm(bot, "ak47"),
                      pistol = bot.EquipNewWeaponEntry(Content::Get<WeaponEntry>("catalogue/usp"), 1, false);
    Actor& enemy = *Recruit::Add(1, {0, 0, -40}, 180).actor;
    AiActorController& mind = *ActorManager::FindBot(bot);

    rifle->ammo = 0;
    mind.SwitchToEffectiveWeapon(enemy);
    EXPECT_EQ(bot.activeWeapon, pistol);
    pistol->ammo = 0;
    mind.SwitchToEffectiveWeapon(enemy);
    EXPECT_EQ(bot.activeWeapon, rifle) << "both have to be loaded";
    // Both are empty now, so the rule above would choose the rifle. Only the reloading that has
    // begun keeps him at the pistol.
    bot.SwitchWeapon(1);
    pistol->Reload(true);
    ASSERT_TRUE(pistol->reloading);
    mind.SwitchToEffectiveWeapon(enemy);
    EXPECT_EQ(bot.activeWeapon, pistol) << "he ends what he has begun";
}

TEST(BotWeapons, LoadingIsEndedWhenTheTargetIsGone)
{
    const TestLevel level;
    Fighter& bot = TestLevel::AddSoldier(0, {0, 0, -60});
    TestLevel::Arm(bot);
    // Goes into place 0 as well, so the bot has a launcher in both places and no rifle to fall
    // back on.
    bot.EquipNewWeaponEntry(Content::Get<WeaponEntry>("catalogue/rpg7"), 0, false);
    const Ref<Weapon> launcher =
        bot.EquipNewWeaponEntry(Content::Get<WeaponEntry>("catalogue/m320"), 1, true);
    TestLevel::Run(1.5f);
    bot.SwitchWeapon(1);
    launcher->ammo = 0;
    launcher->Reload(true);
    ASSERT_TRUE(launcher->reloading);
    ActorManager::FindBot(bot)->DropTarget();
    EXPECT_EQ(bot.activeWeapon, launcher);
    EXPECT_TRUE(launcher->reloading);
}

TEST(BotWeapons, ALauncherIsOnlyPutAwayWhenAllStaysQuiet)
{
    const TestLevel level;
    Fighter& bot = TestLevel::AddSoldier(0, {0, 0, -60});
    const Ref<Weapon> rifle = TestLevel::Arm(bot, "ak47"),
                      launcher =
                          bot.EquipNewWeaponEntry(Content::Get<WeaponEntry>("catalogue/m320"), 1, true);
    Recruit& enemy = Recruit::Add(1, {0, 0, -10}, 180);
    enemy.actor->isInvulnerable = true;
    TestLevel::Run(1);
    bot.SwitchWeapon(1);
    // The target is dropped, but the enemy still stands 50 metres away, so the launcher stays in
    // his hands.
    ActorManager::FindBot(bot)->DropTarget();
    EXPECT_EQ(bot.activeWeapon, launcher);
    // Now nobody is left, and within 8 seconds he takes the rifle again.
    enemy.actor->Die({}, {}, true);
    TestLevel::Run(8);
    EXPECT_EQ(bot.activeWeapon, rifle);
}

TEST(BotWeapons, WhatExplodesIsKeptFromComrades)
{
    struct Case
    {
        const char* what;
        float comrade; // metres from the enemy
        bool isUrgent, fires;
    };
    // The middle rows have the same 14 metres and differ only in urgency, which turns the no into
    // a yes. At 5 metres urgency doesn't help.
    for (const Case& row :
         {Case{"nobody is near", 25, false, true}, Case{"somebody might be hurt", 14, false, false},
          Case{"but the enemy takes a place", 14, true, true},
          Case{"somebody would be hurt", 5, true, false}})
    {
        const TestLevel level;
        Fighter& bot = TestLevel::AddSoldier(0, {60, 0, -40});
        TestLevel::Arm(bot, "m320");
        Actor& enemy = *Recruit::Add(1, {60, 0, 0}, 180).actor;
        enemy.isInvulnerable = true;
        Recruit::Add(0, {60 + row.comrade, 0, 0});
        if (row.isUrgent)
            enemy.MarkHighPriorityTarget(10);
        TestLevel::Run(2);
        const auto suits = ActorManager::FindBot(bot)->GetEffectivenessAgainst(enemy);
        EXPECT_EQ(suits != EvaluatedWeaponEffectiveness::No, row.fires) << row.what;
    }
}

TEST(BotWeapons, WhatExplodesIsNotSentCloselyPastComrades)
{
    const TestLevel level;
    Fighter& bot = TestLevel::AddSoldier(0, {60, 0, -60});
    const Ref<Weapon> launcher = TestLevel::Arm(bot, "m320");
    Recruit::Add(1, {60, 0, 0}, 180).actor->isInvulnerable = true;
    // Halfway to the enemy and one metre beside the line of fire.
    const Vector3 comrade = Recruit::Add(0, {61, 0, -30}).actor->Position();
    const int loaded = launcher->ammo;
    // Short steps, so the bot is still about where he fired from when the loop sees the ammo drop.
    // It waits for at most a minute.
    for (int i = 0; i < 600 && launcher->ammo == loaded; ++i)
        TestLevel::Run(0.1f);
    ASSERT_LT(launcher->ammo, loaded) << "he steps aside until he can";
    // Splits the way to the comrade into a part along the line of fire and a part across it. From
    // the starting place these are 30 and 1 metres, which would fail, so he has to move before he
    // fires.
    const Vector3 line = Normalize(Vector3(60, 0, 0) - bot.Position()), to = comrade - bot.Position();
    EXPECT_TRUE(Dot(to, line) < 4 || Length(ToGround(to - line * Dot(to, line))) > 1.7f)
        << "unless he has come up to him";
}

TEST(BotWeapons, WhoIsSentToRepairBringsTheTool)
{
    const TestLevel level;
    Actor& bot = ActorManager::instance->CreateAIActor(0);
    // The same bot is equipped ten times, so that one lucky choice can't pass.
    for (int i = 0; i < 10; ++i)
    {
        GameModeBase::instance->SpawnBotActor(bot, {}, {LoadoutType::Repair, WeaponDistance::Any});
        EXPECT_TRUE(bot.hasRepairTool);
    }
}

TEST(BotWeapons, NobodyCarriesWhatHisTeamLacks)
{
    const TestLevel level;
    TeamInfo& blue = GameManager::instance->teamInfo.team[0];
    const Ref<WeaponEntry> rifle = blue.availableWeapons[0],
                           grenade = Content::Get<WeaponEntry>("catalogue/frag");
    blue.availableWeapons = {rifle, grenade};
    // Called after the list was cut down to two, so that the bots' choice is made from the new
    // one.
    WeaponManager::instance->SetupAiWeaponEntries(WeaponManager::instance->allWeapons);
    Actor& bot = ActorManager::instance->CreateAIActor(0);
    for (int i = 0; i < 50; ++i)
    {
        GameModeBase::instance->SpawnBotActor(bot, {}, {});
        ASSERT_TRUE(bot.weapons[0]);
        // Places may be empty, except for the first, which was checked above.
        for (const Ref<Weapon>& weapon : bot.weapons)
            EXPECT_TRUE(!weapon || blue.IsWeaponEntryAvailable(weapon->weaponEntry))
                << weapon->weaponEntry->name;
    }
}

TEST(BotWeapons, NobodyFiresSoonerThanHeCanReact)
{
    for (const int difficulty : {0, 2, 1}) // the last one is the usual one
    {
        const TestLevel level;
        AiActorController::LoadParameters(difficulty);
        // Read after LoadParameters, which changes these static numbers for all bots.
        const float reaction = AiActorController::PARAMETERS.REACTION_TIME;
        Fighter& bot = TestLevel::AddSoldier(0, {0, 0, -10});
        const Ref<Weapon> rifle = TestLevel::Arm(bot, "ak47");
        TestLevel::Run(2);
        // The enemy appears only when the bot has settled, so his reaction time starts here. He
        // must hold his fire until 0.02 seconds before it ends and have fired 2 seconds later.
        Recruit::Add(1, {}, 180).actor->isInvulnerable = true;
        const int loaded = rifle->ammo;
        TestLevel::Run(reaction - 0.02f);
        EXPECT_EQ(rifle->ammo, loaded) << "difficulty " << difficulty;
        TestLevel::Run(2);
        EXPECT_LT(rifle->ammo, loaded) << "difficulty " << difficulty;
    }
}

TEST(BotWeapons, HeStaysWithWhomHeHasInHisSights)
{
    const TestLevel level;
    Fighter& bot = TestLevel::AddSoldier(0, {0, 0, -60});
    TestLevel::Arm(bot, "ak47");
    Recruit &left = Recruit::Add(1, {-8, 0, 0}, 180), &right = Recruit::Add(1, {8, 0, 0}, 180);
    for (const Recruit* const enemy : {&left, &right})
        enemy->actor->isInvulnerable = true;
    TestLevel::Run(2);
    // A reference to the bot's own field, so it follows his changes. The copy below keeps the
    // first choice to compare with.
    const Ref<Actor>& target = ActorManager::FindBot(bot)->target;
    ASSERT_TRUE(target);
    const Ref<Actor> first = target;

    for (int i = 0; i < 4; ++i)
    {
        Recruit& nearer = first == left.actor ? right : left;
        // The other enemy walks two metres towards the bot and back again. From about 60.5 metres
        // that makes him some two metres nearer, which is not enough to change the target.
        nearer.way = {nearer.actor->Position() + Vector3(0, 0, i % 2 ? 2 : -2)};
        TestLevel::Run(1);
        EXPECT_EQ(target, first) << "the other one is hardly nearer";
    }

    // A wall halfway hides both enemies. The target is kept after 0.8 seconds and gone after 2.8.
    TestWorld::AddBox({0, 0, -30}, {100, 10, 1});
    TestLevel::Run(0.8f);
    EXPECT_EQ(target, first) << "he may come out again at once";
    TestLevel::Run(2);
    EXPECT_FALSE(target);
}

TEST(BotWeapons, NobodyIsMadeOutByAGlimpse)
{
    const TestLevel level;
    const Ref<AiActorController> guard = ActorManager::FindBot(TestLevel::AddSoldier(0, {0, 0, -20}));
    guard->ActivateSlowTargetDetection(0.4f);
    Recruit::Add(1, {0, 0, 0}, 180);
    // Waits for up to 4 seconds, since being noticed takes time in this mode.
    for (int times = 0; times < 40 && !guard->target; ++times)
        TestLevel::Run(0.1f);
    EXPECT_TRUE(guard->target);
    TestWorld::AddBox({0, 0, -10}, {100, 10, 1});
    TestLevel::Run(2);
    // Losing sight of him must leave the slow mode on, so the next enemy isn't noticed at once
    // either.
    EXPECT_TRUE(guard->slowTargetDetection);
    EXPECT_FALSE(guard->target);
}
