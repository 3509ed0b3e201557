/*
 * Takes the player through his lives: choosing weapons and a place, spawning, falling and getting
 * up, dying. Die and SpawnAt are a pair: one hides the display, leaves the squad and starts the
 * killer's view, the other ends that view, forms a squad and shows the display again.
 * StartRagdoll, GettingUp and EndRagdoll deal with a fall inside one life. The flag
 * hasAcceptedLoadoutAfterDeath is cleared by Die and set by CloseLoadout.
 */
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "core/Layers.h"
#include "core/PlayerMoments.h"
#include "core/SoundMgr.h"
#include "engine/audio/AudioMixer.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "game/GameManager.h"
#include "level/SceneryCamera.h"
#include "modes/GameModeBase.h"
#include "places/SpawnPoint.h"
#include "player/FirstPersonMover.h"
#include "player/FpsActorController.h"
#include "player/PlayerFpParent.h"
#include "player/PlayerKick.h"
#include "player/PlayerMovement.h"
#include "player/PlayerScreens.h"
#include "player/cameras/AttractMode.h"
#include "player/cameras/KillCamera.h"
#include "player/cameras/KillerView.h"
#include "player/cameras/PlayerView.h"
#include "player/keys/TamberInput.h"
#include "player/orders/SquadCall.h"
#include "player/seats/PlayerSteering.h"
#include "player/touch/PlayerOperation.h"
#include "soldiers/Actor.h"
#include "soldiers/body/ActiveRaggy.h"
#include "ui/hud/EffectUi.h"
#include "ui/hud/IngameUi.h"
#include "ui/hud/SpawnCountdownUi.h"
#include "ui/loadout/InGameWeaponBagUI.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/map/MinimapUi.h"
#include "ui/map/StrategyUi.h"
#include "weapons/NightVision.h"
#include "weapons/WeaponManager.h"

#include <fmt/format.h>

namespace
{
/// Until the player chooses, he takes what the catalogue suggests.
LoadoutSet GetUsualLoadout()
{
    LoadoutSet usual;
    // The order gives the slot numbers: 0 is the primary weapon, 2 the first gear, 4 the last. An
    // entry's slot has to lie in this range, and of two suggestions for one slot the later wins.
    Ref<WeaponEntry>* const slots[]{&usual.primary, &usual.secondary, &usual.gear1, &usual.gear2,
                                    &usual.gear3};
    for (const Ref<WeaponEntry>& entry : WeaponManager::instance->weapons)
        if (entry->isDeafaultWp)
            *slots[entry->deafaultWpSlot] = entry;
    return usual;
}
} // namespace

LoadoutSet FpsActorController::GetLoadout()
{
    // A reference, so the suggestion is stored in the battle and later calls find it. It is used
    // only when all five slots are empty: a player who chose a single piece of gear gets just
    // that.
    LoadoutSet& loadout = CurrentBattle::instance->loadout;
    if (!loadout.primary && !loadout.secondary && !loadout.gear1 && !loadout.gear2 && !loadout.gear3)
        loadout = GetUsualLoadout();
    return loadout;
}

void FpsActorController::OpenLoadout()
{
    if (!CurrentBattle::gameOver)
        LoadoutUi::Show(!actor->dead);
}

/// The battle begins when he has chosen for the first time.
void FpsActorController::CloseLoadout()
{
    LoadoutUi::Hide();
    // The exchange stands first and sets the flag even for a spectator. It returns the old value,
    // so the battle is told of the player at most once.
    if (!std::exchange(hasAcceptedLoadoutOnce, true) && !CurrentBattle::IsSpectating())
    {
        GameModeBase::instance->PlayerAcceptedLoadoutFirstTime();
        playerMoments.onJoined.Raise();
    }
    hasAcceptedLoadoutAfterDeath = true;
}

/// His own choice, as long as it is his team's. None while he is choosing, or sees the end of the battle.
Ref<SpawnPoint> FpsActorController::SelectedSpawnPoint()
{
    // Empty means that he can't spawn for now.
    if (LoadoutUi::IsOpen() || CurrentBattle::gameOver)
        return {};
    const int team = actor->team;
    // A chosen point that the enemy has taken since no longer counts, and chance decides: three
    // times in ten among the team's points, otherwise among those at the front.
    if (const Ref<SpawnPoint> chosen = MinimapUi::SelectedSpawnPoint(); chosen && chosen->owner == team)
        return chosen;
    return Random::Value() < 0.3f ? ActorManager::RandomSpawnPointForTeam(team)
                                  : ActorManager::RandomFrontlineSpawnPointForTeam(team);
}

void FpsActorController::SetPositionAndRotation(const Vector3& position, const Quaternion& rotation)
{
    GetTransform().SetPositionAndRotation(position, rotation);
    // A fall can have moved the soldier away from his place below the controller, so the local
    // pose is reset along with the world one. The velocity goes too, or he would carry it over to
    // the new place.
    actor->GetTransform().SetLocalPosition(actorLocalOrigin);
    actor->GetTransform().SetLocalRotation({});
    actor->animatedParentObject->SetLocalPosition({});
    mover->ResetVelocity();
}

// Unlike SetPositionAndRotation, this keeps his rotation and his velocity.
void FpsActorController::TeleportTo(const Vector3& position)
{
    GetTransform().SetPosition(position);
    actor->GetTransform().SetPosition(position);
}

