#include "player/FpsActorController.h"

#include "ai/squads/Squad.h"
#include "core/SoundBank.h"
#include "engine/audio/AudioMixer.h"
#include "engine/files/Preferences.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "game/GameManager.h"
#include "localisation/multiLangConst.h"
#include "modes/GameModeBase.h"
#include "player/FirstPersonMover.h"
#include "player/MouseLook.h"
#include "player/PlayerAutoFire.h"
#include "player/PlayerFpParent.h"
#include "player/PlayerKick.h"
#include "player/PlayerMovement.h"
#include "player/PlayerSteering.h"
#include "player/cameras/AttractMode.h"
#include "player/cameras/FPLightIntensity.h"
#include "player/cameras/KillerView.h"
#include "player/cameras/ParentToMainCamera.h"
#include "player/cameras/PhotoMode.h"
#include "player/cameras/VictoryCamera.h"
#include "player/orders/SquadCall.h"
#include "player/touch/InputButtons.h"
#include "soldiers/Actor.h"
#include "soldiers/body/ActiveRaggy.h"
#include "ui/hud/ScoreboardUi.h"
#include "vehicles/TemplatePreparation.h"
#include "weapons/Weapon.h"

namespace
{
constexpr int FIRST_PERSON_LAYER = 18;
}

FpsActorController::FpsActorController()
    : movement(new PlayerMovement(*this)), steering(new PlayerSteering(*this)), kick(new PlayerKick(*this)),
      autoFire(new PlayerAutoFire(*this)), squadCall(new SquadCall(*this)), killerView(new KillerView(*this)),
      victoryCamera(new VictoryCamera(*this)), attractCamera(new AttractMode(*this)),
      photoMode(new PhotoMode(*this))
{
}

FpsActorController::~FpsActorController() = default;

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
    fpCameraRoot = fpParent->fpCameraRoot;
    fpCamera->farClipPlane = tpCamera->farClipPlane = Options::maxDrawDistance;
    if (kickAnimation)
    {
        TemplatePreparation::SetupRecursiveLayer(kickAnimation->GetTransform(), FIRST_PERSON_LAYER);
        kickAnimation->SetActive(false);
    }
    DisableCameras();
    movement->Awake();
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
    movement->LoseBalanceInFall();
}

void FpsActorController::Update()
{
    steering->Update();
    autoFire->Update();
    movement->PlayFootsteps();
    ReadScreenKeys();
    Cursor::isVisible = IsCursorFree();
    Cursor::isLocked = !Cursor::isVisible && !TamberInput::UsesFingers();
    if (playerSquad)
        playerSquad->Update();
    movement->Update();
    FreeView();
    UpdateAim();
    ReadGear();
    movement->UpdateEyeHeight();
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
    movement->ReadKeys();
    if ((TamberInput::GetButton(KeyBinds::Kick) || InputKick::IsPressed()) && !actor->IsSeated() &&
        !actor->IsSwimming() && !IsReloading() && actor->stance != Stance::Prone)
        kick->Start();
    squadCall->Update();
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
