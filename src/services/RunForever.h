#pragma once

#include "core/TimedAction.h"

/// The player's progress, across all battles.
class RunForever
{
public:
    static void SetPrimaryKillCount(int count);

    static void AdvertiseRunning(); // not again for a while

    static inline TimedAction NativeRun{15}; // since running was advertised
    static inline int BlanceTime = 30;       // seconds between two adverts for falling over
};
