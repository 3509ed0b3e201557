/*
 * Switches between the camera in the player's head, the one behind him and a borrowed one, and
 * shows or hides his body and weapon to match. isFirstPerson keeps the chosen view even while a
 * borrowed camera overrides it, and OpenEyes turns that choice back into enabled cameras. The same
 * class leads the camera behind him around a pivot, and holds or frees his head. Measure stores
 * what SeesDetail later compares with, so it has to run first. The FpsActorController methods at
 * the end only pass calls on.
 */
#include "player/cameras/PlayerView.h"

#include "core/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Search.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/ui/Overlay.h"
#include "level/SceneryCamera.h"
#include "player/FirstPersonMover.h"
#include "player/FpsActorController.h"
#include "player/PlayerFpParent.h"
#include "player/PlayerMovement.h"
#include "player/cameras/KillerView.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "soldiers/body/ActiveRaggy.h"
#include "weapons/Weapon.h"

#include <algorithm>
#include <cmath>

void PlayerView::Start()
{
    body = player.actor->ragdoll->animatedObject->FindAllInChildren<MeshRenderer>(true);
}

Ref<Camera> PlayerView::GetCamera() const
{
    const Ref<Camera>& behind = player.tpCamera;
    // A borrowed camera wins even while it is disabled. With all eyes closed and nothing borrowed,
    // the answer is the camera in his head.
    return borrowed ? borrowed : behind && behind->IsEnabled() ? behind : player.fpCamera;
}

void PlayerView::LookFromHead()
{
    // Noted before the return, so a change of view during a loan takes effect when the camera is
    // given back.
    isFirstPerson = true;
    if (borrowed)
        return;
    player.tpCamera->SetEnabled(false);
    player.fpCamera->SetEnabled(true);
    player.fpViewModelCamera->SetEnabled(true);
    ShowBody(false);
}

void PlayerView::LookFromBehind()
{
    isFirstPerson = false;
    if (borrowed)
        return;
    CloseEyes();
    player.tpCamera->SetEnabled(true);
    ShowBody(true);
}

void PlayerView::Borrow(Camera& camera)
{
    CloseEyes();
    if (SceneryCamera::instance && SceneryCamera::instance->camera)
        SceneryCamera::instance->camera->SetEnabled(false);
    // Loans don't stack: GiveBack returns to his own view, not to an earlier loan. Switching off
    // comes before switching on, so borrowing the same camera twice leaves it on.
    if (borrowed)
        borrowed->SetEnabled(false);
    camera.cullingMask = camera.cullingMask & ~(Layer::FirstPerson | Layer::Background);
    camera.SetEnabled(true);
    borrowed = camera;
    // Stays true when the borrowed camera is destroyed and its reference goes empty; that is how
    // Update notices the loss.
    hasBorrowed = true;
}

void PlayerView::GiveBack()
{
    if (borrowed)
        borrowed->SetEnabled(false);
    // Must be emptied before OpenEyes, because LookFromHead and LookFromBehind touch no camera
    // while one is borrowed.
    borrowed = {};
    hasBorrowed = false;
    OpenEyes();
}

/// Meanwhile a script may have chosen another view.
void PlayerView::OpenEyes()
{
    if (isFirstPerson)
        LookFromHead();
    else
        LookFromBehind();
    if (borrowed)
        borrowed->SetEnabled(true);
}

void PlayerView::CloseEyes()
{
    // A borrowed camera is left alone, and so is isFirstPerson, from which OpenEyes restores the
    // view.
    for (const Ref<Camera>& camera : {player.fpCamera, player.fpViewModelCamera, player.tpCamera})
        camera->SetEnabled(false);
}

/// His shadow stays in any case.
void PlayerView::ShowBody(bool isSeen) const
{
    const ShadowMode shadows = isSeen ? ShadowMode::On : ShadowMode::Only;
    for (const Ref<MeshRenderer>& renderer : body)
        if (renderer)
        {
            renderer->shadows = shadows;
            renderer->Refresh();
        }
    player.actor->SetImposterShadowMode(shadows);
}

void PlayerView::ShowWeapon(bool isSeen) const
{
    const Ref<Weapon>& weapon = player.actor->activeWeapon;
    if (weapon)
        isSeen ? weapon->Show() : weapon->Hide();
}

void PlayerView::FixHead(Transform& parent, const Vector3& offset) const
{
    Transform& head = *player.fpParent->fpCameraRoot;
    head.SetParent(&parent, false);
    head.SetLocalPosition(offset);
    head.SetLocalRotation({});
}

void PlayerView::ReturnHead() const
{
    FixHead(player.GetTransform(), {0, player.movement->GetEyeHeight(), 0});
}

void PlayerView::HoldHead(const Seat& seat)
{
    // Two kinds of seat hold the head. LockedAllowFreelookUnarmed lets it turn while he aims,
    // AlwaysLockedUnarmed not even then. In other seats the second flag has no effect.
    isHeadHeld =
        seat.type == SeatType::LockedAllowFreelookUnarmed || seat.type == SeatType::AlwaysLockedUnarmed;
    isFreeWhileAiming = seat.type != SeatType::AlwaysLockedUnarmed;
}

bool PlayerView::MayTurnHead() const
{
    return !isHeadHeld || (isFreeWhileAiming && player.actor->IsAiming());
}

void PlayerView::Update()
{
    if (hasBorrowed && !borrowed)
        GiveBack(); // somebody has destroyed it
    bool& isFree = player.mover->mouseLook.isOn;
    isFree = !FpsActorController::IsCursorFree() && player.IsMouseLookEnabled();
    if (!isFree && isHeadHeld)
        TurnHeadBack();
}

