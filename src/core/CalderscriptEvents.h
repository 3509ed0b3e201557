#pragma once

#include "core/ScriptEvent.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Ref.h"

class Actor;
class CapturePoint;
class Order;
class Projectile;
class Squad;
class TurretSpawner;
class Vehicle;
class VehicleSpawner;
enum class Team;
struct LoadoutPickStrategy;
struct LoadoutSet;

/// What scripts can hear of a battle, where they know it as GameEvents.
struct CalderscriptEvents
{
    ScriptEvent<Ref<Actor>, Ref<Actor>, bool> onActorDied; // his killer; whether nobody should count it
    ScriptEvent<Ref<Actor>> onActorSpawn, onActorCreated;
    /// Scripts may change the loadout. The strategy is a bot's; none for the player.
    ScriptEvent<Ref<Actor>, LoadoutSet*, const LoadoutPickStrategy*> onActorSelectedLoadout;
    ScriptEvent<Ref<CapturePoint>, Team> onCapturePointNeutralized, onCapturePointCaptured; // old, new owner
    ScriptEvent<Ref<Squad>> onSquadCreated;
    ScriptEvent<Ref<Squad>> onSquadRequestNewOrder; // consumed: it keeps the order that it has
    ScriptEvent<Ref<Squad>, Ref<Order>> onSquadAssignedNewOrder;
    ScriptEvent<Ref<Projectile>> onProjectileSpawned;
    ScriptEvent<Team> onMatchEnd;                        // the winner; consumed: the battle goes on
    ScriptEvent<Vector3, float, Ref<Actor>> onExplosion; // its range in metres, and who caused it
    ScriptEvent<Ref<Vehicle>, Ref<VehicleSpawner>> onVehicleSpawn;
    ScriptEvent<Ref<Vehicle>, Ref<TurretSpawner>> onTurretActivated;
};

inline CalderscriptEvents gameEvents;
