/*
 * Checks the rules of the campaign map by clicking levels as a player would and reading the board
 * afterwards. Clicks on levels only plan a move. CommitPlayerMove carries it out, or opens the
 * battle dialog if the destination is defended, and ResolveBattleResult then settles who stands
 * where. Each room starts from a board given as text: name, owner (-1 for nobody), battalions and,
 * if not zero, how many have already acted.
 */
#include "battle/GameModeParameters.h"
#include "campaign/ConquestCampaign.h"
#include "campaign/LevelClickable.h"
#include "campaign/SoldierMiniature.h"
#include "campaign/screens/LevelHighlightPanel.h"
#include "campaign/screens/StartBattleUi.h"
#include "engine/Engine.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Text.h"
#include "game/GameManager.h"
#include "support/CommandRoom.h"

#include <array>

TEST(Conquest, BattalionsMoveAsTheRulesSay)
{
    struct Case
    {
        const char* what;
        // Each click on a level of one's own picks one more battalion there, and a click on a
        // connected level makes it the destination.
        std::vector<std::string> before, clicks, after;
    };
    // In the row with three at most, Village gives three for Lighthouse and then Crossing is
    // clicked. Its battalion takes the place of one from Village, so two leave Village, one leaves
    // Crossing, and Lighthouse reads 0 3 3. A level has room for three: with two at BlueHq only
    // one more gets in, however many were picked. Crossing spares whoever arrives only if it was
    // held before; "0 1" means he may still act, "0 1 1" that he may not.
    for (const Case& row : {
             Case{"an empty level is taken by moving in",
                  {"Village 0 2"},
                  {"Village", "Lighthouse"},
                  {"Village 0 1", "Lighthouse 0 1 1"}},
             Case{"so is an empty one of the enemy's",
                  {"Village 0 1", "Lighthouse 1 0"},
                  {"Village", "Lighthouse"},
                  {"Lighthouse 0 1 1"}},
             Case{
                 "there is no way", {"Village 0 1"}, {"Village", "OldTown"}, {"Village 0 1", "OldTown -1 0"}},
             Case{"whoever has acted stays",
                  {"Village 0 2 1"},
                  {"Village", "Village", "Lighthouse"},
                  {"Village 0 1 1", "Lighthouse 0 1 1"}},
             Case{"three go at most, and the last click counts",
                  {"Village 0 3", "Crossing 0 2"},
                  {"Village", "Village", "Village", "Lighthouse", "Crossing"},
                  {"Village 0 1", "Crossing 0 1", "Lighthouse 0 3 3"}},
             Case{"no more come than there is room for",
                  {"Village 0 3", "BlueHq 0 2"},
                  {"Village", "Village", "Village", "BlueHq"},
                  {"Village 0 2", "BlueHq 0 3 1"}},
             Case{"nobody comes to a full level",
                  {"Village 0 1", "BlueHq 0 3"},
                  {"Village", "BlueHq"},
                  {"Village 0 1", "BlueHq 0 3"}},
             Case{"the last free place changes hands",
                  {"Village 0 1", "Quarry 0 1", "BlueHq 0 2"},
                  {"Village", "BlueHq", "Quarry"},
                  {"Village 0 1", "Quarry 0 0", "BlueHq 0 3 1"}},
             Case{"whoever reaches the crossing first may go on",
                  {"Lighthouse 0 2", "Crossing 0 0"},
                  {"Lighthouse", "Crossing"},
                  {"Lighthouse 0 1", "Crossing 0 1"}},
             Case{"not where one has only just arrived",
                  {"Lighthouse 0 2"},
                  {"Lighthouse", "Crossing"},
                  {"Lighthouse 0 1", "Crossing 0 1 1"}},
         })
    {
        const CommandRoom room(CommandRoom::MakeState(row.before));
        ConquestCampaign& rules = ConquestCampaign::Get();
        for (const std::string& level : row.clicks)
            rules.OnLevelClicked(CommandRoom::Find(level));
        rules.CommitPlayerMove();
        // Comes after the commit to show that cancelling takes back only what is still planned.
        rules.CancelMove();
        for (const std::string& level : row.after)
            EXPECT_EQ(CommandRoom::Print(level.substr(0, level.find(' '))), level) << row.what;
        // None of these moves meets a defender, so none may start a battle.
        EXPECT_FALSE(StartBattleUi::IsOpen()) << row.what;
    }
}

