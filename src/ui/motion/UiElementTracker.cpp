/*
 * Projects the target through the main camera at each LateUpdate and uses the screen point as the
 * widget's anchored position.
 */
#include "ui/motion/UiElementTracker.h"

#include "battle/GlobalCache.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "engine/ui/RectTransform.h"

void UiElementTracker::Describe(Class<UiElementTracker>& type)
{
    type.Field("target", &UiElementTracker::target);
    type.Field("activateWhenInFrontOfCamera", &UiElementTracker::activateWhenInFrontOfCamera);
}

void UiElementTracker::LateUpdate()
{
    const Vector3 point = GlobalCache::GetMainCamera()->WorldToScreenPoint(target->GetPosition());
    RectOf(*this).SetAnchoredPosition({point.x, point.y});
    // A point behind the camera still yields x and y, so only its depth tells whether it can be
    // seen.
    if (activateWhenInFrontOfCamera)
        activateWhenInFrontOfCamera->SetActive(point.z > 0);
}
