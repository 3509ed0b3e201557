#pragma once

#include "core/Spring.h"
#include "engine/math/Quaternion.h"
#include "engine/math/Vector2.h"
#include "vehicles/guns/MountedTurret.h"

/// A turret that keeps its aim while the vehicle turns below it.
class MountedStabilizedTurret : public MountedWeapon
{
public:
    using Clamp = MountedTurret::Clamp;

    enum class NotchType
    {
        AffectMin,
        AffectMax
    };

    /// Takes away from what the gun may tilt, around one bearing: where its own vehicle is in the way.
    struct ClampYNotch
    {
        static void Describe(Class<ClampYNotch>& type);
        float GetAmount(float bearing) const;

        NotchType type = NotchType::AffectMin;
        float bearingAngle = 0, notchWidth = 0, notchSlopeWidth = 0, notchHeight = 0; // degrees
    };

    static void Describe(Class<MountedStabilizedTurret>& type);

    void Awake() override;
    void FixedUpdate() override;
    void Update() override;
    void Unholster() override;

    bool CanAimAt(const Vector3& position) override;
    Ref<Transform> FindBarrel() const override { return pitchTransform; }
    bool IsClampedTurret() const override { return clampX.enabled; }
    Vector3 GetClampedTurretRandomLookDirection() const override;
    void ResetLookDirection();
    Vector2 GetNotchedClampYValues(float bearing) const; // lowest and highest

    Ref<Transform> bearingTransform, pitchTransform; // the second is a child of the first
    float sensitivityX = 1, sensitivityY = 1;
    Clamp clampX, clampY; // to the right, and down
    std::vector<ClampYNotch> clampNotch;
    bool useMaxTurnSpeed = false;
    float maxTurnSpeed = 100; // degrees a second
    bool useSpring = false;   // a heavy gun swings on
    float springAmount = 0.002f, springForce = 30, springDrag = 5;
    Vector2 springMaxOffset{0.1f, 0.1f};

private:
    const Transform& GetBase() const;
    void Turn();
    Vector2 GetInput();
    void Stabilize();

    Quaternion lookDirection; // in the world
    Spring spring{30, 5, {}, {}, 8};
};
void Describe(Enum<MountedStabilizedTurret::NotchType>& type);
