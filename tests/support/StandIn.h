#pragma once

#include "engine/math/Vector3.h"

#include <vector>

class Actor;

/// Plays where a mode can't do without the player, with mouse and keys: he walks where he is needed, fires at
/// whoever comes, and steps back from those who come close.
class StandIn
{
public:
    void GoTo(const Vector3& place) { goal = place; } // by the ways of the level
    void Act();                                       // before each frame

private:
    void FindWay(const Vector3& from);
    void Walk(const Actor& player);
    bool Fight(const Actor& player);
    void Dodge(const Actor& player) const;
    bool Heal(const Actor& player) const;
    static float Turn(const Vector3& towards); // the mouse; answers how many degrees are left
    void Hold(const Actor& player, bool fires) const;

    Vector3 goal, wayEnd;
    std::vector<Vector3> way; // what is left of it, the next point last
    int frames = 0;
    float nearest = 0; // to the next point, so far
    int stuck = 0;     // frames without coming nearer
};
