#pragma once

#include "ai/mind/BotManeuver.h"
#include "ai/mind/BotPilot.h"

#include <array>

/// What a bot minds at the controls of any vehicle: whoever stands before it, speed limits, missiles, and
/// whether it gets on at all. How he steers one kind of vehicle is a part of its own: BotWheel, BotHelm,
/// BotPilot.
class BotDriver : public BotSide
{
public:
    using BotSide::BotSide;

    void Start();
    void StartSeated();
    void Update();
    void ThinkOfBlocked();
    void Think();

    bool IsReversing() const { return antiStuck == AntiStuck::Reverse; }
    float GetSpeedShare() const; // of the vehicle's own top speed
    Vector2 Brake() const;
    /// A point ahead on his way, the farther the faster he drives, and against the side to which he drifts.
    Vector3 FindPointAhead(float minDistance, float speedGain, float antiSwingGain);

    BotPilot pilot{bot};
    BotManeuver maneuver{bot};
    Vector3 target; // to which he steers
    Vector2 input;  // x steers to the right, y drives ahead
    Vector3 blockerPosition;
    bool waitForPlayer = false, canTurnTowardsWaypoint = true;
    int recentAntiStuckEvents = 0;
    TimedAction countermeasureReactAction{1};

private:
    enum class AntiStuck
    {
        None,
        Reverse,
        Forward
    };

    void WatchMissiles();
    void WatchSpeedLimits();
    bool PlayerIsApproaching() const;
    void CheckStuck();
    void ForgetRooms();
    bool IsShutIn();
    void PushAntiStuckEvent();
    void GiveUpVehicle();
    void LeaveStuckVehicle();
    bool IsOffshore() const;
    bool IsAshore() const;
    bool IsAfloat() const;
    void Land();

    AntiStuck antiStuck = AntiStuck::None;
    float speedLimit = 1; // of the zones in which he is, as a share
    Vector3 lastSampledPosition;
    double lastSampleTime = 0;
    TimedAction forceAntiStuckReverseAction{1.8f}, passBlockerAction{1.5f};
    TimedAction boardingAction{15}; // how long the player's comrades wait for each other

    /// Where he has been driving to and fro, and for how long he tries to get out of there.
    struct Room
    {
        float radius, patience; // metres, seconds
        Vector3 middle = {};
        double enteredAt = -1;
    };
    std::array<Room, 2> rooms{{{10, 25}, {40, 60}}}; // between walls, and below a cliff
};
