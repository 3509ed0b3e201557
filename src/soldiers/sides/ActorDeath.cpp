/*
 * Carries out a death and keeps the score of deeds. Actor::Die makes the body limp, pushes it,
 * credits the killer and tells the game mode; ActorDeath::Die, shared with the silent way, strips
 * the soldier of weapons, seat, ladder and parachutes and marks him dead. A routine then settles
 * the limbs and switches the animated body off. Scores change through one helper, so each change
 * also raises the record event.
 */
#include "soldiers/sides/ActorDeath.h"

#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "core/CalderscriptEvents.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/platform/Log.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Transform.h"
#include "modes/GameModeBase.h"
#include "soldiers/Actor.h"
#include "soldiers/ActorInfo.h"
#include "soldiers/body/ActiveRaggy.h"
#include "soldiers/sides/ActorDamage.h"
#include "soldiers/sides/ActorFall.h"
#include "soldiers/sides/ActorObstacles.h"

namespace
{
constexpr float RAGDOLL_DEAD_DRIVE_SPRING = 50, RAGDOLL_DEAD_DRIVE_DAMPING = 1;

void Count(Actor& actor, int ActorScore::*deed, int change = 1)
{
    actor.score.*deed += change;
    battleNews.onRecordChanged.Raise(Ref<Fighter>(actor));
}

/// The limbs get the last posture of a death as their only aim: without one he would fall like a plank.
void Sprawl(Actor& actor)
{
    // The order matters: the layer must have full weight before the animator is run 5 seconds
    // ahead in one go, and the posture must be reached before the limbs are told to follow it.
    actor.animator->SetLayerWeight(ActorFall::RAGDOLL_ANIMATION_LAYER, 1);
    actor.animator->Update(5);
    actor.ragdoll->Follow();
}

Routine HideDeadActor(Actor& actor)
{
    co_await Seconds(0.8f);
    if (actor.ragdoll->IsRagdoll()) // by now he lies, and no arm should point at the sky
    {
        // The clip starts at its end, normalized time 1, so only the final posture counts. It is
        // chosen by the side he lies on.
        actor.animator->Play(actor.ragdoll->OnBack() ? NameHash("death") : NameHash("deathFront"),
                             ActorFall::RAGDOLL_ANIMATION_LAYER, 1);
        Sprawl(actor);
    }
    // Together with the first wait, the animated object stays for 2 seconds after death.
    co_await Seconds(1.2f);
    actor.ragdoll->animatedObject->SetActive(false);
}
} // namespace

void Actor::Die(const Vector3& impactForce, Ref<Actor> killer, bool isSilentKill)
{
    // Taken before the ragdoll and the leaving of a seat can move him, so the game mode learns
    // where he was when he died.
    const Vector3 position = Position();
    death->staysAwakeAction.Start();
    ragdoll->SetDrive(RAGDOLL_DEAD_DRIVE_SPRING, RAGDOLL_DEAD_DRIVE_DAMPING);
    ragdoll->SetControl(false);
    // The limp body first gets the speed he had, and the push of the hit comes on top.
    if (!Iskulou)
        ragdoll->Ragdoll(cachedVelocity);
    ApplyRigidbodyForce(impactForce);
    // Killing himself earns no kill, but the death below still counts.
    if (killer && killer != Ref<Actor>(*this))
    {
        killer->OnGotKill(*this);
        if (!killer->aiControlled)
            Log("玩家=========================");
    }
    Count(*this, &ActorScore::deaths);
    death->Die(killer, isSilentKill);
    GameModeBase::instance->ActorDied(*this, position, false);

    ActorManager& manager = *ActorManager::instance;
    // About one death in ten on the player's team leaves this prefab, one unit above the body.
    if (Random::Value() > 0.9f && manager.player && team == manager.player->team &&
        manager.createAfterDeathPrefab)
        Instantiate(*manager.createAfterDeathPrefab,
                    {.position = GetTransform().GetPosition() + Vector3::up});
    for (const Actor* soldier : {killer ? &*killer : nullptr, this})
        if (soldier && soldier->ActorInfo)
            soldier->ActorInfo->GetGameObject().SetActive(false);
}

void ActorDeath::Die(const Ref<Actor>& killer, bool isSilentKill)
{
    if (actor.Jiantou)
        actor.Jiantou->SetActive(false);
    actor.CancelClimbObstacle();
    actor.injury->recoveryAction.Stop();
    actor.controller->Die(killer);
    actor.animator->SetBool("dead", true);
    // Listeners find him with his weapons, seat and ladder, and with dead not yet set by this
    // method. Moving this call down would take all that from them.
    gameEvents.onActorDied.Invoke(actor, killer, isSilentKill);
    for (int slot = 0; slot < static_cast<int>(actor.weapons.size()); ++slot)
        actor.DropWeapon(slot);
    if (actor.seat)
        actor.LeaveSeat(true);
    if (actor.ladder)
        actor.ExitLadder();
    actor.CutParachutes();

    actor.deathTimestamp = Time::now;
    actor.fall->lyingAction.Stop();
    actor.fall->getupAction.Stop();
    actor.MarkHighPriorityTarget(0);
    actor.fall->isGettingUp = false;
    actor.controller->DisableInput();
    actor.makesProximityMovementNoise = false;
    // From here on SetHealth does nothing and Damage returns false for him.
    actor.dead = true;
    wakesAlive = false;
    ActorManager::SetDead(actor);
    // The animator already has its "dead" flag from above, so running it ahead here can reach the
    // death posture.
    if (actor.ragdoll->IsRagdoll())
        Sprawl(actor);
    if (actor.GetGameObject().IsActive()) // or else a script has hidden him
        actor.StartRoutine(HideDeadActor(actor));
    if (actor.deadAudioClip && actor.audioSource)
        actor.audioSource->PlayOneShot(actor.deadAudioClip);
}

// No push, no killer and no change of any score; the game mode is told with true that it was
// silent. The animated and limp bodies are off beforehand, so nothing is seen to fall.
void Actor::KillSilently()
{
    ragdoll->DisableAnimatedAndRagdollObjects();
    death->Die({}, true);
    GameModeBase::instance->ActorDied(*this, Position(), true);
}

void Actor::OnGotKill(Actor& target)
{
    controller->OnKill(target);
    // Killing a comrade takes a kill away instead of adding one.
    Count(*this, &ActorScore::kills, target.team == team ? -1 : 1);
}

void Actor::OnGotVehicleKill(bool disabled, Vehicle& vehicle)
{
    controller->OnVehicleKill(vehicle, disabled);
    // A vehicle that is merely disabled reaches the controller but adds nothing to the score.
    if (!disabled)
        Count(*this, &ActorScore::vehicles);
}

void Actor::OnGotFlagCapture()
{
    Count(*this, &ActorScore::flags);
}
