/*
 * Gathers the rules of a battle and starts it. StartGame takes them from the chosen official map,
 * StartOwnBattle from the controls of the page; both end in Begin, which adds picture and loadout
 * and starts the level. StartOwnBattle also leaves its rules in the GameManager, from where
 * MimicGameModeParameters puts them back into the controls. Numbers typed by the player pass
 * through ReadField, so they stay within their limits.
 */
#include "engine/platform/Log.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "game/GameManager.h"
#include "menus/InstantActionMaps.h"
#include "menus/LoadoutUIMenu.h"
#include "menus/MapToggle.h"
#include "menus/PlayPanel.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/options/Options.h"

#include <algorithm>
#include <charconv>

namespace
{
constexpr int spectator = 2; // in the list of teams

/// What is no number, or out of all proportion, becomes the nearest one that does.
int ReadField(const InputField& field, int least, int most, int otherwise)
{
    const std::string& text = field.GetText();
    int number = otherwise;
    // Without digits from_chars leaves number as it was, so otherwise stands. It does so for a
    // number too large for an int as well, hence the look at the sign. "12abc" gives 12.
    if (std::from_chars(text.data(), text.data() + text.size(), number).ec == std::errc::result_out_of_range)
        number = text.starts_with('-') ? least : most;
    // The fallback is limited too: a map that suggests 300 soldiers gives 200 where that is the
    // most.
    return std::clamp(number, least, most);
}

/// Two teams as large as that share of red ones, and with as many battalions.
void SetBalance(GameModeParameters& parameters, float balance)
{
    const auto [blue, red] = InstantActionMaps::BalanceToBattalionCount(balance);
    parameters.conquestBattalions = {blue, red};
    parameters.balance = balance;
}

/// On hard two of the player's comrades are on the other side, or his own kills would decide every battle. It
/// is too little to move the slider of the page from its middle.
float GetHandicap(int playerTeam)
{
    constexpr int hard = 2;
    constexpr float share = 0.039f;
    if (Options::GetDropdown(OptionDropdown::Difficulty) != hard)
        return 0;
    // Balance is the share of team 1, so a player in team 0 has it raised and one in team 1 has it
    // lowered: 0.5 becomes 0.539 or 0.461.
    return playerTeam == 0 ? share : -share;
}
} // namespace

// Takes what can be read straight from the controls. Soldiers, respawn time, balance and team need
// limits or translation and are added by StartOwnBattle.
GameModeParameters InstantActionMaps::GetRules() const
{
    GameModeParameters rules;
    rules.gameModePrefab = modes.at(gameModeDropdown->GetValue());
    rules.nightMode = nightToggle->IsOn();
    rules.reverseMode = reverseToggle->IsOn();
    rules.configFlags = configFlagsToggle->IsOn();
    rules.playerHasAllWeapons = playerHasAllWeaponsToggle->IsOn();
    rules.bloodExplosions = bloodExplosionsToggle->IsOn();
    rules.gameLength = gameLengthDropdown->GetValue();
    rules.loadedLevelEntry = mapDropdown->GetValue();
    return rules;
}

int InstantActionMaps::GetChosenMap()
{
    // Without a play page it is the first map. The index must fit officialEntries, or at() throws
    // in StartGame.
    return PlayPanel::ins ? PlayPanel::ins->curMapToggle->mapIndex : 0;
}

/// What the player has chosen for battles of his own doesn't count here.
void InstantActionMaps::StartGame()
{
    const MapEntry& entry = officialEntries.at(GetChosenMap());
    const Ref<GameObject>& triedOut = GameManager::instance->editorTestGameModePrefab;
    // The first mode of the list is there only after SetupModes has run.
    GameModeParameters parameters{.gameModePrefab = triedOut ? triedOut : modes.at(0),
                                  .loadedLevelEntry = GetChosenMap(),
                                  .usesMutators = GameManager::IsTestingContentMod()};
    if (!GameManager::IsTestingContentMod())
        GameManager::instance->LendTeams(GameInfoContainer::Default());
    parameters.actorCount = entry.suggestedBots;
    parameters.respawnTime = entry.respawnTime;
    parameters.playerTeam = entry.playerTeam;
    SetBalance(parameters, entry.balance);
    // Added after SetBalance, so that it shifts soldiers but no battalions: 0.539 would give 3 and
    // 4 of them instead of 3 and 3.
    parameters.balance += GetHandicap(entry.playerTeam);
    Begin(entry, parameters);
}

