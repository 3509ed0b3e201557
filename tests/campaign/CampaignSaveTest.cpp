/*
 * Checks that a campaign survives being written, read, interrupted and damaged. CampaignState is
 * what goes to the file, and a CommandRoom built from such a state sets up the board, so most
 * tests write or alter a state, open a room on it and compare the printed levels. Several of them
 * share the one autosave path and the static cachedState, so what a test leaves in either can
 * reach the next.
 */
#include "campaign/ConquestCampaign.h"
#include "campaign/LevelClickable.h"
#include "campaign/screens/CampaignMenu.h"
#include "campaign/tech/TechTree.h"
#include "engine/Engine.h"
#include "engine/files/ContentError.h"
#include "engine/files/File.h"
#include "engine/math/Random.h"
#include "engine/ui/Button.h"
#include "support/CommandRoom.h"
#include "support/Project.h"

#include <chrono>
#include <csignal>
#include <filesystem>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace
{
// A save in the layout that others wrote, which must remain readable. Battle sources hold one
// entry for each battalion, so the same level may be named twice. Resources stand in the order of
// their type, gold first and research last. Only one team has an entry for its technology.
const char* const stored =
    "<?xml version=\"1.0\" encoding=\"utf-8\"?>"
    "<CampaignState xmlns:xsi=\"http://www.w3.org/2001/XMLSchema-instance\" "
    "xmlns:xsd=\"http://www.w3.org/2001/XMLSchema\">"
    "<isPlayerTurn>true</isPlayerTurn><turnNumber>7</turnNumber>"
    "<levels><LevelState><objectName>Village</objectName><owner>0</owner><battalions>2</battalions>"
    "<tappedBattalions>1</tappedBattalions></LevelState></levels>"
    "<isInBattle>false</isInBattle><battleDestinationLevelClickable />"
    "<conquestBattleSourceLevelClickables><string>Village</string><string>Village</string>"
    "</conquestBattleSourceLevelClickables>"
    "<resources><ConquestTeamResources><resourceGain><int>50</int><int>1</int></resourceGain>"
    "<availableResources><int>120</int><int>8</int></availableResources></ConquestTeamResources></resources>"
    "<teamTechStatus><TechStatus><unlockedTechIds><string>assault</string></unlockedTechIds></TechStatus>"
    "</teamTechStatus><ai><techTarget><techTreeIndex>1</techTreeIndex><entryIndex>3</entryIndex></techTarget>"
    "</ai></CampaignState>";
} // namespace

TEST(CampaignSave, GoesToAFileAndBack)
{
    const std::string path = testing::TempDir() + "campaign.xml";
    WriteFile(path, stored);
    // The first pass ends by writing over the file, so the second reads our own output and must
    // find the same values.
    for (int times = 0; times < 2; ++times) // what was stored by others, then by ourselves
    {
        const CampaignState state = CampaignState::Deserialize(path);
        EXPECT_TRUE(state.isPlayerTurn);
        EXPECT_EQ(state.turnNumber, 7);
        ASSERT_EQ(state.levels.size(), 1u);
        EXPECT_EQ(state.levels[0].objectName, "Village");
        EXPECT_EQ(state.levels[0].tappedBattalions, 1);
        EXPECT_EQ(state.conquestBattleSourceLevelClickables.size(), 2u);
        EXPECT_EQ(state.resources[0].GetAvailable(ResourceType::Research), 8);
        EXPECT_EQ(state.resources[0].GetGain(ResourceType::Gold), 50);
        EXPECT_TRUE(state.teamTechStatus[0].HasTechId("assault"));
        // The file says nothing about the second team, yet it can be asked: it has simply unlocked
        // nothing.
        EXPECT_FALSE(state.teamTechStatus[1].HasTechId("assault"));
        EXPECT_EQ(state.ai.techTarget->entryIndex, 3);
        state.Serialize(path);
    }
}

