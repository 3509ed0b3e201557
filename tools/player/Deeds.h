#pragma once

#include "engine/math/Vector2.h"
#include "engine/math/Vector3.h"

#include <string>

/// What the player can be made to do in a battle beyond keys and fingers.
class Deeds
{
public:
    static void Press(const std::string& widget); // with the mouse
    static void MoveMouse(const Vector2& to);
    static void Drag(const Vector2& from, const Vector2& to);
    static void JoinFight(); // beside the comrade who is closest to an enemy
    static void PutAt(const Vector3& place, float yaw);
    static void PrintPlace();        // as PutAt takes it
    static void Hunt(float seconds); // aims and fires at whomever he sees
    static void Give(const std::string& weapon);
    static void Board(int seat);                                      // of the nearest vehicle
    static void WreckVehicle();                                       // the nearest
    static void Mount(const std::string& vehicle);                    // a new one, where he stands
    static void Steer(const Vector2& pixelsPerSecond, float seconds); // with the mouse
    static void HitVehicle();                                         // that he sits in
    static void Die();
    static void FightGhost(float seconds);
    static void LeadOperation(float seconds);
    static void ApproachTask(float metres);
    static void FollowLights(float seconds); // of a haunted night, at most so long
    static void GatherSquad(int size);       // of the nearest comrades
    static void LetEnemiesSearch();          // three begin to make him out
    static void SetObjectives();             // at every place, the first one done
};
