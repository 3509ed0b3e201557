#pragma once

#include "engine/scene/Behaviour.h"

struct Vector3;

/// Shows a vehicle that only stands there.
class VehicleStand : public Behaviour
{
public:
    static void Describe(Class<VehicleStand>& type);

    void Awake() override;

    Ref<GameObject> vehicle;
    int team = 0; // whose colours it has

private:
    static void Turn(Transform& blades, const Vector3& axis);
};
