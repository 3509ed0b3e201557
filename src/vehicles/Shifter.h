#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

class ArcadeCar;

/// The gear lever of a car.
class Shifter : public Behaviour
{
public:
    static void Describe(Class<Shifter>& type);

    void Awake() override;
    void Update() override;

    Vector3 shiftForwardRotation{30, 0, 0}; // degrees
    float shiftSpeed = 5;                   // a second

private:
    Ref<ArcadeCar> car;
    Vector3 originalEuler;
    float shiftAmount = 0; // 1 when it drives forwards
};
