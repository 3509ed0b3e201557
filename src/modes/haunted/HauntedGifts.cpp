/*
 * Lays out what the player finds between waves: a weapon at the anomaly and an altar beside a way
 * to a neighbouring point. For the altar, ChooseAltarNeighbor picks the point, RequestAltar asks
 * for a path to it, and PlaceAltar does the rest when the path comes. Both gifts end up in
 * objectsToCleanupOnStart, which StartWave empties, the weapon one wave later than the altar.
 */
#include "ai/ways/PathfindingManager.h"
#include "ai/ways/SpawnPointNeighborManager.h"
#include "core/Extensions.h"
#include "engine/math/Random.h"
#include "engine/navigation/Seeker.h"
#include "engine/platform/Log.h"
#include "engine/scene/Instantiate.h"
#include "modes/haunted/SpookOpsMode.h"
#include "places/SpawnPoint.h"
#include "weapons/pickups/WeaponPickup.h"

#include <algorithm>
#include <cmath>

namespace
{
int GetPlaceInHands(WeaponSlot slot)
{
    return slot == WeaponSlot::Primary ? 0 : slot == WeaponSlot::Secondary ? 1 : 4;
}
} // namespace

void SpookOpsMode::SpawnPickup(const Wave& wave)
{
    // A weapon is handed over for removal only when the next one is laid, so the one found before
    // the second wave still lies there during it and goes when the third begins.
    objectsToCleanupOnStart.insert(objectsToCleanupOnStart.end(), activePickups.begin(), activePickups.end());
    const bool isPrimary = wave.pickup != PickupType::Secondary;
    std::vector<Ref<WeaponEntry>>& choice = wave.pickup == PickupType::Secondary      ? secondaryPickups
                                            : wave.pickup == PickupType::PrimaryEarly ? earlyPrimaryPickups
                                                                                      : latePrimaryPickups;
    GameObject& object =
        Instantiate(*pickupPrefab, {.position = FindSurface(currentSpawnPoint->GetSpawnPosition())});
    WeaponPickup& pickup = *object.FindInChildren<WeaponPickup>();
    pickup.entry = Random::Pick(choice);
    pickup.spareAmmoMultiplier = wave.ammo;
    pickup.affectSquadmates = isPrimary;
    pickup.slot = GetPlaceInHands(pickup.entry->slot);
    activePickups = {object};
}

/// None: nobody could walk there.
Ref<SpawnPoint> SpookOpsMode::ChooseAltarNeighbor() const
{
    const auto neighbors = SpawnPointNeighborManager::GetNeighborsIncludeDisabled(*currentSpawnPoint);
    const auto count = static_cast<int>(neighbors.size());
    // A random start and a walk around the ring try each neighbour once: of four, starting at 2,
    // the order is 2, 3, 0, 1.
    const int first = count ? Random::RangeInt(0, count) : 0;
    for (int i = 0; i < count; ++i)
        if (const Ref<SpawnPoint>& point = neighbors[(first + i) % count];
            SpawnPointNeighborManager::HasLandConnection(point, currentSpawnPoint))
            return point;
    Log("No connection found, cannot spawn altar");
    return {};
}

void SpookOpsMode::RequestAltar(const SpawnPoint& neighbor)
{
    seeker->onPath = [this](const Path& path) {
        // An empty path makes at() throw in PlaceAltar; that costs the altar and is logged.
        try
        {
            if (!path.HasFailed())
                PlaceAltar(path);
        }
        catch (const std::exception& error)
        {
            Log(std::string("Unable to spawn altar:") + error.what());
        }
    };
    seeker->StartPath(currentSpawnPoint->GetTransform().GetPosition(), neighbor.GetTransform().GetPosition(),
                      PathfindingManager::GetGraphMask(PathfindingBoxType::Infantry));
}

/// About half-way, beside the path and not on it.
void SpookOpsMode::PlaceAltar(const Path& path)
{
    const auto count = static_cast<float>(path.nodes.size());
    // For 21 nodes low is 6 and high 13, and an index from 6 to 12 is drawn.
    const int low = static_cast<int>(std::floor(0.3f * count)),
              high = static_cast<int>(std::ceil(0.6f * count)),
              index = low < high ? Random::RangeInt(low, high) : low;
    NavNode node = path.nodes.at(index);
    const Vector3 direction =
        ToGround(node.GetPosition() - path.nodes.at(std::max(0, index - 5)).GetPosition());
    std::vector<NavNode> aside = node.GetConnections();
    // If all that adjoins is a link or part of the path, the altar stands on the path's own node.
    std::erase_if(
        aside, [&](const NavNode& other) { return other.IsLink() || std::ranges::count(path.nodes, other); });
    if (!aside.empty())
        node = Random::Pick(aside);
    const Vector3 place = FindSurface(node.GetRandomPoint());
    // At index 0 both ends are the same node, so there is no direction to turn to.
    const Quaternion turn = direction == Vector3() ? Quaternion() : Quaternion::LookRotation(direction);
    objectsToCleanupOnStart.emplace_back(Instantiate(*altarPrefab, {.position = place, .rotation = turn}));
    ++altarsSpawned;
}
