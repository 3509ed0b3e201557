#pragma once

#include "weapons/Weapon.h"

class Camera;
class Seat;

/// A weapon that belongs to a seat, and is fired by whoever sits there.
class MountedWeapon : public Weapon
{
public:
    static void Describe(Class<MountedWeapon>& type);

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;

    void Unholster() override;
    void Holster() override;
    void Show() override { isHidden = false; }
    void Hide() override { isHidden = true; }
    bool CanFire() override;
    void Fire(const Vector3& direction, bool useMuzzleDirection) override;
    void OnWeaponFire(const Vector3& muzzlePosition, const Vector3& fireDirection) override;
    bool IsMountedWeapon() const override { return true; }
    bool CanUseEyeAsMuzzle() const override { return false; }
    virtual Ref<Transform> FindBarrel() const { return {}; }     // that its user turns
    virtual bool IsClampedTurret() const { return false; }       // it can't turn all the way round
    virtual Vector3 GetClampedTurretRandomLookDirection() const; // for gunners who wait

    // How it sounds while the player is in the vehicle
    void AssignFpVehicleAudioMix();
    void AssignPlayerVehicleAudioMix();
    void ResetAudioMix();

    Ref<Seat> seat;
    Ref<Camera> overrideCamera, aimCamera; // what the player sees through it
    float vehicleRigidbodyRecoilForce = 0; // metres per second that a shot pushes the vehicle back
    float aimChangeSpeed = 10;             // a second

protected:
    /// How far its user wants to turn it in this frame, to the right and up. Bots bring it into line with
    /// their look, the quicker the more it is off.
    Vector2 GetSwing(const Vector2& sensitivity, float botsTurn);

private:
    float aim = 0, baseFov = 60; // 0 to 1, degrees
    int baseAudioPriority = 128;
};
