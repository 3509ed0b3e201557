/*
 * Moves a capture point between its owners by head count. UpdateOwner gets the attackers and the
 * strength of both teams and lets MoveControl shift control, a share from 0 to 1 that belongs to
 * pendingOwner. A point is first worn down to neutral and then built up for the new team; both
 * turns go through SetOwner, which tells the game mode, the scripts and the minimap.
 */
#include "modes/CapturePoint.h"

#include "core/ActorManager.h"
#include "core/Extensions.h"
#include "core/soldier/Actor.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "modes/GameModeBase.h"
#include "scripting/CalderscriptManager.h"
#include "ui/MinimapUi.h"

#include <algorithm>

void CapturePoint::Describe(Class<CapturePoint>& type)
{
    type.Field("pointName", &CapturePoint::pointName);
    type.Field("contestedSpawnpointContainer", &CapturePoint::contestedSpawnpointContainer);
    type.Field("captureRange", &CapturePoint::captureRange);
    type.Field("captureFloor", &CapturePoint::captureFloor);
    type.Field("captureCeiling", &CapturePoint::captureCeiling);
    type.Field("captureRate", &CapturePoint::captureRate);
    type.Field("canCapture", &CapturePoint::canCapture);
}

void CapturePoint::Awake()
{
    SpawnPoint::Awake();
    // Keeps the time before this point existed out of the first step in UpdateOwner.
    lastOwnerUpdateTime = Time::now;
}

float CapturePoint::GotoRadius() const
{
    // Stays a tenth inside the range: 50 gives 45, while 100 is cut to 70.
    return std::min(captureRange * 0.9f, 70.0f);
}

bool CapturePoint::IsInsideTransportDropRange(const Vector3& position) const
{
    return Length(ToGround(position - GetTransform().GetPosition())) < captureRange;
}

bool CapturePoint::IsInsideCaptureRange(const Vector3& position) const
{
    const float height = position.y - GetTransform().GetPosition().y;
    // Both height limits are excluded here, whereas IsInCaptureZone includes them.
    return -captureFloor < height && height < captureCeiling && IsInsideTransportDropRange(position);
}

bool CapturePoint::IsInCaptureZone(const Vector3& position) const
{
    const float height = position.y - GetTransform().GetPosition().y;
    return -captureFloor <= height && height <= captureCeiling && IsInsideTransportDropRange(position);
}

void CapturePoint::SetOwner(int team, bool initialOwner)
{
    // An owner set from the start holds the point fully. In later changes MoveControl looks after
    // control itself.
    if (initialOwner)
        control = team < 0 ? 0 : 1;
    // Taken before the base class call, so that the game mode and scripts still learn who held the
    // point.
    const int oldOwner = owner;
    SpawnPoint::SetOwner(team, initialOwner);
    SetPendingOwner(team);
    GameModeBase::instance->CapturePointChangedOwner(*this, oldOwner, initialOwner);
    if (team < 0)
        CalderscriptManager::events.onCapturePointNeutralized.Invoke(*this, oldOwner);
    else
        CalderscriptManager::events.onCapturePointCaptured.Invoke(*this, team);
    MinimapUi::UpdateSpawnPointButtons();
}

void CapturePoint::UpdateOwner(const std::vector<int>& attackingActors, int team0Count, int team1Count)
{
    // The clock moves on even while the point can't be captured, so that this time doesn't count
    // once it can.
    const auto passed = static_cast<float>(Time::now - std::exchange(lastOwnerUpdateTime, Time::now));
    UpdateHighPriorityTargets();
    isContested = canCapture && !attackingActors.empty();
    if (!canCapture)
        return;
    for (const int index : attackingActors)
    {
        const Ref<Actor> actor = ActorManager::instance->actors.at(index);
        actor->MarkHighPriorityTarget(10);
        // An attacker who stays is listed once. Newly added ones count for isUnderAttackByVehicles
        // from the next call on.
        if (std::ranges::find(highPriorityTargets, actor) == highPriorityTargets.end())
            highPriorityTargets.push_back(actor);
    }
    if (isContested)
        unsafeAction.Start();
    // Equal numbers leave control where it is.
    if (team0Count != team1Count)
        MoveControl(team0Count > team1Count ? 0 : 1, std::abs(team0Count - team1Count), passed);
}

void CapturePoint::MoveControl(int winner, int majority, float passed)
{
    constexpr float baseRate = 0.025f, ratePerPerson = 0.01f, neutralizing = 3;
    // With a captureRate of 1 and five soldiers more, control gains 0.025 + 0.05 = 0.075 a second,
    // and is worn down three times as fast, by 0.225.
    const float change = passed * (baseRate + ratePerPerson * static_cast<float>(majority)) * captureRate;
    if (winner != pendingOwner)
    {
        control -= change * neutralizing;
        if (control > 0)
            return;
        if (owner >= 0)
            SetOwner(-1, false);
        // SetOwner(-1) also resets the pending owner, so the winner is entered after it. The small
        // start value replaces whatever the subtraction left at or below zero.
        control = 0.01f;
        SetPendingOwner(winner);
        return;
    }
    control = Clamp01(control + change);
    // A team that already owns the point only restores its control and isn't rewarded again.
    if (control < 1 || owner == pendingOwner)
        return;
    SetOwner(pendingOwner, false);
    // The owner is the new team by now, so only its soldiers at this point get the credit.
    for (const Ref<Actor>& actor : ActorManager::ActorsOnTeam(owner))
        if (actor->GetCurrentCapturePoint() == Ref<CapturePoint>(*this))
            actor->OnGotFlagCapture();
}

void CapturePoint::UpdateHighPriorityTargets()
{
    // Empty references have to go first, because the test for vehicles below dereferences each one
    // left.
    std::erase_if(highPriorityTargets,
                  [](const Ref<Actor>& actor) { return !actor || !actor->IsHighPriorityTarget(); });
    isUnderAttackByVehicles =
        std::ranges::any_of(highPriorityTargets, [](const Ref<Actor>& actor) { return actor->IsSeated(); });
}
