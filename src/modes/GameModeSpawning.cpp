/*
 * Brings the dead of both teams back, usually in waves. Each wave collects the soldiers of a team
 * who have been dead long enough, spawns the player at the place he has selected and divides the
 * others into squads. For each squad the order with the highest priority decides on vehicle, size,
 * place and weapons. Every wave restarts the timer from which the player's remaining time is
 * worked out.
 */
#include "ai/bots/AiActorController.h"
#include "ai/squads/OrderManager.h"
#include "ai/ways/CoverManager.h"
#include "ai/ways/SpawnPointNeighborManager.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "core/Extensions.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "modes/GameModeBase.h"
#include "places/CapturePoint.h"
#include "places/PlayerStart.h"
#include "soldiers/Actor.h"
#include "vehicles/Vehicle.h"

#include <algorithm>

namespace
{
constexpr int MINIMUM_ACTORS_IN_WAVE = 2;
// Both SpawnDeadActorsOfTeam and TimeToPlayerRespawn count with it. If they differed, the player
// would be told a wrong time.
constexpr float MIN_DEAD_TIME = 6; // seconds
constexpr float SMOKE_SCREEN_LOADOUT_CHANCE = 0.2f;

LoadoutType PickType(const Order& order)
{
    switch (order.type)
    {
    case OrderType::Defend: {
        // A Defend order needs a target here. The draw is made for each soldier, so about half of
        // them bring anti-armour weapons against vehicles.
        const auto* point = dynamic_cast<const CapturePoint*>(&*order.target);
        const bool isAgainstArmor = point && point->isUnderAttackByVehicles && Random::Value() > 0.5f;
        return isAgainstArmor ? LoadoutType::AntiArmor : LoadoutType::Normal;
    }
    case OrderType::Repair:
        return LoadoutType::Repair;
    default:
        return Random::Value() < SMOKE_SCREEN_LOADOUT_CHANCE ? LoadoutType::SmokeScreen : LoadoutType::Normal;
    }
}

/// From how far the squad will probably fight.
WeaponDistance PickDistance(const Order& order)
{
    const Vector3 source = order.source->GetTransform().GetPosition();
    if (order.type == OrderType::Attack)
    {
        const Vector3 target = order.target->GetTransform().GetPosition();
        const auto* point = dynamic_cast<const CapturePoint*>(&*order.target);
        // The squad is expected to fight from halfway. A target 300 away gives 150 and so Mid; if
        // it is contested at close quarters, this shrinks to 90 and so Short.
        float distance = Distance(source, target) / 2;
        if (CoverManager::IsInCqcCell(target) && point && point->isContested)
            distance *= 0.6f;
        return distance < 120   ? WeaponDistance::Short
               : distance < 500 ? WeaponDistance::Mid
                                : WeaponDistance::Far;
    }
    if (order.type != OrderType::Roam && CoverManager::IsInCqcCell(source) && Random::Value() < 0.25f)
        return WeaponDistance::Short;
    return Random::Value() < 0.6f ? WeaponDistance::Mid : WeaponDistance::Far;
}

/// Not everybody in a squad brings the same.
WeaponDistance Vary(WeaponDistance distance)
{
    // Of a Short squad about 70% stay Short, 18% get Mid and 12% Far, since whoever moves to Mid
    // may move on. Mid and Far change places with a chance of 40%.
    if (distance == WeaponDistance::Short && Random::Value() < 0.3f)
        distance = WeaponDistance::Mid;
    if (distance == WeaponDistance::Short || Random::Value() >= 0.4f)
        return distance;
    return distance == WeaponDistance::Mid ? WeaponDistance::Far : WeaponDistance::Mid;
}
} // namespace

void GameModeBase::StartRecurringSpawnWave()
{
    const auto period = static_cast<float>(std::clamp(CurrentBattle::GameParameters().respawnTime, 1, 120));
    InvokeRepeating("SpawnDeadActors", 2, period);
    // Not started yet. SpawnDeadActors does that with every wave, so that its end tells when the
    // next one is due.
    respawnWaveAction = TimedAction(period);
    respawnsInWaves = true;
}

void GameModeBase::SpawnDeadActors()
{
    SpawnDeadActorsOfTeam(0, false);
    SpawnDeadActorsOfTeam(1, false);
    respawnWaveAction.Start();
}

void GameModeBase::ForceSpawnDeadActors()
{
    SpawnDeadActorsOfTeam(0, true);
    SpawnDeadActorsOfTeam(1, true);
}

