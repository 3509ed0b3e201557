/*
 * Runs a soldier's frame by calling his sides in a fixed order; they work on the fields of the
 * Actor they share. Awake ties him to his controller and gathers his body parts from the ragdoll.
 * Update then goes from health and water through movement, aiming and weapons to the pose, so that
 * the animator is told the results of the same frame. FixedUpdate handles what must keep step with
 * physics, and LateUpdate sways the parachute and smooths his height.
 */
#include "soldiers/Actor.h"

#include "ai/ways/Ladder.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/files/Text.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "soldiers/body/ActiveRaggy.h"
#include "soldiers/body/ActorIk.h"
#include "soldiers/sides/ActorDamage.h"
#include "soldiers/sides/ActorDeath.h"
#include "soldiers/sides/ActorEquipment.h"
#include "soldiers/sides/ActorFacing.h"
#include "soldiers/sides/ActorFall.h"
#include "soldiers/sides/ActorLadder.h"
#include "soldiers/sides/ActorLooks.h"
#include "soldiers/sides/ActorMovement.h"
#include "soldiers/sides/ActorObstacles.h"
#include "soldiers/sides/ActorParachute.h"
#include "soldiers/sides/ActorSeats.h"
#include "soldiers/sides/ActorWater.h"
#include "soldiers/sides/ActorWeapons.h"

#include <algorithm>

namespace
{
// A soldier who is 40 short of maxBalance has it back after four seconds.
constexpr float BALANCE_GAIN_PER_SECOND = 10;
}

void Actor::Describe(Class<Actor>& type)
{
    type.Field("speedMultiplier", &Actor::speedMultiplier);
    type.Field("zombieDamageMultiplier", &Actor::zombieDamageMultiplier);
    type.Field("autoMoveActor", &Actor::autoMoveActor);
    type.Field("Iskulou", &Actor::Iskulou);
    type.Field("dropsAmmoOnKick", &Actor::dropsAmmoOnKick);
    type.Field("parachuteParent", &Actor::parachuteParent);
    type.Field("parachuteAnimation", &Actor::parachuteAnimation);
    type.Field("parachuteRenderer", &Actor::parachuteRenderer);
    type.Field("Jiantou", &Actor::Jiantou);
    type.Field("ActorInfo", &Actor::ActorInfo);
    type.Field("deadAudioClip", &Actor::deadAudioClip);
}

// The sides receive an Actor that is still being built. They are made in the order of their
// declaration in the header, not of this list, so a side's constructor must not use one declared
// after it.
Actor::Actor()
    : injury(*this), death(*this), equipment(*this), facing(*this), fall(*this), climbing(*this),
      looks(*this), movement(*this), obstacles(*this), parachute(*this), seats(*this), water(*this),
      hands(*this)
{
}

// Defined here because the header only declares the sides' classes, while this file includes them
// in full.
Actor::~Actor() = default;

void Actor::Awake()
{
    // The controller sits on this object or above it. It must be found first: aiControlled depends
    // on it, and the controller's GetFighter needs the link back.
    controller = GetGameObject().FindInParents<ActorController>();
    controller->actor = *this;
    aiControlled = !controller->IsPlayer();
    rigidbody = GetComponent<Rigidbody>();
    audioSource = FindComponent<AudioSource>();
    originalParent = GetTransform().GetParent();
    movement->parentOffset = GetTransform().GetLocalPosition();

    ragdoll = GetComponent<ActiveRaggy>();
    // Init comes before the animator, colliders and bones are taken from the ragdoll below.
    ragdoll->Init();
    ragdoll->OnStartRagdoll = [this] { looks->OnStartRagdoll(); };
    ragdoll->OnEndRagdoll = [this] { looks->OnEndRagdoll(); };
    animator = ragdoll->animator;
    animator->SetEnabled(false);
    ik = animator->FindComponent<ActorIk>();
    animatedParentObject = ragdoll->animatedObject->GetTransform();
    hitboxColliders = ragdoll->animatedColliders;
    ragdollColliders = ragdoll->ragdollObject->FindAllInChildren<Collider>(true);
    skinnedRenderer = ragdoll->animatedObject->FindInChildren<MeshRenderer>(true);
    skinnedRendererRagdoll = ragdoll->ragdollObject->FindInChildren<MeshRenderer>(true);
    hipRigidbody = ragdoll->MainRigidbody();
    headRigidbody = ragdoll->HumanBoneTransformRagdoll(HumanBodyBones::Head).GetComponent<Rigidbody>();
}

