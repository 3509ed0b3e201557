/*
 * Decides at each thought whether the trigger is pulled, and AiActorController::Fire passes that
 * on unless the bot sprints. Think first settles what the last pull leaves behind, then tries
 * smoke, and otherwise hands over to Use, which picks one case for the weapon in hand.
 * ShootAtTarget does the aiming test and asks whether friends are in the way. Timers carry the
 * state between thoughts: how long a burst is held, how long he has waited for a good aim, and how
 * long his line has been blocked.
 */
#include "ai/mind/BotTrigger.h"

#include "battle/ActorManager.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "soldiers/Seat.h"
#include "soldiers/body/Hitbox.h"
#include "vehicles/Vehicle.h"
#include "vehicles/guns/Mortar.h"
#include "vehicles/guns/MountedWeapon.h"

#include <cmath>

void BotTrigger::Start()
{
    isPulled = false;
    deploySmokeAction.Stop();
}

void BotTrigger::MeetTarget()
{
    // A new target gives him 6 to 10 seconds of careful aim before the window widens, and 1.5
    // before a blocked line makes him step aside.
    forceAimFireAction.StartLifetime(Random::Range(6, 10));
    clearLineAction.Start();
}

void BotTrigger::Think()
{
    const bool wasPulled = isPulled;
    if (!dropBombsAction.TrueDone())
        return; // until all have fallen
    // The pull is noted before isPulled is overwritten; Use gets the old value too, since single
    // shots depend on it.
    if (wasPulled)
    {
        justFiredAction.Start();
        allowInstantReloadAction.Start();
    }
    isPulled = !holdDownFireAction.TrueDone();
    isReady = !isReady;
    if (bot.HasSpottedTarget())
        allowInstantReloadAction.Start();

    const Ref<Weapon> weapon = bot.actor->activeWeapon;
    // With nothing left to fire he waits until 1.5 s after the last pull, then changes to a weapon
    // that works on this target, or gives the target up.
    if (weapon && weapon->unholstered && !weapon->HasAnyAmmo() && justFiredAction.TrueDone())
    {
        if (bot.HasTarget() && bot.HasEffectiveWeaponAgainst(*bot.target))
            return bot.SwitchToEffectiveWeapon(*bot.target);
        return bot.DropTarget();
    }
    // Each thought within range starts the charge afresh, so it lasts 10 s beyond the last one.
    if (bot.HasSpottedTarget() && bot.MayEngage() && weapon && weapon->IsMeleeWeapon() &&
        bot.targetDistance < bot.modifier.meleeChargeRange)
        meleeChargeAction.Start();
    if (!UseSmoke())
        Use(weapon, wasPulled);
}

// The order of the cases counts: repairs, the horn and mortars come before the tests for a spotted
// target and a clear line. A branch that doesn't touch isPulled leaves a burst running as Think
// has set it.
void BotTrigger::Use(const Ref<Weapon>& weapon, bool wasPulled)
{
    if (bot.IsRepairing())
        isPulled = weapon && weapon->CanRepair() && MayPull();
    else if (bot.isDriver && weapon && weapon->IsMountedWeapon() &&
             !bot.actor->seat->HasActiveWeaponNonHorn())
        isPulled = bot.blockerAhead;
    else if (weapon && bot.HasSpottedTarget() && dynamic_cast<const Mortar*>(&*weapon))
        isPulled = MayPull(); // it throws its shells over whatever lies between
    else if (!bot.HasSpottedTarget())
    {
        if (!UseBags() && weapon && allowInstantReloadAction.TrueDone() && !weapon->reloading)
            ReloadEverything(); // else his burst goes on for a moment
    }
    else if (!weapon || !weapon->unholstered)
        isPulled = false;
    else if (weapon->IsEmpty())
    {
        isPulled = false;
        if (bot.ShouldSwitchWeaponForTarget())
            bot.SwitchToEffectiveWeapon(*bot.target);
    }
    else if (!weapon->configuration.auto_ && wasPulled)
        isPulled = false; // the next shot needs a new pull
    else
        ShootAtTarget(*weapon);
}

bool BotTrigger::MayPull() const
{
    const Ref<Weapon>& weapon = bot.actor->activeWeapon;
    // isReady flips from thought to thought, so a weapon that isn't automatic gets a loose trigger
    // in between.
    return isReady || (weapon && weapon->configuration.auto_);
}

