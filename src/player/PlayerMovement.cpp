#include "player/PlayerMovement.h"

#include "core/Extensions.h"
#include "core/Layers.h"
#include "core/PlayerMoments.h"
#include "core/SuperKey.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/CharacterController.h"
#include "engine/physics/Physics.h"
#include "engine/physics/TerrainCollider.h"
#include "engine/render/Camera.h"
#include "level/SurfaceAudio.h"
#include "player/FirstPersonMover.h"
#include "player/FpsActorController.h"
#include "player/PlayerFpParent.h"
#include "player/keys/KeyHint.h"
#include "player/touch/PlayerOperation.h"
#include "soldiers/Actor.h"
#include "soldiers/body/FootstepAudio.h"
#include "ui/hud/OverlayUi.h"

#include <algorithm>
#include <utility>

namespace
{
constexpr float STAND_WALK_SPEED = 3.7f, CROUCH_WALK_SPEED = 2.5f, PRONE_WALK_SPEED = 1.5f,
                BASE_SPRINT_SPEED = 6.5f;                                            // metres per second
constexpr float STAND_HEIGHT = 1.7f, CROUCH_HEIGHT = 1.1f, PRONE_HEIGHT = 0.8f;      // metres
constexpr float PRONE_CAMERA_HEIGHT = 0.6f, CAMERA_STANCE_HEIGHT_OFFSET = -0.17f;    // metres
constexpr float CAMERA_CHANGE_HEIGHT_SPEED = 4, CHANGE_ACTOR_MODEL_OFFSET_SPEED = 2; // metres per second
constexpr float PRONE_ACTOR_MODEL_LOCAL_OFFSET_Z = -0.6f;                            // metres
constexpr float STANCE_CHANGE_SPHERECAST_RADIUS = 0.3f; // metres: thinner than he is, who may be at a wall
constexpr float STAND_MOUSE_X_PAD = 3, PRONE_MOUSE_X_PAD = 50;

float GetHeight(Stance stance)
{
    return stance == Stance::Stand ? STAND_HEIGHT : stance == Stance::Crouch ? CROUCH_HEIGHT : PRONE_HEIGHT;
}

float GetWalkSpeed(Stance stance)
{
    return stance == Stance::Stand    ? STAND_WALK_SPEED
           : stance == Stance::Crouch ? CROUCH_WALK_SPEED
                                      : PRONE_WALK_SPEED;
}
} // namespace

void PlayerMovement::Awake()
{
    player.mover->onJump = [this] { OnJump(); };
    player.mover->onLand = [this] { OnLand(); };
    Stand();
}

void PlayerMovement::SetStance(Stance stance)
{
    const float height = GetHeight(stance);
    SetHeight(height, stance == Stance::Prone ? PRONE_CAMERA_HEIGHT : height);
    player.mover->mouseLook.verticalPadding = stance == Stance::Prone ? PRONE_MOUSE_X_PAD : STAND_MOUSE_X_PAD;
    if (stance != Stance::Prone)
        proneInput.Reset();
    if (stance != Stance::Crouch)
        crouchInput.Reset();
}

void PlayerMovement::ForceStance(Stance stance)
{
    SetStance(stance);
    KeepStance(stance);
}

void PlayerMovement::KeepStance(Stance stance)
{
    ResetKeys();
    const bool usesFingers = TamberInput::UsesFingers();
    PlayerOperation::SetStance(usesFingers && stance == Stance::Crouch,
                               usesFingers && stance == Stance::Prone);
    if (!usesFingers && stance == Stance::Crouch)
        crouchInput.Force();
    if (!usesFingers && stance == Stance::Prone)
        proneInput.Force();
}

void PlayerMovement::Stand()
{
    SetHeight(STAND_HEIGHT, STAND_HEIGHT);
    ResetKeys();
}

void PlayerMovement::SetHeight(float height, float eye)
{
    CharacterController& capsule = player.GetComponent<CharacterController>();
    capsule.height = height;
    capsule.center = {0, height / 2, 0};
    capsule.Refresh();
    usualEyeHeight = eye + CAMERA_STANCE_HEIGHT_OFFSET;
}

void PlayerMovement::ReadKeys()
{
    crouchInput.Update();
    proneInput.Update();
}