void GameModeBase::SpawnDeadActorsOfTeam(int team, bool ignoreDeadTime)
{
    ActorList waiting;
    for (const Ref<Actor>& actor : ActorManager::instance->actors)
        if (actor && actor->team == team && actor->IsReadyToSpawn() &&
            (ignoreDeadTime || Time::now - actor->deathTimestamp > MIN_DEAD_TIME))
            waiting.push_back(actor);
    SpawnActorList(std::move(waiting), team);
}

namespace
{
bool IsCrowded(const Vector3& position)
{
    constexpr float elbowRoom = 1.6f; // metres
    const auto isNear = [&](const Ref<Actor>& actor) {
        return actor && Distance(actor->GetTransform().GetPosition(), position) < elbowRoom;
    };
    return std::ranges::any_of(ActorManager::AliveActorsOnTeam(0), isNear) ||
           std::ranges::any_of(ActorManager::AliveActorsOnTeam(1), isNear);
}

/// More soldiers come at once than a spawn point has places. They don't stand inside each other.
Vector3 FindRoom(SpawnPoint& point)
{
    constexpr int tries = 12;
    constexpr float around = 4; // metres
    constexpr Vector3 waist{0, 1, 0};
    Vector3 place = point.GetSpawnPosition();
    // Draws up to 12 times and then settles for the last place found, crowded or not. If no draw
    // finds usable ground, that is the first spawn position.
    for (int i = 0; i < tries && IsCrowded(place); ++i)
    {
        const Vector3 marker = point.GetSpawnPosition() + waist,
                      aside = marker + ToVector3XZ(Random::InsideUnitCircle() * around);
        // The ray begins 1 metre above the spawn position and is 3 long, so it finds ground up to
        // 2 metres below. The sweep from the marker rejects places behind a wall.
        const auto ground = Physics::Raycast({aside, -Vector3::up}, 3, Layer::Scenery);
        if (ground && !Physics::Sweep(Probe::Sphere(marker, 0.4f), aside - marker, Distance(aside, marker),
                                      Layer::Scenery))
            place = ground->point;
    }
    return place;
}

void SpawnPlayer(Actor& player, int team)
{
    const Ref<SpawnPoint> point = player.controller->SelectedSpawnPoint();
    // Without a selected place he stays dead and is tried again with a later wave.
    if (!point)
        return;
    const PlayerStart start = PlayerStart::Find(*point, team);
    player.SpawnAt(start.position, start.rotation);
}

Ref<Vehicle> FindVehicle(int team, const Order& order, Ref<SpawnPoint>& start)
{
    // The squad will appear at start, which for an attack may become another place than the source
    // of the order.
    start = order.source;
    if (order.type == OrderType::Attack)
        return GameModeBase::GetAvailableVehicleForAttack(team, order, start);
    return order.type == OrderType::Roam ? start->GetAvailableRoamingVehicle() : Ref<Vehicle>();
}

std::size_t GetSquadSize(const Order& order, const Ref<Vehicle>& vehicle)
{
    if (vehicle)
        return vehicle->seats.size();
    return order.type == OrderType::Repair ? 1 : Random::RangeInt(3, 6);
}

/// Each squad is made for the order that matters most.
void SpawnSquads(const ActorList& soldiers, int team)
{
    float timeUntilReady = 0.3f;
    for (std::size_t next = 0; next < soldiers.size(); timeUntilReady += 0.1f)
    {
        const Ref<Order> order = OrderManager::GetHighestPriorityOrder(team);
        // Without an order the remaining soldiers stay dead until a later wave.
        if (!order)
            return;
        Ref<SpawnPoint> start;
        const Ref<Vehicle> vehicle = FindVehicle(team, *order, start);
        // The last squad takes whoever is left: 7 soldiers with drawn sizes of 4 and 5 make squads
        // of 4 and 3.
        const std::size_t end = std::min(next + GetSquadSize(*order, vehicle), soldiers.size());
        const WeaponDistance distance = PickDistance(*order);
        Squad::Members members;
        for (; next < end; ++next)
        {
            Actor& actor = *soldiers[next];
            GameModeBase::SpawnBotActor(actor, FindRoom(*start), {PickType(*order), Vary(distance)});
            members.push_back(actor.controller);
        }
        Squad& squad = *new Squad(members, order->source, order, vehicle, timeUntilReady);
        squad.SetRandomFormation();
    }
}
} // namespace

