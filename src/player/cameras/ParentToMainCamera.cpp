/*
 * Keeps an object attached to whichever camera the player sees through at the moment, checking for
 * a change in each LateUpdate.
 */
#include "player/cameras/ParentToMainCamera.h"

#include "battle/CurrentBattle.h"
#include "engine/render/Camera.h"
#include "engine/scene/PutInto.h"
#include "engine/scene/Transform.h"
#include "player/FpsActorController.h"
#include "player/cameras/SpectatorCamera.h"

namespace
{
// An active spectator camera goes first, then the player's own, then the battle's main camera; the
// result may be null.
Ref<Camera> FindEye()
{
    const Ref<SpectatorCamera>& spectator = SpectatorCamera::instance;
    if (spectator && spectator->GetGameObject().IsActive() && spectator->camera->IsEnabled())
        return spectator->camera;
    const Ref<Camera> own =
        FpsActorController::instance ? FpsActorController::instance->GetActiveCamera() : Ref<Camera>();
    return own ? own : CurrentBattle::GetMainCamera();
}
} // namespace

void ParentToMainCamera::LateUpdate()
{
    const Ref<Camera> eye = FindEye();
    // The parent is compared first, so the object is moved over only when the eye has changed.
    if (eye && eye->GetGameObject().IsActive() && GetTransform().GetParent() != &eye->GetTransform())
        PutInto(eye->GetTransform(), GetTransform());
}

void ParentToMainCamera::ForceDetach()
{
    // Holds only until the next LateUpdate that finds an active eye.
    GetTransform().SetParent(nullptr);
}
