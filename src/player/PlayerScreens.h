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
    /// His keys lead a film or a conversation on, until he lets go of the last one.
    bool IsWatching() const { return isWatching; }

private:
    void WatchKeys();
    void ToggleLoadout() const;
    void ToggleSlowMotion() const;
    bool WantsToComeBack() const;
    void OfferGoggles();
    void ExplainDetonator();

    bool isWatching = false;
    TimedAction respawnAction{1}; // whoever fired when he died doesn't mean it
    TimedAction lookUpAction{1};
    bool knowsGoggles = false, wasInside = false, hadCharges = false;
};
