/*
 * Plays one turn of the campaign through the real menus: start anew, research, recruit, move,
 * defend against the enemy's attack in a battle, return, and continue from the save. Each step
 * relies on the screen that the step before it opened, so the order of taps can't be changed
 * freely. Most checks compare the printed board, where a level shows its owner, its battalions
 * and, if there are any, how many of them have already acted.
 */
#include "battle/ActorManager.h"
#include "battle/GameModeParameters.h"
#include "campaign/ConquestCampaign.h"
#include "campaign/LevelClickable.h"
#include "campaign/screens/StartBattleUi.h"
#include "engine/Engine.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "game/GameManager.h"
#include "modes/GameModeBase.h"
#include "player/FpsActorController.h"
#include "services/TaskSystem.h"
#include "support/CommandRoom.h"
#include "support/Hands.h"
#include "weapons/WeaponManager.h"

namespace
{
// Loads the main menu afresh and gives it three seconds before the first tap, so it serves both
// for the first visit and for coming back later.
void OpenCampaignPage(const CommandRoom& player)
{
    Preferences::SetText("Greeted", "yes"); // or the news would cover the menu
    Scene::Load("MainMenu");
    Engine::Run(3);
    player.Tap("Main Menu/Home page/Safe/Battle");
    player.Tap("Main Menu/Play page/Map panel/Safe/Other battles/Campaign");
}

// Asks what team 0 may carry just now, which differs between a campaign battle and an ordinary
// one.
bool HasWeapon(const std::string& name)
{
    return GameManager::instance->teamInfo.team[0].IsWeaponEntryAvailable(
        WeaponManager::GetWeaponEntryByName(name));
}

// Runs the game a second at a time until the condition holds. It is tested before each step, so
// one that already holds costs no time. After 120 seconds it throws, which ends the whole test; a
// failed ASSERT would only leave this helper.
template <class Condition>
void WaitFor(const Condition& condition, const char* what)
{
    constexpr int longest = 120; // seconds
    for (int seconds = 0; !condition(); ++seconds)
    {
        if (seconds == longest)
            throw std::runtime_error(std::string("in vain one waits for ") + what);
        Engine::Run(1);
    }
}
} // namespace

TEST(Campaign, IsPlayedFromTheMenuToABattleAndBack)
{
    for (const bool usesFingers : {false, true})
    {
        CommandRoom player;
        player.usesFingers = usesFingers;
        // There has to be an old campaign, or New would start without asking and the dialog below
        // would not appear.
        CommandRoom::MakeState({"Village 0 3"}).SerializeAutoSave();
        OpenCampaignPage(player);
        player.Tap("Main Menu/Campaign page/Safe/New");
        ASSERT_TRUE(GameManager::IsInMainMenu()) << "another one would be lost";
        KeyHands().Press("Dialog/Sheet/Answers/Yes");
        Engine::Run(0.7f);

        player.Tap("Room HUD/Safe/Infantry");
        player.Tap("Infantry Technology/Safe/Tree/Card(Clone)/Unlock"); // the first one
        EXPECT_TRUE(CampaignBase::cachedState->teamTechStatus[0].HasTechId("assault"));
        player.Tap("Infantry Technology/Safe/Close");

        player.Tap("Room HUD/Safe/Map");
        player.Tap("BlueHq/"); // recruits
        EXPECT_EQ(CommandRoom::Print("BlueHq"), "BlueHq 0 3");
        player.Tap("Village");
        player.Tap("Lighthouse");
        player.Tap("Lighthouse/");
        EXPECT_EQ(CommandRoom::Print("Lighthouse"), "Lighthouse 0 1 1");
        player.Tap("Map HUD/Safe/End Turn");
        WaitFor(StartBattleUi::IsOpen, "the enemy's attack");

        const Ref<LevelClickable> attacked = ConquestCampaign::Get().GetAttackDestination();
        // Copied before the battle, for comparison after it: a defence that holds must leave the
        // level as it was.
        const std::string level = attacked->GetGameObject().name, before = CommandRoom::Print(level);
        const std::array<int, 2> battalions = ConquestCampaign::Get().CountBattalions();
        // Must be replaced before Start is tapped, which loads the scene.
        attacked->sceneName = "content:tests/scenes/front"; // which loads sooner
        player.Tap("Start Battle/Safe/Buttons/Row/Start");
        WaitFor([] { return GameManager::instance->ingame; }, "the battle");
        const GameModeParameters& battle = GameManager::GameParameters();
        EXPECT_TRUE(battle.useConquestRules);
        EXPECT_FALSE(battle.usesMutators) << "these change battles of one's own";
        EXPECT_EQ(battle.conquestBattalions, battalions);
        EXPECT_EQ(ActorManager::instance->actors.size(), 60u);
        EXPECT_TRUE(HasWeapon("Mp5冲锋枪")) << "it was researched";
        EXPECT_FALSE(HasWeapon("AWP狙击步枪"));
        // Read before the loadout is closed, since closing it is what counts as joining a battle.
        const int joined = TaskSystem::ins->tasks.at(1).taskSave.progress;
        FpsActorController::instance->CloseLoadout();
        EXPECT_EQ(TaskSystem::ins->tasks.at(1).taskSave.progress, joined + 1) << "a battle like any other";
        Engine::Run(1);
        GameModeBase::instance->Win(0);
        // The result is in the save as soon as the battle is won, before the way back to the
        // campaign begins.
        EXPECT_TRUE(CampaignState::Deserialize(CampaignState::GetAutoSavePath()).battleResult);
        WaitFor([] { return !!World::Find<ConquestCampaign>(); }, "the way home");
        EXPECT_EQ(CommandRoom::Print(level), before) << "it was held";
        EXPECT_TRUE(HasWeapon("AWP狙击步枪")) << "ordinary battles have everything";

        WaitFor([] { return ConquestCampaign::IsPlayerTurn() || StartBattleUi::IsOpen(); },
                "the end of the turn");
        // The enemy may attack several times in one turn. Each time the dialog must first be seen
        // to close; otherwise the next wait would be satisfied by the same dialog, still open.
        while (StartBattleUi::IsOpen())
        {
            player.Tap("Start Battle/Safe/Buttons/Row/Auto");
            WaitFor([] { return !StartBattleUi::IsOpen(); }, "the end of the battle");
            WaitFor([] { return ConquestCampaign::IsPlayerTurn() || StartBattleUi::IsOpen(); }, "his turn");
        }
        // Noted before leaving, to be compared with what Continue reads back from the file.
        const int gold = CampaignBase::GetResources(0).GetAvailable(ResourceType::Gold);
        player.Tap("Map HUD/Safe/Back");
        player.Tap("Room HUD/Safe/Menu");

        CampaignBase::cachedState.reset(); // as if the game had been started anew
        OpenCampaignPage(player);
        player.Tap("Main Menu/Campaign page/Safe/Continue");
        EXPECT_EQ(CampaignBase::GetResources(0).GetAvailable(ResourceType::Gold), gold);
        EXPECT_EQ(CampaignBase::cachedState->turnNumber, 1);
        EXPECT_EQ(CommandRoom::Print("BlueHq"), "BlueHq 0 3");
    }
}
