#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "engine/input/Input.h"
#include "engine/math/Random.h"
#include "engine/platform/Log.h"
#include "engine/ui/Screen.h"

#include <gtest/gtest.h>

#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <optional>

namespace
{
/// Keeps all tests away from the player's own files and from other processes', gives each the same chances,
/// and tells the log of those that fail.
class Surroundings : public testing::EmptyTestEventListener
{
    void OnTestProgramStart(const testing::UnitTest&) override
    {
        std::filesystem::create_directories(player);
        for (const char* const name : {"TMPDIR", "TEST_TMPDIR"}) // the standard library's and GoogleTest's
            setenv(name, folder.c_str(), true);
        Folders::SetPersistent(player);
    }
    void OnTestStart(const testing::TestInfo&) override
    {
        Random::Seed(1 + GTEST_FLAG_GET(random_seed));
        Screen::SetResolution(1280, 720, false);
        ForgetLastTest();
        log.emplace();
    }
    void OnTestEnd(const testing::TestInfo& test) override
    {
        if (test.result()->Failed())
            for (const std::string& text : log->texts)
                std::cout << text << '\n';
        log.reset();
    }
    void OnTestProgramEnd(const testing::UnitTest&) override
    {
        Preferences::Reload(); // or they would be saved at the very end
        std::filesystem::remove_all(folder);
    }

    /// Whatever it has pressed, pointed at or stored.
    void ForgetLastTest() const
    {
        Input::Update();
        Input::ResetAxes();
        Input::mousePosition = {};
        Preferences::Reload();
        std::filesystem::remove(player + "/preferences.json");
    }

    std::optional<LogRecorder> log;
    const std::string folder = testing::TempDir() + "brackmoor-" + std::to_string(getpid()),
                      player = folder + "/player";
};

[[maybe_unused]] const bool areInPlace = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new Surroundings);
    return true;
}();
} // namespace
