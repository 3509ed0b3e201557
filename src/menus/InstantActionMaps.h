#pragma once

#include "battle/GameModeParameters.h"
#include "battle/GameModeType.h"
#include "engine/scene/Behaviour.h"
#include "maps/MapEntry.h"

#include <array>

class Dropdown;
class Graphic;
class InputField;
class RawImage;
class Slider;
class Text;
class Toggle;

/// The battlefields that can be chosen, and the page on which the player says how he wants to fight there.
/// Each .cpp named here holds one side of it.
class InstantActionMaps : public Behaviour
{
public:
    static void Describe(Class<InstantActionMaps>& type);

    // InstantActionMaps.cpp: the page
    void Awake() override;
    void Start() override;
    static void SelectedCustomMapEntry(const MapEntry& entry);
    void MapChanged(int index);
    void ModeChanged() const;
    void BotNumberChanged();
    void UpdateBalanceKnob(float balance);
    struct Battalions
    {
        int blue, red;
    };
    static Battalions BalanceToBattalionCount(float balance);

    // InstantActionSetups.cpp: what both teams may use, as it was saved
    void SetupGameConfigurationPaths();
    void SelectGameConfiguration(const std::string& name);
    std::string GetGameConfiguration() const; // the chosen one; empty: none that was saved
    void LoadGameConfiguration(int dropdownIndex);
    void Update() override;

    // InstantActionStart.cpp: from the page to the battle
    void StartGame();          // on the map of the play page, as it suits that map
    void StartOwnBattle();     // with everything that this page says
    static int GetChosenMap(); // on the play page
    void MimicGameModeParameters(const GameModeParameters& parameters);

    static inline Ref<InstantActionMaps> instance;

    std::vector<MapEntry> officialEntries;
    std::vector<MapEntry> entries;       // those, and the player's own one if there is any
    std::vector<GameModeType> gameModes; // the game's own, as far as they exist
    Ref<Dropdown> mapDropdown, gameModeDropdown, teamDropdown, gameLengthDropdown, gameConfigDropdown;
    Ref<RawImage> image;
    Ref<InputField> botNumberField, respawnTimeField;
    Ref<Toggle> nightToggle, reverseToggle, configFlagsToggle, playerHasAllWeaponsToggle,
        bloodExplosionsToggle;
    Ref<Slider> balanceSlider;
    Ref<Graphic> balanceSliderImage;
    std::vector<Ref<Text>> battalionTexts;    // blue and red
    std::vector<Ref<Dropdown>> skinDropdowns; // also
    Ref<Text> configurationFailure;

private:
    void SetupMaps();
    void SetupModes();
    bool ChooseMode(const Ref<GameObject>& mode); // false: there is no such mode
    void ForgetGameConfiguration();
    void SetupSkins();
    void UpdateSkinDropdowns() const;
    GameModeParameters GetRules() const;
    int GetSoldierCount() const; // as it stands in the field, if that can be
    int GetRespawnTime() const;
    void Begin(const MapEntry& entry, GameModeParameters parameters) const;

    std::vector<Ref<GameObject>> modes; // the game's own and those of mods, as the list shows them
    std::vector<std::string> gameConfigurationPaths;
    unsigned loadedModContentVersion = 0;
    bool botNumberAutoUpdate = false, botNumberManuallyChanged = false;
};
