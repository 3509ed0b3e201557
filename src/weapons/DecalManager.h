#pragma once

struct Vector3;

/// What battles leave on walls and ground.
class DecalManager
{
public:
    static void CreateBloodDrop(const Vector3& /*point*/, const Vector3& /*velocity*/, int /*team*/) {}
};
