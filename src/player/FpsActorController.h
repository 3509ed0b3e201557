#pragma once

#include "core/TimedAction.h"
#include "core/soldier/IdleController.h"
#include "engine/math/Matrix.h"
#include "engine/scene/Routine.h"
#include "player/PlayerActionInput.h"

class AudioMixerSnapshot;
class Camera;
class CharacterController;
class FirstPersonMover;
class MeshRenderer;
class PlayerFpParent;
class SoundBank;

/// The player's soldier does what the player wants. Each .cpp named here holds one side of it.
class FpsActorController : public IdleController
{
public:
    static void Describe(Class<FpsActorController>& type);

    void Awake() override;
    void Start() override;
    void FixedUpdate() override;
    void Update() override;
    void LateUpdate() override;
    void OnDestroy() override;

    // PlayerWishes.cpp: what he wants in this frame
    static bool IsCursorFree();
    bool IsMouseLookEnabled() const;
    bool IsKicking() const { return !kickAction.TrueDone(); }
    bool IsReloading() const;
    bool WeaponIsOnCooldown() const;
    Vector3 FacingDirection() override;
    Vector3 Velocity() override;
    bool IsMoving() override;
    bool OnGround() override;
    bool ProjectToGround() override { return false; }
    bool Fire() override;
    bool Aiming() override;
    bool Reload() override;
    bool SwitchFireMode() override;
    bool NextSightMode() override;
    bool PreviousSightMode() override;
    float RangeInput() override;
    Vector3 SwimInput() override;
    float LadderInput() override;
    Vector2 ParachuteInput() override;
    Vector2 CarInput() override;
    Vector2 BoatInput() override { return CarInput(); }
    bool Countermeasures() override;
    float Lean() override;
    bool Jump() override;
    bool Crouch() override { return crouchInput.GetInput(); }
    bool Prone() override { return proneInput.GetInput(); }
    bool DeployParachute() override { return Jump(); }
    bool IsSprinting() override;
    bool UseSprintingAnimation() override { return IsSprinting(); }
    bool HoldingSprint() override;
    bool IsAirborne() override { return !OnGround(); }

    // PlayerStance.cpp: how tall his capsule is, and how fast it goes
    bool ChangeStance(Stance stance) override;
    void ForceChangeStance(Stance stance) override;
    void ForceStandStance();
    static float GetStanceHeight(Stance stance);
    void Move(const Vector3& movement) override;
    void DisableMovement() override;
    void EnableMovement() override;
    bool IsMovementEnabled() override;
    void DisableInput() override;
    void EnableInput() override;

    // PlayerCameras.cpp: where his eyes are
    Ref<Camera> GetActiveCamera() const;
    void FirstPersonCamera();
    void ThirdPersonCamera();
    void SetOverrideCamera(Camera& camera);
    void CancelOverrideCamera();
    bool IsUsingOverrideCamera() const { return static_cast<bool>(overrideCamera); }
    void DisableCameras();
    void EnableCameras() { FirstPersonCamera(); }
    void EnableFirstPersonRenderingMode();
    void EnableThirdPersonRenderingMode();
    void SetFirstPersonCameraParent(Transform& parent, const Vector3& offset);
    void ResetFirstPersonCameraParent();
    void UpdateThirdPersonCamera(bool forceUseActorPosition);
    void HideFpModel();
    void ShowFpModel();
    void ScopeBlackout() { blackoutAction.Start(); }

    // PlayerSquad.cpp: what he tells his squad
    bool CallToSquad();
    void SquadOrderRegroup();
    void SquadOrderGoto(const Vector3& point);
    void IssueSquadRaycastOrder();

    // PlayerSeats.cpp: vehicles and ladders
    void SampleUseRay();
    bool TryGetOnLadder();
    void LeaveCurrentSeat();
    void StartSeated(Seat& seat) override;
    void EndSeated(Seat& leftSeat, const Vector3& exitPosition, const Quaternion& flatFacing,
                   bool forcedByFallingOver) override;
    void StartLadder(Ladder& ladder) override;
    void EndLadder(const Vector3& exitPosition, const Quaternion& flatFacing) override;

