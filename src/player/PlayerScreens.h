#pragma once

#include "core/TimedAction.h"
#include "player/PlayerSide.h"

/// The keys that open something, change the world's pace, or work what he carries for his eyes and his squad.
class PlayerScreens : public PlayerSide
{
public:
    using PlayerSide::PlayerSide;

    void Update();
    void ReadGear();
    void WaitForRespawn() { respawnAction.Start(); }

private:
    void ToggleLoadout() const;
    void ToggleSlowMotion() const;
    bool WantsToComeBack() const;

    TimedAction respawnAction{1}; // whoever fired when he died doesn't mean it
};