void PlayerMovement::ResetKeys()
{
    crouchInput.Reset();
    proneInput.Reset();
}

void PlayerMovement::Update()
{
    const Actor& soldier = *player.actor;
    if (TamberInput::GetButtonDown(KeyBinds::Crouch) && soldier.stance == Stance::Prone)
        proneInput.Reset();
    if (player.HoldingSprint())
    {
        crouchInput.Reset();
        playerMoments.onRunning.Raise();
    }
    SetSpeeds();
    RememberTap();
    if (soldier.IsAiming() || soldier.stance != Stance::Prone || PlayerOperation::IsFirePressed() ||
        player.IsReloading() || player.WeaponIsOnCooldown())
        player.fpParent->proneCrawlAction.Start();
    Transform& body = *soldier.animatedParentObject;
    const Vector3 offset{0, 0, soldier.stance == Stance::Prone ? PRONE_ACTOR_MODEL_LOCAL_OFFSET_Z : 0};
    body.SetLocalPosition(
        MoveTowards(body.GetLocalPosition(), offset, CHANGE_ACTOR_MODEL_OFFSET_SPEED * Time::delta));
}

Vector2 PlayerMovement::GetWay()
{
    return {PlayerOperation::StickX() - TamberInput::GetAxis(KeyBinds::Horizontal),
            PlayerOperation::StickY() + TamberInput::GetAxis(KeyBinds::Vertical)};
}

/// Whoever has just run needs a moment. However short he touches the trigger meanwhile, it fires then.
void PlayerMovement::RememberTap()
{
    const bool couldAlready = std::exchange(couldFire, !HasJustRun());
    if (player.IsSprinting() || couldAlready || FpsActorController::IsCursorFree())
        owesShot = false;
    else if (HasJustRun())
        owesShot |= PlayerOperation::IsFirePressed();
}

void PlayerMovement::SetSpeeds()
{
    const Actor& soldier = *player.actor;
    FirstPersonMover& mover = *player.mover;
    mover.canJump = soldier.stance != Stance::Prone;
    const float speed = soldier.speedMultiplier * (SuperKey::IsFastMovement ? 5.0f : 1.0f);
    mover.m_WalkSpeed = speed * GetWalkSpeed(soldier.stance);
    mover.m_RunSpeed = speed * BASE_SPRINT_SPEED;
    mover.input = GetWay();
    mover.wantsJump = player.Jump();
    mover.inWater = soldier.immersedInWater;
    mover.waterHeight = soldier.waterHeight;
    mover.sprinting = player.IsSprinting();
    if (mover.sprinting)
        sprintCannotFireAction.Start();
}

/// His eye comes a little later than they do, but never stays behind in a wall or a slope.
Vector3 PlayerMovement::FollowFeet(const Vector3& eye, const Transform& body) const
{
    constexpr float eyeRadius = 0.15f; // metres: what is nearer would be seen from inside
    const Vector3 lag = player.mover->GetEyeLag();
    const float length = Length(lag);
    if (Length(ToGround(lag)) < 0.01f)
        return eye + lag;
    const auto wall = Physics::Sweep(Probe::Sphere(body.TransformPoint(eye), eyeRadius),
                                     body.TransformDirection(lag), length, Layer::Scenery);
    return eye + (wall ? lag * (wall->distance / length) : lag);
}

void PlayerMovement::UpdateEyeHeight()
{
    if (player.actor->IsSeated() || player.actor->IsOnLadder())
        return;
    eyeHeight = MoveTowards(eyeHeight, usualEyeHeight, CAMERA_CHANGE_HEIGHT_SPEED * Time::delta);
    Transform& head = *player.fpParent->fpCameraRoot;
    head.SetLocalPosition(FollowFeet({0, eyeHeight, 0}, ParentOf(head)));
}

void PlayerMovement::SetUsualEyeHeight()
{
    eyeHeight = usualEyeHeight;
    player.fpParent->fpCameraRoot->SetLocalPosition({0, eyeHeight, 0});
}

