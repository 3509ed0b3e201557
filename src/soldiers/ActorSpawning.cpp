#include "ai/bots/AiActorController.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "core/CalderscriptEvents.h"
#include "engine/animation/Animator.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "localisation/multiLangConst.h"
#include "modes/GameModeBase.h"
#include "soldiers/Actor.h"
#include "soldiers/ActorInfo.h"
#include "soldiers/Seat.h"
#include "soldiers/body/ActiveRaggy.h"
#include "soldiers/body/ActorIk.h"
#include "soldiers/body/Hitbox.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponManager.h"

#include <algorithm>
#include <span>

namespace
{
constexpr float RAGDOLL_DRIVE_SPRING = 700, RAGDOLL_DRIVE_DAMPING = 3;
constexpr float BONUS_SPRINT_SPEED_CHARGE_TIME_SPAWNED = 3;
} // namespace

void Actor::SpawnAt(const Vector3& position, const Quaternion& fullRotation, const LoadoutSet* forcedLoadout)
{
    const Quaternion rotation = Quaternion::Euler({0, fullRotation.GetEuler().y, 0});
    StopRoutine("HideDeadActor");
    StandUpAnew();
    ForceStance(Stance::Stand);
    LeaveEverything();
    if (autoMoveActor)
        SetPositionAndRotation(position, rotation);

    LoadoutSet loadout = forcedLoadout ? *forcedLoadout : GameModeBase::instance->GetLoadout(*this);
    const Ref<AiActorController> bot = ActorManager::FindBot(*this);
    gameEvents.onActorSelectedLoadout.Invoke(*this, &loadout, bot ? &bot->loadoutStrategy : nullptr);
    SpawnLoadoutWeapons(loadout);
    if (aiControlled && ActorInfo)
        ActorInfo->Begin(multiLangConst::GetValue(name));

    dead = false;
    balance = maxBalance;
    health = maxHealth;
    fallStartHeight = position.y;
    controller->EnableInput();
    controller->SpawnAt(position, rotation);
    controller->EnableMovement();
    ResetParachuteCountdown();

    Show();
    Unfreeze();
    EnableHitboxColliders();
    ActorManager::SetAlive(*this);
    UpdateCachedValues();
    gameEvents.onActorSpawn.Invoke(*this);
    if (Jiantou)
        Jiantou->SetActive(false);
}

/// His animated body takes over, as if nothing had ever happened to it.
void Actor::StandUpAnew()
{
    ragdoll->animatedObject->SetActive(true);
    ragdoll->SetDrive(RAGDOLL_DRIVE_SPRING, RAGDOLL_DRIVE_DAMPING);
    ragdoll->SetControl(true);
    ragdoll->StopRagdoll();
    fallenOver = isGettingUp = false;
    animator->SetEnabled(true);
    animator->SetLayerWeight(RAGDOLL_ANIMATION_LAYER, 0);
    animator->SetTrigger("reset");
    for (const NameHash state : {NameHash("dead"), NameHash("ragdolled"), NameHash("seated"),
                                 NameHash("reloading"), NameHash("climbing")})
        animator->SetBool(state, false);
    ik->turnBody = true;
    ik->weight = 1;
    ik->SetHandIkEnabled(false, false);

    hasSpawnedAmmoReserve = isInvulnerable = hasHeroArmor = makesProximityMovementNoise = needsResupply =
        moving = false;
    visibilityDistanceModifier = animatedSoldierHeightOffset = 0;
    aimAnimationLayerWeight = 1;
    climbObstacleAction.Stop();
    climbObstacleCooldownAction.Start();
    bonusSprintSpeedAction.StartLifetime(BONUS_SPRINT_SPEED_CHARGE_TIME_SPAWNED);
}

/// A living soldier may be sent elsewhere from his seat, a ladder, the water or the air.
void Actor::LeaveEverything()
{
    if (seat)
    {
        seat->OccupantLeft();
        seat = {};
        GetTransform().SetParent(originalParent ? &*originalParent : nullptr);
        SetColliderLayers(hitboxColliders, Hitbox::LAYER);
        SetColliderLayers(ragdollColliders, Hitbox::RAGDOLL_LAYER);
    }
    ladder = {};
    CutParachutes();
    parachuteDeployAction.Stop();
    parachuteDeployStunAction.Stop();
    immersedInWater = feetAreInWater = false;
    swimmingAction.Stop();
}

void Actor::SetPositionAndRotation(const Vector3& position, const Quaternion& rotation)
{
    controller->SetPositionAndRotation(position, rotation);
    lastSoldierHeight = position.y;
}

void Actor::SpawnLoadoutWeapons(const LoadoutSet& loadout)
{
    for (int slot = 0; slot < static_cast<int>(weapons.size()); ++slot)
        DropWeapon(slot);
    weaponImposterRenderers.clear();
    hasAmmoBox = hasMedipack = hasRepairTool = hasSmokeScreen = false;

    const bool isZombie = CurrentBattle::instance->isZombieMode && team == 1;
    LoadoutSet carried = !aiControlled ? CurrentBattle::instance->loadout
                         : isZombie    ? loadout
                                       : PickBotLoadout();
    if (const Ref<AiActorController> bot = ActorManager::FindBot(*this);
        bot && bot->loadoutStrategy.type == LoadoutType::Repair)
        carried.gear1 = loadout.gear1; // or he'd stand before what is broken with empty hands
    int slot = 0;
    for (const Ref<WeaponEntry>& entry :
         {carried.primary, carried.secondary, carried.gear1, carried.gear2, carried.gear3})
        SpawnWeapon(entry, slot++);
    SwitchToFirstAvailableWeapon();
}

/// Bots draw from fixed places in the catalogue, whatever their team has been given.
LoadoutSet Actor::PickBotLoadout()
{
    struct Choice
    {
        int below; // the draw, out of 100
        int entry; // in the catalogue; -1: nothing
        int last = -1;
    };
    static constexpr Choice primary[]{{20, 0}, {30, 3}, {40, 12}, {60, 36}, {80, 38}, {90, 4}, {100, 8}},
        secondary[]{{50, 18}, {80, 44}, {100, 46}},
        gear[]{{20, 22, 16}, {40, 22, 54}, {50, 22, 26}, {60, 44, 26}, {70, 44}, {100, 43}};

    const auto draw = [](std::span<const Choice> choices) {
        const int drawn = Random::RangeInt(0, 100);
        return *std::ranges::find_if(choices, [&](const Choice& choice) { return drawn < choice.below; });
    };
    const auto get = [](int entry) {
        const std::vector<Ref<WeaponEntry>>& all = WeaponManager::instance->weapons;
        return entry >= 0 && entry < static_cast<int>(all.size()) ? all[entry] : Ref<WeaponEntry>();
    };
    const Choice first = draw(primary), second = draw(secondary), third = draw(gear);
    return {get(first.entry), get(second.entry), get(third.entry), {}, get(third.last)};
}

void Actor::Activate()
{
    Show();
    Unfreeze();
    EnableHitboxColliders();
    isDeactivated = false;
    dead = false;
    ActorManager::SetAlive(*this);
}

void Actor::Deactivate()
{
    Hide();
    Freeze();
    DisableHitboxColliders();
    isDeactivated = true;
    dead = true;
    ActorManager::SetDead(*this);
}

void Actor::Freeze()
{
    isFrozen = true;
    if (!activeWeapon || !wasFiring)
        return;
    activeWeapon->StopFire();
    wasFiring = false;
    animator->speed = 0;
}

void Actor::Unfreeze()
{
    isFrozen = false;
    animator->speed = 1;
}
