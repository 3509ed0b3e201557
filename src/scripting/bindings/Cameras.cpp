/*
 * Lets scripts read and steer cameras and lights. Settings that the engine has go straight to
 * Camera and Light, in places with limits that keep the projection usable. Others are stored
 * beside the object under a name, with ReadKept and WriteKept or a Kept row, so that scripts read
 * back what they wrote. The helpers convert between the camera's placement and matrices, between
 * pixels and shares of the picture, and work out velocity from one question to the next. One
 * variable, chosen, is shared by all cameras.
 */
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/Picture.h"
#include "engine/scene/Class.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "scripting/Expose.h"
#include "scripting/Limits.h"
#include "scripting/bindings/Arithmetic.h"
#include "scripting/bindings/Bindings.h"

#include <algorithm>

namespace
{
// Written by SetupCurrent and read by GetCurrent, where it counts only while no camera is drawing.
Ref<Camera> chosen; // that scripts have made the current one

Ref<Camera> GetCurrent()
{
    const Camera* const drawing = Camera::GetCurrent();
    return drawing ? const_cast<Camera*>(drawing) : chosen;
}

/// Since somebody last asked.
Vector3 GetVelocity(const Camera& camera)
{
    struct Sample
    {
        Vector3 position, velocity;
        double at;
    };
    // The first question stores the place and the time and gives zero. If the camera is then asked
    // half a second later, 3 units further on, it answers 6 units a second.
    const Vector3 now = camera.GetEye().position;
    Sample sample = ReadKept(camera, "velocity", Sample{now, {}, Time::now});
    // A second question at the same moment gives the stored velocity again. Measuring anew would
    // divide by zero.
    if (Time::now > sample.at)
        sample = {now, (now - sample.position) / static_cast<float>(Time::now - sample.at), Time::now};
    WriteKept(camera, "velocity", sample);
    return sample.velocity;
}

Ref<Texture> GetTarget(const Camera& camera)
{
    return camera.target;
}
Matrix4 GetWorldToCamera(const Camera& camera)
{
    return Matrix4::Looking(camera.GetEye());
}
void SetWorldToCamera(Camera& camera, const Matrix4& value)
{
    // The matrix leads from the world to the camera, so its inverse holds the camera's placement
    // in the world. It must therefore have an inverse.
    const Matrix4 eye = Inverse(value);
    const auto axis = [&](int i) {
        // Values lie column by column, four to a column: columns 0 to 2 are the axes and column 3
        // is the position, in the order SetEye takes them.
        return Vector3(eye.values[i * 4], eye.values[i * 4 + 1], eye.values[i * 4 + 2]);
    };
    camera.SetEye({axis(0), axis(1), axis(2), axis(3)});
}
Matrix4 GetCullingMatrix(const Camera& camera)
{
    // A matrix set by a script goes before the computed one. The product applies the right-hand
    // side first: from the world to the camera, then through the projection.
    return ReadKept(camera, "cullingMatrix", camera.GetProjectionMatrix() * GetWorldToCamera(camera));
}

/// A projection whose near plane is another one: only what lies behind it is seen.
Matrix4 CutObliquely(const Camera& camera, const Vector4& plane)
{
    Matrix4 made = camera.GetProjectionMatrix();
    const Matrix4 back = Inverse(made);
    // The corner of the far plane that lies towards the side the clipping plane faces, in clip
    // space. The inverse projection takes it back to camera space, so the plane has to be given in
    // camera space as well.
    const Vector4 corner{Sign(plane.x), Sign(plane.y), 1, 1};
    Vector4 far;
    for (int i = 0; i < 4; ++i)
        (&far.x)[i] = Dot(back.GetRow(i), corner);
    // The third row is replaced so that depth is -w on the given plane and still w at the far
    // corner. There plane and corner give 2 and the last row gives 1, so the depth is 2 - 1 = 1.
    // The far plane gets tilted by this, and choosing that corner keeps the depth range in use.
    const Vector4 row = plane * (2 / Dot(plane, far)) - made.GetRow(3);
    for (int i = 0; i < 4; ++i)
        made.values[i * 4 + 2] = NumbersOf(row)[i];
    return made;
}

// In a picture of 1920 by 1080 the pixel (960, 270) becomes (0.5, 0.25), and ToPixels leads back.
// The third number passes through unchanged in both.
Vector3 ToShares(const Camera& camera, const Vector3& pixels)
{
    const Vector2 size = camera.GetSize();
    return {pixels.x / size.x, pixels.y / size.y, pixels.z};
}
Vector3 ToPixels(const Camera& camera, const Vector3& shares)
{
    const Vector2 size = camera.GetSize();
    return {shares.x * size.x, shares.y * size.y, shares.z};
}

void Draw(Camera& camera)
{
    // Counted before the picture is drawn, so if counting throws, the drawing doesn't take place.
    CountSteps(Running::now, 2000);
    camera.Render();
}
void DoNothing(Camera&) {} // the engine keeps no such thing

std::vector<float> GetCullDistances(const Camera& camera)
{
    // Until a script sets its own list, it finds thirty-two zeros.
    return ReadKept(camera, "layerCullDistances", std::vector<float>(32));
}

std::vector<Ref<Camera>> FindAllCameras()
{
    std::vector<Ref<Camera>> cameras = World::FindAll<Camera>();
    // Cameras that Scene::IsKept reports are left out along with those switched off. The list and
    // both counts come from here, so they follow the same rule.
    std::erase_if(cameras, [](const Ref<Camera>& camera) {
        return Scene::IsKept(*camera) || !camera->IsActiveAndEnabled();
    });
    return cameras;
}
} // namespace

