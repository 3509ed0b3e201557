#pragma once

#include "engine/scene/Behaviour.h"
#include "places/TriggerVolumeData.h"

class Fighter;

/// A region of the level that can tell who is inside.
class TriggerVolume : public Behaviour
{
public:
    static void Describe(Class<TriggerVolume>& type);

    void Awake() override { UpdateAllData(); }
    void OnEnable() override;
    void OnDisable() override;
    void OnPropertyChanged() override;
    void Update() override { UpdateTransformDataIfNeeded(); }

    bool PointIsInVolume(const Vector3& worldPoint) const { return data.PointIsInVolume(worldPoint); }

    /// From now on the registry counts those inside in each frame. The next three throw before that.
    void RegisterActorTrigger();
    bool IsRegisteredActorTrigger() const { return actorTriggerIndex >= 0; }
    const TriggerVolumeActorState& GetActorState() const;
    int GetTeamCount(int team) const;
    bool ActorIsInside(const Fighter& actor) const;

    void UpdateAllData();
    void UpdateVolumeTransformData();
    void UpdateTransformDataIfNeeded();
    void UpdateActorTriggerData(); // the registry works on a copy
    void DisableActorTrigger();

    void SetVertexPosition(int index, const Vector3& worldPosition);
    Vector3 GetLocalVertexPosition(int index) const;

    TriggerVolumeRuntimeData data;
    int actorTriggerIndex = -1;
};
