/*
 * Ties a weapon to a seat: drawing it makes it the seat's active weapon, and holstering clears
 * that again. While it is drawn and has a user, Update blends the aim camera between its base and
 * its aim field of view. A burning vehicle blocks fire, and a shot may push the vehicle back.
 * Derived turrets do the turning themselves and take the swing for it from GetSwing.
 */
#include "vehicles/guns/MountedWeapon.h"

#include "battle/CurrentBattle.h"
#include "battle/SoundRouting.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "soldiers/ActorController.h"
#include "soldiers/Fighter.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

#include <algorithm>

void MountedWeapon::Describe(Class<MountedWeapon>& type)
{
    type.Field("overrideCamera", &MountedWeapon::overrideCamera);
    type.Field("aimCamera", &MountedWeapon::aimCamera);
    type.Field("vehicleRigidbodyRecoilForce", &MountedWeapon::vehicleRigidbodyRecoilForce);
    type.Field("aimChangeSpeed", &MountedWeapon::aimChangeSpeed);
}

void MountedWeapon::Awake()
{
    constexpr float smallestFov = 5;
    Weapon::Awake();
    configuration.forceAutoReload = true;
    // Only raises the value: a camera set to 2 degrees gets 5, one set to 40 keeps it.
    for (const Ref<Camera>& camera : {overrideCamera, aimCamera})
        if (camera)
            camera->fieldOfView = std::max(camera->fieldOfView, smallestFov);
    // ResetAudioMix returns to this priority, so it has to be read before either of the player's
    // mixes overwrites it.
    if (audio)
        baseAudioPriority = audio->priority;
}

void MountedWeapon::Start()
{
    Weapon::Start();
    if (aimCamera)
        baseFov = aimCamera->fieldOfView; // which the settings may have changed
}

/// A script may take it off.
void MountedWeapon::OnDestroy()
{
    Weapon::OnDestroy();
    // The seat's own list would otherwise go on holding a weapon that is gone.
    if (seat)
        std::erase(seat->weapons, Ref<MountedWeapon>(*this));
}

void MountedWeapon::Unholster()
{
    Weapon::Unholster();
    if (!HasLoadedAmmo())
        Reload(true);
    // Starts without zoom, whatever the last user left behind.
    aim = 0;
    if (aimCamera)
        aimCamera->fieldOfView = baseFov;
    seat->activeWeapon = *this;
    if (overrideCamera && user)
        GetUserController().OnSeatWeaponChanged(*seat);
}

/// It stays where it is mounted.
void MountedWeapon::Holster()
{
    GetActiveSubWeapon().HolsterSubWeapon();
    aiming = false;
    // Another weapon may have taken the seat already, and must not be cleared by the one that
    // leaves.
    if (seat->activeWeapon == Ref<MountedWeapon>(*this))
        seat->activeWeapon = {};
    if (overrideCamera && user)
        GetUserController().OnSeatWeaponChanged(*seat);
}

void MountedWeapon::Update()
{
    Weapon::Update();
    const Ref<Fighter> gunner = user;
    if (!aimCamera || !unholstered || !gunner)
        return;
    // The rate is fixed: at 10 a second the whole way takes 0.1 seconds, whatever the frame rate.
    aim = MoveTowards(aim, gunner->IsAiming() ? 1 : 0, aimChangeSpeed * Time::delta);
    aimCamera->fieldOfView = Lerp(baseFov, GetAimFov(), aim);
}

bool MountedWeapon::CanFire()
{
    return !seat->vehicle->burning && Weapon::CanFire();
}

void MountedWeapon::Fire(const Vector3& direction, bool)
{
    if (seat->vehicle->burning)
        return StopFire(); // or it would still be heard
    // Drops the caller's choice: a mounted gun shoots where it points.
    Weapon::Fire(direction, true);
}

void MountedWeapon::OnWeaponFire(const Vector3& muzzlePosition, const Vector3& fireDirection)
{
    const Ref<Vehicle> vehicle = seat ? seat->vehicle : Ref<Vehicle>();
    // As a velocity change the push doesn't depend on the vehicle's mass. It acts at the muzzle,
    // so it can turn the vehicle as well.
    if (vehicle && vehicle->rigidbody && vehicleRigidbodyRecoilForce != 0)
        vehicle->rigidbody->AddForceAtPosition(fireDirection * -vehicleRigidbodyRecoilForce, muzzlePosition,
                                               ForceMode::VelocityChange);
}

Vector2 MountedWeapon::GetSwing(const Vector2& sensitivity, float botsTurn)
{
    // The swing isn't scaled by the frame's time, so a pause has to be caught here or the gun
    // would go on turning.
    if (CurrentBattle::IsPaused())
        return {};
    if (UserIsAI())
    {
        // In the muzzle's space, x and y tell how far the look is off. A look 30 degrees to the
        // right gives an x of 0.5, and with a botsTurn of 5 a swing of 2.5 degrees.
        const Vector3 aim = CurrentMuzzle().InverseTransformDirection(GetUserController().FacingDirection());
        return Vector2(aim.x, aim.y) * botsTurn;
    }
    return GetUserController().AimInput() * sensitivity;
}

Vector3 MountedWeapon::GetClampedTurretRandomLookDirection() const
{
    return GetTransform().GetForward() + Random::InsideUnitSphere() * 0.7f;
}

void MountedWeapon::AssignFpVehicleAudioMix()
{
    if (!audio)
        return;
    audio->priority = 0;
    // A weapon that keeps its world output still gets the new priority.
    if (configuration.forceWorldAudioOutput)
        return;
    audio->output = SoundRouting::instance->fpMixerGroup;
    audio->spatialBlend = 0;
}

void MountedWeapon::AssignPlayerVehicleAudioMix()
{
    if (!audio)
        return;
    audio->priority = 1;
    if (!configuration.forceWorldAudioOutput)
        audio->output = SoundRouting::instance->playerVehicleMixerGroup;
}

void MountedWeapon::ResetAudioMix()
{
    if (!audio)
        return;
    audio->priority = baseAudioPriority;
    audio->spatialBlend = 1;
}
