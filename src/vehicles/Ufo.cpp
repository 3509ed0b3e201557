/*
 * Flies a saucer about at random, lets it fire bursts at the nearest soldier, and at times makes
 * it pull up what is below. Timers steer it: while tractorBeamAction runs, the saucer moves
 * slowly, its turret rests and FixedUpdate applies the pull. Otherwise the turret aims and fires,
 * and may start the beam. The last hit in Damage leads to Die, after which BurnOut takes the place
 * of moving and shooting until the object is destroyed.
 */
#include "vehicles/Ufo.h"

#include "ai/ways/PathfindingBox.h"
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "core/SMath.h"
#include "engine/animation/Animation.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Particles.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "level/WaterLevel.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace
{
constexpr float MIN_HEIGHT = 50, TRACTOR_RANGE = 35, TRACTOR_START_RANGE = 20; // metres
constexpr float TRACTOR_FORCE_ACTOR = 90, TRACTOR_FORCE_VEHICLE = 50,
                TRACTOR_DRAG_FORCE = 4; // per second squared
} // namespace

void Ufo::Describe(Class<Ufo>& type)
{
    type.Field("health", &Ufo::health);
    type.Field("turret", &Ufo::turret);
    type.Field("muzzle", &Ufo::muzzle);
    type.Field("projectilePrefab", &Ufo::projectilePrefab);
    type.Field("tractorBeamEffect", &Ufo::tractorBeamEffect);
    type.Field("deactivateOnDeath", &Ufo::deactivateOnDeath);
    type.Field("muzzleFlash", &Ufo::muzzleFlash);
    type.Field("damageParticles", &Ufo::damageParticles);
    type.Field("explosionParticles", &Ufo::explosionParticles);
    type.Field("fireSound", &Ufo::fireSound);
    type.Field("explosionClip", &Ufo::explosionClip);
    type.Field("explosionRenderer", &Ufo::explosionRenderer);
}

void Ufo::Start()
{
    // Optional, so that the first box founds the bounds. Growing them from an empty box at the
    // origin would always take in the origin too.
    std::optional<Bounds> land;
    for (const Ref<PathfindingBox>& box : World::FindAll<PathfindingBox>())
    {
        const Volume volume = box->GetVolume();
        const Bounds reach{volume.center, volume.size / 2};
        if (land)
            land->Encapsulate(reach);
        else
            land = reach;
    }
    // Without a box the bounds shrink to the starting point, so each new target draws the saucer
    // back towards it.
    bounds = land.value_or(Bounds{GetTransform().GetPosition(), {}});
    ChooseTarget();
}

void Ufo::ChooseTarget()
{
    constexpr float JUMP_DISTANCE = 20, LONG_JUMP_DISTANCE = 200, LONG_JUMP_CHANCE = 0.1f, drift = 100;
    // Hover scales this by the ratio of newTargetAction, so the drift changes gradually during the
    // one or two seconds until the next choice.
    driftVector = ToGround(Random::InsideUnitSphere()) * drift;
    newTargetAction.StartLifetime(Random::Range(1, 2));
    const Vector3 low = bounds.GetMin(), high = bounds.GetMax(), here = GetTransform().GetPosition(),
                  wish{Random::Range(low.x, high.x), Random::Range(low.y, high.y),
                       Random::Range(low.z, high.z)};
    const bool jumpsFar = tractorBeamAction.TrueDone() && Random::Value() < LONG_JUMP_CHANCE;
    // The wish gives the direction, while the length is cut to 20 metres, or to 200 in one of ten
    // choices made without the beam. If the wish is 500 metres away, the target usually lies 20
    // metres along that line. A wish 12 metres away is taken as it is.
    targetPosition = here + ClampLength(wish - here, jumpsFar ? LONG_JUMP_DISTANCE : JUMP_DISTANCE);
}

void Ufo::Update()
{
    if (newTargetAction.TrueDone())
        ChooseTarget();
    // Set anew each frame, so the beam also goes out when the saucer dies in the middle of it.
    tractorBeamEffect->SetActive(!dead && !tractorBeamAction.TrueDone());
    if (dead)
        return BurnOut();
    Hover();
    if (tractorBeamAction.TrueDone())
        UpdateTurret();
}

void Ufo::Hover()
{
    constexpr float HEIGHT_LERP_SPEED = 10;
    const float speed = tractorBeamAction.TrueDone() ? 2 : 0.2f;
    const Vector3 here = GetTransform().GetPosition();
    // Covers a share of the remaining way, so the saucer slows down as it gets near. At speed 2
    // and a frame of 0.02 seconds that share is 4 percent, and a tenth of it while the beam runs.
    Vector3 next = Lerp(here, targetPosition + driftVector * newTargetAction.Ratio(), Time::delta * speed);
    // The ray is only as long as the height to keep, so it hits just when the saucer is too low.
    // Then the height alone is replaced: above ground at 10 metres it goes towards 60, unless the
    // water lies higher still. Without water, -infinity lets the ground decide.
    if (const auto ground = Physics::Raycast({here, -Vector3::up}, MIN_HEIGHT, Layer::Scenery | Layer::Air))
    {
        const float water = WaterLevel::instance ? WaterLevel::instance->height : -infinity;
        next.y = Lerp(here.y, std::max(ground->point.y + MIN_HEIGHT, water), Time::delta * HEIGHT_LERP_SPEED);
    }
    GetTransform().SetPosition(next);
}

Ref<Actor> Ufo::FindNearestSoldier() const
{
    Ref<Actor> nearest;
    // Also the limit of sight: if nobody is nearer than 1000 metres, the result is empty.
    float shortest = 1000;
    for (const Ref<Actor>& actor : ActorManager::AliveActors())
        if (const float distance = Length(actor->Position() - GetTransform().GetPosition());
            distance < shortest)
        {
            shortest = distance;
            nearest = actor;
        }
    return nearest;
}