/// The player first, then as many of his comrades as may fight at once.
void GameModeBase::SpawnActorList(ActorList actorsToSpawn, int team)
{
    if (!ActorManager::TeamHasAnySpawnPoint(team))
        return;
    const auto player = std::ranges::find(actorsToSpawn, false, &Actor::aiControlled);
    if (player != actorsToSpawn.end())
    {
        SpawnPlayer(**player, team);
        // He leaves the list even if he has not spawned, or he would be put into a squad like a
        // bot.
        actorsToSpawn.erase(player);
    }

    // With 20 allowed and 17 alive there is room for 3. More alive than allowed would give a
    // negative number, which turns into a huge one when converted to an unsigned size.
    const int most = maxActiveSoldiersAllowed.at(team),
              room = std::max(0, most - static_cast<int>(ActorManager::AliveActorsOnTeam(team).size()));
    actorsToSpawn.resize(std::min(actorsToSpawn.size(), static_cast<std::size_t>(room)));
    // A single soldier waits for a second one, unless his team has just one bot or may have just
    // one soldier alive.
    const int fewest = std::min({MINIMUM_ACTORS_IN_WAVE, ActorManager::GetNumberOfBotsInTeam(team), most});
    if (static_cast<int>(actorsToSpawn.size()) >= fewest)
        SpawnSquads(actorsToSpawn, team);
}

/// One that waits where the order begins; else one at another of the team's places, if it can come along.
Ref<Vehicle> GameModeBase::GetAvailableVehicleForAttack(int team, const Order& order,
                                                        Ref<SpawnPoint>& squadSpawnPoint)
{
    constexpr int anyNumber = -1;
    squadSpawnPoint = order.source;
    Ref<Vehicle> found = order.source->GetAvailableVehicle(order.requiredVehicleFilter, anyNumber);
    if (found)
        return found;
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
    {
        if (point->owner != team || point == order.source)
            continue;
        VehicleFilter filter = order.requiredVehicleFilter;
        // Every place starts from a fresh copy of the filter. A kind of craft that the order rules
        // out stays ruled out, even with a connection.
        filter.watercraft &= SpawnPointNeighborManager::HasWaterConnection(point, order.target);
        filter.landcraft &= SpawnPointNeighborManager::HasLandConnection(point, order.target);
        filter.allowOnlyFromFrontlineSpawnUsage = false;
        if (const Ref<Vehicle> vehicle = point->GetAvailableVehicle(filter, anyNumber))
        {
            // The search goes on, so the last suitable place in the list wins. Vehicle and place
            // change together, or the squad would appear away from its vehicle.
            found = vehicle;
            squadSpawnPoint = point;
        }
    }
    return found;
}

void GameModeBase::SpawnBotActor(Actor& actor, const Vector3& position,
                                 const LoadoutPickStrategy& loadoutStrategy)
{
    if (const Ref<AiActorController> bot = ActorManager::FindBot(actor))
        bot->loadoutStrategy = loadoutStrategy;
    actor.SpawnAt(PlayerStart::LeaveRoom(position, actor.actorIndex), {});
}

std::vector<Ref<Squad>> GameModeBase::CreateAiSquads(const ActorList& actors, int squadSize,
                                                     const Ref<SpawnPoint>& spawnPoint)
{
    std::vector<Ref<Squad>> squads;
    Squad::Members members;
    const auto form = [&] {
        squads.emplace_back(new Squad(members, spawnPoint, {}, {}, 0));
        squads.back()->SetRandomFormation();
        members.clear();
    };
    for (const Ref<Actor>& actor : actors)
    {
        if (actor->aiControlled)
            members.push_back(actor->controller);
        // Needs a squadSize of at least 1. Whoever is left over forms a smaller squad: 7 bots by 3
        // make 3, 3 and 1.
        if (static_cast<int>(members.size()) == squadSize)
            form();
    }
    if (!members.empty())
        form();
    return squads;
}

float GameModeBase::TimeToPlayerRespawn()
{
    const double deadline = ActorManager::instance->player->deathTimestamp + MIN_DEAD_TIME;
    if (!respawnsInWaves)
        return static_cast<float>(std::max(deadline - Time::now, 0.0));
    const int step = std::max(CurrentBattle::GameParameters().respawnTime, 1);
    double wave = respawnWaveAction.GetEnd();
    // Looks for the first wave strictly after the deadline, as SpawnDeadActorsOfTeam compares
    // strictly too. A player who died at 100 may return after 106; with the next wave at 102 and a
    // step of 5 he comes at 107. Ten steps span at least 10 seconds, more than the 6 he has to
    // wait.
    for (int i = 0; i < 10 && wave <= deadline; ++i)
        wave += step;
    return static_cast<float>(wave - Time::now);
}
