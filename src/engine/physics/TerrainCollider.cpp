/*
 * Makes Bullet's shape from the heights of a Terrain, and finds ray hits and triangles on it.
 * MakeShape gives a TerrainField, or an empty shape while there are no heights, so Meet and
 * AddTriangles check the type before they cast. Both work around the field's middle and add the
 * collider's centre to what they hand back.
 */
#include "engine/physics/TerrainCollider.h"

#include "engine/physics/BoxRay.h"
#include "engine/physics/Meeting.h"
#include "engine/physics/TerrainField.h"
#include "engine/render/Terrain.h"

#include <BulletCollision/CollisionShapes/btEmptyShape.h>

#include <algorithm>

namespace
{
/// Hands on triangles clockwise, seen from above.
template <class Visit>
struct Triangles final : btTriangleCallback
{
    explicit Triangles(const Visit& visit) : visit(visit) {}
    void processTriangle(btVector3* corners, int, int) override
    {
        // For corners (0,0,0), (0,0,1), (1,0,0) the product points up, so they stay as they are.
        // If it points down, the last two are swapped.
        const bool turns = (corners[1] - corners[0]).cross(corners[2] - corners[0]).y() < 0;
        visit(FromBullet(corners[0]), FromBullet(corners[turns ? 2 : 1]), FromBullet(corners[turns ? 1 : 2]));
    }
    // Only a reference, so the visitor has to outlive this.
    const Visit& visit;
};
} // namespace

std::shared_ptr<btCollisionShape> TerrainCollider::MakeShape(const Vector3&)
{
    const Terrain& terrain = GetComponent<Terrain>();
    if (terrain.GetSide() == 0)
        return std::make_shared<btEmptyShape>(); // it has no heights yet
    const int side = terrain.GetSide();
    std::vector<float> heights(static_cast<std::size_t>(side) * side);
    terrain.GetHeights({0, 0, side, side}, heights.data());
    const auto [low, high] = std::ranges::minmax(heights);
    // The bounds have to be as far below zero as above: heights from -3 to 5 give max(3, 5) + 1 =
    // 6. The added metre keeps flat ground from having bounds without thickness.
    const float reach = std::max(-low, high) + 1; // the shape lies around the middle of the two
    // There is one cell fewer than there are heights in a row: 101 heights over 100 metres make
    // cells of 1 metre.
    const float cell = terrain.size / static_cast<float>(side - 1);
    return std::shared_ptr<btCollisionShape>(new TerrainField(std::move(heights), side, reach, cell));
}

void TerrainCollider::Meet(const Ray& ray, Meeting& nearest) const
{
    if (GetShape().getShapeType() != TERRAIN_SHAPE_PROXYTYPE)
        return;
    const auto& field = static_cast<const TerrainField&>(GetShape());
    const Vector3& middle = GetPlace().center;
    // Only the origin moves, so distances along this ray can be compared with those found on other
    // colliders.
    const Ray local{ray.origin - middle, ray.direction};
    btVector3 low, high;
    field.getAabb(btTransform::getIdentity(), low, high);
    const float enter = BoxRay(local).Enter(FromBullet(low), FromBullet(high), nearest.distance);
    if (enter == infinity)
        return;
    // The distance goes in by reference, so a hit that lowers it also shortens the rest of the
    // walk.
    field.EachAlong(local, enter, nearest.distance,
                    [&](const Vector3& a, const Vector3& b, const Vector3& c) {
                        if (!Enter(a, b, c, local, nearest))
                            return;
                        // The point was found around the field's middle and has to go back into
                        // the world.
                        nearest.point += middle;
                        nearest.collider = this;
                    });
}

void TerrainCollider::AddTriangles(std::vector<Vector3>& corners) const
{
    if (GetShape().getShapeType() != TERRAIN_SHAPE_PROXYTYPE)
        return;
    const auto& field = static_cast<const btHeightfieldTerrainShape&>(GetShape());
    const Vector3& middle = GetPlace().center;
    const auto add = [&](const Vector3& a, const Vector3& b, const Vector3& c) {
        corners.insert(corners.end(), {middle + a, middle + b, middle + c});
    };
    Triangles triangles(add);
    btVector3 low, high;
    field.getAabb(btTransform::getIdentity(), low, high);
    // The field's own bounds reach below its lowest height, so no cell is passed over as too low.
    field.processAllTriangles(&triangles, low, high);
}
