#pragma once

#include "core/TimedAction.h"
#include "engine/math/Matrix.h"
#include "engine/scene/Routine.h"
#include "player/PlayerActionInput.h"
#include "soldiers/IdleController.h"

class AudioMixer;
class AudioMixerSnapshot;
class AudioSource;
class Camera;
class CharacterController;
class FPLightIntensity;
class FirstPersonMover;
class MeshRenderer;
class NightVision;
class ParentToMainCamera;
class PlayerFpParent;
class SoundBank;
class SquadOrderPoint;
class Vehicle;
enum class SquadPointOrderBaseType;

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
    float Lean() override;
    bool Jump() override;
    bool Crouch() override;
    bool Prone() override;
    bool DeployParachute() override { return Jump(); }
    bool IsSprinting() override;
    bool UseSprintingAnimation() override { return IsSprinting(); }
    bool HoldingSprint() override;
    bool IsAirborne() override { return !OnGround(); }

    // PlayerSteering.cpp: where he steers what he swims, climbs, glides, drives or flies in
    Vector2 AimInput() override;
    float RangeInput() override;
    Vector3 SwimInput() override;
    float LadderInput() override;
    Vector2 ParachuteInput() override;
    Vector2 CarInput() override;
    Vector2 BoatInput() override { return CarInput(); }
    Vector4 HelicopterInput() override;
    Vector4 AirplaneInput() override;
    bool Countermeasures() override;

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
    float GetStepPhase() const;
    float GetStepSpeed() const;

    // PlayerCameras.cpp: where his eyes are
    Ref<Camera> GetActiveCamera() const;
    bool IsFirstPerson() override { return firstPerson; }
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
    static void TakeThirdPersonCameraControl() { instance->allowPlayerControlledTpCamera = false; }
    static void ReleaseThirdPersonCameraControl() { instance->allowPlayerControlledTpCamera = true; }
    void HideFpModel();
    void ShowFpModel();

    // PlayerPhotoMode.cpp: the world stands still, and a free eye looks at it
    void TogglePhotoMode();
    void EnablePhotoMode();
    void DisablePhotoMode();

    // PlayerVictoryCamera.cpp, PlayerAttractMode.cpp: flights over the battlefield
    void PlayVictoryCameraAnimation();

    // PlayerAutoFire.cpp: whom he has before him
    static inline bool AutoShot = false;

    // PlayerSquad.cpp: what he tells his squad with the call button
    void StartPointSquadOrder(SquadPointOrderBaseType type);
    void CancelPointSquadOrder();
    void IssueSquadPointOrder();
    void IssuePointOrder(SquadOrderPoint& point);
    bool CallToSquad();
    void IssueSquadRaycastOrder();

    // PlayerSquadOrders.cpp: the orders themselves
    void SquadOrderRegroup();
    void SquadOrderGoto(const Vector3& point);
    void SquadOrderAttack(SpawnPoint& point);
    void SquadOrderDefend(SpawnPoint& point);
    void SquadOrderEnterVehicle(Vehicle& vehicle);
    void SquadOrderCommandeerVehicle(Vehicle& vehicle);
    void SquadOrderExitVehicle(Vehicle& vehicle);
    void PlayCallAnimation();
    void PlayDirectAnimation();

    // PlayerSeats.cpp: vehicles and ladders
    Ref<Seat> FindSeatInView() const;
    Ref<Ladder> FindLadderInReach() const;
    void SampleUseRay();
    bool TryGetOnLadder();
    void LeaveCurrentSeat();
    void OnSeatCameraUpdated(const Seat& seat);
    void OnSeatWeaponChanged(Seat& seat) override;
    bool UseThirdPersonVehicleCamera() const { return vehicleThirdPersonCamera; }
    bool IsInEnclosedVehicle() const;
    void StartSeated(Seat& seat) override;
    void EndSeated(Seat& leftSeat, const Vector3& exitPosition, const Quaternion& flatFacing,
                   bool forcedByFallingOver) override;
    void StartLadder(Ladder& ladder) override;
    void EndLadder(const Vector3& exitPosition, const Quaternion& flatFacing) override;

    // PlayerLife.cpp: from one life to the next
    void SetPositionAndRotation(const Vector3& position, const Quaternion& rotation);
    void TeleportTo(const Vector3& position);
    void SpawnAt(const Vector3& position, const Quaternion& rotation) override;
    void StartRagdoll() override;
    void GettingUp() override;
    void EndRagdoll() override;
    void Die(Ref<Actor> killer) override;
    LoadoutSet GetLoadout() override;
    void OpenLoadout();
    void CloseLoadout(); // he is ready for the next wave
    Ref<SpawnPoint> SelectedSpawnPoint() override;

    // PlayerFeelings.cpp: what he notices of hits and shots
    void ReceivedDamage(bool friendlyFire, float damage, float balanceDamage, const Vector3& point,
                        const Vector3& direction, const Vector3& force) override;
    void OnVehicleWasDamaged(Ref<Actor> source, float damage) override;
    void OnHitSomebody() override;
    void Shake(float strength, int times, const Vector3& push = {}) override;
    void Deafen() override;
    void Undeafen();
    void BulletFlyby(const Vector3& position, float pitch) override;
    void OnScope(bool isBeforeEye) override;
    bool ReloadsWhenEmpty() override;
    void OnRepaired(const Vehicle& vehicle) override;
    void ApplyRecoil(const Vector3& impulse) override;
    void SwitchedToWeapon(Ref<Weapon> weapon) override { SetupWeaponFov(weapon); }
    void SetupWeaponFov(const Ref<Weapon>& weapon);
    void ChangeAimFieldOfView(float degrees) override;
    void SetMouseSensitivity(float value);
    static float GetSensitivityMultiplierFromFov(float fov) { return Clamp01(fov / 60); }

    Transform& WeaponParent() override { return *weaponParent; }
    Transform& TpWeaponParent() override { return *tpWeaponParent; }
    Ref<Squad> GetSquad() override { return playerSquad; }
    bool IsOnPlayerSquad() override { return true; }
    bool HasPath() override { return true; }
    bool IsReadyToPickUpPassengers() override { return true; }
    Vector3 PathEndPoint() override { return {}; }

    static inline Ref<FpsActorController> instance;

    // From his template
    Ref<Camera> fpCamera, fpViewModelCamera, tpCamera;
    Ref<PlayerFpParent> fpParent;
    Ref<Transform> weaponParent, tpWeaponParent, m_miniMapCam;
    Ref<SoundBank> bulletFlybySoundbank, kickHitSoundbank;
    Ref<AudioMixer> mixer;
    Ref<AudioMixerSnapshot> defaultMix, enclosedMix, deafMix, endMix, zeroMix;
    Ref<ParentToMainCamera> audioListenerAutoParent;
    Ref<FPLightIntensity> fpLightIntensity;
    Ref<GameObject> kickAnimation; // his leg

    Ref<Squad> playerSquad;
    Ref<NightVision> goggles; // that he carries
    Ref<Camera> overrideCamera;
    Matrix activeCameraWorldToLocalMatrix, activeCameraLocalToWorldMatrix;
    float lqDistance = 200; // metres from which on bots are hidden
    float mouseSensitivity = 1;
    bool firstPerson = true, inputEnabled = false, inPhotoMode = false, attractMode = false,
         allowPlayerControlledTpCamera = true, helicopterAutoHoverEnabled = false;
    bool hasAcceptedLoadoutAfterDeath = true, hasAcceptedLoadoutOnce = false;
    bool unlockCursorCalderscriptOverride = false, allowMouseLookCalderscriptOverride = true,
         allowExitVehicle = true;

