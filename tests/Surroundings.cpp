#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "engine/math/Random.h"
#include "engine/ui/Screen.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace
{
/// Keeps all tests away from the player's own files, and gives each the same chances.
class Surroundings : public testing::EmptyTestEventListener
{
    void OnTestProgramStart(const testing::UnitTest&) override { Folders::SetPersistent(folder); }
    void OnTestStart(const testing::TestInfo&) override
    {
        Random::Seed(1);
        Screen::SetResolution(1280, 720, false);
    }
    void OnTestProgramEnd(const testing::UnitTest&) override
    {
        Preferences::Reload(); // or they would be saved at the very end
        std::filesystem::remove_all(folder);
    }

    const std::string folder = testing::TempDir() + "brackmoor-" + std::to_string(getpid());
};

[[maybe_unused]] const bool areInPlace = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new Surroundings);
    return true;
}();
} // namespace
