/*
 * Ties the named fields of a map file to two records, and hands out those parts of the larger one
 * that need a check first. The short record reads just the version, name and autosave flag; the
 * full one shares these through DescribeHeader and adds the map's contents. Once it is filled, its
 * links are taken through GetNeighbours and its light through CopyLightTo.
 */
#include "maps/MapDescriptorDataV1.h"

#include "engine/platform/Log.h"
#include "engine/scene/Class.h"

#include <fmt/format.h>

namespace
{
// A template, so that both records list the same three fields and can't drift apart.
template <class T>
void DescribeHeader(Class<T>& type)
{
    type.Field("version", &T::version);
    type.Field("name", &T::name);
    type.Field("isAutosave", &T::isAutosave);
}
} // namespace

void MapDescriptorDataHeader::Describe(Class<MapDescriptorDataHeader>& type)
{
    DescribeHeader(type);
}

void MapDescriptorDataV1::Describe(Class<MapDescriptorDataV1>& type)
{
    DescribeHeader(type);
    type.Field("capturePoints", &MapDescriptorDataV1::capturePoints);
    type.Field("neighbours", &MapDescriptorDataV1::neighbours);
    type.Field("minimapCamera", &MapDescriptorDataV1::minimapCamera);
    type.Field("sceneryCamera", &MapDescriptorDataV1::sceneryCamera);
    type.Field("worldData", &MapDescriptorDataV1::worldData);
    type.Field("timeOfDay", &MapDescriptorDataV1::timeOfDay);
    type.Field("prefabs", &MapDescriptorDataV1::prefabs);
    type.Field("materials", &MapDescriptorDataV1::materials);
    type.Field("vehicleSpawners", &MapDescriptorDataV1::vehicleSpawners);
    type.Field("turretSpawners", &MapDescriptorDataV1::turretSpawners);
    type.Field("avoidanceBoxes", &MapDescriptorDataV1::avoidanceBoxes);
    type.Field("terrain", &MapDescriptorDataV1::terrain);
    type.Field("astarPath", &MapDescriptorDataV1::astarPath);
    type.Field("coverPoints", &MapDescriptorDataV1::coverPoints);
    type.Field("atmosphereData", &MapDescriptorDataV1::atmosphereData);
}

// Links name capture points by index. With three points, a link from 0 to 2 stays, while one from
// 1 to 3 is logged and left out, so callers may index with what they get.
std::vector<NeighbourDataV1> MapDescriptorDataV1::GetNeighbours() const
{
    const int count = static_cast<int>(capturePoints.size());
    const auto isKnown = [&](int point) { return point >= 0 && point < count; };
    std::vector<NeighbourDataV1> known;
    for (const NeighbourDataV1& link : neighbours)
        if (isKnown(link.capturePointA) && isKnown(link.capturePointB))
            known.push_back(link);
        else
            Log(LogKind::Warning, fmt::format("Dropped connection between CapturePoint {} and {}. Only {} "
                                              "capture points are known.",
                                              link.capturePointA, link.capturePointB, count));
    return known;
}

void MapDescriptorDataV1::CopyLightTo(TimeOfDay& time, LevelColorGrading& grading) const
{
    constexpr int withoutLight = 2;
    if (version <= withoutLight)
        return;
    // Reached from version 3 on; older maps leave both targets as they are. The atmosphere gets
    // the time of day too, after its own record has filled it.
    timeOfDay.CopyTo(time);
    atmosphereData.CopyTo(grading, time);
}
