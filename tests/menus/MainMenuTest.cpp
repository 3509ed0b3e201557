#include "engine/scene/Transform.h"
#include "menus/FeaturedMods.h"
#include "menus/ModPage.h"
#include "player/FpsActorController.h"
#include "support/Hands.h"
#include "support/TestLevel.h"

#include "battle/ActorManager.h"
#include "engine/Engine.h"
#include "engine/files/File.h"
#include "engine/files/Preferences.h"
#include "engine/input/Input.h"
#include "engine/render/RenderQuality.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/Game.h"
#include "game/GameManager.h"
#include "menus/InstantActionMaps.h"
#include "menus/LoadoutUIMenu.h"
#include "menus/MainMenu.h"
#include "menus/SaveConfigurationPage.h"
#include "menus/VehicleSwitch.h"
#include "modes/GameModeBase.h"
#include "mods/ModInformation.h"
#include "mods/ModManager.h"
#include "mods/MutatorEntry.h"
#include "places/SpawnPoint.h"
#include "soldiers/Fighter.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/menus/ConfigFlagsUi.h"
#include "ui/options/OptionDropdown.h"
#include "ui/options/OptionKey.h"
#include "ui/options/Options.h"
#include "weapons/WeaponManager.h"

#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>

namespace
{
/// The program from its start on, without a window. What fails in it fails the test.
struct Program
{
    explicit Program(const std::string& scene = "MainMenu")
    {
        Preferences::DeleteAll();
        Preferences::SetText("Privacy", "Agreement"); // he has been here before
        Preferences::SetText("Greeted", "yes");
        TestLevel::GetParameters(); // starts the game
        Open(scene);
    }
    ~Program()
    {
        World::Clear();
        Preferences::DeleteAll();
        for (const std::string& exception : log.exceptions)
            ADD_FAILURE() << exception;
    }

    static void Open(const std::string& scene)
    {
        Scene::Load(scene);
        Engine::Run(0.1f);
    }
    static void Restart()
    {
        World::Clear();
        Game::CreateManagers();
        Engine::Run(0.1f);
        Open("MainMenu");
    }
    static void WaitForBattle()
    {
        for (int frames = 0; !GameManager::instance->ingame && frames < 5000; ++frames)
            World::RunFrame(1 / 60.0f);
        ASSERT_TRUE(GameManager::instance->ingame);
        Engine::Run(2);
    }

    LogRecorder log;
};

/// Somebody without a mouse.
struct ArrowHands : KeyHands
{
    void Click(const Vector2& pixel) override
    {
        for (int tries = 0; tries < 40 && Length(pixel - Input::mousePosition) > 1; ++tries)
        {
            const Vector2 way = pixel - Input::mousePosition;
            const bool isAside = std::abs(way.x) > std::abs(way.y);
            Tap(isAside ? (way.x > 0 ? KeyCode::RightArrow : KeyCode::LeftArrow)
                        : (way.y > 0 ? KeyCode::UpArrow : KeyCode::DownArrow));
        }
        Tap(KeyCode::Return);
    }
    static void Tap(KeyCode key)
    {
        Input::Press(key);
        Engine::Run(0.04f);
        Input::Release(key);
        Engine::Run(0.04f);
    }
};

void Press(Hands& hands, const std::string& widget)
{
    hands.Click(FindOnScreen(widget));
    Engine::Run(0.1f);
}
} // namespace

TEST(MainMenu, LeadsToABattleAndBackWithMouseFingersOrKeysAlone)
{
    KeyHands mouse;
    TouchHands fingers;
    ArrowHands keys;
    for (Hands* const hands : std::initializer_list<Hands*>{&mouse, &fingers, &keys})
    {
        const Program program("Splash");
        Engine::Run(0.4f);
        ArrowHands::Tap(KeyCode::Space); // the title has been seen
        Engine::Run(0.2f);
        ASSERT_TRUE(GameManager::IsInMainMenu());
        for (int battles = 0; battles < 2; ++battles)
        {
            Press(*hands, "Home page/Safe/Battle");
            Press(*hands, "Maps/Outpost");
            Press(*hands, "Map panel/Safe/Start");
            Press(*hands, "Armoury/Safe/Column/Start");
            Program::WaitForBattle();
            EXPECT_TRUE(LoadoutUi::IsOpen());
            EXPECT_EQ(ActorManager::instance->actors.size(), 40u);
            ArrowHands::Tap(KeyCode::Escape);
            Press(*hands, "Ingame Menu/Column/Menu");
            Engine::Run(0.2f);
            ASSERT_TRUE(GameManager::IsInMainMenu());
        }
    }
}