TEST(CampaignSave, KeepsWhateverWasDoneWhenTheGameEnds)
{
    struct Case
    {
        const char* what;
        void (*act)(ConquestCampaign&);
    };
    // Takes the present board into cachedState and prints it, so that two rooms can be compared as
    // text.
    const auto getBoard = [] {
        CampaignBase::instance->CacheState(false);
        return CampaignBase::cachedState->Print();
    };
    for (const Case& row :
         {Case{"a new campaign", [](ConquestCampaign&) {}},
          Case{"a move",
               [](ConquestCampaign& rules) {
                   rules.MoveSoldiers(CommandRoom::Find("Village").soldiers, CommandRoom::Find("Lighthouse"));
               }},
          Case{"a recruit", [](ConquestCampaign&) { CommandRoom::Find("BlueHq").OnPlayerWantsToRecruit(); }},
          Case{"research",
               [](ConquestCampaign& rules) {
                   EXPECT_TRUE(rules.TryUnlockTechTreeEntry(0, *rules.aiTeamTechTrees[0], 0));
               }},
          Case{"the bonus of a place", [](ConquestCampaign& rules) {
                   // The bonus needs a place that is held when a new turn begins, hence a whole
                   // round is played after the owner is set.
                   CommandRoom::Find("Crossing").SetOwner(0);
                   rules.EndPlayerTurn();
                   rules.EndAiTurn();
                   EXPECT_TRUE(CommandRoom::Find("Crossing").moveAgain);
               }}})
    {
        // Lives outside the block because the first room must be gone before the second is built
        // from the autosave. Whatever an action failed to save would be missing from the second
        // print.
        std::string before;
        {
            const CommandRoom room;
            row.act(ConquestCampaign::Get());
            before = getBoard();
        }
        const CommandRoom room(CampaignState::Deserialize(CampaignState::GetAutoSavePath()));
        EXPECT_EQ(getBoard(), before) << row.what;
    }
}

TEST(CampaignSave, ABattleCountsAsSoonAsItIsDecided)
{
    struct Case
    {
        const char* what;
        // Without a value the battle was never decided, and nobody may have moved or died.
        std::optional<BattleResult> result;
        std::vector<std::string> after;
    };
    // Both battalions of Lighthouse attack Chapel. If they win with one left, Lighthouse is empty
    // and Chapel reads 0 1 1: taken by team 0, with one battalion that has already acted. If they
    // lose, Lighthouse is empty too and Chapel keeps its defender.
    for (const Case& row :
         {Case{"it was won, but nobody saw the end of its film",
               BattleResult{0, true, {1, 0}},
               {"Lighthouse 0 0", "Chapel 0 1 1"}},
          Case{"it was lost", BattleResult{1, true, {0, 1}}, {"Lighthouse 0 0", "Chapel 1 1"}},
          Case{"the game ended in its middle: it can be fought again",
               std::nullopt,
               {"Lighthouse 0 2", "Chapel 1 1"}}})
    {
        CampaignState state = CommandRoom::MakeState({"Lighthouse 0 2", "Chapel 1 1"});
        state.turnNumber = 3;
        state.isInBattle = true;
        state.battleResult = row.result;
        state.battleDestinationLevelClickable = "Chapel";
        state.conquestBattleSourceLevelClickables = {"Lighthouse", "Lighthouse"};
        const std::string path = testing::TempDir() + "battle.xml";
        state.Serialize(path);
        // Must not count: the first row was won by team 0, and its own stored result has to
        // prevail over this one.
        BattleResult::SetWinner(1); // of a battle outside of the campaign that he has fought since
        const CommandRoom room(CampaignState::Deserialize(path));
        // The text up to the first space is the name of the level, and the whole text is what it
        // must print.
        for (const std::string& level : row.after)
            EXPECT_EQ(CommandRoom::Print(level.substr(0, level.find(' '))), level) << row.what;
    }
}

// Lets a child process save over and over, kills it at an arbitrary moment and reads the file.
// Each of the 200 rounds must find a complete state that is newer than the one the round began
// with.
TEST(CampaignSave, OutlivesTheGameWheneverThatIsKilled)
{
    using Clock = std::chrono::steady_clock;
    // Started once, before the forks, so that each child inherits a running engine.
    Engine::Start(InProject("content"));
    const std::string path = testing::TempDir() + "killed.xml";
    CampaignState state = CommandRoom::MakeState({"Village 0 3", "Lighthouse 1 2"});
    const auto playTurn = [&] {
        ++state.turnNumber;
        state.Serialize(path);
    };
    const Clock::time_point start = Clock::now();
    playTurn();
    // Scales the waits below to the speed of this machine, so that the kill falls near or within a
    // save.
    const Clock::duration once = Clock::now() - start; // so long takes a save
    for (int kills = 0; kills < 200; ++kills)
    {
        int begun[2];
        ASSERT_EQ(pipe(begun), 0);
        const pid_t game = fork();
        if (game == 0)
        {
            // One whole save comes before the sign, so when the parent reads it there is surely a
            // newer turn in the file.
            playTurn();
            // The sign is written once, as the loop's first part; with no condition the loop then
            // saves until the process is killed.
            for (write(begun[1], "!", 1);;)
                playTurn();
        }
        char sign;
        // Blocks until the child has finished its first save.
        EXPECT_EQ(read(begun[0], &sign, 1), 1);
        std::this_thread::sleep_for(once * Random::Range(0, 2));
        kill(game, SIGKILL);
        // Waits until the child is really gone, so that nothing writes to the file while it is
        // read, and no dead process is left behind.
        waitpid(game, nullptr, 0);
        close(begun[0]);
        close(begun[1]);
        const CampaignState saved = CampaignState::Deserialize(path);
        ASSERT_EQ(saved.levels.size(), 2u);
        ASSERT_GT(saved.turnNumber, state.turnNumber);
        // The child counted in its own copy of the state, so the parent has to catch up. If it
        // stood at 10 and the file says 14, the next child starts with 15, and anything up to 14
        // would be a lost save.
        state.turnNumber = saved.turnNumber;
    }
    std::filesystem::remove(path);
}

