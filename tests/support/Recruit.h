#pragma once

#include "soldiers/IdleController.h"

#include <vector>

/// A soldier who does what a test tells him.
class Recruit : public IdleController
{
public:
    /// Alive, with this weapon ("ak47") or with none.
    static Recruit& Add(int team, const Vector3& position, float yaw = 0, const std::string& weapon = "");

    Vector3 FacingDirection() override;
    Vector3 Velocity() override;
    bool IsMoving() override { return !way.empty(); }
    bool CurrentWaypoint(Vector3& waypoint) override;
    void MarkReachedWaypoint() override { way.erase(way.begin()); }
    bool Fire() override { return fires; }
    bool IsSprinting() override { return speed > 5; }
    bool UseSprintingAnimation() override { return IsMoving() && IsSprinting(); }
    bool Crouch() override { return stance == Stance::Crouch; }
    bool Prone() override { return stance == Stance::Prone; }
    bool DeployParachute() override { return true; }
    Vector2 ParachuteInput() override { return glide; }
    float LadderInput() override { return climb; }
    void EndLadder(const Vector3& exitPosition, const Quaternion& flatFacing) override;
    Vector3 SwimInput() override { return Velocity(); }
    Vector2 CarInput() override { return drive; }
    Vector2 BoatInput() override { return drive; }
    Vector4 HelicopterInput() override { return flight; }
    Vector4 AirplaneInput() override { return flight; }
    bool Countermeasures() override { return throwsDecoys; }
    Transform& WeaponParent() override;

    std::vector<Vector3> way; // where he walks, one place after the other
    float speed = 3.6f;       // metres per second
    Stance stance = Stance::Stand;
    Vector3 view;    // zero: where he walks
    float climb = 0; // on ladders
    Vector2 glide, drive;
    Vector4 flight; // yaw, throttle, roll, pitch
    bool fires = false, throwsDecoys = false;
};
