/*
 * Puts a player into vehicles in random battles and lets him drive, crash and shoot while checks
 * look on. Each ride begins in GetIn, which finds or spawns a vehicle through Choose and Bring,
 * lets one of the companies gather around it, and seats him if it is still fit to use. After that
 * come random driving, a TestDrive and ordinary play. Since time passes between these steps, the
 * vehicle may be lost or the battle over at each of them, and so both are asked again and again.
 */
#include "chance/Fumbling.h"
#include "chance/Lies.h"
#include "chance/TestDrive.h"
#include "chance/Traffic.h"
#include "chance/Walls.h"
#include "support/PlayedLevel.h"
#include "support/PlaysOn.h"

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
#include "vehicles/Vehicle.h"
#include "vehicles/VehicleSpawner.h"

#include <fmt/format.h>

#include <algorithm>

namespace
{
/// On land or water near a place that is fought for, or close to whatever stands there.
Ref<Vehicle> Bring(Gambler& gambler, const Vector3& middle, float reach)
{
    // The type is drawn once and kept for all 200 tries, so a boat on dry land ends with an empty
    // Ref, and the caller has to ask again.
    const auto type = static_cast<VehicleSpawnType>(gambler.Below(vehicleSpawnTypes));
    const Vehicle& kind = VehicleSpawner::GetPrefab(0, type)->GetComponent<Vehicle>();
    const Quaternion turn = gambler.AnyHeading();
    for (int tries = 0; tries < 200; ++tries)
    {
        const Vector3 sky = middle + gambler.AnyWay({reach, 0, reach}) + Vector3{0, 200, 0};
        // From 200 above the middle, a ray of 400 reaches just as far below it. Roofs, bridges and
        // slopes steeper than about 26 degrees are refused.
        const auto ground = Physics::Raycast({sky, -Vector3::up}, 400, Layers::walkable);
        if (!ground || !ground->collider->FindComponent<Terrain>() || ground->normal.y < 0.9f)
            continue;
        // Negative on dry land, and -1 where a level has no water at all. Boats need 1.5 of it,
        // amphibious vehicles take either, and the rest stay dry.
        const float depth = WaterLevel::instance ? WaterLevel::GetHeight() - ground->point.y : -1;
        if (kind.IsWatercraft() ? depth < 1.5f : depth > 0 && !kind.IsAmphibious())
            continue;
        // Measured from the water's surface if there is some: over ground at -2 and water at 0 it
        // is spawned at 0.4, not at the bottom.
        const Vector3 place = ground->point + Vector3{0, std::max(depth, 0.0f) + 0.4f, 0};
        const Vector3 half{kind.avoidanceSize.x / 2, 0.7f, kind.avoidanceSize.y / 2 + 2}; // it can get away
        // The box reaches from 0.7 to 2.1 above the place, so low bumps in the ground don't count
        // as obstacles.
        if (!Physics::Check(Probe::Box(place + Vector3{0, 1.4f, 0}, half, turn), Layers::solid))
            return VehicleSpawner::SpawnVehicleAt(place, turn, 0, type);
    }
    return {};
}

Vehicle& Choose(Gambler& gambler)
{
    // A copy, for the manager's own list must not lose the vehicles that are sorted out here.
    std::vector<Ref<Vehicle>> all = ActorManager::instance->vehicles;
    std::erase_if(all, [](const Ref<Vehicle>& one) {
        return one->dead || one->isLocked || one->IsHeldByEnemyOf(PlaysOn::GetSoldier().team);
    });
    if (!all.empty() && gambler.Is(0.4f))
        return *gambler.AnyOf(all);
    // Goes on until something could be placed. Each round draws a new type and a new spot, so a
    // type that doesn't fit this level doesn't hold it up.
    for (;;)
    {
        const Vector3 busy = gambler.AnyOf(ActorManager::instance->spawnPoints)->GetTransform().GetPosition();
        if (const Ref<Vehicle> vehicle = gambler.Is(0.3f) ? Bring(gambler, Walls::FindFooting(gambler), 20)
                                                          : Bring(gambler, busy, 150))
            return *vehicle;
    }
}

/// Some soldiers who stand beside it, and get in if it is theirs.
void AddSquad(Gambler& gambler, Vehicle& vehicle, int team, const Ref<Vehicle>& theirs)
{
    Squad::Members members;
    Vector3 place = vehicle.GetTransform().GetPosition() + Vector3{4, 2, 0};
    // One to four of them, 2 apart, so that they don't stand inside each other.
    for (int soldiers = gambler.Below(4); soldiers >= 0; --soldiers, place.z += 2)
        members.push_back(TestLevel::AddSoldier(team, place).controller);
    new Squad(members, {}, {}, theirs, 0);
}

// Who or what is near the vehicle when he gets there. Each function is called after the vehicle
// has settled, and those that wait for a crew let the battle run on, so GetIn has to look at
// everything again afterwards.
const struct
{
    const char* name;
    void (*bring)(Gambler&, Vehicle&);
} companies[]{
    {"nobody", [](Gambler&, Vehicle&) {}},
    {"his squad",
     [](Gambler& he, Vehicle& vehicle) {
         AddSquad(he, vehicle, PlaysOn::GetSoldier().team, {});
         // The squad just made is the last in the team's list, which is how it is found here. He
         // may have no squad it could join.
         if (const Ref<Squad>& squad = FpsActorController::instance->playerSquad)
             ActorManager::GetSquadsOnTeam(PlaysOn::GetSoldier().team).back()->JoinSquad(*squad);
     }},
    {"a crew that takes him along",
     [](Gambler& he, Vehicle& vehicle) {
         AddSquad(he, vehicle, PlaysOn::GetSoldier().team, vehicle);
         he.Run(he.Between(0, 8));
     }},
    {"enemies",
     [](Gambler& he, Vehicle& vehicle) { AddSquad(he, vehicle, 1 - PlaysOn::GetSoldier().team, {}); }},
    {"a crew that he robs",
     [](Gambler& he, Vehicle& vehicle) {
         // The enemies get up to 4 seconds to climb in. Whoever sits there by then dies, and he
         // can take a vehicle that was theirs a moment ago.
         AddSquad(he, vehicle, 1 - PlaysOn::GetSoldier().team, vehicle);
         he.Run(he.Between(0, 4));
         for (const Ref<Seat>& seat : vehicle.seats)
             if (seat->occupant)
                 seat->occupant->KillSilently();
     }},
    {"another vehicle",
     [](Gambler& he, Vehicle& vehicle) {
         if (const Ref<Vehicle> other = Bring(he, vehicle.GetTransform().GetPosition(), 25))
             AddSquad(he, *other, he.Below(2), other);
     }},
    {"a wreck",
     [](Gambler& he, Vehicle& vehicle) {
         if (const Ref<Vehicle> other = Bring(he, vehicle.GetTransform().GetPosition(), 12))
             other->Die({});
     }},
};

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
    // Held as a Ref, since the vehicle can be destroyed during the second it settles or while the
    // company arrives. The checks below rely on that.
    const Ref<Vehicle> vehicle = Choose(gambler);
    const auto& [company, bring] = gambler.AnyOf(companies);
    gambler.Note(fmt::format("finds {} with {}", vehicle->name, company),
                 vehicle->GetTransform().GetPosition());
    gambler.Run(1); // it settles
    if (vehicle && !PlaysOn::IsOver())
        bring(gambler, *vehicle);
    // An upward axis below 0.3 means that it is tipped by more than about 72 degrees: nobody could
    // drive it away.
    if (PlaysOn::IsOver() || !vehicle || vehicle->dead || vehicle->GetTransform().GetUp().y < 0.3f)
        return;
    // The driver's seat in six of ten cases, and sometimes by the second draw, too.
    const int seat = gambler.Is(0.6f) ? 0 : gambler.Below(static_cast<int>(vehicle->seats.size()));
    const Ref<Seat> free = vehicle->GetEmptySeat(false);
    // He rides along just where somebody else drives and a seat is free, for up to 150 seconds.
    // Otherwise he takes the seat drawn above, even if somebody is in it.
    const bool isPassenger = vehicle->HasDriver() && free && gambler.Is(0.7f);
    gambler.Note(isPassenger ? "rides along" : fmt::format("takes seat {}", seat));
    PlaysOn::GetSoldier().EnterSeat(isPassenger ? free : vehicle->seats.at(seat), true);
    if (isPassenger)
        gambler.Run(gambler.Between(0, 150));
    else if (vehicle->IsAircraft() && gambler.Is(0.5f))
        LiftOff(gambler, *vehicle);
}

