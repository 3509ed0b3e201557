/*
 * Looks over all vehicles, bots and the player's own seat, and complains of what can't be right
 * there. Some faults count at once; others must last for a while, which is left to the gambler's
 * patience. Between looks it remembers where each vehicle last stopped, and the player's seat,
 * health and time of the last look, so that it can judge the moment at which he gets out.
 */
#include "chance/Traffic.h"

#include "chance/Gambler.h"
#include "chance/Walls.h"
#include "support/PlaysOn.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "core/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Time.h"
#include "player/FpsActorController.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

namespace
{
// The check is a template argument, so that each instance is a plain function without parameters,
// as the table below needs. Wrecks are passed over.
template <bool (*isSo)(const Vehicle&)>
bool IsAny()
{
    return std::ranges::any_of(ActorManager::instance->vehicles,
                               [](const Ref<Vehicle>& one) { return !one->dead && isSo(*one); });
}

bool IsBelowLand(const Vehicle& vehicle)
{
    return !vehicle.IsAircraft() && Walls::IsBelowLand(vehicle.GetTransform().GetPosition(), 1);
}

bool HangsInAir(const Vehicle& vehicle)
{
    // The ray starts a metre above the vehicle's origin and is 5 long, so ground up to 4 metres
    // below the origin still counts as support.
    const Vector3 middle = vehicle.GetTransform().GetPosition() + Vector3::up;
    return vehicle.IsLandcraft() && vehicle.IsStill() && !vehicle.IsInWater() &&
           !Physics::Raycast({middle, -Vector3::up}, 5, Layers::walkable);
}

bool IsDrivenUnderWater(const Vehicle& vehicle)
{
    return vehicle.IsFlooded() && vehicle.AnySeatsTaken();
}

Vector3 GetEye()
{
    return FpsActorController::instance->GetActiveCamera()->GetTransform().GetPosition();
}

// The number is how long a wrong must last before it is a complaint. The conditions that need a
// seat ask for it first.
const Gambler::Question<> wrongs[]{
    {"a vehicle is below the land", 3, IsAny<IsBelowLand>},
    {"a vehicle hangs in the air", 3, IsAny<HangsInAir>},
    {"somebody drives under water", 10, IsAny<IsDrivenUnderWater>},
    {"he drives with his eye below the land", 1,
     [] { return PlaysOn::GetSoldier().IsSeated() && Walls::IsBelowLand(GetEye(), 0.1f); }},
    {"he drives with his eye in a wall", 1,
     [] {
         return PlaysOn::GetSoldier().IsSeated() &&
                Physics::Check(Probe::Sphere(GetEye(), 0.05f), Layer::Scenery);
     }},
    {"somebody else sits on his seat", 0,
     [] {
         // An empty seat is wrong here too, since its occupant isn't the player either.
         const Fighter& soldier = PlaysOn::GetSoldier();
         return soldier.IsSeated() && soldier.seat->occupant != ActorManager::instance->player;
     }},
};

/// It is gone before he has got there. The player's comrades follow him in any case.
bool RunsAfterAircraft(const AiActorController& bot)
{
    const Fighter& soldier = *bot.actor;
    const Ref<Vehicle>& goal = bot.targetVehicle;
    // Comrades are left out because they go where he goes, whatever they seem to aim at.
    const bool followsPlayer = bot.squad && bot.squad->HasPlayerLeader();
    return !soldier.dead && !soldier.IsSeated() && !followsPlayer && goal && goal->IsAircraft() &&
           Length(goal->Velocity()) > 8 &&
           Distance(goal->GetTransform().GetPosition(), soldier.Position()) > 60;
}
} // namespace

void Traffic::LookAtSeats(Gambler& gambler, const Vehicle& vehicle)
{
    // Soldier and seat must point at each other. A seat brings at most one complaint, the first
    // that fits.
    for (const Ref<Seat>& seat : vehicle.seats)
        if (seat->occupant && seat->occupant->seat != seat)
            gambler.Complain("somebody has left his seat, and it still holds him");
        else if (seat->occupant && seat->occupant->dead)
            gambler.Complain("a dead man sits");
        else if (seat->occupant && vehicle.dead)
            gambler.Complain("somebody sits in a wreck");
}

