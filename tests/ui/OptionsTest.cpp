/*
 * Checks that settings take effect, are stored and come back, from single widgets through key
 * bindings to a restart of the whole program. A widget holds the current value, Save writes the
 * values to Preferences, and Load or a restart reads them back. Bindings, screen size, quality and
 * stored values are shared by the whole process, so tests put back much of what they change.
 * CleanPreferences has to be the first local of a test, so that the level starts without stored
 * values and they are cleared after the level is gone.
 */
#include "support/Hands.h"
#include "support/PlayedLevel.h"
#include "support/Program.h"

#include "engine/files/Preferences.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderQuality.h"
#include "engine/render/Terrain.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "player/FpsActorController.h"
#include "player/keys/TamberInput.h"
#include "player/keys/TamberInputBinder.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/menus/IngameMenuUi.h"
#include "ui/options/OptionDropdown.h"
#include "ui/options/OptionSlider.h"
#include "ui/options/Options.h"
#include "weapons/WeaponManager.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace
{
/// Whatever a test stores is gone after it.
struct CleanPreferences
{
    // Clears at the beginning as well, so that values stored by something earlier can't decide
    // what the test loads.
    CleanPreferences() { Preferences::DeleteAll(); }
    ~CleanPreferences() { Preferences::DeleteAll(); }
};

// The widget type belongs to the search, because an id is compared only among widgets of one
// class. Throws when there is none, so the reference is always valid.
template <class Widget>
Widget& FindWidget(int id)
{
    for (const Ref<Widget>& widget : Options::instance->GetGameObject().FindAllInChildren<Widget>(true))
        if (widget->id == id)
            return *widget;
    throw std::runtime_error("no widget for this setting");
}
} // namespace

TEST(Options, CountAtOnceAndAreStoredWithASave)
{
    const CleanPreferences clean;
    const PlayedLevel level;
    OptionToggle& marks = FindWidget<OptionToggle>(OptionToggle::Hitmarkers);
    EXPECT_TRUE(Options::GetToggle(OptionToggle::Hitmarkers));
    // The new value is in force at once, but nothing is stored before Save.
    marks.uiElement->SetOn(false);
    EXPECT_FALSE(Options::GetToggle(OptionToggle::Hitmarkers));
    EXPECT_FALSE(Preferences::Has("t_Hitmarkers"));
    const Camera& eye = *FpsActorController::instance->fpCamera;
    const float usual = eye.fieldOfView;
    OptionSlider& fov = FindWidget<OptionSlider>(OptionSlider::Fov);
    fov.uiElement->SetValue(60);
    Options::instance->Save();
    EXPECT_LT(eye.fieldOfView, usual * 0.7f) << "he sees less from now on";
    EXPECT_EQ(Preferences::GetInt("t_Hitmarkers", 1), 0);
    // These two weren't touched. They are stored nevertheless, so Save writes more than what has
    // changed.
    EXPECT_TRUE(Preferences::Has("s_MouseSensitivity"));
    EXPECT_TRUE(Preferences::Has("d_TerrainQuality"));
    // Stored numbers other than 1 mean off, even though 2 isn't zero.
    Preferences::SetInt("t_Hitmarkers", 2);
    marks.Load();
    EXPECT_FALSE(Options::GetToggle(OptionToggle::Hitmarkers)) << "only 1 is on";
    // With nothing stored the widgets return to their defaults, and for the hit markers that is
    // on. The field of view is loaded as well, so that 60 doesn't stay behind.
    Preferences::DeleteAll();
    fov.Load();
    marks.Load();
    EXPECT_TRUE(Options::GetToggle(OptionToggle::Hitmarkers));

    EXPECT_EQ(Options::VolumeDB(1), 0);
    // The curve isn't straight: half volume gives -7.9, while halfway between 0 and -79 would be
    // -39.5.
    EXPECT_NEAR(Options::VolumeDB(0.5f), -7.9f, 0.05f);
    EXPECT_EQ(Options::VolumeDB(0), -79);
    Options::instance->ChooseQuality(4, true);
    // Without the flag the call must not replace the quality chosen before, so 4 remains.
    Options::instance->ChooseQuality(2, false);
    EXPECT_EQ(Options::GetDropdown(OptionDropdown::Quality), 4);
    // The index is static and would otherwise outlive this test.
    Options::qualityIndex = 0;
}

