/*
 * Drives the vehicle in which a bot sits and gets him out of trouble with it. Update fetches the
 * steering input from the pilot, SteerBoat or SteerCar, while Think watches missiles, speed
 * limits, passengers and progress. When a vehicle doesn't get on, CheckStuck backs, drives forward
 * and asks for a new path, and gives the vehicle up if that happens too often. StartSeated has to
 * run for each new seat, or input and stuck timers would carry over from the last one.
 */
#include "ai/mind/BotDriver.h"

#include "ai/mind/BotHelm.h"
#include "ai/mind/BotWheel.h"
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "core/SMath.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "level/WaterLevel.h"
#include "places/SpeedLimitZone.h"
#include "soldiers/Seat.h"
#include "soldiers/body/Hitbox.h"
#include "vehicles/Vehicle.h"

#include <algorithm>
#include <cmath>

void BotDriver::Start()
{
    recentAntiStuckEvents = 0;
    speedLimit = 1;
}

void BotDriver::StartSeated()
{
    input = {};
    antiStuck = AntiStuck::None;
    lastSampleTime = Time::now;
    boardingAction.Start();
    ForgetRooms();
    if (bot.flying)
        pilot.StartSeated();
    else if (bot.isDriver)
        maneuver.StartSeated();
}

void BotDriver::Update()
{
    if (bot.flying)
        pilot.Update();
    else if (const Vehicle& vehicle = GetVehicle(); !vehicle.isTurret)
        input = vehicle.IsWatercraft() ? SteerBoat(bot, *this) : SteerCar(bot, *this);
}

/// A comrade on foot who is no longer right before him may still stand on his way.
float BotDriver::GetSpeedShare() const
{
    constexpr float pace = 1.5f; // metres per second
    const float share = std::min(bot.modifier.vehicleTopSpeedMultiplier, speedLimit);
    // After a comrade on foot was noticed he drives at walking pace until the timer is done: with
    // a top speed of 15 that is a share of 0.1.
    return passBlockerAction.TrueDone() ? share : std::min(share, pace / GetVehicle().topSpeed);
}

Vector2 BotDriver::Brake() const
{
    // Pushes against the present motion, forwards or backwards. Below 1 metre per second the push
    // shrinks with the speed, 0.3 giving -0.3, so that he comes to rest instead of rocking to and
    // fro.
    return {0, -std::clamp(GetVehicle().LocalVelocity().z, -1.0f, 1.0f)};
}

Vector3 BotDriver::FindPointAhead(float minDistance, float speedGain, float antiSwingGain)
{
    const Vehicle& vehicle = GetVehicle();
    const AiActorController::Leg leg = bot.GetLeg();
    const Vector3 way = leg.to - leg.from;
    // A leg without length has no direction to normalize, so he moves on and steers to the start
    // of the next one.
    if (way == Vector3())
    {
        bot.NextWaypoint();
        return bot.GetLeg().from;
    }
    const Vector3 place = vehicle.GetTransform().GetPosition(), velocity = ToGround(vehicle.Velocity()),
                  along = Normalize(ToGround(way)), side(along.z, 0, -along.x);
    const float reach = std::max(minDistance, Length(velocity) * speedGain),
                passed = SMath::LineVsPointClosestT(leg.from, way, place);
    // The point lies ahead of his place on the leg, not of the vehicle itself, which draws him
    // back to the line. At speed 10 with a gain of 0.8 and a minimum of 5 it is 8 metres ahead; a
    // drift of 2 to the right with a gain of 0.5 shifts it 1 metre left.
    const Vector3 ahead = leg.from + way * passed + Normalize(way) * reach,
                  target = ahead - side * (Dot(velocity, side) * antiSwingGain);
    // If another leg follows, he goes over to it as soon as the point ahead comes to the corner.
    // On the last leg the vehicle itself has to arrive.
    const float left = Distance(leg.next ? ahead : place, leg.to);
    if (passed > 1 || left < 0.2f)
        bot.NextWaypoint();
    return target;
}

void BotDriver::ThinkOfBlocked()
{
    constexpr float lookAhead = 1; // seconds
    if (bot.HasPath())
        bot.blockerAhead = false;
    if (!bot.actor->seat || !GetVehicle().HasBlockSensor())
        return;
    for (const Ref<Collider>& collider : GetVehicle().BlockTest(lookAhead, Layer::Hitbox))
        if (const Ref<Hitbox> hitbox = collider->FindComponent<Hitbox>();
            hitbox && hitbox->parent && hitbox->parent->team == bot.actor->team)
        {
            bot.blockerAhead = true;
            blockerPosition = hitbox->parent->GetTransform().GetPosition();
            // Only somebody on foot starts the slow passing; a comrade in a seat is just noted as
            // a blocker.
            if (const auto* const comrade = dynamic_cast<const Fighter*>(&*hitbox->parent);
                comrade && !comrade->IsSeated())
                passBlockerAction.Start();
            return;
        }
}

