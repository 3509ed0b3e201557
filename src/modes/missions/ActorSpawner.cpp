/*
 * Brings the player, bots or both to its place when triggered, and can fire another trigger once
 * they are all dead. OnTrigger collects them in spawned with the player in front, and FormSquad
 * relies on that order to tell who leads. Update then watches the same list for the last death,
 * and also the squad in guards, which stays at ease until it is alerted.
 */
#include "modes/missions/ActorSpawner.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "modes/missions/PathWalker.h"
#include "modes/missions/ScriptedMode.h"
#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"
#include "vehicles/Vehicle.h"
#include "vehicles/VehicleSpawner.h"
#include "weapons/WeaponManager.h"

#include <algorithm>

void Describe(Enum<ActorSpawner::Type>& type)
{
    type.Value("Bot", ActorSpawner::Type::Bot).Value("Player", ActorSpawner::Type::Player);
}

void Describe(Enum<ActorSpawner::Team>& type)
{
    type.Value("Team0", ActorSpawner::Team::Team0).Value("Team1", ActorSpawner::Team::Team1);
}

void ActorSpawner::ActorSpawnerOrder::Describe(Class<ActorSpawnerOrder>& type)
{
    type.Field("type", &ActorSpawnerOrder::type);
    type.Field("target", &ActorSpawnerOrder::target);
    type.Field("allowRequestNewOrders", &ActorSpawnerOrder::allowRequestNewOrders);
}

void ActorSpawner::Describe(Class<ActorSpawner>& type)
{
    type.Field("spawnType", &ActorSpawner::spawnType);
    type.Field("team", &ActorSpawner::team);
    type.Field("count", &ActorSpawner::count);
    type.Field("loadout", &ActorSpawner::loadout);
    type.Field("order", &ActorSpawner::order);
    type.Field("spawnVehicle", &ActorSpawner::spawnVehicle);
    type.Field("vehicleSpawnType", &ActorSpawner::vehicleSpawnType);
    type.Field("vehiclePrefab", &ActorSpawner::vehiclePrefab);
    type.Field("path", &ActorSpawner::path);
    type.Field("triggerWhenDead", &ActorSpawner::triggerWhenDead);
}

// A name's position decides its slot, so an empty first name leaves the primary weapon as it is
// and the second name still becomes the secondary. Names after the fifth are ignored.
LoadoutSet ActorSpawner::GetLoadout() const
{
    LoadoutSet set;
    const std::array slots{&set.primary, &set.secondary, &set.gear1, &set.gear2, &set.gear3};
    for (std::size_t i = 0; i < std::min(loadout.size(), slots.size()); ++i)
        if (!loadout[i].empty())
            *slots.at(i) = WeaponManager::GetWeaponEntryByName(loadout[i], {});
    return set;
}

Ref<Vehicle> ActorSpawner::SpawnVehicle()
{
    if (!spawnVehicle)
        return {};
    // A prefab set by hand goes before the lookup. One that is looked up is kept, so later changes
    // to the team or the vehicle type have no effect on this spawner.
    if (!vehiclePrefab)
        vehiclePrefab = VehicleSpawner::GetPrefab(static_cast<int>(team), vehicleSpawnType);
    if (!vehiclePrefab)
        return {};
    const Transform& place = GetTransform();
    return Instantiate(*vehiclePrefab, {.position = place.GetPosition(), .rotation = place.GetRotation()})
        .GetComponent<Vehicle>();
}

// The player takes one of the places in count: a count of 4 gives him and three bots, or four bots
// when one is only spectating.
void ActorSpawner::OnTrigger(int)
{
    const Ref<Vehicle> vehicle = SpawnVehicle();
    const Vector3 place = GetTransform().GetPosition();
    const bool bringsPlayer = spawnType == Type::Player && !CurrentBattle::IsSpectating();
    spawned.clear();
    if (bringsPlayer)
        spawned.emplace_back(ScriptedMode::SpawnPlayer(place, *this));
    // The new bots are kept apart until the loop is done, because erasing them from every
    // spawner's list would take them out of this one's too.
    std::vector<Ref<Actor>> bots;
    for (int i = bringsPlayer; i < count; ++i)
    {
        bots.emplace_back(ScriptedMode::SpawnBot(place, *this));
        // A bot handed out here may still be listed by the spawner that brought him before. Alive
        // again, he would keep that one from ever finding all its actors dead.
        for (const Ref<ActorSpawner>& other : World::FindAll<ActorSpawner>())
            std::erase(other->spawned, bots.back()); // there he has fallen for good
    }
    // FormSquad looks at the first bot, so it can't be called without one.
    if (bots.empty())
        return;
    spawned.insert(spawned.end(), bots.begin(), bots.end());
    FormSquad(bots, vehicle);
    if (vehicle)
        StartRoutine(EnterVehicle(spawned, vehicle));
    isWatched = !triggerWhenDead.empty();
}

