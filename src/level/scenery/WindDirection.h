#pragma once

#include "engine/math/Vector2.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

/// Turns its object hither and thither, as the wind changes.
class WindDirection : public Behaviour
{
public:
    static void Describe(Class<WindDirection>& type);

    void Awake() override;
    void Update() override;

    Vector2 maxOffset{20, 50}; // degrees up and down, and to the sides
    float acceleration = 100, drag = 5;
    float minChangeTime = 0.5f, maxChangeTime = 5; // seconds

private:
    void ChangeWind();

    Quaternion origin;
    Vector2 offset, turnSpeed, turnAcceleration;
    double nextChangeTimestamp = 0;
};

/// Swings about its upright axis until its x axis points along the wind: flags, windsocks.
class Windvane : public Behaviour
{
public:
    static void Describe(Class<Windvane>& type);

    void Start() override;
    void Update() override;

    float slowness = 0.8f; // seconds that it takes to follow

private:
    float angle = 0, speed = 0;
};
