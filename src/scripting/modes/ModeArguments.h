#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Object.h"
#include "engine/scene/Ref.h"
#include "places/Team.h"
#include "scripting/ScriptValue.h"

#include <vector>

class Actor;
class CapturePoint;
struct GameModeParameters;

// What a scripted game mode asks its script about. The script reads it, changes it, and the mode goes on with
// what it has become.

/// The rules of the battle, before anything has been placed.
class SgmModifyRulesArgs : public Object
{
public:
    SgmModifyRulesArgs();
    void CopyFrom(const GameModeParameters& other);
    void CopyTo(GameModeParameters& other) const;

    bool noVehicles = false, noTurrets = false;
    Team playerTeam = Team::Blue;
    bool nightMode = false;
    float balance = 0.5f;         // red's share of the soldiers
    bool spawnDeadActors = false; // the dead return as soon as they can, not in waves alone
    int difficulty;               // as the player has set it
};

class SgmActorDiedArgs : public Object
{
public:
    SgmActorDiedArgs(Actor& actor, const Vector3& position, bool silentKill);

    Ref<Actor> actor;
    Vector3 position;
    bool silentKill;
};

class SgmPointCapturedArgs : public Object
{
public:
    SgmPointCapturedArgs(CapturePoint& capturePoint, int oldOwner, bool initialOwner);

    Ref<CapturePoint> capturePoint;
    Team newOwner, oldOwner;
    bool initialOwner;
};

class SgmLoadoutAcceptedArgs : public Object
{
public:
    explicit SgmLoadoutAcceptedArgs(bool firstTime) : firstTime(firstTime) {}

    bool firstTime;
};

class SgmSpawnActorsArgs : public Object
{
public:
    SgmSpawnActorsArgs(std::vector<Ref<Actor>> actorsToSpawn, int team);

    /// The script gets one table for the list, and may take soldiers out of it or put others in.
    const ScriptValue& GetTable();
    void SetTable(const ScriptValue& value) { table = value; }
    std::vector<Ref<Actor>> GetActors() const; // whoever is on it now and can be spawned

    Team team;

private:
    std::vector<Ref<Actor>> actorsToSpawn;
    ScriptValue table; // none: the script hasn't asked for it
};
