/*
 * Turns presses of the call button into squad orders, at most one order for each press. Update
 * notices the press and the release; in between, Point keeps the display up to date, and on
 * release Issue picks the order. The 0.2 s of tapAction separate a tap from a hold, and the
 * display appears only for a hold. Once isCanceled is set, the rest of the press does nothing
 * until Start clears it at the next one.
 */
#include "player/orders/SquadCall.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Squad.h"
#include "ai/squads/SquadOrderPoint.h"
#include "battle/ActorManager.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "level/WaterLevel.h"
#include "player/FpsActorController.h"
#include "player/keys/TamberInput.h"
#include "player/orders/SquadPointUi.h"
#include "player/touch/InputButtons.h"
#include "player/touch/PlayerOperation.h"
#include "soldiers/Actor.h"

namespace
{
constexpr float MAX_CALL_DISTANCE = 60, CALL_MAX_OFFSET = 2; // metres
// Height of the unit view direction: -0.7 is reached at about 44 degrees below the horizon.
constexpr float lookingDown = -0.7f;
} // namespace

void SquadCall::Update()
{
    const bool isHeldNow = TamberInput::GetButton(KeyBinds::Call) || InputCall::Held();
    const bool hasChanged = isHeldNow != isHeld;
    // Kept up to date even for a canceled press, so the button has to be let go before a new press
    // can start.
    isHeld = isHeldNow;
    if (isHeld && hasChanged)
        Start(PlayerOperation::IsFireStarePressed() ? SquadPointOrderBaseType::TargetOrder
                                                    : SquadPointOrderBaseType::PointOrder);
    if (isCanceled)
        return;
    if (isHeld)
        return Point();
    if (!hasChanged)
        return;
    // Set before the order goes out, so this press can't issue a second one.
    isCanceled = true;
    Issue();
    SquadPointUi::Hide(true);
}

void SquadCall::Start(SquadPointOrderBaseType type)
{
    tapAction.Start();
    baseType = type;
    // callsBack has to be cleared here: a tap never reaches the line in Point that sets it and
    // would otherwise inherit the last hold's value.
    isCanceled = callsBack = false;
}

void SquadCall::Forget()
{
    SquadPointUi::Hide(false);
    isCanceled = true;
}

void SquadCall::Cancel()
{
    Forget();
    SquadPointUi::PlayCancelOrderUi();
}

void SquadCall::Point()
{
    if (tapAction.TrueDone())
    {
        SquadPointUi::Show(baseType);
        callsBack = player.GetActiveCamera()->GetTransform().GetForward().y < lookingDown;
        SquadPointUi::SetDefaultText(callsBack ? "归队" : "去那里");
    }
    // The kind of order is fixed in Start, so raising or lowering the weapon during the press
    // drops the order instead of changing it.
    if (PlayerOperation::IsFireStarePressed() != (baseType == SquadPointOrderBaseType::TargetOrder))
        Cancel();
}

void SquadCall::Issue()
{
    if (!player.playerSquad)
        return;
    // Asked once and kept, so the sound and the choice of order below agree.
    const bool wasTapped = !tapAction.TrueDone();
    if (wasTapped)
        SquadPointUi::PlayCommitOrderQuick();
    else
        SquadPointUi::PlayCommitOrder();
    if (baseType == SquadPointOrderBaseType::TargetOrder)
        return IssueTarget();
    // After a quick second press the display may still be flashing the point of the press before;
    // wasTapped keeps a tap from ordering that one again.
    if (const Ref<SquadOrderPoint> point = SquadPointUi::GetAimingAtPoint(); point && !wasTapped)
        player.IssuePointOrder(*point);
    else if (callsBack)
        player.SquadOrderRegroup();
    else if (CallSomebody())
        player.PlayCallAnimation();
    else
        SendThere();
}

/// Alone, he can only point him out to the others.
void SquadCall::IssueTarget()
{
    const Ref<Actor> target = SquadPointUi::GetAttackTarget();
    if (!target)
        return;
    // The player is a member of his own squad, so a size of 1 means that nobody else is there to
    // attack.
    if (player.playerSquad->members.size() > 1)
    {
        player.playerSquad->attackTarget = target;
        return;
    }
    target->Highlight(4);
    target->MarkHighPriorityTarget(60);
}

bool SquadCall::MayCall(const Actor& soldier) const
{
    const Ref<AiActorController> bot = ActorManager::FindBot(soldier);
    // A soldier without a bot controller passes; only a bot can refuse through its modifier.
    return &soldier != &*player.actor && !player.playerSquad->IsMember(soldier) &&
           (!bot || bot->modifier.canJoinPlayerSquad);
}

/// The nearest one in the middle of his view.
Ref<Actor> SquadCall::FindSomebody() const
{
    const Transform& eye = player.GetActiveCamera()->GetTransform();
    const Vector3 origin = eye.GetPosition(), ahead = eye.GetForward();
    Ref<Actor> called;
    // Starts at the range limit and shrinks with each find, so one comparison checks both the
    // range and who is nearest.
    float closest = MAX_CALL_DISTANCE;
    for (const Ref<Actor>& soldier : ActorManager::AliveActorsOnTeam(player.actor->team))
    {
        const Vector3 place = soldier->CenterPosition();
        // Distance along the line of sight. Somebody 20 m ahead and 1.5 m to the side gives 20
        // with an offset of 1.5 and counts; 2.5 m to the side is too far off.
        const float along = Dot(place - origin, ahead);
        if (MayCall(*soldier) && along > 0.5f && along < closest &&
            Distance(origin + ahead * along, place) < CALL_MAX_OFFSET &&
            !Physics::IsBlocked(origin, place, Layer::Scenery))
        {
            closest = along;
            called = soldier;
        }
    }
    return called;
}

bool SquadCall::CallSomebody()
{
    const Ref<Actor> called = FindSomebody();
    if (!called)
        return false;
    called->controller->ChangeToSquad(*player.playerSquad);
    player.playerSquad->RideWithPlayer();
    return true;
}

/// Who points at the sea means the water, as long as there is ground below.
void SquadCall::SendThere()
{
    const Transform& eye = player.GetActiveCamera()->GetTransform();
    const Ray view{eye.GetPosition(), eye.GetForward()};
    auto ground = Physics::Raycast(view, Physics::endless, Layer::Scenery);
    if (!ground)
        return;
    if (const auto water = WaterLevel::Raycast(view); water && water->distance < ground->distance)
        ground = water;
    player.PlayDirectAnimation();
    player.SquadOrderGoto(ground->point);
}
