#pragma once

/// The player's progress, across all battles.
class RunForever
{
public:
    static void SetPrimaryKillCount(int count);

    static inline int BlanceTime = 30; // seconds between two adverts for falling over
};
