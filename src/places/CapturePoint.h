#pragma once

#include "core/TimedAction.h"
#include "places/SpawnPoint.h"

class Actor;
class MeshRenderer;
class TriggerVolume;

/// A spawn point that belongs to whoever holds the ground around it.
class CapturePoint : public SpawnPoint
{
public:
    static void Describe(Class<CapturePoint>& type);

    void Awake() override;
    void Start() override;
    void Update() override;

    Vector3 GetSpawnPosition() override;
    Vector3 RandomPatrolPosition() override;
    bool IsSafe() const override { return unsafeAction.TrueDone(); }
    bool IsDisputed() const override { return isDisputed; }
    bool IsAboutToFallTo(int team) const override
    {
        return team == pendingOwner && control > 0.7f && !isDisputed;
    }
    float GotoRadius() const override;
    void SetOwner(int team, bool initialOwner) override;
    bool IsInsideCaptureRange(const Vector3& position) const override;
    float GetCaptureRange() const override { return captureRange; }
    bool IsInsideTransportDropRange(const Vector3& position) const override;

    bool IsInCaptureZone(const Vector3& position) const override; // and counts there
    /// Those who attack, by their actor index, and how many of each team stand in the zone.
    void UpdateOwner(const std::vector<int>& attackingActors, int team0Count, int team1Count);
    void SetPendingOwner(int team);
    Vector3 GetSafeSpawnPosition() const; // where no attacker comes from
    Vector3 RandomContestedSpawnPointPosition() const;

    std::string pointName;
    Ref<GameObject>
        contestedSpawnpointContainer; // with markers for soldiers who come while it is fought over
    float captureRange = 25, captureFloor = 5, captureCeiling = 20; // metres around, below and above
    Ref<TriggerVolume> captureVolume;                               // if there is one, it counts instead
    float captureRate = 1;
    bool canCapture = true;
    Ref<GameObject> flagParent; // goes up and down with the control over the place, from 0 to 1
    Ref<MeshRenderer> rangeCylinder;
    Ref<GameObject> EnemiesSpawnpointContainer; // with more markers, for modes that bring monsters
    std::vector<Vector3> EnemiesSpawnpoints;

    Ref<MeshRenderer> flagRenderer;
    float control = 1; // how far the pending owner has come, from 0 to 1
    int pendingOwner = 0;
    bool isContested = false, isUnderAttackByVehicles = false;
    std::vector<Ref<Actor>> highPriorityTargets;

private:
    void MoveControl(int winner, int majority, float passed);
    void UpdateHighPriorityTargets();
    void UpdateContestedSpawnpointSafeFlags(const Actor& attacker);

    /// A way into the place while it is fought over.
    struct ContestedSpawnpoint
    {
        Vector3 position, flatDirection; // as seen from the flag
        bool isSafe = true;              // no attacker stands in that direction
    };
    std::vector<ContestedSpawnpoint> contestedSpawnpoints;
    bool isDisputed = false;
    TimedAction unsafeAction{6};
    double lastOwnerUpdateTime = 0;
};
