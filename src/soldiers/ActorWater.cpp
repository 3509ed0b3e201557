/*
 * Handles a soldier in water, both on his feet and as a ragdoll. SampleWater sets immersedInWater
 * and waterHeight, which UpdateSwimming, HitWater and MoveRagdoll then rely on, so it has to run
 * before them. The wasImmersed argument is the state before that sample and lets leaving or
 * entering the water count once.
 */
#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "level/Splashes.h"
#include "level/WaterLevel.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "soldiers/body/ActiveRaggy.h"

#include <cmath>

namespace
{
constexpr float RAGDOLL_IN_WATER_SPEED_THRESHOLD = 7, STOP_RAGDOLL_IN_WATER_SPEED_THRESHOLD = 1,
                SPLASH_IN_WATER_SPEED_THRESHOLD = 4; // metres per second
constexpr float RAGDOLL_SWIM_MOVE_ACCELERATION = 15, RAGDOLL_SWIM_FLOAT_ANTI_GRAVITY_MULTIPLIER = 3;
} // namespace

/// The feet decide whether he wades, a place in his trunk whether he swims.
void Actor::SampleWater()
{
    immersedInWater = false;
    feetAreInWater = WaterLevel::IsInWater(Position(), waterDepth);
    // Surface height is the sampled point plus its depth: feet at 10 and 1.5 deep give 11.5. The
    // trunk sample below overwrites waterDepth.
    waterHeight = Position().y + waterDepth;
    if (!feetAreInWater)
        return;
    const Vector3 sample = WaterSamplePosition();
    if (!WaterLevel::IsInWater(sample, waterDepth) || (seat && seat->allowUnderwater))
        return;
    immersedInWater = true;
    waterHeight = sample.y + waterDepth;
}

Vector3 Actor::WaterSamplePosition() const
{
    if (ragdoll->IsRagdoll())
        return CenterPosition();
    // Metres above his origin; swimming is asked first, so the stance does not matter then.
    const float height = IsSwimming()               ? 0.5f
                         : stance == Stance::Stand  ? 1
                         : stance == Stance::Crouch ? 0.6f
                                                    : 0.2f;
    return GetTransform().GetPosition() + Vector3{0, height, 0};
}

/// In water he needs his hands, and comes up as soon as he drifts calmly below the surface.
void Actor::UpdateSwimming(bool wasImmersed)
{
    if (!immersedInWater)
    {
        // Holstering left activeWeaponSlot alone, so he gets back the weapon he had.
        if (wasImmersed && !fallenOver && CanUnholsterWeapon())
            SwitchWeapon(activeWeaponSlot);
        return;
    }
    recentlyInWaterAction.Start();
    if (!fallenOver)
        HolsterActiveWeapon();
    swimmingAction.Start();
    // He gets up only while his vertical speed is under 1 and he is less than 0.3 from the
    // surface.
    if (!fallenOver || isGettingUp || std::fabs(Velocity().y) >= STOP_RAGDOLL_IN_WATER_SPEED_THRESHOLD ||
        std::fabs(waterDepth) >= 0.3f)
        return;
    // Keeps HitWater from knocking him straight over again.
    preventWaterRagdollAction.Start();
    Vector3 place = ragdoll->Position();
    place.y = waterHeight;
    const float depth = aiControlled ? 2 : 1.77f;
    const auto ground = Physics::Raycast({place, -Vector3::up}, depth, PROJECT_TO_GROUND_MASK);
    // With the surface at 10 and no ground within reach, a player is placed at 8.23 and a bot at
    // 8; nearer ground wins.
    InstantGetUpAtPosition(ground ? ground->point : place - Vector3::up * depth);
    ForceStance(Stance::Stand);
}

/// What happens as he gets in.
void Actor::HitWater(bool wasImmersed)
{
    CutParachutes();
    if (seat)
        LeaveSeat(true);
    // Positive when falling. At 5 he only splashes, at 8 he also falls over.
    const float speed = -Velocity().y;
    if (speed > RAGDOLL_IN_WATER_SPEED_THRESHOLD && preventWaterRagdollAction.TrueDone() && !fallenOver)
    {
        FallOver();
        justFellNaturallyAction.Start();
    }
    if (speed <= SPLASH_IN_WATER_SPEED_THRESHOLD || wasImmersed || !splashCooldownAction.TrueDone())
        return;
    const Vector3 center = CenterPosition();
    Splashes::CreateSplashEffect(true, {center.x, waterHeight, center.z});
    splashCooldownAction.Start();
}

void Actor::MoveRagdoll()
{
    Rigidbody &hip = *hipRigidbody, &head = *headRigidbody;
    if (dead && !hip.IsSleeping() && disableForceSleepAction.TrueDone() && Length(hip.GetVelocity()) < 0.01f)
        for (const Ref<Rigidbody>& body : ragdoll->rigidbodies)
            body->Sleep();
    if (immersedInWater)
        Float();
    else
    {
        // Takes back the heavy drag that Float sets, or he would go on falling as if through
        // water.
        hip.drag = head.drag = 0;
        hip.angularDrag = head.angularDrag = 0.05f;
    }
    float depth;
    if (!dead && WaterLevel::IsInWater(CenterPosition(), depth))
    {
        // The head gets 12 of the 15 and the hip 3, so the head leads the stroke.
        const Vector3 stroke = controller->SwimInput() * RAGDOLL_SWIM_MOVE_ACCELERATION,
                      lift = -Physics::gravity * RAGDOLL_SWIM_FLOAT_ANTI_GRAVITY_MULTIPLIER;
        hip.AddForce(lift + stroke * 0.2f, ForceMode::Acceleration);
        head.AddForce(lift + stroke * 0.8f, ForceMode::Acceleration);
    }
    if (parachuteDeployed)
        head.AddForce(Physics::gravity * hip.GetVelocity().y, ForceMode::Acceleration);
}

void Actor::Float()
{
    ResetParachuteCountdown();
    // Follows him as long as he floats, so no height from before the water is kept.
    fallStartHeight = Position().y;
    hipRigidbody->AddForce(-Physics::gravity * RAGDOLL_SWIM_FLOAT_ANTI_GRAVITY_MULTIPLIER,
                           ForceMode::Acceleration);
    hipRigidbody->drag = 8;
    hipRigidbody->angularDrag = 30;
    // A dead body is lifted by the hip alone.
    if (dead)
        return;
    headRigidbody->AddForce(-Physics::gravity * 3.5f, ForceMode::Acceleration);
    headRigidbody->drag = 10;
    headRigidbody->angularDrag = 3;
}
