#pragma once

#include "engine/math/Vector2.h"
#include "vehicles/guns/MountedWeapon.h"

/// A gun that its user swings from side to side and up and down.
class MountedTurret : public MountedWeapon
{
public:
    struct Clamp
    {
        static void Describe(Class<Clamp>& type);
        float Limit(float angle) const;
        float GetMiddle() const { return (min + max) / 2; }

        bool enabled = false;
        float min = 0, max = 0; // degrees
    };

    static void Describe(Class<MountedTurret>& type);

    void Awake() override;
    void Update() override;

    bool CanAimAt(const Vector3& position) override;
    Ref<Transform> FindBarrel() const override { return pitchTransform; }
    bool IsClampedTurret() const override { return clampX.enabled; }
    Vector3 GetClampedTurretRandomLookDirection() const override;

    Ref<Transform> bearingTransform, pitchTransform; // the second is a child of the first
    float sensitivityX = 1, sensitivityY = 1;
    Clamp clampX, clampY; // to the right, and down

private:
    Ref<Transform> parentTransform;
    Vector3 defaultLocalCenterAim;
    float bearing = 0, pitch = 0; // degrees
};
