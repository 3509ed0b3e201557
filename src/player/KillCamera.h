#pragma once

/// Shows the player who has killed him.
class KillCamera
{
public:
    static void Hide() {}
};
