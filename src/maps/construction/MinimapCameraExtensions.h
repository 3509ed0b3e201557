#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Ref.h"

#include <vector>

class Camera;
class MinimapCamera;
class Terrain;

/// How the minimap's camera takes in what it shall show.
class MinimapCameraExtensions
{
public:
    static float ComputeFov(float height, float viewWidth); // degrees that see so many metres from so high
    static void ResizeToIncludeAllTerrain(const MinimapCamera& minimap, const Terrain& terrain);
    /// With the corners of a terrain among the points, if there is one.
    static void AdjustZoomAndPosition(const MinimapCamera& minimap, const Ref<Terrain>& terrain,
                                      std::vector<Vector3> points);
    static void ShowAllPoints(const MinimapCamera& minimap, const std::vector<Vector3>& points);
};
