#pragma once

#include <array>
#include <optional>

/// How the last battle ended. It outlives the level.
struct BattleResult
{
    static constexpr int DRAW = -1;

    static void SetWinner(int winningTeam) { latest = BattleResult{winningTeam}; }
    static void AppendBattalionResult(int team0Battalions, int team1Battalions)
    {
        latest.value().gameModeSupportsBattalions = true;
        latest->remainingBattalions = {team0Battalions, team1Battalions};
    }
    /// Of a mode with battalions: the loser has none left, whatever he still had.
    static void Store(int winningTeam, const std::array<int, 2>& battalions)
    {
        SetWinner(winningTeam);
        AppendBattalionResult(battalions[0], battalions[1]);
        latest->remainingBattalions.at(1 - winningTeam) = 0;
    }
    static bool HasResult() { return latest.has_value(); }
    static void PopResult() { latest.reset(); }

    static std::optional<BattleResult> latest;

    int winningTeam = DRAW;
    bool gameModeSupportsBattalions = false;
    std::array<int, 2> remainingBattalions{};
};

inline std::optional<BattleResult> BattleResult::latest;