TEST(Conquest, NothingHidesThePlacesFromWhichOthersCouldJoin)
{
    // Filled from a first room, which is closed again before the second is built with one
    // battalion of team 0 on each level, so that any level can send somebody to its neighbours.
    std::vector<std::string> everywhere;
    {
        const CommandRoom room;
        for (const Ref<LevelClickable>& level : CampaignBase::instance->levels)
            everywhere.push_back(level->GetGameObject().name + " 0 1");
    }
    const CommandRoom room(CommandRoom::MakeState(everywhere));
    room.Tap("Room HUD/Safe/Map");
    ConquestCampaign& rules = ConquestCampaign::Get();
    // Gives the screen a moment to arrange itself, then looks at the spot of each connected level.
    // If any part of the interface is found there, it would catch the click meant for that level.
    const auto checkNeighbours = [](const LevelClickable& level, const char* what) {
        Engine::Run(0.1f);
        for (const Ref<LevelClickable>& other : level.GetConnectedLevels())
            EXPECT_FALSE(Pointers::FindAt(CommandRoom::FindOnScreen(other->GetGameObject().name)))
                << other->displayName << " beside " << level.displayName << ", " << what;
    };
    for (const Ref<LevelClickable>& level : rules.levels)
    {
        level->ShowFocusInfo();
        checkNeighbours(*level, "whose card is open");
        level->HideInfo();
        // A neighbour is picked first and then this level, which makes it the destination of a
        // planned move and shows whatever belongs to that.
        rules.OnLevelClicked(*level->GetConnectedLevels()[0]);
        rules.OnLevelClicked(*level);
        checkNeighbours(*level, "to which somebody shall go");
        // Clears the plan, or the next level would start with somebody already picked.
        rules.CancelMove();
    }
}

TEST(Conquest, ABattleEndsAsItsResultSays)
{
    struct Case
    {
        const char* what;
        BattleResult result;
        std::vector<std::string> after;
    };
    // Three battalions attack two. Counts in a result are limited to those who took part: 9
    // survivors become 3, and -4 is no harm to the winner. A result without counts leaves the
    // winner all three. After a draw the attackers are gone and both defenders stay.
    for (const Case& row : {
             Case{"who wins moves in with those who are left",
                  {0, true, {2, 0}},
                  {"Lighthouse 0 0", "Crossing 0 0", "Chapel 0 2 2"}},
             Case{"who loses is dead, and the defender stays with the rest",
                  {1, true, {0, 1}},
                  {"Lighthouse 0 0", "Crossing 0 0", "Chapel 1 1"}},
             Case{"without counts the winner keeps everybody", {0}, {"Lighthouse 0 0", "Chapel 0 3 3"}},
             Case{"a draw is the defender's", {BattleResult::DRAW}, {"Lighthouse 0 0", "Chapel 1 2"}},
             Case{"nobody comes back from a battle stronger",
                  {0, true, {9, -4}},
                  {"Lighthouse 0 0", "Chapel 0 3 3"}},
         })
    {
        const CommandRoom room(CommandRoom::MakeState({"Lighthouse 0 2", "Crossing 0 1", "Chapel 1 2"}));
        ConquestCampaign& rules = ConquestCampaign::Get();
        // Crossing is clicked after the destination, so it joins the attack that Lighthouse has
        // begun with two.
        for (const char* const level : {"Lighthouse", "Lighthouse", "Chapel", "Crossing"})
            rules.OnLevelClicked(CommandRoom::Find(level));
        // Chapel is defended, so nobody moves yet; the dialog opens and the result is handed in
        // directly.
        rules.CommitPlayerMove();
        ASSERT_TRUE(StartBattleUi::IsOpen()) << row.what;
        rules.ResolveBattleResult(row.result);
        for (const std::string& level : row.after)
            EXPECT_EQ(CommandRoom::Print(level.substr(0, level.find(' '))), level) << row.what;
    }
}

TEST(Conquest, AutomaticBattlesFavourWhoeverIsStronger)
{
    struct Case
    {
        int attackers, defenders, chance; // in percent
    };
    for (const Case& row : {Case{1, 1, 13}, Case{2, 1, 89}, Case{2, 2, 9}, Case{3, 2, 55}, Case{3, 3, 8}})
    {
        const CommandRoom room(CommandRoom::MakeState(
            {"Lighthouse 0 " + std::to_string(row.attackers), "Chapel 1 " + std::to_string(row.defenders)}));
        ConquestCampaign& rules = ConquestCampaign::Get();
        // One click for each attacker, since a click picks a single battalion.
        for (int i = 0; i < row.attackers; ++i)
            rules.OnLevelClicked(CommandRoom::Find("Lighthouse"));
        rules.OnLevelClicked(CommandRoom::Find("Chapel"));
        rules.CommitPlayerMove();
        // Enough for the tolerance below: near 50 percent, 4000 tries scatter by about 0.8 points,
        // so 3 points are almost four times that.
        constexpr int tries = 4000;
        int won = 0;
        for (int i = 0; i < tries; ++i)
        {
            // Only returns a result and leaves the board alone, so the same attack can be fought
            // again and again.
            const BattleResult result = rules.AutoBattle();
            won += result.winningTeam == 0;
            // The teams are 0 and 1, so 1 - winningTeam is the loser. He must have nobody left,
            // and the winner at least one.
            EXPECT_EQ(result.remainingBattalions[1 - result.winningTeam], 0);
            EXPECT_GT(result.remainingBattalions[result.winningTeam], 0);
        }
        EXPECT_NEAR(won * 100.0 / tries, row.chance, 3) << row.attackers << " against " << row.defenders;
    }
}