void PlayerMovement::LoseBalanceInFall()
{
    constexpr float FALLING_BALANCE_DRAIN_SPEED = 200, deadlyFall = -12; // metres per second
    const FirstPersonMover& mover = *player.mover;
    Actor& soldier = *player.actor;
    if (!mover.IsWalking() || mover.OnGround() || soldier.fallenOver || soldier.dead || soldier.seat ||
        soldier.immersedInWater)
        Settle();
    OfferParachute(!soldier.dead && soldier.CanDeployParachute() && soldier.Velocity().y < deadlyFall &&
                   (soldier.fallenOver || hasNotBeenGroundedAction.TrueDone()));
    if (soldier.parachuteDeployed || !hasNotBeenGroundedAction.TrueDone() || soldier.fallenOver ||
        mover.Velocity().y >= 0)
        return;
    soldier.balance -= FALLING_BALANCE_DRAIN_SPEED * Time::delta;
    soldier.OnBalanceSetManually();
}

/// He may have been thrown out of an aircraft.
void PlayerMovement::OfferParachute(bool isOfUse)
{
    if (isOfUse)
        parachuteHint = ShowKeyHint(KeyBinds::Jump, "打开降落伞", "跳跃");
    else if (!parachuteHint.empty())
        OverlayUi::TakeBack(std::exchange(parachuteHint, {}));
}

void PlayerMovement::PlayFootsteps()
{
    if (!std::exchange(player.mover->playFootStepAudio, false))
        return;
    const Ref<AudioSource> source = player.FindComponent<AudioSource>();
    if (!source || !FootstepAudio::instance)
        return;
    const bool isProne = player.actor->stance == Stance::Prone, isWet = player.actor->feetAreInWater;
    source->pitch = isWet || isProne ? 0.5f : 1;
    source->volume = isWet ? 0.5f : isProne ? 0.15f : 0.4f;
    const std::optional<RaycastHit> ground = player.mover->FindGround();
    const FootstepType type = isWet                                                  ? FootstepType::Water
                              : !ground || ::IsA<TerrainCollider>(*ground->collider) ? FootstepType::Terrain
                                                                                     : FootstepType::Indoor;
    source->PlayOneShot(
        FootstepAudio::GetClip(type, isProne, ground ? SurfaceAudio::FindStep(*ground) : Ref<AudioClip>()));
}

void PlayerMovement::OnJump()
{
    if (player.actor->IsSeated())
        return;
    Vector3 impulse{0, 0.2f, 0};
    if (player.IsSprinting())
        impulse -=
            ClampLength(player.fpCamera->GetTransform().InverseTransformDirection(player.Velocity()), 1);
    player.fpParent->ApplyRecoil(impulse, false);
}

void PlayerMovement::OnLand()
{
    if (player.actor->IsSeated())
        return;
    player.actor->LandOnFeet();
    float shock = std::clamp((-player.Velocity().y - 2) * 0.3f, 0.0f, 2.0f);
    if (player.IsSprinting())
        shock *= 2;
    player.fpParent->ApplyRecoil({0, -0.3f * shock, 0}, true);
    player.fpParent->KickCamera({shock, 0, 0});
}

/// He needs room above his head as it is now. What leans over him a little makes him step back.
bool FpsActorController::ChangeStance(Stance stance)
{
    constexpr float spare = 0.04f; // metres
    const float rise = GetHeight(stance) - GetHeight(actor->stance);
    const float head = GetHeight(actor->stance) - STANCE_CHANGE_SPHERECAST_RADIUS - spare;
    if (rise >= 0 && Physics::Sweep(Probe::Sphere(GetTransform().GetPosition() + Vector3{0, head, 0},
                                                  STANCE_CHANGE_SPHERECAST_RADIUS),
                                    Vector3::up, rise + 2 * spare, Layers::solid))
        return false;
    movement->SetStance(stance);
    return true;
}

void FpsActorController::ForceChangeStance(Stance stance)
{
    movement->ForceStance(stance);
}

void FpsActorController::Move(const Vector3& way)
{
    GetComponent<CharacterController>().Move(way);
}

void FpsActorController::DisableMovement()
{
    mover->movementEnabled = false;
}

void FpsActorController::EnableMovement()
{
    mover->movementEnabled = true;
}

bool FpsActorController::IsMovementEnabled()
{
    return mover->movementEnabled;
}

void FpsActorController::DisableInput()
{
    mover->DisableCharacterController();
    mover->inputEnabled = inputEnabled = false;
}

void FpsActorController::EnableInput()
{
    mover->EnableCharacterController();
    mover->inputEnabled = inputEnabled = true;
}
