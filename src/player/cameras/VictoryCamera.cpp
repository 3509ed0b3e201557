/*
 * Ends a battle on screen: Start takes controls and HUD from the player, PlanFlight fixes where
 * the third-person camera flies, and EndGame runs beside it as a timed routine that closes the
 * game. Update places the camera from what PlanFlight stored, so Start must come first. The near
 * end of the path is found anew in each Update, while the far end stays as planned.
 */
#include "player/cameras/VictoryCamera.h"

#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "core/SMath.h"
#include "engine/audio/AudioMixer.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "game/GameManager.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "player/MouseLook.h"
#include "player/cameras/PlayerView.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "ui/hud/EffectUi.h"
#include "ui/hud/IngameUi.h"
#include "ui/hud/VictoryUi.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/map/StrategyUi.h"

#include <algorithm>

namespace
{
constexpr Color black{0, 0, 0, 1};

/// Where most of the battle was.
Vector3 FindMiddleOfBattle()
{
    std::vector<Vector3> points;
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        points.push_back(point->GetTransform().GetPosition());
    // The list must hold more than 20 entries, the dead included, before soldiers count; otherwise
    // the spawn points alone decide.
    if (ActorManager::instance->actors.size() > 20)
        for (const Ref<Actor>& soldier : ActorManager::instance->actors)
            if (soldier && !soldier->dead) // whoever waits for his return isn't on the field
                points.push_back(soldier->Position());
    return SMath::Median(points);
}

/// How much higher a flight must end so that it passes over the land, its houses and its trees.
float FindClimb(const Vector3& from, const Vector3& to)
{
    constexpr int steps = 12;
    constexpr float above = 100; // metres, where we look down from
    float climb = 0;
    for (int i = 1; i <= steps; ++i)
    {
        const float share = static_cast<float>(i) / steps;
        const Vector3 place = Lerp(from, to, share);
        // The climb is added to the far end, so a place gains only its share of it; hence the
        // division, and a loop that starts at 1. Halfway, with land at 30 and the path at 10, (30
        // + 6 - 10) / 0.5 = 52: the path rises there by 26 to 36, which is 6 above the land.
        if (const auto land =
                Physics::Raycast({place + Vector3{0, above, 0}, -Vector3::up}, 2 * above, Layer::Scenery))
            climb = std::max(climb, (land->point.y + 12 * share - place.y) / share);
    }
    return climb;
}
} // namespace

void VictoryCamera::Start()
{
    player.view->isLent = true;
    player.view->GiveBack();
    player.view->LookFromBehind();
    LoadoutUi::Hide();
    StrategyUi::Hide();
    player.endMix->TransitionTo(2);
    if (const Ref<Seat>& seat = player.actor->seat; seat && seat->hud)
        seat->hud->SetActive(false);
    EffectUi::FadeIn(FadeType::FullScreen, 1, black);
    player.inputEnabled = false;
    player.DisableMovement();
    MouseLook::paused = true;
    IngameUi::instance->Hide();
    GameManager::instance->hudEnabled = false;
    PlanFlight();
    player.StartRoutine(EndGame(player));
}

void VictoryCamera::PlanFlight()
{
    isFlying = true;
    flightAction.Start();
    // Must be set before FindStart, which falls back on it.
    targetLook = FindMiddleOfBattle();
    const Vector3 center = FindStart();
    forwardFlat = Normalize(
        ToGround(Lerp(player.tpCamera->GetTransform().GetForward(), Normalize(targetLook - center), 0.5f)));
    const Vector3 origin = center - forwardFlat * 10 + Vector3{0, 5, 0},
                  ahead = center + player.actor->GetTransform().GetForward() * 5;
    // Away from the middle of the battle, so the camera backs off while it turns towards it.
    targetPosition = origin + Normalize(ToGround(ahead - targetLook)) * 120;
    targetPosition.y += FindClimb(origin, targetPosition);
    deltaOriginLook = ahead - origin;
}

/// Whoever hasn't come to this battle yet still waits far above the land.
Vector3 VictoryCamera::FindStart() const
{
    const Actor& soldier = *player.actor;
    const bool hasLived = !soldier.dead || soldier.deathTimestamp > 0;
    return hasLived ? soldier.CenterPosition() : targetLook;
}

Routine VictoryCamera::EndGame(FpsActorController& player)
{
    // The three waits add up to 18.5 seconds. The last is longer than the fade before it, so the
    // picture is gone when the game ends.
    co_await Seconds(5);
    VictoryUi::FadeInVictoryGraphics();
    player.zeroMix->TransitionTo(9);
    co_await Seconds(9);
    EffectUi::FadeOut(FadeType::FullScreen, 3, black);
    co_await Seconds(4.5f);
    GameManager::OnGameEnded();
}

void VictoryCamera::Update() const
{
    // Squaring slows the departure: at half the time 0.25 enters the smooth step, which gives
    // about 0.16 of the way.
    const float ratio = flightAction.Ratio(), share = SmoothStep(0, 1, ratio * ratio);
    const Vector3 origin = FindStart() - forwardFlat * 10 + Vector3{0, 5, 0},
                  place = Lerp(origin, targetPosition, share),
                  look = Lerp(origin + deltaOriginLook, targetLook, share);
    player.tpCamera->GetTransform().SetPositionAndRotation(place, Quaternion::LookRotation(look - place));
}

void FpsActorController::PlayVictoryCameraAnimation()
{
    victoryCamera->Start();
}
