/*
 * Moves a ghost around a level, lets hits wear it down, and blows it up at the end. Roam asks the
 * seeker for a path when none is left, the answer fills pathNodes, and FollowPath uses them up
 * frame by frame. Hits raise push through Damage, and Update turns a full push into the loss of
 * one health while the ghost is charging. A roamer skips UpdateCombat and vanishes as soon as the
 * player comes near or takes pictures.
 */
#include "modes/haunted/Ghost.h"

#include "ai/ways/PathfindingManager.h"
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/navigation/Seeker.h"
#include "engine/physics/Physics.h"
#include "engine/render/Particles.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "engine/scene/World.h"
#include "level/Lifetime.h"
#include "modes/haunted/SpiritTrack.h"
#include "soldiers/Actor.h"

#include <cmath>

void Ghost::Describe(Class<Ghost>& type)
{
    type.Field("animator", &Ghost::animator);
    type.Field("audio", &Ghost::audio);
    type.Field("burstFire", &Ghost::burstFire);
    type.Field("chargeFire", &Ghost::chargeFire);
    type.Field("takeDamageSound", &Ghost::takeDamageSound);
    type.Field("core", &Ghost::core);
    type.Field("coreParticles", &Ghost::coreParticles);
    type.Field("chargeParticles", &Ghost::chargeParticles);
    type.Field("burstParticles", &Ghost::burstParticles);
    type.Field("takeDamageParticles", &Ghost::takeDamageParticles);
    type.Field("explodeParticles", &Ghost::explodeParticles);
    type.Field("hitbox", &Ghost::hitbox);
    type.Field("lightProjectile", &Ghost::lightProjectile);
    type.Field("heavyProjectile", &Ghost::heavyProjectile);
    type.Field("flames", &Ghost::flames);
    type.Field("isRoamer", &Ghost::isRoamer);
}

void Ghost::Start()
{
    spawnPoint = GetTransform().GetPosition();
    team = -1;
    explodeAudio = explodeParticles->FindComponent<AudioSource>();
    for (const Ref<Particles>& particles : {coreParticles, chargeParticles, burstParticles})
        particles->Stop();
    seeker = FindComponent<Seeker>();
    seeker->onPath = [this](const Path& path) {
        // A failed search leaves pathNodes as it was, and Roam asks again after a later pause if
        // it is empty.
        if (path.HasFailed())
            return;
        // Otherwise the first node could be judged by the distance to an old one and be dropped at
        // once.
        lastNodeDistance = infinity;
        pathNodes.assign(path.points.begin(), path.points.end());
    };
    // Holds UpdateCombat back at first, as after each loss of health.
    stunAction.Start();
    StartRoutine(Roam());
}

void Ghost::Update()
{
    constexpr float SIN_BOB_AMPLITUDE = 0.1f, SIN_BOB_FREQUENCY = 0.7f, PUSH_RETURN_SPEED = 0.5f,
                    shyWithin = 60; // metres
    const auto bob = static_cast<float>(std::sin(Time::now * SIN_BOB_FREQUENCY));
    // Adding 1 keeps the offset between 0 and 0.2, so the model never sinks below its resting
    // height.
    animator->GetTransform().SetLocalPosition({0, (bob + 1) * SIN_BOB_AMPLITUDE, 0});
    if (!isRoamer && stunAction.TrueDone())
        UpdateCombat();
    Animate(FollowPath());
    // push falls by 0.5 a second, but only after a pause without hits.
    if (justTookDamageAction.TrueDone())
        push = MoveTowards(push, 0, PUSH_RETURN_SPEED * Time::delta);
    // A hit adds 0.07, so from zero it takes 15 in quick succession, as 14 reach only 0.98.
    if (isCharging && push >= 1)
        TakeDamage();
    hitbox->SetActive(isCharging);
    if (isRoamer &&
        (GetDistanceToPlayer() < shyWithin || ActorManager::instance->player->controller->IsTakingPictures()))
        Explode(true);
}

void Ghost::Animate(bool isMoving)
{
    animator->SetBool("moving", isMoving && !isInCombat);
    animator->SetBool("combat", isInCombat);
    animator->SetFloat("push", push);
}

