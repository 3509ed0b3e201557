/*
 * Puts a soldier into the battle and takes him out of it for a while. SpawnAt clears what the last
 * life left on his body, frees him from seat, ladder, water and air, arms him, restores his
 * health, and only then shows him and reports him alive. ChooseWeapons and PickBotLoadout decide
 * what Carry puts into his slots. Deactivate and Activate instead make a pause, using the dead
 * flag without a death.
 */
#include "ai/bots/AiActorController.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "core/CalderscriptEvents.h"
#include "engine/animation/Animator.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "localisation/Texts.h"
#include "modes/GameModeBase.h"
#include "soldiers/Actor.h"
#include "soldiers/ActorInfo.h"
#include "soldiers/Seat.h"
#include "soldiers/body/ActiveRaggy.h"
#include "soldiers/body/ActorIk.h"
#include "soldiers/sides/ActorDeath.h"
#include "soldiers/sides/ActorEquipment.h"
#include "soldiers/sides/ActorFacing.h"
#include "soldiers/sides/ActorFall.h"
#include "soldiers/sides/ActorLooks.h"
#include "soldiers/sides/ActorMovement.h"
#include "soldiers/sides/ActorObstacles.h"
#include "soldiers/sides/ActorParachute.h"
#include "soldiers/sides/ActorWater.h"
#include "soldiers/sides/ActorWeapons.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponManager.h"

#include <algorithm>
#include <span>
#include <utility>

namespace
{
// Stiff enough to hold a living body; Die loosens them to 50 and 1.
constexpr float RAGDOLL_DRIVE_SPRING = 700, RAGDOLL_DRIVE_DAMPING = 3;
constexpr float BONUS_SPRINT_SPEED_CHARGE_TIME_SPAWNED = 3;

/// His animated body takes over, as if nothing had ever happened to it.
void StandUpAnew(Actor& actor)
{
    // HideDeadActor may have switched it off.
    actor.ragdoll->animatedObject->SetActive(true);
    actor.ragdoll->SetDrive(RAGDOLL_DRIVE_SPRING, RAGDOLL_DRIVE_DAMPING);
    actor.ragdoll->SetControl(true);
    actor.ragdoll->StopRagdoll();
    actor.fallenOver = actor.fall->isGettingUp = false;
    actor.animator->SetEnabled(true);
    actor.animator->SetLayerWeight(ActorFall::RAGDOLL_ANIMATION_LAYER, 0);
    actor.animator->SetTrigger("reset");
    // Flags left from the last life would pull the animator straight back out of the reset.
    for (const NameHash state : {NameHash("dead"), NameHash("ragdolled"), NameHash("seated"),
                                 NameHash("reloading"), NameHash("climbing")})
        actor.animator->SetBool(state, false);
    actor.ik->turnBody = true;
    actor.ik->weight = 1;
    actor.ik->SetHandIkEnabled(false, false);

    actor.hasSpawnedAmmoReserve = actor.isInvulnerable = actor.hasHeroArmor =
        actor.makesProximityMovementNoise = actor.needsResupply = actor.moving = false;
    actor.visibilityDistanceModifier = actor.movement->heightOffset = 0;
    actor.facing->aimLayerWeight = 1;
    actor.CancelClimbObstacle();
    actor.obstacles->cooldownAction.Start();
    actor.movement->DelayBonusSprint(BONUS_SPRINT_SPEED_CHARGE_TIME_SPAWNED);
}

/// A living soldier may be sent elsewhere from his seat, a ladder, the water or the air.
void LeaveEverything(Actor& actor)
{
    if (actor.seat)
    {
        actor.LeaveSeat(false);
        // The colliders go back to the layers they need on foot.
        ActorLooks::SetColliderLayers(actor.hitboxColliders, Layer::Hitbox);
        ActorLooks::SetColliderLayers(actor.ragdollColliders, Layer::Ragdoll);
    }
    // Cleared without ExitLadder, which would move him to the ladder's exit.
    actor.ladder = {};
    actor.CutParachutes();
    actor.parachute->deployAction.Stop();
    actor.parachute->stunAction.Stop();
    actor.immersedInWater = actor.feetAreInWater = false;
    actor.water->swimmingAction.Stop();
}

/// Bots draw from fixed places in the catalogue. What their team hasn't got gives way to their own choice.
LoadoutSet PickBotLoadout(int team, const LoadoutSet& ownChoice)
{
    struct Choice
    {
        int below; // the draw, out of 100
        int entry; // in the catalogue; -1: nothing
        int last = -1;
    };
    // Each below is a running limit, not a share: a draw of 25 passes 20 and stops at 30, giving
    // entry 3. Entries are positions in WeaponManager's list, so reordering that list changes what
    // bots carry.
    static constexpr Choice primary[]{{20, 0}, {30, 3}, {40, 12}, {60, 36}, {80, 38}, {90, 4}, {100, 8}},
        secondary[]{{50, 18}, {80, 44}, {100, 46}},
        gear[]{{20, 22, 16}, {40, 22, 54}, {50, 22, 26}, {60, 44, 26}, {70, 44}, {100, 43}};

    const auto draw = [](std::span<const Choice> choices) {
        const int drawn = Random::RangeInt(0, 100);
        // The result is used without a check, so each table must end with a limit above the
        // highest draw.
        return *std::ranges::find_if(choices, [&](const Choice& choice) { return drawn < choice.below; });
    };
    const auto get = [&](int entry, const Ref<WeaponEntry>& own) {
        const std::vector<Ref<WeaponEntry>>& all = WeaponManager::instance->weapons;
        // Both -1 and a place beyond a shorter catalogue give an empty slot, not his own choice.
        if (entry < 0 || entry >= static_cast<int>(all.size()))
            return Ref<WeaponEntry>();
        return CurrentBattle::instance->teamInfo.team.at(team).IsWeaponEntryAvailable(all[entry]) ? all[entry]
                                                                                                  : own;
    };
    const Choice first = draw(primary), second = draw(secondary), third = draw(gear);
    // A single gear draw settles two places, so those come in fixed pairs: 30 gives entries 22 and
    // 54.
    return {get(first.entry, ownChoice.primary),
            get(second.entry, ownChoice.secondary),
            get(third.entry, ownChoice.gear1),
            {},
            get(third.last, ownChoice.gear2)};
}
} // namespace

