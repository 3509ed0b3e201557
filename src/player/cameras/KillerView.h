#pragma once

#include "core/TimedAction.h"
#include "engine/math/Quaternion.h"
#include "engine/scene/Ref.h"
#include "player/PlayerSide.h"

class Actor;

/// After his death his eyes turn to who has shot him, around the place where he fell: from there he was to be
/// seen. Then they come nearer for a moment and go back, as long as nothing stands in between.
class KillerView : public PlayerSide
{
public:
    using PlayerSide::PlayerSide;

    void Start(Actor& newKiller);
    void Stop() { faceKillerAction.Stop(); }
    void Update();
    bool IsOver() const { return faceKillerAction.TrueDone(); }

private:
    void LookAtKiller();

    Ref<Actor> killer;
    float killerInSight = 0; // 1: fully
    Quaternion faceKillerOrigin;
    TimedAction faceKillerAction{6};
};