Routine Ghost::Roam()
{
    co_await Seconds(2);
    while (true)
    {
        co_await Seconds(Random::Range(3, 7));
        if (pathNodes.empty())
            StartPath();
    }
}

void Ghost::StartPath()
{
    constexpr float ROAM_MAX_DISTANCE = 30; // metres
    // A roamer measures from where it stands and so can drift through the level; the others choose
    // goals within 30 metres of where they began.
    const Vector3 place = GetTransform().GetPosition(), center = isRoamer ? place : spawnPoint;
    seeker->StartPath(place, center + ToGround(Random::InsideUnitSphere()) * ROAM_MAX_DISTANCE,
                      PathfindingManager::GetGraphMask(PathfindingBoxType::Infantry));
}

/// Whether there was a way to go. What it doesn't get nearer to it leaves out.
bool Ghost::FollowPath()
{
    constexpr LayerMask ground = Layer::Scenery | Layer::SoldierGround | Layer::Penetrable;
    constexpr float MOVEMENT_SPEED = 1.5f, TURN_SPEED = 80, rayStart = 2, rayLength = 6, reached = 0.1f;
    if (pathNodes.empty())
        return false;
    Transform& body = GetTransform();
    const Vector3 way = ToGround(pathNodes.front() - body.GetPosition());
    const Vector3 next = body.GetPosition() + Normalize(way) * (MOVEMENT_SPEED * Time::delta);
    // The ray starts 2 metres above the next step and reaches 4 below it, so the ghost follows
    // slopes up and down. Where no ground is found the height stays as it was.
    const auto floor = Physics::Raycast({next + Vector3::up * rayStart, -Vector3::up}, rayLength, ground);
    body.SetPosition(floor ? floor->point : next);
    if (!isInCombat)
        TurnTo(way, TURN_SPEED);
    float distance = Length(way);
    // A node is done within 0.1 metres, or when the distance didn't shrink since the last frame,
    // so overshooting it or getting stuck can't hold the ghost there for good.
    if (distance < reached || distance >= lastNodeDistance)
    {
        pathNodes.pop_front();
        distance = infinity;
    }
    lastNodeDistance = distance;
    return true;
}

void Ghost::TurnTo(const Vector3& direction, float degreesPerSecond)
{
    if (direction == Vector3())
        return;
    Transform& body = GetTransform();
    const float wanted = Quaternion::LookRotation(direction).GetEuler().y,
                now = body.GetRotation().GetEuler().y;
    // MoveTowardsAngle takes the short way, so 350 to 10 degrees is a turn of 20.
    body.SetRotation(
        Quaternion::Euler({0, MoveTowardsAngle(now, wanted, degreesPerSecond * Time::delta), 0}));
}

bool Ghost::Damage(Ref<Actor>, const DamageInfo&)
{
    constexpr float PUSH_PER_HIT = 0.07f;
    // The damage dealt isn't looked at; each hit counts the same.
    push += PUSH_PER_HIT;
    justTookDamageAction.Start();
    takeDamageParticles->Emit(10);
    return true;
}

void Ghost::TakeDamage()
{
    --health;
    // Falling from 3 health to 2 puts out flames[2]. The bounds allow for more health than there
    // are flames.
    if (health >= 0 && health < static_cast<int>(flames.size()))
        flames[health]->SetActive(false);
    if (health <= 0)
    {
        Explode(false);
        if (SpiritTrack::instance)
            SpiritTrack::instance->NextTrack();
        return;
    }
    stunAction.StartLifetime(3);
    ActorManager::instance->player->controller->Shake(15, 10);
    audio->PlayOneShot(takeDamageSound);
    explodeParticles->Play();
    EndCombat();
}

/// What flies apart outlives it.
void Ghost::Explode(bool silent)
{
    // Cut loose first, or Destroy below would take the particles away with the ghost; Lifetime is
    // there to remove them later.
    explodeParticles->GetTransform().SetParent(nullptr);
    explodeParticles->GetGameObject().AddComponent<Lifetime>().lifetime = 10;
    explodeParticles->Play();
    if (!silent)
    {
        explodeAudio->Play();
        ActorManager::instance->player->controller->Shake(50, 20);
    }
    Destroy(GetGameObject());
}
