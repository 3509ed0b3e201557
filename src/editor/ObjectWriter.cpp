/*
 * Fills a map descriptor from the objects in the editor. Each list is made by asking MapEditor for
 * the objects to save and appending what their Save returns, so the order of a search becomes the
 * order in the file. Links between capture points refer to that order. The single scenery camera
 * is saved directly.
 */
#include "editor/MapEditor.h"
#include "editor/objects/MeoAvoidanceBox.h"
#include "editor/objects/MeoCapturePoint.h"
#include "editor/objects/MeoPrefab.h"
#include "editor/objects/MeoSceneryCamera.h"
#include "editor/objects/MeoSpawners.h"
#include "maps/MapDescriptorDataV1.h"

#include <algorithm>

namespace
{
template <class T, class Record>
void Write(std::vector<Record>& records)
{
    for (const Ref<T>& object : MapEditor::FindObjectsToSave<T>())
        records.push_back(object->Save());
}

/// Files know capture points by their places in the list.
void WriteLinks(std::vector<NeighbourDataV1>& records)
{
    // The same search as in Write<MeoCapturePoint>, so a position in this list is also the
    // position of the saved record.
    const std::vector<Ref<MeoCapturePoint>> points = MapEditor::FindObjectsToSave<MeoCapturePoint>();
    const auto find = [&](const Ref<MeoCapturePoint>& point) {
        // A point that isn't in the list gives points.size(), which the test against count below
        // turns into a dropped link.
        return static_cast<int>(std::ranges::find(points, point) - points.begin());
    };
    const int count = static_cast<int>(points.size());
    for (const Ref<MeoCapturePoint>& point : points)
        for (const auto& [a, b, byLand, byWater, oneWay] : point->GetNeighbours())
            if (find(a) < count && find(b) < count)
                records.push_back({find(a), find(b), byLand, byWater, oneWay});
}
} // namespace

void MapEditor::WriteObjects(MapDescriptorDataV1& descriptor) const
{
    // Comes before the capture points are saved, so that their records are made from the new
    // distribution.
    MeoCapturePoint::DistributeSpawnPoints();
    Write<MeoCapturePoint>(descriptor.capturePoints);
    WriteLinks(descriptor.neighbours);
    Write<MeoPrefab>(descriptor.prefabs);
    Write<MeoVehicleSpawner>(descriptor.vehicleSpawners);
    Write<MeoTurretSpawner>(descriptor.turretSpawners);
    Write<MeoAvoidanceBox>(descriptor.avoidanceBoxes);
    descriptor.sceneryCamera = sceneryCamera->Save();
}
