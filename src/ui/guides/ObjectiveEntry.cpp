/*
 * Runs one entry of the objective list and the pointer that leads from it to a target. The setters
 * only record state and restyle the entry; LateUpdate does the pointing. It looks for the target's
 * place on the screen, hides the pointer if there is none, and otherwise writes the distance and
 * stretches the pointer to that place. Being closed and having a target are separate states, so
 * completing or failing an objective doesn't drop its target.
 */
#include "ui/guides/ObjectiveEntry.h"

#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "engine/scene/ParentOf.h"
#include "engine/scene/World.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"
#include "player/FpsActorController.h"
#include "soldiers/Fighter.h"
#include "ui/map/MinimapCamera.h"
#include "ui/map/MinimapUi.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float changeTime = 0.5f; // seconds
constexpr Color white, grey{0.5f, 0.5f, 0.5f, 1}, red{1, 0, 0, 1};
} // namespace

void ObjectiveEntry::Describe(Class<ObjectiveEntry>& type)
{
    type.Field("text", &ObjectiveEntry::text);
    type.Field("distanceText", &ObjectiveEntry::distanceText);
    type.Field("indicatorLine", &ObjectiveEntry::indicatorLine);
    type.Field("worldIndicator", &ObjectiveEntry::worldIndicator);
    type.Field("strikethrough", &ObjectiveEntry::strikethrough);
}

void ObjectiveEntry::Awake()
{
    SetUncleared();
    worldIndicator->GetGameObject().SetActive(false);
}

void ObjectiveEntry::SetText(const std::string& value)
{
    text->text = value;
}

void ObjectiveEntry::SetUncleared()
{
    isCompleted = isFailed = false;
    text->CrossFadeColor(white, changeTime, false, false);
    strikethrough->SetEnabled(false);
    indicatorLine->GetGameObject().SetActive(true);
}

void ObjectiveEntry::SetCompleted()
{
    isCompleted = true;
    Close(grey);
}

void ObjectiveEntry::SetFailed()
{
    isFailed = true;
    Close(red);
}

void ObjectiveEntry::Close(const Color& color)
{
    text->CrossFadeColor(color, changeTime, false, false);
    strikethrough->SetEnabled(true);
    indicatorLine->GetGameObject().SetActive(false);
}

void ObjectiveEntry::SetWorldTarget(Transform& target)
{
    targetTransform = target;
    hasWorldTarget = true;
}

void ObjectiveEntry::SetWorldTarget(const Vector3& position)
{
    // Emptied because GetTargetWorldPosition prefers a transform, and an old one would win over
    // the new position.
    targetTransform = {};
    targetPosition = position;
    hasWorldTarget = true;
}

void ObjectiveEntry::DropWorldTarget()
{
    hasWorldTarget = false;
    worldIndicator->GetGameObject().SetActive(false);
}

Vector3 ObjectiveEntry::GetTargetWorldPosition() const
{
    return targetTransform ? targetTransform->GetPosition() : targetPosition;
}

void ObjectiveEntry::SetSortIndex(int index)
{
    // Index 0 becomes sibling 1 and index 3 becomes 4; negative ones are held at 1, so an entry
    // never asks for the first place.
    GetTransform().SetSiblingIndex(std::max(1, index + 1));
}

void ObjectiveEntry::Remove()
{
    Destroy(GetGameObject());
}

void ObjectiveEntry::LateUpdate()
{
    if (!hasWorldTarget || !FpsActorController::instance)
        return;
    const Vector3 target = GetTargetWorldPosition();
    const Ref<Fighter> player = FpsActorController::instance->actor;
    Vector2 point;
    const bool isInSight = FindDrawingPoint(target, FpsActorController::instance->GetActiveCamera(), point);
    worldIndicator->GetGameObject().SetActive(isInSight);
    if (!isInSight)
        return;
    // The cast drops the fraction: 12.9 reads as 12 m.
    distanceText->text = std::to_string(static_cast<int>(Distance(player->Position(), target))) + " m";
    // Only the distance disappears while the player is dead; the pointer goes on following the
    // target.
    ParentOf(*distanceText).GetGameObject().SetActive(!player->dead);
    PointAt(point);
}

/// On the map if a screen shows it large, otherwise in the picture.
bool ObjectiveEntry::FindDrawingPoint(const Vector3& target, const Ref<Camera>& eye, Vector2& point) const
{
    if (MinimapUi::DrawObjectiveMarkersOnMinimap())
    {
        // Counts as in sight wherever the player looks, and needs no camera, which is why the eye
        // is tested only afterwards.
        point = MinimapCamera::WorldToMinimapScreenPosition(target);
        return true;
    }
    if (!eye)
        return false;
    const Vector3 seen = eye->WorldToScreenPoint(target);
    point = {seen.x, seen.y};
    // The depth has to be tested too, as a target behind the camera can still project to a point
    // within the screen.
    return seen.x >= 0 && seen.y >= 0 && seen.z >= 0 && seen.x <= Screen::size.x && seen.y <= Screen::size.y;
}

void ObjectiveEntry::PointAt(const Vector2& point)
{
    const Vector3 start = worldIndicator->GetPosition();
    const Vector2 way{point.x - start.x, point.y - start.y};
    // The angle is measured from the x axis: a point 100 to the right and 100 up gives 45 degrees.
    worldIndicator->SetLocalRotation(Quaternion::Euler({0, 0, std::atan2(way.y, way.x) * degreesPerRadian}));
    // The way is in screen pixels, so it is divided by the scale: 300 pixels at scale 1.5 make a
    // length of 200.
    worldIndicator->SetSize(0, Length(way) / text->GetScale());
    // Reset after the pointer has turned, so that the distance stays upright instead of slanting
    // with it.
    ParentOf(*distanceText).SetRotation({});
}
