#pragma once

#include "engine/math/Color.h"
#include "engine/scene/Behaviour.h"

class ArcadeCar;
class Graphic;
class MountedStabilizedTurret;
class Rigidbody;
class Text;
class Vehicle;
class Weapon;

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

/// In which gear a car is.
class GearIndicator : public Behaviour
{
public:
    static void Describe(Class<GearIndicator>& type);

    void Awake() override;
    void Update() override;

    Ref<ArcadeCar> car;
    std::string neutral = "-", forward = "FWD", reverse = "REV"; // the first while it changes

private:
    Ref<Text> text;
};

/// What shows whether something is ready: a text, colours and objects, or some of these.
class StatusIndicator : public Behaviour
{
public:
    static void Describe(Class<StatusIndicator>& type);

    Ref<Text> textIndicator;
    std::string readyText, notReadyText;
    std::vector<Ref<Graphic>> tintTargets;
    Color readyColor, notReadyColor;
    Ref<GameObject> readyObject, notReadyObject;

protected:
    void Show(bool isReady) const;
};

/// Whether a weapon can fire.
class WeaponStatusIndicator : public StatusIndicator
{
public:
    static void Describe(Class<WeaponStatusIndicator>& type);

    void Update() override;

    Ref<Weapon> weapon;
    bool ignoreUnholster = true, ignoreCooldown = true;
    std::string reloadText;
};

/// Whether there are decoys left.
class CountermeasureStatusIndicator : public StatusIndicator
{
public:
    static void Describe(Class<CountermeasureStatusIndicator>& type);

    void Update() override;

    Ref<Vehicle> vehicle;
};

/// A point in a frame that shows how far a gun is turned within its limits.
class MountedStabilizedTurretUIAimIndicator : public Behaviour
{
public:
    static void Describe(Class<MountedStabilizedTurretUIAimIndicator>& type);

    void Update() override;

    Ref<MountedStabilizedTurret> turret;
};