/// Whoever sits in the back wants to get somewhere.
void Traffic::LookAtCrew(Gambler& gambler, const Vehicle& vehicle)
{
    constexpr float step = 3; // metres
    const Vector3 place = vehicle.GetTransform().GetPosition();
    // A vehicle seen for the first time gets an entry at the origin. The stop follows only after
    // more than 3 metres, so slow driving adds up: at 0.1 m/s the vehicle has moved after some 30
    // seconds, well within the 60 that are allowed.
    Vector3& stop = stops[vehicle.GetId()];
    const bool hasMoved = Distance(stop, place) > step;
    if (hasMoved)
        stop = place;
    const Ref<Squad> squad = vehicle.HasDriver() ? vehicle.GetDriverController().GetSquad() : Ref<Squad>();
    // Only a squad with an order that leads somewhere can be said to wait. Turrets can't drive,
    // and a squad led by the player waits for him.
    const bool hasGoal = squad && !squad->HasPlayerLeader() && !squad->isCarryingOutOrder && squad->order &&
                         squad->order->type != OrderType::Defend && !vehicle.isTurret;
    gambler.ComplainAfter(60, vehicle.playerIsInside ? "his driver waits" : "a crew waits",
                          hasGoal && !hasMoved, &vehicle);
}

/// He is let out close by, unharmed.
void Traffic::LookAtPlayer(Gambler& gambler)
{
    const Fighter& soldier = PlaysOn::GetSoldier();
    // All three are exchanged before anything is judged, so they are up to date even when he
    // hasn't got out.
    const Ref<Seat> former = std::exchange(seat, soldier.seat);
    const float formerHealth = std::exchange(health, soldier.health);
    const double pause = Time::realNow - std::exchange(lastLook, Time::realNow);
    // After a longer pause, he may have walked or been hurt since he left the seat, and neither
    // distance nor health would tell anything.
    if (former && !seat && !soldier.dead && !soldier.fallenOver && !former->vehicle->dead && pause < 0.2)
    {
        const Vehicle& vehicle = *former->vehicle;
        const float speed = Length(vehicle.Velocity()),
                    way = Distance(soldier.CenterPosition(), former->GetTransform().GetPosition());
        gambler.Note(fmt::format("is out of {} at {:.1f} m/s, {:.1f} m away", vehicle.name, speed, way));
        // The vehicle drives on for up to 0.2 seconds between two looks: at 20 m/s this allows 9 +
        // 4 = 13 metres.
        if (way > 9 + speed * 0.2f)
            gambler.Complain("he is let out far away");
        // If he had already lost health or the vehicle burns, the new loss may have another cause.
        const bool isUnderFire = formerHealth < soldier.maxHealth || vehicle.burning;
        if (speed < 1 && health < formerHealth - 5 && !isUnderFire)
            gambler.Complain("it hurts to get out");
    }
}

void Traffic::operator()(Gambler& gambler)
{
    // A look that is skipped here leaves the last time as it was, so a long gap also keeps
    // LookAtPlayer from judging.
    if (PlaysOn::IsOver() || Time::scale != 1) // his patience is measured in real time
        return;
    for (const Ref<Vehicle>& vehicle : ActorManager::instance->vehicles)
    {
        LookAtSeats(gambler, *vehicle);
        LookAtCrew(gambler, *vehicle);
    }
    for (const Ref<Actor>& actor : ActorManager::instance->actors)
        if (const Ref<AiActorController> bot =
                actor ? ActorManager::FindBot(*actor) : Ref<AiActorController>())
            gambler.ComplainAfter(15, "somebody runs after an aircraft", RunsAfterAircraft(*bot), &*actor);
    LookAtPlayer(gambler);
    gambler.Ask(wrongs);
}