constexpr KeyCode places[]{KeyCode::F1, KeyCode::F2, KeyCode::F3, KeyCode::F4, KeyCode::T, KeyCode::F};

void HitVehicle(Gambler& gambler)
{
    // He may have died or got out since he began to drive, and then there is no seat to find the
    // vehicle by.
    if (!PlaysOn::Lives() || !PlaysOn::GetSoldier().IsSeated())
        return;
    gambler.Note("is hit");
    Vehicle& vehicle = *PlaysOn::GetSoldier().seat->vehicle;
    // At most 60% of full health, such as 600 of 1000, so he often has to go on with a damaged
    // one.
    vehicle.Damage({}, vehicle.maxHealth * gambler.Between(0, 0.6f));
}

// The first numbers are weights: W has 20 of 41, so he gets somewhere about half the time instead
// of dithering on the spot.
const std::vector<Gambler::Whim> driving{
    {20, [](Gambler& he) { he.Hold(KeyCode::W, he.Between(0, 8)); }},
    {5, [](Gambler& he) { he.Hold(KeyCode::S, he.Between(0, 4)); }},
    {6, [](Gambler& he) { he.Hold(he.Is(0.5f) ? KeyCode::A : KeyCode::D, he.Between(0, 2)); }},
    {3, Fumbling::LookAround},
    {3, [](Gambler& he) { he.Hold(KeyCode::Mouse0, he.Between(0, 2)); }},
    {2, [](Gambler& he) { he.Hold(he.AnyOf(places), 0.05f); }},
    {1, HitVehicle},
    {1, [](Gambler& he) { Fumbling::Fumble(he, 2); }}};

} // namespace

TEST(Chance, AtWheels)
{
    PlayRounds(60, [](Gambler& gambler) {
        GameModeParameters parameters = PlayedLevel::GetPlayedParameters();
        parameters.noVehicles = parameters.noTurrets = false;
        parameters.actorCount = gambler.Below(40);
        parameters.balance = 0.5f;
        const TestLevel level(Fumbling::ChooseLevel(gambler), parameters);
        PlaysOn::GoOn();
        // Set anew for each round, so what Walls and Traffic have noted in one level isn't held
        // against the next.
        gambler.looks = {LookForLies, Walls(), Traffic()};
        for (int rides = 0; rides < 2 && !PlaysOn::IsOver(); ++rides)
        {
            if (PlaysOn::Lives())
                GetIn(gambler);
            gambler.Follow(driving, gambler.Between(2, 20));
            TestDrive(gambler);
            Fumbling::Play(gambler);
        }
    });
}