// Binds a key through its row, then lets the preset bring the usual keys back.
TEST(Options, ChangeKeys)
{
    const CleanPreferences clean;
    const PlayedLevel level;
    IngameMenuUi::Show();
    Options::Show();
    Options::instance->OpenTab(Options::TAB_INPUT);
    const auto rows = Options::instance->GetGameObject().FindAllInChildren<TamberInputBinder>(true);
    const auto row = std::ranges::find(rows, KeyBinds::Jump, [](const auto& one) { return one->input; });
    ASSERT_NE(row, rows.end());
    const KeyCode before = TamberInput::GetInput(KeyBinds::Jump).posKeyCode;
    // The second round binds the old key again, so the loop proves the change twice and leaves the
    // binding as it was.
    for (const KeyCode key : {KeyCode::J, before})
    {
        (*row)->GetGameObject().FindInChildren<Button>(true)->Click();
        PlayedLevel::Hold(key, 0.05f);
        Options::instance->Save();
        // Reads the bindings back from what Save has stored. Without this the check would only see
        // the value in memory.
        TamberInput::LoadUserKeybinds();
        EXPECT_EQ(TamberInput::GetInput(KeyBinds::Jump).posKeyCode, key) << "it stands in the file";
    }
    TamberInput::BindPositiveKeyCode(KeyBinds::Jump, KeyCode::J);
    // Entry 1 works like a button: it resets the keys and the list then returns to entry 0.
    Options::instance->inputPresetDropdown->SetValue(1);
    EXPECT_EQ(TamberInput::GetInput(KeyBinds::Jump).posKeyCode, KeyCode::Space) << "the usual ones are back";
    EXPECT_EQ(Options::instance->inputPresetDropdown->GetValue(), 0);
    IngameMenuUi::Hide();
}

// While a row waits for its new key, a mouse click is ambiguous: it can be the key that is meant
// or a click on something else. Where it lands decides.
TEST(Options, LeaveTheKeyToWhoeverClicksSomethingElseInstead)
{
    const Program program;
    KeyHands mouse;
    Options::Show();
    mouse.Press("Input tab/Area");
    mouse.Press("Jump/Key");
    // Mere movement mustn't end the waiting or be taken for a key.
    Input::Inject({.kind = InputEvent::Mouse, .moved = {-400, 0}}); // on his way there
    Engine::Run(0.1f);
    mouse.Press("Game tab/Area");
    EXPECT_EQ(TamberInput::GetInput(KeyBinds::Jump).PositiveLabel(), "Space");
    mouse.Press("Input tab/Area");
    mouse.Press("Lean/First");
    // Clicking the other half of the same row gives up the first half and waits for this one.
    // Neither may end up with the mouse button.
    mouse.Press("Lean/Second"); // he has meant the other side
    mouse.Press("Game tab/Area");
    EXPECT_EQ(TamberInput::GetInput(KeyBinds::Lean).PositiveLabel(), "Q");
    EXPECT_EQ(TamberInput::GetInput(KeyBinds::Lean).NegativeLabel(), "E");
    mouse.Press("Input tab/Area");
    mouse.Press("Jump/Key");
    // The second click lands on the very field that is waiting, so here the mouse button itself is
    // bound.
    mouse.Press("Jump/Key");
    EXPECT_EQ(TamberInput::GetInput(KeyBinds::Jump).PositiveLabel(), "Mouse0") << "this he means";
    TamberInput::BindPositiveKeyCode(KeyBinds::Jump, KeyCode::Space);
    Options::Hide();
}

// Lower settings are factors on what the level itself brings, so they may be applied to a level
// only once.
TEST(Options, MakeTheLandCoarserOnceInALevel)
{
    const CleanPreferences clean;
    struct Case
    {
        int terrain, density, distance;
        float errorTolerance, plantDensity, plantDistance;
    };
    const PlayedLevel level("outpost");
    Terrain& land = *World::FindAll<Terrain>().at(0);
    // The highest choices keep the level's own 4, 1 and 30. The middle ones give 20, 0.6 and 15,
    // the lowest 60 and no plants.
    for (const Case& row : {Case{2, 3, 2, 4, 1, 30}, {1, 2, 1, 20, 0.6f, 15}, {0, 0, 0, 60, 0, 0}})
    {
        // Puts the level's own values back before each row, as the row before has changed them.
        land.errorTolerance = 4;
        land.plantDensity = 1;
        land.plantDistance = 30;
        FindWidget<OptionDropdown>(OptionDropdown::TerrainQuality).value = row.terrain;
        FindWidget<OptionDropdown>(OptionDropdown::VegetationDensity).value = row.density;
        FindWidget<OptionDropdown>(OptionDropdown::VegetationDrawDistance).value = row.distance;
        Options::instance->Apply(true);
        // The second call must leave the land alone. Reckoned twice, the middle row would give a
        // density of 0.36 and a distance of 7.5.
        Options::instance->Apply(false);
        EXPECT_EQ(land.errorTolerance, row.errorTolerance);
        EXPECT_EQ(land.plantDensity, row.plantDensity);
        EXPECT_EQ(land.plantDistance, row.plantDistance);
    }
    // The values were set directly in the widgets, so they are loaded again to keep them from
    // reaching later tests.
    for (const Ref<OptionDropdown>& option :
         Options::instance->GetGameObject().FindAllInChildren<OptionDropdown>(true))
        option->Load();
}

