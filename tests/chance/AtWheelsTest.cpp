#include "chance/Fumbling.h"
#include "chance/Truth.h"
#include "chance/Walls.h"
#include "support/PlayedLevel.h"
#include "support/PlaysOn.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "battle/GameModeParameters.h"
#include "core/Extensions.h"
#include "core/Layers.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Transform.h"
#include "level/WaterLevel.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "soldiers/TargetType.h"
#include "vehicles/Vehicle.h"
#include "vehicles/VehicleSpawner.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

namespace
{
Fighter& GetSoldier()
{
    return *ActorManager::instance->player;
}

/// Somewhere about the places that are fought for: on land or water, often close to a wall.
Ref<Vehicle> BringOne(Gambler& gambler)
{
    const auto type = static_cast<VehicleSpawnType>(gambler.Below(vehicleSpawnTypes));
    const Vehicle& kind = VehicleSpawner::GetPrefab(0, type)->GetComponent<Vehicle>();
    const Quaternion turn = Quaternion::Euler({0, gambler.Between(0, 360), 0});
    for (int tries = 0; tries < 1000; ++tries)
    {
        const Vector3 point =
            gambler.AnyOf(ActorManager::instance->spawnPoints)->GetTransform().GetPosition();
        const Vector3 sky = point + Vector3{gambler.Between(-150, 150), 200, gambler.Between(-150, 150)};
        const auto ground = Physics::Raycast({sky, -Vector3::up}, 400, Layers::walkable);
        if (!ground || !ground->collider->FindComponent<Terrain>() || ground->normal.y < 0.9f)
            continue;
        const float depth = WaterLevel::instance ? WaterLevel::GetHeight() - ground->point.y : -1;
        if (kind.IsWatercraft() ? depth < 1.5f : depth > 0)
            continue;
        const Vector3 place = ground->point + Vector3{0, std::max(depth, 0.0f) + 0.4f, 0};
        const Vector3 half{kind.avoidanceSize.x / 2, 0.7f, kind.avoidanceSize.y / 2};
        if (!Physics::Check(Probe::Box(place + Vector3{0, 1.4f, 0}, half, turn), Layers::solid))
            return VehicleSpawner::SpawnVehicleAt(place, turn, 0, type);
    }
    return {};
}

Ref<Vehicle> ChooseOne(Gambler& gambler)
{
    std::vector<Ref<Vehicle>> all = ActorManager::instance->vehicles;
    std::erase_if(all, [](const Ref<Vehicle>& one) {
        return one->dead || one->isLocked || one->IsHeldByEnemyOf(GetSoldier().team);
    });
    return all.empty() || gambler.Is(0.6f) ? BringOne(gambler) : gambler.AnyOf(all);
}

/// Not every place has a runway.
void LiftOff(Gambler& gambler, const Vehicle& vehicle)
{
    gambler.Note("is in the air");
    Transform& body = vehicle.GetTransform();
    body.SetPosition(body.GetPosition() + Vector3{0, gambler.Between(20, 150), 0});
    vehicle.rigidbody->SetVelocity(body.GetForward() * gambler.Between(0, 60));
}

void GetIn(Gambler& gambler)
{
    const Ref<Vehicle> vehicle = ChooseOne(gambler);
    if (!vehicle)
        return;
    const Vector3 place = vehicle->GetTransform().GetPosition();
    gambler.Run(1); // it settles
    if (PlaysOn::IsOver() || !vehicle)
        return;
    for (int comrades = gambler.Is(0.4f) ? gambler.Below(4) : 0; comrades > 0; --comrades)
        if (const Ref<Squad>& squad = FpsActorController::instance->playerSquad)
            TestLevel::AddSoldier(GetSoldier().team, place + Vector3{4, 2, static_cast<float>(comrades * 2)})
                .controller->ChangeToSquad(*squad);
    const int seat = gambler.Is(0.6f) ? 0 : gambler.Below(static_cast<int>(vehicle->seats.size()));
    gambler.Note(fmt::format("gets into seat {} of {} at {:.1f}, {:.1f}, {:.1f}", seat, vehicle->name,
                             place.x, place.y, place.z));
    GetSoldier().EnterSeat(vehicle->seats.at(seat), true);
    if (vehicle->IsAircraft() && gambler.Is(0.5f))
        LiftOff(gambler, *vehicle);
}

constexpr KeyCode places[]{KeyCode::F1, KeyCode::F2, KeyCode::F3, KeyCode::F4, KeyCode::T};

void HitVehicle(Gambler& gambler)
{
    if (PlaysOn::IsOver() || !GetSoldier().IsSeated())
        return;
    gambler.Note("is hit");
    Vehicle& vehicle = *GetSoldier().seat->vehicle;
    vehicle.Damage({}, vehicle.maxHealth * gambler.Between(0, 0.6f));
}

const std::vector<Gambler::Whim> driving{
    {20, [](Gambler& he) { he.Hold(KeyCode::W, he.Between(0, 8)); }},
    {5, [](Gambler& he) { he.Hold(KeyCode::S, he.Between(0, 4)); }},
    {6, [](Gambler& he) { he.Hold(he.Is(0.5f) ? KeyCode::A : KeyCode::D, he.Between(0, 2)); }},
    {2, [](Gambler& he) { he.Hold(he.AnyOf(places), 0.05f); }},
    {1, HitVehicle},
    {1, [](Gambler& he) { he.Follow(Fumbling::WithAnyDevice(he), 2); }}};

bool IsAtWheel(const Ref<Vehicle>& vehicle)
{
    return !PlaysOn::IsOver() && vehicle && GetSoldier().seat == vehicle->seats[0] && !vehicle->burning &&
           !vehicle->dead && vehicle->GetTransform().GetUp().y > 0.95f;
}

bool DrivesOnLand(const Ref<Vehicle>& vehicle)
{
    return IsAtWheel(vehicle) && vehicle->IsLandcraft() && !vehicle->IsInWater();
}

bool CanGo(const Ref<Vehicle>& vehicle)
{
    return DrivesOnLand(vehicle) ||
           (IsAtWheel(vehicle) && (vehicle->IsWatercraft() || vehicle->targetType == TargetType::Air));
}

/// On a slope it rolls, as fast as its tyres allow.
bool StandsStill(Gambler& gambler, const Ref<Vehicle>& vehicle)
{
    const auto rolls = [&] {
        return DrivesOnLand(vehicle) &&
               Length(vehicle->Velocity()) > 0.5f + 25 * Length(ToGround(vehicle->GetTransform().GetUp()));
    };
    for (int seconds = 0; seconds < 15 && rolls(); ++seconds)
        gambler.Run(1);
    return !rolls();
}

bool Obeys(Gambler& gambler, const Ref<Vehicle>& vehicle)
{
    for (const KeyCode turn : {KeyCode::None, KeyCode::A, KeyCode::D}) // something may stand there
        for (const KeyCode way : {KeyCode::W, KeyCode::S})
        {
            const Vector3 start = vehicle->GetTransform().GetPosition();
            gambler.Hold(turn, 2);
            gambler.Hold(way, 2);
            gambler.Run(2);
            if (!CanGo(vehicle) || Distance(start, vehicle->GetTransform().GetPosition()) > 1)
                return true;
        }
    return false;
}

const struct
{
    const char* fault;
    bool (*isFine)(Gambler&, const Ref<Vehicle>&);
} questions[]{{"it doesn't stand still", StandsStill}, {"it doesn't go where he steers", Obeys}};

/// He closes what is open, and asks what a driver asks.
void TryOut(Gambler& gambler)
{
    gambler.LetGo();
    if (!PlaysOn::IsOver())
        PlaysOn::GoOn();
    for (const auto& [fault, isFine] : questions)
    {
        if (PlaysOn::IsOver() || !GetSoldier().IsSeated())
            return;
        const Ref<Vehicle> vehicle = GetSoldier().seat->vehicle;
        if (CanGo(vehicle) && !isFine(gambler, vehicle))
        {
            const Vector3 place = vehicle->GetTransform().GetPosition();
            gambler.Note(fmt::format("is at {:.1f}, {:.1f}, {:.1f}", place.x, place.y, place.z));
            gambler.Complain(vehicle->name + ": " + fault);
        }
    }
}

/// Looks at everything that has seats, and at those who sit there.
class Traffic
{
public:
    void operator()(Gambler& gambler);

private:
    static void LookAtSeats(Gambler& gambler, const Vehicle& vehicle);
    void LookAtCrew(Gambler& gambler, const Vehicle& vehicle);
    void LookAtBot(Gambler& gambler, const AiActorController& bot);

