#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

class MeshRenderer;
class Vehicle;

/// Turns with the power of its vehicle's engine, and blurs when it is fast.
class Rotor : public Behaviour
{
public:
    static void Describe(Class<Rotor>& type);

    void Awake() override;
    void LateUpdate() override;

    Vector3 rotationSpeed{0, 0, 1000}; // degrees per second at full power
    Ref<MeshRenderer> solidRotorRenderer, blurredRotorRenderer;
    bool renderSolidRendererShadow = true; // even while it is blurred

private:
    void ShowBlurred(bool isBlurred);

    Ref<Vehicle> vehicle;
    Vector3 angles;
    bool isBlurred = false;
};
