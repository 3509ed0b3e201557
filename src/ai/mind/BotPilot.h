#pragma once

#include "ai/mind/BotPlane.h"

/// What a bot minds in the cockpit of any aircraft: when he sets out, how high he flies, when he attacks. How
/// he steers one kind is a part of its own: BotHelicopter, BotPlane.
class BotPilot : public BotSide
{
public:
    using BotSide::BotSide;

    void StartSeated();
    void MeetTarget();
    void Update();
    void Think();

    Vector3 GetAngles() const;    // up to 180 degrees to each side
    Vector3 FindAimPoint() const; // at which the nose has to point for his weapon to hit
    bool IsArmed() const;
    bool IsAttacking() const;
    /// Whatever he could crash into, water included. He looks down five times a second, so each place below
    /// which he keeps looking has a memory of its own.
    struct Look
    {
        float height = 0;
        double at = -1;
    };
    float GetGround(const Vector3& below, Look& last);
    Look here, soon;

    static float GetHeading(const Vector3& way);   // degrees, 0 along z, 90 along x
    static float GetElevation(const Vector3& way); // degrees

    Vector4 input;                             // x yaw, y throttle, z roll, w pitch
    float flightHeight = 0;                    // metres above the ground, as he likes it
    bool isOnGround = true, isWaiting = false; // for passengers
    bool isLow = false;                        // enough for passengers to get in
    TimedAction attackRunAction{4}, takeOffAction{2};

private:
    void WatchPassengers();
    void WatchGround();
    void StartAttackRun();
    bool IsInPosition() const;

    BotPlane plane{bot};
    bool fliesPlane = false;
    double lastFlight = 0;
    Vector3 lastPlace;
    TimedAction attackRunCooldownAction{8};
};
