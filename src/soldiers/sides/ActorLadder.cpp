/*
 * Treats a climber's place as one number, ladderHeight, which Climb keeps between 0 and the height
 * of the ladder. Getting on projects his position onto the ladder, and ExitLadder turns the number
 * back into a place in the world.
 */
#include "soldiers/sides/ActorLadder.h"

#include "ai/ways/Ladder.h"
#include "core/Extensions.h"
#include "engine/animation/Animator.h"
#include "engine/math/Maths.h"
#include "soldiers/Actor.h"
#include "soldiers/sides/ActorFall.h"
#include "soldiers/sides/ActorParachute.h"
#include "soldiers/sides/ActorSeats.h"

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
    // Seat and ragdoll are left first, so that the controller starts the ladder with a soldier who
    // is on his feet.
    if (seat)
        LeaveSeat(false);
    if (fallenOver)
        InstantGetUp(); // he may have fallen into the water beside it
    ladder = newLadder;
    ladderHeight = height;
    controller->StartLadder(newLadder);
    CutParachutes();
}

void ActorLadder::Climb()
{
    actor.ladderHeight =
        std::clamp(actor.ladderHeight + actor.controller->LadderInput() * LADDER_SPEED * Time::delta, 0.0f,
                   actor.ladder->height);
}

void ActorLadder::UpdateAnimation()
{
    actor.parachute->ResetCountdown();
    // The animation follows the input by at most 3 per second, so a change from 0 to 1 takes a
    // third of a second.
    smoothInput = MoveTowards(smoothInput, actor.controller->LadderInput(), 3 * Time::delta);
    actor.animator->SetFloat("ladder y", smoothInput);
}

/// The player's hands reach further than he thinks.
float ActorLadder::GetMargin() const
{
    return actor.aiControlled ? 0.5f : 1;
}

bool Actor::CanExitLadderAtBottom() const
{
    return ladderHeight < climbing->GetMargin();
}

bool Actor::CanExitLadderAtTop() const
{
    return ladderHeight > ladder->height - climbing->GetMargin();
}

void Actor::ExitLadder()
{
    const Vector3 forward = ladder->GetTransform().GetForward();
    Vector3 exit = ladder->GetPositionAtHeight(ladderHeight) - forward;
    // On a short ladder both ends may be in reach, and then the bottom wins: with a margin of 1
    // and a height of 1.5 metres, a player at 0.8 gets off below.
    if (CanExitLadderAtBottom())
        exit = ladder->GetBottomExitPosition();
    else if (CanExitLadderAtTop())
        exit = ladder->GetTopExitPosition();
    // Getting off at an end gives him half a second in which ProjectToGround does not throw him
    // over for want of ground. Letting go in between does not.
    if (CanExitLadderAtBottom() || CanExitLadderAtTop())
        climbing->justExitedAction.Start();
    controller->EndLadder(exit, Quaternion::LookRotation(ToGround(forward)));
    // A drop from here on counts from the place where he got off, not from where he last walked.
    fall->startHeight = exit.y;
    ladder = {};
    seats->cannotEnterAction.Start();
    climbing->smoothInput = 0;
    animator->SetFloat("ladder y", 0);
}