void BotDriver::Think()
{
    // This comes before the driver check because it also keeps the timer fresh for those who don't
    // drive.
    WatchMissiles();
    if (!bot.isDriver)
        return;
    WatchSpeedLimits();
    const Vehicle& vehicle = GetVehicle();
    if (vehicle.isTurret)
        return;
    if (bot.flying)
        return pilot.Think();
    if (bot.isSquadLeader && vehicle.IsWatercraft() && vehicle.GetTransform().GetUp().y < 0)
        return GiveUpVehicle();
    if (!bot.HasPath())
    {
        // Without a path the 15 seconds start over, so the wait for comrades is counted from when
        // he has somewhere to go.
        boardingAction.Start();
        return ForgetRooms();
    }
    if (IsOffshore())
        return bot.EndPath();
    waitForPlayer = !vehicle.IsFull() && !bot.IsOnPlayerSquad() && PlayerIsApproaching();
    if (bot.IsOnPlayerSquad() && !boardingAction.TrueDone() && bot.squad->ShouldWaitForPassengers(vehicle))
        bot.Halt(0.5f); // until he looks again
    if (vehicle.IsLandcraft())
        maneuver.Think(target);
    canTurnTowardsWaypoint = vehicle.CanTurnTowards(bot.GetLeg().to - bot.GetTravelPosition());
    if (bot.squad && bot.squad->pickingUpPassengers)
        return ForgetRooms();
    CheckStuck();
}

/// The countermeasures come some time after a missile was noticed.
void BotDriver::WatchMissiles()
{
    const AiParameters& parameters = AiActorController::PARAMETERS;
    // The timer starts anew as long as no missile tracks the vehicle, so it can run out only while
    // one does. Countermeasures then sees it done, after a random delay.
    if (!bot.isDriver || !GetVehicle().IsBeingTrackedByMissile())
        countermeasureReactAction.StartLifetime(
            Random::Range(parameters.MISSILE_LAUNCH_COUNTERMEASURE_TIME_MIN,
                          parameters.MISSILE_LAUNCH_COUNTERMEASURE_TIME_MAX));
}

void BotDriver::WatchSpeedLimits()
{
    // Starts from full speed each time, so a zone he has left no longer counts. Where zones
    // overlap the slowest wins: 0.5 and 0.3 give 0.3.
    speedLimit = 1;
    for (const Ref<SpeedLimitZone>& zone : ActorManager::instance->speedLimitZones)
        if (zone->IsInside(bot.actor->Position()))
            speedLimit = std::min(speedLimit, zone->speedMultiplier);
}

/// On foot, and straight at him: perhaps he wants a lift.
bool BotDriver::PlayerIsApproaching() const
{
    constexpr float farthest = 30; // metres
    const Ref<Fighter>& player = ActorManager::instance->player;
    if (!player || player->dead || player->fallenOver || player->IsSeated() ||
        player->team != bot.actor->team)
        return false;
    const Vector3 way = bot.actor->Position() - player->Position(), ahead = Normalize(way);
    // He must look at the bot to within about 26 degrees and move towards him to within about 46.
    return Dot(ahead, player->controller->FacingDirection()) > 0.9f &&
           Dot(ahead, Normalize(player->Velocity())) > 0.7f && Length(way) < farthest;
}

/// Whoever doesn't get on backs for a moment, drives on for another, then looks for a new way.
void BotDriver::CheckStuck()
{
    constexpr float VEHICLE_STUCK_DISTANCE = 0.4f, VEHICLE_STUCK_TIME = 1.5f; // metres, seconds
    const Vehicle& vehicle = GetVehicle();
    const Vector3 place = vehicle.GetTransform().GetPosition();
    if (IsShutIn())
        return LeaveStuckVehicle();
    if (antiStuck != AntiStuck::None)
    {
        if (!forceAntiStuckReverseAction.TrueDone())
            return;
        // Reversing is followed by as long a stretch forward, and that by a new path. The sample
        // time is set again so that these manoeuvres don't count as time spent stuck.
        const bool wasReversing = IsReversing();
        antiStuck = wasReversing ? AntiStuck::Forward : AntiStuck::None;
        lastSampleTime = Time::now;
        return wasReversing ? forceAntiStuckReverseAction.Start() : bot.RecalculatePath();
    }
    // A tracked vehicle turning on the spot gets nowhere, but it isn't stuck.
    const bool turns = vehicle.tankTurning && std::abs(vehicle.LocalAngularVelocity().y) > 0.1f;
    // The sample moves only when he is more than 0.4 metres away from it. Staying within that for
    // over 1.5 seconds counts as stuck, which is a speed below roughly 0.27 metres per second.
    if (bot.ForceStopVehicle() || maneuver.IsGettingOn() || turns ||
        Distance(place, lastSampledPosition) > VEHICLE_STUCK_DISTANCE)
    {
        lastSampledPosition = place;
        lastSampleTime = Time::now;
    }
    else if (Time::now - lastSampleTime > VEHICLE_STUCK_TIME)
    {
        if (vehicle.IsWatercraft() && IsAshore())
            return Land();
        if (vehicle.IsWatercraft() && vehicle.aiType != AiType::Roam && !IsAfloat())
            return GiveUpVehicle();
        PushAntiStuckEvent();
        // Asked after the push, because that may have ordered him out of the vehicle, and then
        // there is nothing left to reverse.
        antiStuck = bot.isSeated ? AntiStuck::Reverse : AntiStuck::None;
        forceAntiStuckReverseAction.Start();
    }
}

