#pragma once

#include "engine/math/Quaternion.h"
#include "engine/math/Vector2.h"
#include "engine/math/Vector4.h"
#include "engine/scene/Behaviour.h"
#include "weapons/LoadoutSet.h"

class Actor;
class CoverPoint;
class Fighter;
class Ladder;
class Seat;
class SpawnPoint;
class Squad;
class Vehicle;
class Weapon;

enum class Stance
{
    Stand,
    Crouch,
    Prone
};
void Describe(Enum<Stance>& type);

/// What a soldier wants: the player's controls, or a bot's thoughts. It answers the soldier's questions and
/// hears what happens to him.
class ActorController : public Behaviour
{
public:
    using Behaviour::Describe;
    static void Describe(Class<ActorController>& type);

    virtual Vector3 FacingDirection() = 0;
    virtual Vector3 Velocity() = 0; // on foot
    virtual Vector3 GetHeadPosition();
    virtual bool IsMoving() = 0;
    virtual bool OnGround() = 0;
    virtual bool ProjectToGround() = 0;                  // whether the soldier keeps himself on the ground
    virtual bool CurrentWaypoint(Vector3& waypoint) = 0; // the place to reach exactly, if there is one
    virtual void MarkReachedWaypoint() = 0;

    virtual bool Fire() = 0;
    virtual bool Aiming() = 0;
    virtual bool Reload() = 0;
    virtual bool SwitchFireMode() = 0;
    virtual bool NextSightMode() = 0;
    virtual bool PreviousSightMode() = 0;
    virtual bool UseMuzzleDirection() = 0;
    virtual bool UseEyeMuzzle() = 0; // shots leave from the eye

    virtual Vector2 AimInput() = 0;
    virtual float RangeInput() = 0; // of mortars
    virtual Vector3 SwimInput() = 0;
    virtual float LadderInput() = 0;      // upwards
    virtual Vector2 ParachuteInput() = 0; // x sideways, y forward
    virtual Vector2 CarInput() = 0;       // x right, y forward; tanks too
    virtual Vector2 BoatInput() = 0;
    virtual Vector4 HelicopterInput() = 0; // x yaw right, y up, z roll left, w nose down
    virtual Vector4 AirplaneInput() = 0;
    virtual bool ForceStopVehicle() = 0;
    virtual bool Countermeasures() = 0;

    virtual float Lean() = 0;
    virtual bool Jump() = 0;
    virtual bool Crouch() = 0;
    virtual bool Prone() = 0;
    virtual bool DeployParachute() = 0;
    virtual bool IsSprinting() = 0;
    virtual bool UseSprintingAnimation() = 0;
    virtual bool HoldingSprint() = 0;
    virtual bool IdlePose() = 0;
    virtual bool IsAlert() = 0;
    virtual bool IsAirborne() = 0;

    virtual bool ChangeStance(Stance stance) = 0; // whether it may
    virtual void ForceChangeStance(Stance stance) = 0;
    virtual void Move(const Vector3& movement) = 0;
    virtual void SetPositionAndRotation(const Vector3& position, const Quaternion& rotation) = 0;
    virtual void DisableMovement() = 0;
    virtual void EnableMovement() = 0;
    virtual bool IsMovementEnabled() = 0;
    virtual void DisableInput() = 0;
    virtual void EnableInput() = 0;
    virtual void LookAt(const Vector3& position) = 0;

    virtual Ref<SpawnPoint> SelectedSpawnPoint() = 0;
    virtual LoadoutSet GetLoadout() = 0;
    virtual Transform& WeaponParent() = 0;
    virtual Transform& TpWeaponParent() = 0;

