/*
 * Plays through the main menu as a player would, from the title to a battle and back, and checks
 * which choices reach the battle and which are kept. Most of the tests start a Program, set up a
 * page by pressing widgets or through its fields, start a battle and wait for it before they look
 * at the actors. GameManager, ActorManager and the preferences are shared by menu and battle, so
 * values are set before the scene or page that shows them is opened. References to a page are
 * fetched again after the menu has been reopened.
 */
#include "support/Hands.h"
#include "support/Program.h"

#include "battle/ActorManager.h"
#include "engine/Engine.h"
#include "engine/files/Preferences.h"
#include "engine/input/Input.h"
#include "engine/scene/ParentOf.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "game/GameManager.h"
#include "menus/InstantActionMaps.h"
#include "menus/LoadoutUIMenu.h"
#include "menus/MainMenu.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "soldiers/Fighter.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/menus/ConfigFlagsUi.h"
#include "ui/options/OptionDropdown.h"
#include "ui/options/OptionKey.h"
#include "ui/options/Options.h"
#include "weapons/WeaponManager.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

TEST(MainMenu, LeadsToABattleAndBackWithMouseFingersOrKeysAlone)
{
    KeyHands mouse;
    TouchHands fingers;
    ArrowHands keys;
    // Each kind of hands gets a Program of its own, so none profits from what another has already
    // opened or chosen.
    for (Hands* const hands : std::initializer_list<Hands*>{&mouse, &fingers, &keys})
    {
        const Program program("Splash");
        Engine::Run(0.4f);
        ArrowHands::Tap(KeyCode::Space); // the title has been seen
        Engine::Run(0.2f);
        ASSERT_TRUE(GameManager::IsInMainMenu());
        // The second battle shows that the way back leaves a menu from which one can start again.
        for (int battles = 0; battles < 2; ++battles)
        {
            hands->Press("Home page/Safe/Battle");
            hands->Press("Maps/Outpost");
            hands->Press("Map panel/Safe/Start");
            Engine::Run(0.3f); // a double click would end here
            hands->Press("Armoury/Safe/Column/Start");
            Program::WaitForBattle();
            EXPECT_FALSE(LoadoutUi::IsOpen()) << "he has chosen his weapons in the armoury";
            EXPECT_EQ(ActorManager::instance->actors.size(), 40u);
            ArrowHands::Tap(KeyCode::Escape);
            const bool isInOptions = battles == 1; // they lead back, too
            if (isInOptions)
                hands->Press("Ingame Menu/Column/Options");
            hands->Press(isInOptions ? "Options/Sheet/Menu" : "Ingame Menu/Column/Menu");
            Engine::Run(0.2f);
            ASSERT_TRUE(GameManager::IsInMainMenu());
            EXPECT_FALSE(Options::IsOpen());
        }
    }
}

TEST(MainMenu, OnHardQuickBattlesHaveMoreEnemiesButOwnBattlesStayAsTheyWere)
{
    const Program program;
    // Written before the restart, so that the program comes up with the difficulty already chosen.
    Preferences::SetInt(GetOptionKey(OptionDropdown::KEY_PREFIX, OptionDropdown::Difficulty), 2);
    Program::Restart();
    InstantActionMaps::instance->StartGame();
    Program::WaitForBattle();
    // The two sides still add up to 40, but blue has given two soldiers to red: 18 against 22
    // instead of 20 each.
    EXPECT_EQ(ActorManager::ActorsOnTeam(0).size(), 18u);
    EXPECT_EQ(ActorManager::ActorsOnTeam(1).size(), 22u);
    EXPECT_EQ(CurrentBattle::GameParameters().conquestBattalions, (std::array{3, 3}));
    Program::Open("MainMenu");
    // The uneven sides belong to the quick battle alone, and the slider for own battles must still
    // stand in the middle.
    EXPECT_EQ(InstantActionMaps::instance->balanceSlider->GetValue(), 0.5f);
}