// Stores single slots and checks which loadout a new battle would make of them.
TEST(LoadoutUi, RemembersWeaponsFromBattleToBattle)
{
    const CleanPreferences clean;
    const PlayedLevel level;
    const Ref<WeaponEntry> rifle = PlayedLevel::FindWeapon(WeaponSlot::Primary, 3),
                           bag = PlayedLevel::FindWeapon(WeaponSlot::Gear, 1),
                           launcher = PlayedLevel::FindWeapon(WeaponSlot::LargeGear, 0), none;
    LoadoutUi::SaveDefaultSlotEntry(LoadoutUi::SLOT_PRIMARY, rifle);
    LoadoutUi::SaveDefaultSlotEntry(LoadoutUi::SLOT_SECONDARY, none);
    LoadoutUi::SaveDefaultSlotEntry(LoadoutUi::SLOT_GEAR_3, bag);
    // The third place still has its bag stored, but a large weapon in the second needs both, so
    // the bag is left out on loading.
    LoadoutUi::SaveDefaultSlotEntry(LoadoutUi::SLOT_GEAR_2, launcher);
    LoadoutSet loadout = LoadoutUi::LoadInitialLoadout();
    EXPECT_EQ(loadout.primary, rifle);
    EXPECT_EQ(loadout.secondary, none) << "nothing was chosen";
    EXPECT_EQ(loadout.gear2, launcher);
    EXPECT_EQ(loadout.gear3, none) << "the launcher takes its place";

    // An empty second place doesn't take the third one's bag away; only a large weapon does.
    LoadoutUi::SaveDefaultSlotEntry(LoadoutUi::SLOT_GEAR_2, none);
    LoadoutUi::SaveDefaultSlotEntry(LoadoutUi::SLOT_GEAR_3, bag);
    loadout = LoadoutUi::LoadInitialLoadout();
    EXPECT_EQ(loadout.gear2, none);
    EXPECT_EQ(loadout.gear3, bag) << "whatever lies beside it";

    // A number that no weapon answers to. Loading falls back to the first primary weapon instead
    // of leaving the slot empty, unlike a slot stored as none.
    Preferences::SetInt("primary", 12345);
    LoadoutUi::SaveDefaultSlotEntry(LoadoutUi::SLOT_GEAR_2, bag);
    loadout = LoadoutUi::LoadInitialLoadout();
    EXPECT_EQ(loadout.primary, PlayedLevel::FindWeapon(WeaponSlot::Primary, 0)) << "what is gone is replaced";
    EXPECT_EQ(loadout.gear2, bag);
}

// Chooses through the widgets, spoils the live values and lets a restart bring the stored ones
// back.
TEST(Options, HoldAfterARestart)
{
    const Program program;
    const auto row = [](const std::string& path) -> Transform& {
        return *Options::instance->GetTransform().FindChild("Sheet/Video/" + path);
    };
    // The restart comes after the resolutions are set, so that the list is built from these two
    // and entry 1 is 1920 by 1080.
    Screen::resolutions = {{1024, 576, 60}, {1920, 1080, 60}};
    Program::Restart();
    row("Resolution/List").GetComponent<Dropdown>().SetValue(1);
    row("FullScreen/Box").GetComponent<Toggle>().SetOn(true);
    row("Quality/List").GetComponent<Dropdown>().SetValue(0);
    Options::instance->Save();
    const Vector2 chosen{1920, 1080};
    // Twice, because the first restart could itself overwrite what was stored, which would show
    // only at the second.
    for (int restarts = 0; restarts < 2; ++restarts)
    {
        EXPECT_EQ(Screen::size, chosen);
        EXPECT_TRUE(Screen::isFullScreen);
        EXPECT_EQ(RenderQuality::detail, 0.5f);
        // Sets other values just before the restart. Otherwise the checks would pass even if
        // nothing were read back.
        Screen::SetResolution(1280, 720, false);
        RenderQuality::detail = 1;
        Program::Restart();
    }
    // These are static and would carry over into other tests.
    Screen::resolutions.clear();
    RenderQuality::detail = 1;
}

// Stored numbers may be far out of range. They have to be brought to the nearest valid value: 0 or
// 2 for the muzzle flash, 50 or 110 for the field of view.
TEST(Options, AreThoseThatThereAreWhateverWasStored)
{
    const Program program;
    for (const int number : {-99999999, 99999999})
    {
        Preferences::SetInt("d_MuzzleFlashLight", number);
        // This one and the difficulty aren't read below; the program only has to get through the
        // restart with them.
        Preferences::SetInt("d_VegetationDensity", number);
        Preferences::SetInt("d_Difficulty", number);
        Preferences::SetFloat("s_Fov", static_cast<float>(number));
        Program::Restart();
        EXPECT_EQ(Options::GetDropdown(OptionDropdown::MuzzleFlashLight), number < 0 ? 0 : 2);
        EXPECT_EQ(Options::GetSlider(OptionSlider::Fov), number < 0 ? 50 : 110);
    }
}
