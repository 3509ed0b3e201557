/*
 * Holds what vehicles have in common: registration, burning, engine sound, values for the
 * animator, an order point for squads, and the speeds measured in each physics step. Awake has to
 * come first, as it finds the rigidbody and the animator's parameters that the later steps depend
 * on. FixedUpdate stores the velocity, and Update hands it to the animator. Once the vehicle is
 * dead, ramming, measuring, sound and animation stop, while the care for its position and for
 * smoke under water goes on. Derived classes such as Tank run these methods before their own
 * steps.
 */
#include "vehicles/Vehicle.h"

#include "ai/squads/OrderManager.h"
#include "ai/squads/SquadOrderPoint.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "battle/SoundRouting.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/Particles.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "level/WaterLevel.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/RigidbodyFailsafe.h"

#include <algorithm>

void Describe(Enum<AiType>& type)
{
    type.Value("Capture", AiType::Capture);
    type.Value("Roam", AiType::Roam);
    type.Value("Transport", AiType::Transport);
}

void Describe(Enum<AiUseStrategy>& type)
{
    type.Value("Default", AiUseStrategy::Default);
    type.Value("OnlyFromFrontlineSpawn", AiUseStrategy::OnlyFromFrontlineSpawn);
    type.Value("FromAnySpawn", AiUseStrategy::FromAnySpawn);
}

Vehicle::Vehicle() : targetType(TargetType::Unarmored) {}

void Vehicle::Describe(Class<Vehicle>& type)
{
    type.Field("name", &Vehicle::name);
    type.Field("seats", &Vehicle::seats);
    type.Field("targetType", &Vehicle::targetType);
    type.Field("armorDamagedBy", &Vehicle::armorDamagedBy);
    type.Field("smallArmsMultiplier", &Vehicle::smallArmsMultiplier);
    type.Field("heavyArmsMultiplier", &Vehicle::heavyArmsMultiplier);
    type.Field("maxHealth", &Vehicle::maxHealth);
    type.Field("burnTime", &Vehicle::burnTime);
    type.Field("isTurret", &Vehicle::isTurret);
    type.Field("canBeRepairedAfterDeath", &Vehicle::canBeRepairedAfterDeath);
    type.Field("canCapturePoints", &Vehicle::canCapturePoints);
    type.Field("isLocked", &Vehicle::isLocked);
    type.Field("canFireAtOwnVehicle", &Vehicle::canFireAtOwnVehicle);
    type.Field("directJavelinPath", &Vehicle::directJavelinPath);
    type.Field("hasCountermeasures", &Vehicle::hasCountermeasures);
    type.Field("allowPlayerSeatChange", &Vehicle::allowPlayerSeatChange);
    type.Field("allowPlayerSeatSwap", &Vehicle::allowPlayerSeatSwap);
    type.Field("spotChanceMultiplier", &Vehicle::spotChanceMultiplier);
    type.Field("targetSize", &Vehicle::targetSize);
    type.Field("targetLockPoint", &Vehicle::targetLockPoint);
    type.Field("aiType", &Vehicle::aiType);
    type.Field("aiUseStrategy", &Vehicle::aiUseStrategy);
    type.Field("aiUseToDefendPoint", &Vehicle::aiUseToDefendPoint);
    type.Field("topSpeed", &Vehicle::topSpeed);
    type.Field("tankTurning", &Vehicle::tankTurning);
    type.Field("blockSensor", &Vehicle::blockSensor);
    type.Field("minCrewCount", &Vehicle::minCrewCount);
    type.Field("roamCompleteDistance", &Vehicle::roamCompleteDistance);
    type.Field("pathingRadius", &Vehicle::pathingRadius);
    type.Field("avoidanceSize", &Vehicle::avoidanceSize);
    type.Field("crashSkipsBurn", &Vehicle::crashSkipsBurn);
    type.Field("crashDamageSpeedThrehshold", &Vehicle::crashDamageSpeedThrehshold);
    type.Field("crashDamageMultiplier", &Vehicle::crashDamageMultiplier);
    type.Field("ramSize", &Vehicle::ramSize);
    type.Field("ramOffset", &Vehicle::ramOffset);
    type.Field("engine", &Vehicle::engine);
    type.Field("smokeParticles", &Vehicle::smokeParticles);
    type.Field("fireParticles", &Vehicle::fireParticles);
    type.Field("deathParticles", &Vehicle::deathParticles);
    type.Field("interiorAudioSource", &Vehicle::interiorAudioSource);
    type.Field("fireAlarmSound", &Vehicle::fireAlarmSound);
    type.Field("deathSound", &Vehicle::deathSound);
    type.Field("impactAudio", &Vehicle::impactAudio);
    type.Field("heavyDamageAudio", &Vehicle::heavyDamageAudio);
    type.Field("disableOnDeath", &Vehicle::disableOnDeath);
    type.Field("activateOnDeath", &Vehicle::activateOnDeath);
    type.Field("m_Jiantou", &Vehicle::m_Jiantou);
    type.Field("blip", &Vehicle::blip);
    type.Field("blipScale", &Vehicle::blipScale);
    type.Field("animator", &Vehicle::animator);
    type.Field("countermeasuresActiveTime", &Vehicle::countermeasuresActiveTime);
    type.Field("countermeasuresCooldown", &Vehicle::countermeasuresCooldown);
    type.Field("countermeasureParticles", &Vehicle::countermeasureParticles);
    type.Field("countermeasureAudio", &Vehicle::countermeasureAudio);
    type.Field("countermeasureSpawnPrefab", &Vehicle::countermeasureSpawnPrefab);
    type.Method("Explode", &Vehicle::Explode);
    type.Method("AutoDamage", &Vehicle::AutoDamage);
    type.Method("Cleanup", &Vehicle::Cleanup);
}