    virtual void SpawnAt(const Vector3& position, const Quaternion& rotation) = 0;
    virtual void Die(Ref<Actor> killer) = 0;
    virtual void ReceivedDamage(bool friendlyFire, float damage, float balanceDamage, const Vector3& point,
                                const Vector3& direction, const Vector3& force) = 0;
    virtual void OnVehicleWasDamaged(Ref<Actor> source, float damage) = 0;
    virtual void SwitchedToWeapon(Ref<Weapon> weapon) = 0;
    virtual void ApplyRecoil(const Vector3& impulse) = 0;
    virtual void StartLadder(Ladder& ladder) = 0;
    virtual void EndLadder(const Vector3& exitPosition, const Quaternion& flatFacing) = 0;
    virtual void StartSeated(Seat& seat) = 0;
    virtual void EndSeated(Seat& leftSeat, const Vector3& exitPosition, const Quaternion& flatFacing,
                           bool forcedByFallingOver) = 0;
    virtual void StartRagdoll() = 0;
    virtual void GettingUp() = 0;
    virtual void EndRagdoll() = 0;
    virtual void StartClimbingSlope() = 0;
    virtual void OnCancelParachute() = 0;
    virtual void FillDriverSeat() = 0;

    virtual bool FindCover() = 0;
    virtual bool EnterCover(CoverPoint& coverPoint) = 0;
    virtual bool FindCoverAtPoint(const Vector3& point) = 0;
    virtual bool FindCoverAwayFrom(const Vector3& point) = 0;
    virtual bool FindCoverTowards(const Vector3& direction) = 0;
    virtual void LeaveCover() = 0;

    virtual Ref<Squad> GetSquad() = 0;
    virtual bool IsGroupedUp() = 0;
    virtual bool IsOnPlayerSquad() = 0;
    virtual void OnAssignedToSquad(Squad& squad) = 0;
    virtual void OnDroppedFromSquad() = 0;
    virtual void ChangeToSquad(Squad& squad) = 0;
    virtual bool IsReadyToPickUpPassengers() = 0;
    virtual bool IsTakingFire() = 0;
    virtual bool HasSpottedTarget() = 0;
    virtual Ref<Actor> GetTarget() = 0;
    virtual bool HasPath() = 0;
    virtual Vector3 PathEndPoint() = 0;

    // What only a player notices of his soldier
    virtual bool IsPlayer() { return false; }
    virtual bool IsFirstPerson() { return false; }
    virtual bool IsTakingPictures() { return false; } // the world stands still for him
    virtual bool SeesDetail(const Vector3& /*place*/) { return true; }
    virtual bool SeesOwnBlood() { return true; }
    virtual bool ReloadsWhenEmpty() { return false; }
    virtual void OnHealthChanged(bool /*isFelt*/) {} // not felt: somebody has only set it
    virtual void OnHealed() {}                       // with a medipack or at a crate
    virtual void OnResupplied() {}
    virtual void OnAmmoChanged() {}
    virtual void OnSightModeChanged(const Weapon& /*weapon*/) {}
    virtual void OnScopeRaised() {}
    virtual void StayInVehicle() {}                     // until he comes to life again
    virtual void OnSeatWeaponChanged(Seat& /*seat*/) {} // it may have a camera of its own
    virtual void OnHitSomebody() {}                     // with a shot, a blow or a bomb
    virtual void OnKill(Actor& /*dead*/) {}
    virtual void OnVehicleKill(Vehicle& /*vehicle*/, bool /*isOnlyDisabled*/) {}
    virtual void OnRepaired(const Vehicle& /*vehicle*/) {}
    virtual void BulletFlyby(const Vector3& /*position*/, float /*pitch*/) {}
    virtual void Shake(float /*strength*/, int /*times*/, const Vector3& /*push*/ = {}) {}
    virtual void Deafen() {}
    virtual Ref<Transform> Eye() { return {}; }      // through which he looks just now
    virtual float GetZoomSensitivity() { return 1; } // how much slower he turns what he sees enlarged

    Fighter& GetFighter() const; // his soldier, as everybody sees him

    Ref<Actor> actor;
};
