/*
 * Chooses where the attackers start and which way they face, and lists landing zones.
 * FindAttackerSpawn() gathers candidates, pushes them away from all places over several rounds,
 * drops the wet ones and takes the one whose distance to the nearest task scores best.
 * InitializeAttackerSpawn() stores the position and turns it towards that task, then
 * FindRoomForArrival() adjusts the rotation and decides on the intro cutscene. The tasks in
 * activeScenarios have to be there beforehand, because both the score and the facing rest on them.
 */
#include "ai/squads/Squad.h"
#include "ai/ways/PathfindingManager.h"
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "core/Layers.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "level/WaterLevel.h"
#include "modes/specops/ExfilHelicopter.h"
#include "modes/specops/SpecOpsMode.h"
#include "modes/specops/SpecOpsPatrol.h"
#include "modes/specops/SpecOpsScenario.h"
#include "places/SpawnPoint.h"

#include <algorithm>

namespace
{
constexpr float nearestDrop = 200, farthestDrop = 300; // metres from the next task
constexpr std::uint32_t dryTags =
    ~(1u << PathfindingManager::SHALLOW_WATER_TAG | 1u << PathfindingManager::UNDERWATER_TAG);

bool IsDryLand(const Vector3& position)
{
    // The ray reaches from 5 above to 15 below. A position with no ground in that span counts as
    // not dry.
    const auto ground = Physics::Raycast({position + Vector3{0, 5, 0}, -Vector3::up}, 20, Layers::walkable);
    return ground && !WaterLevel::IsInWater(ground->point);
}
} // namespace

/// 1 between the two, falling off to both sides.
float SpecOpsMode::GetOptimizedDistanceScore(float distance, float minDistance, float maxDistance)
{
    // With 200 and 300, the score is 0 up to 100, 0.5 at 150 and 1 from 200 to 300. Then it sinks
    // slowly, to 0.5 at 1650 and 0 at 3000, so being too close costs far more than being too far.
    return Clamp01((distance - minDistance / 2) / (minDistance / 2)) -
           Clamp01((distance - maxDistance) / (9 * maxDistance));
}

void SpecOpsMode::FindAttackerSpawn(const Points& availableSpawns)
{
    if (!tinyMap)
    {
        std::vector<Vector3> candidates = GetInsertionCandidates(availableSpawns);
        constexpr int ATTACKER_SPAWN_OPTIMIZATION_ITERATIONS = 8;
        // One round may push a candidate towards another place, so the pushing is repeated and the
        // positions settle step by step.
        for (int i = 0; i < ATTACKER_SPAWN_OPTIMIZATION_ITERATIONS; ++i)
            std::ranges::transform(candidates, candidates.begin(),
                                   [&](const Vector3& candidate) { return SpreadFromSpawns(candidate); });
        std::erase_if(candidates, [](const Vector3& candidate) { return !IsDryLand(candidate); });
        const auto best = std::ranges::max_element(candidates, {}, [&](const Vector3& candidate) {
            return GetOptimizedDistanceScore(GetDistanceToScenario(candidate), nearestDrop, farthestDrop);
        });
        if (best != candidates.end())
        {
            // The candidate lies on the navigation mesh, so this looks for the real ground within
            // 2.5 above or below it.
            const auto ground =
                Physics::Raycast({*best + Vector3{0, 2.5f, 0}, -Vector3::up}, 5, Layers::walkable);
            return InitializeAttackerSpawn(ground ? ground->point : *best);
        }
    }
    // Reached on tiny maps, or when no candidate stayed dry. If no places are available, any place
    // on the map will do.
    const Points& places = availableSpawns.empty() ? ActorManager::instance->spawnPoints : availableSpawns;
    InitializeAttackerSpawn(Random::Pick(places)->GetSpawnPosition());
}

std::vector<Vector3> SpecOpsMode::GetInsertionCandidates(const Points& availableSpawns) const
{
    constexpr int tries = 3;
    std::vector<Vector3> candidates;
    const auto addLandingZone = [&](const SpawnPoint& spawn) {
        if (spawn.HasAnyLandingZone())
            candidates.push_back(spawn.GetLandingZone());
    };
    for (const Ref<SpawnPoint>& spawn : availableSpawns)
    {
        // Several random positions for each place give the rounds of pushing different starting
        // points.
        for (int i = 0; i < tries; ++i)
            candidates.push_back(spawn->RandomPatrolPosition());
        addLandingZone(*spawn);
    }
    for (const auto& scenario : activeScenarios)
        addLandingZone(*scenario->spawn);
    return candidates;
}

