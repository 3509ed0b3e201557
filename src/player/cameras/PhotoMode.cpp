/*
 * Freezes the game and lends the view to the free spectator camera, then hands both back. Toggle
 * picks between Begin and End, which mirror each other; End can also be called on its own and
 * returns at once if the mode is off. The player's usual view comes back through PlayerView, which
 * remembers it.
 */
#include "player/cameras/PhotoMode.h"

#include "battle/ActorManager.h"
#include "engine/render/Camera.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Routine.h"
#include "game/GameManager.h"
#include "player/FpsActorController.h"
#include "player/cameras/ParentToMainCamera.h"
#include "player/cameras/PlayerView.h"
#include "player/cameras/SpectatorCamera.h"
#include "soldiers/Actor.h"

void PhotoMode::Toggle()
{
    // Begin starts pauseAction, so for the next 0.5 s another call is ignored, even one that would
    // end the mode.
    if (GameManager::IsSpectating() || !pauseAction.TrueDone())
        return;
    if (isOn)
        return End();
    // Begin needs the instance. The first use creates it, later ones wake what End put to sleep.
    if (SpectatorCamera::instance)
        SpectatorCamera::instance->GetGameObject().SetActive(true);
    else
        Instantiate(*GameManager::instance->spectatorCameraPrefab);
    Begin();
}

/// Soldiers who are far away or out of sight take up their posture for the picture.
void PhotoMode::Begin()
{
    pauseAction.Start();
    player.view->ShowWeapon(false);
    player.view->ShowBody(true);
    const Ref<Camera> usualCamera = player.view->GetCamera();
    if (usualCamera == player.fpCamera)
        player.view->FollowFromBehind(true); // from inside his head there is little to be seen
    const Transform& eye = (usualCamera == player.fpCamera ? player.tpCamera : usualCamera)->GetTransform();
    // Roll is dropped, so the free camera starts level.
    const Vector3 angles = eye.GetRotation().GetEuler();
    SpectatorCamera::instance->GetTransform().SetPositionAndRotation(
        eye.GetPosition(), Quaternion::Euler({angles.x, angles.y, 0}));
    usualCamera->SetEnabled(false);
    player.fpViewModelCamera->SetEnabled(false);
    for (const Ref<Actor>& soldier : ActorManager::instance->actors)
        if (soldier && soldier->GetGameObject().IsActive())
            soldier->StartRoutine(soldier->ForceApplyAnimatorForTime(0.3f));
    GameManager::PauseGame();
    isOn = true;
}

void PhotoMode::End()
{
    if (GameManager::IsSpectating() || !isOn)
        return;
    player.view->ShowWeapon(true);
    player.view->OpenEyes();
    if (player.audioListenerAutoParent)
        player.audioListenerAutoParent->ForceDetach();
    SpectatorCamera::instance->GetGameObject().SetActive(false);
    GameManager::UnpauseGame();
    isOn = false;
}
