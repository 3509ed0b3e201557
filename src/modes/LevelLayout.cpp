/*
 * Turns the markers placed in a level into the data the game modes read. Start takes the spawn
 * point nearest to its marker and hands it on by role: some roles fill the layout of one mode, the
 * others fill the bases that all modes share. Either target is created on the marker's own object
 * when none exists yet, so the first marker makes it and later ones add to it.
 */
#include "modes/LevelLayout.h"

#include "engine/scene/Class.h"
#include "engine/scene/GameObject.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "modes/GameModeBase.h"
#include "places/SpawnPoint.h"

#include <algorithm>

void GameModeLevelLayout::Describe(Class<GameModeLevelLayout>& type)
{
    type.Field("gameMode", &GameModeLevelLayout::gameMode);
    type.Field("useDefaultOwners", &GameModeLevelLayout::useDefaultOwners);
    type.Field("blueSpawns", &GameModeLevelLayout::blueSpawns);
    type.Field("redSpawns", &GameModeLevelLayout::redSpawns);
    type.Field("ghostSpawns", &GameModeLevelLayout::ghostSpawns);
}

void GameModeInfo::Describe(Class<GameModeInfo>& type)
{
    type.Field("defenderMainBase", &GameModeInfo::defenderMainBase);
    type.Field("defenderBase2", &GameModeInfo::defenderBase2);
    type.Field("defenderBase3", &GameModeInfo::defenderBase3);
    type.Field("attackerBase", &GameModeInfo::attackerBase);
}

void Describe(Enum<LayoutRole>& type)
{
    type.Value("Blue", LayoutRole::Blue);
    type.Value("Red", LayoutRole::Red);
    type.Value("Ghost", LayoutRole::Ghost);
    type.Value("OthersNeutral", LayoutRole::OthersNeutral);
    type.Value("AttackerBase", LayoutRole::AttackerBase);
    type.Value("DefenderMainBase", LayoutRole::DefenderMainBase);
    type.Value("DefenderBase2", LayoutRole::DefenderBase2);
    type.Value("DefenderBase3", LayoutRole::DefenderBase3);
}

void LayoutMarker::Describe(Class<LayoutMarker>& type)
{
    type.Field("gameMode", &LayoutMarker::gameMode).Edit();
    type.Field("role", &LayoutMarker::role).Edit();
}

namespace
{
Ref<SpawnPoint> FindNearest(const Vector3& position)
{
    const std::vector<Ref<SpawnPoint>> points = World::FindAll<SpawnPoint>();
    const auto nearest = std::ranges::min_element(points, {}, [&](const Ref<SpawnPoint>& point) {
        return Distance(point->GetTransform().GetPosition(), position);
    });
    // Without a spawn point in the level there is nothing to dereference, so the caller gets an
    // empty reference and must test it.
    return nearest == points.end() ? Ref<SpawnPoint>() : *nearest;
}
} // namespace

void LayoutMarker::Start()
{
    const Ref<SpawnPoint> point = FindNearest(GetTransform().GetPosition());
    if (!point)
        return;
    // This relies on the order of LayoutRole: roles for the layout must stand before AttackerBase,
    // roles for the bases from there on.
    if (role < LayoutRole::AttackerBase)
        AddToLayout(*point);
    else
        AddToBases(*point);
}

void LayoutMarker::AddToLayout(SpawnPoint& point) const
{
    const Ref<GameModeLevelLayout> known = GameModeBase::FindLevelLayout(gameMode);
    GameModeLevelLayout& layout = known ? *known : GetGameObject().AddComponent<GameModeLevelLayout>();
    // A component just added starts with PointMatch, so the marker's mode has to be written into
    // it.
    layout.gameMode = gameMode;
    // This role speaks of the whole layout, so the point found goes unused.
    if (role == LayoutRole::OthersNeutral)
        layout.useDefaultOwners = false;
    else
        (role == LayoutRole::Blue  ? layout.blueSpawns
         : role == LayoutRole::Red ? layout.redSpawns
                                   : layout.ghostSpawns)
            .emplace_back(point);
}

void LayoutMarker::AddToBases(SpawnPoint& point) const
{
    GameModeInfo& info =
        GameModeInfo::instance ? *GameModeInfo::instance : GetGameObject().AddComponent<GameModeInfo>();
    // The entries stand in the order of the enum: DefenderBase2 is 6 and AttackerBase 4, so index
    // 2 gives defenderBase2. A second marker with the same role replaces the first one's point.
    Ref<SpawnPoint>* const bases[]{&info.attackerBase, &info.defenderMainBase, &info.defenderBase2,
                                   &info.defenderBase3};
    *bases[static_cast<int>(role) - static_cast<int>(LayoutRole::AttackerBase)] = point;
}
