#pragma once

#include "engine/math/Curve.h"
#include "vehicles/Vehicle.h"

/// Flies on wings: lift and control depend on speed and on the angle at which the air meets them.
class Plane : public Vehicle
{
public:
    static void Describe(Class<Plane>& type);

    void FixedUpdate() override;
    void StartBurning(Ref<Actor> damageSource) override;
    void StopBurning() override;
    bool IsAircraft() const override { return true; }
    bool ShouldBeAvoided() const override { return !isAirborne && Vehicle::ShouldBeAvoided(); }

    void RetractLandingGear() { MoveLandingGear(false); }
    void ExtendLandingGear() { MoveLandingGear(true); }

    Curve liftVsAngleOfAttack, controlVsAngleOfAttack; // by degrees
    Ref<Transform> thruster;
    float baseLift = 0.5f;
    float acceleration = 10, accelerationThrottleUp = 12, accelerationThrottleDown = 8;
    float throttleEngineAudioPitchControl = 0.1f;
    float autoPitchTorqueGain = -0.001f;
    float perpendicularDrag = 1;
    float pitchSensitivity = 1, yawSensitivity = 0.5f, rollSensitivity = 1;
    float liftGainTime = 7; // seconds
    float controlWhenBurning = 0.1f;
    float flightAltitudeMultiplier = 1; // for bots
    std::vector<Ref<GameObject>> landingGearActivationObjects;

    float altitude = 0; // metres
    bool isAirborne = false, airbrake = false, gearsRetracted = false;

protected:
    void OnDriverEntered() override;

private:
    struct Flow // what the air does in this step
    {
        float lift, pitchMoment, control, thrust;
        Vector3 drag;
    };
    struct Health // what a fire takes away for as long as it burns
    {
        float drag = 0, angularDrag = 0, acceleration = 0, perpendicularDrag = 0;
    };

    bool StartEngine();
    void UpdateGear(bool landing);
    void MoveLandingGear(bool out);
    Flow MeetAir(bool landing) const;
    void Brake(Flow& flow, bool landing);
    float GetThrustAcceleration();

    Health beforeFire;
    TimedAction engineOnAction{1}, liftGainAction{1}, retractLandingGearAction{2}, extendLandingGearAction{2};
};
