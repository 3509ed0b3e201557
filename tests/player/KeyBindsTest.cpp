#include "support/TestLevel.h"

#include "engine/files/File.h"
#include "engine/files/Folders.h"
#include "engine/scene/World.h"
#include "player/TamberInput.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace
{
/// A folder of the player's own that is gone afterwards.
struct OwnFolder
{
    OwnFolder() : before(Folders::GetPersistent())
    {
        Folders::SetPersistent(std::filesystem::temp_directory_path() / "brackmoor-keybinds-test");
        std::filesystem::remove_all(Folders::GetPersistent());
    }
    ~OwnFolder()
    {
        std::filesystem::remove_all(Folders::GetPersistent());
        Folders::SetPersistent(before);
    }
    std::string before;
};

TamberInputPreset& MakePreset(KeyBinds action, KeyCode key)
{
    auto& preset = GameObject::Create("Preset").AddComponent<TamberInputPreset>();
    preset.dictionaryKeys = {action};
    preset.dictionaryValues = {{.posKeyCode = key}};
    return preset;
}
} // namespace

TEST(KeyBinds, OutliveTheProgramAndDamage)
{
    TestLevel::GetParameters(); // the game knows its classes
    const OwnFolder folder;
    const std::string path = Folders::GetPersistent() + "/keybinds.xml";
    const TamberInputPreset& own = MakePreset(KeyBinds::Jump, KeyCode::J);

    EXPECT_FALSE(TamberInput::LoadUserKeybinds()) << "the first start";
    TamberInput::LoadPreset(own);
    TamberInput::SaveConfiguration();
    TamberInput::LoadPreset(MakePreset(KeyBinds::Jump, KeyCode::K));
    ASSERT_TRUE(TamberInput::LoadUserKeybinds());
    EXPECT_EQ(TamberInput::GetInput(KeyBinds::Jump).posKeyCode, KeyCode::J);
    EXPECT_TRUE(TamberInput::GetInput(KeyBinds::AimX).isMouseAxis);
    EXPECT_EQ(ReadFile(path).substr(0, 4), std::string("\xFF\xFE<\0", 4)) << "UTF-16 with its mark";

    LogRecorder log;
    for (const std::string damaged : {"no XML", "<?xml version=\"1.0\"?><Other/>"})
    {
        WriteFile(path, damaged);
        EXPECT_FALSE(TamberInput::LoadUserKeybinds());
        EXPECT_EQ(ReadFile(path + ".damaged"), damaged);
        EXPECT_EQ(TamberInput::GetInput(KeyBinds::Jump).posKeyCode, KeyCode::J) << "nothing is lost";
    }
    TamberInput::LoadPreset(MakePreset(KeyBinds::Jump, KeyCode::Space));
    World::Clear();
}
