#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

#include <array>
#include <map>

class Fighter;
class AiActorController;

/// Watches a battle and keeps its figures.
class BattleRecord : public Behaviour
{
public:
    static BattleRecord& Begin(); // once the level has started

    void Update() override;

    float GetLongestIdle() const;    // seconds
    std::string PrintReport() const; // who stood idle and why, and who never shot

    /// What makes a fight of it, how often it happened.
    struct Deeds
    {
        int grenades = 0, smokes = 0, bandages = 0, ammunition = 0; // thrown
        int covers = 0, duckings = 0;                               // places taken, and alarms by near misses
        int attacks = 0, defences = 0;                              // orders
        float inFormation = 0;                                      // share of the time when squads march
        float crowded = 0;                                          // share of soldiers who stand in another
    };
    Deeds GetDeeds() const;

    int shots = 0, hits = 0, captures = 0, squadsWithoutOrder = 0, runsInPlace = 0;
    int killedByComrades = 0;
    int belowGround = 0, flung = 0; // soldiers, each second: where or as fast as nobody can walk
    float firstHit = -1;            // seconds from the start; below zero: nobody was hit
    std::array<int, 2> kills{};     // by the killer's team
    float longestDead = 0;          // seconds until somebody came back

private:
    /// What one soldier has done, and how long he has done nothing.
    struct Service
    {
        int shotsBefore = 0;
        int shots = 0, hits = 0, kills = 0, deaths = 0;
        Vector3 lastPlace;
        double activeAt = 0;   // game time
        float longestIdle = 0; // seconds
        std::string reason;
        Vector3 stridePlace; // where he was when he last got on
        double strideAt = 0, thrownAt = 0, seatedAt = -100;
        bool wasInCover = false, wasTakingFire = false;
    };

    void Listen();
    void CountHitsOn(Fighter& actor);
    void Watch(Fighter& actor);
    void WatchStride(const AiActorController& bot, Service& service);
    void WatchThrows(const Fighter& actor, Service& service);
    void LookAround(); // once a second
    Service& Get(const Fighter& actor);

    std::vector<Service> services; // by actorIndex
    std::map<std::string, int> wallsRunAgainst;
    Deeds deeds;
    int marching = 0, marchingInFormation = 0, standing = 0, standingInEachOther = 0;
    double nextLook = 0;
};
