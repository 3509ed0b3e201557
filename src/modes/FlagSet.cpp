/*
 * Rates and compares groups of places, so that the most suitable one can be picked for a round.
 * How well the places connect is rated once, on construction; owners and fighting are looked at
 * anew with each score.
 */
#include "modes/FlagSet.h"

#include "engine/math/Random.h"
#include "places/CapturePoint.h"

#include <algorithm>
#include <cmath>
#include <limits>

FlagSet::FlagSet(std::vector<Ref<CapturePoint>> places) : flags(std::move(places)), baseScore(1)
{
    // Each place has to touch the next, and the last one the first: three in a triangle keep 1, a
    // mere chain gets 0.
    for (std::size_t i = 0; i < flags.size(); ++i)
        if (!flags[i]->IsNeighborTo(*flags[(i + 1) % flags.size()]))
            baseScore = 0;
}

/// Balanced ownership is best, seen from a favoured team that lies behind. Fighting attracts, and untouched
/// places do above all.
float FlagSet::GetScore(int favorTeam) const
{
    constexpr float handicap = 1.5f, ALL_NEUTRAL_SCORE = 10, neighborShare = 0.2f;
    // The nearer lean comes to zero, the better. With team 0 favoured and neighbours left aside,
    // two places against one give -1.5 + 2 - 1 = -0.5, but one against two gives -2.5.
    float score = baseScore, lean = favorTeam < 0 ? 0 : favorTeam == 0 ? -handicap : handicap;
    const auto value = [](int owner) { return owner == 0 ? 1.0f : owner == 1 ? -1.0f : 0.0f; };
    bool allNeutral = true;
    for (const Ref<CapturePoint>& flag : flags)
    {
        if (!flag->IsActiveAndEnabled())
            return std::numeric_limits<float>::lowest();
        lean += value(flag->owner);
        allNeutral &= flag->owner < 0;
        for (const Ref<SpawnPoint>& neighbor : flag->allNeighbors)
            lean += neighborShare * value(neighbor->owner);
        score += flag->IsSafe() ? 0.0f : 1.0f;
    }
    return score + (allNeutral ? ALL_NEUTRAL_SCORE : 0) - std::abs(lean) + Random::Range(0, 0.5f);
}

bool FlagSet::Contains(const CapturePoint& flag) const
{
    return std::ranges::any_of(flags, [&](const Ref<CapturePoint>& own) { return &*own == &flag; });
}

int FlagSet::CountOwnedBy(int team) const
{
    return static_cast<int>(
        std::ranges::count_if(flags, [team](const Ref<CapturePoint>& flag) { return flag->owner == team; }));
}

bool FlagSet::operator==(const FlagSet& other) const
{
    // With equal sizes one direction is enough, as long as no place occurs twice in a set.
    return flags.size() == other.flags.size() &&
           std::ranges::all_of(flags, [&](const Ref<CapturePoint>& flag) { return other.Contains(*flag); });
}
