/*
 * Declares the state behind the moving eye and weapon: springs, timers, rest positions and fields
 * of view. Aim, StopAim, SetFov and lean only set targets, which the next FixedUpdate or
 * LateUpdate begins to follow. SetupHorizontalFov writes to the camera at once.
 */
#pragma once

#include "core/MeanFilter.h"
#include "core/Spring.h"
#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Transform.h"

class Camera;
class FirstPersonMover;

/// What holds the player's eye and his weapon: it sways, leans and zooms, and takes recoil and shocks.
class PlayerFpParent : public Behaviour
{
public:
    static void Describe(Class<PlayerFpParent>& type);

    void Awake() override;
    void OnDestroy() override;
    void Start() override;
    void FixedUpdate() override;
    void LateUpdate() override;

    void ApplyRecoil(const Vector3& impulse, bool kickCamera);
    void KickCamera(const Vector3& kick); // degrees
    void ApplyWeaponSnap(float magnitude, float duration, float frequency);
    void ApplyScreenshake(float magnitude, int iterations);
    void ResetRecoil();
    void ResetCameraOffset();

    void Aim() { aiming = true; }
    void StopAim() { aiming = false; }
    void SetFov(float normal, float zoom);
    void SetAimFov(float zoom, bool forceReset);
    void SetupHorizontalFov(float degrees);

    Vector3 GetSpringLocalPosition() const { return positionSpring.position; }
    Vector3 GetSpringLocalEuler(bool includeCameraKick) const;
    Vector3 GetKickLocalEuler() const;

    // Set in Awake, so it is empty before that.
    static inline Ref<PlayerFpParent> instance;

    Ref<Camera> fpCamera;
    Ref<Transform> fpCameraRoot, fpCameraParent, movementProbe, shoulderParent, weaponParent;
    float lean = 0; // -1 (left) to 1
    TimedAction proneCrawlAction{0.5f};

private:
    // What Crawl and Bob return: metres and degrees that FixedUpdate adds to the springs and the
    // rest pose for one step.
    struct Offset
    {
        Vector3 position, angles;
    };

    Offset Crawl(float amount, const Vector3& way);
    Offset Bob(float size);
    void FollowProbe();
    void FollowScreen();
    void TakeProbe();
    float GetWeaponSnap() const;
    void LeanHead();
    void LeanWeapon();
    float GetPitch() const; // of the eye, from -180 to 180
    Routine Screenshake(float magnitude, int iterations);

    Ref<FirstPersonMover> mover;
    Spring positionSpring{150, 10, Vector3::one * -0.2f, Vector3::one * 0.2f, 8}; // metres
    Spring rotationSpring{70, 6, Vector3::one * -15, Vector3::one * 15, 8};       // degrees
    Vector3 shoulderParentOrigin, weaponParentOrigin;
    Vector3 lastPosition, lastRotation; // of the probe
    Vector3 kickEuler;
    TimedAction fpKickAction{0.2f}, weaponSnapAction{0.5f};
    float weaponSnapMagnitude = 0.5f, weaponSnapFrequency = 5;
    // Softens the input, so that the crawling arm doesn't jump when a key is pressed or let go.
    MeanFilterVector3 smoothInputFilter{16};
    float fovRatio = 0, fovSpeed = 5; // 1: zoomed; a second
    // The first follows from the options and the screen, the second is what he sees unzoomed. They
    // are equal unless SetFov has been given another normal value, which FollowScreen then keeps.
    float verticalFov = 60, normalFov = 60, zoomFov = 45;
    float aspect = 0; // of the screen for which these are
    // Kept from step to step, because each moves towards its target at a limited speed.
    float walkOffsetMagnitude = 0, proneCrawlAmount = 0, extraPitch = 0;
    bool aiming = false, screenshake = false;
    RoutineHandle shaking;
};
