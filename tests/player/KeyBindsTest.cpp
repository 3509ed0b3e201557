/*
 * Checks that key bindings survive saving, loading and damaged files, and that a player can change
 * them in the options row by clicking a button and then pressing something. The bindings are
 * global and the file lies in the persistent folder, so the first test works in a folder of its
 * own and the second puts a plain preset back at the end. Both build their presets as components
 * in the world and clear it when they are done.
 */
#include "support/TestLevel.h"

#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/files/File.h"
#include "engine/files/Folders.h"
#include "engine/input/Input.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "player/keys/TamberInput.h"
#include "player/keys/TamberInputBinder.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace
{
/// A folder of the player's own that is gone afterwards.
struct OwnFolder
{
    // The old path is copied before it is replaced. Clearing the new folder first removes what an
    // interrupted run may have left, for a leftover file would make the first start look like a
    // later one.
    OwnFolder() : before(Folders::GetPersistent())
    {
        Folders::SetPersistent(std::filesystem::temp_directory_path() / "brackmoor-keybinds-test");
        std::filesystem::remove_all(Folders::GetPersistent());
    }
    ~OwnFolder()
    {
        // Deleting must come before the path is put back: the other way round it would wipe the
        // player's real folder.
        std::filesystem::remove_all(Folders::GetPersistent());
        Folders::SetPersistent(before);
    }
    std::string before;
};

TamberInputPreset& MakePreset(KeyBinds action, KeyCode key)
{
    auto& preset = GameObject::Create("Preset").AddComponent<TamberInputPreset>();
    // Keys and values are parallel lists: the binding at an index belongs to the action at the
    // same index, so both must have the same length.
    preset.dictionaryKeys = {action};
    preset.dictionaryValues = {{.posKeyCode = key}};
    return preset;
}
} // namespace

