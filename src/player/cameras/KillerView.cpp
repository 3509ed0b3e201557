/*
 * Turns the dead player's camera to his killer and zooms in on him for a moment. Start notes the
 * rotation to turn from and starts the clock; Update then derives turn and zoom from its ratio,
 * and returns to the usual field of view when the time is up or the view is lent.
 */
#include "player/cameras/KillerView.h"

#include "battle/ActorManager.h"
#include "engine/render/Camera.h"
#include "player/FpsActorController.h"
#include "player/PlayerFpParent.h"
#include "player/cameras/PlayerView.h"
#include "soldiers/Actor.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float USUAL_FOV = 60;
}

void KillerView::Start(Actor& newKiller)
{
    faceKillerOrigin = player.fpParent->fpCameraRoot->GetRotation();
    killer = newKiller;
    killerInSight = 0;
    faceKillerAction.Start();
}

void KillerView::Update()
{
    if (!player.view->isLent && !IsOver() && killer)
        LookAtKiller();
    else
        player.tpCamera->fieldOfView = USUAL_FOV;
}

void KillerView::LookAtKiller()
{
    const Vector3 eye = player.tpCamera->GetTransform().GetPosition(),
                  way = killer->Position() - eye + Vector3::up;
    // The further the killer, the narrower the view: 20 away gives about 27 degrees, while 5 would
    // give 63 and is held to 60. Of the 6 seconds, the turn takes those from 0.6 to 1.6.
    const float closeFov = std::min(USUAL_FOV, std::atan2(10.0f, Length(way)) * degreesPerRadian),
                ratio = faceKillerAction.Ratio(), turn = Clamp01((ratio - 0.1f) * 6),
                zoom = Clamp01((ratio - 0.2f) * 1.1f);
    const bool isInSight = ActorManager::CanSeeRayTest(*player.actor, *killer, eye, killer->CenterPosition());
    // Takes half a second from 0 to 1, so a killer briefly covered does not make the zoom jump.
    killerInSight = MoveTowards(killerInSight, isInSight ? 1.0f : 0.0f, 2 * Time::delta);
    player.fpParent->fpCameraRoot->SetRotation(
        Lerp(faceKillerOrigin, Quaternion::LookRotation(way), SmoothStep(0, 1, turn)));
    // The sine is positive only for the first half of zoom, about seconds 1.2 to 3.9; after that
    // the view is wide again.
    player.tpCamera->fieldOfView =
        Lerp(USUAL_FOV, closeFov, killerInSight * SmoothStep(0, 1, 2 * std::sin(2 * pi * zoom)));
}
