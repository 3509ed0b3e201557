/*
 * Turns what befalls the player's soldier into what he sees and hears: a shaking eye, an arrow
 * towards the source of damage, dulled sound, a passing bullet. The methods keep little themselves
 * and hand their values on to fpParent, the display or the sound. Deafness is what lasts: Deafen
 * changes the mix and books Undeafen, and neither touches the sound once the battle is over.
 */
#include "battle/CurrentBattle.h"
#include "core/SoundBank.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/Camera.h"
#include "player/FpsActorController.h"
#include "player/PlayerFpParent.h"
#include "player/TakeDamageEffect.h"
#include "player/cameras/PlayerView.h"
#include "player/seats/SeatView.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "ui/hud/IngameUi.h"
#include "ui/options/Options.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"

#include <cmath>

namespace
{
/// An arrow on the display points to where it came from.
void ShowDamageFrom(const Camera& eye, const Vector3& way, bool onlyBalanceDamage)
{
    const Vector3 seen = eye.GetTransform().InverseTransformDirection(way);
    // Height is dropped, and the 90 makes straight ahead zero: ahead gives atan2(1, 0) = 90
    // degrees, so 0; a source on the right gives -90, one on the left 90.
    IngameUi::instance->ShowDamageIndicator(std::atan2(seen.z, seen.x) * degreesPerRadian - 90,
                                            onlyBalanceDamage);
}
} // namespace

void FpsActorController::ReceivedDamage(bool, float damage, float balanceDamage, const Vector3&,
                                        const Vector3& direction, const Vector3&)
{
    constexpr float noticed = 5, deafening = 50;
    // Stronger blows shake harder and more often: 60 gives a strength of 10 and 3 shakes, 61
    // already 4.
    if (balanceDamage > noticed)
        fpParent->ApplyScreenshake(balanceDamage / 6, static_cast<int>(std::ceil(balanceDamage / 20)));
    if (damage > noticed)
    {
        const float pitch = Random::Range(5, 10), yaw = Random::Range(-10, 10), roll = Random::Range(-5, 5);
        fpParent->KickCamera({pitch, yaw, roll});
    }
    if (balanceDamage > deafening)
        Deafen();
    // The direction runs with the blow, so it is turned round to point back at the source. Damage
    // 1 with balance damage 40 counts as balance damage only; damage 3 doesn't.
    ShowDamageFrom(*GetActiveCamera(), -direction, damage < balanceDamage && damage < 2);
}

void FpsActorController::OnVehicleWasDamaged(Ref<Actor> source, float damage)
{
    constexpr float noticed = 5;
    if (damage <= noticed || !source)
        return;
    const Ref<Rigidbody> body = actor->seat ? actor->seat->vehicle->rigidbody : Ref<Rigidbody>();
    const Vector3 place = body ? body->GetPosition() : actor->CenterPosition();
    ShowDamageFrom(*GetActiveCamera(), source->Position() - place, false);
    TakeDamageEffect::Play(source->team);
}

void FpsActorController::OnHitSomebody()
{
    IngameUi::Hit();
}

void FpsActorController::OnRepaired(const Vehicle& vehicle)
{
    if (IngameUi::instance)
        IngameUi::instance->FlashVehicleBar(vehicle.GetHealthRatio());
}

void FpsActorController::Shake(float strength, int times, const Vector3& push)
{
    fpParent->ApplyScreenshake(strength, times);
    if (push != Vector3())
        fpParent->ApplyRecoil(push, true);
}

void FpsActorController::Deafen()
{
    if (CurrentBattle::gameOver)
        return;
    deafMix->TransitionTo(0.7f);
    // A second blast starts the wait anew: after blasts at 0 and 3 seconds the sound comes back at
    // 8, not at 5.
    CancelInvoke("Undeafen");
    Invoke("Undeafen", 5);
}

void FpsActorController::Undeafen()
{
    if (!CurrentBattle::gameOver)
        seatView->ChooseMix(8);
}

void FpsActorController::BulletFlyby(const Vector3& position, float pitch)
{
    if (!bulletFlybySoundbank)
        return;
    bulletFlybySoundbank->GetTransform().SetPosition(position);
    bulletFlybySoundbank->audioSource->pitch = pitch;
    bulletFlybySoundbank->PlayRandom();
}

void FpsActorController::OnScopeRaised()
{
    view->BlackOut();
}

bool FpsActorController::ReloadsWhenEmpty()
{
    return Options::GetToggle(OptionToggle::AutoReload);
}

void FpsActorController::ApplyRecoil(const Vector3& impulse)
{
    fpParent->ApplyRecoil(impulse, true);
    // The recoil needs no weapon, but the snap takes its numbers from the active sub-weapon.
    if (!actor->activeWeapon)
        return;
    const WeaponConfiguration& weapon = actor->activeWeapon->GetActiveSubWeapon().configuration;
    fpParent->ApplyWeaponSnap(weapon.snapMagnitude, weapon.snapDuration, weapon.snapFrequency);
}
