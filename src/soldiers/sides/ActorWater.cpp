/*
 * Finds out how deep a soldier is in the water and makes him swim, splash, drift or climb out.
 * Sample writes the flags, the water's height and waterDepth, and the other methods act on what it
 * found last. Upright swimmers and limp bodies are handled apart: UpdateSwimming gets a fallen
 * soldier up again, while MoveRagdoll pushes the bodies themselves. Timers stretch brief contact
 * into a state, so IsSwimming and WasRecentlyInWater stay true a little after the last wet sample.
 */
#include "soldiers/sides/ActorWater.h"

#include "core/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Active.h"
#include "level/Splashes.h"
#include "level/WaterLevel.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "soldiers/body/ActiveRaggy.h"
#include "soldiers/sides/ActorDeath.h"
#include "soldiers/sides/ActorFall.h"
#include "soldiers/sides/ActorParachute.h"
#include "soldiers/sides/ActorWeapons.h"

#include <algorithm>
#include <cmath>

namespace
{
// Whoever sinks at 5 makes a splash but stays upright; above 7 he falls over as well.
constexpr float RAGDOLL_IN_WATER_SPEED_THRESHOLD = 7, STOP_RAGDOLL_IN_WATER_SPEED_THRESHOLD = 1,
                SPLASH_IN_WATER_SPEED_THRESHOLD = 4; // metres per second
constexpr float RAGDOLL_SWIM_MOVE_ACCELERATION = 15, RAGDOLL_SWIM_FLOAT_ANTI_GRAVITY_MULTIPLIER = 3;
} // namespace

/// The feet decide whether he wades, a place in his trunk whether he swims.
void ActorWater::Sample()
{
    actor.immersedInWater = false;
    actor.feetAreInWater = WaterLevel::IsInWater(actor.Position(), waterDepth);
    // With his position at a height of 10 and 1.5 of water above it, the surface is at 11.5.
    actor.waterHeight = actor.Position().y + waterDepth;
    if (!actor.feetAreInWater)
        return;
    const Vector3 sample = GetSamplePosition();
    // This call overwrites waterDepth, which from here on is measured from the sample and no
    // longer from the feet. UpdateSwimming relies on that.
    if (!WaterLevel::IsInWater(sample, waterDepth) || (actor.seat && actor.seat->allowUnderwater))
        return;
    actor.immersedInWater = true;
    actor.waterHeight = sample.y + waterDepth;
}

Vector3 ActorWater::GetSamplePosition() const
{
    if (actor.ragdoll->IsRagdoll())
        return actor.CenterPosition();
    // A swimmer is sampled lower than someone standing, so that he doesn't flicker between the
    // two. With the water 0.8 above his feet, a standing man still wades, but one who already
    // swims goes on swimming.
    const float height = actor.stance == Stance::Prone   ? 0.2f // below a rock he can't stand up to swim
                         : actor.IsSwimming()            ? 0.5f
                         : actor.stance == Stance::Stand ? 1
                                                         : 0.6f;
    return actor.GetTransform().GetPosition() + Vector3{0, height, 0};
}

/// In water he needs his hands, and comes up as soon as he drifts calmly below the surface.
void ActorWater::UpdateSwimming()
{
    if (!actor.immersedInWater)
        return;
    recentlyInWaterAction.Start();
    if (!actor.fallenOver)
    {
        actor.HolsterActiveWeapon();
        // DrawAgain looks for this mark and gives him a weapon again once he can hold one.
        actor.hands->isPutAway = true;
        ClimbAshore();
    }
    swimmingAction.Start();
    // The timer restarts for as long as he is upright, getting up or moving fast up or down. It
    // runs out only after he has lain calmly in the water for its whole length.
    if (!actor.fallenOver || actor.fall->isGettingUp ||
        std::fabs(actor.Velocity().y) >= STOP_RAGDOLL_IN_WATER_SPEED_THRESHOLD)
        return heldBelowAction.Start();
    const bool isAtSurface = std::fabs(waterDepth) < 0.3f;
    // Near the surface he gets up at once; deeper down only after the long wait.
    if (!isAtSurface && !heldBelowAction.TrueDone())
        return;
    // Keeps Hit from knocking him over again right after he has got up.
    preventRagdollAction.Start();
    Vector3 place = actor.ragdoll->Position();
    if (isAtSurface)
        place.y = actor.waterHeight;
    const float depth = actor.aiControlled ? 2 : 1.77f;
    const auto ground = Physics::Raycast({place, -Vector3::up}, depth, Layers::walkable);
    // In shallow water he stands on the ground, otherwise his feet hang as far below as the ray
    // reaches. For the player with the surface at 10 and no ground near, that is 8.23.
    actor.InstantGetUpAtPosition(ground ? ground->point : place - Vector3::up * depth);
    actor.ForceStance(Stance::Stand);
}

