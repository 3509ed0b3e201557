/*
 * Prepares a level for the battle: judges how close its places lie, hands them all to the
 * defenders and draws tasks to put at some of them. Places that were not drawn for a task are
 * passed on to the search for the attackers' start. The distances have to be judged before the
 * tasks are drawn, because a tiny map offers one place fewer to them.
 */
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "core/Extensions.h"
#include "engine/math/Random.h"
#include "engine/platform/Log.h"
#include "modes/specops/AssassinateScenario.h"
#include "modes/specops/ClearScenario.h"
#include "modes/specops/DestroyScenario.h"
#include "modes/specops/ExfilHelicopter.h"
#include "modes/specops/SabotageScenario.h"
#include "modes/specops/SpecOpsMode.h"
#include "modes/specops/SpecOpsPatrol.h"
#include "places/CapturePoint.h"
#include "vehicles/VehicleSpawner.h"

#include <algorithm>

namespace
{
// The list must not be empty. RangeInt excludes its upper bound, so a list of four gives 0 to 3.
// The element is moved out before its slot is erased, which also works for unique_ptr.
template <class List>
auto TakeRandom(List& list)
{
    const auto place = list.begin() + Random::RangeInt(0, static_cast<int>(list.size()));
    auto taken = std::move(*place);
    list.erase(place);
    return taken;
}

// A spawner with a prefab of its own does not count, whatever type it names.
bool IsLightTransport(const VehicleSpawner& spawner)
{
    using enum VehicleSpawnType;
    const VehicleSpawnType type = spawner.typeToSpawn;
    return !spawner.prefab && (type == Jeep || type == Quad || type == Rhib);
}

/// Where something stands that is worth a charge; places with something big if there are any.
std::vector<Ref<SpawnPoint>> FindDestroySites()
{
    std::vector<Ref<SpawnPoint>> any, best;
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
    {
        const auto has = [&](bool onlyHighValue) {
            return std::ranges::any_of(point->vehicleSpawners, [&](const Ref<VehicleSpawner>& spawner) {
                return spawner->GetPrefab() &&
                       (!onlyHighValue || DestroyScenario::IsHighValueType(spawner->typeToSpawn));
            });
        };
        if (has(false))
            any.push_back(point);
        if (has(true))
            best.push_back(point);
    }
    return best.empty() ? any : best;
}
} // namespace

void SpecOpsMode::FindMapType()
{
    constexpr float USE_FLAG_SPAWN_MEDIAN_DISTANCE = 100;
    std::vector<float> distances;
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        for (const Ref<SpawnPoint>& neighbour : point->outgoingNeighbors)
            distances.push_back(Length(
                ToGround(point->GetTransform().GetPosition() - neighbour->GetTransform().GetPosition())));
    if (distances.empty())
    {
        Log(LogKind::Error, "No place of this level has a neighbour");
        return;
    }
    std::ranges::sort(distances);
    // With an even number the upper of the two middle values decides: 60, 80, 120 and 200 give
    // index 2, so 120, and the map is not tiny.
    tinyMap = distances.at(distances.size() / 2) < USE_FLAG_SPAWN_MEDIAN_DISTANCE;
}

void SpecOpsMode::CreateScenario()
{
    // All places become ghosts first, then ActivateScenario wakes those with a task; the other way
    // round would hide them again.
    InitializeSpawnPoints();
    FindAttackerSpawn(SpawnScenarios());
}

void SpecOpsMode::InitializeSpawnPoints()
{
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
    {
        point->SetOwner(defendingTeam, true);
        point->SetGhost(true);
        if (auto* const capturePoint = dynamic_cast<CapturePoint*>(&*point))
            capturePoint->canCapture = false;
        for (const Ref<VehicleSpawner>& spawner : point->vehicleSpawners)
        {
            spawner->respawnType = VehicleRespawnType::Never;
            // Changed before IsLightTransport is asked, so that these can pass as jeeps and stay
            // enabled.
            if (spawner->typeToSpawn == VehicleSpawnType::JeepMachineGun)
                spawner->typeToSpawn = VehicleSpawnType::Jeep;
            spawner->SetEnabled(IsLightTransport(*spawner));
        }
    }
}

SpecOpsMode::Points SpecOpsMode::SpawnScenarios()
{
    std::vector<std::unique_ptr<SpecOpsScenario>> candidates, later;
    candidates.push_back(std::make_unique<DestroyScenario>(*this));
    candidates.push_back(std::make_unique<AssassinateScenario>(*this));
    candidates.push_back(std::make_unique<ClearScenario>(*this));
    candidates.push_back(std::make_unique<SabotageScenario>(*this));

    Points pool = ActorManager::instance->spawnPoints;
    // A length of 2 asks for three tasks, but a tiny map with three places allows only 3 - 1 = 2.
    int wanted = std::min(std::max(CurrentBattle::GameParameters().gameLength, 0) + 1,
                          static_cast<int>(pool.size()) - tinyMap);
    for (int i = 0; i < wanted && !candidates.empty() && !pool.empty(); ++i)
    {
        std::unique_ptr<SpecOpsScenario> scenario = TakeRandom(candidates);
        // The destroy task depends on what stands at a place, so it picks its site at once while
        // the others wait for what remains. If it fails, one more draw makes up for it.
        if (!dynamic_cast<DestroyScenario*>(&*scenario))
            later.push_back(std::move(scenario));
        else if (!SpawnDestroyScenario(std::move(scenario), pool))
            ++wanted;
    }
    for (std::unique_ptr<SpecOpsScenario>& scenario : later)
        if (!pool.empty())
            ActivateScenario(std::move(scenario), *TakeRandom(pool));
    return pool;
}

bool SpecOpsMode::SpawnDestroyScenario(std::unique_ptr<SpecOpsScenario> scenario, Points& pool)
{
    Points sites = FindDestroySites();
    if (sites.empty())
        return false;
    const Ref<SpawnPoint> site = TakeRandom(sites);
    std::erase(pool, site);
    return ActivateScenario(std::move(scenario), *site);
}

bool SpecOpsMode::ActivateScenario(std::unique_ptr<SpecOpsScenario> scenario, SpawnPoint& spawn)
try
{
    // This may throw; until it returns, nothing is registered and the place is still a ghost.
    scenario->Initialize(spawn);
    spawn.SetGhost(false);
    scenarioAtSpawn[spawn] = *scenario;
    activeObjectives.emplace_back(*scenario);
    // Ownership moves last, since the lines above still need the pointer.
    activeScenarios.push_back(std::move(scenario));
    return true;
}
catch (const std::exception& error) // there are other tasks
{
    Log(LogKind::Warning, "A task at " + spawn.shortName + " was left out: " + error.what());
    return false;
}
