#pragma once

#include "core/TimedAction.h"
#include "engine/math/Matrix.h"
#include "soldiers/IdleController.h"

#include <memory>

class AttractMode;
class AudioMixer;
class AudioMixerSnapshot;
class Camera;
class FPLightIntensity;
class FirstPersonMover;
class KillerView;
class MeshRenderer;
class NightVision;
class ParentToMainCamera;
class PhotoMode;
class PlayerAutoFire;
class PlayerFpParent;
class PlayerKick;
class PlayerMovement;
class PlayerSteering;
class SoundBank;
class SquadCall;
class SquadOrderPoint;
class Vehicle;
class VictoryCamera;

/// The player's soldier does what the player wants. This is what others know of him; each .cpp named here
/// answers for one side, and whatever that has to remember is a part with a header of its own.
class FpsActorController : public IdleController
{
public:
    static void Describe(Class<FpsActorController>& type);

    FpsActorController();
    ~FpsActorController() override;

    void Awake() override;
    void Start() override;
    void FixedUpdate() override;
    void Update() override;
    void LateUpdate() override;
    void OnDestroy() override;

    // PlayerWishes.cpp: what he wants in this frame
    static bool IsCursorFree();
    bool IsMouseLookEnabled() const;
    bool IsKicking() const;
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

    // PlayerMovement.cpp: how tall he is, and how fast he goes
    bool ChangeStance(Stance stance) override;
    void ForceChangeStance(Stance stance) override;
    void Move(const Vector3& way) override;
    void DisableMovement() override;
    void EnableMovement() override;
    bool IsMovementEnabled() override;
    void DisableInput() override;
    void EnableInput() override;

    // PlayerCameras.cpp: where his eyes are
    Ref<Camera> GetActiveCamera() const;
    bool IsFirstPerson() override { return firstPerson; }
    void FirstPersonCamera();
    void ThirdPersonCamera();
    void SetOverrideCamera(Camera& camera);
    void CancelOverrideCamera();
    void DisableCameras();
    void EnableFirstPersonRenderingMode();
    void EnableThirdPersonRenderingMode();
    void SetFirstPersonCameraParent(Transform& parent, const Vector3& offset);
    void ResetFirstPersonCameraParent();
    void UpdateThirdPersonCamera(bool forceUseActorPosition);
    static void TakeThirdPersonCameraControl() { instance->allowPlayerControlledTpCamera = false; }
    static void ReleaseThirdPersonCameraControl() { instance->allowPlayerControlledTpCamera = true; }
    void HideFpModel();
    void ShowFpModel();

    void PlayVictoryCameraAnimation();

    // orders/SquadOrders.cpp: what he tells his squad
    void IssuePointOrder(SquadOrderPoint& point);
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
    void SetPositionAndRotation(const Vector3& position, const Quaternion& rotation) override;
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
    void SetupWeaponFov(const Ref<Weapon>& weapon);
    void SetMouseSensitivity(float value);
    static float GetSensitivityMultiplierFromFov(float fov) { return Clamp01(fov / 60); }

    // PlayerNews.cpp: what he learns of his soldier
    bool IsPlayer() override { return true; }
    void SwitchedToWeapon(Ref<Weapon> weapon) override;
    void OnHealthChanged(bool isFelt) override;
    void OnHealed() override;
    void OnResupplied() override;
    void OnAmmoChanged() override;
    void OnSightModeChanged(const Weapon& weapon) override;
    void OnKill(Actor& dead) override;
    void OnVehicleKill(Vehicle& vehicle, bool isOnlyDisabled) override;
    bool SeesDetail(const Vector3& place) override;
    bool SeesOwnBlood() override;

    Transform& WeaponParent() override { return *weaponParent; }
    Transform& TpWeaponParent() override { return *tpWeaponParent; }
    Ref<Squad> GetSquad() override { return playerSquad; }
    bool IsOnPlayerSquad() override { return true; }
    bool HasPath() override { return true; }
    bool IsReadyToPickUpPassengers() override { return true; }
    Vector3 PathEndPoint() override { return {}; }

    static inline Ref<FpsActorController> instance;

    const std::unique_ptr<PlayerMovement> movement;
    const std::unique_ptr<PlayerSteering> steering;
    const std::unique_ptr<PlayerKick> kick;
    const std::unique_ptr<PlayerAutoFire> autoFire;
    const std::unique_ptr<SquadCall> squadCall;
    const std::unique_ptr<KillerView> killerView;
    const std::unique_ptr<VictoryCamera> victoryCamera;
    const std::unique_ptr<AttractMode> attractCamera;
    const std::unique_ptr<PhotoMode> photoMode;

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

    Ref<FirstPersonMover> controller; // his legs
    Ref<Squad> playerSquad;
    Ref<NightVision> goggles; // that he carries
    Ref<Camera> overrideCamera;
    Matrix activeCameraWorldToLocalMatrix, activeCameraLocalToWorldMatrix;
    float lqDistance = 200; // metres from which on bots are hidden
    float mouseSensitivity = 1;
    bool firstPerson = true, inputEnabled = false, inPhotoMode = false, attractMode = false,
         allowPlayerControlledTpCamera = true;
    bool hasAcceptedLoadoutAfterDeath = true, hasAcceptedLoadoutOnce = false;
    bool unlockCursorCalderscriptOverride = false, allowMouseLookCalderscriptOverride = true,
         allowExitVehicle = true;

private:
    // FpsActorController.cpp
    void UpdateAim();
    void ReadActions();
    void ReadWeaponKeys();
    void ReadUse();

    // PlayerScreens.cpp: keys that open something, or change the world's pace
    void ReadScreenKeys();
    void PressEscape();
    void ReadGear();
    void ToggleSlowMotion();

    void ShowBody(bool isSeen);
    void FreeView();
    void ClampPitch();
    void ShowBlackout();

    void ShowDamageFrom(const Vector3& way, bool onlyBalanceDamage);
    static void ShowSightMode(const Weapon& held);
    void ChooseMix(float seconds);
    void ToggleVehicleCamera();
    void LookFromOutside(Seat& seat);
    void LookFromInside(Seat& seat);
    void LookFromSeat(Camera& view);

    void FindGoggles();
    void FormSquad();
    void LeaveSquad();

    Ref<Transform> fpCameraRoot;
    Vector3 actorLocalOrigin;
    std::vector<Ref<MeshRenderer>> thirdpersonRenderers;
    bool mouseViewLocked = false, allowMouseViewWhileAiming = false, vehicleThirdPersonCamera = false;
    Vector3 tpCameraPivot;
    TimedAction cannotLeaveAction{1}, readyToRespawnCooldownAction{1}, blackoutAction{0.2f};
};
