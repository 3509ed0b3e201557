/*
 * Gives scripts their hold on a soldier: his state, damage, movement, seats, weapons and looks.
 * Many rows point straight at members of Actor; the helpers before the table serve calls that need
 * a further step, such as telling the controller about new health or leaving a seat before a
 * teleport. Questions that depend on who steers the soldier go to actor.controller, or to the bot
 * that ActorManager finds for him. The shorter forms of Damage and SpawnAt fill in defaults and
 * call the longer ones, so a change to the longest form reaches them too.
 */
#include "ai/bots/AiActorController.h"
#include "ai/ways/Ladder.h"
#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "battle/CurrentBattle.h"
#include "engine/animation/body/HumanBodyBones.h"
#include "engine/render/Material.h"
#include "engine/render/meshes/Mesh.h"
#include "places/CapturePoint.h"
#include "places/Team.h"
#include "scripting/Expose.h"
#include "scripting/ScriptError.h"
#include "scripting/bindings/Bindings.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "soldiers/body/ActiveRaggy.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponEntry.h"

#include <algorithm>

namespace
{
bool Damage(Actor& actor, const Ref<Actor>& source, float health, float balance, bool isSplash,
            bool isPiercing, const Vector3& point, const Vector3& direction, const Vector3& force)
{
    // Packs the loose arguments into one damage info, in the order of its fields. The true in the
    // middle has no script argument of its own; a script that wants another value there uses the
    // form of Damage that takes a whole info.
    return actor.Damage(source, {health, balance, isSplash, isPiercing, true, point, direction, force});
}
bool DamageHere(Actor& actor, const Ref<Actor>& source, float health, float balance, bool isSplash,
                bool isPiercing)
{
    // With no point given, the hit is placed at the actor's own position and directed upwards.
    return Damage(actor, source, health, balance, isSplash, isPiercing, actor.Position(), Vector3::up, {});
}
bool DamageSimply(Actor& actor, float health)
{
    // Asks for loss of health alone: Damage(30) becomes a hit of 30 health and 0 balance, with no
    // source, neither splash nor piercing.
    return DamageHere(actor, nullptr, health, 0, false, false);
}

// The controller is told after the write, so that it finds the new value in the actor. The number
// is stored as given, without being held to maxHealth here.
void SetHealth(Actor& actor, float health)
{
    actor.health = health;
    actor.controller->OnHealthChanged(false);
}
void SetBalance(Actor& actor, float balance)
{
    actor.balance = balance;
    // Has to follow the write, since it takes no argument and can only learn the new balance from
    // the actor.
    actor.OnBalanceSetManually();
}
void SetName(Actor& actor, const std::string& name)
{
    actor.name = name;
    // Writing the name alone would tell nobody; raising the event afterwards lets its listeners
    // read the new name from the fighter.
    battleNews.onRecordChanged.Raise(Ref<Fighter>(actor));
}

void SpawnTurned(Actor& actor, const Vector3& position, const Quaternion& rotation)
{
    // Only a soldier not steered by the AI is refused, and only while the player spectates; bots
    // spawn either way. The throw comes before anything about the actor has changed.
    if (!actor.aiControlled && CurrentBattle::IsSpectating())
        throw ScriptError("the player only watches, so he has no soldier");
    actor.SpawnAt(position, rotation);
}
void SpawnAt(Actor& actor, const Vector3& position)
{
    // Goes through SpawnTurned with a default rotation, so the spectator check holds for this form
    // as well.
    SpawnTurned(actor, position, {});
}

/// Scripts call it for everybody, be he seated or not.
void ExitVehicle(Actor& actor)
{
    // LeaveSeat is kept for those who have a seat, so a script may call this for a soldier on
    // foot.
    if (actor.IsSeated())
        actor.LeaveSeat(false);
    // Stands outside the seat test, so a bot on foot gets the call too. Where FindBot gives no
    // bot, this step is skipped.
    if (const Ref<AiActorController> bot = ActorManager::FindBot(actor))
        bot->LeaveVehicle();
}

// Seat and ladder are left before the move, so that the soldier is no longer tied to either when
// his new position is set.
void TeleportTo(Actor& actor, const Vector3& position, const Quaternion& rotation)
{
    // Uses ExitVehicle and not LeaveSeat alone, so that a bot's controller also gives up the
    // vehicle.
    if (actor.IsSeated())
        ExitVehicle(actor);
    if (actor.IsOnLadder())
        actor.ExitLadder();
    // Only the turn about the vertical axis is kept, which leaves the soldier upright: Euler
    // angles of (30, 90, 10) become (0, 90, 0).
    const Vector3 heading(0, rotation.GetEuler().y, 0);
    actor.SetPositionAndRotation(position, Quaternion::Euler(heading));
    actor.UpdateCachedValues(); // the script may ask at once where he is
}

bool CanEnterSeat(const Actor& actor, const Ref<Seat>& seat)
{
    // The null test must come first, because the later tests read through seat. A seat with no
    // vehicle passes the vehicle test, and one whose vehicle is dead fails it. The actor's own
    // CanEnterSeat() takes no seat and covers just his side of the question; scripts see that part
    // alone as canBeSeated.
    return seat && seat->GetGameObject().IsActive() && actor.CanEnterSeat() &&
           !(seat->vehicle && seat->vehicle->dead) && !seat->IsOccupied();
}
// One body serves two script calls: SwitchToSeat passes false for swaps and SwapWithSeat passes
// true, and SwitchSeat receives the flag.
template <bool swaps>
bool ChangeSeat(Actor& actor, const Seat& seat)
{
    const std::vector<Ref<Seat>>& seats = seat.vehicle->seats;
    // SwitchSeat wants an index, so the seat is looked up by address in its vehicle's list; the
    // third seat gives 2. If the list doesn't hold it, the result is false and SwitchSeat isn't
    // called.
    const auto found = std::ranges::find(seats, &seat, &Ref<Seat>::Find);
    return found != seats.end() && actor.SwitchSeat(static_cast<int>(found - seats.begin()), swaps);
}

void SetSkin(Actor& actor, const Ref<Mesh>& mesh, const std::vector<Ref<Material>>& materials,
             int teamMaterial)
{
    // Builds the same four fields as a scripted MeshSkin, the last one empty, so a script can
    // dress a soldier without making a skin object first.
    actor.SetModelSkin({mesh, materials, teamMaterial, {}});
}

// Serves isCrouching, isProne and isStanding. They compare the same field with different values,
// so no two of them are true at once.
template <Stance stance>
bool Stands(const Actor& actor)
{
    return actor.stance == stance;
}
} // namespace

