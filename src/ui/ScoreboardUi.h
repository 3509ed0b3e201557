#pragma once

#include "engine/scene/Object.h"
#include "engine/scene/Ref.h"

#include <vector>

class Actor;

enum class ActiveScoreboardUI
{
    Scoreboard,
    Objective,
    None
};

/// What a soldier has done in this battle.
class ScoreboardActorEntry : public Object
{
public:
    void AddKill() { ++kills; }
    void SubtractKill() { --kills; }
    void AddDeath() { ++deaths; }
    void AddFlag() { ++flags; }
    void AddVehicle() { ++vehicles; }

    Ref<Actor> actor;
    int kills = 0, deaths = 0, flags = 0, vehicles = 0;
};

/// Lists every soldier with what he has done.
class ScoreboardUi
{
public:
    static void AddEntryForActor(Actor& actor);
    static void Clear();

    static inline ActiveScoreboardUI activeScoreboardType = ActiveScoreboardUI::Scoreboard;
    static inline std::vector<Ref<ScoreboardActorEntry>> entries;
};
