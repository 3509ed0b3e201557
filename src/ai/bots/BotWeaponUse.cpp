/*
 * Decides on every think whether a bot holds his trigger, and with which weapon. ThinkOfWeapon
 * goes through the claims in order: falling bombs, an empty weapon, smoke, repair, the horn, bags
 * and reloading, and last the target; the first that applies usually ends the think. The result is
 * left in fire, and a set of timers carries bursts, pauses and patience from one think to the
 * next. ShootAtTarget checks aim, sight and comrades before it starts a burst.
 */
#include "ai/bots/AiActorController.h"
#include "battle/ActorManager.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "soldiers/Seat.h"
#include "soldiers/body/Hitbox.h"
#include "vehicles/MountedWeapon.h"
#include "vehicles/Vehicle.h"
#include "weapons/TargetTracker.h"

#include <algorithm>
#include <cmath>
#include <utility>

bool AiActorController::IsMeleeCharging()
{
    if (!HasSpottedTarget() || !actor->activeWeapon)
        return false;
    // The charge lasts while the timer that ThinkOfWeapon starts is running, or without end for a
    // modifier that wants it so.
    return actor->activeWeapon->IsMeleeWeapon() &&
           (modifier.alwaysChargeTarget || !meleeChargeAction.TrueDone());
}

float AiActorController::GetSwingMagnitude() const
{
    const float swing = actor->activeWeapon ? actor->activeWeapon->configuration.aiAimSwing : 0;
    return swing + (actor->parachuteDeployed ? PARAMETERS.AIM_SWING_PARACHUTING : 0);
}

bool AiActorController::SpamFire() const
{
    // spamFireInput flips on each full think, so a weapon that isn't automatic gets a fresh pull
    // every other time.
    return spamFireInput || (actor->activeWeapon && actor->activeWeapon->configuration.auto_);
}

void AiActorController::ApplyRecoil(const Vector3& impulse)
{
    const Vector3 right = Normalize(Cross({0, 1, 0}, facingDirectionVector));
    // The facing is stretched to 20 so that the kick stays a small turn: with a multiplier of 1, a
    // z of -1 lifts a level view by about 3 degrees.
    lookRotation = Quaternion::LookRotation(facingDirectionVector * 20 +
                                            (Vector3(0, -1, 0) * impulse.z + right * impulse.x) *
                                                PARAMETERS.RECOIL_MULTIPLIER);
}

bool AiActorController::ShouldSwitchWeaponForTarget()
{
    // Callers must have a target, as it is used without a check.
    const Ref<Weapon>& weapon = actor->activeWeapon;
    if (!weapon || Evaluate(weapon, *target) == EvaluatedWeaponEffectiveness::No)
        return true;
    return weapon->EffectivenessAgainst(target->GetTargetType()) != Effectiveness::Preferred ||
           (weapon->reloading && targetDistance < 40);
}

bool AiActorController::HasEffectiveWeaponAgainst(Actor& against)
{
    return GetEffectivenessAgainst(against) != EvaluatedWeaponEffectiveness::No;
}

/// A loaded weapon goes before an empty one: whoever loads while he is shot at starts again and again.
void AiActorController::SwitchToEffectiveWeapon(Actor& against)
{
    const bool isMounted = actor->seat && actor->seat->HasActiveWeapon();
    const int count = static_cast<int>(isMounted ? actor->seat->weapons.size() : actor->weapons.size());
    int best = -1;
    // Pairs compare the loaded flag first, so a poorly suited loaded weapon beats a well suited
    // empty one. An empty weapon has to rate at least the starting value to be taken.
    std::pair most(false, EvaluatedWeaponEffectiveness::StandardRangePenalty);
    // Going from the last slot down with >= lets the lowest slot win among equals.
    for (int slot = count - 1; slot >= 0; --slot)
    {
        const Ref<Weapon> weapon = isMounted ? Ref<Weapon>(actor->seat->weapons[slot]) : actor->weapons[slot];
        const EvaluatedWeaponEffectiveness suits = Evaluate(weapon, against);
        if (suits == EvaluatedWeaponEffectiveness::No)
            continue;
        if (const std::pair value(!weapon->IsEmpty(), suits); value >= most)
        {
            best = slot;
            most = value;
        }
    }
    // On foot, the weapon already in hand isn't drawn again.
    if (best != -1 && (isMounted || actor->weapons[best] != actor->activeWeapon))
        actor->SwitchWeapon(best);
}

void AiActorController::SwitchToPrimaryWeapon()
{
    for (int slot = 0; slot < static_cast<int>(actor->weapons.size()); ++slot)
        if (const Ref<Weapon>& weapon = actor->weapons[slot]; weapon && weapon->HasAnyAmmo())
        {
            if (weapon != actor->activeWeapon)
                actor->SwitchWeapon(slot);
            return;
        }
}

