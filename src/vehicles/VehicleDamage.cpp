#include "core/ActorManager.h"
#include "core/soldier/Actor.h"
#include "core/soldier/Seat.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "vehicles/Vehicle.h"
#include "vehicles/VehicleSpawner.h"

#include <algorithm>

void Vehicle::Damage(Ref<Actor> source, float amount)
{
    constexpr float rememberedDamage = 400;
    if (isInvulnerable)
        return;
    health = std::clamp(health - amount, 0.0f, maxHealth);
    if (source)
    {
        lastDamageSource = source;
        lastDamageSourceAppliesAction.Start();
        if (amount > rememberedDamage)
            source->MarkHighPriorityTarget(10);
    }
    for (const Ref<Seat>& seat : seats)
        if (seat->IsOccupied())
            seat->occupant->controller->OnVehicleWasDamaged(source, amount);
    if (health > 0 || dead || burning)
        return;
    if (burnTime > 0)
        StartBurning(source);
    else
        Die(source);
}

float Vehicle::GetDamageMultiplier(ArmorRating rating) const
{
    return rating == ArmorRating::SmallArms   ? smallArmsMultiplier
           : rating == ArmorRating::HeavyArms ? heavyArmsMultiplier
                                              : 1;
}

void Vehicle::StartBurning(Ref<Actor> damageSource)
{
    burning = true;
    burningDamageSource = damageSource;
    stopBurningRepairs = 3;
    if (lastDamageSource && !lastDamageSourceAppliesAction.TrueDone())
        lastDamageSource->OnGotVehicleKill(true, *this);
}

void Vehicle::Die(Ref<Actor> killer)
{
    constexpr float cleanupTime = 24; // seconds
    if (killer)
        killer->OnGotVehicleKill(false, *this);
    dead = true;
    if (spawner)
        spawner->VehicleDied(*this);
    ActorManager::DropVehicle(*this);
    for (const Ref<Seat>& seat : seats)
    {
        if (const Ref<Actor> occupant = seat->occupant)
        {
            occupant->LeaveSeat(false);
            occupant->Damage(killer, {.healthDamage = seat->enclosed ? 200.0f : 0,
                                      .balanceDamage = 200,
                                      .isPiercing = true,
                                      .point = GetTransform().GetPosition(),
                                      .direction = Vector3::forward,
                                      .impactForce = Vector3::up * 10});
        }
        seat->GetGameObject().SetActive(false);
    }
    if (!isTurret)
        Invoke("Cleanup", cleanupTime);
}

void Vehicle::Cleanup()
{
    Destroy(GetGameObject());
}

bool Vehicle::Repair(float amount)
{
    if (dead && !canBeRepairedAfterDeath)
        return false;
    if (burning && --stopBurningRepairs == 0)
        burning = false;
    const bool wasDamaged = health < maxHealth;
    health = std::min(health + amount, maxHealth);
    if (dead && health >= maxHealth / 2)
        Ressurect();
    if (IsEmpty())
        StartAutoDamage();
    return wasDamaged;
}

void Vehicle::Ressurect()
{
    dead = burning = false;
    for (const Ref<Seat>& seat : seats)
        seat->GetGameObject().SetActive(true);
}

void Vehicle::StartAutoDamage()
{
    CancelInvoke("AutoDamage");
    if (!isTurret && applyAutoDamage)
        InvokeRepeating("AutoDamage", 50, 2);
}

void Vehicle::AutoDamage()
{
    constexpr float share = 0.07f;
    Damage({}, share * maxHealth);
}
