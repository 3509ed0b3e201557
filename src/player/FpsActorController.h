/*
 * Answers for the player wherever the game asks a soldier's controller what he wants, and passes
 * him news of his soldier. Simple answers are given in place; the rest come from the sources named
 * above each group. State that belongs to one concern lives in a side object, while the cameras,
 * squad, mover and flags that several concerns share are public fields here. Awake and Start must
 * have run before mover and the soldier's origin can be used.
 */
#pragma once

#include "core/Side.h"
#include "engine/math/Vector4.h"
#include "engine/ui/EscapeHandler.h"
#include "soldiers/IdleController.h"

#include <memory>

// Only names, so that a source including this header doesn't pull in every side. Whoever calls
// into a side must include that side's own header.
class AttractMode;
class AudioMixer;
class AudioMixerSnapshot;
class Camera;
class FPLightIntensity;
class FirstPersonMover;
class KillerView;
class NightVision;
class ParentToMainCamera;
class PhotoMode;
class PlayerAim;
class PlayerAutoFire;
class PlayerFpParent;
class PlayerKick;
class PlayerMovement;
class PlayerReach;
class PlayerScreens;
class PlayerSteering;
class PlayerView;
class SeatView;
class SoundBank;
class SquadCall;
class SquadOrderPoint;
class Vehicle;
class VictoryCamera;

/// The player's soldier does what the player wants. Each side of him that has something to remember is a
/// class of its own, which only its own sources know; here stands what the sides, and everybody else, may ask
/// him, under the source that answers.
class FpsActorController : public IdleController, public EscapeHandler
{
public:
    static void Describe(Class<FpsActorController>& type);

    FpsActorController();
    // Defined in the source, where the sides' classes are complete.
    ~FpsActorController() override;

    void Awake() override;
    void Start() override;
    void FixedUpdate() override;
    void Update() override;
    void LateUpdate() override;
    void OnDestroy() override;

    // PlayerWishes.cpp: what he wants in this frame
    static bool IsCursorFree();
    // The cursor must also be hidden before the mouse turns his head: FreeView asks for both.
    bool IsMouseLookEnabled() const;
    bool IsKicking() const;
    bool IsReloading() const;
    bool WeaponIsOnCooldown() const;
    Vector3 FacingDirection() override;
    Vector3 Velocity() override;
    Vector3 GetHeadPosition() override;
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
    // Parachute and jump share one answer, so a change to Jump also changes when the parachute
    // opens.
    bool DeployParachute() override { return Jump(); }
    bool IsSprinting() override;
    // Tied to IsSprinting, so that the animation can't disagree with what he does.
    bool UseSprintingAnimation() override { return IsSprinting(); }
    bool HoldingSprint() override;
    // Derived from OnGround, so a change to what counts as ground changes this too.
    bool IsAirborne() override { return !OnGround(); }

    // seats/PlayerSteering.cpp: where he steers what he swims, climbs, glides, drives or flies in
    Vector2 AimInput() override;
    float RangeInput() override;
    Vector3 SwimInput() override;
    float LadderInput() override;
    Vector2 ParachuteInput() override;
    Vector2 CarInput() override;
    // Boats steer with the car's axes; a change to CarInput reaches both.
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

    // cameras/PlayerView.cpp: where his eyes are
    Ref<Camera> GetActiveCamera() const;
    bool IsFirstPerson() override;
    // Changes the camera it is given: two layers are taken out of its culling mask, and they
    // aren't put back when the override ends.
    void SetOverrideCamera(Camera& camera); // until he spawns, or gets out
    // Turns off his own three cameras; an override camera keeps running.
    void DisableCameras();
    static void TakeThirdPersonCameraControl();
    static void ReleaseThirdPersonCameraControl();
    void PlayVictoryCameraAnimation();

    // orders/SquadOrders.cpp: what he tells his squad
    void FormSquad(); // of his own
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