    struct Stop
    {
        Vector3 place;
        double since = 0;
    };
    std::map<std::uint64_t, Stop> stops;    // by vehicle
    std::map<std::uint64_t, double> chases; // by soldier: since when
};

void Traffic::LookAtSeats(Gambler& gambler, const Vehicle& vehicle)
{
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
    constexpr float step = 3, longest = 60; // metres, seconds
    const Vector3 place = vehicle.GetTransform().GetPosition();
    Stop& stop = stops[vehicle.GetId()];
    const Ref<Squad> squad = vehicle.HasDriver() ? vehicle.GetDriverController().GetSquad() : Ref<Squad>();
    const bool hasGoal = squad && !squad->HasPlayerLeader() && !squad->isCarryingOutOrder && squad->order &&
                         squad->order->type != OrderType::Defend && !vehicle.isTurret;
    if (!hasGoal || Distance(stop.place, place) > step)
        stop = {place, Time::now};
    else if (Time::now - stop.since > longest)
    {
        gambler.Note(fmt::format("sees {} at {:.1f}, {:.1f}, {:.1f}: {}", vehicle.name, place.x, place.y,
                                 place.z, squad->CurrentOrderString()));
        gambler.Complain(vehicle.playerIsInside ? "his driver waits" : "a crew waits");
        stop.since = infinity;
    }
}

/// It is gone before he has got there. The player's comrades follow him in any case.
void Traffic::LookAtBot(Gambler& gambler, const AiActorController& bot)
{
    constexpr float longest = 15; // seconds
    const Fighter& soldier = *bot.actor;
    const Ref<Vehicle>& goal = bot.targetVehicle;
    double& chase = chases.try_emplace(bot.GetId(), Time::now).first->second;
    const bool followsPlayer = bot.squad && bot.squad->HasPlayerLeader();
    if (soldier.dead || soldier.IsSeated() || followsPlayer || !goal || !goal->IsAircraft() ||
        Length(goal->Velocity()) < 8 || Distance(goal->GetTransform().GetPosition(), soldier.Position()) < 60)
        chase = Time::now;
    else if (Time::now - chase > longest)
    {
        gambler.Note(fmt::format("sees {} run after {}", soldier.name, goal->name));
        gambler.Complain("somebody runs after an aircraft");
        chase = Time::now + 600;
    }
}

void Traffic::operator()(Gambler& gambler)
{
    if (PlaysOn::IsOver())
        return;
    for (const Ref<Vehicle>& vehicle : ActorManager::instance->vehicles)
    {
        LookAtSeats(gambler, *vehicle);
        LookAtCrew(gambler, *vehicle);
    }
    for (const Ref<Actor>& actor : ActorManager::instance->actors)
        if (const Ref<AiActorController> bot =
                actor ? ActorManager::FindBot(*actor) : Ref<AiActorController>())
            LookAtBot(gambler, *bot);
    const Fighter& soldier = GetSoldier();
    gambler.ComplainAfter(0, "somebody else sits on his seat",
                          soldier.IsSeated() && soldier.seat->occupant != ActorManager::instance->player);
}
} // namespace

TEST(Chance, AtWheels)
{
    PlayRounds(60, [](Gambler& gambler) {
        constexpr const char* levels[]{"outpost", "island", "coastline", "highland", "city"};
        gambler.situation = gambler.AnyOf(levels);
        GameModeParameters parameters = PlayedLevel::GetPlayedParameters();
        parameters.noVehicles = parameters.noTurrets = false;
        parameters.actorCount = gambler.Below(40);
        parameters.balance = 0.5f;
        const TestLevel level(gambler.situation, parameters);
        PlaysOn::GoOn();
        gambler.look = [walls = Walls(), traffic = Traffic()](Gambler& he) mutable {
            LookForLies(he);
            walls(he);
            traffic(he);
        };
        for (int rides = 0; rides < 3 && !PlaysOn::IsOver(); ++rides)
        {
            if (!GetSoldier().dead)
                GetIn(gambler);
            gambler.Follow(driving, gambler.Between(2, 20));
            TryOut(gambler);
            Fumbling::Play(gambler);
        }
    });
}
