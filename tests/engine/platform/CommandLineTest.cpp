/*
 * Runs tables of command lines through the parser and compares the exit code and what is printed.
 * In the first test options are bound to local variables, Run fills these from the arguments and
 * then calls the work, which prints them back. The results are 0 for success, 1 when the work
 * throws and 2 for arguments that don't fit. The second test covers options that share one
 * argument with their value.
 */
#include "engine/platform/CommandLine.h"

#include <gtest/gtest.h>

#include <algorithm>

TEST(CommandLine, TakesWhatFitsAndSaysWhatWould)
{
    // The second row shows that --report takes no value: the "a" after it becomes a step, and so
    // does "-W", which gives two steps. In the third, the later of two --soldiers wins. A word
    // that looks like an option isn't taken as a value, as the row with --soldiers before --report
    // shows.
    const struct
    {
        std::vector<std::string> given;
        int result;
        std::string said; // among other things; by the work itself when the result is 0
    } rows[] = {
        {{"out"}, 0, "out 50 2.5 day 0 0"},
        {{"--soldiers", "7", "out", "--minutes", "0.5", "--report", "a", "-W"}, 0, "out 7 0.5 day 1 2"},
        {{"out", "--light", "night", "--soldiers", "1", "--soldiers", "1000"}, 0, "out 1000 2.5 night 0 0"},
        {{"out", "--eye", "1,-2,3.5"}, 0, "out 50 2.5 day 0 0 at 3.5"},
        {{"--help", "--soldiers"}, 0, "--soldiers  how many fight: a whole number from 1 to 1000 (50)"},
        {{}, 2, "FOLDER is missing: program [option...] FOLDER [STEP...]"},
        {{"out", "--soldier", "7"}, 2, "there is no option --soldier, but there are --soldiers, --minutes"},
        {{"out", "--soldiers"}, 2, "--soldiers needs a whole number from 1 to 1000"},
        {{"out", "--soldiers", "--report"}, 2, "--soldiers needs a whole number"},
        {{"out", "--soldiers", "0"}, 2, "from 1 to 1000, not \"0\""},
        {{"out", "--soldiers", "-3"}, 2, "from 1 to 1000, not \"-3\""},
        {{"out", "--soldiers", "99999999999"}, 2, "from 1 to 1000, not \"99999999999\""},
        {{"out", "--soldiers", "50x"}, 2, "from 1 to 1000, not \"50x\""},
        {{"out", "--soldiers", ""}, 2, "from 1 to 1000, not \"\""},
        {{"out", "--minutes", "nan"}, 2, "--minutes needs a number from 0 to 600, not \"nan\""},
        {{"out", "--light", "dusk"}, 2, "--light needs day or night, not \"dusk\""},
        {{"out", "--eye", "1,2"}, 2, "\"1,2\" should be 3 numbers"},
        {{"out", "--eye", "1,2,3,4"}, 2, "\"1,2,3,4\" should be 3 numbers"},
        {{"out", "fail"}, 1, "the work has failed"},
    };
    for (const auto& [given, result, said] : rows)
    {
        // Made afresh for each row, so nothing carries over. What the variables hold beforehand is
        // the default: the first row prints 50, 2.5 and day without having been given them.
        std::string folder, light = "day";
        int soldiers = 50;
        float minutes = 2.5f;
        bool report = false;
        std::optional<Vector3> eye;
        std::vector<std::string> steps;
        CommandLine line("Fights.");
        line.Add("--soldiers", soldiers, 1, 1000, "how many fight");
        line.Add("--minutes", minutes, 0, 600, "how long");
        line.Add("--report", report, "tells more");
        line.Add("--eye", eye, "from where");
        line.AddChoice("--light", light, {"day", "night"}, "when");
        line.AddWord("FOLDER", folder, "where pictures go");
        line.AddWords("STEP", steps, "what happens");

        // The first argument is the program's own path, of which the usage line shows just the
        // last part.
        std::vector<std::string> words{"/somewhere/program"};
        words.insert(words.end(), given.begin(), given.end());
        // Points into the strings of words, so it is filled once that list has stopped growing; a
        // later insertion could move them.
        std::vector<char*> arguments;
        for (std::string& word : words)
            arguments.push_back(word.data());
        testing::internal::CaptureStdout();
        testing::internal::CaptureStderr();
        // Stands for the program's real work. What it throws must come back as code 1 with the
        // message on the error stream, not leave Run.
        const int code = line.Run(static_cast<int>(arguments.size()), arguments.data(), [&] {
            if (!steps.empty() && steps[0] == "fail")
                throw std::runtime_error("the work has failed");
            std::cout << folder << " " << soldiers << " " << minutes << " " << light << " " << report << " "
                      << steps.size();
            if (eye)
                std::cout << " at " << eye->z;
        });
        const std::string out = testing::internal::GetCapturedStdout(),
                          err = testing::internal::GetCapturedStderr();
        EXPECT_EQ(code, result) << said;
        // Success is looked for in the normal output and failure in the error output; both are
        // shown if the text is missing.
        EXPECT_NE((result ? err : out).find(said), std::string::npos)
            << "wanted " << said << "\ngot " << out << err;
        // A mistake is to be explained in a single line.
        EXPECT_LE(std::ranges::count(err, '\n'), 1) << err;
    }
    // These belong to the class and outlive the line, so they are emptied for the tests that
    // follow.
    CommandLine::arguments.clear();
}

TEST(CommandLine, OldOptionsAreOneArgumentWithTheirValue)
{
    // Name and value arrive as one string with a space between. Capitals make no difference, but a
    // missing value, a misspelt name or a bare word gives 2.
    const struct
    {
        std::string given;
        int result;
    } rows[] = {{"-map outpost", 0}, {"-MAP outpost", 0}, {"-quick", 0},
                {"-map", 2},         {"-mpa outpost", 2}, {"outpost", 2}};
    // A copy, because the arguments are handed over as writable characters and the rows are const.
    for (auto [given, result] : rows)
    {
        CommandLine line("Plays.");
        line.AddWhole("-map", "a level's name", "plays it");
        line.AddWhole("-quick", "", "leaves out what takes long");
        char program[] = "program";
        char* arguments[]{program, given.data()};
        testing::internal::CaptureStderr();
        EXPECT_EQ(line.Run(2, arguments, [] {}), result) << given;
        EXPECT_EQ(testing::internal::GetCapturedStderr().empty(), result == 0) << given;
    }
    CommandLine::arguments.clear();
}
