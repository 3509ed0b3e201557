#pragma once

#include "battle/GameModeParameters.h"
#include "maps/MapEntry.h"

#include <string>
#include <vector>

class CommandLine;

/// The battle that somebody asks for on a command line. Whatever can't be had is refused, and the refusal
/// says what can.
struct BattleChoice
{
    void AddTo(CommandLine& line);
    bool IsWanted() const;                    // somebody has asked for a battle at all
    void TryOutMods() const;                  // before the managers start
    GameModeParameters GetParameters() const; // once they have: a mod may bring its own mode
    MapEntry GetLevel() const;

    static MapEntry FindLevel(const std::string& name); // or a map file
    static Ref<GameObject> FindMode(const std::string& name);

    std::string level = "island", mode = "Skirmish";
    int soldiers = 50;                  // of both teams, the player included
    std::string monsters = "none";      // in place of the red soldiers
    std::vector<std::string> mods = {}; // their folders or files
    bool isNight = false, isHaunted = false;
};
