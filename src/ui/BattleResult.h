/*
 * Keeps at most one battle result in a static optional, for other code to read and then remove.
 */
#pragma once

#include <array>
#include <optional>

/// How the last battle ended. It outlives the level.
struct BattleResult
{
    // Replaces the whole result, so battalions from an earlier battle are gone.
    static void SetWinner(int winningTeam) { latest = BattleResult{winningTeam}; }
    // Needs SetWinner first: without a result, value() throws.
    static void AppendBattalionResult(int team0Battalions, int team1Battalions)
    {
        latest.value().gameModeSupportsBattalions = true;
        latest->remainingBattalions = {team0Battalions, team1Battalions};
    }
    static bool HasResult() { return latest.has_value(); }
    static void PopResult() { latest.reset(); }

    static std::optional<BattleResult> latest;

    int winningTeam = 0;
    bool gameModeSupportsBattalions = false;
    std::array<int, 2> remainingBattalions{};
};

inline std::optional<BattleResult> BattleResult::latest;
