/*
 * Plays a short flash over a soldier's place on the screen and then switches its own object off.
 * Activate starts a timer and a routine side by side: the routine fades the two graphics, while
 * LateUpdate grows them by the timer and keeps them on the soldier.
 */
#include "ui/guides/DetectionBlip.h"

#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"
#include "player/FpsActorController.h"
#include "soldiers/Fighter.h"

void DetectionBlip::Describe(Class<DetectionBlip>& type)
{
    type.Field("blob", &DetectionBlip::blob);
    type.Field("ring", &DetectionBlip::ring);
}

void DetectionBlip::Activate(const Ref<Fighter>& soldier)
{
    const Ref<Camera> eye = FpsActorController::instance->GetActiveCamera();
    // A depth of zero or less means he isn't in front of the camera, so the flash is skipped
    // altogether.
    if (!eye || eye->WorldToScreenPoint(soldier->CenterPosition()).z <= 0)
        return;
    actor = soldier;
    blipAction.Start();
    GetGameObject().SetActive(true);
    StartRoutine(Blip());
}

Routine DetectionBlip::Blip()
{
    blob->CrossFadeAlpha(0, 0, true);
    ring->CrossFadeAlpha(0, 0, true);
    co_await NextFrame();
    blob->CrossFadeAlpha(1, BLIP_DURATION_QUARTER, false);
    ring->CrossFadeAlpha(1, BLIP_DURATION_QUARTER, false);
    co_await Seconds(BLIP_DURATION_QUARTER);
    // The blob is gone after about 0.3 seconds; the ring stays until then and fades by 0.45.
    blob->CrossFadeAlpha(0, BLIP_DURATION_QUARTER, false);
    co_await Seconds(BLIP_DURATION_QUARTER);
    ring->CrossFadeAlpha(0, BLIP_DURATION_QUARTER, false);
    co_await Seconds(BLIP_DURATION_QUARTER);
    GetGameObject().SetActive(false);
}

void DetectionBlip::LateUpdate()
{
    // At a ratio of 0.5 the blob has scale 1 and the ring 0.5.
    const float ratio = blipAction.Ratio(), blobScale = 0.2f + 1.6f * ratio;
    blob->GetTransform().SetLocalScale({blobScale, blobScale, blobScale});
    ring->GetTransform().SetLocalScale({ratio, ratio, ratio});
    if (const Ref<Camera> eye = FpsActorController::instance->GetActiveCamera(); eye && actor)
    {
        const Vector3 seen = eye->WorldToScreenPoint(actor->CenterPosition());
        RectOf(*this).SetAnchoredPosition(Vector2{seen.x, seen.y} * (1 / blob->GetScale()));
    }
}