void Actor::SpawnAt(const Vector3& position, const Quaternion& fullRotation, const LoadoutSet* forcedLoadout)
{
    // Keeps the heading alone, so a tilted spawn point doesn't tilt him.
    const Quaternion rotation = Quaternion::Euler({0, fullRotation.GetEuler().y, 0});
    // Left running from his last death, it would hide the new body. The string must match the
    // routine's name.
    StopRoutine("HideDeadActor");
    StandUpAnew(*this);
    ForceStance(Stance::Stand);
    LeaveEverything(*this);
    if (autoMoveActor)
        SetPositionAndRotation(position, rotation);

    LoadoutSet loadout =
        ChooseWeapons(forcedLoadout ? *forcedLoadout : GameModeBase::instance->GetLoadout(*this));
    const Ref<AiActorController> bot = ActorManager::FindBot(*this);
    // Listeners get a pointer and may change the loadout, so this must come before Carry.
    gameEvents.onActorSelectedLoadout.Invoke(*this, &loadout, bot ? &bot->loadoutStrategy : nullptr);
    Carry(loadout);
    if (aiControlled && ActorInfo)
        ActorInfo->Begin(Texts::GetValue(name));

    dead = false;
    balance = maxBalance;
    health = maxHealth;
    // Otherwise the height of his last life would count as a fall.
    fall->startHeight = position.y;
    controller->EnableInput();
    controller->SpawnAt(position, rotation);
    controller->EnableMovement();
    parachute->ResetCountdown();

    Show();
    Unfreeze();
    EnableHitboxColliders();
    ActorManager::SetAlive(*this);
    UpdateCachedValues();
    // Comes after health, weapons, place and registry are set, so listeners meet a finished
    // soldier.
    gameEvents.onActorSpawn.Invoke(*this);
    if (Jiantou)
        Jiantou->SetActive(false);
}

/// Whoever lay or fell stands there, and hasn't fallen so far.
void Actor::SetPositionAndRotation(const Vector3& position, const Quaternion& rotation)
{
    // A dead body may be moved, but it stays down.
    if (fallenOver && !dead)
        InstantGetUp();
    controller->SetPositionAndRotation(position, rotation);
    // Both heights move with him, so the jump is neither smoothed like a step nor counted as a
    // drop.
    movement->lastHeight = fall->startHeight = position.y;
}

LoadoutSet Actor::ChooseWeapons(const LoadoutSet& loadout) const
{
    // A mode that issues weapons has the last word, even over the player's own loadout.
    if (GameModeBase::instance && GameModeBase::instance->issuesWeapons)
        return loadout;
    if (!aiControlled)
        return CurrentBattle::instance->loadout;
    const bool isZombie = CurrentBattle::instance->isZombieMode && team == 1;
    // In zombie mode team 1 keeps what it was given and draws nothing.
    LoadoutSet chosen = isZombie ? loadout : PickBotLoadout(team, loadout);
    if (const Ref<AiActorController> bot = ActorManager::FindBot(*this);
        bot && bot->loadoutStrategy.type == LoadoutType::Repair)
        chosen.gear1 = loadout.gear1; // or he'd stand before what is broken with empty hands
    return chosen;
}

void Actor::Carry(const LoadoutSet& carried)
{
    // The old weapons go first, since the new ones take the same slots.
    for (int slot = 0; slot < static_cast<int>(weapons.size()); ++slot)
        DropWeapon(slot);
    equipment->imposters.clear();
    hasAmmoBox = hasMedipack = hasRepairTool = hasSmokeScreen = false;
    int slot = 0;
    for (const Ref<WeaponEntry>& entry :
         {carried.primary, carried.secondary, carried.gear1, carried.gear2, carried.gear3})
        SpawnWeapon(entry, slot++);
    SwitchToFirstAvailableWeapon();
}

void Actor::Activate()
{
    Show();
    Unfreeze();
    EnableHitboxColliders();
    isDeactivated = false;
    // Wakes only someone who was alive when he was deactivated; the exchange uses up the mark, so
    // a second call revives nobody.
    if (!std::exchange(death->wakesAlive, false) || !dead)
        return;
    dead = false;
    ActorManager::SetAlive(*this);
}

void Actor::Deactivate()
{
    Hide();
    Freeze();
    DisableHitboxColliders();
    // Must be read before dead is set below. The || keeps the mark when Deactivate is called
    // twice, as the second call already finds him dead.
    death->wakesAlive = death->wakesAlive || !dead;
    isDeactivated = true;
    // Only the flag and the registry change: no weapon is dropped, no death counted and no event
    // raised here.
    dead = true;
    ActorManager::SetDead(*this);
}

void Actor::Freeze()
{
    isFrozen = true;
    if (!activeWeapon || !hands->wasFiring)
        return;
    activeWeapon->StopFire();
    hands->wasFiring = false;
    animator->speed = 0;
}

void Actor::Unfreeze()
{
    isFrozen = false;
    animator->speed = 1;
}
