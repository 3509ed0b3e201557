/*
 * Refills soldiers nearby every 3 seconds. Medipacks and ammunition boxes are thrown: Awake gives
 * them their speed, the rigid body moves them and Update removes them at expireTime. A crate has
 * no such end. The name given to InvokeRepeating has to match the one registered in Describe.
 */
#include "weapons/pickups/ResupplyPacks.h"

#include "battle/ActorManager.h"
#include "engine/math/Random.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "soldiers/Actor.h"

namespace
{
constexpr float RESUPPLY_RATE = 3, RESUPPLY_RANGE = 6; // seconds, metres
} // namespace

void RigidbodyProjectile::Awake()
{
    GetComponent<Rigidbody>().SetVelocity(GetTransform().GetForward() * configuration.speed);
}

void RigidbodyProjectile::StartTravelling()
{
    constexpr float radius = 0.2f;
    Projectile::StartTravelling();
    const auto wall = FindWallBeforeHand(radius);
    if (!wall)
        return;
    // The body is set 0.2 away from the wall and loses the speed it got in Awake, so it falls
    // there and is not driven into the wall.
    GetTransform().SetPosition(wall->point + wall->normal * radius);
    GetComponent<Rigidbody>().SetVelocity({});
}

void RigidbodyProjectile::Update()
{
    // The base class's Update is not called, as the rigid body does the moving.
    if (Time::now > expireTime)
        Destroy(GetGameObject());
}

void Medipack::Describe(Class<Medipack>& type)
{
    type.Field("reducedLifetimePerResupply", &Medipack::reducedLifetimePerResupply);
    type.Method("Resupply", &Medipack::Resupply);
}

void Medipack::Awake()
{
    // Without this call the pack would have no speed, since this Awake replaces the inherited one.
    RigidbodyProjectile::Awake();
    InvokeRepeating("Resupply", RESUPPLY_RATE, RESUPPLY_RATE);
}

void Medipack::Resupply()
{
    // Only those for whom ResupplyHealth reports success cost lifetime: at 5 seconds each, two
    // healed in one round bring the end 10 seconds nearer.
    for (const Ref<Actor>& actor :
         ActorManager::AliveActorsInRange(GetTransform().GetPosition(), RESUPPLY_RANGE))
        if (actor->ResupplyHealth())
            expireTime -= reducedLifetimePerResupply;
}

void Ammobox::Describe(Class<Ammobox>& type)
{
    type.Method("Resupply", &Ammobox::Resupply);
}

void Ammobox::Awake()
{
    RigidbodyProjectile::Awake();
    InvokeRepeating("Resupply", RESUPPLY_RATE, RESUPPLY_RATE);
}

void Ammobox::Resupply()
{
    // Unlike a medipack, the box lasts equally long however many it serves.
    for (const Ref<Actor>& actor :
         ActorManager::AliveActorsInRange(GetTransform().GetPosition(), RESUPPLY_RANGE))
        actor->ResupplyAmmo();
}

void ResupplyCrate::Describe(Class<ResupplyCrate>& type)
{
    type.Field("range", &ResupplyCrate::range).Edit(1).Range(1, 20);
    type.Method("Resupply", &ResupplyCrate::Resupply);
}

/// Not all crates at once.
void ResupplyCrate::Start()
{
    InvokeRepeating("Resupply", Random::Range(0, RESUPPLY_RATE), RESUPPLY_RATE);
}

void ResupplyCrate::Resupply()
{
    for (const Ref<Actor>& actor : ActorManager::ActorsInRange(GetTransform().GetPosition(), range))
    {
        actor->ResupplyAmmo();
        actor->ResupplyHealth();
        // Marked anew in each round, whether or not he needed anything.
        actor->MarkAtResupplyCrate();
    }
}
