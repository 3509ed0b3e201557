#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/types/RecordType.h"
#include "vehicles/VehicleFilter.h"

#include <cstdint>
#include <unordered_map>

class Animation;
class CoverPoint;
class LandingZone;
class SquadOrderPoint;
class TurretSpawner;
class Vehicle;
class VehicleSpawner;

enum class DefenseStrategy
{
    Default,
    NeverAutoDefend,
    AlwaysAutoDefend,
    AlwaysManTurrets
};
void Describe(Enum<DefenseStrategy>& type);

/// What moves when a place changes hands, and how.
struct CaptureAnimation
{
    static void Describe(Class<CaptureAnimation>& type);
    void Play(int team) const;

    std::vector<Ref<Animation>> animators;
    std::string neutralCapturedAnimation, blueCapturedAnimation, redCapturedAnimation; // clips; empty: none
};

/// A place where a team's soldiers enter the battle, with all that belongs to it.
class SpawnPoint : public Behaviour
{
public:
    static void Describe(Class<SpawnPoint>& type);

    void Awake() override;
    void Start() override;

    virtual Vector3 GetSpawnPosition();
    virtual Vector3 RandomPatrolPosition();
    virtual bool IsSafe() const { return true; }
    virtual bool IsDisputed() const { return false; } // soldiers of both sides stand in it
    virtual bool IsAboutToFallTo(int /*team*/) const { return false; }
    virtual float GotoRadius() const { return 20; }     // metres, as all that follow
    virtual void SetOwner(int team, bool initialOwner); // -1: nobody
    bool IsFrontLine() const;                           // somebody else owns a neighbour
    virtual bool IsInsideCaptureRange(const Vector3&) const { return false; }
    virtual bool IsInCaptureZone(const Vector3&) const { return false; } // and counts there
    virtual float GetCaptureRange() const { return 0; }
    virtual bool IsInsideTransportDropRange(const Vector3& position) const;

    void FindNearbyStuff(); // takes the spawners around it that nobody has
    void FindVehicleSpawners();
    void OnVehicleTaken(VehicleSpawner& spawner); // next time others of its priority come first
    void FindTurrets();
    void FindCoverPoints();
    Ref<CoverPoint> GetAvailableCoverPoint() const; // rather against an enemy's place
    Vector3 GenerateRandomSpawnPosition() const;
    Vector3 RandomSpawnPointPosition() const;
    Vector3 RandomPositionInCaptureZone() const;
    bool IsInsideProtectRange(const Vector3& position) const;
    bool IsNeighborTo(const SpawnPoint& other) const;
    std::string GetLetter() const; // that stands for it on maps and flags: A is the level's first
    // SpawnPointStock.cpp: what a squad finds here. None if everything is taken.
    Ref<Vehicle> GetAvailableVehicle(const VehicleFilter& filter, int passengers) const; // -1: any number
    Ref<Vehicle> GetAvailableRoamingVehicle() const;
    Ref<Vehicle> GetAvailableTurret() const;
    bool HasAnyAvailableTurrets() const;
    bool IsValidDefenseTurret(const Vehicle& vehicle) const;
    bool TransformFacesEnemySpawn(const Transform& transform) const; // neutral ones count as enemies

    void SetGhost(bool isGhost);
    bool HasCustomLandingZone() const { return !helicopterLandingZones.empty(); }
    bool HasAnyLandingZone() const { return hasGeneratedLandingZone || HasCustomLandingZone(); }
    void SetGeneratedHelicopterLandingZone(const Vector3& position);
    Vector3 GetLandingZone() const; // for a helicopter that comes to it
    void AddLandingZone(LandingZone& zone);

    int defaultOwner = -1, owner = -1;
    std::string shortName = "SPAWN";
    float protectRange = 60; // what lies within belongs to it
    DefenseStrategy defenseStrategy = DefenseStrategy::Default;
    VehicleFilter vehicleFilter; // of those that orders from here may use
    bool isRelevantPathfindingPoint = true, isGhostSpawn = false, refreshTurretsOnCaptured = true;

    Ref<GameObject> spawnpointContainer; // with markers as children; none: positions are made up
    int nSpawnPoints = 0;
    std::vector<Ref<GameObject>> helicopterLandingZones;
    std::vector<Ref<VehicleSpawner>> vehicleSpawners; // the highest priority first
    std::vector<Ref<TurretSpawner>> turretSpawners;
    std::vector<Ref<LandingZone>> landingZones;
    std::vector<Ref<CoverPoint>> sortedCoverPoints; // the best first
    std::unordered_map<Ref<CoverPoint>, std::vector<Ref<SpawnPoint>>> effectiveCoverAgainstNeighbor;
    bool hasWatercraft = false, hasAircraft = false;

    std::vector<Ref<SpawnPoint>> allNeighbors, outgoingNeighbors, incomingNeighbors;
    int nAirConnections = 0, nLandConnections = 0, nWaterConnections = 0;
    std::uint32_t closestInfantryNavmeshArea = ~0u, closestCarNavmeshArea = ~0u, closestBoatNavmeshArea = ~0u;
    Ref<SquadOrderPoint> squadOrderPoint;
    CaptureAnimation captureAnimation;
    bool hasGeneratedLandingZone = false;
    Vector3 generatedLandingZone;

protected:
    /// Markers are for map makers. Nobody sees them in a battle.
    static void PutMarkersOnGround(GameObject& container);

private:
    void UpdateOrderPoint();
};