void ActorSpawner::FormSquad(const std::vector<Ref<Actor>>& bots, const Ref<Vehicle>& vehicle)
{
    // The bots join the squad the player already has, which must exist. The order and the path set
    // on this spawner play no part then.
    if (spawned.front() != bots.front()) // the player leads them
    {
        const Ref<Squad> own = spawned.front()->controller->GetSquad();
        for (const Ref<Actor>& bot : bots)
            own->AddMember(*bot->controller);
        own->engagement = EngagementType::OnlyAlerted; // he decides when it begins
        return;
    }
    Squad::Members members;
    for (const Ref<Actor>& bot : bots)
        members.push_back(bot->controller);
    // For these two kinds the target fills both places in the order; for the others the first
    // stays empty. Without a target there is no order at all.
    const bool staysThere = order.type == OrderType::PatrolBase || order.type == OrderType::Defend;
    const Ref<Order> task =
        order.target ? Ref<Order>(*new Order(order.type, staysThere ? order.target : Ref<SpawnPoint>(),
                                             order.target, true))
                     : Ref<Order>();
    Squad& squad = *new Squad(members, {}, task, vehicle, 1);
    if (order.target)
        squad.allowRequestNewOrders = order.allowRequestNewOrders;
    if (path || (task && task->type == OrderType::PatrolBase))
        PutAtEase(squad);
    if (!path)
        return;
    // This comes after the order's own setting and overrides it, as new orders would draw the
    // walkers off their path.
    squad.allowRequestNewOrders = squad.autoAssignNewOrders = false;
    for (const Ref<Actor>& bot : bots)
        bot->GetGameObject().AddComponent<PathWalker>().Walk(*path);
}

/// Whoever comes quietly and not from the front gets close to them.
void ActorSpawner::PutAtEase(Squad& squad)
{
    // By this scale a rate of 0.33 comes to about three seconds.
    constexpr float sight = 60, detectionRate = 0.33f; // metres; 1: a second
    // Update needs this to notice the alarm and give the bots their usual senses back.
    guards = squad;
    squad.SetNotAlert(true, true);
    for (const Ref<AiActorController>& bot : squad.aiMembers)
    {
        bot->modifier.maxDetectionDistance = sight;
        bot->modifier.ignoreFovCheck = false;
        bot->ActivateSlowTargetDetection(detectionRate);
    }
}

// The whole modifier goes back to its defaults, including anything else that was set in it.
// Clearing guards makes sure this happens once for each alarm.
void ActorSpawner::WakeGuards()
{
    for (const Ref<AiActorController>& bot : guards->aiMembers)
        bot->modifier = {};
    guards = {};
}

// The actors are passed by value because the routine goes on after OnTrigger has returned, and
// spawned may have changed by then.
Routine ActorSpawner::EnterVehicle(std::vector<Ref<Actor>> actors, Ref<Vehicle> vehicle)
{
    co_await EndOfFrame();
    for (const Ref<Actor>& actor : actors)
        actor->EnterVehicle(*vehicle);
}

void ActorSpawner::Update()
{
    if (guards && guards->isAlert)
        WakeGuards();
    // Removed actors have to go before the next test, which reads dead from each one left. If
    // scripts have removed them all, the empty list counts as all dead and the trigger fires.
    std::erase_if(spawned, [](const Ref<Actor>& actor) { return !actor; }); // scripts remove some
    if (!isWatched || !std::ranges::all_of(spawned, &Actor::dead))
        return;
    // Cleared before the trigger goes out, so that if it leads back to this spawner, the new watch
    // isn't wiped.
    isWatched = false;
    ScriptedMode::Trigger(triggerWhenDead);
}
