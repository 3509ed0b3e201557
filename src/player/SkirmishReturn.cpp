/*
 * Brings a dead player back into a running skirmish, either by a jump from a transport or by
 * taking over a bot of his team. Update works out which way applies and acts only when the answer
 * changes, stopping the old routine before it starts a new one. TakeOver sets the timing of fades
 * and sounds and picks the target, while LateUpdate moves the camera down to it. LetGo then undoes
 * what was done to the bot.
 */
#include "player/SkirmishReturn.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "battle/ActorManager.h"
#include "battle/AirdropAnimation.h"
#include "battle/CurrentBattle.h"
#include "core/Extensions.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "modes/SkirmishMode.h"
#include "player/FpsActorController.h"
#include "player/cameras/KillCamera.h"
#include "player/keys/KeyHint.h"
#include "player/keys/TamberInput.h"
#include "player/seats/SeatView.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "ui/hud/EffectUi.h"
#include "vehicles/Vehicle.h"

#include <algorithm>
#include <utility>

namespace
{
constexpr float TAKE_OVER_SATELLITE_TIME = 2.5f, TAKE_OVER_SPIN_START_TIME = 1.6f, // seconds
    TAKE_OVER_START_DISTANCE = 50;                                                 // metres
constexpr Color black{0, 0, 0, 1}, white{1, 1, 1, 1};

/// How much the player would like to be this soldier.
float GetTakeOverScore(Actor& actor)
{
    // Health is the base and the rest shifts it: at 100 health, a soldier on foot in an attacking
    // squad gets 200, or 180 if he is highlighted.
    float score = actor.health;
    if (actor.fallenOver || actor.IsSwimming() || actor.IsOnLadder())
        score -= 100;
    if (const Ref<Squad> squad = actor.controller->GetSquad(); squad && squad->order)
        score += squad->order->type == OrderType::Attack ? 100 : 0;
    // In a seat, driving anything but an aircraft costs least, 40, and flying one costs 200. On
    // foot but with a vehicle as his target costs the most, 300.
    if (actor.IsSeated())
    {
        const bool flies = actor.seat->vehicle->IsAircraft();
        score -= actor.IsDriver() ? (flies ? 200 : 40) : (flies ? 60 : 150);
    }
    else if (const Ref<AiActorController> bot = ActorManager::FindBot(actor); bot && bot->targetVehicle)
        score -= 300;
    return actor.IsHighlighted() ? score - 20 : score;
}

Ref<Actor> FindBest()
{
    Ref<Actor> best;
    // Low enough that a soldier with a negative score is still taken; on a tie the first one
    // stays.
    float highest = -999999;
    for (const Ref<Actor>& actor : ActorManager::AliveActorsOnTeam(CurrentBattle::PlayerTeam()))
        if (const float score = GetTakeOverScore(*actor); actor->aiControlled && score > highest)
        {
            highest = score;
            best = actor;
        }
    return best;
}
} // namespace

void SkirmishReturn::Describe(Class<SkirmishReturn>& type)
{
    type.Field("satelliteAudio", &SkirmishReturn::satelliteAudio);
    type.Field("controlBotAudio", &SkirmishReturn::controlBotAudio);
}

void SkirmishReturn::Awake()
{
    mode = GetComponent<SkirmishMode>();
    audioSource = GetComponent<AudioSource>();
}

SkirmishReturn::Way SkirmishReturn::FindWay() const
{
    const Ref<Fighter>& player = ActorManager::instance->player;
    if (!mode->gameStarted || CurrentBattle::IsSpectating() || CurrentBattle::gameOver || !player->dead)
        return Way::None;
    return mode->spawningReinforcements.at(player->team) ? Way::Jump : Way::TakeOver;
}

void SkirmishReturn::Update()
{
    const Way wanted = FindWay(), before = std::exchange(way, wanted);
    if (wanted == before)
        return;
    // The routine stops first, so that it can't carry on with a soldier already let go. A takeover
    // that has run to its end passes here too, once FindWay changes its answer.
    StopRoutines();
    LetGo();
    if (wanted == Way::TakeOver)
        StartRoutine(TakeOver());
    if (wanted != Way::Jump)
        return;
    takeOverTargetAction.Stop();
    // The takeover may be at any stage, so the screen goes black first; WaitToJump fades in again
    // after its 2 seconds.
    if (before == Way::TakeOver)
        EffectUi::FadeOut(FadeType::FullScreen, 1, black);
    StartRoutine(WaitToJump());
}

/// He sees the transport from its own camera.
Routine SkirmishReturn::WaitToJump()
{
    constexpr float farewell = 2, blackout = 1.5f; // seconds
    co_await Seconds(farewell);
    const Ref<AirdropAnimation> transport = mode->airdrops.at(CurrentBattle::PlayerTeam());
    if (!transport)
        co_return;
    EffectUi::FadeIn(FadeType::FullScreen, 1, black);
    FpsActorController::instance->SetOverrideCamera(*transport->camera);
    transport->TurnCamera();
    // Leaves 1.5 seconds for a fade of 1, so the screen is black half a second before the jump.
    // With less time left, the wait is zero.
    co_await Seconds(std::max(transport->GetSecondsToJump() - blackout, 0.0f));
    EffectUi::FadeOut(FadeType::FullScreen, 1, black);
}

