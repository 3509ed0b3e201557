/*
 * Keeps what belongs to one spawn point and hands out positions in it. Awake settles the markers
 * and counts them; that count decides later whether positions come from markers or are made up on
 * the ground. Start adds the order point for the squad, and SetOwner carries a change of hands to
 * it, to the animation, the turrets and the listeners of battleNews. The Find methods fill the
 * lists of spawners and cover from which soldiers are served later. FindCoverPoints reads
 * allNeighbors, so the neighbours must be known before it runs.
 */
#include "places/SpawnPoint.h"

#include "ai/squads/OrderManager.h"
#include "ai/squads/SquadOrderPoint.h"
#include "ai/ways/CoverManager.h"
#include "ai/ways/CoverPoint.h"
#include "ai/ways/LandingZone.h"
#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "battle/CurrentBattle.h"
#include "core/Extensions.h"
#include "engine/animation/Animation.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "vehicles/TurretSpawner.h"
#include "vehicles/VehicleSpawner.h"

#include <algorithm>
#include <functional>

void Describe(Enum<DefenseStrategy>& type)
{
    type.Value("Default", DefenseStrategy::Default);
    type.Value("NeverAutoDefend", DefenseStrategy::NeverAutoDefend);
    type.Value("AlwaysAutoDefend", DefenseStrategy::AlwaysAutoDefend);
    type.Value("AlwaysManTurrets", DefenseStrategy::AlwaysManTurrets);
}

void CaptureAnimation::Describe(Class<CaptureAnimation>& type)
{
    type.Field("animators", &CaptureAnimation::animators);
    type.Field("neutralCapturedAnimation", &CaptureAnimation::neutralCapturedAnimation);
    type.Field("blueCapturedAnimation", &CaptureAnimation::blueCapturedAnimation);
    type.Field("redCapturedAnimation", &CaptureAnimation::redCapturedAnimation);
}

void CaptureAnimation::Play(int team) const
{
    // Whatever is neither 0 nor 1, such as -1 for nobody, gets the neutral clip.
    const std::string& clip = team == 0   ? blueCapturedAnimation
                              : team == 1 ? redCapturedAnimation
                                          : neutralCapturedAnimation;
    for (const Ref<Animation>& animator : animators)
        if (animator && !clip.empty())
            animator->Play(clip);
}

void SpawnPoint::Describe(Class<SpawnPoint>& type)
{
    type.Field("captureAnimation", &SpawnPoint::captureAnimation);
    type.Field("defaultOwner", &SpawnPoint::defaultOwner);
    type.Field("shortName", &SpawnPoint::shortName);
    type.Field("protectRange", &SpawnPoint::protectRange);
    type.Field("defenseStrategy", &SpawnPoint::defenseStrategy);
    type.Field("vehicleFilter", &SpawnPoint::vehicleFilter);
    type.Field("isRelevantPathfindingPoint", &SpawnPoint::isRelevantPathfindingPoint);
    type.Field("refreshTurretsOnCaptured", &SpawnPoint::refreshTurretsOnCaptured);
    type.Field("spawnpointContainer", &SpawnPoint::spawnpointContainer);
    type.Field("helicopterLandingZones", &SpawnPoint::helicopterLandingZones);
}

void SpawnPoint::Awake()
{
    // Without a container nSpawnPoints stays 0, which keeps RandomSpawnPointPosition away from the
    // null reference.
    if (!spawnpointContainer)
        return;
    PutMarkersOnGround(*spawnpointContainer);
    // Direct children are counted, whether or not they have a renderer, because
    // RandomSpawnPointPosition picks from the same list.
    nSpawnPoints = static_cast<int>(spawnpointContainer->GetTransform().GetChildren().size());
}

void SpawnPoint::PutMarkersOnGround(GameObject& container)
{
    constexpr Vector3 above{0, 0.5f, 0};
    for (const Ref<MeshRenderer>& marker : container.FindAllInChildren<MeshRenderer>(true))
    {
        marker->SetEnabled(false);
        Transform& place = marker->GetTransform();
        // The ray starts half a metre above the marker, so one sunk slightly into the ground still
        // finds it. A marker at height 10 over ground at 9 is looked for from 10.5 down to 7.5 and
        // ends at 9.5. With no scenery in reach it stays where it was.
        if (const auto ground =
                Physics::Raycast({place.GetPosition() + above, -Vector3::up}, 3, Layer::Scenery))
            place.SetPosition(ground->point + above);
    }
}

void SpawnPoint::SetGhost(bool isGhost)
{
    isGhostSpawn = isGhost;
    battleNews.onPlaceChanged.Raise(Ref<SpawnPoint>(*this));
}

