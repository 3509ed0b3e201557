/*
 * Supplies a harmless answer to each question listed here, so that a derived controller overrides
 * only what it cares about. Requests for input come back as false, zero or empty, and notices of
 * events are dropped. The soldier's own code can therefore ask without first checking what kind of
 * controller it has. Movement is the exception: Move and SetPositionAndRotation really do change a
 * position.
 */
#pragma once

#include "engine/scene/Transform.h"
#include "soldiers/ActorController.h"

/// A soldier who wants nothing: he stands where he is put and goes where he is pushed. Others override what
/// they do want.
class IdleController : public ActorController
{
public:
    Vector3 FacingDirection() override;
    // Stays zero even when Move shifts him, so on foot his cached velocity is zero too.
    Vector3 Velocity() override { return {}; }
    bool IsMoving() override { return false; }
    bool OnGround() override { return true; }
    bool ProjectToGround() override { return true; }
    // False means no waypoint; the argument is left untouched.
    bool CurrentWaypoint(Vector3&) override { return false; }
    void MarkReachedWaypoint() override {}

    // With this false, UpdateWeapon never starts a shot and at most stops one already under way.
    bool Fire() override { return false; }
    bool Aiming() override { return false; }
    bool Reload() override { return false; }
    bool SwitchFireMode() override { return false; }
    bool NextSightMode() override { return false; }
    bool PreviousSightMode() override { return false; }
    bool UseMuzzleDirection() override { return false; }
    bool UseEyeMuzzle() override { return false; }

    Vector2 AimInput() override { return {}; }
    float RangeInput() override { return 0; }
    // Without a stroke a living ragdoll in water still gets its lift, but no push in any
    // direction.
    Vector3 SwimInput() override { return {}; }
    float LadderInput() override { return 0; }
    Vector2 ParachuteInput() override { return {}; }
    Vector2 CarInput() override { return {}; }
    Vector2 BoatInput() override { return {}; }
    Vector4 HelicopterInput() override { return {}; }
    Vector4 AirplaneInput() override { return {}; }
    bool ForceStopVehicle() override { return false; }
    bool Countermeasures() override { return false; }

    float Lean() override { return 0; }
    bool Jump() override { return false; }
    bool Crouch() override { return false; }
    bool Prone() override { return false; }
    bool DeployParachute() override { return false; }
    bool IsSprinting() override { return false; }
    bool UseSprintingAnimation() override { return false; }
    bool HoldingSprint() override { return false; }
    bool IdlePose() override { return false; }
    // One of the few answers that is true: he counts as alert though he does nothing.
    bool IsAlert() override { return true; }
    bool IsAirborne() override { return false; }

    // Agrees to any stance but keeps no record of it.
    bool ChangeStance(Stance) override { return true; }
    void ForceChangeStance(Stance) override {}
    void Move(const Vector3& movement) override;
    void SetPositionAndRotation(const Vector3& position, const Quaternion& rotation) override;
    void DisableMovement() override {}
    void EnableMovement() override {}
    // Stays true even after DisableMovement, which does nothing here.
    bool IsMovementEnabled() override { return true; }
    void DisableInput() override {}
    void EnableInput() override {}
    void LookAt(const Vector3&) override {}

    Ref<SpawnPoint> SelectedSpawnPoint() override;
    // An empty set, as he chooses no weapons.
    LoadoutSet GetLoadout() override { return {}; }
    // A reference has to name something, so weapons hang from the controller's own transform.
    Transform& WeaponParent() override { return GetTransform(); }
    Transform& TpWeaponParent() override { return GetTransform(); }

    void SpawnAt(const Vector3&, const Quaternion&) override {}
    void Die(Ref<Actor>) override {}
    void ReceivedDamage(bool, float, float, const Vector3&, const Vector3&, const Vector3&) override {}
    void OnVehicleWasDamaged(Ref<Actor>, float) override {}
    // Weapon changes go unnoticed; a derived class that shows or tracks the weapon in hand
    // overrides this. An empty reference means that it was put away.
    void SwitchedToWeapon(Ref<Weapon>) override {}
    void ApplyRecoil(const Vector3&) override {}
    void StartLadder(Ladder&) override {}
    void EndLadder(const Vector3&, const Quaternion&) override {}
    void StartSeated(Seat&) override {}
    void EndSeated(Seat&, const Vector3&, const Quaternion&, bool) override {}
    // He keeps no state about being a ragdoll, so there is nothing to stop or restore here.
    void StartRagdoll() override {}
    void GettingUp() override {}
    void EndRagdoll() override {}
    void StartClimbingSlope() override {}
    void OnCancelParachute() override {}
    void FillDriverSeat() override {}

    // Cover is never found, and EnterCover refuses even when a point is handed to him.
    bool FindCover() override { return false; }
    bool EnterCover(CoverPoint&) override { return false; }
    bool FindCoverAtPoint(const Vector3&) override { return false; }
    bool FindCoverAwayFrom(const Vector3&) override { return false; }
    bool FindCoverTowards(const Vector3&) override { return false; }
    void LeaveCover() override {}

    Ref<Squad> GetSquad() override;
    // Makes UpdateCachedValues class him as plain infantry, not as a group, while he is on foot.
    bool IsGroupedUp() override { return false; }
    bool IsOnPlayerSquad() override { return false; }
    void OnAssignedToSquad(Squad&) override {}
    void OnDroppedFromSquad() override {}
    void ChangeToSquad(Squad&) override {}
    bool IsReadyToPickUpPassengers() override { return false; }
    bool IsTakingFire() override { return false; }
    bool HasSpottedTarget() override { return false; }
    Ref<Actor> GetTarget() override;
    bool HasPath() override { return false; }
    // With no path, the end is where he already is.
    Vector3 PathEndPoint() override { return GetTransform().GetPosition(); }
};
