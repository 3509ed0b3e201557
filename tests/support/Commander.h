#pragma once

#include "engine/scene/Ref.h"

#include <array>
#include <string>
#include <unordered_map>
#include <vector>

class LevelClickable;

/// A simple player of the campaign, who clicks on levels as people do. He thinks one move ahead.
class Commander
{
public:
    /// How his battles end.
    enum class Battles
    {
        Resolved, // by the campaign itself
        Rounds,   // as he wins so many percent of their rounds
        Fought    // by bots, on their levels
    };

    struct Battle
    {
        std::string place, level;
        int attacker = 0, winner = 0;            // teams
        std::array<int, 2> battalions{}, left{}; // by team
        float seconds = 0;
    };

    explicit Commander(Battles kind = Battles::Resolved, int skill = 50) : kind(kind), skill(skill) {}

    static void OpenRoom(); // for a new campaign, or the one that was played last
    void PlayTurn();        // and waits for the other team to play its own

    std::vector<Battle> battles;

private:
    using Level = Ref<LevelClickable>;

    struct Source
    {
        Level level;
        int count;
    };
    struct Step
    {
        int away = 0; // moves
        Level next;   // on the way there
    };
    using Ways = std::unordered_map<Level, Step>;

    static Ways FindWays(const std::vector<Level>& goals);
    static int CountThreat(const Level& level);
    static int GetGarrison(const Level& level);
    static std::vector<Source> Gather(const Level& destination, int most);
    float Rate(const Level& level, const Ways& toGoal) const;

    void Recruit() const;
    bool Advance();
    void Reinforce();
    void Move(const std::vector<Source>& sources, const Level& destination);
    void FinishBattle();
    void PlayRounds() const;
    static float Fight(); // how long it took

    Battles kind;
    int skill;
};