void FpsActorController::SpawnAt(const Vector3& position, const Quaternion& rotation)
{
    KillCamera::Hide();
    LoadoutUi::Hide();
    killerView->Stop();
    EffectUi::FadeIn(FadeType::EyeAndFullScreen, 0.3f, {0, 0, 0, 1});
    view->GiveBack();
    if (SceneryCamera::instance && SceneryCamera::instance->camera)
        SceneryCamera::instance->camera->SetEnabled(false);
    view->ReturnHead();
    // A little above the point, so that he doesn't begin inside the ground. In zombie mode he
    // faces the same way whatever the point says.
    SetPositionAndRotation(position + Vector3{0, 0.1f, 0},
                           CurrentBattle::instance->isZombieMode ? Quaternion::Euler({0, 180, 0}) : rotation);
    // Starts the cooldown, so he can't kick in the first second.
    kick->Rest();
    movement->Settle();
    view->isLent = false;
    allowExitVehicle = true;
    view->LookFromHead();
    movement->Stand();
    if (TamberInput::UsesFingers())
        PlayerOperation::Die(); // what he has touched meanwhile isn't meant for his next life
    steering->Begin();
    attractMode->Stop();
    fpParent->ResetRecoil();
    fpParent->ResetCameraOffset();
    FormSquad();
    // This and the weapon bag below read actor->weapons, so he must have been given his weapons
    // before SpawnAt.
    FindGoggles();
    movement->SetUsualEyeHeight();
    InGameWeaponBagUI::TrySetWeapons(actor->weapons);
    IngameUi::instance->Show();
    OnHealthChanged(false);
    defaultMix->TransitionTo(1);
    if (m_miniMapCam)
        m_miniMapCam->SetPosition(GetTransform().GetPosition() + Vector3{0, 20, 0});
}

void FpsActorController::FindGoggles()
{
    // Cleared first, so that goggles from an earlier life don't remain when he has none now. Empty
    // slots are skipped, and the last pair found counts.
    goggles = {};
    for (const Ref<Weapon>& weapon : actor->weapons)
        if (weapon && ::IsA<NightVision>(*weapon))
            goggles = ObjectCast<NightVision>(&*weapon);
    if (goggles && GameManager::instance->defaultNightVisionGoggles)
        GameManager::DisableNightVision(); // from now on his key is for these
}

void FpsActorController::StartRagdoll()
{
    movement->ResetKeys();
    actor->SetImposterRenderingEnabled(false);
    view->LookFromBehind();
}

/// He rises from where he lies, as far as there is room, unless he has been put somewhere else already. His
/// limbs hang below him, and stay where they are.
void FpsActorController::GettingUp()
{
    constexpr float deepest = 2; // metres: further down isn't below him
    Transform& limbs = actor->ragdoll->ragdollObject->GetTransform();
    const Vector3 place = limbs.GetPosition();
    // In the state Animate his place is already settled, and only the soldier and the limbs are
    // put right.
    if (actor->ragdoll->state != RaggyState::Animate)
    {
        const Vector3 hips = actor->ragdoll->Position();
        const auto ground = Physics::Raycast({hips, -Vector3::up}, deepest, Layers::walkable);
        // With ground 0.3 metres below the hips he is put on it; with none within 2 metres he
        // stays at the height of his hips.
        GetTransform().SetPosition(ground ? ground->point : hips);
        // From low to high, keeping the last stance that fits: under a low roof he may get to a
        // crouch while standing fails.
        for (const Stance stance : {Stance::Prone, Stance::Crouch, Stance::Stand})
            if (ChangeStance(stance))
                actor->stance = stance;
    }
    actor->GetTransform().SetLocalPosition(actorLocalOrigin);
    limbs.SetPosition(place);
}

// Takes back what StartRagdoll did to the rendering and the view.
void FpsActorController::EndRagdoll()
{
    actor->SetImposterRenderingEnabled(true);
    movement->Settle();
    view->LookFromHead();
}

void FpsActorController::Die(Ref<Actor> killer)
{
    if (SoundMgr::instance)
        SoundMgr::instance->ChangeSound(Random::RangeInt(0, 2));
    PlayerOperation::Die();
    IngameUi::instance->Hide();
    goggles = {};
    // Stays false until he closes the loadout again.
    hasAcceptedLoadoutAfterDeath = false;
    screens->WaitForRespawn();
    SpawnCountdownUi::OnDeath();
    StrategyUi::HideSquadOrderMarker();
    if (StrategyUi::IsOpen())
        StrategyUi::Hide();
    LeaveSquad();
    squadCall->Forget();
    view->LookFromBehind();
    view->FollowFromBehind(true);
    // The killer is shown only if he is somebody else. Without one, or by his own hand, it counts
    // as suicide, and after the end of the battle neither is shown.
    if (killer && killer != actor && !CurrentBattle::gameOver)
    {
        KillCamera::RenderKillCamera(*killer);
        // Rounded to whole metres: 12.6 is shown as "13 m".
        KillCamera::Show(*killer, fmt::format("{:.0f} m", Distance(killer->Position(), actor->Position())));
        killerView->Start(*killer);
    }
    else if (!CurrentBattle::gameOver)
        KillCamera::ShowSuicide();
    defaultMix->TransitionTo(4);
    // Raised last, so that listeners find the squad left and the views already changed.
    playerMoments.onDied.Raise();
}
