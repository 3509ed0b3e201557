#include "battle/BotTurns.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

namespace
{
struct Crowd
{
    int bots, idle; // the first ones are dead
    float framesPerSecond;
    int least, most; // turns that each of the others has in ten seconds
};
} // namespace

TEST(BotTurns, EverybodyThinksFiveTimesASecond)
{
    for (const Crowd& row :
         {Crowd{1, 0, 60, 50, 600}, Crowd{50, 0, 60, 50, 61}, Crowd{50, 0, 20, 50, 53},
          Crowd{50, 0, 144, 50, 60}, Crowd{50, 25, 60, 100, 122}, Crowd{100, 0, 15, 50, 53},
          Crowd{0, 0, 60, 0, 0}, Crowd{1000, 0, 60, 29, 31}}) // the last ones are too many
    {
        BotTurns turns;
        std::vector<int> had(row.bots);
        for (int frame = 0; frame < static_cast<int>(row.framesPerSecond * 10); ++frame)
            turns.Take(row.bots, 1 / row.framesPerSecond,
                       [&](int bot) { return bot >= row.idle && ++had[bot]; });
        for (int bot = row.idle; bot < row.bots; ++bot)
        {
            EXPECT_GE(had[bot], row.least) << row.bots << " bots at " << row.framesPerSecond;
            EXPECT_LE(had[bot], row.most) << row.bots << " bots at " << row.framesPerSecond;
        }
    }
}