TEST(MainMenu, OwnRulesCountForOwnBattlesAlone)
{
    const Program program;
    // Starts a battle by the given method, returns the rules it was played with and ends in the
    // main menu. The page is looked up at each call, because the menu is opened anew after every
    // battle.
    const auto play = [](void (InstantActionMaps::*start)()) {
        ((*InstantActionMaps::instance).*start)();
        Program::WaitForBattle();
        // Kept as a copy, taken while the battle is still there, since the menu is opened before
        // the rules are returned.
        const GameModeParameters parameters = CurrentBattle::GameParameters();
        EXPECT_TRUE(GameManager::instance->loadout.primary);
        Program::Open("MainMenu");
        EXPECT_FALSE(GameManager::instance->loadout.primary) << "it may not be allowed in the campaign";
        return parameters;
    };
    InstantActionMaps::instance->nightToggle->SetOn(true);
    InstantActionMaps::instance->gameModeDropdown->SetValue(1);
    // The own battle is played first, as declarators are initialised from left to right. The quick
    // one therefore starts when night and another mode have already been used once.
    const GameModeParameters own = play(&InstantActionMaps::StartOwnBattle),
                             quick = play(&InstantActionMaps::StartGame);
    EXPECT_TRUE(own.nightMode);
    EXPECT_FALSE(quick.nightMode);
    EXPECT_FALSE(quick.usesMutators);
    EXPECT_NE(own.gameModePrefab, quick.gameModePrefab);
    // This is the page of the menu opened after both battles, so the toggle has outlasted two
    // changes of scene.
    EXPECT_TRUE(InstantActionMaps::instance->nightToggle->IsOn()) << "he finds them again";
}

TEST(MainMenu, WeaponsThatAnOwnBattleLeavesOutAreNotThePlayersEither)
{
    const Program program;
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_PLAY);
    // The visit gives him a loadout with a rifle, which is the very weapon that the battle then
    // leaves out. Without it there would be no earlier choice to overrule.
    MainMenu::instance->OpenPanel(2); // he has a look at his weapons
    Engine::Run(0.1f);
    const Ref<WeaponEntry> rifle = LoadoutUIMenu::instance->loadout.primary;
    MainMenu::instance->GoBack();
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_INSTANT_ACTION);
    Engine::Run(0.1f);
    // The entry is taken from blue's weapons only, and the toggle below then holds the player to
    // what his team has.
    GameManager::instance->teamInfo.team[0].RemoveWeaponEntry(rifle);
    InstantActionMaps::instance->playerHasAllWeaponsToggle->SetOn(false);
    InstantActionMaps::instance->StartOwnBattle();
    Program::WaitForBattle();
    EXPECT_TRUE(GameManager::instance->loadout.primary);
    EXPECT_NE(GameManager::instance->loadout.primary, rifle);
    // Now only hidden entries can be left for blue. An empty primary shows that these aren't
    // handed out as a last resort, neither to the player nor to bots.
    for (const Ref<WeaponEntry>& entry : WeaponManager::instance->allWeapons)
        if (!entry->hidden)
            GameManager::instance->teamInfo.team[0].RemoveWeaponEntry(entry);
    EXPECT_FALSE(LoadoutUi::LoadInitialLoadout().primary) << "nor has he the arms of a zombie";
    WeaponManager::instance->SetupAiWeaponEntries(WeaponManager::instance->allWeapons);
    EXPECT_TRUE(WeaponManager::instance->aiPrimary[0].empty()) << "nor have bots";
}