private:
    // FpsActorController.cpp
    void UpdateMover();
    void UpdateAim();
    void UpdateEyeHeight();
    void PlayFootsteps();
    void ReadActions();
    void ReadWeaponKeys();
    void ReadUse();
    Routine JoinBattle();

    // PlayerScreens.cpp: keys that open something, or change the world's pace
    void ReadScreenKeys();
    void PressEscape();
    void ReadGear();
    void ToggleSlowMotion();

    Vector4 Fly(OptionSlider::Id sensitivity, float stickYaw);
    static Vector4 Hover(const Vehicle& vehicle);

    void SetStanceHeight(float height, float cameraHeight);
    void OnStanceChanged(Stance stance);
    void OnJump();
    void OnLand();

    void ShowBody(bool isSeen);
    void LookAtKiller();
    void ClampPitch();
    void ShowBlackout();

    void UpdateVictoryCamera();
    Routine EndGame();
    void UpdateAttractMode();
    void ChooseAttractShot();

    void ShowDamageFrom(const Vector3& way, bool onlyBalanceDamage);
    void LookAhead();
    void ChooseMix(float seconds);
    void ToggleVehicleCamera();

    void FindGoggles();
    void FormSquad();
    void LeaveSquad();
    void ReadCall();
    void PointSquad();
    void IssueTargetOrder();
    Routine Gesture(std::string trigger);

    Routine Kick(); // PlayerKick.cpp
    void HitWithFoot();

    Ref<FirstPersonMover> controller;
    Ref<CharacterController> characterController;
    Ref<Transform> fpCameraRoot;
    Vector3 actorLocalOrigin;
    std::vector<Ref<MeshRenderer>> thirdpersonRenderers;
    PlayerActionInput crouchInput{KeyBinds::Crouch, OptionToggle::ToggleCrouch}, proneInput{KeyBinds::Prone};
    float cameraHeight = 1.53f, targetCameraHeight = 1.53f; // metres
    bool mouseViewLocked = false, allowMouseViewWhileAiming = false, vehicleThirdPersonCamera = false;
    Ref<Actor> OldActor; // whose name he saw last

    SquadPointOrderBaseType pointOrderBaseType{};
    bool isCalling = false, pointOrderCanceled = true, readyToIssueRegroupOrder = false;

    Ref<Actor> killer;
    float killerInSight = 0; // 1: fully
    Quaternion faceKillerOrigin;
    Vector3 tpCameraPivot;
    Ref<Camera> photoModeOverridenCamera;

    bool playingVictoryAnimation = false;
    Vector3 victoryCameraForwardFlat, victoryCameraTargetPosition, victoryCameraDeltaOriginLook,
        victoryCameraTargetLook;
    Ref<Actor> attractModeTarget;
    Vector3 attractModeOffset, attractModePosition, targetAttractPosition;
    Quaternion attractModeRotation, targetAttractRotation;

    TimedAction cannotLeaveAction{1}, hasNotBeenGroundedAction{1}, sprintCannotFireAction{0.2f};
    TimedAction kickAction{0.7f}, kickCooldownAction{1}, readyToRespawnCooldownAction{1};
    TimedAction blackoutAction{0.2f}, faceKillerAction{6}, squadKeyTapAction{0.2f};
    TimedAction victoryCameraAnimationAction{10}, victoryCameraSequence{16}, attractModeShotAction{5};
    TimedAction disallowTogglePhotoModeAction{0.5f, true};
};