    // seats/PlayerSeats.cpp: vehicles and ladders
    void OnSeatWeaponChanged(Seat& seat) override;
    bool UseThirdPersonVehicleCamera() const;
    // Only clears the flag. It stays cleared until somebody sets allowExitVehicle again.
    void StayInVehicle() override { allowExitVehicle = false; }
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
    Ref<Transform> Eye() override;
    float GetZoomSensitivity() override;
    void Undeafen();
    void BulletFlyby(const Vector3& position, float pitch) override;
    void OnScopeRaised() override;
    bool ReloadsWhenEmpty() override;
    void OnRepaired(const Vehicle& vehicle) override;
    void ApplyRecoil(const Vector3& impulse) override;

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
    bool IsTakingPictures() override;
    bool SeesDetail(const Vector3& place) override;
    bool SeesOwnBlood() override;

    // Both weapon parents are dereferenced without a test, so his template has to fill them before
    // a weapon asks.
    Transform& WeaponParent() override { return *weaponParent; }
    Transform& TpWeaponParent() override { return *tpWeaponParent; }
    // Can be empty; Update tests it before each use, and callers have to do the same.
    Ref<Squad> GetSquad() override { return playerSquad; }
    // Holds even while playerSquad is empty, so it doesn't tell whether a squad exists.
    bool IsOnPlayerSquad() override { return true; }
    bool HasPath() override { return true; }
    bool IsReadyToPickUpPassengers() override { return true; }
    // A fixed zero vector, although HasPath says yes. It is no place that he is going to, so it
    // can't serve as a destination.
    Vector3 PathEndPoint() override { return {}; }

    // Awake sets it, and there is one for the whole program: a second controller that wakes takes
    // the place of the first.
    static inline Ref<FpsActorController> instance;

    // The sides are built in the order of these lines, whatever order the constructor lists them
    // in, and before the fields below. Destruction goes the other way round: those fields are gone
    // when a side's destructor runs, so it must not use them.
    const Side<PlayerMovement> movement;
    const Side<PlayerKick> kick;
    const Side<PlayerAutoFire> autoFire;
    const Side<PlayerScreens> screens;
    const Side<PlayerView> view;
    const Side<PlayerAim> aim;
    const Side<KillerView> killerView;
    const Side<VictoryCamera> victoryCamera;
    const Side<AttractMode> attractMode;
    const Side<PhotoMode> photoMode;
    const Side<PlayerReach> reach;
    const Side<SeatView> seatView;
    const Side<PlayerSteering> steering;
    const Side<SquadCall> squadCall;

    // From his template
    Ref<Camera> fpCamera, fpViewModelCamera, tpCamera;
    Ref<PlayerFpParent> fpParent;
    Ref<Transform> weaponParent, tpWeaponParent, m_miniMapCam;
    Ref<SoundBank> bulletFlybySoundbank, kickHitSoundbank;
    Ref<AudioMixer> mixer;
    // defaultMix may be left out of the template; Start tests it before fading to it.
    Ref<AudioMixerSnapshot> defaultMix, enclosedMix, deafMix, endMix, zeroMix;
    Ref<ParentToMainCamera> audioListenerAutoParent;
    Ref<FPLightIntensity> fpLightIntensity;
    Ref<GameObject> kickAnimation; // his leg

    // Found in Awake on the same object, so it is empty until then.
    Ref<FirstPersonMover> mover; // his legs
    Ref<Squad> playerSquad;
    Ref<NightVision> goggles; // that he carries
    float mouseSensitivity = 1;
    // Starts false, and while it is false Update skips ReadActions. The sides' own updates go on
    // regardless, so each of them has to ask for itself if it depends on input.
    bool inputEnabled = false;
    bool hasAcceptedLoadoutAfterDeath = true, hasAcceptedLoadoutOnce = false;
    bool unlockCursorCalderscriptOverride = false, allowMouseLookCalderscriptOverride = true,
         allowExitVehicle = true;

protected:
    // PlayerScreens.cpp: whoever has nothing open wants the menu
    EscapeOrder GetEscapeOrder() const override { return EscapeOrder::Game; }
    bool CanEscape() const override;
    void Escape() override;

private:
    // Called from Update only while input is enabled and time runs. It reads the weapon keys
    // first, so a kick or use in the same frame already meets the new weapon or seat.
    void ReadActions();
    void ReadWeaponKeys();
    void FindGoggles();
    void LeaveSquad();

    // Read once in Start, so it holds zero or nothing useful before that.
    Vector3 actorLocalOrigin; // where his soldier stands within him
};