TEST(MainMenu, BothPagesShowTheBattlefieldThatWasChosenLast)
{
    const Program program;
    KeyHands mouse;
    // Compares the map chosen on the page of cards with the one in the dropdown for own battles,
    // which have to agree after every press.
    const auto check = [](int map) {
        EXPECT_EQ(InstantActionMaps::GetChosenMap(), map);
        EXPECT_EQ(InstantActionMaps::instance->mapDropdown->GetValue(), map);
    };
    // Set before the menu is opened, so that the page has to find the last map by itself.
    GameManager::instance->lastMapEntry = InstantActionMaps::instance->officialEntries.at(4);
    Program::Open("MainMenu");
    mouse.Press("Home page/Safe/Battle");
    check(4);
    // Zombies and Coastline come twice, so a card is also pressed again after another one was
    // chosen, and the choice moves between both groups of cards.
    for (const auto& [card, map] : {std::pair{"Maps/Coastline", 2},
                                    {"Other maps/Zombies", 5},
                                    {"Other maps/Insects", 6},
                                    {"Other maps/Zombies", 5},
                                    {"Maps/Coastline", 2}})
    {
        mouse.Press(card);
        check(map);
    }
}

TEST(MainMenu, EveryChoiceOfAnOwnBattleLeadsToOne)
{
    const Program program;
    struct Choice
    {
        const char* what;
        void (*choose)(InstantActionMaps& page);
        // The team the player should end up in: 0 is blue, 1 is red and -1 is for a spectator.
        // Choices that don't touch the team keep 0.
        int team = 0;
    };
    std::vector<Choice> choices{
        {"at night, with swapped sides and blood",
         [](InstantActionMaps& page) {
             page.nightToggle->SetOn(true);
             page.reverseToggle->SetOn(true);
             page.bloodExplosionsToggle->SetOn(true);
         }},
        {"as red, against many",
         [](InstantActionMaps& page) {
             page.teamDropdown->SetValue(1);
             page.balanceSlider->SetValue(0.2f);
         },
         1},
        {"as a spectator", [](InstantActionMaps& page) { page.teamDropdown->SetValue(2); }, -1},
        {"with numbers that can't be",
         [](InstantActionMaps& page) {
             page.botNumberField->SetText("-99999999999999999999");
             page.respawnTimeField->SetText("soon");
         }},
        {"against nobody", [](InstantActionMaps& page) { page.balanceSlider->SetValue(0); }}};
    const std::size_t modes = InstantActionMaps::instance->gameModes.size();
    // One count runs through the modes and then through the choices. With 3 modes, say, rounds 0
    // to 2 try a mode each and round 3 takes choices.at(0).
    for (std::size_t mode = 0; mode < modes + choices.size(); ++mode)
    {
        Program::Open("MainMenu");
        InstantActionMaps& page = *InstantActionMaps::instance;
        // Own rules outlast a battle, so every round first goes back to the same small one: the
        // first mode, even sides and 12 soldiers. Otherwise night or a spectator's team would
        // carry over into the next round.
        page.MimicGameModeParameters({.gameModePrefab = GameManager::GetGameModePrefab(page.gameModes.at(0)),
                                      .balance = 0.5f,
                                      .respawnTime = 5,
                                      .actorCount = 12});
        const Choice* const choice = mode < modes ? nullptr : &choices.at(mode - modes);
        if (choice)
            choice->choose(page);
        else
            page.gameModeDropdown->SetValue(static_cast<int>(mode));
        // The dropdown's text is read only in rounds that try a mode, as later numbers lie beyond
        // its options.
        SCOPED_TRACE(choice ? choice->what : page.gameModeDropdown->options.at(mode));
        page.StartOwnBattle();
        Program::WaitForBattle();
        EXPECT_EQ(GameManager::PlayerTeam(), choice ? choice->team : 0);
        // The player stays out of the battle while he chooses weapons. A spectator has none to
        // choose, and some battles may not ask.
        if (!GameManager::IsSpectating() && LoadoutUi::IsOpen())
            FpsActorController::instance->CloseLoadout();
        Engine::Run(15);
        EXPECT_GT(ActorManager::AliveActors().size(), 1u) << "they come";
        // Holds for the slider at 0 as well: even "against nobody" there has to be somebody on
        // both sides.
        EXPECT_FALSE(ActorManager::ActorsOnTeam(0).empty());
        EXPECT_FALSE(ActorManager::ActorsOnTeam(1).empty());
    }
}

