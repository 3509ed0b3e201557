#pragma once

#include "engine/scene/Behaviour.h"

#include <unordered_map>

class ObjectiveEntry;
class SpecOpsMode;
class SpecOpsObjective;
class Sprite;

/// What the squad is there to do, and on the map where it arrived.
class SpecOpsUi : public Behaviour
{
public:
    static void Describe(Class<SpecOpsUi>& type);

    void Awake() override;
    void Start() override;
    void LateUpdate() override;

    Ref<Sprite> insertionBlip, insertionDirectionBlip;

private:
    Routine Reveal();
    Routine CloseEyes();
    Routine PointToList();
    void MarkInsertion() const;
    void AddEntries();

    Ref<SpecOpsMode> mode;
    std::unordered_map<Ref<SpecOpsObjective>, Ref<ObjectiveEntry>> entries;
};
