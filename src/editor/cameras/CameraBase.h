#pragma once

#include "engine/math/Curve.h"
#include "engine/math/Vector2.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

class Camera;
class PreviewEffect;
enum class Layer;

/// The eye of the editor. Beside it handles are drawn over everything, previews half seen, and lines around
/// what is chosen.
class CameraBase : public Behaviour
{
public:
    void Start() override;
    void Update() override;

    Camera& GetCamera() const;

private:
    Camera& AddCamera(const char* name, Layer layer);
    void ShowPreviews(bool value);

    Ref<Camera> gizmoCamera, previewCamera;
    Ref<PreviewEffect> previews;
};

/// Flies wherever it looks.
class FlyingCamera : public CameraBase
{
public:
    void Start() override; // where it was last, if that was in this map
    void Update() override;
    void OnDestroy() override;

    void GoTo(const Vector3& position, const Vector3& target); // looks at it from there

    static Vector3 LimitCameraAngles(const Vector3& angles); // it never rolls, or looks over its back

private:
    void RotateCamera();
    void MoveCamera() const;

    struct View
    {
        std::string file; // of the map
        Vector3 position, forward;
    };
    static inline View last;

    Vector3 angles, initialAngles; // degrees
    Vector3 accumulatedInput;      // since the button was pressed
};

/// Looks down as on a map.
class OrthographicCamera : public CameraBase
{
public:
    static constexpr float MIN_SIZE = 0.1f, MAX_SIZE = 100; // metres from the middle to the edge

    static void Describe(Class<OrthographicCamera>& type);

    void Start() override;
    void Update() override;

    float ConvertZoomToSize(float value) const;
    float ConvertSizeToZoom(float size) const;

    Curve zoomToSizeCurve; // from 0 to 1 both ways

private:
    float zoom = 0, initialZoom = 0, accumulatedInput = 0;
};
