#pragma once

#include "engine/math/Matrix4.h"
#include "engine/math/Vector2.h"
#include "engine/render/Camera.h"
#include "engine/scene/Behaviour.h"

class RectTransform;
class Seat;

/// Shifts the picture of a sight or a seat's camera as recoil shifts the player's weapon.
class PlayerRecoilCamera : public Behaviour, public CameraListener
{
public:
    static void Describe(Class<PlayerRecoilCamera>& type);

    void Awake() override;
    void LateUpdate() override;
    void OnPreCull() override;
    void OnPostRender() override;

    /// The projection of a camera that looks past the middle of its picture, by so many metres at its near
    /// plane.
    static Matrix4 Shift(const Camera& camera, const Vector2& offset);

    Ref<Seat> activePlayerSeat; // none: always
    Ref<RectTransform> cameraHud;
    float weight = 1;
    Vector2 zAxis; // how far the weapon's way back moves the picture right and up
    Matrix4 projectionMatrix;

private:
    Ref<Camera> camera;
    bool isShifted = false;
};

/// Moves a thing as recoil moves the player's weapon.
class PlayerRecoilTransform : public Behaviour
{
public:
    static void Describe(Class<PlayerRecoilTransform>& type);

    void Awake() override;
    void LateUpdate() override;

    Ref<Seat> activePlayerSeat;
    Vector3 positionWeight = Vector3::one, rotationWeight = Vector3::one;
    bool applyCameraKick = false;

private:
    Vector3 originPosition, originEuler;
};