TEST(MainMenu, OnHardQuickBattlesHaveMoreEnemiesButOwnBattlesStayAsTheyWere)
{
    const Program program;
    Preferences::SetInt(GetOptionKey(OptionDropdown::KEY_PREFIX, OptionDropdown::Difficulty), 2);
    Program::Restart();
    InstantActionMaps::instance->StartGame();
    Program::WaitForBattle();
    EXPECT_EQ(ActorManager::ActorsOnTeam(0).size(), 18u);
    EXPECT_EQ(ActorManager::ActorsOnTeam(1).size(), 22u);
    EXPECT_EQ(CurrentBattle::GameParameters().conquestBattalions, (std::array{3, 3}));
    Program::Open("MainMenu");
    EXPECT_EQ(InstantActionMaps::instance->balanceSlider->GetValue(), 0.5f);
}

TEST(MainMenu, BothPagesShowTheBattlefieldThatWasChosenLast)
{
    const Program program;
    KeyHands mouse;
    const auto check = [](int map) {
        EXPECT_EQ(InstantActionMaps::GetChosenMap(), map);
        EXPECT_EQ(InstantActionMaps::instance->mapDropdown->GetValue(), map);
    };
    GameManager::instance->lastMapEntry = InstantActionMaps::instance->officialEntries.at(4);
    Program::Open("MainMenu");
    Press(mouse, "Home page/Safe/Battle");
    check(4);
    Press(mouse, "Maps/Coastline");
    check(2);
}

TEST(MainMenu, EveryChoiceOfAnOwnBattleLeadsToOne)
{
    const Program program;
    struct Choice
    {
        const char* what;
        void (*choose)(InstantActionMaps& page);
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
    for (std::size_t mode = 0; mode < modes + choices.size(); ++mode)
    {
        Program::Open("MainMenu");
        InstantActionMaps& page = *InstantActionMaps::instance;
        page.MimicGameModeParameters({.gameModePrefab = GameManager::GetGameModePrefab(page.gameModes.at(0)),
                                      .balance = 0.5f,
                                      .respawnTime = 5,
                                      .actorCount = 12});
        const Choice* const choice = mode < modes ? nullptr : &choices.at(mode - modes);
        if (choice)
            choice->choose(page);
        else
            page.gameModeDropdown->SetValue(static_cast<int>(mode));
        SCOPED_TRACE(choice ? choice->what : page.gameModeDropdown->options.at(mode));
        page.StartOwnBattle();
        Program::WaitForBattle();
        EXPECT_EQ(GameManager::PlayerTeam(), choice ? choice->team : 0);
        if (!GameManager::IsSpectating() && LoadoutUi::IsOpen())
            FpsActorController::instance->CloseLoadout();
        Engine::Run(15);
        EXPECT_GT(ActorManager::AliveActors().size(), 1u) << "they come";
        EXPECT_FALSE(ActorManager::ActorsOnTeam(0).empty());
        EXPECT_FALSE(ActorManager::ActorsOnTeam(1).empty());
    }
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
    const std::vector<Ref<SpawnPoint>> places = ActorManager::instance->spawnPoints;
    const auto find = [&](int owner) {
        return *std::ranges::find(places, owner, [](const auto& place) { return place->defaultOwner; });
    };
    const Ref<SpawnPoint> blue = find(0), nobodys = find(-1);
    KeyHands mouse;
    const auto click = [&](const Ref<SpawnPoint>& place, int times) {
        while (times-- > 0)
            Press(mouse, "Panel/" + place->shortName);
    };
    click(blue, 4); // all the way round
    click(nobodys, 3);
    Press(mouse, "Points(Clone)/Safe/Play");
    EXPECT_FALSE(ConfigFlagsUi::IsOpen());
    EXPECT_TRUE(LoadoutUi::IsOpen());
    EXPECT_EQ(blue->owner, 0);
    EXPECT_FALSE(nobodys->GetGameObject().IsActive()) << "it isn't part of this battle";
    FpsActorController::instance->CloseLoadout();
    Engine::Run(12);
    EXPECT_GT(ActorManager::AliveActors().size(), 5u);
}

TEST(MainMenu, RulesAreChangedThereAndASavedSetupKeepsThem)
{
    const Program program;
    KeyHands mouse;
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_INSTANT_ACTION);
    Engine::Run(0.1f);
    Press(mouse, "Setup page/Safe/Places/Mutators");
    Press(mouse, "低重力/On");
    Press(mouse, "低重力/Configure");
    Press(mouse, "Range/Slider"); // its middle
    Press(mouse, "Mutator page/Safe/Done");
    const auto getGravity = [] {
        return ModManager::instance->loadedMutators.at(0)->configuration.ranges.at(0).value;
    };
    EXPECT_EQ(getGravity(), 0.55f);
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_SAVE_GAME_CONFIG);
    Engine::Run(0.1f);
    World::Find<SaveConfigurationPage>()->nameField->SetText("月球");
    Press(mouse, "Save page/Safe/Save");

    ModManager::instance->loadedMutators.at(0)->configuration.ranges.at(0).value = 1;
    ModManager::DisableAllMutators();
    Program::Restart();
    Dropdown& setups = *InstantActionMaps::instance->gameConfigDropdown;
    setups.SetValue(static_cast<int>(std::ranges::find(setups.options, "月球") - setups.options.begin()));
    EXPECT_EQ(getGravity(), 0.55f);
    EXPECT_EQ(ModManager::GetAllEnabledMutators().size(), 1u);
    ModManager::DisableAllMutators();
    std::filesystem::remove(SaveConfigurationPage::GetFolderPath() + "月球.cwg");
}