void ExposeSoldiers()
{
    Expose<Team>("Team");
    // Rows with two functions read through the first and write through the second, for cases where
    // a plain assignment isn't enough: setting isFrozen calls Freeze or Unfreeze. actorIndex and
    // actorTeamIndex add 1, so index 0 in the game is 1 for scripts, in line with Lua's counting.
    // activeVehicle gives an empty Ref when there is no seat. Forms that share a name differ in
    // their number of arguments. SetSkin with an ActorSkin applies its characterSkin and leaves
    // the arm and kick leg parts unused.
    Expose<Actor>("Actor") = {
        {"maxHealth maxBalance speedMultiplier dropsAmmoOnKick"},
        {"name", &Actor::name, SetName},
        {"health", &Actor::health, SetHealth},
        {"balance", &Actor::balance, SetBalance},
        {"canDeployParachute", &Actor::canDeployParachute},
        {"hitboxCollidersAreEnabled", &Actor::HitboxCollidersAreEnabled,
         [](Actor& a, bool value) { value ? a.EnableHitboxColliders() : void(a.DisableHitboxColliders()); }},
        {"isFrozen", &Actor::isFrozen, [](Actor& a, bool value) { value ? a.Freeze() : a.Unfreeze(); }},
        {"isRendered", &Actor::isRendered, [](Actor& a, bool value) { value ? a.Show() : a.Hide(); }},

        {"const activeSeat", &Actor::seat},
        {"activeVehicle", [](const Actor& a) { return a.seat ? a.seat->vehicle : Ref<Vehicle>(); }},
        {"const activeWeapon", &Actor::activeWeapon},
        {"aiController", [](const Actor& a) { return ActorManager::FindBot(a); }},
        {"currentCapturePoint", &Actor::GetCurrentCapturePoint},
        {"const ladder", &Actor::ladder},
        {"squad", [](const Actor& a) { return a.controller->GetSquad(); }},
        {"actorIndex", [](const Actor& a) { return a.actorIndex + 1; }},
        {"actorTeamIndex", [](const Actor& a) { return a.teamActorIndex + 1; }},
        {"centerPosition", &Actor::CenterPosition},
        {"position", &Actor::Position},
        {"velocity", &Actor::Velocity},
        {"facingDirection", [](const Actor& a) { return a.controller->FacingDirection(); }},
        {"rotation", [](const Actor& a) { return a.controller->GetTransform().GetRotation(); }},
        {"team", [](const Actor& a) { return Team(a.team); }},
        {"const weaponSlots", &Actor::weapons},
        {"onTakeDamage", &Actor::onTakeDamage},

        {"canBeSeated", &Actor::CanEnterSeat},
        {"canCapturePoint", &Actor::CanCapturePoint},
        {"isAtResupplyCrate", &Actor::GetIsAtResupplyCrate},
        {"const isDeactivated", &Actor::isDeactivated},
        {"isReadyToSpawn", &Actor::IsReadyToSpawn},
        {"isResupplyingAmmo", &Actor::GetIsResupplyingAmmo},
        {"isResupplyingHealth", &Actor::GetIsResupplyingHealth},
        {"isAiming", &Actor::IsAiming},
        {"const isBot", &Actor::aiControlled},
        {"isCrouching", Stands<Stance::Crouch>},
        {"const isDead", &Actor::dead},
        {"isDriver", &Actor::IsDriver},
        {"const isFallenOver", &Actor::fallenOver},
        {"const isInWater", &Actor::immersedInWater},
        {"isOnLadder", &Actor::IsOnLadder},
        {"const isParachuteDeployed", &Actor::parachuteDeployed},
        {"isPassenger", &Actor::IsPassenger},
        {"isPlayer", [](const Actor& a) { return ActorManager::instance->player.Find() == &a; }},
        {"isProne", Stands<Stance::Prone>},
        {"isSeated", &Actor::IsSeated},
        {"isSprinting", [](const Actor& a) { return a.controller->IsSprinting(); }},
        {"isStanding", Stands<Stance::Stand>},
        {"isSwimming", &Actor::IsSwimming},
        {"const needsResupply", &Actor::needsResupply},
        {"wasRecentlyInWater", &Actor::WasRecentlyInWater},

        {"Damage(health)", DamageSimply},
        {"Damage(source, health, balance, isSplash, isPiercing)", DamageHere},
        {"Damage(source, health, balance, isSplash, isPiercing, point, direction, force)", Damage},
        {"Damage(source, info)", &Actor::Damage},
        {"KillSilently()", &Actor::KillSilently},
        {"FallOver()", &Actor::FallOver},
        {"KnockOver(force)", &Actor::KnockOver},
        {"SpawnAt(position)", SpawnAt},
        {"SpawnAt(position, rotation)", SpawnTurned},
        {"TeleportTo(position, rotation)", TeleportTo},
        {"Activate()", &Actor::Activate},
        {"Deactivate()", &Actor::Deactivate},
        {"CanEnterSeat(seat)", CanEnterSeat},
        {"EnterSeat(seat)", [](Actor& a, const Ref<Seat>& seat) { return a.EnterSeat(seat); }},
        {"SwitchToSeat(seat)", ChangeSeat<false>},
        {"SwapWithSeat(seat)", ChangeSeat<true>},
        {"EnterVehicle(vehicle)", &Actor::EnterVehicle},
        {"ExitVehicle()", ExitVehicle},
        {"GetOnLadder(ladder)", &Actor::GetOnLadder},
        {"ExitLadder()", [](Actor& a) { a.IsOnLadder() ? a.ExitLadder() : void(); }},
        {"DeployParachute()", &Actor::DeployParachute},
        {"CutParachute()", &Actor::CutParachutes},
        {"EquipNewWeaponEntry(entry, slotNumber, forceSwitchTo)", &Actor::EquipNewWeaponEntry},
        {"RemoveWeapon(slotNumber)", &Actor::DropWeapon},
        {"InstantlyReloadCarriedWeapons()", &Actor::InstantlyReloadCarriedWeapons},
        {"IsWeaponUnholstered()", &Actor::HasUnholsteredWeapon},
        {"CanBeDamagedBy(weapon)", &Actor::CanBeDamagedBy},
        {"ResupplyAmmo()", &Actor::ResupplyAmmo},
        {"ResupplyHealth()", &Actor::ResupplyHealth},
        {"SetSkin(actorSkin)", [](Actor& a, const ActorSkin& skin) { a.SetModelSkin(skin.characterSkin); }},
        {"SetSkin(mesh, materials, teamMaterialIndex)", SetSkin},
        {"ApplyTeamSkin()", [](Actor& actor) { ActorManager::ApplyGlobalTeamSkin(actor); }},
        {"AddAccessory(mesh, materials)",
         [](Actor& a, const Ref<Mesh>& mesh, const std::vector<Ref<Material>>& materials) {
             // Mesh and materials travel as one accessory. RemoveAccessories() takes no argument,
             // so scripts can't pick out a single one to remove.
             a.AddAccessory({mesh, materials});
         }},
        {"RemoveAccessories()", &Actor::RemoveAccessories},
        {"GetHumanoidTransformAnimated(bone)",
         [](Actor& a, HumanBodyBones bone) { return a.ragdoll->animator->GetBoneTransform(bone); }},
        {"GetHumanoidTransformRagdoll(bone)",
         [](Actor& a, HumanBodyBones bone) {
             // The animator is asked first whether the rig has this bone. If it has none, the
             // script gets null and HumanBoneTransformRagdoll, which returns a reference and so
             // has no way to say "none", isn't called. The row before this one returns the
             // animator's transform; this one returns the ragdoll's.
             return a.ragdoll->animator->GetBoneTransform(bone) ? &a.ragdoll->HumanBoneTransformRagdoll(bone)
                                                                : nullptr;
         }},
        {"SetRagdollJointDrive(spring, stiffness)",
         [](Actor& a, float spring, float stiffness) { a.ragdoll->SetDrive(spring, stiffness); }},
        {"SetRagdollJointDriveDefault()", [](Actor& a) { a.ragdoll->SetDriveDefault(); }},
        {"ToString()", [](const Actor& a) { return a.name; }},
    };
}
