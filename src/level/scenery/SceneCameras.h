#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

class Camera;

// Small things that levels and films put beside a camera.

/// Sees just as far as there is something to see.
class CameraAutoClippingPlanes : public Behaviour
{
public:
    static void Describe(Class<CameraAutoClippingPlanes>& type);

    void Start() override;
    void LateUpdate() override;

    LayerMask clippingMask = allLayers;
    float maxDistance = 2000; // metres

private:
    float GetDistance(float x, float y) const; // of what is seen there, in pixels; 0: nothing
    float FindFarthest() const;

    Ref<Camera> cam;
    int frames = 0;
};

/// Sways as if somebody held it.
class CameraSway : public Behaviour
{
public:
    static void Describe(Class<CameraSway>& type);

    void Start() override;
    void Update() override;

    float magnitude = 0.1f, frequency = 0.001f; // metres; 1: some 5 to 13 times a second

private:
    Vector3 startPosition;
};

/// A clip leads the angle of view: it stretches the driver along x from 0 to 1.
class CameraFovDriver : public Behaviour
{
public:
    static void Describe(Class<CameraFovDriver>& type);

    void Awake() override;
    void Update() override;

    float fov0 = 30, fov1 = 60; // degrees
    Ref<Transform> driver;

private:
    Ref<Camera> camera;
};

/// The same, with the angle itself for the driver's size.
class CopyCameraFov : public Behaviour
{
public:
    static void Describe(Class<CopyCameraFov>& type);

    void Awake() override;
    void LateUpdate() override;

    Ref<Transform> fovTransform;

private:
    Ref<Camera> camera;
};

/// Keeps an eye on something, a little late.
class LookAtCamera : public Behaviour
{
public:
    static void Describe(Class<LookAtCamera>& type);

    void Awake() override;
    void LateUpdate() override;

    Ref<Transform> target;
    float turnSpeed = 10; // share of the way in a second

private:
    Ref<Camera> camera;
    Quaternion rotation;
};

/// Marks the eye of the small map.
class minimapCam : public Component
{
};