TEST(CampaignSave, OnlyAWholeOneCanBeContinued)
{
    const CommandRoom room; // whatever it does, a menu opens in it
    struct Case
    {
        const char* what;
        std::string file;
        bool isGood;
    };
    const std::string text = stored;
    // The last file is the good text followed by 2 << 20 = 2097152 spaces. Blanks after the end
    // are allowed in XML, so its length alone is what makes it bad.
    for (const Case& row :
         {Case{"a whole one", text, true}, Case{"cut off", text.substr(0, 700), false},
          Case{"empty", "", false}, Case{"of another game", "<Settings><a /></Settings>", false},
          Case{"no XML at all", std::string(5000, '\xff'), false},
          Case{"endless", text + std::string(2 << 20, ' '), false}})
    {
        WriteFile(CampaignState::GetAutoSavePath(), row.file);
        // Otherwise the menu could find a campaign in memory, and the file would not matter.
        CampaignBase::cachedState.reset();
        LogRecorder log;
        GameObject& object = GameObject::Create("Menu");
        CampaignMenu& menu = object.AddComponent<CampaignMenu>();
        // No scene is loaded here, so the parts that Start uses are put in by hand before it is
        // called.
        menu.continueButton = object.AddComponent<Button>();
        menu.damageNote = GameObject::Create("Note");
        menu.damageNote->SetActive(false);
        menu.Start();
        EXPECT_EQ(menu.continueButton->interactable, row.isGood) << row.what;
        EXPECT_EQ(menu.damageNote->IsActive(), !row.isGood) << row.what << ": the player wonders";
        EXPECT_EQ(log.exceptions.empty(), row.isGood) << row.what << ": nobody says why";
        // A damaged file counts as none, although it still lies there.
        EXPECT_EQ(CampaignState::AutoSaveFileExists(), row.isGood)
            << row.what << ": the next one overwrites it";
    }
    std::filesystem::remove(CampaignState::GetAutoSavePath());
    CampaignBase::cachedState.emplace(); // for the room's last moments
}

TEST(CampaignSave, DamageInsideDoesNoHarm)
{
    // Village stands here twice with different owners, and Atlantis and Nowhere are no levels of
    // the map. The later entry for Village prevails, and a battle for an unknown place is dropped.
    CampaignState state = CommandRoom::MakeState({"Village 0 3", "Village 1 3", "Atlantis 0 2"});
    state.turnNumber = 5;
    state.isInBattle = true;
    state.battleDestinationLevelClickable = "Atlantis";
    state.conquestBattleSourceLevelClickables = {"Village", "Nowhere"};
    // Neither index points to anything, so the AI must end up without a target instead of reaching
    // outside its trees.
    state.ai.techTarget = {99, -4};
    const CommandRoom room(state);
    EXPECT_EQ(CommandRoom::Print("Village").substr(8), "1 3 1");
    EXPECT_FALSE(CampaignBase::cachedState->isInBattle);
    EXPECT_FALSE(CampaignBase::cachedState->ai.GetTargetTech());
}

TEST(CampaignSave, NobodyFightsHimself)
{
    // The battle's destination is also its source, and a result is waiting. Carried out, it would
    // leave Village with the one survivor; it has to keep its three.
    CampaignState state = CommandRoom::MakeState({"Village 0 3", "Chapel 1 2"});
    state.isInBattle = true;
    state.battleResult = BattleResult{0, true, {1, 0}};
    state.battleDestinationLevelClickable = "Village";
    state.conquestBattleSourceLevelClickables = {"Village", "Village"};
    const CommandRoom room(state);
    ConquestCampaign::Get().EndPlayerTurn(); // which would fail, and be the last one
    EXPECT_EQ(CommandRoom::Print("Village"), "Village 0 3");
}
