/*
 * Reloads shell by shell: Reload starts it, and NewShell, bound by name, adds a round and decides
 * whether to go on. Without an animator a single timed reload stands in.
 */
#include "weapons/ShellLoadedWeapon.h"

#include "engine/animation/Animator.h"
#include "engine/scene/Class.h"

void ShellLoadedWeapon::Describe(Class<ShellLoadedWeapon>& type)
{
    type.Field("aiReloadTimePerShell", &ShellLoadedWeapon::aiReloadTimePerShell);
    type.Method("NewShell", &ShellLoadedWeapon::NewShell);
}

void ShellLoadedWeapon::Reload(bool overrideHolstered)
{
    if ((!unholstered && !overrideHolstered) || reloading)
        return;
    if (!animator)
    {
        // With 2 of 6 shells in and 0.4 seconds per shell, this makes 1.6 seconds.
        configuration.reloadTime = aiReloadTimePerShell * static_cast<float>(configuration.ammo - ammo);
        return Weapon::Reload();
    }
    animator->ResetTrigger("reloadDone");
    Weapon::Reload();
    // NewShell schedules the end itself once the weapon is full or the spare ammo is gone.
    CancelInvoke("ReloadDone");
}

void ShellLoadedWeapon::NewShell()
{
    if (ammo < configuration.ammo)
        ammo += RemoveSpareAmmo(1);
    OnAmmoChanged();
    if (ammo < configuration.ammo && HasSpareAmmo())
        return;
    if (animator)
        animator->SetTrigger("reloadDone");
    Invoke("ReloadDone", configuration.reloadTime);
}
