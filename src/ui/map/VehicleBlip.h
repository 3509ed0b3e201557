#pragma once

#include "ui/map/MinimapBlip.h"

class Sprite;
class Vehicle;

/// A vehicle or a mounted gun on the small map.
class VehicleBlip : public MinimapBlip
{
public:
    void LateUpdate() override;

    Vector3 GetWorldPosition() const override;
    float GetYAngle() const override;
    bool IsVisible() const override;

    void SetVehicle(Vehicle& target);
    static Sprite& GetPicture(const Vehicle& vehicle);

private:
    Ref<Vehicle> vehicle;
};
