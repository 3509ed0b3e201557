#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

class MeshRenderer;
class Weapon;
struct Ray;

/// A beam that ends in a dot.
class LaserSight : public Behaviour
{
public:
    static void Describe(Class<LaserSight>& type);

    void Start() override;
    void LateUpdate() override;

    float rayBackwardsOffset = 0, maxBeamLength = 10; // metres
    float dotScaleGainPerMeter = 0.05f, aiUserDotScaleMultiplier = 1.5f;
    Ref<Transform> beamTransform;
    Ref<GameObject> dotObject;
    bool forceOn = false;

private:
    bool IsOn() const;
    void Shine();
    Vector3 FindMark(const Ray& aim) const;

    Ref<Weapon> weapon;
};

/// Disappears for a while with each shot, as a rocket does from its tube.
class HideOnFire : public Behaviour
{
public:
    static void Describe(Class<HideOnFire>& type);

    void Start() override;
    void Update() override;

    Ref<Weapon> weapon;
    float hideTime = 1; // seconds

private:
    Ref<MeshRenderer> renderer;
    TimedAction hideAction{1};
    bool hasLeft = false;
};

/// Turning barrels.
class SpinWhenHoldingFire : public Behaviour
{
public:
    static void Describe(Class<SpinWhenHoldingFire>& type);

    void Update() override;

    Ref<Weapon> weapon;
    Vector3 rotation{0, 0, 1000}; // degrees per second
    float spinUpRate = 1;         // a second

private:
    float spinSpeed = 0;
};