TEST(MainMenu, SaysWhenThereAreNewFeaturedMods)
{
    const Program program;
    FeaturedModsPanel& panel = MainMenu::instance->featuredMods->GetComponent<FeaturedModsPanel>();
    const std::vector<Workshop::Item> mods{{1, "One", ""}, {2, "Banned", "", true, true}, {4, "Three", ""}};
    panel.OnUGCQueryDone(true, mods);
    EXPECT_TRUE(panel.newLabel->IsActiveSelf());
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_FEATURED_MODS);
    Engine::Run(0.1f);
    EXPECT_FALSE(panel.newLabel->IsActiveSelf());
    const std::vector<Ref<FeaturedModPanel>> tiles = World::FindAll<FeaturedModPanel>();
    ASSERT_EQ(tiles.size(), 2u);
    EXPECT_EQ(tiles[0]->titleText->text, "Three");
    EXPECT_EQ(tiles[0]->GetTransform().GetParent()->GetParent(),
              tiles[1]->GetTransform().GetParent()->GetParent());
    panel.OnUGCQueryDone(true, mods);
    EXPECT_FALSE(panel.newLabel->IsActiveSelf()) << "he has seen them";
    panel.OnUGCQueryDone(false, {});
    EXPECT_TRUE(panel.newLabel->IsActiveSelf());
}

TEST(MainMenu, ListsModsThatPlayersShareAsTheyCome)
{
    struct Service : Workshop
    {
        Service() { Use(*this); }
        ~Service() override { UseNone(); }
        bool IsConnected() const override { return true; }
        std::vector<std::uint64_t> GetSubscribedItems() const override { return subscribed; }
        bool IsSubscribedItemInstalled(std::uint64_t) const override { return isInstalled; }
        std::string GetSubscribedItemPath(std::uint64_t) const override
        {
            return PROJECT_FOLDER "/mods/sample-map";
        }
        void QuickQueryItemInfo(const std::vector<std::uint64_t>& items, const Answer& answer) override
        {
            answer(true, {{items.at(0), "Shared Hills", "Three of them."}});
        }
        std::vector<std::uint64_t> subscribed;
        bool isInstalled = false;
    };
    const Program program;
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_MODS);
    Engine::Run(0.1f);
    const auto find = [] { return World::Find<ModPanel>(); };
    EXPECT_FALSE(find());
    {
        Service service;
        service.subscribed = {70};
        Workshop::onSubscribed.Raise(std::uint64_t{70});
        Engine::Run(0.1f);
        ASSERT_TRUE(find());
        EXPECT_EQ(find()->title->text, "Shared Hills");
        EXPECT_TRUE(find()->spinner->IsActiveSelf()) << "it is on its way";
        service.isInstalled = true;
        Workshop::onItemInstalled.Raise(std::uint64_t{70});
        Engine::Run(0.1f);
        EXPECT_FALSE(find()->spinner->IsActiveSelf());
        service.subscribed.clear();
        Workshop::onUnsubscribed.Raise(std::uint64_t{70});
        Engine::Run(0.1f);
        EXPECT_FALSE(find());
    }
}