Routine SkirmishReturn::TakeOver()
{
    for (;;)
    {
        co_await Seconds(4);
        EffectUi::FadeOut(FadeType::FullScreen, 1, black);
        co_await Seconds(1);
        audioSource->PlayOneShot(satelliteAudio);
        co_await Seconds(0.5f);
        KillCamera::Hide();
        // Chosen only now, 5.5 seconds into the round, so that the choice fits the present state
        // of the battle.
        const Ref<Actor> bot = FindBest();
        if (!bot)
        {
            FpsActorController::ReleaseThirdPersonCameraControl();
            EffectUi::FadeIn(FadeType::FullScreen, 0.5f, black);
            // The routine isn't started again until FindWay has given another answer in between.
            break;
        }
        ShowFromAbove(*bot);
        EffectUi::FadeIn(FadeType::FullScreen, 0.8f, white);
        // This and the two short waits add up to 4 seconds, which is when the zoom in LateUpdate
        // ends.
        co_await Seconds(3.5f);
        EffectUi::FadeOut(FadeType::FullScreen, 0.8f, black);
        co_await Seconds(0.2f);
        audioSource->PlayOneShot(controlBotAudio);
        co_await Seconds(0.3f);
        if (!bot || bot->dead)
        {
            EffectUi::FadeIn(FadeType::FullScreen, 0.5f, black);
            continue; // somebody else, then
        }
        FpsActorController::ReleaseThirdPersonCameraControl();
        bot->InstantlyReloadCarriedWeapons();
        ActorManager::PlayerTakeOverBot(*bot);
        ShowWayOut();
        break;
    }
}

/// Whoever wakes up at a wheel has pressed no key to get there.
void SkirmishReturn::ShowWayOut()
{
    const FpsActorController& player = *FpsActorController::instance;
    if (player.actor->IsSeated())
        player.seatView->keyHint = ShowKeyHint(KeyBinds::Use, "下车");
}

void SkirmishReturn::ShowFromAbove(Actor& bot)
{
    FpsActorController::TakeThirdPersonCameraControl();
    takeOverTarget = bot;
    // The armour and the frozen gaze last until LetGo, which takes both back if he is still alive.
    bot.hasHeroArmor = true;
    takeOverTargetAction.Start();
    if (const Ref<AiActorController> thoughts = ActorManager::FindBot(bot))
        thoughts->FreezeFacingDirection();
    const Ref<Camera> camera = FpsActorController::instance->tpCamera;
    if (!camera)
        return;
    camera->GetTransform().SetPosition(bot.CenterPosition() + Vector3(0, TAKE_OVER_START_DISTANCE, 0));
    // Looking straight down has no heading of its own, so the soldier's facing is given as the
    // upward direction of the picture.
    camera->GetTransform().SetRotation(
        Quaternion::LookRotation({0, -1, 0}, bot.controller->FacingDirection()));
}

/// Whoever was about to be taken over fights on as himself.
void SkirmishReturn::LetGo()
{
    const Ref<Actor> bot = std::exchange(takeOverTarget, nullptr);
    if (!bot || bot->dead)
        return;
    bot->hasHeroArmor = false;
    if (const Ref<AiActorController> thoughts = ActorManager::FindBot(*bot))
        thoughts->FreezeFacingDirection(false);
}

/// The view falls from the sky, and comes to rest behind the soldier's back.
void SkirmishReturn::LateUpdate()
{
    const Ref<Camera> camera =
        FpsActorController::instance ? FpsActorController::instance->tpCamera : Ref<Camera>();
    if (takeOverTargetAction.TrueDone() || !takeOverTarget || !camera)
        return;
    // Runs from 0 to 1 over the 2.5 seconds of the fall: after 1.25 the distance is 29 metres and
    // the field of view 80.
    const float elapsed = takeOverTargetAction.Elapsed(), fall = elapsed / TAKE_OVER_SATELLITE_TIME;
    const Vector3 facing = takeOverTarget->controller->FacingDirection();
    Quaternion aim = Quaternion::LookRotation(ToGround(facing)) * Quaternion::Euler({10, 0, 0});
    Transform& place = camera->GetTransform();
    float distance = Lerp(TAKE_OVER_START_DISTANCE, 8, fall);
    camera->fieldOfView = Lerp(110, 50, fall);
    if (fall < 1)
        place.SetPosition(place.GetPosition() + Random::InsideUnitSphere() * Clamp01(1 - 2 * fall));
    else
    {
        // The distance holds at 8 metres until 3 seconds have passed, then shrinks to 3 within one
        // more. At 3.5 it is 5.5 metres, with a field of view of 30.
        const float end = SmoothStep(0, 1, elapsed - 3);
        distance = Lerp(8, 3, end);
        camera->fieldOfView = Lerp(50, 10, end);
        aim = Slerp(aim, Quaternion::LookRotation(facing), end);
    }
    // Until 1.6 seconds the factor is zero and the camera keeps looking down; over the next second
    // the turning gathers speed.
    place.SetRotation(
        Slerp(place.GetRotation(), aim, 2 * Clamp01(elapsed - TAKE_OVER_SPIN_START_TIME) * Time::delta));
    // Uses the forward direction just set: while it still points down, the goal lies above the
    // soldier, and as it levels out, the goal swings behind him.
    const Vector3 goal =
        takeOverTarget->CenterPosition() - place.GetForward() * distance + Vector3(0, 0.5f, 0);
    // Covers a share of the gap each frame, a twelfth at 60 frames per second, so the camera
    // glides after its goal.
    place.SetPosition(Lerp(place.GetPosition(), goal, Time::delta * 5));
}
