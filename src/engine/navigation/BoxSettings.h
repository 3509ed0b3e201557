#pragma once

#include "engine/math/Quaternion.h"

#include <string>
#include <vector>

/// A rotated box in the world.
struct Volume
{
    Vector3 center, size = Vector3::one;
    Quaternion rotation;

    Vector3 ToLocal(const Vector3& point) const { return Inverse(rotation) * (point - center); }
    Vector3 ToWorld(const Vector3& point) const { return rotation * point + center; }
};

/// How one kind of traveller sees the part of the world in the box. Lengths in metres.
struct BoxSettings
{
    std::string name;
    Volume volume;
    float cellSize = 0.4f;
    float radius = 0.4f, height = 2, climb = 0.5f; // of the traveller; the radius counts in whole cells
    float maxSlope = 45;                           // degrees
    float heightError = 0.5f;                      // triangles that leave the ground by more are divided
    std::vector<Volume> blockers = {};             // closed to this graph
};

/// Triangles to walk on or to bump into, clockwise seen from their outer side.
struct Surface
{
    std::vector<Vector3> vertices;
    std::vector<int> triangles; // three vertices each
    int terrainVertices = 0;    // so many of the first ones are ground: nothing walks or floats below it
};