void AiActorController::ThinkOfWeapon()
{
    // What the last think decided, kept because fire is overwritten below.
    const bool wasFiring = fire;
    if (!dropBombsAction.TrueDone())
        return; // until all have fallen
    if (wasFiring)
    {
        justFiredAction.Start();
        allowInstantReloadAction.Start();
    }
    // A burst begun earlier goes on by default; the branches below may overrule it.
    fire = !holdDownFireAction.TrueDone();
    spamFireInput = !spamFireInput;
    // Firing or seeing a target puts off the instant reload, so it comes only after a quiet spell.
    if (HasSpottedTarget())
        allowInstantReloadAction.Start();

    const Ref<Weapon> weapon = actor->activeWeapon;
    // Waits a little after the last shot before he changes weapons, or drops his target if nothing
    // he has will do.
    if (weapon && weapon->unholstered && !weapon->HasAnyAmmo() && justFiredAction.TrueDone())
    {
        if (HasTarget() && HasEffectiveWeaponAgainst(*target))
            return SwitchToEffectiveWeapon(*target);
        return DropTarget();
    }
    if (HasSpottedTarget() && MayEngage() && weapon && weapon->IsMeleeWeapon() &&
        targetDistance < modifier.meleeChargeRange)
        meleeChargeAction.Start();
    if (UseSmoke())
        return;
    if (IsRepairing())
    {
        fire = SpamFire() && weapon && weapon->CanRepair();
        return;
    }
    // The driver has no mounted weapon but the horn, so the trigger sounds it at a teammate whom
    // ThinkOfBlocked found ahead.
    if (isDriver && weapon && weapon->IsMountedWeapon() && !actor->seat->HasActiveWeaponNonHorn())
    {
        fire = blockerAhead;
        return;
    }
    if (!HasSpottedTarget())
    {
        constexpr float reach = 10, wounded = 80;
        const Ref<Actor> player = FindPlayerNearby(reach);
        // Both needs require a squad, which UseBag relies on when it reports the throw.
        const bool needsShells = squad && (squad->MemberNeedsResupply() || (player && player->needsResupply)),
                   needsCare = squad && (squad->MemberNeedsHealth() || (player && player->health < wounded));
        // Ammunition goes first; the medipack gets its turn only when no ammunition bag is in use.
        if (UseBag(actor->hasAmmoBox, actor->ammoBoxSlot, needsShells, squad && squad->ResupplyCoolingDown(),
                   &Squad::OnResupplyThrown) ||
            UseBag(actor->hasMedipack, actor->medipackSlot, needsCare, squad && squad->MedipackCoolingDown(),
                   &Squad::OnMedipackThrown))
            return;
        if (weapon && allowInstantReloadAction.TrueDone() && !weapon->reloading)
            ReloadEverything();
        return; // his burst goes on for a moment
    }
    if (!weapon || !weapon->unholstered)
        fire = false;
    else if (weapon->IsEmpty())
    {
        fire = false;
        if (ShouldSwitchWeaponForTarget())
            SwitchToEffectiveWeapon(*target);
    }
    else if (!weapon->configuration.auto_ && wasFiring)
        fire = false; // the next shot needs a new pull
    else
        ShootAtTarget(*weapon);
}

/// Whether he is at it.
bool AiActorController::UseSmoke()
{
    // While the throw runs he does nothing else with his weapons, and pulls the trigger once the
    // ratio passes 0.7.
    if (!deploySmokeAction.TrueDone())
    {
        fire = deploySmokeAction.Ratio() > 0.7f;
        return true;
    }
    // The exchange clears the flag, so he changes back from the smoke just once.
    if (std::exchange(isDeployingSmoke, false))
        HasTarget() ? SwitchToEffectiveWeapon(*target) : SwitchToPrimaryWeapon();
    if (!actor->hasSmokeScreen || actor->IsSeated() || actor->fallenOver)
        return false;
    const Ref<Weapon>& smoke = actor->weapons[actor->smokeScreenSlot];
    int index;
    Vector3 place;
    // The order matters: index and place are filled in by the search before the line of sight to a
    // point 3 metres above the place is tested.
    if (!smoke || !smoke->HasAnyAmmo() ||
        !ActorManager::GetSmokeTargetInRange(actor->team, actor->Position(),
                                             smoke->configuration.effectiveRange, index, place) ||
        Physics::Linecast(actor->CenterPosition(), place + Vector3(0, 3, 0), 1 | 1 << 23))
        return false;
    // Completed only after every check has passed, so a bot who can't throw uses up no target.
    smokeTarget = ActorManager::CompleteSmokeTarget(actor->team, index).position;
    deploySmokeAction.Start();
    isDeployingSmoke = true;
    fire = false;
    if (smoke != actor->activeWeapon)
        actor->SwitchWeapon(actor->smokeScreenSlot);
    return true;
}

