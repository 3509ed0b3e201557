/*
 * Keeps the player's body, eyes and legs in line with his stance. ChangeStance checks for headroom
 * and ForceChangeStance applies the new size; the collider changes at once, while the eye only
 * gets a target that UpdateEyeHeight approaches. UpdateMover copies stance, speed and input into
 * the FirstPersonMover and restarts the timers that depend on what he does. Jumps and landings go
 * on to fpParent as pushes on weapon and camera.
 */
#include "engine/physics/CharacterController.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "player/FirstPersonMover.h"
#include "player/FpsActorController.h"
#include "player/PlayerFpParent.h"
#include "player/touch/InputButtons.h"
#include "player/touch/PlayerOperation.h"
#include "soldiers/Actor.h"

#include <algorithm>

namespace
{
constexpr float STAND_WALK_SPEED = 3.7f, CROUCH_WALK_SPEED = 2.5f, PRONE_WALK_SPEED = 1.5f,
                BASE_SPRINT_SPEED = 6.5f;                                            // metres per second
constexpr float STAND_HEIGHT = 1.7f, CROUCH_HEIGHT = 1.1f, PRONE_HEIGHT = 0.8f;      // metres
constexpr float PRONE_CAMERA_HEIGHT = 0.6f, CAMERA_STANCE_HEIGHT_OFFSET = -0.17f;    // metres
constexpr float CAMERA_CHANGE_HEIGHT_SPEED = 4, CHANGE_ACTOR_MODEL_OFFSET_SPEED = 2; // metres per second
constexpr float CAMERA_RETURN_SPEED = 400;                                           // degrees per second
constexpr float PRONE_ACTOR_MODEL_LOCAL_OFFSET_Z = -0.6f;                            // metres
constexpr float STANCE_CHANGE_SPHERECAST_RADIUS = 0.4f, STAND_MOUSE_X_PAD = 3, PRONE_MOUSE_X_PAD = 50;
constexpr int STANCE_CHANGE_SPHERECAST_MASK = 1 << 0 | 1 << 12;
} // namespace

float FpsActorController::GetStanceHeight(Stance stance)
{
    return stance == Stance::Stand ? STAND_HEIGHT : stance == Stance::Crouch ? CROUCH_HEIGHT : PRONE_HEIGHT;
}

bool FpsActorController::ChangeStance(Stance stance)
{
    const float height = GetStanceHeight(stance);
    // Only a stance at least as tall as the present one needs room. Standing up sweeps the sphere
    // 1.7 - 0.36 = 1.34 metres upwards; a hit refuses the change and leaves everything as it was.
    if (height >= GetStanceHeight(actor->stance) &&
        Physics::Sweep(Probe::Sphere(actor->Position(), STANCE_CHANGE_SPHERECAST_RADIUS), Vector3::up,
                       height - 0.36f, STANCE_CHANGE_SPHERECAST_MASK))
        return false;
    ForceChangeStance(stance);
    return true;
}

void FpsActorController::ForceChangeStance(Stance stance)
{
    const float height = GetStanceHeight(stance);
    // Lying down, the eye sits lower than the top of the body. With the offset of -0.17 the
    // camera's targets are 1.53, 0.93 and 0.43 metres.
    SetStanceHeight(height, stance == Stance::Prone ? PRONE_CAMERA_HEIGHT : height);
    OnStanceChanged(stance);
}

void FpsActorController::ForceStandStance()
{
    SetStanceHeight(STAND_HEIGHT, STAND_HEIGHT);
    crouchInput.Reset();
    proneInput.Reset();
}

void FpsActorController::SetStanceHeight(float height, float eye)
{
    characterController->height = height;
    // Half the height as centre keeps the feet at the same spot whatever the stance.
    characterController->center = {0, height / 2, 0};
    characterController->Refresh();
    targetCameraHeight = eye + CAMERA_STANCE_HEIGHT_OFFSET;
}

void FpsActorController::OnStanceChanged(Stance stance)
{
    controller->mouseLook.verticalPadding = stance == Stance::Prone ? PRONE_MOUSE_X_PAD : STAND_MOUSE_X_PAD;
    // Clearing the inputs of the other stances keeps an old crouch or prone request from competing
    // with the new stance.
    if (stance != Stance::Prone)
        proneInput.Reset();
    if (stance != Stance::Crouch)
        crouchInput.Reset();
}