TEST(MainMenu, ShowsHowManyWillFightWhateverIsWritten)
{
    const Program program;
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_INSTANT_ACTION);
    Engine::Run(0.1f);
    InstantActionMaps& page = *InstantActionMaps::instance;
    // Goes through the real field with press, text and Return, because the number is put right
    // when the writing ends. 9999 comes back as 200.
    KeyHands().Press("Rules/Soldiers/Field");
    Input::Inject({.kind = InputEvent::Text, .text = "9999"});
    ArrowHands::Tap(KeyCode::Return);
    EXPECT_EQ(page.botNumberField->GetText(), "200");
    KeyHands().Press("Rules/Soldiers/Field");
    ArrowHands::Tap(KeyCode::Backspace);
    ArrowHands::Tap(KeyCode::Return);
    // Whatever was written before, a newly chosen map brings its own suggested number.
    for (int map = 0; map < std::ssize(page.officialEntries); ++map)
    {
        page.mapDropdown->SetValue(map);
        EXPECT_EQ(page.botNumberField->GetText(), std::to_string(page.officialEntries[map].suggestedBots));
    }
}

TEST(MainMenu, ShowsTheWayToTheNextLevel)
{
    const Program program;
    ActorManager& actors = *ActorManager::instance;
    actors.playerLevel = 2;
    // Two full levels and a quarter of the third. With 100 for a level that is 225, of which 25
    // count towards the next, so the bar is filled to 0.25.
    actors.killNumber = 2 * actors.levelExp + actors.levelExp / 4;
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_PLAY);
    const GameObject& profile = *Scene::FindObject("Main Menu/Play page/Map panel/Safe/Profile");
    EXPECT_EQ(profile.GetTransform().FindChild("Progress/Amount")->GetComponent<Image>().fillAmount, 0.25f);
}

TEST(MainMenu, ThePlayerHandsOutThePlacesBeforeTheBattle)
{
    const Program program;
    InstantActionMaps& page = *InstantActionMaps::instance;
    page.configFlagsToggle->SetOn(true);
    page.botNumberField->SetText("10");
    page.StartOwnBattle();
    Program::WaitForBattle();
    ASSERT_TRUE(ConfigFlagsUi::IsOpen());
    ArrowHands::Tap(KeyCode::Return);
    EXPECT_FALSE(LoadoutUi::IsOpen()) << "one thing after the other";
    const std::vector<Ref<SpawnPoint>> places = ActorManager::instance->spawnPoints;
    // Finds the first place that belongs to this owner from the start, with -1 for nobody. There
    // has to be one, since the result is dereferenced at once.
    const auto find = [&](int owner) {
        return *std::ranges::find(places, owner, [](const auto& place) { return place->defaultOwner; });
    };
    const Ref<SpawnPoint> blue = find(0), nobodys = find(-1);
    KeyHands mouse;
    const auto click = [&](const Ref<SpawnPoint>& place, int times) {
        while (times-- > 0)
            mouse.Press("Panel/" + place->shortName);
    };
    const GameObject& refusal = *Scene::FindObject("Points(Clone)/Safe/Refusal");
    // A place comes back to its first owner after four clicks. The refusal is looked at before
    // each click: hidden at 0, shown after 1, 2 and 3 while blue is without a place. The fourth
    // click gives blue its place back, or the battle couldn't be started below.
    for (int clicks = 0; clicks < 4; ++clicks) // all the way round
    {
        EXPECT_EQ(refusal.IsActive(), clicks > 0) << "blue has no other place";
        click(blue, 1);
    }
    // One click short of the full round, which takes the place out of the battle.
    click(nobodys, 3);
    mouse.Press("Points(Clone)/Safe/Play");
    EXPECT_FALSE(ConfigFlagsUi::IsOpen());
    EXPECT_TRUE(LoadoutUi::IsOpen());
    EXPECT_EQ(blue->owner, 0);
    EXPECT_FALSE(nobodys->GetGameObject().IsActive()) << "it isn't part of this battle";
    FpsActorController::instance->CloseLoadout();
    Engine::Run(12);
    EXPECT_GT(ActorManager::AliveActors().size(), 5u);
}