    // PlayerLife.cpp: from one life to the next
    void SetPositionAndRotation(const Vector3& position, const Quaternion& rotation);
    void SpawnAt(const Vector3& position, const Quaternion& rotation) override;
    void StartRagdoll() override;
    void GettingUp() override;
    void EndRagdoll() override;
    void Die(Ref<Actor> killer) override;
    LoadoutSet GetLoadout() override;
    void CloseLoadout(); // he is ready for the next wave
    Ref<SpawnPoint> SelectedSpawnPoint() override;

    // PlayerFeelings.cpp: what he notices of hits and shots
    void ReceivedDamage(bool friendlyFire, float damage, float balanceDamage, const Vector3& point,
                        const Vector3& direction, const Vector3& force) override;
    void Deafen();
    void Undeafen();
    void BulletFlyby(const Vector3& position, float pitch);
    void ApplyRecoil(const Vector3& impulse) override;
    void SwitchedToWeapon(Ref<Weapon> weapon) override;
    void ChangeAimFieldOfView(float degrees) override;

    Transform& WeaponParent() override { return *weaponParent; }
    Transform& TpWeaponParent() override { return *tpWeaponParent; }
    Ref<Squad> GetSquad() override { return playerSquad; }
    bool IsOnPlayerSquad() override { return true; }
    bool HasPath() override { return true; }
    bool IsReadyToPickUpPassengers() override { return true; }

    static inline Ref<FpsActorController> instance;

    Ref<Squad> playerSquad;
    Ref<Camera> fpCamera, fpViewModelCamera, tpCamera, overrideCamera;
    Ref<PlayerFpParent> fpParent;
    Ref<Transform> weaponParent, tpWeaponParent;
    Ref<SoundBank> bulletFlybySoundbank, kickHitSoundbank;
    Ref<AudioMixerSnapshot> defaultMix, enclosedMix, deafMix;
    Matrix activeCameraWorldToLocalMatrix, activeCameraLocalToWorldMatrix;
    float lqDistance = 200; // metres from which on bots are hidden
    bool firstPerson = true, inputEnabled = false, inPhotoMode = false, attractMode = false,
         allowPlayerControlledTpCamera = true;
    bool hasAcceptedLoadoutAfterDeath = true, hasAcceptedLoadoutOnce = false;
    bool unlockCursorCalderscriptOverride = false, allowMouseLookCalderscriptOverride = true,
         allowExitVehicle = true;

private:
    // FpsActorController.cpp
    void OpenScreens();
    void UpdateMover();
    void UpdateAim();
    void UpdateEyeHeight();
    void PlayFootsteps();
    void ReadActions();
    void ReadWeaponKeys();
    void ReadUse();
    Routine JoinBattle();

    void SetStanceHeight(float height, float cameraHeight);
    void OnStanceChanged(Stance stance);
    void OnJump();
    void OnLand();

    void ShowBody(bool isSeen);
    void LookAtKiller();
    void ClampPitch();

    void FormSquad();
    void LeaveSquad();
    void ReadCall();
    void IssueSquadPointOrder();
    void IssueTargetOrder();
    Ref<Actor> FindTargetInView() const;

    Routine Kick(); // PlayerKick.cpp
    void HitWithFoot();

    Ref<FirstPersonMover> controller;
    Ref<CharacterController> characterController;
    Ref<Transform> fpCameraRoot;
    Vector3 actorLocalOrigin;
    std::vector<Ref<MeshRenderer>> thirdpersonRenderers;
    PlayerActionInput crouchInput{KeyBinds::Crouch, OptionToggle::ToggleCrouch}, proneInput{KeyBinds::Prone},
        aimInput{KeyBinds::Aim, OptionToggle::ToggleAim};
    float cameraHeight = 1.53f, targetCameraHeight = 1.53f; // metres
    bool mouseViewLocked = false, allowMouseViewWhileAiming = false, vehicleThirdPersonCamera = false;
    bool isTargetOrder = false, pointOrderCanceled = true, readyToIssueRegroupOrder = false;
    Ref<Actor> killer;
    Quaternion faceKillerOrigin;

    TimedAction cannotLeaveAction{1}, hasNotBeenGroundedAction{1}, sprintCannotFireAction{0.2f};
    TimedAction kickAction{0.7f}, kickCooldownAction{1}, readyToRespawnCooldownAction{1};
    TimedAction blackoutAction{0.2f}, faceKillerAction{6}, squadKeyTapAction{0.2f};
};
