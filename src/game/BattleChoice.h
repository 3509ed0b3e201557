#pragma once

#include "engine/scene/Ref.h"
#include "maps/MapEntry.h"

class GameObject;

/// What somebody asks for on a command line. Whatever can't be had is refused, and the refusal says what can.
class BattleChoice
{
public:
    static MapEntry FindLevel(const std::string& name); // or a map file
    static Ref<GameObject> FindMode(const std::string& name);
    static int ReadSoldiers(const std::string& count); // of both teams, the player included
};
