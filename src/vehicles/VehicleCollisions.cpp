/*
 * Handles whatever a moving vehicle touches: soldiers it runs over, things it smashes and
 * obstacles that damage it. Ram looks ahead of the body with a box sweep, while OnCollision reacts
 * to contacts that have already happened and passes the hard ones on to Damage and Die. Two short
 * timers link the steps: one delays ramming after slow driving, the other mutes crash damage after
 * something was shattered. A position that is no longer finite ends in ResetToSafePosition, which
 * also kills the vehicle.
 */
#include "battle/ActorManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/platform/Log.h"
#include "engine/scene/Guard.h"
#include "soldiers/Actor.h"
#include "soldiers/body/Hitbox.h"
#include "vehicles/Vehicle.h"
#include "weapons/Destructible.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace
{
/// On foot. This is asked in every step, and nearly always answered with no.
bool IsAnybodyNear(const Vector3& place, float metres)
{
    return std::ranges::any_of(ActorManager::instance->actors, [&](const Ref<Actor>& actor) {
        if (!actor)
            return false;
        // Squared lengths are compared, which spares a square root for each actor.
        const Vector3 way = actor->GetTransform().GetPosition() - place;
        return Dot(way, way) < metres * metres && !actor->dead && !actor->seat;
    });
}
} // namespace

/// Whoever drives against a wall slides along it, but not up it. Wrecks and overturned cars lie still.
void Vehicle::SlideAlongWalls() const
{
    // An up vector with y above 0.5 is tilted by less than 60 degrees.
    const bool isDriven = !dead && IsLandcraft() && HasDriver() && GetTransform().GetUp().y > 0.5f;
    if (rigidbody)
        rigidbody->sideGrip = isDriven ? 0.17f : 1;
}

/// Runs over whoever stands in its way during the next step. Slow ones push them aside.
void Vehicle::Ram()
{
    constexpr float minSpeed = 3; // metres per second
    const Vector3 velocity = rigidbody->GetVelocity();
    const float speed = Length(velocity);
    // Each slow step restarts the half second, so ramming needs that long at 3 m/s or more. It
    // also keeps a speed of zero away from the division below.
    if (speed < minSpeed)
        cannotRamAction.Start();
    if (!cannotRamAction.TrueDone() || !IsAnybodyNear(GetTransform().GetPosition(), Length(ramSize) + 5))
        return;
    std::array<RaycastHit, 16> hits;
    const Transform& body = GetTransform();
    // The sweep covers just the way of one step: at 20 m/s and 0.02 s, 0.4 m.
    const int count =
        Physics::SweepAll(Probe::Box(body.TransformPoint(ramOffset), ramSize, body.GetRotation()),
                          velocity / speed, hits, speed * Time::delta, Layer::Hitbox);
    for (int i = 0; i < count; ++i)
        Guard(*this, "Ram", [&] {
            // VehicleHit stands first, so a driverless vehicle still hits people; only the report
            // needs a driver.
            if (hits[i].collider->GetComponent<Hitbox>().VehicleHit(*this, hits[i].point) && HasDriver())
                GetDriverController().OnHitSomebody();
        });
}

/// Fences and the like don't stop it, nor do their splinters harm it.
bool Vehicle::BreaksThrough(const Collider& obstacle, float speed)
{
    constexpr float minSpeed = 1; // metres per second
    const Ref<Destructible> thing = obstacle.FindComponent<Destructible>();
    if (!rigidbody || speed < minSpeed || !thing || !thing->IsShatteredByRating(ArmorRating::HeavyArms))
        return false;
    thing->Shatter();
    splintersAction.Start();
    // The contact has already slowed the body, so the velocities of the last step are put back.
    rigidbody->SetVelocity(cachedVelocity);
    rigidbody->SetAngularVelocity(cachedSpin);
    return true;
}

void Vehicle::OnCollision(const Collision& collision)
{
    if (PositionIsNan())
        return ResetToSafePosition();
    const Layer layer = collision.other->GetLayer();
    // Only the part along the normal counts as a crash, so scraping along a wall costs little. By
    // default, 10 m/s head-on costs (10 - 2) * 1 = 8 health.
    const float speed = std::abs(Dot(collision.relativeVelocity, collision.normal));
    if (BreaksThrough(*collision.other, Length(collision.relativeVelocity)))
        return;
    if (speed <= crashDamageSpeedThrehshold || layer == Layer::Hitbox || layer == Layer::Ragdoll ||
        !splintersAction.TrueDone())
        return;
    Damage({}, (speed - crashDamageSpeedThrehshold) * crashDamageMultiplier);
    if (impactAudio)
        PlayImpactSound(collision.point);
    // Read after Damage, which may just have lit the fire or killed the vehicle.
    if (burning && crashSkipsBurn && !dead)
        Die(burningDamageSource);
}

std::vector<Ref<Collider>> Vehicle::BlockTest(float extrapolationTime, LayerMask mask) const
{
    constexpr int most = 128;
    // At 15 m/s and 2 s the box is 30 m long; standing or reversing leaves 0.1 m.
    const float length = std::max(0.1f, cachedLocalVelocity.z * extrapolationTime);
    const Vector3 scale = blockSensor->GetWorldScale(),
                  middle = blockSensor->GetPosition() + GetTransform().GetForward() * (length / 2);
    std::vector<Ref<Collider>> found(most);
    // The list is the buffer for the query first, then shrinks to what was found.
    found.resize(Physics::Overlap(
        Probe::Box(middle, Vector3(scale.x, scale.y, length) / 2, blockSensor->GetRotation()), found, mask));
    return found;
}

void Vehicle::PlayImpactSound(const Vector3& position)
{
    impactAudio->GetTransform().SetPosition(position);
    impactAudio->pitch = impactAudioBasePitch * Random::Range(0.9f, 1.1f);
    impactAudio->Play();
}

bool Vehicle::PositionIsNan() const
{
    const Vector3 place = GetTransform().GetPosition();
    // One infinite or NaN coordinate spoils the whole sum, so a single test covers all three.
    return !std::isfinite(place.x + place.y + place.z);
}

/// Where the physics fails, the vehicle ends at the last place that made sense.
void Vehicle::ResetToSafePosition()
{
    const Vector3& to = safeResetPosition;
    Log("Resetting vehicle " + name + " to safe position at (" + std::to_string(to.x) + ", " +
        std::to_string(to.y) + ", " + std::to_string(to.z) + ")");
    GetTransform().SetPosition(to);
    if (rigidbody)
    {
        rigidbody->SetVelocity({});
        rigidbody->SetAngularVelocity({});
        rigidbody->isKinematic = true;
    }
    if (!dead)
        Die({});
}
