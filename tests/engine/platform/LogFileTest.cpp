/*
 * Crashes one child process, lets a second run end normally, and then reads from the folder they
 * share what the first one left behind.
 */
#include "engine/platform/LogFile.h"

#include "engine/files/File.h"

#include <gtest/gtest.h>

#include <csignal>
#include <filesystem>

TEST(LogFile, KeepsWhatLedToACrashUntilTheNextRunIsOver)
{
    const std::string folder = testing::TempDir() + "/log-file";
    std::filesystem::create_directories(folder);
    const auto crash = [&] {
        LogFile::Open(folder, "1.2");
        LogFile::Write("a wheel came off");
        raise(SIGSEGV);
    };
    EXPECT_EXIT(crash(), testing::KilledBySignal(SIGSEGV), "");
    EXPECT_EXIT(
        {
            LogFile::Open(folder, "1.3");
            std::_Exit(0);
        },
        testing::ExitedWithCode(0), "");
    const std::string text = ReadFile(folder + "/last-log.txt");
    // Up to where the crash report begins, the text must be the first run's alone, without a
    // heading from the second.
    EXPECT_EQ(text.substr(0, text.find("The program")), "Brackmoor 1.2\na wheel came off\n");
    EXPECT_NE(text.find("(+0x"), std::string::npos) << text;
}
