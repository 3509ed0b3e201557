/*
 * Finds the ladder or seat within the player's reach, offers it on the screen and carries out the
 * use button. Offer and Enter ask the same two searches in the same order, ladder first, so the
 * hint names what the button will try. Getting in or on starts a wait of one second, during which
 * Use won't let him leave.
 */
#include "player/seats/PlayerReach.h"

#include "ai/squads/Squad.h"
#include "ai/ways/Ladder.h"
#include "battle/ActorManager.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "player/FpsActorController.h"
#include "player/keys/KeyHint.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "ui/hud/OverlayUi.h"
#include "vehicles/Vehicle.h"

namespace
{
constexpr float MAX_USE_DISTANCE = 3; // metres
}

Ref<Ladder> PlayerReach::FindLadder() const
{
    if (!player.actor->CanEnterSeat())
        return {};
    const Vector3 eye = player.fpCamera->GetTransform().GetPosition();
    // Takes the first ladder in the list within reach, which need not be the nearest.
    for (const Ref<Ladder>& ladder : ActorManager::instance->ladders)
        if (Distance(ladder->GetClosestPositionTo(eye), eye) < MAX_USE_DISTANCE)
            return ladder;
    return {};
}

/// Whoever lies on the ground looks from there. Whoever leans against a vehicle has his eye where its seat
/// begins, so the ray comes from behind him.
Ref<Seat> PlayerReach::FindSeat() const
{
    const Actor& soldier = *player.actor;
    if (!soldier.CanEnterSeat())
        return {};
    const Transform& eye = (soldier.fallenOver ? player.tpCamera : player.fpCamera)->GetTransform();
    // The fallen soldier's ray starts at his body, not at the camera, and is tilted up by about 11
    // degrees.
    const Ray ray = soldier.fallenOver ? Ray{soldier.CenterPosition(), eye.GetForward() + eye.GetUp() * 0.2f}
                                       : Ray{eye.GetPosition(), eye.GetForward()};
    constexpr float behind = 0.5f; // metres
    // The ray is longer by as much as it starts further back, so the reach from the eye stays 3 m.
    const auto hit = Physics::Raycast({ray.origin - Normalize(ray.direction) * behind, ray.direction},
                                      MAX_USE_DISTANCE + behind, Layer::Seat);
    const Ref<Seat> seat = hit ? hit->collider->FindComponent<Seat>() : Ref<Seat>();
    return seat && soldier.MayTakeSeat(*seat, true) ? seat : Ref<Seat>();
}

/// Fingers have a button that comes and goes; keys are named when they are of use.
void PlayerReach::Offer()
{
    const std::string deed = !player.inputEnabled ? "" : FindLadder() ? "攀爬" : FindSeat() ? "乘坐" : "";
    // Runs on only when the offer changes, so the hint isn't taken back and shown again each time.
    if (deed == offered)
        return;
    offered = deed;
    // The old hint is found by its text, so it has to go before hint is overwritten.
    OverlayUi::TakeBack(hint);
    hint = deed.empty() ? "" : ShowKeyHint(KeyBinds::Use, deed);
}

void PlayerReach::Use()
{
    Actor& soldier = *player.actor;
    if (!soldier.IsSeated() && !soldier.IsOnLadder())
        Enter();
    else if (cannotLeaveAction.TrueDone())
        Leave();
}

void PlayerReach::StepOffLadder()
{
    Actor& soldier = *player.actor;
    if (!soldier.ladder)
        return;
    const bool isAtTop = soldier.ladderHeight >= soldier.ladder->height, isAtFoot = soldier.ladderHeight <= 0;
    // He gets on at an end, so an end counts only after he has been between the two. Stepping on
    // at height 0 and pulling down keeps him there; coming back down to 0 later lets him off.
    hasClimbed |= !isAtTop && !isAtFoot;
    const float wish = player.LadderInput();
    if (hasClimbed && ((isAtTop && wish > 0) || (isAtFoot && wish < 0)))
        soldier.ExitLadder();
}

void PlayerReach::Enter()
{
    if (const Ref<Ladder> ladder = FindLadder())
    {
        hasClimbed = false;
        return player.actor->GetOnLadder(*ladder);
    }
    const Ref<Seat> seat = FindSeat();
    // The wait starts only if he really got the seat; for ladders, StartLadder starts it.
    if (seat && player.actor->EnterSeat(seat, true))
        StayAWhile();
}

void PlayerReach::Leave()
{
    Actor& soldier = *player.actor;
    if (soldier.IsOnLadder())
        return soldier.ExitLadder();
    // Holds for seats only; a ladder can be left regardless.
    if (!player.allowExitVehicle)
        return;
    Vehicle& vehicle = *soldier.seat->vehicle;
    // The squad gets out with him if it follows him or doesn't use this vehicle itself; otherwise
    // it stays in.
    if (const Ref<Squad>& squad = player.playerSquad; squad && (squad->shouldFollow || !squad->Uses(vehicle)))
        squad->PlayerOrderExitVehicle(vehicle);
    soldier.LeaveSeat(false);
}
