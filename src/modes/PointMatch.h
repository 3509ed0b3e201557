#pragma once

#include "modes/GameModeBase.h"

/// Every death earns the enemy as many points as he holds places. A lead of enough points wins, and so does
/// the last place.
class PointMatch : public GameModeBase
{
public:
    static void Describe(Class<PointMatch>& type);

    void StartGame() override;
    bool HasLength() const override { return false; }
    void PlayerAcceptedLoadoutFirstTime() override;
    void ActorDied(Actor& actor, const Vector3& position, bool wasSilentKill) override;
    int ModifyOrderPriority(Order& order, int currentPriority) override;
    void CapturePointChangedOwner(CapturePoint& capturePoint, int oldOwner, bool initialOwner) override;

    int blueScore = 0, redScore = 0, blueFlags = 0, redFlags = 0;
    int victoryPoints = 1000;

private:
    void AddScore(int blue, int red);
    void UpdateFlags(bool initialOwner);
    void Tooltip();
};