void Vehicle::Awake()
{
    constexpr float hugeArea = 200; // square metres
    // May stay empty, so the physics code below tests for a body before using it.
    rigidbody = FindComponent<Rigidbody>();
    engine.Start(FindComponent<AudioSource>());
    if (interiorAudioSource)
    {
        interiorAudioSource->output = SoundRouting::instance->playerVehicleInteriorMixerGroup;
        // PlayEngine overwrites the volume in each frame and needs this original as its factor.
        // Multiplying the current volume instead would make it shrink from frame to frame.
        interiorAudioSourceBaseVolume = interiorAudioSource->volume;
    }
    if (impactAudio)
        impactAudioBasePitch = impactAudio->pitch;
    if (animator)
    {
        // Looked up once, so that TellAnimator sends nothing to an animator without these
        // parameters. One name stands for its whole group: an animator with "velocity x" is
        // expected to have y and z too, and one with "input w" the other three inputs.
        notifyAnimatorVelocity = animator->HasParameter("velocity x", ParameterType::Float);
        notifyAnimatorInput = animator->HasParameter("input w", ParameterType::Float);
    }
    cannotRamAction.Start();
    if (rigidbody)
        GetGameObject().AddComponent<RigidbodyFailsafe>();
    health = maxHealth;
    // An area of 10 by 20 is exactly 200 and doesn't count as huge yet, but 10 by 21 does.
    isHuge = avoidanceSize.x * avoidanceSize.y > hugeArea;
    // The vehicle is complete without an order point, so this may leave Awake early. Anything that
    // each vehicle needs has to be set up above this line.
    if (!OrderManager::instance || !OrderManager::instance->orderPointPrefab || !CurrentBattle::IsIngame())
        return;
    squadOrderPoint = OrderManager::CreateOrderPoint(GetTransform(), ObjectiveType::Enter,
                                                     OrderManager::instance->pointOrderVehicleTexture);
    squadOrderPoint->targetText = name;
}

void Vehicle::Start()
{
    ActorManager::RegisterVehicle(*this);
    UpdateTeamColor();
}

void Vehicle::OnDestroy()
{
    // The manager may already be gone when the vehicle is destroyed, and then there is no list to
    // take it from.
    if (ActorManager::instance)
        ActorManager::DropVehicle(*this);
}

void Vehicle::Update()
{
    // Comes before the test for dead, so that a sinking wreck stops smoking too.
    if (canStopSmokeInWater.TrueDone())
        Quench();
    if (dead)
        return;
    PlayEngine();
    TellAnimator();
    UpdateCountermeasures();
}

