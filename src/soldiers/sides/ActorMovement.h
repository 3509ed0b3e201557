#pragma once

#include "core/TimedAction.h"
#include "engine/math/Vector2.h"
#include "engine/math/Vector3.h"

class Actor;
struct RaycastHit;

/// How a soldier walks, and what carries him.
class ActorMovement
{
public:
    explicit ActorMovement(Actor& actor) : actor(actor) {}

    void Update();
    void SmoothHeight();
    void DelayBonusSprint(float seconds = 25) { bonusSprintAction.StartLifetime(seconds); }

    Vector3 parentOffset; // where he belongs below his parent
    float lastHeight = 0; // metres, as the next one
    float heightOffset = 0;
    TimedAction justChangedProneStanceAction{0.5f}, bonusSprintAction{10};

private:
    void UpdateStance();
    void Walk();
    void ReachWaypoint(Vector3& target);
    void ProjectToGround(Vector3& target);
    void MakeSteps(const RaycastHit& ground);
    void PlayFootstep(const RaycastHit& ground) const;
    void MoveTo(const Vector3& target);
    void UpdateOffset();

    Actor& actor;
    Vector2 stride; // smoothed, in his own axes
    bool footstepPhaseUnderHalf = true;
};
