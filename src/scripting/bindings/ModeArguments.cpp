/*
 * Binds the argument structs of the game modes to Lua, one Expose table for each struct. A table
 * maps names to member pointers, so a script's reads and writes go straight to the fields with no
 * check in between. ToString() gives the bare type name without field values.
 */
#include "scripting/modes/ModeArguments.h"
#include "places/CapturePoint.h"
#include "scripting/Expose.h"
#include "scripting/bindings/Bindings.h"
#include "soldiers/Fighter.h"

void ExposeModeArguments()
{
    // The const prefix sets difficulty apart: scripts can read it, while the other fields here can
    // also be assigned.
    Expose<SgmModifyRulesArgs>("SgmModifyRulesArgs") = {
        {"noVehicles", &SgmModifyRulesArgs::noVehicles},
        {"noTurrets", &SgmModifyRulesArgs::noTurrets},
        {"playerTeam", &SgmModifyRulesArgs::playerTeam},
        {"nightMode", &SgmModifyRulesArgs::nightMode},
        {"balance", &SgmModifyRulesArgs::balance},
        {"spawnDeadActors", &SgmModifyRulesArgs::spawnDeadActors},
        {"const difficulty", &SgmModifyRulesArgs::difficulty},
        {"ToString()", [](const SgmModifyRulesArgs&) { return "SgmModifyRulesArgs"; }},
    };
    // actorsToSpawn goes through GetTable and SetTable instead of a member pointer, so a script
    // reads and assigns the whole list as one Lua table.
    Expose<SgmSpawnActorsArgs>("SgmSpawnActorsArgs") = {
        {"actorsToSpawn", &SgmSpawnActorsArgs::GetTable,
         [](SgmSpawnActorsArgs& args, const ScriptTable& table) { args.SetTable(table); }},
        {"team", &SgmSpawnActorsArgs::team},
        {"ToString()", [](const SgmSpawnActorsArgs&) { return "SgmSpawnActorsArgs"; }},
    };
    // Three owners are passed side by side, so a handler can compare them without having kept any
    // earlier state itself.
    Expose<SgmPointCapturedArgs>("SgmPointCapturedArgs") = {
        {"capturePoint", &SgmPointCapturedArgs::capturePoint},
        {"initialOwner", &SgmPointCapturedArgs::initialOwner},
        {"newOwner", &SgmPointCapturedArgs::newOwner},
        {"oldOwner", &SgmPointCapturedArgs::oldOwner},
        {"ToString()", [](const SgmPointCapturedArgs&) { return "SgmPointCapturedArgs"; }},
    };
    Expose<SgmActorDiedArgs>("SgmActorDiedArgs") = {
        {"actor", &SgmActorDiedArgs::actor},
        {"position", &SgmActorDiedArgs::position},
        {"silentKill", &SgmActorDiedArgs::silentKill},
        {"ToString()", [](const SgmActorDiedArgs&) { return "SgmActorDiedArgs"; }},
    };
    Expose<SgmLoadoutAcceptedArgs>("SgmLoadoutAcceptedArgs") = {
        {"firstTime", &SgmLoadoutAcceptedArgs::firstTime},
        {"ToString()", [](const SgmLoadoutAcceptedArgs&) { return "SgmLoadoutAcceptedArgs"; }},
    };
}
