#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Ref.h"
#include "player/PlayerSide.h"

class Camera;

/// The world stands still, and a free eye looks at it.
class PhotoMode : public PlayerSide
{
public:
    using PlayerSide::PlayerSide;

    void Toggle();
    void End();
    bool IsOn() const { return isOn; }
    bool HasJustBegun() const { return !pauseAction.TrueDone(); }

private:
    void Begin();

    bool isOn = false;
    TimedAction pauseAction{0.5f, true}; // until the next change
};
