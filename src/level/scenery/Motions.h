#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

class Rigidbody;

// Small things that move, turn or scale their own object.

/// Pushes its body without end, however heavy that is.
class ConstantForce : public Behaviour
{
public:
    static void Describe(Class<ConstantForce>& type);

    void Awake() override;
    void FixedUpdate() override;

    Vector3 force; // metres per second squared

private:
    Ref<Rigidbody> rigidbody;
};

/// Stays at one height in the world.
class ForceHeight : public Behaviour
{
public:
    static void Describe(Class<ForceHeight>& type);

    void LateUpdate() override;

    float height = 0;
};

/// Keeps its size below a parent that grows or shrinks.
class KeepScale : public Behaviour
{
public:
    static void Describe(Class<KeepScale>& type);

    void LateUpdate() override;

    Vector3 scaleMultiplier{1, 1, 1};
};

/// Turns for ever.
class Rotate : public Behaviour
{
public:
    static void Describe(Class<Rotate>& type);

    void Awake() override;
    void Update() override;

    Vector3 speed, randomSpeedOffset; // degrees per second about its own axes; each copy differs by so much

private:
    Vector3 finalSpeed;
};

/// Bobs up and down about its parent's place.
class SineHover : public Behaviour
{
public:
    static void Describe(Class<SineHover>& type);

    void Update() override;

    float amplitude = 0, frequency = 0; // metres, radians per second
};

/// Puts its object onto a layer.
class MoveToLayer : public Component
{
public:
    static void Describe(Class<MoveToLayer>& type);

    void Awake() override;

    int layer = 0;
};

/// Is there for whoever builds the scene, and gone when it is played.
class DeactivateIngame : public Component
{
public:
    void Awake() override;
};
