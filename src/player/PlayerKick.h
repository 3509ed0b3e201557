#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Routine.h"
#include "player/PlayerSide.h"

class Hurtable;
struct RaycastHit;
struct Vector3;

/// His foot, for what stands too close to be shot.
class PlayerKick : public PlayerSide
{
public:
    using PlayerSide::PlayerSide;

    void Awake() const;
    void Start() const;
    void Use(); // unless he has only just done so
    void Rest() { cooldownAction.Start(); }
    void ShowLeg() const;
    bool IsKicking() const { return !kickAction.TrueDone(); }

private:
    static Routine Kick(FpsActorController& player);
    void HitWithFoot();
    void HitBody(Hurtable& target, const RaycastHit& hit, const Vector3& ahead) const;

    TimedAction kickAction{0.7f}, cooldownAction{1};
};
