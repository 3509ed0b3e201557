#pragma once

#include "engine/math/Vector3.h"
#include "modes/specops/SpecOpsObjective.h"

class AiActorController;
class GameObject;
class Helicopter;
class Seat;
class Squad;
template <class T>
class Class;

/// Comes for the squad when everything is done, waits until all are aboard, and takes them home.
class ExfilHelicopter final : public SpecOpsObjective
{
public:
    using SpecOpsObjective::SpecOpsObjective;

    void StartExfiltration(const Vector3& landingPoint);
    void Update() override;
    bool HasLanded() const;

    Ref<Helicopter> helicopter;
    Vector3 landingPosition;
    bool hasLeft = false;

private:
    bool SpawnHelicopter(const Vector3& position, const Vector3& approach); // whether it is the team's own
    bool CustomHelicopterPrefabIsValid(const Ref<GameObject>& prefab) const;
    void SpawnCrew(bool isOwnHelicopter);
    float CalculateFlightAltitudeLimit(const Vector3& spawnPosition) const;
    void Rescue();
    void Right(float lift);
    void Approach();
    void WatchBoarding();
    void CallAttackers() const;
    bool AllAttackersPickedUp() const;
    void CompleteExfiltration();

    Ref<Squad> squad; // the crew
    Ref<AiActorController> pilotAi;
    bool onApproach = false;
    float altitudeLimit = 0; // until then it stays above
};
