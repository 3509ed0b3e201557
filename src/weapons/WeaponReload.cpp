/*
 * Moves shots from a weapon's reserve into the weapon. Reload starts either the timed
 * StandardReload, which ends in ReloadDone, or, for a player whose weapon has advancedReload, a
 * chain of motions in which each MotionDone loads a few shots. Both take from the reserve through
 * RemoveSpareAmmo and report through OnAmmoChanged.
 */
#include "core/PlayerMoments.h"
#include "core/SoundMgr.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/Routine.h"
#include "soldiers/Actor.h"
#include "weapons/Weapon.h"
#include "weapons/parts/FireSound.h"
#include "weapons/parts/ReloadMotions.h"

#include <algorithm>
#include <utility>

void Weapon::Reload(bool overrideHolstered)
{
    if (UserIsPlayer())
        playerMoments.onReloading.Raise();
    if (Weapon& active = GetActiveSubWeapon(); &active != this)
        return active.Reload(overrideHolstered);
    if (!CanTakeShots() || (!unholstered && !overrideHolstered) || reloading || isLocked)
        return;

    fireSound->StopLoop();
    if (HasActiveAnimator())
    {
        animator->ResetTrigger("fire"); // of a shot in the same frame
        animator->SetFloat("reload time", configuration.reloadTime);
        animator->SetTrigger("reload");
    }
    SetOverrideLayer(0);
    if (UserIsPlayer() && reloadAudio)
        reloadAudio->Play();
    holdingFire = false;
    reloading = true;
    CountDownReloadTime = configuration.reloadTime;
    chargeAction.Stop();
    if (configuration.dropAmmoWhenReloading)
    {
        // With 20 loaded and 1 allowed to remain, RemoveSpareAmmo(-19) puts 19 back into the
        // reserve. It has to run before ammo is cut, since the difference is taken from the old
        // value.
        const int kept = std::min(ammo, configuration.maxRemainingAmmoAfterDrop);
        RemoveSpareAmmo(kept - ammo);
        ammo = kept;
    }
    if (UserIsPlayer() && configuration.advancedReload)
        Use(reloadMotions).Start();
    else if (GetGameObject().IsActive())
        standardReload = StartRoutine(StandardReload());
    if (!UserIsAI() && SoundMgr::instance)
        SoundMgr::instance->ChangeSound(2);
}

bool Weapon::CanTakeShots() const
{
    // Motions load fixed numbers: if the smallest is 5 and only 2 shots are missing, none fits and
    // the reload must not begin. A weapon that gives its shots back first has more room, so it is
    // not held to this.
    const bool mayBeTooFew =
        UserIsPlayer() && configuration.advancedReload && !configuration.dropAmmoWhenReloading;
    return configuration.ammo != -1 && !AmmoFull() && HasSpareAmmo() &&
           (!mayBeTooFew || ReloadMotions::FindGreatest(*this) > 0);
}

/// Mounted weapons do so always, those in his hands if the player wants it.
void Weapon::ReloadWhenEmpty()
{
    if (unholstered && !reloading && !isLocked && !CoolingDown() && CanTakeShots() &&
        Time::now - lastFiredTimestamp >= configuration.autoReloadDelay &&
        (configuration.forceAutoReload || GetUserController().ReloadsWhenEmpty()))
        Reload();
}

Routine Weapon::StandardReload()
{
    co_await Seconds(configuration.reloadTime);
    // Emptied first, or CancelReload within ReloadDone would stop the very routine that is running
    // it.
    standardReload = {};
    ReloadDone();
}

void Weapon::ReloadDone()
{
    if (Weapon& active = GetInnermost(); &active != this)
        return active.ReloadDone();
    CancelReload();
    SetOverrideLayer(1);
    if (!(UserIsPlayer() && configuration.advancedReload)) // its motions have loaded already
    {
        // With room for 30, 12 loaded and 10 in reserve, 18 are missing, but RemoveSpareAmmo
        // returns 10 and the weapon ends with 22. Should it hold more than its capacity, nothing
        // is taken.
        int missing = std::max(configuration.ammo - ammo, 0);
        if (configuration.useMaxAmmoPerReload)
            missing = std::min(missing, configuration.maxAmmoPerReload);
        ammo += RemoveSpareAmmo(missing);
    }
    OnAmmoChanged();
}

void Weapon::CancelReload()
{
    reloading = false;
    StopRoutine(std::exchange(standardReload, {}));
    CancelInvoke("ReloadDone"); // it would load once more
}

int Weapon::RemoveSpareAmmo(int count)
{
    if (HasInfiniteSpareAmmo())
        return count;
    // Returns what was really taken, which may be less than count. A negative count makes the
    // reserve grow and comes back negative.
    const int before = std::exchange(spareAmmo, std::max(0, spareAmmo - count));
    return before - spareAmmo;
}

void Weapon::MotionDone()
{
    Weapon& active = GetInnermost();
    if (!active.configuration.advancedReload)
        return;
    ReloadMotions& motions = active.Use(active.reloadMotions);
    // GetShots still tells of the motion that has just ended. Next chooses the following one from
    // the new numbers, so it has to come last.
    active.ammo += active.RemoveSpareAmmo(motions.GetShots());
    active.OnAmmoChanged();
    motions.Next();
}

void Weapon::OnAmmoChanged()
{
    cachedHasAnyAmmo = HasLoadedAmmo() || HasSpareAmmo();
    if (user)
        user->AmmoChanged();
    // Attached weapons share this animator, so the weapon itself stays silent while one of them is
    // active.
    if (HasActiveAnimator() && &GetActiveSubWeapon() == this)
        TellAnimatorOfAmmo();
}

bool Weapon::Resupply()
{
    bool changed = false;
    if (AllowsResupply())
    {
        const int before = spareAmmo;
        spareAmmo = std::min(configuration.spareAmmo, spareAmmo + configuration.resupplyNumber);
        changed = spareAmmo != before;
        cachedHasAnyAmmo = HasLoadedAmmo() || HasSpareAmmo();
    }
    // |= calls Resupply on every attached weapon, even when an earlier one has already changed.
    for (const Ref<Weapon>& weapon : alternativeWeapons)
        changed |= weapon->Resupply();
    return changed;
}
