#include "player/PlayerScreens.h"

#include "battle/ActorManager.h"
#include "core/PlayerMoments.h"
#include "engine/audio/AudioMixer.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Log.h"
#include "game/GameManager.h"
#include "level/TimeOfDay.h"
#include "modes/specops/SpecOpsMode.h"
#include "player/FpsActorController.h"
#include "player/cameras/AttractMode.h"
#include "player/cameras/KillerView.h"
#include "player/cameras/PhotoMode.h"
#include "player/keys/KeyHint.h"
#include "player/keys/TamberInput.h"
#include "player/touch/InputButtons.h"
#include "player/touch/PlayerOperation.h"
#include "soldiers/Actor.h"
#include "ui/KeyPointer.h"
#include "ui/dialog/DialogCanvas.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/map/StrategyUi.h"
#include "ui/menus/ConfigFlagsUi.h"
#include "ui/menus/IngameMenuUi.h"
#include "weapons/NightVision.h"
#include "weapons/RemoteDetonatorWeapon.h"

namespace
{
const SpecOpsMode* FindOperation()
{
    return GameModeBase::instance ? dynamic_cast<const SpecOpsMode*>(&*GameModeBase::instance) : nullptr;
}

bool IsSomethingShown()
{
    const SpecOpsMode* const operation = FindOperation();
    return (operation && operation->isArrivalShown) || ConfigFlagsUi::IsOpen() ||
           (DialogCanvas::instance && DialogCanvas::instance->HasDialog());
}
} // namespace

void PlayerScreens::WatchKeys()
{
    const auto isHeld = [] {
        return TamberInput::GetButton(KeyBinds::Fire) || TamberInput::GetButton(KeyBinds::Jump) ||
               TamberInput::GetButton(KeyBinds::OpenLoadout) || PlayerOperation::IsFirePressed();
    };
    isWatching = IsSomethingShown() || (isWatching && isHeld());
}

void PlayerScreens::Update()
{
    WatchKeys();
    if (!player.actor->dead && !player.hasAcceptedLoadoutOnce && LoadoutUi::HasBeenClosed())
        player.CloseLoadout(); // a script has woken him up before he could choose
    if (player.actor->dead && player.killerView->IsOver() && Input::GetKey(KeyCode::LeftShift) &&
        Input::GetKey(KeyCode::A) && !GameManager::IsSpectating())
        player.attractMode->Start();
    const bool isKeyPressed = TamberInput::GetButtonDown(KeyBinds::OpenLoadout) && !KeyPointer::IsLeading();
    if ((isKeyPressed || InputOpenLoadout::IsPressed()) && !isWatching)
        ToggleLoadout();
    if (Input::GetKeyDown(KeyCode::F10))
        ActorManager::instance->debug = !ActorManager::instance->debug;
    if (Input::GetKeyDown(KeyCode::F8) && !IngameMenuUi::IsOpen())
        player.photoMode->Toggle();
    if (InputSlowmotion::IsPressed() && !GameManager::IsPlayingCampaign() && !IngameMenuUi::IsOpen() &&
        !player.photoMode->IsOn())
        ToggleSlowMotion();
}

void PlayerScreens::ToggleLoadout() const
{
    if (LoadoutUi::IsOpen())
        return player.CloseLoadout();
    const bool isLost = player.actor->dead && player.hasAcceptedLoadoutOnce && FindOperation();
    if (IngameMenuUi::IsOpen() || GameManager::IsSpectating() || isLost)
        return;
    player.OpenLoadout();
    playerMoments.onLoadoutOpened.Raise();
}

bool FpsActorController::CanEscape() const
{
    return IngameMenuUi::instance && IngameMenuUi::instance->IsActiveAndEnabled();
}

void FpsActorController::Escape()
{
    if (photoMode->IsOn())
        return photoMode->HasJustBegun() ? void() : photoMode->End();
    if (!GameManager::IsPlayingCampaign() || !GameManager::gameOver)
        IngameMenuUi::Show();
}

/// A script may close the deployment screen before he has chosen. Then the battle still has to begin.
bool PlayerScreens::WantsToComeBack() const
{
    const bool isAwaited = !player.hasAcceptedLoadoutOnce && LoadoutUi::HasBeenClosed();
    return (TamberInput::GetButtonDown(KeyBinds::Fire) || PlayerOperation::IsFirePressed()) &&
           !FpsActorController::IsCursorFree() && respawnAction.TrueDone() &&
           (isAwaited || GameModeBase::instance->allowDefaultRespawn);
}

/// What a living soldier has for his eyes and his squad; and the dead may ask to come back.
void PlayerScreens::ReadGear()
{
    if (player.actor->dead && WantsToComeBack())
        player.CloseLoadout();
    if (IngameMenuUi::IsOpen() || player.actor->dead)
        return;
    OfferGoggles();
    ExplainDetonator();
    if (TamberInput::GetButtonDown(KeyBinds::Goggles))
    {
        knowsGoggles = true;
        if (player.goggles)
            player.goggles->Toggle(false);
        else if (GameManager::instance->defaultNightVisionGoggles)
            GameManager::ToggleNightVision();
    }
    if (TamberInput::GetButtonDown(KeyBinds::SquadLeaderKit))
    {
        if (StrategyUi::IsOpen())
            StrategyUi::Hide();
        else if (!LoadoutUi::IsOpen() && !GameManager::gameOver)
            StrategyUi::Show();
    }
}

/// At night rooms are nearly black.
void PlayerScreens::OfferGoggles()
{
    constexpr float highestRoof = 8; // metres
    if (knowsGoggles || !TimeOfDay::instance || TimeOfDay::instance->IsDay() || !lookUpAction.TrueDone())
        return;
    lookUpAction.Start();
    const bool isInside =
        Physics::Raycast({player.GetHeadPosition(), Vector3::up}, highestRoof, Layer::Scenery).has_value();
    if (isInside && !wasInside)
        ShowKeyHint(KeyBinds::Goggles, "夜视仪");
    wasInside = isInside;
}

/// Firing alone throws the next charge.
void PlayerScreens::ExplainDetonator()
{
    const Ref<Weapon>& weapon = player.actor->activeWeapon;
    const auto* const detonator = weapon ? dynamic_cast<const RemoteDetonatorWeapon*>(&*weapon) : nullptr;
    const bool hasCharges = detonator && detonator->HasCharges();
    if (hasCharges && !hadCharges)
        ShowKeyHint(KeyBinds::Aim, "瞄准后开火以引爆炸药", "瞄准");
    hadCharges = hasCharges;
}

void PlayerScreens::ToggleSlowMotion() const
{
    constexpr float slow = 0.2f;
    Time::SetScale(Time::scale < 1 ? 1 : slow);
    Log(Time::scale == 1 ? "正常" : "子弹时间");
    if (player.mixer)
        player.mixer->SetFloat("pitch", Time::scale);
}
