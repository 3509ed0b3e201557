/*
 * Drives cameras and the things beside them frame by frame. One class casts rays through the
 * picture to place the far clip plane, one sways about its starting place, two take the angle of
 * view from the local x scale of a transform, and one turns towards a target. Those that need a
 * camera look it up once, in Awake or Start, and keep it for the later frames.
 */
#include "level/scenery/SceneCameras.h"

#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cmath>

void CameraAutoClippingPlanes::Describe(Class<CameraAutoClippingPlanes>& type)
{
    type.Field("clippingMask", &CameraAutoClippingPlanes::clippingMask);
    type.Field("maxDistance", &CameraAutoClippingPlanes::maxDistance);
}

void CameraAutoClippingPlanes::Start()
{
    cam = FindComponent<Camera>();
}

void CameraAutoClippingPlanes::LateUpdate()
{
    constexpr int pause = 3; // frames
    constexpr float least = 5;
    // Calls one to three return here and the fourth measures, so the plane moves on one frame in
    // four.
    if (++frames <= pause)
        return;
    frames = 0;
    // A ray that hits nothing counts as 0, so with no hit at all the plane lies at 5.
    cam->farClipPlane = std::max(FindFarthest(), least);
}

float CameraAutoClippingPlanes::GetDistance(float x, float y) const
{
    const auto hit = Physics::Raycast(cam->ScreenPointToRay({x, y}), maxDistance, clippingMask);
    return hit ? hit->distance : 0;
}

/// Its middle, corners and sides, and a grid.
float CameraAutoClippingPlanes::FindFarthest() const
{
    const int w = static_cast<int>(cam->GetSize().x), h = static_cast<int>(cam->GetSize().y);
    float farthest = 0;
    const auto look = [&](int x, int y) {
        farthest = std::max(farthest, GetDistance(static_cast<float>(x), static_cast<float>(y)));
    };
    const int places[][2] = {{w / 2, h / 2}, {0, h},     {0, 0},         {w, h},        {w, 0},
                             {0, h / 2},     {w, h / 2}, {w / 4, h / 2}, {w, 3 * h / 4}};
    for (const auto& [x, y] : places)
        look(x, y);
    // At 1920 by 1080, x runs 96, 288 and on to 1824, and y 54, 162 and on to 1026: 100 rays
    // besides the nine above. Below ten pixels w / 10 is 0, and without the least step of 1 the
    // loop would never end.
    for (int x = w / 20; x < w; x += std::max(w / 10, 1))
        for (int y = h / 20; y < h; y += std::max(h / 10, 1))
            look(x, y);
    return farthest;
}

void CameraSway::Describe(Class<CameraSway>& type)
{
    type.Field("magnitude", &CameraSway::magnitude);
    type.Field("frequency", &CameraSway::frequency);
}

void CameraSway::Start()
{
    startPosition = GetTransform().GetPosition();
}

void CameraSway::Update()
{
    // With the default frequency of 0.001, the y axis turns 0.083 radians a second, one swing in
    // about 76 seconds.
    const auto wave = [&](int speed) { return static_cast<float>(std::sin(Time::now * speed * frequency)); };
    // Added to the starting place and not to the current one, so the sway can't add up to a drift.
    GetTransform().SetPosition(startPosition + Vector3{wave(31), wave(83), wave(23)} * magnitude);
}

void CameraFovDriver::Describe(Class<CameraFovDriver>& type)
{
    type.Field("fov0", &CameraFovDriver::fov0);
    type.Field("fov1", &CameraFovDriver::fov1);
    type.Field("driver", &CameraFovDriver::driver);
}

void CameraFovDriver::Awake()
{
    camera = FindComponent<Camera>();
}

void CameraFovDriver::Update()
{
    camera->fieldOfView = Lerp(fov0, fov1, driver->GetLocalScale().x);
}

void CopyCameraFov::Describe(Class<CopyCameraFov>& type)
{
    type.Field("fovTransform", &CopyCameraFov::fovTransform);
}

void CopyCameraFov::Awake()
{
    camera = FindComponent<Camera>();
}

void CopyCameraFov::LateUpdate()
{
    camera->fieldOfView = fovTransform->GetLocalScale().x;
}

void LookAtCamera::Describe(Class<LookAtCamera>& type)
{
    type.Field("target", &LookAtCamera::target);
    type.Field("turnSpeed", &LookAtCamera::turnSpeed);
}

void LookAtCamera::Awake()
{
    camera = FindComponent<Camera>();
    rotation = GetTransform().GetRotation();
}

void LookAtCamera::LateUpdate()
{
    if (!camera->IsEnabled())
        return;
    const Quaternion wanted = Quaternion::LookRotation(target->GetPosition() - GetTransform().GetPosition());
    // Takes a share of what is left: at 0.02 seconds a frame and a speed of 10 that is a fifth, so
    // the turn slows as it nears the target.
    rotation = Lerp(rotation, wanted, turnSpeed * Time::delta);
    GetTransform().SetRotation(rotation);
}