void Ufo::UpdateTurret()
{
    constexpr float AIM_ROTATION_SPEED = 1000, closeEnough = 3;
    // A new burst needs both an empty count and the end of the pause. Fire restarts the pause with
    // each shot, so it runs from the last shot of a burst.
    if (burstCooldownAction.TrueDone() && burstNumber == 0)
        burstNumber = Random::RangeInt(2, 6);
    const Ref<Actor> target = FindNearestSoldier();
    if (!target)
        return;
    const Vector3 aim = target->CenterPosition() - turret->GetPosition();
    // The beam goes before the gun. Both timers start together, so the cooldown of 25 seconds
    // includes the 13 seconds of beam and leaves about 12 between two of them. It starts at 20
    // metres but pulls within 35, so the soldier who set it off has some way to run.
    if (tractorBeamCooldown.TrueDone() && Length(ToGround(aim)) < TRACTOR_START_RANGE)
    {
        tractorBeamAction.Start();
        tractorBeamCooldown.Start();
        return;
    }
    turret->SetRotation(RotateTowards(turret->GetRotation(), Quaternion::LookRotation(aim),
                                      AIM_ROTATION_SPEED * Time::delta));
    const Vector3 ahead = turret->GetForward();
    // What is left of aim without its part along the barrel is how far the line of fire passes
    // from the soldier. The limit is in metres, not degrees: at 30 metres the barrel may be about
    // 5.7 degrees off, at 300 only about 0.6.
    if (Length(aim - ahead * Dot(aim, ahead)) < closeEnough && cooldownAction.TrueDone() && burstNumber > 0)
        Fire();
}

void Ufo::Fire()
{
    cooldownAction.Start();
    Instantiate(*projectilePrefab, {.position = muzzle->GetPosition(), .rotation = muzzle->GetRotation()});
    muzzleFlash->Play();
    fireSound->Play();
    --burstNumber;
    burstCooldownAction.StartLifetime(Random::Range(1, 6));
}

/// Everybody below loses the ground under his feet, unless armour is around him.
void Ufo::FixedUpdate()
{
    if (dead || tractorBeamAction.TrueDone())
        return;
    const auto isBelow = [this](const Vector3& position) {
        return Length(ToGround(position - GetTransform().GetPosition())) < TRACTOR_RANGE;
    };
    for (const Ref<Actor>& actor : ActorManager::instance->actors)
    {
        if (!actor || !isBelow(actor->Position()))
            continue;
        // A soldier on his feet is made to fall first, and is pulled from a later step on, once
        // fallenOver is set. Somebody alive in an enclosed seat gets into neither branch.
        if (!actor->dead && !actor->fallenOver && !(actor->IsSeated() && actor->seat->enclosed))
            actor->FallOver();
        else if ((actor->dead || actor->fallenOver) && actor->hipRigidbody)
            Pull(*actor->hipRigidbody, TRACTOR_FORCE_ACTOR);
    }
    for (const Ref<Vehicle>& vehicle : ActorManager::instance->vehicles)
        if (vehicle && vehicle->rigidbody && isBelow(vehicle->GetTransform().GetPosition()))
            Pull(*vehicle->rigidbody, TRACTOR_FORCE_VEHICLE);
}

void Ufo::Pull(Rigidbody& body, float force) const
{
    const Vector3 way = Normalize(GetTransform().GetPosition() - body.GetTransform().GetPosition());
    // The pull is equally strong at any distance, while the drag grows with speed. Apart from
    // other forces a soldier levels off at 90 / 4 = 22.5 metres per second and a vehicle at 50 / 4
    // = 12.5. Acceleration ignores mass, so heavy bodies rise like light ones.
    body.AddForce(way * force - body.GetVelocity() * TRACTOR_DRAG_FORCE, ForceMode::Acceleration);
}

void Ufo::Damage()
{
    if (dead)
        return;
    // With the default health of 1 the first hit already kills, and damageParticles play only for
    // a hit that it survives.
    if (--health <= 0)
        Die();
    else
        damageParticles->Play();
}

void Ufo::Die()
{
    // From here on Damage returns early, so further hits can't start the explosion again.
    dead = true;
    explosionParticles->Play();
    triggerShakeAction.Start();
    deathExplosionAction.Start();
    GetComponent<Animation>().Play("Ufo Explosion");
    for (const Ref<GameObject>& part : deactivateOnDeath)
        part->SetActive(false);
    auto& body = GetComponent<Rigidbody>();
    // Hover no longer sets the position, and the physics moves the wreck instead.
    body.isKinematic = false;
    body.AddTorque(Random::InsideUnitSphere(), ForceMode::VelocityChange);
    auto& sound = GetComponent<AudioSource>();
    sound.Stop();
    sound.clip = explosionClip;
    sound.loop = false;
    sound.PlayDelayed(1.5f);
}

void Ufo::BurnOut()
{
    // Half a sine wave fades the flash in and out: 0 at the start, 1 in the middle of the six
    // seconds, and 0 again at the end.
    explosionRenderer->color = {0.6f, 0.6f, 1, std::sin(deathExplosionAction.Ratio() * pi)};
    // The timer stays done after its three seconds, so the flag keeps the shake from starting anew
    // each frame.
    if (triggerShakeAction.TrueDone() && !hasShaken)
    {
        hasShaken = true;
        if (const Ref<Fighter>& player = ActorManager::instance->player)
            player->controller->Shake(10, 8);
    }
    if (deathExplosionAction.TrueDone())
        Destroy(GetGameObject());
}
