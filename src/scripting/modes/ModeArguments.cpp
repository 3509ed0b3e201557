/*
 * Carries the details of an event to the script and its changes back. The rules are copied in from
 * the parameters and out to them again, while the list of soldiers crosses as a Lua table, which
 * is made on the first request and read back by GetActors.
 */
#include "scripting/modes/ModeArguments.h"

#include "battle/GameModeParameters.h"
#include "places/CapturePoint.h"
#include "scripting/Crossing.h"
#include "soldiers/Actor.h"
#include "ui/options/OptionDropdown.h"
#include "ui/options/Options.h"

#include <algorithm>

SgmModifyRulesArgs::SgmModifyRulesArgs() : difficulty(Options::GetDropdown(OptionDropdown::Difficulty)) {}

void SgmModifyRulesArgs::CopyFrom(const GameModeParameters& other)
{
    noVehicles = other.noVehicles;
    noTurrets = other.noTurrets;
    playerTeam = Team(other.playerTeam);
    nightMode = other.nightMode;
    balance = other.balance;
}

void SgmModifyRulesArgs::CopyTo(GameModeParameters& other) const
{
    other.noVehicles = noVehicles;
    other.noTurrets = noTurrets;
    other.playerTeam = static_cast<int>(playerTeam);
    other.nightMode = nightMode;
    other.balance = balance;
}

SgmActorDiedArgs::SgmActorDiedArgs(Actor& actor, const Vector3& position, bool silentKill)
    : actor(actor), position(position), silentKill(silentKill)
{
}

// The new owner is read from the point itself, so the point must have changed hands before this is
// made.
SgmPointCapturedArgs::SgmPointCapturedArgs(CapturePoint& capturePoint, int oldOwner, bool initialOwner)
    : capturePoint(capturePoint), newOwner(Team(capturePoint.owner)), oldOwner(Team(oldOwner)),
      initialOwner(initialOwner)
{
}

SgmSpawnActorsArgs::SgmSpawnActorsArgs(std::vector<Ref<Actor>> actorsToSpawn, int team)
    : team(Team(team)), actorsToSpawn(std::move(actorsToSpawn))
{
}

const ScriptValue& SgmSpawnActorsArgs::GetTable()
{
    if (!table)
    {
        lua_State* const lua = Running::now;
        Crossing<std::vector<Ref<Actor>>>::Push(lua, actorsToSpawn);
        table = ScriptValue(lua, -1);
        lua_pop(lua, 1);
    }
    return table;
}

std::vector<Ref<Actor>> SgmSpawnActorsArgs::GetActors() const
{
    // While there is no table, the list goes back as it came, without the checks made below.
    if (!table)
        return actorsToSpawn;
    std::vector<Ref<Actor>> listed;
    lua_State* const lua = Running::now;
    table.Push(lua);
    // Reading ends at the first nil: of {a, a, nil, b}, a is taken once and b is not reached.
    for (int i = 1; lua_rawgeti(lua, -1, i), !lua_isnil(lua, -1); ++i, lua_pop(lua, 1))
    {
        auto* const actor = dynamic_cast<Actor*>(FindObject(ScriptValue(lua, -1)));
        if (actor && actor->IsReadyToSpawn() &&
            std::ranges::find(listed, actor, &Ref<Actor>::Find) == listed.end())
            listed.emplace_back(*actor);
    }
    // The nil that ended the loop and the table itself are still on the stack.
    lua_pop(lua, 2);
    return listed;
}