int InstantActionMaps::GetSoldierCount() const
{
    constexpr int least = 2, most = 200;
    return ReadField(*botNumberField, least, most, entries.at(mapDropdown->GetValue()).suggestedBots);
}

int InstantActionMaps::GetRespawnTime() const
{
    constexpr int longest = 120; // seconds
    return ReadField(*respawnTimeField, 0, longest, entries.at(mapDropdown->GetValue()).respawnTime);
}

void InstantActionMaps::StartOwnBattle()
{
    const MapEntry& entry = entries.at(mapDropdown->GetValue());
    GameModeParameters parameters = GetRules();
    parameters.actorCount = GetSoldierCount();
    parameters.respawnTime = GetRespawnTime();
    // A team gets at least a tenth, and at least one soldier: with 4 soldiers the balance stays
    // within 0.25 and 0.75, with 200 within 0.1 and 0.9. As there are never fewer than 2, least is
    // at most 0.5 and the limits can't cross. The number of soldiers must be set before.
    const float least = std::max(0.1f, 1 / static_cast<float>(parameters.actorCount)); // of either team
    SetBalance(parameters, std::clamp(balanceSlider->GetValue(), least, 1 - least));
    parameters.playerTeam =
        teamDropdown->GetValue() == spectator ? GameManager::SPECTATOR_TEAM : teamDropdown->GetValue();
    // Kept before Begin, which may force night on its own copy. So the page later shows what the
    // player has chosen himself.
    GameManager::instance->ownBattle = std::make_shared<const GameModeParameters>(parameters);
    Begin(entry, parameters);
}

void InstantActionMaps::Begin(const MapEntry& entry, GameModeParameters parameters) const
{
    GameManager& game = *GameManager::instance;
    Log("game mode: " + parameters.gameModePrefab->name);
    // The mode is known by its prefab, which must not be null, as its name was logged already.
    if (parameters.gameModePrefab == GameManager::GetGameModePrefab(GameModeType::Haunted))
    {
        game.currentGameMode = GameModeType::Haunted;
        parameters.nightMode = true;
    }
    game.loadingBg = entry.image;
    const Ref<LoadoutUIMenu>& armoury = LoadoutUIMenu::instance;
    LoadoutUi::isChosenBefore = armoury && armoury->IsActiveAndEnabled();       // he comes from there
    // An empty set stands for no choice made in the armoury.
    game.loadout = LoadoutUi::isChosenBefore ? armoury->loadout : LoadoutSet(); // or his last, if allowed
    GameManager::StartLevel(entry, parameters);
}

/// After a battle the page shows how it was.
void InstantActionMaps::MimicGameModeParameters(const GameModeParameters& parameters)
{
    // If the mode has gone with its mod, the list stays as it is.
    ChooseMode(parameters.gameModePrefab);
    // This isn't marked as the map's number, so it counts as typed and stays when another map is
    // chosen.
    botNumberField->SetText(std::to_string(parameters.actorCount));
    respawnTimeField->SetText(std::to_string(parameters.respawnTime));
    nightToggle->SetOn(parameters.nightMode);
    reverseToggle->SetOn(parameters.reverseMode);
    configFlagsToggle->SetOn(parameters.configFlags);
    playerHasAllWeaponsToggle->SetOn(parameters.playerHasAllWeapons);
    bloodExplosionsToggle->SetOn(parameters.bloodExplosions);
    // Turns the translation in StartOwnBattle round: the spectator's team is option 2 of the list.
    teamDropdown->SetValue(parameters.playerTeam == GameManager::SPECTATOR_TEAM ? spectator
                                                                                : parameters.playerTeam);
    // What comes back is the limited balance: a slider left at 0 with 200 soldiers stands at 0.1
    // now.
    balanceSlider->SetValue(parameters.balance);
    gameLengthDropdown->SetValue(parameters.gameLength);
}
