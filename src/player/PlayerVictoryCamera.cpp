/*
 * Flies the third-person camera away from the player once the battle is over.
 * PlayVictoryCameraAnimation takes control of camera, input and screen, and fixes the goal of the
 * flight; UpdateVictoryCamera then moves the eye towards it by the animation's ratio, while the
 * EndGame routine runs graphics, sound and fades on its own clock until the game is reported
 * ended.
 */
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "core/SMath.h"
#include "engine/audio/AudioMixer.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "game/GameManager.h"
#include "modes/VictoryUi.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "player/MouseLook.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "ui/hud/EffectUi.h"
#include "ui/hud/IngameUi.h"
#include "ui/loadout/LoadoutUi.h"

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
    // Soldiers count only in battles of more than 20; the median keeps a few stragglers from
    // pulling the middle along.
    if (ActorManager::instance->actors.size() > 20)
        for (const Ref<Actor>& soldier : ActorManager::instance->actors)
            points.push_back(soldier->Position());
    return SMath::Median(points);
}

/// How much higher a flight must end so that it passes over the land, its houses and its trees.
float FindClimb(const Vector3& from, const Vector3& to)
{
    constexpr int steps = 12;
    constexpr float above = 100; // metres, where we look down from
    float climb = 0;
    // Starts at 1, because a share of 0 would divide by zero below.
    for (int i = 1; i <= steps; ++i)
    {
        const float share = static_cast<float>(i) / steps;
        const Vector3 place = Lerp(from, to, share);
        // Raising the end lifts a place on the way by only its share, hence the division. Halfway,
        // land 20 metres above the path plus 6 of clearance asks for (20 + 6) / 0.5 = 52 metres at
        // the end.
        if (const auto land = Physics::Raycast({place + Vector3{0, above, 0}, -Vector3::up}, 2 * above, 1))
            climb = std::max(climb, (land->point.y + 12 * share - place.y) / share);
    }
    return climb;
}
} // namespace

/// After the last shot the eye flies away from the player, over the battlefield.
void FpsActorController::PlayVictoryCameraAnimation()
{
    TakeThirdPersonCameraControl();
    CancelOverrideCamera();
    ThirdPersonCamera();
    LoadoutUi::Hide();
    endMix->TransitionTo(2);
    if (actor->seat && actor->seat->hud)
        actor->seat->hud->SetActive(false);
    EffectUi::FadeIn(FadeType::FullScreen, 1, black);
    inputEnabled = false;
    playingVictoryAnimation = true;
    DisableMovement();
    MouseLook::paused = true;
    victoryCameraAnimationAction.Start();
    victoryCameraSequence.Start();
    IngameUi::instance->Hide();
    GameManager::instance->hudEnabled = false;

    const Vector3 center = actor->CenterPosition();
    victoryCameraTargetLook = FindMiddleOfBattle();
    victoryCameraForwardFlat = Normalize(ToGround(
        Lerp(tpCamera->GetTransform().GetForward(), Normalize(victoryCameraTargetLook - center), 0.5f)));
    // UpdateVictoryCamera works out the same origin; the two must stay alike, or the flight
    // wouldn't start where it was planned.
    const Vector3 origin = center - victoryCameraForwardFlat * 10 + Vector3{0, 5, 0},
                  ahead = center + actor->GetTransform().GetForward() * 5;
    // 120 metres on the level, away from the middle of the battle, so that the look back takes in
    // the field.
    victoryCameraTargetPosition = origin + Normalize(ToGround(ahead - victoryCameraTargetLook)) * 120;
    victoryCameraTargetPosition.y += FindClimb(origin, victoryCameraTargetPosition);
    victoryCameraDeltaOriginLook = ahead - origin;
    StartRoutine(EndGame());
}

Routine FpsActorController::EndGame()
{
    co_await Seconds(5);
    VictoryUi::FadeInVictoryGraphics();
    zeroMix->TransitionTo(9);
    // As long as the transition of the mix; the wait after the next fade outlasts its 3 seconds,
    // so the screen is black when the game ends.
    co_await Seconds(9);
    EffectUi::FadeOut(FadeType::FullScreen, 3, black);
    co_await Seconds(4.5f);
    GameManager::OnGameEnded();
}

void FpsActorController::UpdateVictoryCamera()
{
    // Squaring first makes a slow start: halfway through the time the share is SmoothStep of 0.25,
    // about 0.16.
    const float ratio = victoryCameraAnimationAction.Ratio(), share = SmoothStep(0, 1, ratio * ratio);
    const Vector3 origin = actor->CenterPosition() - victoryCameraForwardFlat * 10 + Vector3{0, 5, 0},
                  place = Lerp(origin, victoryCameraTargetPosition, share),
                  look = Lerp(origin + victoryCameraDeltaOriginLook, victoryCameraTargetLook, share);
    tpCamera->GetTransform().SetPositionAndRotation(place, Quaternion::LookRotation(look - place));
}
