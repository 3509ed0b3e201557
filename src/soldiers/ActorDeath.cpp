/*
 * Takes a soldier from the last blow to a hidden body. The Die that takes a force loosens the
 * ragdoll, pushes it and settles the score, then hands over to the Die without one, which strips
 * him of weapons, seat, ladder and parachute and marks him dead. KillSilently enters at that
 * second stage, so it counts no death. HideDeadActor carries on afterwards as a routine.
 */
#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "core/CalderscriptEvents.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/platform/Log.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Routine.h"
#include "modes/GameModeBase.h"
#include "soldiers/Actor.h"
#include "soldiers/ActorInfo.h"
#include "soldiers/body/ActiveRaggy.h"

namespace
{
constexpr float RAGDOLL_DEAD_DRIVE_SPRING = 50, RAGDOLL_DEAD_DRIVE_DAMPING = 1;
}

void Actor::Die(const Vector3& impactForce, Ref<Actor> killer, bool isSilentKill)
{
    // Read first, because leaving a seat or a ladder further down may move him, and the mode is
    // told where he was struck.
    const Vector3 position = Position();
    disableForceSleepAction.Start();
    ragdoll->SetDrive(RAGDOLL_DEAD_DRIVE_SPRING, RAGDOLL_DEAD_DRIVE_DAMPING);
    ragdoll->SetControl(false);
    if (!Iskulou)
        ragdoll->Ragdoll(cachedVelocity);
    ApplyRigidbodyForce(impactForce);
    // Whoever kills himself gets a death but no kill.
    if (killer && killer != Ref<Actor>(*this))
    {
        killer->OnGotKill(*this);
        if (!killer->aiControlled)
            Log("玩家=========================");
    }
    Count(&ActorScore::deaths);
    Die(killer, isSilentKill);
    GameModeBase::instance->ActorDied(*this, position, false);

    ActorManager& manager = *ActorManager::instance;
    if (Random::Value() > 0.9f && manager.player && team == manager.player->team &&
        manager.createAfterDeathPrefab)
        Instantiate(*manager.createAfterDeathPrefab,
                    {.position = GetTransform().GetPosition() + Vector3::up});
    // Without a killer the list holds a null, hence the check.
    for (const Actor* soldier : {killer ? &*killer : nullptr, this})
        if (soldier && soldier->ActorInfo)
            soldier->ActorInfo->GetGameObject().SetActive(false);
}

void Actor::Die(const Ref<Actor>& killer, bool isSilentKill)
{
    if (Jiantou)
        Jiantou->SetActive(false);
    climbObstacleAction.Stop();
    injuredWaitRecover.Stop();
    controller->Die(killer);
    animator->SetBool("dead", true);
    // Listeners run while he still has his weapons, and before dead is set below.
    gameEvents.onActorDied.Invoke(*this, killer, isSilentKill);
    for (int slot = 0; slot < static_cast<int>(weapons.size()); ++slot)
        DropWeapon(slot);
    if (seat)
        LeaveSeat(true);
    if (ladder)
        ExitLadder();
    CutParachutes();

    deathTimestamp = Time::now;
    fallAction.Stop();
    getupAction.Stop();
    isHighPriotityTargetAction.Stop();
    // Otherwise UpdateGetup would give him his input back halfway through.
    isGettingUp = false;
    controller->DisableInput();
    makesProximityMovementNoise = false;
    dead = true;
    ActorManager::SetDead(*this);
    if (ragdoll->IsRagdoll())
        Sprawl();
    StartRoutine(HideDeadActor());
    if (deadAudioClip)
        audioSource->PlayOneShot(deadAudioClip);
}

/// The limbs get the last posture of a death as their only aim: without one he would fall like a plank.
void Actor::Sprawl()
{
    animator->SetLayerWeight(RAGDOLL_ANIMATION_LAYER, 1);
    // One long step, so that the animator has settled before the limbs follow it.
    animator->Update(5);
    ragdoll->Follow();
}

Routine Actor::HideDeadActor()
{
    co_await Seconds(0.8f);
    if (ragdoll->IsRagdoll()) // by now he lies, and no arm should point at the sky
    {
        animator->Play(ragdoll->OnBack() ? NameHash("death") : NameHash("deathFront"),
                       RAGDOLL_ANIMATION_LAYER, 1);
        Sprawl();
    }
    // The animated body goes 2 seconds after death, 0.8 before the new posture and 1.2 after it.
    // SpawnAt stops this routine by name, so a soldier reborn sooner keeps his body.
    co_await Seconds(1.2f);
    ragdoll->animatedObject->SetActive(false);
}

void Actor::KillSilently()
{
    ragdoll->DisableAnimatedAndRagdollObjects();
    Die({}, true);
    GameModeBase::instance->ActorDied(*this, Position(), true);
}

void Actor::OnGotKill(Actor& target)
{
    controller->OnKill(target);
    // Two enemies and one comrade make 2 - 1 = 1 kill.
    Count(&ActorScore::kills, target.team == team ? -1 : 1);
}

void Actor::OnGotVehicleKill(bool disabled, Vehicle& vehicle)
{
    // A vehicle that is merely disabled is reported, but not scored.
    controller->OnVehicleKill(vehicle, disabled);
    if (!disabled)
        Count(&ActorScore::vehicles);
}

void Actor::OnGotFlagCapture()
{
    Count(&ActorScore::flags);
}

void Actor::Count(int ActorScore::*deed, int change)
{
    score.*deed += change;
    battleNews.onRecordChanged.Raise(Ref<Actor>(*this));
}
