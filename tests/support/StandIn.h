#pragma once

#include "engine/input/KeyCode.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Ref.h"

#include <vector>

class Fighter;

/// Plays where a mode can't do without the player, with mouse and keys: he walks where he is needed, fires at
/// whoever comes, and steps back from those who come close.
class StandIn
{
public:
    StandIn() = default;
    StandIn(const StandIn&) = delete;
    ~StandIn();                                            // lets go of all keys
    void GoTo(const Vector3& place) { goal = place; }      // by the ways of the level
    void Act();                                            // before each frame
    void SetSkill(float share) { clumsiness = 1 - share; } // 1: he sees and hits like a machine
    static float Turn(const Vector3& towards);             // the mouse; answers how many degrees are left

protected:
    static constexpr int guns = 2; // the first places in his hands

    static void Set(KeyCode key, bool isDown);
    void Walk(const Fighter& player);
    Ref<Fighter> FindEnemy(const Fighter& player) const; // gunners come first, then whoever is near
    bool Fight(const Fighter& player);
    bool Notices(const Ref<Fighter>& enemy); // some moments after he could
    Vector3 Tremble(float distance);         // by how much he misses there
    bool UseBags() const;
    bool Load(const Fighter& player, float share) const;
    static bool IsHolding(int slot, const Fighter& player);
    void TakeWeapon(int slot, const Fighter& player) const;

    Vector3 goal;
    float sight = 70;    // metres from which he opens fire
    float hipRange = 35; // metres up to which he doesn't take aim
    int frames = 0;

private:
    bool UseBag(int slot, const Fighter& player) const;
    void FindWay(const Vector3& from);
    static Vector3 GetWeakSpot(const Fighter& enemy);
    static bool HasClearShot(const Fighter& player, float distance); // no comrade stands in the way
    void Dodge(const Fighter& player) const;
    void Hold(const Fighter& player, bool fires) const;

    Vector3 wayEnd;
    std::vector<Vector3> way; // what is left of it, the next point last
    float nearest = 0;        // to the next point, so far
    int stuck = 0;            // frames without coming nearer
    float clumsiness = 0;
    Ref<Fighter> target;
    int seenFor = 0;          // frames
    Vector3 error, nextError; // of his aim, for each metre that the shot flies
};
