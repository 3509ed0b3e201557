#pragma once

#include "vehicles/Vehicle.h"

class WheelCollider;

/// A plain wheeled vehicle: its wheels drive, brake and steer it.
class Car : public Vehicle
{
public:
    struct WheelConfiguration
    {
        static void Describe(Class<WheelConfiguration>& type);

        Ref<WheelCollider> collider; // its first child is the visible wheel
        bool motor = false, steer = false;
    };

    static void Describe(Class<Car>& type);

    void Awake() override;
    void Update() override;
    void LateUpdate() override;
    void Die(Ref<Actor> killer) override;
    bool CanTurnTowards(const Vector3& way) const override;

    float extraStability = 0.5f; // metres that the centre of mass is lowered
    float maxTorque = 300;       // newton metres
    float maxSteer = 40;         // degrees
    float turningRadius = 5;     // metres

protected:
    void OnDriverEntered() override;
    void DriverExited() override;

private:
    void SetTorques(float motor, float brake);
    float Drive(WheelCollider& wheel, float throttle) const;

    std::vector<WheelConfiguration> wheels; // instead of those that add themselves
    float steerAngle = 0;                   // degrees
};