TEST(MainMenu, ListsTwoHundredModsAtOnce)
{
    const Program program;
    const std::string folder = std::filesystem::temp_directory_path() / "brackmoor-many-mods";
    const auto mod = [&](int number) { return folder + "/mod " + std::to_string(number); };
    const std::string icon = ReadFile(PROJECT_FOLDER "/content/pictures/map.png");
    for (int i = 0; i < 200; ++i)
        WriteFile(mod(i) + "/icon.png", icon);
    ModManager::instance->modStagingPathOverride = folder;
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_MODS);
    World::RunFrame(1 / 60.0f);
    KeyHands mouse;
    const auto& mods = ModManager::instance->mods;
    Press(mouse, (mods.at(0)->hideInModList ? mods.at(1) : mods.at(0))->title + "/Switch");
    EXPECT_EQ(std::ranges::count(mods, false, [](const auto& each) { return each->enabled; }), 1);
    ModManager::instance->modStagingPathOverride.clear();
    std::filesystem::remove_all(folder);
}

TEST(SavedSetup, IsFoundAgainAfterARestartAndPlayed)
{
    const Program program;
    KeyHands mouse;
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_VEHICLE_SWITCH);
    Engine::Run(0.1f);
    VehicleSwitch::instance->ToggleAll();
    const Ref<WeaponEntry> rifle = WeaponManager::instance->allWeapons.at(0);
    GameManager::instance->teamInfo.team[1].RemoveWeaponEntry(rifle);
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_SAVE_GAME_CONFIG);
    Engine::Run(0.1f);
    SaveConfigurationPage& page = *World::Find<SaveConfigurationPage>();
    page.nameField->SetText("小分队 1");
    Press(mouse, "Save page/Safe/Save");
    EXPECT_TRUE(page.okFeedbackObject->IsActive());

    Program::Restart();
    EXPECT_TRUE(GameManager::instance->teamInfo.team[0].GetVehicle(VehicleSpawnType::Jeep));
    InstantActionMaps& setup = *InstantActionMaps::instance;
    const auto& options = setup.gameConfigDropdown->options;
    const auto found = std::ranges::find(options, "小分队 1");
    ASSERT_NE(found, options.end());
    setup.gameConfigDropdown->SetValue(static_cast<int>(found - options.begin()));
    const auto& teams = GameManager::instance->teamInfo.team;
    EXPECT_FALSE(teams[0].GetVehicle(VehicleSpawnType::Jeep));
    EXPECT_TRUE(teams[0].IsWeaponEntryAvailable(WeaponManager::instance->allWeapons.at(0)));
    EXPECT_FALSE(teams[1].IsWeaponEntryAvailable(WeaponManager::instance->allWeapons.at(0)));
    setup.StartOwnBattle();
    Program::WaitForBattle();
    std::filesystem::remove_all(SaveConfigurationPage::GetFolderPath());
}

TEST(SavedSetup, BadNamesAndDamagedFilesAreExplainedAndChangeNothing)
{
    Program program;
    const std::string folder = SaveConfigurationPage::GetFolderPath();
    const auto countFiles = [&] {
        const std::filesystem::recursive_directory_iterator all(folder + "..");
        return std::ranges::count_if(all,
                                     [](const auto& entry) { return entry.path().extension() == ".cwg"; });
    };
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_SAVE_GAME_CONFIG);
    Engine::Run(0.1f);
    SaveConfigurationPage& page = *World::Find<SaveConfigurationPage>();
    const auto before = countFiles();
    for (const std::string& name : {std::string("../x"), std::string("a/b"), std::string("a\\b"),
                                    std::string(".."), std::string("a\nb"), std::string(500, 'x')})
    {
        page.nameField->SetTextWithoutNotify(name);
        page.Save();
        EXPECT_FALSE(page.failureText->text.empty()) << name;
        EXPECT_FALSE(page.okFeedbackObject->IsActiveSelf()) << name;
    }
    EXPECT_EQ(countFiles(), before);
    page.nameField->SetText("");
    page.Save();
    EXPECT_TRUE(std::filesystem::exists(folder + "MyNewConfig.cwg"));
    EXPECT_EQ(InstantActionMaps::instance->GetGameConfiguration(), "MyNewConfig");

    WriteFile(folder + "Damaged.cwg", R"({"teamInfo": [)");
    WriteFile(folder + "Huge.cwg", "");
    std::filesystem::resize_file(folder + "Huge.cwg", 1ull << 33);
    WriteFile(folder + "Notes.txt", "no setup");
    InstantActionMaps& setup = *InstantActionMaps::instance;
    setup.SetupGameConfigurationPaths();
    EXPECT_EQ(setup.gameConfigDropdown->options.size(), 5u);
    const auto weapons = GameManager::instance->teamInfo.team[0].availableWeapons;
    for (const int damaged : {2, 3})
    {
        setup.gameConfigDropdown->SetValue(damaged);
        EXPECT_FALSE(setup.configurationFailure->text.empty());
        EXPECT_EQ(setup.gameConfigDropdown->GetValue(), 0);
        EXPECT_EQ(GameManager::instance->teamInfo.team[0].availableWeapons, weapons);
    }
    std::filesystem::remove_all(folder);
    program.log.exceptions.clear();
}

