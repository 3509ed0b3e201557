/*
 * Fills the page for own battles and keeps its controls in step with each other. Start connects
 * the listeners first, then fills the lists of modes, maps, setups and skins, and at last puts
 * back the rules of the previous own battle. The lists are bound to vectors by index: a value of
 * the map list is a place in entries, one of the mode list a place in modes, so both sides must be
 * rebuilt together. The number of bots follows the chosen map until the player types one.
 */
#include "menus/InstantActionMaps.h"

#include "core/ColorScheme.h"
#include "engine/scene/Class.h"
#include "engine/scene/ParentOf.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/drawing/Texture.h"
#include "game/GameManager.h"
#include "menus/GamePreview.h"
#include "modes/GameModeBase.h"
#include "mods/ModManager.h"

#include <algorithm>
#include <cmath>

void InstantActionMaps::Describe(Class<InstantActionMaps>& type)
{
// The field's own name becomes the registered one, so renaming a field here renames it there too.
#define FIELD(name) type.Field(#name, &InstantActionMaps::name)
    FIELD(officialEntries);
    FIELD(gameModes);
    FIELD(mapDropdown);
    FIELD(gameModeDropdown);
    FIELD(teamDropdown);
    FIELD(gameLengthDropdown);
    FIELD(gameConfigDropdown);
    FIELD(image);
    FIELD(botNumberField);
    FIELD(respawnTimeField);
    FIELD(nightToggle);
    FIELD(reverseToggle);
    FIELD(configFlagsToggle);
    FIELD(playerHasAllWeaponsToggle);
    FIELD(bloodExplosionsToggle);
    FIELD(balanceSlider);
    FIELD(balanceSliderImage);
    FIELD(battalionTexts);
    FIELD(skinDropdowns);
    FIELD(configurationFailure);
#undef FIELD
    type.Method("StartGame", &InstantActionMaps::StartGame);
    type.Method("StartOwnBattle", &InstantActionMaps::StartOwnBattle);
}

void InstantActionMaps::Awake()
{
    instance = *this;
}

void InstantActionMaps::Start()
{
    mapDropdown->onValueChanged.AddListener(*this, [this](int index) { MapChanged(index); });
    botNumberField->onValueChanged.AddListener(*this, [this](const std::string&) { BotNumberChanged(); });
    botNumberField->onEndEdit.AddListener(*this, [this](const std::string& text) {
        botNumberManuallyChanged &= !text.empty(); // then it is up to the map again
        // Writes back what was understood: "500" becomes 200, and an empty field gets the number
        // the map suggests. It is done silently, or BotNumberChanged would take the correction for
        // typing.
        botNumberField->SetTextWithoutNotify(std::to_string(GetSoldierCount()));
    });
    respawnTimeField->onEndEdit.AddListener(*this, [this](const std::string&) {
        respawnTimeField->SetTextWithoutNotify(std::to_string(GetRespawnTime()));
    });
    balanceSlider->onValueChanged.AddListener(*this, [this](float balance) { UpdateBalanceKnob(balance); });
    gameConfigDropdown->onValueChanged.AddListener(*this,
                                                   [this](int index) { LoadGameConfiguration(index); });
    ModManager::onContentReloaded.AddListener(*this, [this] { ForgetGameConfiguration(); });
    gameModeDropdown->onValueChanged.AddListener(*this, [this](int) { ModeChanged(); });
    SetupModes();
    SetupMaps();
    SetupGameConfigurationPaths();
    SetupSkins();
    GamePreview::UpdatePreview();
    // Comes last, since it overwrites what the setups above have put into the same controls.
    if (const auto& rules = GameManager::instance->ownBattle)
        MimicGameModeParameters(*rules);
}

void InstantActionMaps::SetupMaps()
{
    entries = officialEntries;
    const MapEntry& last = GameManager::instance->lastMapEntry;
    auto chosen = std::ranges::find_if(entries, [&](const MapEntry& map) { return map.IsSameAs(last); });
    // A custom map is not among the official ones, so it goes behind them and is chosen. Inserting
    // may move the whole vector, so chosen has to take the iterator that comes back.
    if (last.isCustomMap)
        chosen = entries.insert(entries.end(), last);
    mapDropdown->options.clear();
    mapDropdown->typedFrom = officialEntries.size();
    for (const MapEntry& entry : entries)
        mapDropdown->options.push_back(entry.name);
    const int index = chosen == entries.end() ? 0 : static_cast<int>(chosen - entries.begin());
    // Set silently and then applied by hand, so that MapChanged runs even if the list had this
    // value already.
    mapDropdown->SetValueWithoutNotify(index);
    MapChanged(index);
}