void ExposeCameras()
{
    // Resetting the aspect writes 0, which scripts can't reach through the property because its
    // setter stops at 0.01. Both names of the projection matrix share one getter and one setter,
    // so a change to either shows in the other.
    Expose<Camera>("Camera") = {
        {"Camera()", MakeNowhere<Camera>},
        {"main", Camera::FindMain},
        {"current", GetCurrent},
        {"allCameras", FindAllCameras},
        {"allCamerasCount", [] { return static_cast<int>(FindAllCameras().size()); }},
        {"GetAllCameras(cameras)",
         [](const Filled<Ref<Camera>>& cameras) {
             cameras = FindAllCameras();
             return static_cast<int>(FindAllCameras().size());
         }},
        {"SetupCurrent(cur)", [](const Ref<Camera>& camera) { chosen = camera; }},

        {"activeTexture", GetTarget},
        {"targetTexture", GetTarget},
        {"cameraToWorldMatrix", [](const Camera& camera) { return ToMatrix4(camera.GetEye()); }},
        {"commandBufferCount", [](const Camera&) { return 0; }},
        {"pixelWidth", [](const Camera& camera) { return static_cast<int>(camera.GetSize().x); }},
        {"pixelHeight", [](const Camera& camera) { return static_cast<int>(camera.GetSize().y); }},
        {"stereoEnabled", [](const Camera&) { return false; }},
        {"velocity", GetVelocity},

        {"aspect", &Camera::GetAspect,
         [](Camera& camera, float value) { camera.aspect = std::max(value, 0.01f); }},
        {"backgroundColor", &Camera::backgroundColor},
        {"cullingMask", &Camera::cullingMask},
        {"depth", &Camera::depth},
        {"fieldOfView", &Camera::fieldOfView,
         [](Camera& camera, float value) { camera.fieldOfView = std::clamp(value, 1.0f, 179.0f); }},
        {"nearClipPlane", &Camera::nearClipPlane,
         [](Camera& camera, float value) {
             // The near plane can reach nine tenths of the far one: 900 if that is at 1000. To
             // move both outwards, a script must set the far plane first, or the near one stops at
             // the old limit.
             camera.nearClipPlane = std::clamp(value, 0.01f, camera.farClipPlane * 0.9f);
         }},
        {"farClipPlane", &Camera::farClipPlane,
         [](Camera& camera, float value) {
             // The far plane stays at least a tenth beyond the near one: with near at 10, a value
             // of 5 becomes 11. Infinity is cut down to the longest reach of the physics.
             camera.farClipPlane = std::clamp(value, camera.nearClipPlane * 1.1f, Physics::endless);
         }},
        {"orthographic", &Camera::orthographic},
        {"orthographicSize", &Camera::orthographicSize,
         [](Camera& camera, float value) { camera.orthographicSize = std::clamp(value, 0.01f, 1e5f); }},
        {"projectionMatrix", &Camera::GetProjectionMatrix, &Camera::SetProjectionMatrix},
        {"nonJitteredProjectionMatrix", &Camera::GetProjectionMatrix, &Camera::SetProjectionMatrix},
        {"worldToCameraMatrix", GetWorldToCamera, SetWorldToCamera},
        {"cullingMatrix", GetCullingMatrix,
         [](Camera& camera, const Matrix4& value) { WriteKept(camera, "cullingMatrix", value); }},
        {"layerCullDistances", GetCullDistances,
         [](Camera& camera, const std::vector<float>& value) {
             WriteKept(camera, "layerCullDistances", value);
         }},
        {"layerCullSpherical", Kept<bool>()},
        {"allowHDR", &Camera::allowHDR},
        {"allowMSAA", Kept<bool, true>()},
        {"clearStencilAfterLightingPass", Kept<bool>()},
        {"eventMask", Kept<int, -1>()},
        {"forceIntoRenderTexture", Kept<bool>()},
        {"stereoConvergence", Kept<float, 10.0f>()},
        {"stereoSeparation", Kept<float, 0.022f>()},
        {"targetDisplay", Kept<int>()},
        {"transparencySortAxis", Kept<Vector3, 0.0f, 0.0f, 1.0f>()},
        {"useJitteredProjectionMatrixForTransparentRendering", Kept<bool, true>()},
        {"useOcclusionCulling", Kept<bool, true>()},

        {"CalculateObliqueMatrix(clipPlane)", CutObliquely},
        {"CopyFrom(other)",
         [](Camera& camera, const Camera& other) { classOf<Camera>->CopyFields(&camera, &other); }},
        {"Render()", Draw},
        {"RenderDontRestore()", Draw},
        {"RemoveAllCommandBuffers()", DoNothing},
        {"ResetAspect()", [](Camera& camera) { camera.aspect = 0; }},
        {"ResetCullingMatrix()", [](Camera& camera) { Keep(camera, "cullingMatrix", nullptr); }},
        {"ResetProjectionMatrix()", &Camera::ResetProjectionMatrix},
        {"ResetWorldToCameraMatrix()", &Camera::ResetEye},
        {"ResetReplacementShader()", DoNothing},
        {"ResetStereoProjectionMatrices()", DoNothing},
        {"ResetStereoViewMatrices()", DoNothing},
        {"ResetTransparencySortSettings()", DoNothing},
        {"ScreenPointToRay(position)",
         [](const Camera& camera, const Vector3& p) {
             // Only x and y choose the ray; the third number is dropped.
             return camera.ScreenPointToRay({p.x, p.y});
         }},
        {"ViewportPointToRay(position)",
         [](const Camera& camera, const Vector3& p) {
             return camera.ViewportPointToRay({p.x, p.y});
         }},
        {"ScreenToViewportPoint(position)", ToShares},
        {"ViewportToScreenPoint(position)", ToPixels},
        {"ScreenToWorldPoint(position)", &Camera::ScreenToWorldPoint},
        {"ViewportToWorldPoint(position)", &Camera::ViewportToWorldPoint},
        {"WorldToScreenPoint(position)", &Camera::WorldToScreenPoint},
        {"WorldToViewportPoint(position)", &Camera::WorldToViewportPoint},
    };

    // The rows from color to shadowBias are fields of the light. Writing alreadyLightmapped is
    // accepted without effect, and it reads as false regardless.
    Expose<Light>("Light") = {
        {"Light()", MakeNowhere<Light>},
        {"color", &Light::color},
        {"intensity", &Light::intensity},
        {"range", &Light::range},
        {"spotAngle", &Light::spotAngle},
        {"cullingMask", &Light::cullingMask},
        {"shadowBias", &Light::shadowBias},
        {"alreadyLightmapped", [](const Light&) { return false; }, [](Light&, bool) {}},
        {"commandBufferCount", [](const Light&) { return 0; }},
        {"bounceIntensity", Kept<float, 1.0f>()},
        {"colorTemperature", Kept<float, 6570.0f>()},
        {"cookie", Kept<Ref<Texture>>()},
        {"cookieSize", Kept<float, 10.0f>()},
        {"shadowNearPlane", Kept<float, 0.2f>()},
        {"shadowNormalBias", Kept<float, 0.4f>()},
        {"shadowStrength", Kept<float, 1.0f>()},
        {"shadowCustomResolution", Kept<int, -1>()},
        {"RemoveAllCommandBuffers()", [](Light&) {}},
    };
}
