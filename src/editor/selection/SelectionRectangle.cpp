/*
 * Draws the rectangle pulled out with the mouse and finds the objects inside it. SetStartPosition
 * begins it, SetEndPosition stretches it and Hide ends it; IsSizeThresholdReached tells whether it
 * has grown large enough to count. GetSelection compares the two corners with the origin of each
 * object, not its extent.
 */
#include "editor/selection/SelectionRectangle.h"

#include "editor/MapEditor.h"
#include "editor/objects/MapEditorObject.h"
#include "engine/physics/TerrainCollider.h"
#include "engine/render/Camera.h"
#include "engine/render/Terrain.h"
#include "engine/ui/RectTransform.h"
#include "maps/ground/MapEditorTerrain.h"

#include <algorithm>

void SelectionRectangle::Hide()
{
    GetGameObject().SetActive(false);
    isStartSet = false;
}

void SelectionRectangle::SetStartPosition(const Vector2& mousePosition)
{
    isStartSet = true;
    start = mousePosition;
    SetEndPosition(mousePosition);
}

void SelectionRectangle::SetEndPosition(const Vector2& mousePosition)
{
    end = mousePosition;
    RectTransform& rect = RectOf(*this);
    // The pivot is the corner at the start, so the size can stay positive in any direction. From
    // (300, 200) to (100, 260) the pivot is (1, 0), and the rectangle grows left and up.
    rect.SetPivot({end.x < start.x ? 1.0f : 0.0f, end.y < start.y ? 1.0f : 0.0f});
    const RectTransform& canvas = *rect.GetParentRect();
    const Vector2 from = canvas.ToLocal(start), way = canvas.ToLocal(end) - from,
                  corner{canvas.GetRect().x, canvas.GetRect().y};
    rect.SetAnchors({}, {});
    rect.SetAnchoredPosition(from - corner);
    rect.SetSizeDelta({std::abs(way.x), std::abs(way.y)});
}

bool SelectionRectangle::IsSizeThresholdReached() const
{
    return isStartSet && Length(end - start) > ACTIVATION_THRESHOLD;
}

Selection::Objects SelectionRectangle::GetSelection() const
{
    const Camera& camera = MapEditor::instance->GetCamera();
    const Vector3 eye = camera.GetTransform().GetPosition();
    const Vector2 low{std::min(start.x, end.x), std::min(start.y, end.y)},
        size = camera.GetSize(), high{std::max(start.x, end.x), std::max(start.y, end.y)};
    const auto isInside = [&](const Vector3& place) {
        const Vector3 pixel = camera.WorldToScreenPoint(place);
        // The depth test drops what is behind the camera; the limits keep a drag beyond the window
        // from choosing what isn't on screen.
        return pixel.z > camera.nearClipPlane && pixel.z < camera.farClipPlane &&
               pixel.x >= std::max(low.x, 0.0f) && pixel.x <= std::min(high.x, size.x) &&
               pixel.y >= std::max(low.y, 0.0f) && pixel.y <= std::min(high.y, size.y);
    };
    const Ref<TerrainCollider> ground =
        MapEditor::instance->editorTerrain->GetTerrain()->FindComponent<TerrainCollider>();
    const auto isBehindHill = [&](const Vector3& place) {
        const float distance = Distance(eye, place);
        const auto hit = ground->Raycast({eye, (place - eye) / distance}, distance);
        // The ray may also meet the ground at the object's foot. With the object 100 away, a hit
        // at 99.5 doesn't hide it, but one at 60 does.
        return hit && Distance(hit->point, place) >= 1;
    };
    Selection::Objects found;
    // The test for being inside comes first: it spares rays and drops a place at the eye itself,
    // where the distance to divide by would be zero.
    for (const Ref<MapEditorObject>& object : MapEditor::FindObjectsToSave<MapEditorObject>())
        if (const Vector3 place = object->GetTransform().GetPosition();
            isInside(place) && !isBehindHill(place))
            found.push_back(object->GetSelectableObject());
    return found;
}
