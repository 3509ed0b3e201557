#pragma once

#include "engine/scene/Ref.h"

class Actor;
class SpawnPoint;
class SpecOpsPatrol;
class SpecOpsScenario;

/// Moments of a special operation that somebody will talk about.
enum class SpecOpsMoment
{
    PlayerAssumesControl,
    C4Planted,
    C4OrderCannotComply,
    AreaClear, // from here on with a place
    ScenarioCompleted,
    EnemiesStartRoaming,
    DefendersSpotted,
    ExfiltrationStart,
    PatrolNeutralized, // from here on with a patrol
    PatrolInvestigating,
    IncomingPatrol,
    MultiplePatrolsInvestigating, // from here on with nothing
    AssassinationTargetIdentified,
    TakingFire,
    ExfiltrationTouchdown,
    ExfiltrationVictory,
    Victory,
    PlayerDied
};

struct SpecOpsReport
{
    SpecOpsMoment moment;
    Ref<SpawnPoint> place = {};
    Ref<SpecOpsPatrol> patrol = {};
    Ref<SpecOpsScenario> scenario = {};
};