TEST(Conquest, AnAttackDoesntTakeAClickThatWasMeantForSomethingElse)
{
    const CommandRoom room(CommandRoom::MakeState({"Lighthouse 0 2", "Chapel 1 1"}));
    StartBattleUi::ShowBattleUi(CommandRoom::Find("Chapel"), 2, true, true);
    Engine::Run(0.1f);
    // This tap hits the button, but it comes so soon after the dialog opened that it is ignored.
    // The same tap works the second time.
    room.Tap("Start Battle/Safe/Buttons/Row/Cancel");
    EXPECT_TRUE(StartBattleUi::IsOpen());
    room.Tap("Start Battle/Safe/Buttons/Row/Cancel");
    EXPECT_FALSE(StartBattleUi::IsOpen());
}

TEST(Conquest, TurnsBringIncomeRecruitsAndNight)
{
    const CommandRoom room;
    ConquestCampaign& rules = ConquestCampaign::Get();
    const ConquestTeamResources& blue = CampaignBase::GetResources(0);
    // The first turn already brings its income, on top of the 100 one starts with.
    EXPECT_EQ(blue.GetAvailable(ResourceType::Gold), 100 + blue.GetGain(ResourceType::Gold));

    LevelClickable& home = CommandRoom::Find("BlueHq");
    EXPECT_TRUE(home.highlightPanel->descriptionText->text.ends_with(
        "每回合征召：\n2<sprite index=0> 每营 40 <sprite index=1>\n\n"
        "每回合产出：\n30 黄金  <sprite index=1>\n1 研究  <sprite index=2>"))
        << home.highlightPanel->descriptionText->text;
    rules.OnLevelClicked(CommandRoom::Find("Village"));
    // Plans a move into the last free place at home, which the recruit below takes first.
    rules.OnLevelClicked(home);
    home.OnPlayerWantsToRecruit();
    home.OnPlayerWantsToRecruit(); // there is no more room
    Engine::Run(0.1f);
    EXPECT_EQ(home.highlightPanel->recruitButton->GetGameObject().FindInChildren<Text>(true)->text, "已满");
    rules.CommitPlayerMove();
    EXPECT_EQ(CommandRoom::Print("BlueHq"), "BlueHq 0 3");
    EXPECT_EQ(CommandRoom::Print("Village"), "Village 0 1") << "it can still go elsewhere";
    // Only one recruit was paid for, 100 - 40 = 60; the second request found no room and cost
    // nothing.
    EXPECT_EQ(blue.GetAvailable(ResourceType::Gold), 60 + blue.GetGain(ResourceType::Gold));
    CommandRoom::Find("RedHq").OnPlayerWantsToRecruit();
    EXPECT_EQ(CommandRoom::Print("RedHq"), "RedHq 1 3");

    CampaignBase::cachedState->turnNumber = 3; // the night of the first day
    rules.OnLevelClicked(CommandRoom::Find("Village"));
    rules.OnLevelClicked(CommandRoom::Find("Lighthouse"));
    rules.CommitPlayerMove();
    // Moving in has used up this battalion for the turn; it is made fresh by hand so that it can
    // attack at once.
    CommandRoom::Find("Lighthouse").soldiers[0]->SetTapped(false);
    rules.OnLevelClicked(CommandRoom::Find("Lighthouse"));
    rules.OnLevelClicked(CommandRoom::Find("Chapel"));
    rules.CommitPlayerMove();
    GameModeParameters battle;
    rules.SetGameParameters(battle);
    EXPECT_TRUE(battle.nightMode);
    // One battalion against one, with team 0 first.
    EXPECT_EQ(battle.conquestBattalions, (std::array{1, 1}));
}

TEST(Conquest, CardsHaveTheColourOfWhoeverHoldsTheirLevel)
{
    const CommandRoom room;
    LevelClickable& level = CommandRoom::Find("RedHq");
    // Starts with the owner that the level's name suggests and then changes him, so a colour that
    // is set only once would fail.
    for (const int owner : {1, 0})
    {
        level.SetOwner(owner);
        Engine::Run(0.1f);
        const Color& color = level.highlightPanel->backgroundGraphics.at(0)->color;
        EXPECT_EQ(color.b > color.r, owner == 0);
    }
}