/// Throws a bag of ammunition or bandages for those who need it.
bool AiActorController::UseBag(bool isCarried, int slot, bool isNeeded, bool isCoolingDown,
                               void (Squad::*thrown)())
{
    if (!isCarried || !isNeeded || isCoolingDown)
        return false;
    const Ref<Weapon>& bag = actor->weapons[slot];
    if (!bag || !bag->HasLoadedAmmo())
        return false;
    // Drawing the bag takes up this think; the throw comes in a later one.
    if (bag != actor->activeWeapon)
    {
        fire = false;
        actor->SwitchWeapon(slot);
        return true;
    }
    constexpr float throwingRange = 15;
    if (const Ref<Actor> player = FindPlayerNearby(throwingRange))
        LookAt(player->Position());
    const bool wasFiring = fire;
    // A bot on his way to cover gets there before he throws.
    fire = SpamFire() && (!cover || inCover);
    // Here fire came in as ThinkOfWeapon set it, true while an earlier burst is held. A throw
    // during such a burst isn't reported to the squad.
    if (fire && !wasFiring && bag->unholstered)
        ((*squad).*thrown)();
    return true;
}

void AiActorController::ReloadEverything()
{
    for (const Ref<Weapon>& weapon : actor->weapons)
        if (weapon && !weapon->AmmoFull() && weapon->HasSpareAmmo())
            weapon->InstantlyReload();
    SwitchToPrimaryWeapon();
}

/// He fires when his target is in a window around the line of his aim, and no friend is.
void AiActorController::ShootAtTarget(Weapon& weapon)
{
    if (UseGuidedWeapon(weapon))
        return;
    const Vector3 muzzle = actor->WeaponMuzzlePosition();
    const Vector3 aim = GetTargetAcquiredPosition() - muzzle +
                        weapon.GetLead(actor->Position(), target->Position(), target->Velocity());
    const bool isMounted = actor->seat && actor->seat->HasActiveWeapon();
    // A mounted weapon may lag behind his eyes, so its own muzzle counts and not where he looks.
    const Vector3 ahead = isMounted ? weapon.CurrentMuzzle().GetForward() : facingDirectionVector;
    const Vector3 right = Normalize(Cross(ahead, {0, 1, 0})), up = Cross(ahead, right);
    // The window is a width across the line of aim, not an angle, so a far target demands a finer
    // aim. Spread 1, size 1 and swing 0 give 2, or 22 once he has held fire too long, before
    // scaling.
    float window = weapon.configuration.aiAllowedAimSpread + target->GetTargetSize() + GetSwingMagnitude();
    if (forceAimFireAction.TrueDone())
        window += 20; // rather a bad shot than none for so long
    window *= PARAMETERS.AI_FIRE_RECTANGLE_BOUND;
    const float distance = Length(aim);
    // Beyond 30 metres a hand weapon whose blast endangers comrades waits until the target is
    // fully acquired.
    const bool holdsBlast = !weapon.IsMountedWeapon() && weapon.teammateDangerRange > 0 && distance > 30 &&
                            !acquireTargetAction.TrueDone();
    // A target straight behind him would pass both side tests, hence the first one. Returning here
    // leaves fire as it was, so a burst already begun runs on.
    if (Dot(aim, ahead) <= 0 || std::abs(Dot(aim, right)) >= window || std::abs(Dot(aim, up)) >= window ||
        holdsBlast || !MayEngage() || !ActorManager::ActorsCanSeeEachOther(*actor, *target))
        return;
    // The check ends 5 metres short of the aim, so comrades close to the target don't hold him
    // back: at 12 metres, 7 are tested.
    fire = !IsFriendInTheWay(muzzle + ahead * 0.3f, ahead, distance - 5);
    if (!fire)
        return StepAside();
    // Restarted by each clear shot, so StepAside moves him only after the line has been blocked
    // for a while.
    clearLineAction.Start();
    const float charge = weapon.configuration.useChargeTime ? weapon.configuration.chargeTime : 0;
    // A weapon that charges needs the trigger held for that time on top of the burst.
    holdDownFireAction.StartLifetime(Random::Range(0.3f, 1.2f) + charge);
    forceAimFireAction.StartLifetime(Random::Range(6, 10));
}

/// He doesn't wait behind a comrade's back for ever.
void AiActorController::StepAside()
{
    if (!clearLineAction.TrueDone() || isSeated)
        return;
    // Gives the new position time to prove itself before he moves again.
    clearLineAction.Start();
    LeaveCover();
    StrafeTarget();
}

bool AiActorController::IsFriendInTheWay(const Vector3& muzzle, const Vector3& direction,
                                         float distance) const
{
    // Targets within 5 metres arrive here with nothing left to test.
    if (distance <= 0)
        return false;
    const auto hit =
        Physics::Raycast({muzzle, direction}, distance, 1 << 8 | 1 << 10 | 1 << 12, actor->hitboxColliders);
    // A vehicle that is hit first hides whoever stands behind it, so it doesn't count as a friend.
    if (!hit || hit->collider->GetLayer() == Vehicle::LAYER)
        return false;
    const Ref<Hitbox> hitbox = hit->collider->FindComponent<Hitbox>();
    return hitbox && hitbox->parent && hitbox->parent->team == actor->team;
}
