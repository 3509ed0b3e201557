#pragma once

#include "ai/mind/BotSide.h"
#include "core/TimedAction.h"
#include "engine/math/Vector4.h"

class BotPilot;

/// How a bot steers planes: to a place, at a target, and away from whoever chases him.
class BotPlane : public BotSide
{
public:
    using BotSide::BotSide;

    void StartSeated();
    void MeetTarget() { forceManeuverAction.Start(); }
    Vector4 Fly(BotPilot& pilot); // x yaw, y throttle, z roll, w pitch

private:
    enum class Maneuver
    {
        Break,
        GunsDefense,
        SpiralUp,
        SpiralDown,
        Immelmann
    };

    float GetHeight(BotPilot& pilot) const;
    Vector3 FindDestination(const BotPilot& pilot) const;
    bool IsOnCollisionCourse() const;
    bool IsBeingChased(const BotPilot& pilot) const;
    Vector4 Evade(const BotPilot& pilot, const Vector3& destination) const;
    Vector4 FlyTo(BotPilot& pilot, const Vector3& destination, float height);
    float GetCruisingPitch(float height, bool isTurning) const;
    void ReloadInTurn(bool isTurning);
    void PickManeuver();
    Vector4 FlyManeuver(const BotPilot& pilot, float height);

    float steeringMultiplier = 1, turnDistance = 300; // metres he needs to turn towards something
    Maneuver maneuver = Maneuver::Break;
    float maneuverSeed = 0;
    TimedAction collisionCourseAction{3}, maneuverAction{8}, forceManeuverAction{30}, turnReloadAction{3};
};
