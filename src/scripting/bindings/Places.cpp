/*
 * Shows spawn points, capture points and ladders to scripts. Most entries are getters without a
 * setter or are marked const, so scripts look at places more than they change them. A script
 * usually holds a SpawnPoint and gets from it to the CapturePoint through isCapturePoint and
 * capturePoint.
 */
#include "ai/ways/Ladder.h"
#include "engine/render/MeshRenderer.h"
#include "localisation/Texts.h"
#include "places/CapturePoint.h"
#include "places/Team.h"
#include "scripting/Expose.h"
#include "scripting/ScriptError.h"
#include "scripting/bindings/Bindings.h"
#include "vehicles/TurretSpawner.h"
#include "vehicles/VehicleSpawner.h"

namespace
{
// Scripts should ask isCapturePoint first: for a plain spawn point this throws a ScriptError
// instead of returning nil.
CapturePoint& ToCapturePoint(SpawnPoint& point)
{
    if (auto* const found = dynamic_cast<CapturePoint*>(&point))
        return *found;
    throw ScriptError("not a CapturePoint");
}
} // namespace

void ExposePlaces()
{
    // The owners are converted to Team on each read, so scripts compare them with Team values and
    // not with raw numbers.
    Expose<SpawnPoint>("SpawnPoint") = {
        {"name", [](const SpawnPoint& point) { return Texts::GetValue(point.shortName); }},
        {"owner", [](const SpawnPoint& point) { return Team(point.owner); }},
        {"defaultOwner", [](const SpawnPoint& point) { return Team(point.defaultOwner); }},
        {"spawnPosition", &SpawnPoint::GetSpawnPosition},
        {"const neighours", &SpawnPoint::allNeighbors}, // scripts have always spelled them so
        {"const neighoursIncoming", &SpawnPoint::incomingNeighbors},
        {"const neighoursOutgoing", &SpawnPoint::outgoingNeighbors},
        {"const turretSpawners", &SpawnPoint::turretSpawners},
        {"const vehicleSpawners", &SpawnPoint::vehicleSpawners},
        {"isCapturePoint", [](SpawnPoint& point) { return dynamic_cast<CapturePoint*>(&point) != nullptr; }},
        {"capturePoint", ToCapturePoint},
    };
    // An entry without a pointer names members directly, and one string can list several.
    Expose<CapturePoint>("CapturePoint") = {
        {"captureRange captureFloor captureCeiling captureRate"},
        {"const flagRenderer", &CapturePoint::flagRenderer},
    };
    Expose<Ladder>("Ladder") = {
        {"const height"},
        {"bottomPosition", &Ladder::GetBottomPosition},
        {"topPosition", &Ladder::GetTopPosition},
        {"bottomExitPosition", &Ladder::GetBottomExitPosition},
        {"topExitPosition", &Ladder::GetTopExitPosition},
    };
}
