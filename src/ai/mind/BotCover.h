#pragma once

#include "core/TimedAction.h"

/// For how long a bot stays where he has found cover.
struct BotCover
{
    TimedAction getInTemporaryCoverAction{2.5f}, stayInCoverAction{3};
};