void PlayerView::TurnHeadBack() const
{
    constexpr float speed = 400; // degrees per second
    Transform& head = *player.fpParent->fpCameraRoot;
    // A head turned by 100 degrees is straight again in a quarter of a second.
    head.SetLocalRotation(RotateTowards(head.GetLocalRotation(), {}, speed * Time::delta));
}

void PlayerView::Measure()
{
    constexpr float LQ_DISTANCE = 12000;
    const Ref<Camera> camera = GetCamera();
    if (!camera)
        return;
    // A narrower view sees detail further away: 60 degrees give 200 metres, 15 give 800. Without a
    // camera the last values stay.
    detailDistance = LQ_DISTANCE / camera->fieldOfView;
    toCamera = Inverse(camera->GetTransform().GetWorld());
}

void PlayerView::ClampPitch() const
{
    constexpr float steepest = 87, upsideDown = 90; // degrees
    Transform& head = *player.fpParent->fpCameraRoot;
    const Vector3 angles = head.GetLocalRotation().GetEuler();
    // Euler angles may run from 0 to 360. DeltaAngle turns 350 into -10, which would otherwise
    // count as far too steep.
    const float pitch = DeltaAngle(0, angles.x), roll = DeltaAngle(0, angles.z);
    // A head tipped over backwards can read as a modest pitch with a roll of 180, so pitch alone
    // doesn't reveal it. Such a roll is set to 0, a smaller one is kept.
    if (std::abs(pitch) > steepest || std::abs(roll) > upsideDown)
        head.SetLocalRotation(Quaternion::Euler(
            {std::clamp(pitch, -steepest, steepest), angles.y, std::abs(roll) > upsideDown ? 0 : roll}));
}

void PlayerView::ShowBlackout() const
{
    if (!blackoutAction.TrueDone())
        Overlay::Fill(Color{0, 0, 0, Clamp01(1 - blackoutAction.Ratio())});
}

/// Above his trunk, if nothing is there.
Vector3 PlayerView::FindPivot() const
{
    constexpr float height = 0.5f, gap = 0.15f; // metres
    const Vector3 trunk = player.actor->CenterPosition();
    const auto roof = Physics::Raycast({trunk, Vector3::up}, height + gap, Layers::solid);
    // A roof 0.4 metres up puts the pivot 0.25 above the trunk. One at 0.1 leaves it at the trunk,
    // never below.
    return trunk + Vector3{0, roof ? std::max(0.0f, roof->distance - gap) : height, 0};
}

/// His body may be pushed through something. The eye waits outside, unless he is carried away.
void PlayerView::FollowPivot()
{
    constexpr float longest = 1.5f; // metres
    const Vector3 place = FindPivot();
    if (Distance(place, pivot) > longest || !Physics::IsBlocked(pivot, place, Layers::solid))
        pivot = place;
}

void PlayerView::FollowFromBehind(bool evenIfDead)
{
    if (isLent)
        return;
    const Actor& soldier = *player.actor;
    Transform& eye = player.tpCamera->GetTransform();
    eye.SetRotation(player.fpCamera->GetTransform().GetRotation());
    // Once he is dead the pivot stays where it was, unless the caller insists. When the killer
    // view is over, the eye still turns but no longer moves.
    if (!soldier.dead || evenIfDead)
        FollowPivot();
    else if (player.killerView->IsOver())
        return;
    constexpr float farthest = 3; // metres
    const Vector3 back = -eye.GetForward();
    const auto wall = Physics::Sweep(Probe::Sphere(pivot, 0.3f), back, farthest, Layers::solid);
    const float distance = wall ? wall->distance : farthest;
    Vector3 place = pivot + back * distance;
    if (const auto near = Physics::Raycast({pivot, back}, distance, Layers::solid))
        place = near->point + near->normal * 0.15f; // he lies so close to it that the ball began in it
    // Each pass starts from the place the last one pushed to, since leaving one wall may lead into
    // another. The balls shrink, so later passes correct less.
    for (const float room : {0.15f, 0.13f, 0.11f})  // or he would look into corners
        place += Search(Probe::Sphere(place, room), {}, 0, Layers::solid).FindPush();
    // Comes after the pushes, so that none of them can press the eye under again.
    if (soldier.immersedInWater)
        place.y = std::max(place.y, soldier.waterHeight + 0.4f); // waves don't wash over it
    eye.SetPosition(place);
}

bool PlayerView::SeesDetail(const Vector3& place) const
{
    // Depth along the line of sight, not distance: a place far to the side can still count. Up to
    // 5 metres behind the eye count too.
    const float ahead = (toCamera * place).z;
    return ahead <= detailDistance && ahead >= -5;
}

Ref<Camera> FpsActorController::GetActiveCamera() const
{
    return view->GetCamera();
}

bool FpsActorController::IsFirstPerson()
{
    return view->IsFirstPerson();
}

void FpsActorController::SetOverrideCamera(Camera& camera)
{
    view->Borrow(camera);
}

void FpsActorController::DisableCameras()
{
    view->CloseEyes();
}

void FpsActorController::TakeThirdPersonCameraControl()
{
    // A flag, not a count: one release ends the loan, however many have taken it.
    instance->view->isLent = true;
}

void FpsActorController::ReleaseThirdPersonCameraControl()
{
    instance->view->isLent = false;
}