TEST(MainMenu, OffersToHandOutPlacesWhereThatCounts)
{
    const Program program;
    const InstantActionMaps& page = *InstantActionMaps::instance;
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_INSTANT_ACTION);
    for (int i = 0; i < std::ssize(page.gameModes); ++i)
    {
        page.gameModeDropdown->SetValue(i);
        const GameModeType mode = page.gameModes[i];
        // The toggle's parent is looked at, because the whole row with its label comes and goes.
        EXPECT_EQ(ParentOf(*page.configFlagsToggle).GetGameObject().IsActive(),
                  mode != GameModeType::Haunted && mode != GameModeType::SpecOps);
    }
}

TEST(MainMenu, WhoeverOnlyWatchesHandsOutThePlacesAsWell)
{
    const Program program;
    InstantActionMaps& page = *InstantActionMaps::instance;
    page.configFlagsToggle->SetOn(true);
    page.teamDropdown->SetValue(2); // neither
    page.botNumberField->SetText("10");
    page.StartOwnBattle();
    Program::WaitForBattle();
    ASSERT_TRUE(ConfigFlagsUi::IsOpen());
    // Nothing is handed out differently here: the places as they are must do for a battle that has
    // no player in it.
    KeyHands().Press("Points(Clone)/Safe/Play");
    Engine::Run(12);
    EXPECT_GT(ActorManager::AliveActors().size(), 5u);
    // Soldiers alone aren't enough, since a battle without the player on either side could also
    // have ended at once.
    EXPECT_FALSE(GameManager::gameOver);
}

TEST(Armoury, KeepsWhatThePlayerTakes)
{
    const Program program;
    // A saved -1 stands for an empty place, which the armoury accepts for other gear but not for
    // the primary weapon.
    Preferences::SetInt("primary", -1);
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_PLAY);
    MainMenu::instance->OpenPanel(2);
    Engine::Run(0.1f);
    LoadoutUIMenu& armoury = *LoadoutUIMenu::instance;
    EXPECT_EQ(armoury.loadout.primary, WeaponManager::GetWeaponEntriesOfSlot(WeaponSlot::Primary).at(0))
        << "nobody goes without a rifle";
    EXPECT_EQ(armoury.loadout.secondary->name, "M13手枪") << "the catalogue's suggestion";
    EXPECT_EQ(armoury.loadout.gear2->name, "RPG-7AT火箭筒");
    KeyHands mouse;
    mouse.Press("Armoury/Safe/Column/Primary");
    mouse.Press("AUG自动步枪");
    mouse.Press("Armoury/Safe/Inspector/Accept");
    EXPECT_EQ(armoury.loadout.primary->name, "AUG自动步枪");
    mouse.Press("Armoury/Safe/Column/Large");
    mouse.Press("Armoury/Safe/Inspector/Accept");
    // Taking the large piece has to clear the third place in the preferences too, not just on the
    // screen.
    EXPECT_EQ(Preferences::GetInt("gear3"), -1) << "large gear takes two places";
    // The armoury is built anew from what was saved, so its instance is fetched again instead of
    // using the reference from before.
    Program::Open("MainMenu");
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_PLAY);
    MainMenu::instance->OpenPanel(2);
    EXPECT_EQ(LoadoutUIMenu::instance->loadout.primary->name, "AUG自动步枪");
}
