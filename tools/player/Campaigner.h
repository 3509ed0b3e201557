#pragma once

#include "support/StandIn.h"

#include "engine/scene/Behaviour.h"

class Fighter;
class GameObject;
class Photographer;

/// Plays a whole battle in the player's place, and tells when he first hits somebody and how each of his
/// lives ends.
class Campaigner
{
public:
    Campaigner(Photographer& photographer, float skill);
    Campaigner(const Campaigner&) = delete;
    ~Campaigner();

    void Play(float seconds);

private:
    void Watch();
    void FindGoal(); // the closest place that isn't ours
    void Report(const Ref<Fighter>& killer);

    Photographer& photographer;
    Ref<GameObject> witness; // hears of hits and deaths, until the scene ends
    StandIn hands;
    int lives = 0, kills = 0;
    bool hasHit = false;
    double spawnedAt = 0; // game time
    float pictureIn = -1; // seconds; below zero: none is due
};