void FpsActorController::UpdateMover()
{
    FirstPersonMover& mover = *controller;
    const Stance stance = actor->stance;
    const float factor = actor->speedMultiplier;
    mover.canJump = stance != Stance::Prone;
    mover.m_WalkSpeed = factor * (stance == Stance::Stand    ? STAND_WALK_SPEED
                                  : stance == Stance::Crouch ? CROUCH_WALK_SPEED
                                                             : PRONE_WALK_SPEED);
    mover.m_RunSpeed = factor * BASE_SPRINT_SPEED;
    mover.input = {PlayerOperation::StickX() - TamberInput::GetAxis(KeyBinds::Horizontal),
                   PlayerOperation::StickY() + TamberInput::GetAxis(KeyBinds::Vertical)};
    mover.wantsJump = Jump();
    mover.inWater = actor->immersedInWater;
    mover.waterHeight = actor->waterHeight;
    mover.mouseLook.isOn = !IsCursorFree() && IsMouseLookEnabled();
    // With the look switched off and the view locked, the camera turns back to straight ahead: 90
    // degrees take about 0.23 seconds.
    if (!mover.mouseLook.isOn && mouseViewLocked)
        fpCameraRoot->SetLocalRotation(
            RotateTowards(fpCameraRoot->GetLocalRotation(), {}, CAMERA_RETURN_SPEED * Time::delta));
    mover.sprinting = IsSprinting();
    // Restarted as long as he sprints, so it starts to run out only after the last sprinting
    // update.
    if (mover.sprinting)
        sprintCannotFireAction.Start();

    // Restarted by any of these, so the timer can only finish while he lies with an idle weapon
    // that isn't aimed.
    if (actor->IsAiming() || stance != Stance::Prone || InputFire::IsPressed || IsReloading() ||
        WeaponIsOnCooldown())
        fpParent->proneCrawlAction.Start();
    Transform& body = *actor->animatedParentObject;
    const Vector3 offset{0, 0, stance == Stance::Prone ? PRONE_ACTOR_MODEL_LOCAL_OFFSET_Z : 0};
    body.SetLocalPosition(
        MoveTowards(body.GetLocalPosition(), offset, CHANGE_ACTOR_MODEL_OFFSET_SPEED * Time::delta));
}

void FpsActorController::UpdateEyeHeight()
{
    if (actor->IsSeated() || actor->IsOnLadder())
        return;
    // From standing to lying is 1.1 metres, so the eye takes about 0.28 seconds.
    cameraHeight = MoveTowards(cameraHeight, targetCameraHeight, CAMERA_CHANGE_HEIGHT_SPEED * Time::delta);
    fpCameraRoot->SetLocalPosition({0, cameraHeight, 0});
}

float FpsActorController::GetStepPhase() const
{
    return controller->StepCycle();
}

float FpsActorController::GetStepSpeed() const
{
    return controller->StepSpeed();
}

void FpsActorController::Move(const Vector3& movement)
{
    characterController->Move(movement);
}

void FpsActorController::DisableMovement()
{
    controller->movementEnabled = false;
}

void FpsActorController::EnableMovement()
{
    controller->movementEnabled = true;
}

bool FpsActorController::IsMovementEnabled()
{
    return controller->movementEnabled;
}

void FpsActorController::DisableInput()
{
    controller->DisableCharacterController();
    controller->inputEnabled = inputEnabled = false;
}

void FpsActorController::EnableInput()
{
    controller->EnableCharacterController();
    controller->inputEnabled = inputEnabled = true;
}

void FpsActorController::OnJump()
{
    if (actor->IsSeated())
        return;
    Vector3 impulse{0, 0.2f, 0};
    // A sprinting jump also pushes the weapon against his motion, measured in the camera's axes
    // and capped at length 1.
    if (IsSprinting())
        impulse -= ClampLength(fpCamera->GetTransform().InverseTransformDirection(controller->Velocity()), 1);
    fpParent->ApplyRecoil(impulse, false);
}

void FpsActorController::OnLand()
{
    if (actor->IsSeated())
        return;
    // Falls of up to 2 metres per second don't count. At 5 the shock is 0.9, from about 8.7 it
    // stays at 2, and sprinting doubles it afterwards, up to 4.
    float shock = std::clamp((-controller->Velocity().y - 2) * 0.3f, 0.0f, 2.0f);
    if (IsSprinting())
        shock *= 2;
    fpParent->ApplyRecoil({0, -0.3f * shock, 0}, true);
    // Comes after ApplyRecoil, which may set a camera kick of its own, here of zero since the push
    // is only vertical; KickCamera replaces the one before it.
    fpParent->KickCamera({shock, 0, 0});
}
