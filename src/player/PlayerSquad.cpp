/*
 * Turns the call key into squad orders. ReadCall compares the key with its last state: a press
 * chooses between pointing and naming a target, holding keeps the choice on screen up to date, and
 * the release issues the order unless it was cancelled. squadKeyTapAction tells a tap from a hold,
 * and pointOrderCanceled keeps the rest silent until the next press. The routines that give orders
 * need playerSquad, which IssueSquadPointOrder checks for them.
 */
#include "ai/bots/AiActorController.h"
#include "ai/squads/Squad.h"
#include "ai/squads/SquadOrderPoint.h"
#include "battle/ActorManager.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "player/orders/SquadPointUi.h"
#include "player/touch/InputButtons.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

namespace
{
constexpr float MAX_CALL_DISTANCE = 60, CALL_MAX_OFFSET = 2; // metres
constexpr int CALL_BLOCK_MASK = 1;
constexpr float lookingDown = -0.7f;
} // namespace

void FpsActorController::FormSquad()
{
    // The old squad has to drop him before playerSquad is replaced, since LeaveSquad finds it
    // through that pointer.
    LeaveSquad();
    playerSquad = *new Squad({Ref<ActorController>(*this)}, {}, {}, {}, 0);
}

void FpsActorController::LeaveSquad()
{
    if (playerSquad)
        playerSquad->DropMember(*this);
    playerSquad = {};
}

/// A tap calls whoever he looks at, or sends his squad there. Held, it shows what else the squad can be sent
/// to; while he looks at his feet, it calls them back. With the weapon raised it names a target.
void FpsActorController::ReadCall()
{
    const bool isHeld = TamberInput::GetButton(KeyBinds::Call) || InputCall::Held();
    const bool hasChanged = isHeld != isCalling;
    isCalling = isHeld;
    if (isHeld && hasChanged)
        StartPointSquadOrder(InputFireStare::isPressed ? SquadPointOrderBaseType::TargetOrder
                                                       : SquadPointOrderBaseType::PointOrder);
    if (pointOrderCanceled)
        return;
    if (isHeld)
        return PointSquad();
    if (!hasChanged)
        return;
    pointOrderCanceled = true;
    // The order is issued before the hiding, because it still asks SquadPointUi which point or
    // target is aimed at.
    IssueSquadPointOrder();
    SquadPointUi::Hide(true);
}

void FpsActorController::StartPointSquadOrder(SquadPointOrderBaseType type)
{
    squadKeyTapAction.Start();
    pointOrderBaseType = type;
    // Cleared at the press, so that a tap can't reuse the regroup choice left by an earlier hold.
    pointOrderCanceled = readyToIssueRegroupOrder = false;
}

void FpsActorController::CancelPointSquadOrder()
{
    SquadPointUi::Hide(false);
    SquadPointUi::PlayCancelOrderUi();
    pointOrderCanceled = true;
}

void FpsActorController::PointSquad()
{
    if (squadKeyTapAction.TrueDone())
    {
        SquadPointUi::Show(pointOrderBaseType);
        // Forward is a unit vector, so its y is the sine of the pitch: below -0.7 means more than
        // about 44 degrees down. It is read anew on each call, so the last look before the release
        // counts.
        readyToIssueRegroupOrder = GetActiveCamera()->GetTransform().GetForward().y < lookingDown;
        SquadPointUi::SetDefaultText(readyToIssueRegroupOrder ? "归队" : "去那里");
    }
    // Raising or lowering the weapon while the key is down contradicts the kind of order chosen at
    // the press, so the order is dropped, even before anything is shown.
    if (InputFireStare::isPressed != (pointOrderBaseType == SquadPointOrderBaseType::TargetOrder))
        CancelPointSquadOrder();
}

void FpsActorController::IssueSquadPointOrder()
{
    if (!playerSquad)
        return;
    const bool wasTapped = !squadKeyTapAction.TrueDone();
    if (wasTapped)
        SquadPointUi::PlayCommitOrderQuick();
    else
        SquadPointUi::PlayCommitOrder();
    if (pointOrderBaseType == SquadPointOrderBaseType::TargetOrder)
        return IssueTargetOrder();
    // The first that applies wins: a point picked on screen, a soldier to recruit, regrouping,
    // then the spot he looks at. A tap skips the points.
    if (const Ref<SquadOrderPoint> point = SquadPointUi::GetAimingAtPoint(); point && !wasTapped)
        IssuePointOrder(*point);
    else if (CallToSquad())
        PlayCallAnimation();
    else if (readyToIssueRegroupOrder)
        SquadOrderRegroup();
    else
        IssueSquadRaycastOrder();
}

/// Alone, he can only point him out to the others.
void FpsActorController::IssueTargetOrder()
{
    const Ref<Actor> target = SquadPointUi::GetAttackTarget();
    if (!target)
        return;
    if (playerSquad->members.size() > 1)
    {
        playerSquad->attackTarget = target;
        return;
    }
    target->Highlight(4);
    target->MarkHighPriorityTarget(60);
}

void FpsActorController::IssuePointOrder(SquadOrderPoint& point)
{
    if (point.HasOnIssueDelegate())
        return point.OnIssue();
    const GameObject& place = point.GetGameObject();
    // The cases dereference what FindInParents returns, so a point must hang below a SpawnPoint or
    // Vehicle that suits its type.
    switch (point.type)
    {
    case ObjectiveType::Attack:
        SquadOrderAttack(*place.FindInParents<SpawnPoint>());
        return PlayDirectAnimation();
    case ObjectiveType::Defend:
        SquadOrderDefend(*place.FindInParents<SpawnPoint>());
        return PlayDirectAnimation();
    case ObjectiveType::Enter:
        SquadOrderEnterVehicle(*place.FindInParents<Vehicle>());
        return PlayDirectAnimation();
    case ObjectiveType::Commandeer:
        SquadOrderCommandeerVehicle(*place.FindInParents<Vehicle>());
        return PlayCallAnimation();
    case ObjectiveType::Exit:
    case ObjectiveType::Custom:
        SquadOrderExitVehicle(*place.FindInParents<Vehicle>());
        return PlayCallAnimation();
    }
}

bool FpsActorController::CallToSquad()
{
    const Transform& eye = GetActiveCamera()->GetTransform();
    const Vector3 origin = eye.GetPosition(), ahead = eye.GetForward();
    Ref<Actor> called;
    // Starts as the range limit and shrinks to the nearest match so far, so one comparison serves
    // both.
    float closest = MAX_CALL_DISTANCE;
    for (const Ref<Actor>& soldier : ActorManager::AliveActorsOnTeam(actor->team))
    {
        const Ref<AiActorController> bot = ActorManager::FindBot(*soldier);
        if (soldier == actor || playerSquad->IsMember(*soldier) || (bot && !bot->modifier.canJoinPlayerSquad))
            continue;
        const Vector3 place = soldier->CenterPosition();
        // Distance along the line of sight. A soldier 30 metres ahead and 1.5 to the side gets 30
        // and passes; at 3 to the side he fails the 2 metre limit. The linecast comes last, so it
        // runs just for those who pass the rest.
        const float along = Dot(place - origin, ahead);
        if (along > 0.5f && along < closest && Distance(origin + ahead * along, place) < CALL_MAX_OFFSET &&
            !Physics::Linecast(origin, place, CALL_BLOCK_MASK))
        {
            closest = along;
            called = soldier;
        }
    }
    if (called)
        called->controller->ChangeToSquad(*playerSquad);
    return static_cast<bool>(called);
}
