/*
 * Takes a weapon from creation to destruction: who holds it, whether it is ready, and what its
 * parts do in each frame. Awake finds the animator and sounds and copies the starting ammunition,
 * Start does what depends on the user and the parent, and Update advances the parts in turn.
 * Unholstering clears the trigger state and schedules UnholsterDone, which sets the flag that Fire
 * waits for; holstering cancels that call. Sub-weapons get the same user through SetUser but keep
 * their own flags.
 */
#include "weapons/Weapon.h"

#include "battle/ActorManager.h"
#include "battle/SoundRouting.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "engine/ui/drawing/Sprite.h"
#include "soldiers/Actor.h"
#include "soldiers/body/ActorSkin.h"
#include "vehicles/Vehicle.h"
#include "weapons/TargetTracker.h"
#include "weapons/parts/FireSound.h"
#include "weapons/parts/ReloadMotions.h"
#include "weapons/parts/ShotLine.h"
#include "weapons/parts/WeaponHeat.h"
#include "weapons/parts/WeaponModel.h"
#include "weapons/parts/WeaponScope.h"
#include "weapons/parts/WeaponSpread.h"
#include "weapons/projectiles/Projectile.h"

// The fire sound, the spread and the model exist from here on and are used without a test. The
// other sides stay empty until Use makes them, so code that doesn't go through Use has to ask
// first.
Weapon::Weapon() : fireSound(*this), spread(*this)
{
    model.Make();
}

// Stands here because the header merely forward-declares the classes of the sides, and destroying
// them takes the full definitions included above.
Weapon::~Weapon() = default;

// Registers members under the given strings; running state such as ammo, user or heat isn't among
// them. Invoke passes "ReloadDone" and "UnholsterDone" as text, so a renamed method has to be
// changed there too.
void Weapon::Describe(Class<Weapon>& type)
{
    type.Field("configuration", &Weapon::configuration);
    type.Field("thirdPersonTransform", &Weapon::thirdPersonTransform);
    type.Field("thirdPersonOffset", &Weapon::thirdPersonOffset);
    type.Field("thirdPersonRotation", &Weapon::thirdPersonRotation);
    type.Field("thirdPersonScale", &Weapon::thirdPersonScale);
    type.Field("cullInThirdPerson", &Weapon::cullInThirdPerson);
    type.Field("reloadAudio", &Weapon::reloadAudio);
    type.Field("changeFireModeAudio", &Weapon::changeFireModeAudio);
    type.Field("unholsterAudio", &Weapon::unholsterAudio);
    type.Field("reflectionSound", &Weapon::reflectionSound);
    type.Field("reflectionVolume", &Weapon::reflectionVolume);
    type.Field("hasAnyAttachedColliders", &Weapon::hasAnyAttachedColliders);
    type.Field("walkBobMultiplier", &Weapon::walkBobMultiplier);
    type.Field("sprintBobMultiplier", &Weapon::sprintBobMultiplier);
    type.Field("proneBobMultiplier", &Weapon::proneBobMultiplier);
    type.Field("uiSprite", &Weapon::uiSprite);
    type.Field("arms", &Weapon::arms);
    type.Field("parentWeapon", &Weapon::parentWeapon);
    type.Field("useParentWeaponSightModes", &Weapon::useParentWeaponSightModes);
    type.Field("targetTracker", &Weapon::targetTracker);
    type.Field("onFire", &Weapon::onFire);
    type.Method("ReloadDone", &Weapon::ReloadDone);
    type.Method("UnholsterDone", &Weapon::UnholsterDone);
    type.Method("MotionDone", &Weapon::MotionDone);
}

void Weapon::Awake()
{
    OnProjectilePrefabChanged();
    animator = FindComponent<Animator>();
    if (animator && !animator->controller)
        animator = {}; // it could never let a grenade go
    audio = FindComponent<AudioSource>();
    // Comes after the controller test, so a sub-weapon whose own animator was just rejected also
    // falls back on its parent's.
    if (!animator && parentWeapon)
        animator = parentWeapon->animator;
    if (reloadAudio)
        SoundRouting::SetOutputAudioMixer(*reloadAudio, IsMountedWeapon() ? AudioMixerType::PlayerVehicle
                                                                          : AudioMixerType::FirstPerson);
    if (audio)
    {
        SoundRouting::SetOutputAudioMixer(*audio, AudioMixerType::World);
        fireSound->Awake();
    }
    ammo = configuration.ammo;
    spareAmmo = configuration.spareAmmo;
    chargeAction.lifetime = configuration.chargeTime;
    // A random start within one full turn, so that weapons don't all share one phase.
    smoothNoisePhase = Random::Range(0, 2 * pi);
    FindMuzzleFlashParticles();
}

void Weapon::Start()
{
    // The user has to be known by now. Bots' weapons and blades get no shot line here, which is
    // why later code tests for one.
    if (!IsMeleeWeapon() && UserIsPlayer())
        Use(shotLine);
    if (targetTracker)
        allowProne = false;
    if (parentWeapon)
        parentWeapon->AddSubWeapon(*this);
    fireSound->Start();
    // The flag alone isn't enough: SetAutoFire also releases the trigger and switches the fire
    // sound to its loop.
    if (configuration.auto_)
        SetAutoFire();
    if (animator && UserIsPlayer())
        animator->cullingMode = AnimatorCullingMode::AlwaysAnimate;
}

