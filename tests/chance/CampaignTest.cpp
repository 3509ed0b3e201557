/*
 * Plays conquest campaigns at random, with battles, reloads and all, and checks that nothing is
 * lost or made up on the way. Each round starts the room up to four times, from a fresh or a
 * played state at first and then from the autosave. Meanwhile Accounts compares what both teams
 * own from picture to picture, and ComeBack leads him out of battles and menus. Functions that ask
 * ConquestCampaign::Get() count on the room being there, so they are called behind IsInRoom or
 * right after a room was made.
 */
#include "chance/Clicking.h"
#include "chance/Fumbling.h"
#include "support/CommandRoom.h"
#include "support/Commander.h"
#include "support/PlaysOn.h"

#include "campaign/ConquestCampaign.h"
#include "campaign/LevelClickable.h"
#include "campaign/SoldierMiniature.h"
#include "campaign/tech/TechTree.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "game/GameManager.h"
#include "modes/GameModeBase.h"

#include <fmt/format.h>

namespace
{
bool IsInRoom()
{
    return !!World::Find<ConquestCampaign>();
}

const std::vector<Ref<LevelClickable>>& GetLevels()
{
    return ConquestCampaign::Get().levels;
}

/// Mostly one of his own with battalions, or a neighbour of it.
void ClickLevel(Gambler& gambler)
{
    Ref<LevelClickable> level = gambler.AnyOf(GetLevels());
    // Ten tries at most, since he may have no level with fresh battalions left. Then he clicks on
    // whatever was drawn last.
    for (int tries = 0; tries < 10 && (level->owner != 0 || !level->HasAnyUntappedSoldiers()); ++tries)
        level = gambler.AnyOf(GetLevels());
    // With a level selected, a neighbour is a likely target for a move. It borders on the level
    // drawn here, which need not be the selected one.
    if (ConquestCampaign::Get().HasSelectedAnyLevel() && gambler.Is(0.7f))
        level = gambler.AnyOf(level->GetConnectedLevels());
    gambler.Note("clicks on " + level->GetGameObject().name);
    gambler.Click(CommandRoom::FindOnScreen(level->GetGameObject().name));
}

// Whims run one after another, and an earlier one may have led into a battle, where there are no
// levels to click on. As a template argument the act needs no capture, so the result is a plain
// function.
template <auto act>
void InRoom(Gambler& gambler)
{
    if (IsInRoom())
        act(gambler);
}

const std::vector<Gambler::Whim> whimsInRoom{
    {40, InRoom<ClickLevel>},
    {30, InRoom<[](Gambler& he) { he.Follow(Clicking::whims, 0.1f); }>},
    {6, InRoom<[](Gambler& he) { Clicking::Press(he, "Map HUD/Safe/End Turn"); }>},
    {6, InRoom<[](Gambler& he) { Clicking::Press(he, "Room HUD/Safe/Map"); }>}};

// A technology that no tree sells counts 0, which does no harm: it is worth the same before and
// after.
int GetPrice(const std::string& tech, ResourceType type)
{
    for (const Ref<TechTree>& tree : ConquestCampaign::Get().aiTeamTechTrees)
        for (const TechTreeEntry& entry : tree->entries)
            if (entry.techId == tech)
                return entry.GetResourceTransactionAmount(tree->defaultPriceResource)
                    .at(static_cast<int>(type));
    return 0;
}

/// What both teams own. Within a turn nobody's wealth changes, however he spends it.
class Accounts
{
public:
    void Check(Gambler& gambler)
    {
        if (!IsInRoom())
            return;
        const CampaignState& state = *CampaignBase::cachedState;
        // The exchange hands back the old pair, which is then compared with the new one. The pair
        // starts with turn -1, so the first look counts as a new turn and just fills the accounts.
        // Income that comes when the turn changes hands is excused in the same way.
        const bool isNewTurn = std::exchange(turn, {state.turnNumber, state.isPlayerTurn}) != turn;
        for (const int team : {0, 1})
        {
            const Account before = std::exchange(accounts.at(team), Count(team)), now = accounts.at(team);
            if (!isNewTurn && now.wealth != before.wealth)
                gambler.Complain(fmt::format("team {} has {}, not {}", team, now.wealth, before.wealth));
            // Fewer are fine, as battles cost some.
            if (!isNewTurn && now.battalions > before.battalions)
                gambler.Complain("battalions come from nowhere");
        }
    }

private:
    struct Account
    {
        int wealth = 0, battalions = 0;
    };

    static Account Count(int team)
    {
        Account account{0, ConquestCampaign::Get().GetBattalionCountOfTeam(team)};
        for (const ResourceType type : resourceTypes)
        {
            account.wealth += CampaignBase::GetResources(team).GetAvailable(type);
            // A bought technology still counts at its price: 13 research, or 3 and technologies
            // for 10, is the same wealth.
            for (const std::string& tech : CampaignBase::cachedState->teamTechStatus.at(team).unlockedTechIds)
                account.wealth += GetPrice(tech, type);
        }
        for (const Ref<LevelClickable>& level : GetLevels())
            if (level->owner == team)
            {
                // Recruits not yet hired are a debt, so hiring changes nothing. With 200 gold and
                // 3 recruits at 50 each it is 200 - 150 = 50, and after hiring one 150 - 100 = 50.
                // They count as battalions for the same reason: 4 + 3 is 5 + 2.
                account.wealth -= level->remainingRecruits * level->recruitCost;
                account.battalions += level->remainingRecruits;
            }
        return account;
    }

