#pragma once

#include <string>

class Fighter;

/// What whoever plays a battle may count on, whatever has happened before.
class PlaysOn
{
public:
    static Fighter& GetSoldier();   // his own
    static std::string PrintOpen(); // what lies over the battle: "menu pause "
    static bool IsOver();           // he has left it, or it has been decided
    static bool Lives();            // in a battle that goes on

    static bool GoOn();             // he closes whatever is open, and comes back if he is dead, or should
    static bool Fires(int slot);    // what he carries there, if he can use it now
    static std::string FindFault(); // why he can't play on: "he doesn't turn"
};
