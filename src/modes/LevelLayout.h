#pragma once

#include "battle/GameModeType.h"
#include "engine/scene/Behaviour.h"

#include <vector>

class SpawnPoint;

/// Who owns what when a battle of one mode starts, where a level wants it otherwise than usual.
class GameModeLevelLayout : public Behaviour
{
public:
    static void Describe(Class<GameModeLevelLayout>& type);

    GameModeType gameMode = GameModeType::PointMatch;
    bool useDefaultOwners = true; // else all that isn't listed is neutral
    std::vector<Ref<SpawnPoint>> blueSpawns, redSpawns,
        ghostSpawns; // these only bring soldiers; nobody fights over them
};

/// The bases of a level where one team attacks and the other defends.
class GameModeInfo : public Behaviour
{
public:
    static void Describe(Class<GameModeInfo>& type);

    void Awake() override { instance = *this; }

    static inline Ref<GameModeInfo> instance;

    Ref<SpawnPoint> defenderMainBase, defenderBase2, defenderBase3, attackerBase;
};

enum class LayoutRole
{
    Blue,
    Red,
    Ghost,
    OthersNeutral, // all that no marker names
    AttackerBase,
    DefenderMainBase,
    DefenderBase2,
    DefenderBase3
};
void Describe(Enum<LayoutRole>& type);

/// Map makers put it beside a capture point to say what that is in one mode. The bases are the same in all.
class LayoutMarker : public Behaviour
{
public:
    static void Describe(Class<LayoutMarker>& type);

    void Start() override;

    GameModeType gameMode = GameModeType::Domination;
    LayoutRole role = LayoutRole::OthersNeutral;

private:
    void AddToLayout(SpawnPoint& point) const;
    void AddToBases(SpawnPoint& point) const;
};
