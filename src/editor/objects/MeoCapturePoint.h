#pragma once

#include "editor/objects/MapEditorObject.h"
#include "maps/records/Objects.h"

class MeoCapturePoint;
class MeoSpawnPoint;

/// A place to fight over.
class MeoCapturePoint : public MapEditorObject
{
public:
    /// A link to another one; the point from which it leads keeps it.
    struct Neighbour
    {
        Ref<MeoCapturePoint> capturePointA, capturePointB;
        bool landConnection = false, waterConnection = false, oneWay = false;
    };

    static void Describe(Class<MeoCapturePoint>& type);
    static MeoCapturePoint& Create(Transform& parent);

    void Start() override { OnPropertyChanged(); }
    void OnPropertyChanged() override;
    void SetTurn(const Turn& turn) override;
    std::string GetCategoryName() const override { return "Capture Point"; }
    MapEditorObject& Clone() const override { return CopyTo(Create(*GetTransform().GetParent())); }
    void Destroy() override; // with all links to it

    /// Each spawn point belongs to the nearest capture point. Holds until something moves.
    static void DistributeSpawnPoints();
    const std::vector<Ref<MeoSpawnPoint>>& GetSpawnPoints() const { return spawnPoints; }

    const std::vector<Neighbour>& GetNeighbours() const { return neighbours; }
    void AddNeighbour(MeoCapturePoint& cp, bool byLand, bool byWater, bool oneWay);
    bool NeighbourExists(const MeoCapturePoint& cp) const;
    void RemoveNeighbour(const MeoCapturePoint& capturePoint);
    void ClearNeighbours() { neighbours.clear(); }

    void Load(const CapturePointDataV1& record); // but not its spawn points
    CapturePointDataV1 Save() const;

    std::string shortName;
    Team owner = Team::Neutral;
    float protectRange = 15, captureRange = 10, captureFloor = 5, captureCeiling = 20, captureRate = 1;

private:
    std::vector<Ref<MeoSpawnPoint>> spawnPoints;
    std::vector<Neighbour> neighbours;
};

/// Where soldiers enter.
class MeoSpawnPoint : public MapEditorObject
{
public:
    static void Describe(Class<MeoSpawnPoint>& type);
    static MeoSpawnPoint& Create(Transform& parent);

    std::string GetCategoryName() const override { return "Spawn Point"; }
    MapEditorObject& Clone() const override { return CopyTo(Create(*GetTransform().GetParent())); }

    void Load(const SpawnPointDataV1& record);
    SpawnPointDataV1 Save() const;

    SpawnType spawnType = SpawnType::Normal;
};
