#pragma once

/// Lets bots think in turn: a share of them in each frame, so that everybody thinks five times a second
/// whatever the frame rate.
class BotTurns
{
public:
    static constexpr int MAX_AI_TICKS_PER_FRAME = 50;

    /// `think` answers whether there was anybody to think; if not, the turn goes to the next one.
    template <class Think>
    void Take(int bots, float frameTime, const Think& think)
    {
        constexpr float TARGET_AI_TICK_RATE_PERIOD_TIME = 0.2f; // seconds
        share = frameTime / TARGET_AI_TICK_RATE_PERIOD_TIME;
        const auto wanted = static_cast<int>(__builtin_ceilf(share * static_cast<float>(bots)));
        most = wanted < MAX_AI_TICKS_PER_FRAME ? wanted : MAX_AI_TICKS_PER_FRAME;
        done = 0;
        for (int i = 0, start = next; i < bots && done < most; ++i)
            if (const int bot = (start + i) % bots; think(bot))
            {
                next = (bot + 1) % bots;
                ++done;
            }
    }

    // Of the last frame
    int done = 0, most = 0;
    float share = 0; // of all bots, if there weren't a limit

private:
    int next = 0;
};
