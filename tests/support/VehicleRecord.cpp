/*
 * Follows the vehicles of a battle from a component that lives in the level. Update opens a
 * journey for each new vehicle and lets Watch bring it up to date until it has an end, while a
 * listener for deaths adds the kills. GetKinds sums the journeys up by kind and PrintTable lists
 * them one by one. Begin needs a running level, since Update reads the ActorManager.
 */
#include "support/VehicleRecord.h"

#include "battle/ActorManager.h"
#include "core/CalderscriptEvents.h"
#include "engine/scene/Register.h"
#include "soldiers/Fighter.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"
#include "vehicles/VehicleSpawner.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <set>

namespace
{
/// "Attack Helicopter(Clone)" is an attack-helicopter.
std::string GetKind(const Vehicle& vehicle)
{
    const std::string& name = vehicle.GetGameObject().name;
    // A name without a bracket is kept whole, because find then gives npos.
    std::string kind = name.substr(0, name.find('('));
    std::ranges::transform(kind, kind.begin(), [](char letter) {
        return letter == ' ' ? '-' : static_cast<char>(std::tolower(letter));
    });
    return kind;
}
} // namespace

VehicleRecord& VehicleRecord::Begin()
{
    Register<VehicleRecord>();
    auto& record = GameObject::Create("Vehicle record").AddComponent<VehicleRecord>();
    gameEvents.onActorDied.AddListener(
        record, [&record](const Ref<Fighter>& actor, const Ref<Fighter>& killer, bool isSilent) {
            // Silent deaths, killers on foot and kills within a team don't count.
            if (isSilent || !killer || !killer->seat || killer->team == actor->team)
                return;
            // A lookup with find opens no journey, so kills from turrets, which Update leaves out,
            // are dropped.
            if (const auto found = record.journeys.find(killer->seat->vehicle->GetId());
                found != record.journeys.end())
                ++found->second.kills;
        });
    return record;
}

void VehicleRecord::Update()
{
    for (const Ref<Vehicle>& vehicle : ActorManager::instance->vehicles)
    {
        if (vehicle->isTurret || journeys.contains(vehicle->GetId()))
            continue;
        Journey& journey = journeys[vehicle->GetId()];
        journey.vehicle = vehicle;
        // A vehicle without a spawner stands for its own, so that GetKinds can treat both alike.
        journey.spawner = vehicle->spawner ? vehicle->spawner->GetId() : vehicle->GetId();
        journey.kind = GetKind(*vehicle);
        journey.start = journey.place = vehicle->GetTransform().GetPosition();
    }
    for (auto& [id, journey] : journeys)
        if (journey.vehicle && journey.end.empty())
            Watch(*journey.vehicle, journey);
}

void VehicleRecord::Watch(const Vehicle& vehicle, Journey& journey)
{
    constexpr double afterwards = 20; // seconds in which its death counts, though the crew has jumped out
    const Vector3 place = vehicle.GetTransform().GetPosition();
    if (vehicle.AnySeatsTaken())
    {
        // A negative mannedAt means that nobody has sat in it yet, so beganAt keeps the time of
        // the first crew.
        if (journey.mannedAt < 0)
            journey.beganAt = Time::now;
        journey.mannedAt = Time::now;
        journey.seconds += Time::delta;
        journey.metres += Distance(place, journey.place);
        journey.highest = std::max(journey.highest, place.y - journey.start.y);
    }
    // The place moves on even while the vehicle is empty. If it is pushed 5 m without a crew,
    // those metres are not added when somebody gets in.
    journey.place = place;
    if (vehicle.stuck && !journey.isGivenUp)
    {
        journey.isGivenUp = true;
        journey.end = "given up";
    }
    else if (vehicle.dead)
    {
        // mannedAt is the last moment with a crew. If they jump out at 100 s, a wreck at 115 s is
        // a loss, but one at 125 s was left behind, as is one that was never manned.
        journey.isLost = journey.mannedAt >= 0 && Time::now - journey.mannedAt < afterwards;
        journey.end =
            vehicle.lastDamageSource ? "shot by " + Ref<Fighter>(vehicle.lastDamageSource)->name : "crashed";
        if (!journey.isLost)
            journey.end = "left behind";
    }
}

std::map<std::string, VehicleRecord::Kind> VehicleRecord::GetKinds() const
{
    std::map<std::string, Kind> kinds;
    // A first pass gathers the spawners that had a manned vehicle. If one has brought forth three
    // vehicles and only the second was driven, none of the three counts as waiting; if none was
    // driven, all three do.
    std::set<std::uint64_t> usedSpawners;
    for (const auto& [id, journey] : journeys)
        if (journey.mannedAt >= 0)
            usedSpawners.insert(journey.spawner);
    for (const auto& [id, journey] : journeys)
    {
        Kind& kind = kinds[journey.kind];
        kind.used += journey.mannedAt >= 0;
        kind.waiting += !usedSpawners.contains(journey.spawner);
        kind.kills += journey.kills;
        kind.lost += journey.isLost;
        kind.givenUp += journey.isGivenUp;
    }
    return kinds;
}

std::string VehicleRecord::PrintTable() const
{
    std::string table = fmt::format("{:<21}{:>6}{:>6}{:>7}{:>6}{:>6}  {}\n", "vehicle", "from", "for",
                                    "metres", "high", "kills", "last seen");
    for (const auto& [id, journey] : journeys)
        table += fmt::format("{:<21}{:>5.0f}s{:>5.0f}s{:>7.0f}{:>6.0f}{:>6}  {:.0f}, {:.0f}, {:.0f} {}\n",
                             journey.kind, journey.beganAt, journey.seconds, journey.metres, journey.highest,
                             journey.kills, journey.place.x, journey.place.y, journey.place.z, journey.end);
    return table;
}