/// The one that was chosen stays so while other mods come and go. At first it is the one that is tried out.
void InstantActionMaps::SetupModes()
{
    const bool isFirst = modes.empty();
    // Must be read before modes is cleared, as the value of the list is a place in the old order.
    // On the first run there is no old order, and at() would throw.
    const Ref<GameObject> chosen =
        isFirst ? GameManager::instance->editorTestGameModePrefab : modes.at(gameModeDropdown->GetValue());
    modes.clear();
    for (const GameModeType type : gameModes)
        if (const Ref<GameObject> mode = GameManager::GetGameModePrefab(type))
            modes.push_back(mode);
    std::ranges::copy(ModManager::instance->gameModes, std::back_inserter(modes));
    gameModeDropdown->options.clear();
    for (const Ref<GameObject>& mode : modes)
        gameModeDropdown->options.push_back(mode->GetComponent<GameModeBase>().gameModeName);
    // A mode that has gone together with its mod gives way to the first in the list. On the first
    // run the list keeps the value it has.
    if (!ChooseMode(chosen) && !isFirst)
        gameModeDropdown->SetValue(0);
    // Called directly because the list may not have been set at all above.
    ModeChanged();
}

bool InstantActionMaps::ChooseMode(const Ref<GameObject>& mode)
{
    const auto found = std::ranges::find(modes, mode);
    if (found != modes.end())
        gameModeDropdown->SetValue(static_cast<int>(found - modes.begin()));
    return found != modes.end();
}

/// What doesn't count by these rules can't be chosen.
void InstantActionMaps::ModeChanged() const
{
    const auto& mode = modes.at(gameModeDropdown->GetValue())->GetComponent<GameModeBase>();
    // The parent is switched, so whatever else lies under it comes and goes with the control.
    ParentOf(*gameLengthDropdown).GetGameObject().SetActive(mode.HasLength());
    ParentOf(*configFlagsToggle).GetGameObject().SetActive(mode.SharesOutPlaces());
}

void InstantActionMaps::SelectedCustomMapEntry(const MapEntry& entry)
{
    InstantActionMaps& page = *instance;
    // Cuts off an earlier custom map, so there is at most one, right behind the official ones:
    // with 5 of those it has index 5. The entry passed in must not be the one stored here, as it
    // would be destroyed.
    page.entries.resize(page.officialEntries.size());
    page.entries.push_back(entry);
    page.mapDropdown->options.resize(page.officialEntries.size());
    page.mapDropdown->options.push_back(entry.name);
    page.mapDropdown->SetValueWithoutNotify(static_cast<int>(page.officialEntries.size()));
    page.MapChanged(page.mapDropdown->GetValue());
}

void InstantActionMaps::MapChanged(int index)
{
    const MapEntry& entry = entries.at(index);
    image->texture = entry.image;
    if (botNumberManuallyChanged)
        return;
    // The flag is up only while SetText tells its listeners. By it BotNumberChanged knows the
    // map's number from one that was typed.
    botNumberAutoUpdate = true;
    botNumberField->SetText(std::to_string(entry.suggestedBots));
    botNumberAutoUpdate = false;
}

/// A number that the player has typed stays when he looks at other maps.
void InstantActionMaps::BotNumberChanged()
{
    botNumberManuallyChanged |= !botNumberAutoUpdate;
}

void InstantActionMaps::UpdateBalanceKnob(float balance)
{
    constexpr float even = 0.5f, near = 0.04f;
    // Near the middle the knob snaps: 0.47 is 0.03 away and becomes 0.5. Setting the slider calls
    // this method again through its listener, and that second call does the rest.
    if (balance != even && std::abs(balance - even) < near)
        return balanceSlider->SetValue(even);
    constexpr Color white{1, 1, 1, 1};
    // Each half of the slider is stretched to 0 to 1: at 0 the colour is that of team 0, at 0.5
    // white, at 1 that of team 1.
    balanceSliderImage->color = balance < even ? Lerp(ColorScheme::TeamColor(0), white, balance * 2)
                                               : Lerp(white, ColorScheme::TeamColor(1), balance * 2 - 1);
    const auto [blue, red] = BalanceToBattalionCount(balance);
    battalionTexts.at(0)->text = std::to_string(blue);
    battalionTexts.at(1)->text = std::to_string(red);
    GamePreview::instance->UpdateTeamVisibility(blue, red);
}

InstantActionMaps::Battalions InstantActionMaps::BalanceToBattalionCount(float balance)
{
    constexpr float each = 3; // for both teams alike
    // Rounded up, so a team with any share at all gets a battalion. 0.5 gives 3 and 3; 0.6 gives
    // 2.4 and 3.6, thus 3 and 4; 0 gives 6 and 0.
    return {static_cast<int>(std::ceil((1 - balance) * 2 * each)),
            static_cast<int>(std::ceil(balance * 2 * each))};
}