/// Away from all places, and twice as much from those with a task.
Vector3 SpecOpsMode::SpreadFromSpawns(const Vector3& candidate) const
{
    Vector3 moved = candidate;
    for (const Ref<SpawnPoint>& spawn : ActorManager::instance->spawnPoints)
    {
        const Vector3 away = ToGround(candidate - spawn->GetTransform().GetPosition());
        const float weight = scenarioAtSpawn.contains(spawn) ? 1 : 0.5f;
        // Only places closer than 200 push, and the closer the harder. From 100 away, one with a
        // task pushes by 30 to 70 and another by 15 to 35. The distance is taken from the unmoved
        // candidate, so earlier pushes don't change later ones.
        const float push = weight * (nearestDrop - Length(away)) * Random::Range(0.3f, 0.7f);
        if (push > 0)
            moved += Normalize(away) * push;
    }
    // Brings the moved point back to where infantry can walk, leaving out nodes tagged as water.
    const NavNode node = PathfindingManager::FindClosestNode(moved, PathfindingBoxType::Infantry, dryTags);
    return node ? node.GetPosition() : moved;
}

float SpecOpsMode::GetDistanceToScenario(const Vector3& position) const
{
    // Stays this large when there are no tasks, which gives all candidates the same score of 0.
    float distance = 999999;
    for (const auto& scenario : activeScenarios)
        distance =
            std::min(distance, Length(ToGround(scenario->spawn->GetTransform().GetPosition() - position)));
    return distance;
}

void SpecOpsMode::InitializeAttackerSpawn(const Vector3& position)
{
    attackerSpawnPosition = position;
    const auto nearest = std::ranges::min_element(activeScenarios, {}, [&](const auto& scenario) {
        return Length(scenario->spawn->GetTransform().GetPosition() - position);
    });
    const Vector3 goal =
        nearest == activeScenarios.end() ? Vector3() : (*nearest)->spawn->GetTransform().GetPosition();
    attackerSpawnRotation = Quaternion::LookRotation(ToGround(goal - position));
    // Needs both the position and the rotation set above.
    FindRoomForArrival();
}

/// Where a helicopter can come down in front of the camera, at most a little to the side.
void SpecOpsMode::FindRoomForArrival()
{
    // Offsets and half sizes of the space the arrival takes up, relative to the spawn. The lowest
    // box begins 1.5 above it, so level ground doesn't get in the way.
    constexpr std::array<BoxCheckValues, 5> INTRO_BOX_CHECKS{{{{0, 6, 15}, {2, 2, 10}},
                                                              {{0, 4.5f, 2}, {3, 2, 3}},
                                                              {{0, 6, 6}, {8, 1, 4}},
                                                              {{0, 3.5f, -2}, {2, 2, 3}},
                                                              {{-2, 4, -4}, {2, 2, 2}}}};
    constexpr int BOX_CHECK_ITERATIONS = 16, wholeSquad = 4;
    constexpr float turn = 8.75f; // degrees
    const float wished = attackerSpawnRotation.GetEuler().y;
    canPlayIntroCutscene = false;
    for (int i = 0; i < BOX_CHECK_ITERATIONS && !canPlayIntroCutscene; ++i)
    {
        // Swings to alternate sides, further each time: 0, 8.75, -17.5, 26.25 and so on up to
        // 131.25 degrees. The first free facing is thus one of the closest to the wished one.
        const auto turned = static_cast<float>(i % 2 ? i : -i) * turn;
        const Quaternion facing = Quaternion::Euler({0, wished + turned, 0});
        if (std::ranges::any_of(INTRO_BOX_CHECKS, [&](const BoxCheckValues& box) {
                return Physics::Check(
                    Probe::Box(attackerSpawnPosition + facing * box.offset, box.halfScale, facing),
                    Layers::walkable);
            }))
            continue;
        // If no facing is free, the rotation keeps pointing at the task.
        attackerSpawnRotation = facing;
        canPlayIntroCutscene = true;
    }
    // The facing found above is kept even when the squad isn't four strong and the cutscene is
    // left out.
    canPlayIntroCutscene = canPlayIntroCutscene && nAttackers == wholeSquad;
}

std::vector<std::pair<Vector3, Ref<SpawnPoint>>> SpecOpsMode::GetHelicopterLandingZones() const
{
    std::vector<std::pair<Vector3, Ref<SpawnPoint>>> zones;
    // Places without a landing zone are left out, so the list may be empty.
    for (const Ref<SpawnPoint>& spawn : ActorManager::instance->spawnPoints)
        if (spawn->HasAnyLandingZone())
            zones.emplace_back(spawn->GetLandingZone(), spawn);
    return zones;
}