void Actor::Start()
{
    if (ActorManager::prefersBoxMen)
        for (const Ref<MeshRenderer>& renderer : {skinnedRenderer, skinnedRendererRagdoll})
        {
            renderer->mesh = ActorManager::instance->boxManMesh;
            renderer->Refresh();
        }
    // Compared in lower case, so that the spelling of capitals in the name makes no difference.
    hasWalkman = ToLower(name) == "zavo";
    if (hasWalkman)
        AddAccessory(ActorManager::instance->walkmanAccessory);
    // Both values are set, so that the player starts with full health; bots keep theirs.
    if (!aiControlled)
        health = maxHealth = 180;
}

void Actor::Update()
{
    // From here to PublishData the steps also run for soldiers who are dead or frozen, and while
    // the battle is paused. Whatever must stop then belongs below the check.
    injury->Recover();
    if (isRendered)
        looks->UpdateDistanceCull();
    UpdateCachedValues();
    if (hasHeroArmor)
        injury->DrainArmorDamage();
    PublishData();
    if (CurrentBattle::IsPaused() || isFrozen)
        return;

    // Kept before Sample, so that Hit can compare the last frame's state with the new one. The
    // dead are sampled too, as the return for them comes only afterwards.
    const bool wasImmersed = immersedInWater;
    water->Sample();
    if (dead)
        return;

    water->UpdateSwimming();
    hands->DrawAgain();
    parachute->Update();
    if (ladder)
        climbing->Climb();
    facing->UpdateAimLayer();
    if (immersedInWater)
        water->Hit(wasImmersed);
    injury->UpdateHurt();
    fall->UpdateGettingUp();
    if (fallenOver)
        fall->UpdateLying();
    else
        UpdateOnFeet();
    facing->UpdateAiming();
    // Without a weapon nothing else here would clear the flag, and the animator would keep its
    // last value.
    if (activeWeapon)
        hands->Update();
    else
        animator->SetBool("reloading", false);
    UpdatePose();
    balance = std::min(balance + BALANCE_GAIN_PER_SECOND * Time::delta, maxBalance);
}

void Actor::UpdateOnFeet()
{
    facing->Update();
    // A seat or a ladder decides where he is, so movement is skipped and moving is cleared for the
    // pose that follows.
    if (seat || ladder)
        moving = false;
    else
        movement->Update();
    // Not reached while he lies fallen, so a bot's countdown is reset only on frames when he is on
    // his feet, seated or climbing.
    if (aiControlled)
        parachute->ResetCountdown();
}

/// What his body shows of all this.
void Actor::UpdatePose()
{
    animator->SetBool("seated", IsSeated());
    animator->SetBool("idle", controller->IdlePose());
    animator->SetBool("swim", IsSwimming());
    animator->SetBool("climbing", IsOnLadder());
    // Lying still he may turn his body, but not while crawling: moving and Prone together make
    // this false.
    ik->turnBody = !ControllingVehicle() && controller->IsAlert() && !ladder && !IsSwimming() &&
                   !(moving && stance == Stance::Prone);
    if (ladder)
        climbing->UpdateAnimation();
    if (seat)
        seats->UpdateDirection();
}

void Actor::FixedUpdate()
{
    if (isFrozen)
        return;
    // Asks for the ragdoll and not for life, so a dead body is moved by water as well.
    if (ragdoll->ragdollObject->IsActive())
        water->MoveRagdoll();
    if (parachuteDeployed && !fallenOver)
        parachute->Control();
    // Comes last, so that the ladder's place at ladderHeight replaces whatever position the steps
    // above gave him.
    if (ladder)
        GetTransform().SetPosition(ladder->GetPositionAtHeight(ladderHeight));
}

void Actor::LateUpdate()
{
    if (dead)
        return;
    if (parachuteDeployed)
        parachute->Sway();
    if (autoMoveActor)
        movement->SmoothHeight();
}