void BotDriver::ForgetRooms()
{
    for (Room& room : rooms)
        room.enteredAt = -1;
}

/// He may be moving all the time, but he doesn't get out.
bool BotDriver::IsShutIn()
{
    if (bot.ForceStopVehicle() || waitForPlayer)
        ForgetRooms();
    const Vector3 place = GetVehicle().GetTransform().GetPosition();
    // A room is centred on his place again whenever he leaves it, so only staying inside uses up
    // its patience: 25 seconds within 10 metres, or 60 within 40. The search ends at the first
    // room that is used up, and the caller then forgets them all.
    return std::ranges::any_of(rooms, [&](Room& room) {
        if (room.enteredAt < 0 || Distance(place, room.middle) > room.radius)
        {
            room.middle = place;
            room.enteredAt = Time::now;
        }
        return Time::now - room.enteredAt > room.patience;
    });
}

/// Gunboats turn round before the beach: they would never get off it again.
bool BotDriver::IsOffshore() const
{
    constexpr float nearby = 15, seconds = 2; // metres
    const Vehicle& vehicle = GetVehicle();
    // The margin grows with the speed, to leave room for stopping: at 10 metres per second he ends
    // his path 35 metres before its last point.
    return vehicle.IsWatercraft() && vehicle.aiType == AiType::Roam &&
           Distance(vehicle.GetTransform().GetPosition(), bot.GetLastWaypoint()) <
               nearby + seconds * Length(vehicle.Velocity());
}

/// A boat runs aground before the place to which it was sent: the rest of the way leads over land.
bool BotDriver::IsAshore() const
{
    constexpr float ahead = 12, highest = 30, shallow = 0.5f; // metres
    const Vector3 place = bot.GetPointOnWay(ahead) + Vector3::up * highest;
    const auto ground = Physics::Raycast({place, -Vector3::up}, 2 * highest, Layer::Scenery);
    // Water less than half a metre deep counts as land, for the point tested lies that far above
    // the ground.
    return ground && !WaterLevel::IsInWater(ground->point + Vector3::up * shallow);
}

bool BotDriver::IsAfloat() const
{
    constexpr float draught = 0.5f; // metres
    return WaterLevel::IsInWater(GetVehicle().GetTransform().GetPosition() - Vector3::up * draught);
}

/// Gunboats stay on the water.
void BotDriver::Land()
{
    const Ref<Squad> squad = bot.squad;
    const bool isRoaming = GetVehicle().aiType == AiType::Roam;
    bot.EndPath();
    if (squad && squad->squadVehicle && !isRoaming)
        squad->ExitVehicle();
}

void BotDriver::GiveUpVehicle()
{
    GetVehicle().stuck = true;
    if (bot.squad)
        bot.squad->ContinueOnFoot();
}

/// Unless he was told to stay with it.
void BotDriver::LeaveStuckVehicle()
{
    ForgetRooms();
    GetVehicle().stuck = true;
    if (bot.isSquadLeader && bot.squad->allowAutoLeaveVehicle)
        bot.squad->ContinueOnFoot();
    else if (bot.IsOnPlayerSquad() && !GetVehicle().playerIsInside)
        bot.squad->PlayerOrderExitVehicle(GetVehicle());
}

void BotDriver::PushAntiStuckEvent()
{
    constexpr int MAX_RECENT_ANTI_STUCK_EVENTS = 2;
    constexpr float ANTI_STUCK_EVENT_LIFETIME = 30; // seconds
    // Three events within 30 seconds are put up with, and the fourth makes him leave. Each one is
    // forgotten after its own 30 seconds.
    if (recentAntiStuckEvents > MAX_RECENT_ANTI_STUCK_EVENTS)
    {
        LeaveStuckVehicle();
        recentAntiStuckEvents = 0;
        // Calls still waiting would each take one off the counter just set to zero and push it
        // below. The string must match the method's name.
        bot.CancelInvoke("PopAntiStuckEvent");
    }
    ++recentAntiStuckEvents;
    bot.Invoke("PopAntiStuckEvent", ANTI_STUCK_EVENT_LIFETIME);
}

void AiActorController::PopAntiStuckEvent()
{
    --driver->recentAntiStuckEvents;
}

bool AiActorController::Countermeasures()
{
    return isDriver && actor->seat->vehicle->IsBeingTrackedByMissile() &&
           driver->countermeasureReactAction.TrueDone();
}

Vector2 AiActorController::CarInput()
{
    return driver->input;
}