TEST(KeyBinds, OutliveTheProgramAndDamage)
{
    TestLevel::StartGame();
    const OwnFolder folder;
    const std::string path = Folders::GetPersistent() + "/keybinds.xml";
    const TamberInputPreset& own = MakePreset(KeyBinds::Jump, KeyCode::J);

    EXPECT_FALSE(TamberInput::LoadUserKeybinds()) << "the first start";
    TamberInput::LoadPreset(own);
    TamberInput::SaveConfiguration();
    // Puts K into memory, so that the J found after loading can only have come from the file.
    TamberInput::LoadPreset(MakePreset(KeyBinds::Jump, KeyCode::K));
    ASSERT_TRUE(TamberInput::LoadUserKeybinds());
    EXPECT_EQ(TamberInput::GetInput(KeyBinds::Jump).posKeyCode, KeyCode::J);
    // The saved preset names nothing but Jump, so this shows that an action it leaves out still
    // has its binding after loading.
    EXPECT_TRUE(TamberInput::GetInput(KeyBinds::AimX).isMouseAxis);
    // The length is given because the expected bytes end in a zero, at which a plain C string
    // would stop after three.
    EXPECT_EQ(ReadFile(path).substr(0, 4), std::string("\xFF\xFE<\0", 4)) << "UTF-16 with its mark";

    LogRecorder log;
    const auto& usual = Content::Get<GameObject>("player/keys").GetComponent<TamberInputPreset>();
    // The XML is well formed and has the expected elements, but the action is 100,000 brackets
    // deep. A reader that calls itself for each opening bracket could use up its stack.
    const std::string nested =
        "<TamberInput><dictionaryKeys><KeyBinds>" + std::string(100'000, '[') + std::string(100'000, ']') +
        "</KeyBinds></dictionaryKeys><dictionaryValues><Axis/></dictionaryValues></TamberInput>";
    // Three kinds of damage: no XML at all, XML with a foreign root, and the right root with a
    // senseless value.
    for (const std::string& damaged :
         {std::string("no XML"), std::string("<?xml version=\"1.0\"?><Other/>"), nested})
    {
        WriteFile(path, damaged);
        TamberInput::Setup(usual);
        EXPECT_EQ(ReadFile(path + ".damaged"), damaged) << "for whoever wants to mend it";
        // Takes the copy away, so the next round has to make its own.
        std::filesystem::remove(path + ".damaged");
        EXPECT_EQ(TamberInput::GetInput(KeyBinds::Jump).posKeyCode, KeyCode::Space)
            << "the usual keys are back";
        EXPECT_TRUE(TamberInput::LoadUserKeybinds()) << "and in a new file";
    }
    World::Clear();
}

TEST(KeyBinds, AreChosenByPressingThem)
{
    TestLevel::StartGame();
    TamberInput::LoadPreset(MakePreset(KeyBinds::Jump, KeyCode::Space));
    GameObject& canvas =
        Instantiate(ReadTemplate(R"({"name":"Canvas","transform":"RectTransform"})", "test"));
    GameObject& row = GameObject::Create("Row", &canvas.GetTransform());
    // The row stays inactive until its buttons, labels and action are in place, so the binder
    // finds them when it wakes.
    row.SetActive(false);
    std::vector<Ref<Button>> buttons;
    for (const std::string side : {"Positive", "Negative"})
    {
        GameObject& button = GameObject::Create(side, &row.GetTransform());
        buttons.emplace_back(button.AddComponent<Button>());
        GameObject::Create("Label", &button.GetTransform()).AddComponent<Text>();
    }
    auto& binder = row.AddComponent<TamberInputBinder>();
    binder.input = KeyBinds::Jump;
    row.SetActive(true);
    TestLevel::Run(0.1f);
    const Text& label = *buttons[0]->GetGameObject().FindInChildren<Text>();
    EXPECT_EQ(label.text, "Space");

    // The key is held for about three frames and then released for as long, so both changes are
    // seen by some frame.
    const auto press = [](KeyCode key) {
        Input::Press(key);
        TestLevel::Run(0.05f);
        Input::Release(key);
        TestLevel::Run(0.05f);
    };
    buttons[0]->Click();
    EXPECT_EQ(label.text, TamberInputBinder::REBIND_MESSAGE);
    EXPECT_FALSE(buttons[0]->interactable);
    press(KeyCode::Escape);
    EXPECT_EQ(label.text, "Space") << "nothing has changed";
    buttons[0]->Click();
    press(KeyCode::J);
    EXPECT_EQ(label.text, "J");
    EXPECT_TRUE(buttons[0]->interactable);
    // The second button sets the negative direction, and the check after it shows that the J of
    // the positive one is left alone.
    buttons[1]->Click();
    press(KeyCode::K);
    EXPECT_EQ(TamberInput::GetInput(KeyBinds::Jump).posKeyCode, KeyCode::J);
    EXPECT_EQ(TamberInput::GetInput(KeyBinds::Jump).negKeyCode, KeyCode::K);
    buttons[0]->Click();
    Input::Inject({.kind = InputEvent::Wheel, .moved = {0, 1}});
    TestLevel::Run(0.05f);
    EXPECT_EQ(label.text, "Mouse ScrollWheel +");
    buttons[0]->Click();
    const auto pull = [](float pixels) {
        Input::Inject({.kind = InputEvent::Mouse, .moved = {pixels, 0}});
        TestLevel::Run(0.05f);
    };
    // One pull of 60 pixels leaves the button waiting and two more of 100 settle it. Without such
    // a threshold the slightest touch of the mouse would take the place of the key he meant to
    // press.
    pull(60);
    EXPECT_EQ(label.text, TamberInputBinder::REBIND_MESSAGE) << "his hand only came by";
    pull(100);
    pull(100);
    EXPECT_EQ(label.text, "Mouse X +");
    // The bindings outlast the world, so Jump goes back to the space bar for whatever test runs
    // next.
    TamberInput::LoadPreset(MakePreset(KeyBinds::Jump, KeyCode::Space));
    World::Clear();
}