/// Land has no sides: whoever swims below it from beyond its edge gets up on it.
void ActorWater::ClimbAshore()
{
    constexpr float deep = 2; // metres
    const Terrain* const land = FindActive<Terrain>();
    if (!land)
        return;
    const Vector3 place = actor.Position(), fromMiddle = place - land->GetTransform().GetPosition();
    const float height = land->GetHeight(place.x, place.z);
    // The margin keeps ordinary shores out of this: at a height of 3 he is lifted to land at 5.5,
    // but not to land at 4.5. The larger of the two distances makes the area a square around the
    // land's middle.
    if (height > place.y + deep &&
        std::max(std::fabs(fromMiddle.x), std::fabs(fromMiddle.z)) < land->size / 2)
        actor.SetPositionAndRotation({place.x, height, place.z}, actor.GetTransform().GetRotation());
}

/// What happens as he gets in.
void ActorWater::Hit(bool wasImmersed)
{
    actor.CutParachutes();
    if (actor.seat)
        actor.LeaveSeat(true);
    // Positive on the way down, so someone rising through the surface neither falls over nor
    // splashes.
    const float speed = -actor.Velocity().y;
    if (speed > RAGDOLL_IN_WATER_SPEED_THRESHOLD && preventRagdollAction.TrueDone() && !actor.fallenOver)
    {
        actor.FallOver();
        actor.fall->justFellNaturallyAction.Start();
    }
    if (speed <= SPLASH_IN_WATER_SPEED_THRESHOLD || wasImmersed || !splashCooldownAction.TrueDone())
        return;
    const Vector3 center = actor.CenterPosition();
    Splashes::CreateSplashEffect(true, {center.x, actor.waterHeight, center.z});
    splashCooldownAction.Start();
}

void ActorWater::MoveRagdoll()
{
    Rigidbody &hip = *actor.hipRigidbody, &head = *actor.headRigidbody;
    // A dead body that has all but stopped is put to rest, every part of it at once.
    if (actor.dead && !hip.IsSleeping() && actor.death->staysAwakeAction.TrueDone() &&
        Length(hip.GetVelocity()) < 0.01f)
        for (const Ref<Rigidbody>& body : actor.ragdoll->rigidbodies)
            body->Sleep();
    if (actor.immersedInWater)
        Float();
    else
    {
        // Float raises these values, and they would stay on the bodies after he has left the
        // water.
        hip.drag = head.drag = 0;
        hip.angularDrag = head.angularDrag = 0.05f;
    }
    // A variable of its own, so that waterDepth keeps what Sample measured.
    float depth;
    if (!actor.dead && WaterLevel::IsInWater(actor.CenterPosition(), depth))
    {
        const Vector3 stroke = actor.controller->SwimInput() * RAGDOLL_SWIM_MOVE_ACCELERATION,
                      lift = -Physics::gravity * RAGDOLL_SWIM_FLOAT_ANTI_GRAVITY_MULTIPLIER;
        // The head gets four times the hip's share of the stroke, 12 against 3 at full input, so
        // the body follows its head.
        hip.AddForce(lift + stroke * 0.2f, ForceMode::Acceleration);
        head.AddForce(lift + stroke * 0.8f, ForceMode::Acceleration);
    }
    // The hip's speed is negative while he sinks, which turns gravity upwards: at a speed of 5 the
    // head is pulled up with five times gravity. The faster he falls, the stronger the brake.
    if (actor.parachuteDeployed)
        head.AddForce(Physics::gravity * hip.GetVelocity().y, ForceMode::Acceleration);
}

void ActorWater::Float()
{
    actor.parachute->ResetCountdown();
    // Moves along with him, so a later fall isn't measured from where he was before the water.
    actor.fall->startHeight = actor.Position().y;
    actor.hipRigidbody->AddForce(-Physics::gravity * RAGDOLL_SWIM_FLOAT_ANTI_GRAVITY_MULTIPLIER,
                                 ForceMode::Acceleration);
    actor.hipRigidbody->drag = 8;
    actor.hipRigidbody->angularDrag = 30;
    // A corpse is lifted by the hip alone, and its head hangs.
    if (actor.dead)
        return;
    actor.headRigidbody->AddForce(-Physics::gravity * 3.5f, ForceMode::Acceleration);
    actor.headRigidbody->drag = 10;
    actor.headRigidbody->angularDrag = 3;
}

bool Actor::IsSwimming() const
{
    return !water->swimmingAction.TrueDone();
}

bool Actor::WasRecentlyInWater() const
{
    return immersedInWater || !water->recentlyInWaterAction.TrueDone();
}