void SpawnPoint::Start()
{
    // Without an order point prefab squadOrderPoint stays null, and UpdateOrderPoint then does
    // nothing.
    if (!OrderManager::instance || !OrderManager::instance->orderPointPrefab)
        return;
    constexpr float height = 1, farthest = 400; // metres
    squadOrderPoint = OrderManager::CreateOrderPoint(GetTransform(), ObjectiveType::Attack,
                                                     OrderManager::instance->pointOrderFlagTexture);
    squadOrderPoint->targetText = shortName;
    squadOrderPoint->GetTransform().SetLocalPosition({0, height, 0});
    squadOrderPoint->maxIssueDistance = farthest;
    // The point was created as an attack order; this turns it into a defence if the player's team
    // already owns the place.
    UpdateOrderPoint();
}

/// The player's squad attacks what isn't his, and defends the rest.
void SpawnPoint::UpdateOrderPoint()
{
    if (squadOrderPoint)
        squadOrderPoint->type =
            owner == CurrentBattle::PlayerTeam() ? ObjectiveType::Defend : ObjectiveType::Attack;
}

Vector3 SpawnPoint::GetSpawnPosition()
{
    return RandomSpawnPointPosition();
}

Vector3 SpawnPoint::RandomSpawnPointPosition() const
{
    if (nSpawnPoints == 0)
        return GenerateRandomSpawnPosition();
    // Safe from a null container only because the count is above 0 here, and Awake sets it only
    // when there is one.
    return Random::Pick(spawnpointContainer->GetTransform().GetChildren())->GetPosition();
}

Vector3 SpawnPoint::RandomPatrolPosition()
{
    constexpr int enoughForPatrols = 11;
    // With 10 markers or fewer patrols spread over the zone around the place; from 11 on they walk
    // between the markers.
    return nSpawnPoints < enoughForPatrols ? RandomPositionInCaptureZone() : RandomSpawnPointPosition();
}

namespace
{
Vector3 PutOnGround(const Vector3& position)
{
    // Starting 3 metres up finds ground that rises above the given position, as on a slope. If the
    // ray hits nothing, the position comes back unchanged.
    const auto hit = Physics::Raycast({position + Vector3{0, 3, 0}, -Vector3::up});
    return hit ? hit->point : position;
}
} // namespace

Vector3 SpawnPoint::GenerateRandomSpawnPosition() const
{
    // The factor 0 for the height flattens the sphere to a disc with a radius of 3 metres, and the
    // ray then supplies the height.
    return PutOnGround(GetTransform().GetPosition() + Random::InsideUnitSphere() * Vector3{3, 0, 3});
}

/// Somebody who waits far below a place on a slope would never take it.
Vector3 SpawnPoint::RandomPositionInCaptureZone() const
{
    constexpr int tries = 8;
    Vector3 place;
    for (int i = 0; i < tries; ++i)
    {
        place = PutOnGround(GetTransform().GetPosition() +
                            ToVector3XZ(Random::InsideUnitCircle() * GotoRadius()));
        // A place without a capture range takes the first position, since IsInCaptureZone would
        // refuse them all in this class. Elsewhere a refused position is drawn again; after the
        // eighth try the last one is returned even if it lies outside the zone.
        if (GetCaptureRange() == 0 || IsInCaptureZone(place))
            break;
    }
    return place;
}

bool SpawnPoint::IsInsideProtectRange(const Vector3& position) const
{
    // The offset goes through ToGround before it is measured, whereas the Find methods compare the
    // plain distance between two positions.
    return Length(ToGround(position - GetTransform().GetPosition())) < protectRange;
}

bool SpawnPoint::IsInsideTransportDropRange(const Vector3& position) const
{
    return IsInsideProtectRange(position);
}

bool SpawnPoint::IsNeighborTo(const SpawnPoint& other) const
{
    // The projection turns each reference into a plain pointer, so places are compared by
    // identity.
    return std::ranges::find(allNeighbors, &other, &Ref<SpawnPoint>::operator->) != allNeighbors.end();
}

std::string SpawnPoint::GetLetter() const
{
    const auto& all = ActorManager::instance->spawnPoints;
    constexpr int letters = 26;
    std::string text; // AA comes after Z
    // Counts in letters without a zero, hence the - 1. Index 25 gives Z. Index 26 gives A, goes on
    // with 26 / 26 - 1 = 0 for another A, and stops at -1 with AA; 27 gives AB. Each new letter
    // goes in front because the last one is found first.
    for (auto left = std::ranges::find(all, this, &Ref<SpawnPoint>::operator->) - all.begin(); left >= 0;
         left = left / letters - 1)
        text.insert(text.begin(), static_cast<char>('A' + left % letters));
    return text;
}

bool SpawnPoint::IsFrontLine() const
{
    // Two neutral neighbours are no front line, but a neutral place next to an owned one is, for
    // both.
    return std::ranges::any_of(allNeighbors,
                               [this](const Ref<SpawnPoint>& other) { return other->owner != owner; });
}