    std::pair<int, bool> turn{-1, false};
    std::array<Account, 2> accounts;
};

void CheckBattalions(Gambler& gambler)
{
    // A miniature and its level must agree on where it stands and whose it is, and none may hang
    // in the air once no level is selected.
    for (const Ref<LevelClickable>& level : GetLevels())
        for (const Ref<SoldierMiniature>& soldier : level->soldiers)
            if (soldier->level != level || soldier->team != level->owner ||
                (soldier->isPickedUp && !ConquestCampaign::Get().HasSelectedAnyLevel()))
                gambler.Complain("a battalion isn't where it stands");
}

std::string PrintBoard()
{
    // The cached state may be older than the board, so it is brought up to date before it is
    // printed.
    CampaignBase::instance->CacheState(false);
    return CampaignBase::cachedState->Print();
}

/// He fights for a while, and wins, loses or runs away.
void Fight(Gambler& gambler)
{
    for (int phases = gambler.Below(3); phases > 0 && !PlaysOn::IsOver(); --phases)
        Fumbling::Play(gambler);
    // 0 and 1 are the team that wins, 2 is flight to the menu. If the battle was decided while he
    // played, it stays that way.
    const int end = gambler.Below(3);
    gambler.Note(fmt::format("ends the battle: {}", end));
    if (!PlaysOn::IsOver())
        end == 2 ? GameManager::ReturnToMenu() : GameModeBase::instance->Win(end);
}

/// Whatever has led him out of the room leads back, unless the game ends before.
void ComeBack(Gambler& gambler)
{
    // With a chance of 1 in 100 each round he gives up wherever he is, which stands for a game
    // that is closed in mid-battle. While something loads or a result is shown, neither branch
    // applies and he waits a second.
    for (int seconds = 0; !IsInRoom() && !gambler.Is(0.01f); ++seconds)
    {
        if (seconds == 600)
            return gambler.Complain("no way leads back to the room");
        if (GameManager::IsInMainMenu())
            Scene::Load("CommandRoom");
        else if (GameManager::instance->ingame && !PlaysOn::IsOver())
            Fight(gambler);
        gambler.Run(1);
    }
}

/// A campaign that somebody has led for some turns, well or badly.
CampaignState PlayUntilLater(Gambler& gambler)
{
    // This room is gone when the function returns, so the state is copied out of it.
    const CommandRoom room;
    Commander commander(Commander::Battles::Rounds, 30 + gambler.Below(60));
    for (int turns = gambler.Below(30); turns > 0; --turns)
        commander.PlayTurn();
    CampaignBase::instance->CacheState(false);
    return *CampaignBase::cachedState;
}

/// He ends his turn, and has battles resolved, until the next one comes.
bool GetsNextTurn(Gambler& gambler)
{
    // Static, because FindWay takes a plain function pointer and the lambda below could not
    // capture a local.
    static int turn;
    turn = CampaignBase::cachedState->turnNumber;
    // The order matters, for the first button found is pressed: windows are closed and a begun
    // move is cancelled before the turn is ended, and battles that come up are resolved by Auto.
    return Clicking::FindWay(gambler,
                             {"Safe/Close", "Room HUD/Safe/Map", "Map HUD/Safe/Cancel Move",
                              "Map HUD/Safe/End Turn", "Buttons/Row/Auto"},
                             [] { return CampaignBase::cachedState->turnNumber > turn; });
}
} // namespace

TEST(Chance, Campaign)
{
    PlayRounds(60, [](Gambler& gambler) {
        Clicking::ChooseScreen(gambler);
        std::optional<CampaignState> saved;
        std::string board;
        // Outlives the single starts, so wealth that changes by saving and loading within a turn
        // is noticed as well.
        Accounts accounts;
        if (gambler.Is(0.7f))
            saved = PlayUntilLater(gambler);
        for (int starts = 0; starts < 4; ++starts) // the game may end at any moment
        {
            CommandRoom room(saved);
            // Set again at each start, since the look refers to the room of this one.
            gambler.looks = {[&](Gambler& he) {
                he.ComplainOf(room.log);
                accounts.Check(he);
            }};
            // Empty at the first start, and whenever the last one ended outside the room or in the
            // opponent's turn. Then there is nothing to compare.
            if (!board.empty() && PrintBoard() != board)
                gambler.Complain("the campaign goes on elsewhere");
            for (const double end = Time::realNow + gambler.Between(10, 150);
                 Time::realNow < end && IsInRoom();)
            {
                gambler.Follow(whimsInRoom, 5);
                ComeBack(gambler);
            }
            gambler.LetGo();
            board.clear();
            if (IsInRoom() && ConquestCampaign::IsPlayerTurn())
            {
                CheckBattalions(gambler);
                if (gambler.Is(0.5f) && !GetsNextTurn(gambler))
                    gambler.Complain("his next turn doesn't come");
                board = PrintBoard();
            }
            World::Clear();
            saved = CampaignState::Deserialize(CampaignState::GetAutoSavePath());
        }
    });
}
