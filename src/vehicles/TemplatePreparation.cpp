/*
 * Brings weapons and vehicles into a common state before they are used: layers, sound routing,
 * shadows, and the choices that were left on Auto or Default. The setup of a vehicle goes through
 * its seats and hands each of their weapons to the setup for weapons, which can also be called
 * alone. The changes go into the very objects that are passed in, not into copies.
 */
#include "vehicles/TemplatePreparation.h"

#include "battle/SoundRouting.h"
#include "core/ModFailures.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Transform.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"
#include "vehicles/guns/MountedWeapon.h"
#include "weapons/pickups/ResupplyPacks.h"
#include "weapons/projectiles/GrenadeProjectile.h"

#include <set>

void TemplatePreparation::SetupRecursiveLayer(Transform& transform, Layer layer)
{
    transform.GetGameObject().SetLayer(layer);
    for (Transform* child : transform.GetChildren())
        SetupRecursiveLayer(*child, layer);
}

namespace
{
void PrepareProjectile(GameObject& prefab)
{
    SoundRouting::SetWorldSoundMixForObject(prefab);
    const Ref<MeshRenderer> renderer = prefab.FindComponent<MeshRenderer>();
    // Either component is enough to keep the shadow. Other projectiles lose theirs.
    const bool isThrown =
        prefab.FindComponent<GrenadeProjectile>() || prefab.FindComponent<RigidbodyProjectile>();
    if (renderer && !isThrown)
        renderer->shadows = ShadowMode::Off;
}

/// Bots stop to aim with what reaches far and has only one shot, or hits hard.
HaltStrategy ChooseHaltStrategy(const WeaponConfiguration& weapon)
{
    constexpr float farRange = 600, heavyRange = 100; // metres
    const Ref<Projectile> shot = weapon.FindProjectile();
    const bool isHeavy = shot && shot->GetArmorDamage() == ArmorRating::AntiTank;
    // A single-shot weapon with an effective range of 700 passes the first test. An automatic one
    // of the same range needs a projectile against tanks to pass the second. Both limits are
    // strict, so exactly 600 or 100 metres isn't enough.
    return (!weapon.auto_ && weapon.effectiveRange > farRange) ||
                   (isHeavy && weapon.effectiveRange > heavyRange)
               ? HaltStrategy::PreferredLongRange
               : HaltStrategy::Auto;
}

/// Whoever asks a weapon for its outermost parent must come to an end.
void CutCycle(Weapon& weapon)
{
    // The weapon itself is known from the start, so a chain that leads straight back to it is
    // found as well.
    std::set<const Weapon*> known{&weapon};
    for (Ref<Weapon> parent = weapon.parentWeapon; parent; parent = parent->parentWeapon)
        if (!known.insert(&*parent).second)
        {
            // Cutting the first link is enough for this weapon, wherever the loop lies. With A ->
            // B -> C -> B the set refuses the second B, and A loses its parent.
            weapon.parentWeapon = {};
            return;
        }
}

/// An empty place in a list of seats or guns would hold up everybody who goes through it.
template <class Part>
void LeaveOutMissing(std::vector<Ref<Part>>& parts, const GameObject& owner)
{
    // Removes all empty entries at once, so there is one warning for a list, however many were
    // missing.
    if (std::erase(parts, Ref<Part>()) > 0)
        TellModder(LogKind::Warning, owner.GetPath() + ": left out a missing " + classOf<Part>->name);
}
} // namespace

void TemplatePreparation::SetupWeaponPrefab(Weapon& weapon)
{
    WeaponConfiguration& configuration = weapon.configuration;
    HaltStrategy& strategy = configuration.haltStrategy;
    // The case of watercraft has to come before the general choice below, which would otherwise
    // settle Auto by range and projectile. A strategy that was set by hand is kept in both places.
    if (!weapon.IsMountedWeapon())
        weapon.renderTextureCamera = weapon.GetGameObject().FindInChildren<Camera>(true);
    else if (const Ref<Vehicle> vehicle = weapon.GetGameObject().FindInParents<Vehicle>();
             vehicle && vehicle->IsWatercraft() && strategy == HaltStrategy::Auto)
        strategy = HaltStrategy::Never;
    if (strategy == HaltStrategy::Auto)
        strategy = ChooseHaltStrategy(configuration);

    // This can take looping away from a weapon that isn't automatic, but it doesn't add it to a
    // sound that had none.
    if (const Ref<AudioSource> audio = weapon.FindComponent<AudioSource>())
        audio->loop = audio->loop && configuration.auto_;
    if (configuration.projectilePrefab)
        PrepareProjectile(*configuration.projectilePrefab);
    if (weapon.reflectionSound == ReflectionSound::Auto)
        weapon.AutoAssignWeaponReflectionSound();
    SoundRouting::SetWorldSoundMixForObject(weapon.GetGameObject());
    CutCycle(weapon);
}

/// Half a vehicle of somebody's mod is no reason to go without all others.
void TemplatePreparation::SetupVehiclePrefab(GameObject& parentObject)
try
{
    SoundRouting::SetWorldSoundMixForObject(parentObject);
    SetupRecursiveLayer(parentObject.GetTransform(), Layer::Vehicle);
    const Ref<Vehicle> vehicle = parentObject.FindComponent<Vehicle>();
    // Sound and layer are already set by now, also for an object that has no Vehicle.
    if (!vehicle)
        return;
    // Only a transport that doesn't fly is kept to the front line. Aircraft may be used from any
    // spawn even if their aiType is Transport.
    if (vehicle->aiUseStrategy == AiUseStrategy::Default)
        vehicle->aiUseStrategy = vehicle->IsAircraft() || vehicle->aiType != AiType::Transport
                                     ? AiUseStrategy::FromAnySpawn
                                     : AiUseStrategy::OnlyFromFrontlineSpawn;
    // Has to come before the loop, which follows each seat without a test for empty ones. The same
    // goes for the weapons of a seat.
    LeaveOutMissing(vehicle->seats, parentObject);
    for (const Ref<Seat>& seat : vehicle->seats)
    {
        LeaveOutMissing(seat->weapons, seat->GetGameObject());
        for (const Ref<MountedWeapon>& weapon : seat->weapons)
            SetupWeaponPrefab(*weapon);
    }
}
catch (const std::exception& error)
{
    // What was set before the exception stays set, and the remaining seats and weapons are
    // skipped.
    HandleModException(error);
}
