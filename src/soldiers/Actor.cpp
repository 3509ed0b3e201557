#include "soldiers/Actor.h"

#include "ai/ways/Ladder.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Class.h"
#include "soldiers/body/ActiveRaggy.h"
#include "soldiers/body/ActorIk.h"

#include <algorithm>

void Describe(Enum<TargetType>& type)
{
    type.Value("Infantry", TargetType::Infantry)
        .Value("InfantryGroup", TargetType::InfantryGroup)
        .Value("Unarmored", TargetType::Unarmored)
        .Value("Armored", TargetType::Armored)
        .Value("Air", TargetType::Air)
        .Value("AirFastMover", TargetType::AirFastMover);
}

void Actor::Describe(Class<Actor>& type)
{
    type.Field("name", &Actor::name);
    type.Field("health", &Actor::health);
    type.Field("maxHealth", &Actor::maxHealth);
    type.Field("balance", &Actor::balance);
    type.Field("maxBalance", &Actor::maxBalance);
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

void Actor::Awake()
{
    controller = GetGameObject().FindInParents<ActorController>();
    controller->actor = *this;
    aiControlled = !controller->IsPlayer();
    rigidbody = GetComponent<Rigidbody>();
    audioSource = FindComponent<AudioSource>();
    originalParent = GetTransform().GetParent();
    parentOffset = GetTransform().GetLocalPosition();

    ragdoll = GetComponent<ActiveRaggy>();
    ragdoll->Init();
    ragdoll->OnStartRagdoll = [this] { OnStartRagdoll(); };
    ragdoll->OnEndRagdoll = [this] { OnEndRagdoll(); };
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
    std::string lowerName = name;
    std::ranges::transform(lowerName, lowerName.begin(),
                           [](char c) { return c >= 'A' && c <= 'Z' ? c + 32 : c; });
    if (ActorManager::prefersBoxMen)
        for (const Ref<MeshRenderer>& renderer : {skinnedRenderer, skinnedRendererRagdoll})
        {
            renderer->mesh = ActorManager::instance->boxManMesh;
            renderer->Refresh();
        }
    if (lowerName == "zavo")
        AddAccessory(ActorManager::instance->walkmanAccessory);
    if (!aiControlled)
        health = maxHealth = 180;
}

void Actor::Update()
{
    RecoverFromInjury();
    if (isRendered)
        UpdateDistanceCull();
    UpdateCachedValues();
    if (hasHeroArmor)
        DrainHeroArmorDamage();
    if (CurrentBattle::IsPaused() || isFrozen)
        return;

    const bool wasImmersed = immersedInWater;
    SampleWater();
    PublishData();
    if (dead)
        return;

    UpdateSwimming(wasImmersed);
    UpdateParachute();
    if (ladder)
        ClimbLadder();
    UpdateAimLayer();
    if (immersedInWater)
        HitWater(wasImmersed);
    UpdateHurt();
    UpdateGetup();
    if (fallenOver)
        UpdateRagdollStates();
    else
        UpdateOnFeet();
    UpdateAiming();
    if (activeWeapon)
        UpdateWeapon();
    else
        animator->SetBool("reloading", false);
    UpdatePose();
    balance = std::min(balance + BALANCE_GAIN_PER_SECOND * Time::delta, maxBalance);
}

void Actor::UpdateOnFeet()
{
    UpdateFacing();
    if (seat || ladder)
        moving = false;
    else
        UpdateMovement(Time::delta);
    if (aiControlled)
        ResetParachuteCountdown();
}

/// What his body shows of all this.
void Actor::UpdatePose()
{
    animator->SetBool("seated", IsSeated());
    animator->SetBool("idle", controller->IdlePose());
    animator->SetBool("swim", IsSwimming());
    animator->SetBool("climbing", IsOnLadder());
    ik->turnBody = !ControllingVehicle() && controller->IsAlert() && !ladder && !IsSwimming() &&
                   !(moving && stance == Stance::Prone);
    if (ladder)
        UpdateLadderAnimation();
    if (seat)
        UpdateSeatedDirection();
}

void Actor::FixedUpdate()
{
    if (isFrozen)
        return;
    if (ragdoll->ragdollObject->IsActive())
        MoveRagdoll();
    if (parachuteDeployed && !fallenOver)
        ControlParachute();
    if (ladder)
        GetTransform().SetPosition(ladder->GetPositionAtHeight(ladderHeight));
}

void Actor::LateUpdate()
{
    if (dead)
        return;
    if (parachuteDeployed)
        SwayParachute();
    if (autoMoveActor)
        SmoothHeight();
}
