#pragma once

#include "ai/mind/BotSide.h"
#include "core/TimedAction.h"

/// How a driver gets a car out of places where it can't just follow its way: he looks how far it could roll
/// in each direction, and takes what brings him on, backwards if need be.
class BotManeuver : public BotSide
{
public:
    using BotSide::BotSide;

    void StartSeated();
    void Think(const Vector3& target); // to which he would like to steer
    bool IsActive() const { return gear != 0; }
    bool IsGettingOn() const { return IsActive() && tries < 12; } // at least he tries
    Vector2 Steer() const;

private:
    struct Pose
    {
        Vector3 place;
        float heading; // radians
    };
    struct Arc
    {
        float bend, gear; // share of the tightest turn to the right; 1 ahead, -1 back
        float length;     // metres
        Pose end;
        float cost;
    };

    Pose GetPose() const;
    std::optional<Pose> Roll(const Pose& from, float bend, float metres) const;
    float GetCost(const Pose& pose, const Vector3& goal) const;
    float GetGround(const Vector3& below) const;
    bool IsFree(const Pose& pose, float margin) const;
    bool CanRoll(const Pose& from, float bend, float metres, float margin) const;
    bool IsWayFree(const Pose& from, const Vector3& goal, float margin) const;
    void Plan(const Vector3& goal);
    void AddArcs(const Vector3& goal, std::vector<Arc>& arcs) const;

    std::vector<Ref<Collider>> passable; // his own vehicle, and the ground
    float halfWidth = 1, radius = 5;     // of the tightest turn, metres
    float bend = 0, gear = 0, left = 0;  // metres that he still rolls
    double lastLook = 0;
    Vector3 place;                                // where he began to maneuver
    int tries = 0;                                // since then
    std::vector<std::pair<float, float>> blocked; // bends and gears that led nowhere there
    TimedAction patienceAction{0.9f};
};