void SpawnPoint::SetOwner(int team, bool initialOwner)
{
    // The owner has to be set first: UpdateOrderPoint reads it.
    owner = team;
    UpdateOrderPoint();
    // Ownership handed out at the start of a battle isn't reported to the order manager;
    // everything else here happens all the same.
    if (!initialOwner && OrderManager::instance)
        OrderManager::NewOwnerOfSpawn(*this);
    captureAnimation.Play(team);
    // A place that falls to nobody leaves its turrets as they are, since there is no team to
    // activate them for.
    if (team >= 0 && refreshTurretsOnCaptured)
        for (const Ref<TurretSpawner>& spawner : turretSpawners)
            spawner->ActivateTurret(team);
    // Raised last, so that listeners find the new owner, order and turrets in place.
    battleNews.onPlaceChanged.Raise(Ref<SpawnPoint>(*this));
}

void SpawnPoint::FindNearbyStuff()
{
    FindVehicleSpawners();
    FindTurrets();
}

void SpawnPoint::FindVehicleSpawners()
{
    // A spawner belongs to the first place that asks for it, even if another is nearer. Those
    // already claimed are skipped, so a second call adds no duplicates.
    for (const Ref<VehicleSpawner>& spawner : World::FindAll<VehicleSpawner>())
        if (spawner->IsEnabled() && !spawner->spawnPoint &&
            Distance(spawner->GetTransform().GetPosition(), GetTransform().GetPosition()) < protectRange)
        {
            spawner->spawnPoint = *this;
            vehicleSpawners.push_back(spawner);
            hasAircraft |= spawner->VehiclePrefabIsAircraft();
            hasWatercraft |= spawner->VehiclePrefabIsWatercraft();
        }
    // Stable, so spawners of equal priority keep the order in which they were found.
    // OnVehicleTaken relies on the list falling in priority.
    std::ranges::stable_sort(vehicleSpawners, std::greater(),
                             [](const Ref<VehicleSpawner>& spawner) { return spawner->priority; });
}

void SpawnPoint::FindTurrets()
{
    // Claimed in the same way as vehicles, but marked with a flag, as the turret spawner isn't
    // told whose it is.
    for (const Ref<TurretSpawner>& spawner : World::FindAll<TurretSpawner>())
        if (spawner->IsEnabled() && !spawner->hasAssignedSpawn &&
            Distance(spawner->GetTransform().GetPosition(), GetTransform().GetPosition()) < protectRange)
        {
            spawner->hasAssignedSpawn = true;
            turretSpawners.push_back(spawner);
        }
}

void SpawnPoint::FindCoverPoints()
{
    const Vector3 here = GetTransform().GetPosition();
    // Both are rebuilt from nothing, so this can run again after the neighbours change. Cover
    // isn't claimed: a point within range of two places is listed by both.
    sortedCoverPoints.clear();
    effectiveCoverAgainstNeighbor.clear();
    for (const Ref<CoverPoint>& point : CoverManager::instance->coverPoints)
    {
        if (Distance(point->GetTransform().GetPosition(), here) >= protectRange)
            continue;
        sortedCoverPoints.push_back(point);
        // The entry is made even if no neighbour is added to it, because GetAvailableCoverPoint
        // looks it up with at, which throws on a missing key.
        std::vector<Ref<SpawnPoint>>& enemies = effectiveCoverAgainstNeighbor[point];
        for (const Ref<SpawnPoint>& neighbor : allNeighbors)
            if (point->CoversPoint(neighbor->GetTransform().GetPosition()) && !point->CoversPoint(here))
                enemies.push_back(neighbor);
    }
    std::ranges::stable_sort(sortedCoverPoints, std::greater(),
                             [](const Ref<CoverPoint>& point) { return point->coverage; });
}

// Looks for a free point that covers against a neighbour with another owner, in order of coverage.
// Owners are compared at the time of the call, so the lists needn't be rebuilt when a place falls.
// Failing that, any free point will do, and the result is null if all are taken.
Ref<CoverPoint> SpawnPoint::GetAvailableCoverPoint() const
{
    Ref<CoverPoint> other;
    for (const Ref<CoverPoint>& point : sortedCoverPoints)
    {
        if (point->taken)
            continue;
        const std::vector<Ref<SpawnPoint>>& neighbors = effectiveCoverAgainstNeighbor.at(point);
        if (std::ranges::any_of(
                neighbors, [this](const Ref<SpawnPoint>& enemy) { return enemy && enemy->owner != owner; }))
            return point;
        other = point;
    }
    return other;
}

void SpawnPoint::SetGeneratedHelicopterLandingZone(const Vector3& position)
{
    generatedLandingZone = position;
    hasGeneratedLandingZone = true;
}

// Zones set by hand come before the generated one, and a random position near the place is the
// last resort.
Vector3 SpawnPoint::GetLandingZone() const
{
    if (HasCustomLandingZone())
        return Random::Pick(helicopterLandingZones)->GetTransform().GetPosition();
    return hasGeneratedLandingZone ? generatedLandingZone : RandomPositionInCaptureZone();
}

void SpawnPoint::AddLandingZone(LandingZone& zone)
{
    landingZones.emplace_back(zone);
}
