/*
 * Reads difficulties from JSON texts and checks either the number that comes out or the error,
 * which has to name the file and the field.
 */
#include "ai/bots/AiParameters.h"
#include "engine/files/ContentError.h"
#include "support/TestLevel.h"

#include <gtest/gtest.h>

TEST(AiParameters, ADifficultySaysWhichOfItsNumbersIsWrong)
{
    const TestLevel level;
    // Gives a value or the error's message as text, so both can be compared alike.
    const auto read = [](const std::string& json) -> std::string {
        try
        {
            const AiParameters mine = AiParameters::Read(json, "mine.json");
            return std::to_string(static_cast<int>(mine.AIM_SWING_PARACHUTING));
        }
        catch (const ContentError& error)
        {
            return error.what();
        }
    };
    const std::string use = R"({ "use": "difficulties/normal", )";
    EXPECT_EQ(read(use + R"("AIM_SWING_PARACHUTING": 7 })"), "7") << "it may start from another one";
    // Without "use" nothing fills the gaps, so a field that this text lacks is reported.
    EXPECT_EQ(read(R"({ "REACTION_TIME": 1 })"), "mine.json: LEAD_SWAY_MAGNITUDE: it is missing");
    EXPECT_EQ(read(use + R"("AIM": 7 })"),
              "mine.json: AIM: there is no such field, did you mean AIM_BASE_SWAY?");
    EXPECT_TRUE(read(use + R"("REACTION_TIME": "slow" })").starts_with("mine.json: REACTION_TIME: "));
}
