#include "player/FpsActorController.h"

#include "ai/squads/Squad.h"
#include "core/PlayerMoments.h"
#include "core/SoundBank.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/files/Preferences.h"
#include "engine/input/Input.h"
#include "engine/physics/CharacterController.h"
#include "engine/physics/TerrainCollider.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "game/GameManager.h"
#include "level/SurfaceAudio.h"
#include "localisation/multiLangConst.h"
#include "modes/GameModeBase.h"
#include "player/FirstPersonMover.h"
#include "player/MouseLook.h"
#include "player/PlayerFpParent.h"
#include "player/cameras/FPLightIntensity.h"
#include "player/cameras/ParentToMainCamera.h"
#include "player/touch/InputButtons.h"
#include "soldiers/Actor.h"
#include "soldiers/body/ActiveRaggy.h"
#include "soldiers/body/FootstepAudio.h"
#include "ui/hud/ScoreboardUi.h"
#include "vehicles/TemplatePreparation.h"
#include "weapons/Weapon.h"

namespace
{
constexpr int FIRST_PERSON_LAYER = 18;
}

void FpsActorController::Describe(Class<FpsActorController>& type)
{
    type.Field("fpCamera", &FpsActorController::fpCamera);
    type.Field("fpViewModelCamera", &FpsActorController::fpViewModelCamera);
    type.Field("tpCamera", &FpsActorController::tpCamera);
    type.Field("fpParent", &FpsActorController::fpParent);
    type.Field("weaponParent", &FpsActorController::weaponParent);
    type.Field("tpWeaponParent", &FpsActorController::tpWeaponParent);
    type.Field("bulletFlybySoundbank", &FpsActorController::bulletFlybySoundbank);
    type.Field("kickHitSoundbank", &FpsActorController::kickHitSoundbank);
    type.Field("kickAnimation", &FpsActorController::kickAnimation);
    type.Field("mixer", &FpsActorController::mixer);
    type.Field("defaultMix", &FpsActorController::defaultMix);
    type.Field("enclosedMix", &FpsActorController::enclosedMix);
    type.Field("deafMix", &FpsActorController::deafMix);
    type.Field("endMix", &FpsActorController::endMix);
    type.Field("zeroMix", &FpsActorController::zeroMix);
    type.Field("audioListenerAutoParent", &FpsActorController::audioListenerAutoParent);
    type.Field("fpLightIntensity", &FpsActorController::fpLightIntensity);
    type.Field("m_miniMapCam", &FpsActorController::m_miniMapCam);
    type.Field("lqDistance", &FpsActorController::lqDistance);
    type.Method("Undeafen", &FpsActorController::Undeafen);
}

void FpsActorController::Awake()
{
    instance = *this;
    controller = GetComponent<FirstPersonMover>();
    characterController = GetComponent<CharacterController>();
    controller->onJump = [this] { OnJump(); };
    controller->onLand = [this] { OnLand(); };
    fpCameraRoot = fpParent->fpCameraRoot;
    fpCamera->farClipPlane = tpCamera->farClipPlane = Options::maxDrawDistance;
    if (kickAnimation)
    {
        TemplatePreparation::SetupRecursiveLayer(kickAnimation->GetTransform(), FIRST_PERSON_LAYER);
        kickAnimation->SetActive(false);
    }
    DisableCameras();
    ForceStandStance();
    DisableInput();
}

void FpsActorController::Start()
{
    actorLocalOrigin = actor->GetTransform().GetLocalPosition();
    thirdpersonRenderers = actor->ragdoll->animatedObject->FindAllInChildren<MeshRenderer>(true);
    if (defaultMix)
        defaultMix->TransitionTo(0);
    if (GameManager::IsSpectating())
        return;
    if (kickAnimation)
        for (const Ref<MeshRenderer>& renderer : kickAnimation->FindAllInChildren<MeshRenderer>(true))
            renderer->palette = thirdpersonRenderers.at(0)->palette; // trousers of his team
    actor->name = Preferences::GetText("nickNmae", multiLangConst::GetValue("玩家"));
    ScoreboardUi::AddEntryForActor(*actor);
}

/// Menus need the pointer, and the next battle its usual pace.
void FpsActorController::OnDestroy()
{
    Cursor::isLocked = false;
    Cursor::isVisible = true;
    MouseLook::paused = false;
}

void FpsActorController::FixedUpdate()
{
    const bool cannotFall = !controller->IsWalking() || controller->OnGround() || actor->fallenOver ||
                            actor->dead || actor->seat || actor->immersedInWater;
    if (cannotFall)
        hasNotBeenGroundedAction.Start();
    if (actor->parachuteDeployed || !hasNotBeenGroundedAction.TrueDone() || actor->fallenOver ||
        controller->Velocity().y >= 0)
        return;
    constexpr float FALLING_BALANCE_DRAIN_SPEED = 200;
    actor->balance -= FALLING_BALANCE_DRAIN_SPEED * Time::delta;
    actor->OnBalanceSetManually();
}

