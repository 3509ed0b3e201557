#pragma once

#include "ai/squads/Order.h"
#include "engine/scene/Routine.h"
#include "modes/missions/TriggeredComponent.h"
#include "vehicles/SpawnTypes.h"
#include "weapons/LoadoutSet.h"

class Actor;
class ScriptedPath;
class Vehicle;

/// Brings soldiers to its own place: the player, bots, or both, with a vehicle if need be.
class ActorSpawner : public TriggeredComponent
{
public:
    enum class Type
    {
        Bot,
        Player // the rest of them follow him
    };
    enum class Team
    {
        Team0,
        Team1
    };
    struct ActorSpawnerOrder
    {
        static void Describe(Class<ActorSpawnerOrder>& type);

        OrderType type = OrderType::Attack;
        Ref<SpawnPoint> target; // none: no order
        bool allowRequestNewOrders = true;
    };

    static void Describe(Class<ActorSpawner>& type);

    void OnTrigger(int triggerIndex) override;
    void Update() override;
    LoadoutSet GetLoadout() const;

    Type spawnType = Type::Bot;
    Team team = Team::Team0;
    int count = 1;                    // the player included
    std::vector<std::string> loadout; // names of weapons, slot by slot
    ActorSpawnerOrder order;
    bool spawnVehicle = false;
    VehicleSpawnType vehicleSpawnType = VehicleSpawnType::Jeep;
    Ref<GameObject> vehiclePrefab; // none: the team's own of that type
    Ref<ScriptedPath> path;        // which the bots walk until something alarms them
    std::string triggerWhenDead;

    std::vector<Ref<Actor>> spawned;

private:
    Ref<Vehicle> SpawnVehicle();
    void FormSquad(const std::vector<Ref<Actor>>& bots, const Ref<Vehicle>& vehicle);
    void PutAtEase(Squad& squad);
    void WakeGuards();
    Routine EnterVehicle(std::vector<Ref<Actor>> actors, Ref<Vehicle> vehicle);

    Ref<Squad> guards;      // at ease; none once something has alarmed them
    bool isWatched = false; // until they are dead
};
void Describe(Enum<ActorSpawner::Type>& type);
void Describe(Enum<ActorSpawner::Team>& type);
