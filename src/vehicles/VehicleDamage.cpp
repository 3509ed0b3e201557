/*
 * Takes a vehicle from its first hit to a wreck, and back again if it is repaired. Damage lowers
 * health and, at zero, either lights a fire or calls Die at once, depending on burnTime. Die
 * empties the seats and schedules Explode and Cleanup by name; Resurrect cancels them by the same
 * names. The flags burning and dead keep further hits from starting a stage twice. Empty vehicles
 * wear down through the same Damage, on a repeating timer.
 */
#include "ai/squads/SquadOrderPoint.h"
#include "battle/ActorManager.h"
#include "battle/SoundRouting.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/Particles.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/RigidbodyFailsafe.h"
#include "vehicles/Vehicle.h"
#include "vehicles/VehicleSpawner.h"

#include <algorithm>

void Vehicle::Damage(Ref<Actor> source, float amount)
{
    constexpr float rememberedDamage = 400, heavyDamage = 900;
    if (isInvulnerable)
        return;
    health = std::clamp(health - amount, 0.0f, maxHealth);
    // Damage without a source, as from a crash, leaves the last attacker remembered.
    if (source)
    {
        lastDamageSource = source;
        lastDamageSourceAppliesAction.Start();
        if (amount > rememberedDamage)
            source->MarkHighPriorityTarget(10);
    }
    if (amount > heavyDamage)
        HeavyDamage();
    // The crew must hear of it before Die below throws them out of their seats.
    for (const Ref<Seat>& seat : seats)
        if (seat->IsOccupied())
            seat->occupant->controller->OnVehicleWasDamaged(source, amount);
    if (health <= 0 && !dead && !burning)
    {
        if (burnTime > 0)
            StartBurning(source);
        else
            Die(source);
    }
    // Smoke starts below half health, 500 of 1000, and Repair stops it from half upwards.
    if (smokeParticles && health < maxHealth / 2 && !smokeParticles->IsPlaying())
        smokeParticles->Play();
}

void Vehicle::HeavyDamage()
{
    // Without the sound there is no deafening or shaking either.
    if (!playerIsInside || !heavyDamageAudio)
        return;
    heavyDamageAudio->Play();
    ActorController& player = *ActorManager::instance->player->controller;
    player.Deafen();
    player.Shake(15, 3);
}

float Vehicle::GetDamageMultiplier(ArmorRating rating) const
{
    // Ratings other than these two count in full. By default, 100 points from small arms become 5.
    // Whether a rating does harm at all is asked separately, in IsDamagedByRating.
    return rating == ArmorRating::SmallArms   ? smallArmsMultiplier
           : rating == ArmorRating::HeavyArms ? heavyArmsMultiplier
                                              : 1;
}

void Vehicle::StartBurning(Ref<Actor> damageSource)
{
    burning = true;
    burningDamageSource = damageSource;
    // Repair counts this down, so the third repair puts the fire out, however small each one is.
    stopBurningRepairs = 3;
    // The credit goes to whoever hit it in the last five seconds, even if a crash without a source
    // lit the fire.
    if (lastDamageSource && !lastDamageSourceAppliesAction.TrueDone())
        lastDamageSource->OnGotVehicleKill(true, *this);
    if (fireParticles)
        fireParticles->Play();
    if (fireAlarmSound && playerIsInside)
        fireAlarmSound->Play();
}

void Vehicle::StopBurning()
{
    burning = false;
    burningDamageSource = {};
    if (fireParticles)
        fireParticles->Stop();
    if (fireAlarmSound)
        fireAlarmSound->Stop();
}

/// Whoever has walls around him doesn't survive that.
void Vehicle::ThrowOut(const Seat& seat, const Ref<Actor>& killer) const
{
    // Held in a reference of its own, since he is still needed after leaving the seat.
    const Ref<Actor> occupant = seat.occupant;
    if (!occupant)
        return;
    occupant->LeaveSeat(false);
    // An enclosed seat costs him 200 health; an open one only his balance.
    occupant->Damage(killer, {.healthDamage = seat.enclosed ? 200.0f : 0,
                              .balanceDamage = 200,
                              .isPiercing = true,
                              .point = GetTransform().GetPosition(),
                              .direction = Vector3::forward,
                              .impactForce = Vector3::up * 10});
}