/// Nothing smokes or burns below the surface.
void Vehicle::Quench()
{
    // Each effect is tested at its own place, so in a vehicle that is half under water one may
    // stop while the other goes on above the surface.
    for (const Ref<Particles>& particles : {smokeParticles, fireParticles})
        if (particles && particles->IsPlaying() &&
            WaterLevel::IsInWater(particles->GetTransform().GetPosition()))
            particles->Stop();
}

void Vehicle::TellAnimator()
{
    if (notifyAnimatorVelocity)
    {
        animator->SetFloat("velocity x", cachedLocalVelocity.x);
        animator->SetFloat("velocity y", cachedLocalVelocity.y);
        animator->SetFloat("velocity z", cachedLocalVelocity.z);
    }
    if (notifyAnimatorInput)
    {
        animator->SetFloat("input x", driverInput.x);
        animator->SetFloat("input y", driverInput.y);
        animator->SetFloat("input z", driverInput.z);
        animator->SetFloat("input w", driverInput.w);
    }
}

void Vehicle::PlayEngine()
{
    engine.Step(Time::delta);
    // The sound inside follows the engine: at an engine volume of 0.5 and a base volume of 0.8 it
    // plays at 0.4. This stands before the return below, so it also holds when the power is 0.
    if (interiorAudioSource && engine.audio)
        interiorAudioSource->volume = engine.audio->volume * interiorAudioSourceBaseVolume;
    if (!engine.audio || engine.power == 0)
        return;
    // Chosen anew in each frame, because the player may come nearer, get in or lose sight of the
    // vehicle at any time. The throttle sound shares the result, so both parts of the engine sound
    // alike.
    engine.audio->output =
        SoundRouting::GetSoundOutputGroupVehicle(playerDistance, playerIsInside, canSeePlayer);
    if (engine.throttleAudioSource)
        engine.throttleAudioSource->output = engine.audio->output;
}

void Vehicle::FixedUpdate()
{
    // Only a position that passes the test is stored, so a broken one can't replace the last valid
    // place.
    if (PositionIsNan())
        ResetToSafePosition();
    else
        safeResetPosition = GetTransform().GetPosition();
    // Stands before the test for dead, so wrecks go through it as well.
    SlideAlongWalls();
    if (dead)
        return;
    // At this point the cached speeds are still those of the previous step, as they are renewed
    // only at the end.
    if (rigidbody)
        Ram();
    // The time runs down only while burning, because && skips the subtraction otherwise. A
    // burnTime of 10 lasts about 500 steps of 0.02 seconds.
    if (burning && (burnTime -= Time::delta) < 0)
        Die(burningDamageSource);
    // Tested a second time, because the vehicle may have died in this very step.
    if (dead || !rigidbody)
        return;
    if (HasDriver())
        rigidbody->WakeUp(); // a blocked car would fall asleep, and so would a steady hover
    const Vector3 velocity = rigidbody->GetVelocity();
    // Has to be worked out before cachedVelocity is overwritten, or the difference would be zero.
    // Going from 10 to 10.4 metres per second within 0.02 seconds gives 20 metres per second
    // squared.
    acceleration = (velocity - cachedVelocity) / Time::delta;
    cachedVelocity = velocity;
    // The same velocity along the vehicle's own axes, so the animator gets the speed forwards and
    // sideways whichever way the vehicle faces.
    cachedLocalVelocity = GetTransform().InverseTransformVector(velocity);
    cachedSpin = rigidbody->GetAngularVelocity();
}

Vector3 Vehicle::AngularVelocity() const
{
    // Asks the body at the moment of the call, whereas cachedSpin holds the value from the last
    // physics step. Without a body the result is zero.
    return rigidbody ? rigidbody->GetAngularVelocity() : Vector3();
}

bool Vehicle::IsInWater() const
{
    // Tests a single point, the vehicle's own position, so a hull that merely dips into the water
    // doesn't count as long as that point is dry.
    return WaterLevel::IsInWater(GetTransform().GetPosition());
}

bool Vehicle::IsStill() const
{
    // A resting body may still tremble a little, so anything below 0.2 metres per second counts as
    // still. Turning on the spot isn't noticed, and without a body the answer is yes.
    return !rigidbody || Length(rigidbody->GetVelocity()) < 0.2f;
}
