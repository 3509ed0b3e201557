/*
 * Works out how high the shadows of hills reach over a grid of the land, and from that how much
 * sun a place gets. Update decides whether the grid is out of date and has Sweep carry shadows
 * from row to row along the light; GetSunlight then only blends four stored heights. Before the
 * first Update there is no grid, and everything lies in full sun.
 */
#include "engine/render/painters/HillShade.h"

#include "engine/render/Terrain.h"
#include "engine/scene/Transform.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr int mostCorners = 513;
constexpr float softness = 3, nothing = -1e9f; // metres
} // namespace

bool HillShade::Update(const Terrain& terrain, const Vector3& lightDirection, bool hasGroundChanged)
{
    constexpr float sameDirection = 0.9999f; // a turn of less than a degree can't be seen
    // The comparison is with the direction of the last sweep rather than the last call, so small
    // turns add up until one counts. The limit of about 0.8 degrees holds for directions of length
    // 1.
    if (!hasGroundChanged && side && Dot(direction, lightDirection) > sameDirection)
        return false;
    direction = lightDirection;
    size = terrain.size;
    side = std::min(terrain.GetSide(), mostCorners);
    shadows.assign(static_cast<std::size_t>(side) * side, nothing);
    // Light that falls straight down would make Sweep divide by almost zero, and light that
    // doesn't fall at all has no shadow to sink. In both cases the grid stays at nothing, which
    // means sun everywhere.
    if (std::hypot(direction.x, direction.z) > 1e-3f && direction.y < 0)
        Sweep(terrain);
    return true;
}

float HillShade::At(int x, int z) const
{
    return shadows[std::clamp(z, 0, side - 1) * side + std::clamp(x, 0, side - 1)];
}

/// Row by row the way the light goes: a shadow is as high as the ground or the shadow before it, and then
/// sinks with the light.
void HillShade::Sweep(const Terrain& terrain)
{
    const float cell = size / static_cast<float>(side - 1);
    const bool alongX = std::fabs(direction.x) > std::fabs(direction.z);
    // With a light of (0.8, -0.4, 0.2) and cells of 2 m, rows run along x; from one to the next
    // the light drifts by 0.25 columns and sinks by 1 m.
    const float ahead = alongX ? direction.x : direction.z,
                aside = (alongX ? direction.z : direction.x) / std::fabs(ahead),
                sinking = -direction.y / std::fabs(ahead) * cell;
    const Vector3 middle = terrain.GetTransform().GetPosition();
    const auto top = [&](int row, int column) { // of what stands there, be it ground or shadow
        column = std::clamp(column, 0, side - 1);
        const int x = alongX ? row : column, z = alongX ? column : row;
        const float ground = terrain.GetHeight(middle.x + static_cast<float>(x) * cell - size / 2,
                                               middle.z + static_cast<float>(z) * cell - size / 2) -
                             middle.y;
        return std::max(ground, At(x, z));
    };
    // The first row on the light's side has nothing before it and stays unshadowed. The order
    // matters, because each row reads the finished shadows of the one before.
    for (int i = 1; i < side; ++i)
    {
        const int row = ahead > 0 ? i : side - 1 - i, before = ahead > 0 ? row - 1 : row + 1;
        for (int column = 0; column < side; ++column)
        {
            // The light comes from between two columns: with a drift of 0.25, column 5 looks back
            // to 4.75 and takes a quarter of column 4 and three quarters of column 5.
            const float from = static_cast<float>(column) - aside;
            const int first = static_cast<int>(std::floor(from));
            const float height =
                Lerp(top(before, first), top(before, first + 1), from - static_cast<float>(first));
            shadows[alongX ? column * side + row : row * side + column] = height - sinking;
        }
    }
}

float HillShade::GetSunlight(const Vector3& place) const
{
    if (!side)
        return 1;
    // The land's middle is the origin, so -size / 2 falls on corner 0 and size / 2 on the last
    // one. Places beyond are held to the edge by At.
    const float u = (place.x / size + 0.5f) * static_cast<float>(side - 1),
                v = (place.z / size + 0.5f) * static_cast<float>(side - 1);
    const int x = static_cast<int>(std::floor(u)), z = static_cast<int>(std::floor(v));
    const float right = u - static_cast<float>(x), ahead = v - static_cast<float>(z);
    const float height =
        Lerp(Lerp(At(x, z), At(x + 1, z), right), Lerp(At(x, z + 1), At(x + 1, z + 1), right), ahead);
    // Full sun at the shadow's surface or above, half of it 1.5 m below, and none from 3 m down.
    return 1 - SmoothStep(0, 1, (height - place.y) / softness);
}
