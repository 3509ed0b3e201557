#pragma once

#include "engine/math/Matrix4.h"
#include "engine/render/Camera.h"
#include "engine/scene/Behaviour.h"

// Small things that go where another camera goes.

/// Goes with the player's eye: snow, ash, dust.
class FollowMainCamera : public Behaviour
{
public:
    static void Describe(Class<FollowMainCamera>& type);

    void LateUpdate() override;

    bool followRotation = false;
};

/// Sees as another camera does: the player's, or a given one.
class MimicCamera : public Behaviour
{
public:
    static void Describe(Class<MimicCamera>& type);

    void Awake() override;
    void LateUpdate() override;

    bool mimicMain = false;
    Ref<Camera> parentCamera;
    Ref<Camera> camera; // its own
};

/// Shows the world behind whatever the player holds. It may get a projection of its own.
class BackgroundCamera : public MimicCamera, public CameraListener
{
public:
    static void Describe(Class<BackgroundCamera>&) {}

    void Awake() override;
    void LateUpdate() override {} // it copies nobody
    void OnPreCull() override;
    void OnPostRender() override { camera->ResetProjectionMatrix(); }

    static void SetProjectionMatrix(const Matrix4& projection);

    static inline Ref<BackgroundCamera> instance;

private:
    bool hasCustomProjectionMatrix = false;
    Matrix4 customProjectionMatrix;
};
