#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Ref.h"
#include "player/PlayerPart.h"

class Camera;

/// The world stands still, and a free eye looks at it.
class PhotoMode : public PlayerPart
{
public:
    using PlayerPart::PlayerPart;

    void Toggle();
    void End();
    bool HasJustBegun() const { return !pauseAction.TrueDone(); }

private:
    void Begin();

    Ref<Camera> usualCamera;
    TimedAction pauseAction{0.5f, true}; // until the next change
};