/// He fires when his target is in a window around the line of his aim, and no friend is; but nobody's finger
/// is as quick as his eyes.
void BotTrigger::ShootAtTarget(Weapon& weapon)
{
    if (UseGuidedWeapon(weapon))
        return;
    Actor &actor = *bot.actor, &target = *bot.target;
    const Vector3 muzzle = actor.WeaponMuzzlePosition();
    const Vector3 aim = bot.GetTargetAcquiredPosition() - muzzle +
                        weapon.GetLead(actor.Position(), target.Position(), target.Velocity());
    const bool isMounted = actor.seat && actor.seat->HasActiveWeapon();
    const Vector3 ahead = isMounted ? weapon.CurrentMuzzle().GetForward() : bot.FacingDirection();
    // Which way right and up point doesn't matter, as just their absolute values are used.
    const Vector3 right = Normalize(Cross(ahead, {0, 1, 0})), up = Cross(ahead, right);
    // The window is a distance across the line of aim, not an angle. Spread 1, size 1 and swing
    // 0.5 make 2.5, or 22.5 once his patience is over, before the factor below.
    float window = weapon.configuration.aiAllowedAimSpread + target.GetTargetSize() + bot.GetSwingMagnitude();
    if (forceAimFireAction.TrueDone() && !bot.flying)
        window += 20; // rather a bad shot than none for so long
    window *= AiActorController::PARAMETERS.AI_FIRE_RECTANGLE_BOUND;
    const float distance = Length(aim);
    const bool holdsBlast = !weapon.IsMountedWeapon() && weapon.teammateDangerRange > 0 && distance > 30 &&
                            bot.IsAcquiringTarget();
    // Returning here leaves isPulled alone, so a burst already begun goes on when the aim slips.
    if (Dot(aim, ahead) <= 0 || std::abs(Dot(aim, right)) >= window || std::abs(Dot(aim, up)) >= window ||
        holdsBlast || !bot.MayEngage() || !ActorManager::ActorsCanSeeEachOther(actor, target) ||
        ActorManager::SecondsInSight(actor, target) < AiActorController::PARAMETERS.REACTION_TIME)
        return;
    // The ray stops 5 m short of the aim point. For a target at 4 m its length would be -1, and
    // IsFriendInTheWay then answers no.
    isPulled = !IsFriendInTheWay(muzzle + ahead * 0.3f, ahead, distance - 5) &&
               !(weapon.teammateDangerRange > 0 &&
                 WouldHurtFriends(muzzle, ahead, std::max(distance, bot.targetDistance)));
    if (!isPulled)
        return StepAside();
    clearLineAction.Start();
    const float charge = weapon.configuration.useChargeTime ? weapon.configuration.chargeTime : 0;
    // Think keeps the trigger pulled for this long. The charge time is added, or a charging weapon
    // would be let go too soon: with 2 s of charge he holds for 2.3 to 3.2 s.
    holdDownFireAction.StartLifetime(Random::Range(0.3f, 1.2f) + charge);
    forceAimFireAction.StartLifetime(Random::Range(6, 10));
}

/// He doesn't wait behind a comrade's back for ever.
void BotTrigger::StepAside()
{
    // Each clear shot restarts this timer, so he moves only after 1.5 s without one, and then not
    // again for as long.
    if (!clearLineAction.TrueDone() || bot.isSeated)
        return;
    clearLineAction.Start();
    bot.LeaveCover();
    bot.StrafeTarget();
}

bool BotTrigger::IsFriendInTheWay(const Vector3& muzzle, const Vector3& direction, float distance) const
{
    if (distance <= 0)
        return false;
    // Vehicles are in the mask so that they stop the ray: whoever is behind one doesn't count as
    // in the way.
    const auto hit =
        Physics::Raycast({muzzle, direction}, distance, Layer::Hitbox | Layer::Ragdoll | Layer::Vehicle,
                         bot.actor->hitboxColliders);
    if (!hit || hit->collider->GetLayer() == Layer::Vehicle)
        return false;
    const Ref<Hitbox> hitbox = hit->collider->FindComponent<Hitbox>();
    return hitbox && hitbox->parent && hitbox->parent->team == bot.actor->team;
}

/// What bursts needs more room than a bullet: it strikes the ground, a tree or whoever drives past.
bool BotTrigger::WouldHurtFriends(const Vector3& muzzle, const Vector3& direction, float distance) const
{
    constexpr float room = 3; // metres
    return std::ranges::any_of(
        ActorManager::AliveActorsOnTeam(bot.actor->team), [&](const Ref<Fighter>& friendly) {
            const Vector3 to = friendly->CenterPosition() - muzzle;
            const float along = Dot(to, direction);
            // A friend 10 m ahead and 2 m aside counts, one 4 m aside doesn't. The lower bound
            // also leaves out the shooter, who is on the same list.
            return along > room && along < distance && Length(to - direction * along) < room;
        });
}

bool AiActorController::Fire()
{
    return trigger->isPulled && !IsSprinting();
}

bool AiActorController::IsMeleeCharging()
{
    return HasSpottedTarget() && actor->activeWeapon && actor->activeWeapon->IsMeleeWeapon() &&
           (modifier.alwaysChargeTarget || !trigger->meleeChargeAction.TrueDone());
}

std::optional<Vector3> AiActorController::FindSmokeTarget() const
{
    return trigger->deploySmokeAction.TrueDone() ? std::nullopt : std::optional(trigger->smokeTarget);
}
