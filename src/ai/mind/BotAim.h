#pragma once

#include "ai/mind/BotSide.h"
#include "core/TimedAction.h"

/// Where a bot looks, and how soon and steadily he has his target before his sights.
class BotAim : public BotSide
{
public:
    using BotSide::BotSide;

    void Awake();
    void Start(const Quaternion& heading);
    void Update();
    void ThinkOfScan();
    void Face(const Vector3& direction); // at once

    bool isFrozen = false;
    Quaternion rotation; // without the sway
    Vector3 wantedDirection{0, 0, 1}, direction{0, 0, 1};
    Vector3 acquireOffset; // by which he misses his target at first
    TimedAction acquireAction{1}, lookAroundDisabledAction{1};

private:
    Vector3 FindLookDirection() const;
    Vector3 FindSmokeDirection(const Vector3& place) const;
    Vector3 FindTargetDirection() const;
    Vector3 LookAround() const;
    Vector3 SquadFacingBias() const;

    float timeOffset = 0; // so that not all sway alike
};
