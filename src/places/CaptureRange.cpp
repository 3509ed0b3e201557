#include "places/CaptureRange.h"

#include "engine/render/MeshRenderer.h"
#include "engine/render/Terrain.h"
#include "engine/render/meshes/Mesh.h"
#include "engine/scene/Active.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "level/WaterLevel.h"
#include "places/CapturePoint.h"

#include <algorithm>
#include <cmath>
#include <numbers>

void CaptureRange::Start()
{
    constexpr int corners = 96;
    constexpr float height = 0.5f, below = 0.3f; // metres
    constexpr Color visible{1, 1, 1, 0.4f}, clear{1, 1, 1, 0};
    const CapturePoint& point = *GetGameObject().FindInParents<CapturePoint>();
    const Terrain* const ground = FindActive<Terrain>();
    const Vector3 middle = GetTransform().GetPosition();
    GetTransform().SetRotation({}); // the ground isn't turned either

    Mesh::Triangles triangles;
    for (int i = 0; i < corners; ++i)
    {
        const float angle = static_cast<float>(i) * 2 * std::numbers::pi_v<float> / corners;
        Vector3 at = Vector3(std::cos(angle), 0, std::sin(angle)) * point.captureRange;
        if (ground)
            at.y = std::max(ground->GetHeight(middle.x + at.x, middle.z + at.z), WaterLevel::GetHeight()) -
                   middle.y;
        triangles.positions.insert(triangles.positions.end(),
                                   {at - Vector3::up * below, at + Vector3::up * height});
        triangles.colors.insert(triangles.colors.end(), {visible, clear});
        const int low = i * 2, next = (low + 2) % (corners * 2);
        for (const int corner : {low, low + 1, next, next, low + 1, next + 1,  // from outside
                                 low, next, low + 1, next, next + 1, low + 1}) // and from inside
            triangles.corners.push_back(corner);
    }
    curtain = *new Mesh;
    curtain->SetTriangles(triangles);
    auto& renderer = GetComponent<MeshRenderer>();
    renderer.mesh = curtain;
    renderer.Refresh();
}

void CaptureRange::OnDestroy()
{
    if (curtain)
        DestroyNow(*curtain);
}
