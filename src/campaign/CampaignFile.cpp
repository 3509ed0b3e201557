/*
 * Turns the state of a campaign into XML text and back. Writing and reading go through the same
 * element names, so a change to one side needs the same change on the other. Reading is lenient
 * with details: missing values get defaults, many numbers are clamped to their range, and the two
 * teams are filled in even from an incomplete file. It refuses a file that is too large or has no
 * levels. Failed saves are logged, while failed loads reach the caller as exceptions.
 */
#include "campaign/CampaignState.h"
#include "engine/files/ContentError.h"
#include "engine/files/File.h"
#include "engine/files/Xml.h"
#include "engine/platform/Log.h"

#include <algorithm>
#include <filesystem>

namespace
{
constexpr std::size_t longest = 1 << 20; // bytes; a campaign takes some ten thousand
constexpr int mostTurns = 1'000'000, mostResources = 1'000'000'000; // so that one can still add to them

void Add(pugi::xml_node parent, const char* name, const std::string& text)
{
    parent.append_child(name).text().set(text.c_str());
}

void Add(pugi::xml_node parent, const char* name, int number)
{
    Add(parent, name, std::to_string(number));
}

void Add(pugi::xml_node parent, const char* name, bool flag)
{
    // The explicit std::string matters. A bare literal would convert to bool sooner than to
    // std::string, and this function would call itself without end.
    Add(parent, name, std::string(flag ? "true" : "false"));
}

template <class List>
void AddList(pugi::xml_node parent, const char* name, const char* item, const List& list)
{
    // The element is written for an empty list too. The type of the items picks the matching Add.
    pugi::xml_node node = parent.append_child(name);
    for (const auto& each : list)
        Add(node, item, each);
}

/// Missing and unreadable numbers are 0.
int ReadInt(const pugi::xml_node& parent, const char* name, int least, int most)
{
    // The limits apply to the default as well. With limits of 0 and 3, a 7 becomes 3 and a missing
    // number stays 0.
    return std::clamp(parent.child(name).text().as_int(), least, most);
}

bool ReadFlag(const pugi::xml_node& parent, const char* name)
{
    return parent.child(name).text().as_bool();
}

std::vector<std::string> ReadTexts(const pugi::xml_node& list)
{
    std::vector<std::string> texts;
    for (const pugi::xml_node& item : list.children("string"))
        texts.emplace_back(item.text().get());
    return texts;
}

ConquestTeamResources::Amounts ReadAmounts(const pugi::xml_node& list)
{
    ConquestTeamResources::Amounts amounts{};
    // In pugixml, a missing element is an empty node that can still be asked for its text and
    // siblings. A list of just 5 and 7 therefore gives 5, 7 and then zeros, and surplus items are
    // ignored.
    pugi::xml_node item = list.child("int");
    for (int& amount : amounts)
    {
        amount = std::clamp(item.text().as_int(), -mostResources, mostResources);
        item = item.next_sibling("int");
    }
    return amounts;
}

/// Whoever reads on finds both teams, whatever the file has.
template <class Team, class Read>
void ReadTeams(const pugi::xml_node& list, const char* item, std::array<Team, 2>& teams, const Read& read)
{
    pugi::xml_node node = list.child(item);
    for (Team& team : teams)
    {
        // Past the last element the node is empty, and read makes a team of defaults from it. A
        // third element is never looked at.
        team = read(node);
        node = node.next_sibling(item);
    }
}

pugi::xml_document PrintState(const CampaignState& state)
{
    pugi::xml_document document = MakeXml("CampaignState");
    pugi::xml_node root = document.child("CampaignState");
    Add(root, "isPlayerTurn", state.isPlayerTurn);
    Add(root, "turnNumber", state.turnNumber);
    pugi::xml_node levels = root.append_child("levels");
    for (const CampaignState::LevelState& level : state.levels)
    {
        pugi::xml_node node = levels.append_child("LevelState");
        Add(node, "objectName", level.objectName);
        Add(node, "owner", level.owner);
        Add(node, "battalions", level.battalions);
        Add(node, "tappedBattalions", level.tappedBattalions);
        Add(node, "remainingRecruits", level.remainingRecruits);
        Add(node, "moveAgain", level.moveAgain);
    }
    Add(root, "isInBattle", state.isInBattle);
    Add(root, "battleDestinationLevelClickable", state.battleDestinationLevelClickable);
    AddList(root, "conquestBattleSourceLevelClickables", "string", state.conquestBattleSourceLevelClickables);
    pugi::xml_node resources = root.append_child("resources");
    for (const ConquestTeamResources& team : state.resources)
    {
        pugi::xml_node node = resources.append_child("ConquestTeamResources");
        AddList(node, "resourceGain", "int", team.resourceGain);
        AddList(node, "availableResources", "int", team.availableResources);
    }
    pugi::xml_node tech = root.append_child("teamTechStatus");
    for (const TechStatus& team : state.teamTechStatus)
        AddList(tech.append_child("TechStatus"), "unlockedTechIds", "string", team.unlockedTechIds);
    pugi::xml_node ai = root.append_child("ai");
    // Written only if there is a target. Its absence is what tells Read that there is none, and
    // the same goes for the battle result below.
    if (state.ai.techTarget)
    {
        pugi::xml_node target = ai.append_child("techTarget");
        Add(target, "techTreeIndex", state.ai.techTarget->techTreeIndex);
        Add(target, "entryIndex", state.ai.techTarget->entryIndex);
    }
    if (state.battleResult)
    {
        pugi::xml_node result = root.append_child("battleResult");
        Add(result, "winningTeam", state.battleResult->winningTeam);
        Add(result, "gameModeSupportsBattalions", state.battleResult->gameModeSupportsBattalions);
        AddList(result, "remainingBattalions", "int", state.battleResult->remainingBattalions);
    }
    return document;
}

BattleResult ReadResult(const pugi::xml_node& node)
{
    // The first two numbers belong to team 0 and team 1; a missing one counts as 0.
    const pugi::xml_node blue = node.child("remainingBattalions").child("int");
    return {ReadInt(node, "winningTeam", BattleResult::DRAW, 1),
            ReadFlag(node, "gameModeSupportsBattalions"),
            {blue.text().as_int(), blue.next_sibling("int").text().as_int()}};
}

CampaignState Read(const pugi::xml_node& root)
{
    // Another kind of document ends here too: without a CampaignState element the root is an empty
    // node, which has no levels.
    if (!root.child("levels"))
        throw ContentError("this is no campaign");
    CampaignState state;
    state.isPlayerTurn = ReadFlag(root, "isPlayerTurn");
    state.turnNumber = ReadInt(root, "turnNumber", -1, mostTurns);
    for (const pugi::xml_node& node : root.child("levels").children("LevelState"))
    {
        // Read ahead of the rest because it limits the tapped ones: a level with 2 battalions of
        // which 3 are tapped is read as having 2 tapped.
        const int battalions = ReadInt(node, "battalions", 0, 3);
        state.levels.push_back({node.child("objectName").text().get(), ReadInt(node, "owner", -1, 1),
                                battalions, ReadInt(node, "tappedBattalions", 0, battalions),
                                ReadInt(node, "remainingRecruits", 0, 3), ReadFlag(node, "moveAgain")});
    }
    // Has to come before isInBattle, which holds only together with a result.
    if (const pugi::xml_node result = root.child("battleResult"))
        state.battleResult = ReadResult(result);
    // Whoever was still fighting when the game ended stands before that battle again.
    state.isInBattle = ReadFlag(root, "isInBattle") && state.battleResult;
    state.battleDestinationLevelClickable = root.child("battleDestinationLevelClickable").text().get();
    state.conquestBattleSourceLevelClickables = ReadTexts(root.child("conquestBattleSourceLevelClickables"));
    ReadTeams(root.child("resources"), "ConquestTeamResources", state.resources,
              [](const pugi::xml_node& node) {
                  return ConquestTeamResources{ReadAmounts(node.child("resourceGain")),
                                               ReadAmounts(node.child("availableResources"))};
              });
    ReadTeams(root.child("teamTechStatus"), "TechStatus", state.teamTechStatus,
              [](const pugi::xml_node& node) {
                  const std::vector<std::string> ids = ReadTexts(node.child("unlockedTechIds"));
                  // Moves the ids from the list in the file to the container of the state by its
                  // range constructor.
                  return TechStatus{{ids.begin(), ids.end()}};
              });
    // An index that is missing or unreadable becomes -1, so it can't be mistaken for the first
    // tree or entry.
    if (const pugi::xml_node target = root.child("ai").child("techTarget"))
        state.ai.techTarget = {target.child("techTreeIndex").text().as_int(-1),
                               target.child("entryIndex").text().as_int(-1)};
    return state;
}
} // namespace

std::string CampaignState::Print() const
{
    // The same text serves for Serialize and for the automatic save of CampaignBase.
    return PrintXml(PrintState(*this), XmlEncoding::Utf8);
}

// Errors derived from std::exception end in the log, so the game goes on, but the caller isn't
// told that nothing was saved.
void CampaignState::Serialize(const std::string& path) const
try
{
    WriteFile(path, Print());
}
catch (const std::exception& error)
{
    Log(LogKind::Exception, std::string("the campaign can't be saved: ") + error.what());
}

CampaignState CampaignState::Deserialize(const std::string& path)
try
{
    std::error_code unknown; // then reading it says why
    // Asked before reading, so an oversized file never gets into memory. Exactly 1048576 bytes are
    // still accepted. If the size can't be found, the check is skipped and ReadFile meets the
    // problem.
    if (const auto size = std::filesystem::file_size(path, unknown); !unknown && size > longest)
        throw ContentError("this is larger than any campaign");
    return Read(ParseXml(ReadFile(path)).child("CampaignState"));
}
catch (ContentError& error)
{
    // Adds the path, which the functions that parse don't know. Exceptions of other types pass
    // through unchanged.
    throw error.InFile(path);
}
