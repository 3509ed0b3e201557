#pragma once

#include "ai/mind/BotSide.h"
#include "core/TimedAction.h"

/// What a bot does for his squad: he leads it, or stays with it.
class BotDuty : public BotSide
{
public:
    using BotSide::BotSide;

    void Think();
    void ThinkOfPlace();
    void StartSeated();

    bool isAboutToAttackPoint = false;

private:
    void FollowTargetVehicle();
    void LeadSquad();
    void StayWithSquad();
    void GotoFollowPoint();
    bool CrowdsPlayer(const Vector3& place) const;
    bool HasStrayed() const;
    void GoWhereSent();

    int ticksSinceGoto = 0;
    TimedAction gotoFollowPointCooldown{0.4f}, goOnCooldown{3};
};