void FpsActorController::Update()
{
    if (TamberInput::GetButtonDown(KeyBinds::AutoHover))
        helicopterAutoHoverEnabled = !helicopterAutoHoverEnabled;
    LookAhead();
    PlayFootsteps();
    ReadScreenKeys();
    Cursor::isVisible = IsCursorFree();
    Cursor::isLocked = !Cursor::isVisible && !TamberInput::UsesFingers();
    if (TamberInput::GetButtonDown(KeyBinds::Crouch) && actor->stance == Stance::Prone)
        proneInput.Reset();
    if (playerSquad)
        playerSquad->Update();
    if (HoldingSprint())
    {
        crouchInput.Reset();
        playerMoments.onRunning.Raise();
    }
    UpdateMover();
    UpdateAim();
    ReadGear();
    UpdateEyeHeight();
    if (inputEnabled && Time::scale > 0)
        ReadActions();
    if (const Ref<Camera> camera = GetActiveCamera())
    {
        constexpr float LQ_DISTANCE = 12000;
        lqDistance = LQ_DISTANCE / camera->fieldOfView;
        activeCameraLocalToWorldMatrix = camera->GetTransform().GetWorld();
        activeCameraWorldToLocalMatrix = Inverse(activeCameraLocalToWorldMatrix);
    }
}

void FpsActorController::PlayFootsteps()
{
    if (!std::exchange(controller->playFootStepAudio, false))
        return;
    const Ref<AudioSource> source = FindComponent<AudioSource>();
    if (!source || !FootstepAudio::instance)
        return;
    const bool isProne = actor->stance == Stance::Prone, isWet = actor->feetAreInWater;
    source->pitch = isWet || isProne ? 0.5f : 1;
    source->volume = isWet ? 0.5f : isProne ? 0.15f : 0.4f;
    const std::optional<RaycastHit> ground = controller->FindGround();
    const FootstepType type = isWet                                                  ? FootstepType::Water
                              : !ground || ::IsA<TerrainCollider>(*ground->collider) ? FootstepType::Terrain
                                                                                     : FootstepType::Indoor;
    source->PlayOneShot(
        FootstepAudio::GetClip(type, isProne, ground ? SurfaceAudio::FindStep(*ground) : Ref<AudioClip>()));
}

void FpsActorController::UpdateAim()
{
    if (fpLightIntensity)
    {
        const Transform& eye = fpCamera->GetTransform();
        fpLightIntensity->isInShadow =
            !GameManager::IsInSunlight(eye.GetPosition() + eye.GetForward() * 0.5f);
    }
    constexpr float BASE_SENSITIVITY = 4, LEAN_SPEED = 8;
    fpParent->lean = MoveTowards(fpParent->lean, Lean(), LEAN_SPEED * Time::delta);
    float sensitivity = BASE_SENSITIVITY * Options::GetScaledMouseSensitivity(OptionSlider::MouseSensitivity);
    if (actor->activeWeapon)
        if (const Weapon& weapon = actor->activeWeapon->GetActiveSubWeapon(); weapon.ShouldUseFineAim())
        {
            const float fov =
                weapon.renderTextureCamera ? weapon.renderTextureCamera->fieldOfView * 2 : weapon.GetAimFov();
            sensitivity *= GetSensitivityMultiplierFromFov(fov);
            if (weapon.aiming)
                sensitivity *= weapon.configuration.aimSensitivityMultiplier;
        }
    SetMouseSensitivity(sensitivity);
    if (actor->IsAiming())
        fpParent->Aim();
    else
        fpParent->StopAim();
}

void FpsActorController::ReadActions()
{
    ReadWeaponKeys();
    crouchInput.Update();
    proneInput.Update();
    if ((TamberInput::GetButton(KeyBinds::Kick) || InputKick::IsPressed()) && !actor->IsSeated() &&
        !actor->IsSwimming() && kickCooldownAction.TrueDone() && !IsReloading() &&
        actor->stance != Stance::Prone)
        StartRoutine(Kick());
    ReadCall();
    if (actor->IsSeated() && InputTps::IsPressed())
        ToggleVehicleCamera();
    if (TamberInput::GetButton(KeyBinds::Use) || InputUse::IsPressed())
        ReadUse();
}

void FpsActorController::ReadWeaponKeys()
{
    for (int slot = 0; slot < 5; ++slot)
        if (TamberInput::GetButtonDown(static_cast<KeyBinds>(static_cast<int>(KeyBinds::Weapon1) + slot)))
            actor->SwitchWeapon(slot);
    for (int seat = 0; seat < 7; ++seat)
        if (actor->IsSeated() &&
            Input::GetKeyDown(static_cast<KeyCode>(static_cast<int>(KeyCode::F1) + seat)))
            actor->SwitchSeat(seat, true);
    if (TamberInput::GetButtonDown(KeyBinds::NextWeapon) || InputNextWeapon::IsPressed())
        actor->NextWeapon();
    else if (TamberInput::GetButtonDown(KeyBinds::PreviousWeapon))
        actor->PreviousWeapon();
}

void FpsActorController::ReadUse()
{
    if (!actor->IsSeated() && !actor->IsOnLadder())
    {
        if (actor->CanEnterSeat())
            SampleUseRay();
    }
    else if (cannotLeaveAction.TrueDone())
    {
        if (actor->IsOnLadder())
            actor->ExitLadder();
        else if (allowExitVehicle)
            LeaveCurrentSeat();
    }
}
