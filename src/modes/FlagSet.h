#pragma once

#include "engine/scene/Ref.h"

#include <vector>

class CapturePoint;

/// Places that are fought over together.
struct FlagSet
{
    FlagSet() = default;
    explicit FlagSet(std::vector<Ref<CapturePoint>> flags);

    float GetScore(int favorTeam) const; // how well it suits as the next one
    bool Contains(const CapturePoint& flag) const;
    int CountOwnedBy(int team) const;
    bool operator==(const FlagSet& other) const; // in any order

    std::vector<Ref<CapturePoint>> flags;
    float baseScore = 0;
};
