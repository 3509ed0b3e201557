#pragma once

#include "engine/math/Color.h"
#include "engine/scene/Behaviour.h"

class Graphic;
class MountedStabilizedTurret;
class Rigidbody;
class Text;
class Vehicle;

// Small displays before whoever sits in a vehicle.

class Speedometer : public Behaviour
{
public:
    static void Describe(Class<Speedometer>& type);

    void Awake() override;
    void Update() override;

    Ref<Rigidbody> target;
    float multiplier = 3.6f; // from metres per second

private:
    Ref<Text> text;
};

/// Tells whether there are decoys left.
class CountermeasureStatusIndicator : public Behaviour
{
public:
    static void Describe(Class<CountermeasureStatusIndicator>& type);

    void Update() override;

    Ref<Vehicle> vehicle;
    Ref<Text> textIndicator;
    std::string readyText, notReadyText;
    std::vector<Ref<Graphic>> tintTargets;
    Color readyColor, notReadyColor;
    Ref<GameObject> readyObject, notReadyObject;
};

/// A point in a frame that shows how far a gun is turned within its limits.
class MountedStabilizedTurretUIAimIndicator : public Behaviour
{
public:
    static void Describe(Class<MountedStabilizedTurretUIAimIndicator>& type);

    void Update() override;

    Ref<MountedStabilizedTurret> turret;
};
