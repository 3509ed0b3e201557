#include "ai/AiActorController.h"
#include "ai/Squad.h"
#include "core/ActorManager.h"
#include "core/soldier/Actor.h"
#include "engine/animation/Animator.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "player/FpsActorController.h"
#include "weapons/Weapon.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float MAX_CALL_DISTANCE = 60, CALL_MAX_OFFSET = 2; // metres
constexpr int CALL_BLOCK_MASK = 1;
constexpr float lookingDown = -0.7f;

void Gesture(const Actor& soldier, NameHash trigger)
{
    if (soldier.activeWeapon && soldier.activeWeapon->animator)
        soldier.activeWeapon->animator->SetTrigger(trigger);
}
} // namespace

void FpsActorController::FormSquad()
{
    LeaveSquad();
    playerSquad = *new Squad({Ref<ActorController>(*this)}, {}, {}, {}, 0);
}

void FpsActorController::LeaveSquad()
{
    if (playerSquad)
        playerSquad->DropMember(*this);
    playerSquad = {};
}

/// A tap calls whoever he looks at, or sends his squad there; held while he looks at his feet, it calls them
/// back. With the weapon raised it names a target.
void FpsActorController::ReadCall()
{
    if (TamberInput::GetButtonDown(KeyBinds::Call))
    {
        squadKeyTapAction.Start();
        isTargetOrder = Aiming();
        pointOrderCanceled = readyToIssueRegroupOrder = false;
    }
    if (pointOrderCanceled)
        return;
    if (TamberInput::GetButton(KeyBinds::Call))
    {
        readyToIssueRegroupOrder = squadKeyTapAction.TrueDone() && FacingDirection().y < lookingDown;
        pointOrderCanceled = isTargetOrder != Aiming();
    }
    else
    {
        pointOrderCanceled = true;
        IssueSquadPointOrder();
    }
}

void FpsActorController::IssueSquadPointOrder()
{
    if (!playerSquad)
        return;
    if (isTargetOrder)
        IssueTargetOrder();
    else if (CallToSquad())
        Gesture(*actor, NameHash("call"));
    else if (readyToIssueRegroupOrder)
        SquadOrderRegroup();
    else
        IssueSquadRaycastOrder();
}

bool FpsActorController::CallToSquad()
{
    const Transform& eye = fpCamera->GetTransform();
    const Vector3 origin = eye.GetPosition(), ahead = eye.GetForward();
    Ref<Actor> called;
    float closest = MAX_CALL_DISTANCE;
    for (const Ref<Actor>& soldier : ActorManager::AliveActorsOnTeam(actor->team))
    {
        if (!soldier->aiControlled || playerSquad->IsMember(*soldier))
            continue;
        const Vector3 place = soldier->CenterPosition();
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

void FpsActorController::SquadOrderRegroup()
{
    playerSquad->Regroup();
    Gesture(*actor, NameHash("call"));
}

void FpsActorController::IssueSquadRaycastOrder()
{
    const Transform& eye = fpCamera->GetTransform();
    const auto ground = Physics::Raycast({eye.GetPosition(), eye.GetForward()}, Physics::endless, 1);
    if (!ground)
        return;
    Gesture(*actor, NameHash("direct"));
    SquadOrderGoto(ground->point);
}

void FpsActorController::SquadOrderGoto(const Vector3& point)
{
    playerSquad->Ungroup();
    playerSquad->PlayerOrderMoveTo(point);
}

void FpsActorController::IssueTargetOrder()
{
    const Ref<Actor> target = FindTargetInView();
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

/// The enemy in sight who is near and close to the middle of the picture; those in vehicles first.
Ref<Actor> FpsActorController::FindTargetInView() const
{
    constexpr float centerBonus = 50, vehicleBonus = 50; // metres
    const Camera& camera = *fpCamera;
    const Vector3 eye = camera.GetTransform().GetPosition(), ahead = camera.GetTransform().GetForward();
    const float edge = std::cos(camera.fieldOfView * 0.2f / degreesPerRadian);
    Ref<Actor> best;
    float lowest = infinity;
    for (const Ref<Actor>& enemy : ActorManager::AliveActorsOnTeam(1 - actor->team))
    {
        const Vector3 way = enemy->CenterPosition() - eye;
        const float middle = Dot(Normalize(way), ahead);
        if (middle <= edge || !ActorManager::ActorCanSeePlayer(*enemy))
            continue;
        const float score = Length(way) - centerBonus * Clamp01((middle - edge) / (1 - edge)) -
                            (enemy->IsSeated() ? vehicleBonus : 0);
        if (score < lowest)
        {
            lowest = score;
            best = enemy;
        }
    }
    return best;
}