void Vehicle::Die(Ref<Actor> killer)
{
    constexpr float cleanupTime = 24, explodeTime = 0.3f; // seconds
    if (killer)
        killer->OnGotVehicleKill(false, *this);
    // Set before others are told, so that damage they cause in turn can't start a second death.
    dead = true;
    if (fireAlarmSound)
        fireAlarmSound->Stop();
    if (spawner)
        spawner->VehicleDied(*this);
    ActorManager::DropVehicle(*this);
    for (const Ref<Seat>& seat : std::vector(seats)) // scripts hear of the dead, and may remove some
    {
        ThrowOut(*seat, killer);
        seat->GetGameObject().SetActive(false);
    }
    for (const Ref<GameObject>& object : disableOnDeath)
        if (object) // not shot off before
            object->SetActive(false);
    for (const Ref<GameObject>& object : activateOnDeath)
        if (object)
            Release(*object);
    // Turrets stay as wrecks. Others vanish 24 seconds after death, long after the explosion at
    // 0.3 seconds.
    if (!isTurret)
        Invoke("Cleanup", cleanupTime);
    if (squadOrderPoint)
        squadOrderPoint->SetEnabled(false);
    Invoke("Explode", explodeTime);
}

/// Loose pieces fly on by themselves.
void Vehicle::Release(GameObject& piece)
{
    piece.SetActive(true);
    const Ref<Rigidbody> body = piece.FindComponent<Rigidbody>();
    // Pieces without a body of their own, or with a kinematic one, stay attached to the wreck.
    if (!body || body->isKinematic)
        return;
    piece.AddComponent<RigidbodyFailsafe>();
    piece.GetTransform().SetParent(nullptr);
    body->SetVelocity(cachedVelocity);
    body->AddTorque(Random::InsideUnitSphere() * 3, ForceMode::VelocityChange);
}

void Vehicle::Explode()
{
    if (rigidbody)
    {
        rigidbody->WakeUp();
        // A point in the unit sphere plus up has a height between 0 and 2, so the push never
        // points downwards.
        rigidbody->AddForce((Random::InsideUnitSphere() + Vector3::up) * 2000, ForceMode::Impulse);
        rigidbody->AddTorque(Random::InsideUnitSphere() * 500, ForceMode::Impulse);
    }
    if (deathParticles)
        deathParticles->Play();
    canStopSmokeInWater.Start();
    engine.Reset();
    if (!deathSound)
        return;
    SoundRouting::UpdateSoundOutputGroupCombat(*deathSound, playerDistance, canSeePlayer);
    deathSound->Play();
}

void Vehicle::Cleanup()
{
    // Released pieces are no longer children of the vehicle, so destroying it wouldn't remove
    // them.
    for (const Ref<GameObject>& piece : activateOnDeath)
        if (piece)
            Destroy(*piece);
    Destroy(GetGameObject());
}

bool Vehicle::Repair(float amount)
{
    if (dead && !canBeRepairedAfterDeath)
        return false;
    if (burning && --stopBurningRepairs == 0)
        StopBurning();
    // Noted before healing, so the result tells whether there was anything to repair.
    const bool wasDamaged = health < maxHealth;
    health = std::min(health + amount, maxHealth);
    // A wreck that may be repaired comes back to life at half its health, not at the first repair.
    if (health >= maxHealth / 2)
    {
        if (smokeParticles)
            smokeParticles->Stop();
        if (dead)
            Resurrect();
    }
    // Starts the wait anew, so each repair puts off the decay of an empty vehicle.
    if (IsEmpty())
        StartAutoDamage();
    return wasDamaged;
}

void Vehicle::Resurrect()
{
    dead = false;
    // Otherwise the wreck's timers would still blow up and remove the revived vehicle.
    CancelInvoke("Cleanup");
    CancelInvoke("Explode");
    ActorManager::RegisterVehicle(*this);
    StopBurning();
    for (const Ref<Seat>& seat : seats)
        seat->GetGameObject().SetActive(true);
    for (const Ref<GameObject>& object : disableOnDeath)
        if (object)
            object->SetActive(true);
    for (const Ref<GameObject>& object : activateOnDeath)
        if (object)
            object->SetActive(false);
    if (squadOrderPoint)
        squadOrderPoint->SetEnabled(true);
}

void Vehicle::StartAutoDamage()
{
    // Without this, repeated calls would leave several timers running side by side.
    CancelInvoke("AutoDamage");
    if (!isTurret && applyAutoDamage)
        InvokeRepeating("AutoDamage", 50, 2);
}

void Vehicle::AutoDamage()
{
    constexpr float share = 0.07f;
    // From full health 14 rounds take 98 percent and the 15th the rest. With the first after 50
    // seconds and one every 2, that is 78 seconds.
    Damage({}, share * maxHealth);
}