void Weapon::Update()
{
    if (shotLine)
        shotLine->Update();
    CountDownReloadTime -= Time::delta;
    fireSound->Update();
    if (HasActiveAnimator())
        UpdateAnimator();
    if (configuration.scopeAimObject && UserIsPlayer())
        Use(scope).Update();
    spread->Update();
    if (configuration.applyHeat)
        Use(heating).Update();
    // Endless ammunition is -1 and so doesn't count as empty.
    if (IsEmpty() && UserIsPlayer())
        ReloadWhenEmpty();
}

void Weapon::OnDisable()
{
    if (scope)
        scope->Show(false);
}

void Weapon::OnDestroy()
{
    if (model->imposter)
        Destroy(*model->imposter);
    if (shotLine)
        shotLine->Remove();
    // Start does the registering, so a sub-weapon destroyed before it, or already removed, isn't
    // in the list and is left alone.
    if (parentWeapon && std::ranges::count(parentWeapon->alternativeWeapons, Ref<Weapon>(*this)))
        parentWeapon->RemoveSubWeapon(*this);
}

// Without a user both this and UserIsAI are false, so one isn't the opposite of the other.
bool Weapon::UserIsPlayer() const
{
    return user && !user->aiControlled;
}

bool Weapon::UserIsAI() const
{
    return user && user->aiControlled;
}

bool Weapon::UserIsProne() const
{
    return user && user->stance == Stance::Prone;
}

// Doesn't test the user; callers make sure that there is one.
ActorController& Weapon::GetUserController() const
{
    return *user->controller;
}

void Weapon::SetUser(const Ref<Actor>& soldier)
{
    user = soldier;
    // Each sub-weapon passes it on to its own, so the whole tree has one user. An empty reference
    // clears them all.
    for (const Ref<Weapon>& weapon : alternativeWeapons)
        weapon->SetUser(soldier);
}

void Weapon::Equip(Actor& soldier)
{
    // Has to come first, because UserIsPlayer below asks about the user set here.
    SetUser(soldier);
    WearColors(soldier.skinnedRenderer->palette);
    if (const Ref<ActorSkin>& skin = ActorManager::instance->actorSkin.at(soldier.team);
        arms && skin && UserIsPlayer())
        ActorManager::ApplyOverrideSkinnedMesh(*arms, skin->armSkin, soldier.team);
    if (targetTracker)
        targetTracker->OnEquip();
}

// Brings out the weapon itself, not the sub-weapon last used: the index goes back to -1. With
// unholsterIsReload the magazine is filled at once, not after unholsterTime.
void Weapon::Unholster()
{
    if (unholsterAudio && UserIsPlayer())
        unholsterAudio->Play();
    UnholsterSubWeapon(false);
    aiming = false;
    if (scope)
        scope->Lower();
    activeSubWeaponIndex = -1;
    if (configuration.unholsterIsReload)
        ReloadDone();
    if (HasActiveAnimator())
    {
        animator->SetBool("aim", false);
        animator->SetTrigger("unholster");
    }
    OnWeaponAnimatorActivated();
    if (model->imposter)
        model->imposter->SetActive(true);
    Show();
}

void Weapon::UnholsterSubWeapon(bool switched)
{
    // Fire is refused from here until UnholsterDone. A lock set by LockWeapon is lifted as well.
    holdingFire = unholstered = hasFiredSingleRoundThisTrigger = isLocked = false;
    OnAmmoChanged();
    if (switched && changeFireModeAudio)
        changeFireModeAudio->Play();
    // The second animation layer has no weight during the movement; UnholsterDone gives it back.
    SetOverrideLayer(0);
    if (switched && configuration.changeFireModeIsReload)
        Invoke("ReloadDone", configuration.changeFireModeTime);
    // With the default times the weapon is ready 0.3 seconds after a switch and 1.2 seconds after
    // being drawn.
    Invoke("UnholsterDone", switched ? configuration.changeFireModeTime : configuration.unholsterTime);
}

void Weapon::UnholsterDone()
{
    SetOverrideLayer(1);
    unholstered = true;
}

void Weapon::HolsterSubWeapon()
{
    reloading = holdingFire = unholstered = false;
    chargeAction.Stop();
    if (shotLine)
        shotLine->Clear();
    fireSound->StopLoop();
    if (reloadAudio && reloadAudio->IsPlaying())
        reloadAudio->Stop();
    // A pending UnholsterDone would otherwise make a holstered weapon ready again.
    CancelInvoke();
}

void Weapon::Holster()
{
    // The sub-weapon in use holds the trigger and reload state, while aiming and the imposter
    // belong to this weapon.
    GetActiveSubWeapon().HolsterSubWeapon();
    aiming = false;
    if (model->imposter)
        model->imposter->SetActive(false);
    GetGameObject().SetActive(false); // ends a reload
}

void Weapon::Drop()
{
    SetUser({});
    holdingFire = reloading = false;
    CancelInvoke();
    Destroy(GetGameObject());
}

bool Weapon::HasActiveAnimator() const
{
    return animator && animator->IsActiveAndEnabled();
}

void Weapon::SetOverrideLayer(float weight)
{
    // Layers count from 0, so layer 1 exists from a count of two.
    if (animator && animator->GetLayerCount() > 1)
        animator->SetLayerWeight(1, weight);
}
