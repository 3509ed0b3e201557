/*
 * Holds a soldier to a ladder by a single number, his height on it. GetOnLadder sets it,
 * ClimbLadder moves it by the controller's input, and ExitLadder turns it into a place to stand.
 * The animation follows a smoothed copy of the input.
 */
#include "ai/ways/Ladder.h"
#include "core/Extensions.h"
#include "engine/animation/Animator.h"
#include "engine/math/Maths.h"
#include "soldiers/Actor.h"

#include <algorithm>

namespace
{
constexpr float LADDER_SPEED = 3; // metres per second
}

void Actor::GetOnLadder(Ladder& newLadder)
{
    GetOnLadderAtHeight(newLadder, newLadder.GetProjectedHeightAtPosition(Position()));
}

void Actor::GetOnLadderAtHeight(Ladder& newLadder, float height)
{
    ladder = newLadder;
    ladderHeight = height;
    controller->StartLadder(newLadder);
    CutParachutes();
}

void Actor::ClimbLadder()
{
    // Full input for half a second climbs 1.5 metres, never past either end.
    ladderHeight = std::clamp(ladderHeight + controller->LadderInput() * LADDER_SPEED * Time::delta, 0.0f,
                              ladder->height);
}

void Actor::UpdateLadderAnimation()
{
    ResetParachuteCountdown();
    smoothLadderClimbInput = MoveTowards(smoothLadderClimbInput, controller->LadderInput(), 3 * Time::delta);
    animator->SetFloat("ladder y", smoothLadderClimbInput);
}

/// The player's hands reach further than he thinks.
float Actor::GetLadderMargin() const
{
    return aiControlled ? 0.5f : 1;
}

bool Actor::CanExitLadderAtBottom() const
{
    return ladderHeight < GetLadderMargin();
}

bool Actor::CanExitLadderAtTop() const
{
    // On a ladder 4 high the player is at the top above 3, a bot above 3.5.
    return ladderHeight > ladder->height - GetLadderMargin();
}

void Actor::ExitLadder()
{
    const Vector3 forward = ladder->GetTransform().GetForward();
    // From the middle he drops off backwards; near an end the ladder's own exit replaces this, the
    // bottom one first.
    Vector3 exit = ladder->GetPositionAtHeight(ladderHeight) - forward;
    if (CanExitLadderAtBottom())
        exit = ladder->GetBottomExitPosition();
    else if (CanExitLadderAtTop())
        exit = ladder->GetTopExitPosition();
    if (CanExitLadderAtBottom() || CanExitLadderAtTop())
        justExitedLadderAction.Start();
    controller->EndLadder(exit, Quaternion::LookRotation(ToGround(forward)));
    // A later fall is measured from the exit, not from where he climbed on.
    fallStartHeight = exit.y;
    // Cleared only now, as the checks and exits above read it.
    ladder = {};
    cannotEnterVehicleAction.Start();
    smoothLadderClimbInput = 0;
    animator->SetFloat("ladder y", 0);
}
