#pragma once

#include "campaign/CampaignState.h"
#include "engine/math/Vector2.h"
#include "engine/platform/Log.h"

#include <gtest/gtest.h>

class LevelClickable;

/// The command room with a campaign in it. What fails in the game fails the test.
class CommandRoom
{
public:
    explicit CommandRoom(std::optional<CampaignState> state = {}); // none: a new campaign
    ~CommandRoom();
    CommandRoom(const CommandRoom&) = delete;

    /// A campaign in the player's first turn with nothing on the map but "Village 0 3" (level, owner,
    /// battalions) and so on. A fourth number says how many have acted.
    static CampaignState MakeState(const std::vector<std::string>& levels);

    static LevelClickable& Find(const std::string& level);
    static std::string Print(const std::string& level); // as MakeState takes it

    /// With the mouse, or with a finger. Widgets go by their paths, a button on a level's card is "Village/".
    void Tap(const std::string& levelOrWidget) const;
    static Vector2 FindOnScreen(const std::string& levelOrWidget);

    LogRecorder log;
    bool usesFingers = false;
};