TEST(Options, HoldAfterARestart)
{
    const Program program;
    const auto row = [](const std::string& path) -> Transform& {
        return *Options::instance->GetTransform().FindChild("Sheet/Video/" + path);
    };
    Screen::resolutions = {{1024, 576, 60}, {1920, 1080, 60}};
    Program::Restart();
    row("Resolution/List").GetComponent<Dropdown>().SetValue(1);
    row("FullScreen/Box").GetComponent<Toggle>().SetOn(true);
    row("Quality/List").GetComponent<Dropdown>().SetValue(0);
    Options::instance->Save();
    const Vector2 chosen{1920, 1080};
    for (int restarts = 0; restarts < 2; ++restarts)
    {
        EXPECT_EQ(Screen::size, chosen);
        EXPECT_TRUE(Screen::isFullScreen);
        EXPECT_EQ(RenderQuality::detail, 0.5f);
        Screen::SetResolution(1280, 720, false);
        RenderQuality::detail = 1;
        Program::Restart();
    }
    Screen::resolutions.clear();
    RenderQuality::detail = 1;
}

TEST(Options, AreThoseThatThereAreWhateverWasStored)
{
    const Program program;
    for (const int number : {-99999999, 99999999})
    {
        Preferences::SetInt("d_MuzzleFlashLight", number);
        Preferences::SetInt("d_VegetationDensity", number);
        Preferences::SetInt("d_Difficulty", number);
        Preferences::SetFloat("s_Fov", static_cast<float>(number));
        Program::Restart();
        EXPECT_EQ(Options::GetDropdown(OptionDropdown::MuzzleFlashLight), number < 0 ? 0 : 2);
        EXPECT_EQ(Options::GetSlider(OptionSlider::Fov), number < 0 ? 50 : 110);
    }
}

TEST(Armoury, KeepsWhatThePlayerTakes)
{
    const Program program;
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
    Press(mouse, "Armoury/Safe/Column/Primary");
    Press(mouse, "AUG自动步枪");
    Press(mouse, "Armoury/Safe/Inspector/Accept");
    EXPECT_EQ(armoury.loadout.primary->name, "AUG自动步枪");
    Press(mouse, "Armoury/Safe/Column/Large");
    Press(mouse, "Armoury/Safe/Inspector/Accept");
    EXPECT_EQ(Preferences::GetInt("gear3"), -1) << "large gear takes two places";
    Program::Open("MainMenu");
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_PLAY);
    MainMenu::instance->OpenPanel(2);
    EXPECT_EQ(LoadoutUIMenu::instance->loadout.primary->name, "AUG自动步枪");
}

TEST(Language, IsChosenOnceAndShownEverywhere)
{
    const Program program;
    KeyHands mouse;
    const struct
    {
        const char *button, *motto, *start;
    } languages[]{{"English", "Blue against Red, to the last flag", "Start Battle"},
                  {"Traditional", "藍隊對紅隊，一戰到底", "開始戰鬥"},
                  {"Simplified", "蓝队对红队，一战到底", "开始战斗"}};
    for (const auto& [button, motto, start] : languages)
    {
        Press(mouse, std::string("Languages/") + button);
        for (int restarts = 0; restarts < 2; ++restarts)
        {
            const Transform& menu = MainMenu::instance->GetTransform();
            EXPECT_EQ(menu.FindChild("Head/Title/Motto")->GetComponent<Text>().text, motto);
            EXPECT_EQ(menu.FindChild("Home page/Safe/Battle/Label")->GetComponent<Text>().GetWords(), start);
            Program::Restart();
        }
    }
}
