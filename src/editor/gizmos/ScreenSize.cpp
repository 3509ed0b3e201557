/*
 * Adjusts objects in LateUpdate to the editor's current camera: handles get a scale, lines a
 * width, and labels a direction. Sizes grow with the distance to the eye, which evens out
 * perspective.
 */
#include "editor/gizmos/ScreenSize.h"

#include "editor/MapEditor.h"
#include "engine/render/Camera.h"
#include "engine/render/LineRenderer.h"

#include <algorithm>
#include <cmath>

void ScaleWithDistance::Describe(Class<ScaleWithDistance>& type)
{
    type.Field("distanceScaleFactor", &ScaleWithDistance::distanceScaleFactor);
    type.Field("orthographicFactor", &ScaleWithDistance::orthographicFactor);
    type.Field("maxSize", &ScaleWithDistance::maxSize);
}

void ScaleWithDistance::Awake()
{
    initialScale = GetTransform().GetLocalScale();
}

float ScaleWithDistance::Measure(const Vector3& place, float distanceFactor, float orthographicFactor)
{
    const Camera& camera = MapEditor::instance->GetCamera();
    const Transform& eye = camera.GetTransform();
    // Depth along the view counts, not the straight distance. At 100 metres, with factor 0.003 and
    // a screen 1120 pixels high, the scale is 100 * 0.003 * 560 / 1120 = 0.15.
    const float distance = Dot(place - eye.GetPosition(), eye.GetForward()),
                scale = distance * distanceFactor * VIEWPORT_VERTICAL_SIZE / camera.GetSize().y;
    return camera.orthographic ? scale * camera.orthographicSize * orthographicFactor : scale;
}

void ScaleWithDistance::LateUpdate()
{
    Vector3 scale =
        initialScale * Measure(GetTransform().GetPosition(), distanceScaleFactor, orthographicFactor);
    if (maxSize > 0)
        scale = Min(scale, Vector3::one * maxSize);
    GetTransform().SetLocalScale(scale);
}

void ScaleLineWithDistance::Describe(Class<ScaleLineWithDistance>& type)
{
    type.Field("multiplier", &ScaleLineWithDistance::multiplier);
    type.Field("maxWidth", &ScaleLineWithDistance::maxWidth);
    type.Field("minWidth", &ScaleLineWithDistance::minWidth);
}

void ScaleLineWithDistance::LateUpdate()
{
    if (!MapEditor::IsAvailable())
        return;
    const Camera& camera = MapEditor::instance->GetCamera();
    const Vector3 place = GetTransform().GetPosition(),
                  above = camera.WorldToScreenPoint(place) + Vector3::up;
    // The two points are one pixel apart on the screen, so their distance is the metres per pixel
    // at this place.
    float width = Distance(place, camera.ScreenToWorldPoint(above)) * multiplier;
    if (maxWidth > 0)
        width = std::min(width, maxWidth);
    LineRenderer& line = *GetGameObject().FindInChildren<LineRenderer>();
    // The lower limit comes last and wins if the two contradict each other.
    line.startWidth = line.endWidth = std::max(width, minWidth);
}

void FaceCurrentCamera::LateUpdate()
{
    const Vector3 place = GetTransform().GetPosition();
    // This is the eye mirrored at the object: with the object at 3 and the eye at 1 it is 5,
    // straight behind.
    GetTransform().LookAt(2 * place - MapEditor::instance->GetCamera().GetTransform().GetPosition());
}
