/*
 * Shapes a coast from formulas when the object wakes. Awake sets the heights, paints the layers,
 * refreshes the collider and lifts the children; Start then darkens the ground below the meshes.
 * GetHeight rests on GetBank, and that on GetAway. They take x and z from the terrain's middle and
 * change no state, so the height map and the children get the same ground.
 */
#include "level/Valley.h"

#include "engine/math/Maths.h"
#include "engine/physics/TerrainCollider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Active.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"

#include <algorithm>
#include <cmath>

namespace
{
/// From 0 at one value to 1 at another.
float Ramp(float from, float to, float value)
{
    // The ends may be given backwards for a ramp that falls: Ramp(14, 8, 11) is 0.5. They must
    // differ, or this divides by zero.
    return SmoothStep(0, 1, (value - from) / (to - from));
}

/// Calls visit with each place of a grid across the terrain, row by row.
template <class Visit>
void EachPlace(const Terrain& terrain, int side, const Visit& visit)
{
    // A row of side points has side - 1 gaps, so the outer points lie on the terrain's edges.
    const float cell = terrain.size / static_cast<float>(side - 1);
    for (int i = 0; i < side * side; ++i)
        visit(static_cast<float>(i % side) * cell - terrain.size / 2,
              static_cast<float>(i / side) * cell - terrain.size / 2);
}
} // namespace

void TroddenWay::Describe(Class<TroddenWay>& type)
{
    type.Field("points", &TroddenWay::points);
    type.Field("width", &TroddenWay::width);
}

float TroddenWay::GetDistance(const Vector3& place) const
{
    float nearest = infinity;
    for (std::size_t i = 0; i < points.size(); ++i)
    {
        // The last point is paired with itself, so a single point works as a spot. Its way has no
        // length, and the 0.001 below keeps the division finite.
        const Vector3 start = points[i], way = points[std::min(i + 1, points.size() - 1)] - start;
        const float share = Clamp01(Dot(place - start, way) / std::max(Dot(way, way), 0.001f));
        nearest = std::min(nearest, Length(start + way * share - place));
    }
    return nearest;
}

void Valley::Describe(Class<Valley>& type)
{
    type.Field("width", &Valley::width);
    type.Field("hills", &Valley::hills);
    type.Field("beach", &Valley::beach);
    type.Field("sea", &Valley::sea);
    type.Field("ways", &Valley::ways);
}

void Valley::Awake()
{
    Terrain& terrain = GetComponent<Terrain>();
    terrain.SetResolution(257, 512);
    // Heights go first: Paint reads the steepness from the terrain.
    Shape(terrain);
    Paint(terrain);
    GetComponent<TerrainCollider>().Refresh();
    for (Transform* const thing : GetTransform().GetChildren())
    {
        // A child's own y counts as its height above the ground, so it is added and not replaced.
        const Vector3 place = thing->GetLocalPosition();
        thing->SetLocalPosition(place + Vector3::up * GetHeight(place.x, place.z));
    }
}

void Valley::Start()
{
    Terrain& terrain = GetComponent<Terrain>();
    EachActive<MeshRenderer>([&](const MeshRenderer& thing) { terrain.DarkenBelow(thing.GetBounds()); });
}

float Valley::GetAway(float x, float z) const
{
    // Beyond z = 0 the meadow ends in a half circle; before it, x alone counts. With a width of
    // 200, (0, 150) is 50 metres away and (130, -60) is 30. Inside, the result is negative.
    return std::hypot(x, std::max(z, 0.0f)) - width / 2;
}

float Valley::GetBank(float x, float z) const
{
    constexpr float range = 125; // metres from the meadow to the sea behind the hills
    const float bays = (Noise(x / 37 + 9, 5) - 0.5f) * 50 * Ramp(20, 90, std::abs(x));
    // The nearer of two shores counts, and below 0 is water. The bays fade out towards the middle,
    // where the beach is straight.
    return std::min(z - beach + bays, range - GetAway(x, z));
}

float Valley::GetHeight(float x, float z) const
{
    const float bank = GetBank(x, z);
    // Both formulas give sea at a bank of 0, so the shore has no step.
    if (bank < 0)
        return sea - 12 * Ramp(0, -60, bank);
    const float ridges = Noise(x / 48 + 3, z / 48 + 7) * 0.75f + Noise(x / 17, z / 17 + 2) * 0.25f;
    // In the meadow GetAway is at most 0, so its ramp makes the hill 0 and the ground level.
    const float hill = hills * (0.4f + 1.2f * ridges) * Ramp(0, 60, GetAway(x, z)) * Ramp(0, 45, bank);
    return std::lerp(sea, hill, Ramp(0, 9, bank));
}

void Valley::Shape(Terrain& terrain) const
{
    const int side = terrain.GetSide();
    std::vector<float> heights;
    EachPlace(terrain, side, [&](float x, float z) { heights.push_back(GetHeight(x, z)); });
    terrain.SetHeights({0, 0, side, side}, heights.data());
}

void Valley::Paint(Terrain& terrain) const
{
    const int side = terrain.GetWeightSide();
    const Vector3 middle = GetTransform().GetPosition();
    std::vector<float> earth, sand, rock;
    EachPlace(terrain, side, [&](float x, float z) {
        float worn = 0;
        for (const TroddenWay& way : ways)
            worn = std::max(worn, Ramp(way.width / 2 + 1, way.width / 2 - 1, way.GetDistance({x, 0, z})));
        // Sand needs both nearness to the water and low ground. At 11 metres from the water and a
        // height below 1, dry is 0.5: half sand, with earth and rock halved.
        const float dry = 1 - Ramp(14, 8, GetBank(x, z)) * Ramp(2.5f, 1, GetHeight(x, z));
        earth.push_back(worn * dry);
        sand.push_back(1 - dry);
        rock.push_back(dry * Ramp(37, 46, terrain.GetSteepness(middle.x + x, middle.z + z)));
    });
    // The numbers follow the order of the list, which must be that of the terrain's layers.
    int layer = 0;
    for (const std::vector<float>& weights : {earth, sand, rock})
        terrain.SetWeights(layer++, {0, 0, side, side}, weights.data());
}
