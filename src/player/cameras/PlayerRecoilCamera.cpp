/*
 * Carries the recoil spring of PlayerFpParent over to other things: a camera's picture with its
 * HUD, or a transform. Both behaviours read the spring in LateUpdate. The camera's matrix then
 * waits until OnPreCull puts it in place, and OnPostRender takes it out again; isShifted tells
 * both whether there is one.
 */
#include "player/cameras/PlayerRecoilCamera.h"

#include "engine/scene/Class.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "player/PlayerFpParent.h"
#include "player/cameras/FollowingCameras.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"

#include <cmath>

namespace
{
/// Bots have recoil of their own.
bool IsPlayers(const Ref<Seat>& seat)
{
    // No seat set counts as the player's; an empty seat or a bot's does not.
    return PlayerFpParent::instance && (!seat || (seat->IsOccupied() && !seat->occupant->aiControlled));
}
} // namespace

void PlayerRecoilCamera::Describe(Class<PlayerRecoilCamera>& type)
{
    type.Field("activePlayerSeat", &PlayerRecoilCamera::activePlayerSeat);
    type.Field("cameraHud", &PlayerRecoilCamera::cameraHud);
    type.Field("weight", &PlayerRecoilCamera::weight);
    type.Field("zAxis", &PlayerRecoilCamera::zAxis);
}

void PlayerRecoilCamera::Awake()
{
    camera = FindComponent<Camera>();
}

Matrix4 PlayerRecoilCamera::Shift(const Camera& camera, const Vector2& offset)
{
    Matrix4 shifted = camera.GetProjectionMatrix();
    // These two terms are multiplied by depth, so the picture slides evenly near and far. An
    // offset of half the near plane's width adds 1, which is half the picture.
    shifted.values[8] += offset.x * shifted.values[0] / camera.nearClipPlane;
    shifted.values[9] += offset.y * shifted.values[5] / camera.nearClipPlane;
    return shifted;
}

void PlayerRecoilCamera::LateUpdate()
{
    // Cleared first, so that an early return leaves the camera its own projection.
    isShifted = false;
    if (!IsPlayers(activePlayerSeat) || (camera && !camera->IsEnabled()))
        return;
    const Vector3 pushed = PlayerFpParent::instance->GetSpringLocalPosition();
    const Vector2 offset = (Vector2{pushed.x, pushed.y} + zAxis * pushed.z) * weight;
    if (cameraHud)
        cameraHud->SetAnchoredPosition(offset * Screen::size.y);
    if (!camera)
        return;
    isShifted = true;
    const auto shift = [&](const Camera& eye) {
        // The offset is a share of the picture's height, as for the HUD above. At 90 degrees and a
        // near plane of 0.1 that height is 0.2, so 0.1 becomes 0.02 metres.
        const float rise = std::tan(eye.fieldOfView / 2 / degreesPerRadian);
        return Shift(eye, offset * (2 * eye.nearClipPlane * rise));
    };
    projectionMatrix = shift(*camera);
    if (BackgroundCamera::instance)
        BackgroundCamera::SetProjectionMatrix(shift(*BackgroundCamera::instance->camera));
}

void PlayerRecoilCamera::OnPreCull()
{
    if (isShifted)
        camera->SetProjectionMatrix(projectionMatrix);
}

void PlayerRecoilCamera::OnPostRender()
{
    if (isShifted)
        camera->ResetProjectionMatrix();
}

void PlayerRecoilTransform::Describe(Class<PlayerRecoilTransform>& type)
{
    type.Field("activePlayerSeat", &PlayerRecoilTransform::activePlayerSeat);
    type.Field("positionWeight", &PlayerRecoilTransform::positionWeight);
    type.Field("rotationWeight", &PlayerRecoilTransform::rotationWeight);
    type.Field("applyCameraKick", &PlayerRecoilTransform::applyCameraKick);
}

void PlayerRecoilTransform::Awake()
{
    // The rest pose is taken once; LateUpdate adds to it afresh, so recoil never piles up.
    originPosition = GetTransform().GetLocalPosition();
    originEuler = GetTransform().GetLocalRotation().GetEuler();
}

void PlayerRecoilTransform::LateUpdate()
{
    if (!IsPlayers(activePlayerSeat))
        return;
    const PlayerFpParent& view = *PlayerFpParent::instance;
    GetTransform().SetLocalPosition(originPosition + view.GetSpringLocalPosition() * positionWeight);
    GetTransform().SetLocalRotation(
        Quaternion::Euler(originEuler + view.GetSpringLocalEuler(applyCameraKick) * rotationWeight));
}
