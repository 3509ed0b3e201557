#pragma once

#include "engine/math/EndlessPlane.h"
#include "engine/math/Maths.h"
#include "engine/math/Matrix.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Behaviour.h"

/// Water above the sea: the unit box in the space of its object. It is known where it stood at its start.
class WaterVolume : public Behaviour
{
public:
    void Start() override;
};

/// The surface of the level's water: as high as its object, without end. Everything below is wet, and so is
/// what lies in a volume. The questions answer no where there is no water at all.
class WaterLevel : public Component
{
public:
    static void Describe(Class<WaterLevel>& type);

    void Awake() override;

    static float GetHeight(); // of the sea
    static bool IsInWater(const Vector3& position);
    static bool IsInWater(const Vector3& position, float& depth); // metres below the surface, which has waves

    /// The first surface that a ray meets from above.
    static std::optional<RaycastHit> Raycast(const Ray& ray, float maxDistance = infinity);
    static std::optional<RaycastHit> VolumeRaycast(const Ray& ray);

    static void RegisterWaterVolume(WaterVolume& volume);
    static void ForceFindWaterVolumesForPathfinding(); // for scans that come before any Start

    static inline Ref<WaterLevel> instance;

    float height = 0; // scripts may change it; rays keep meeting the old surface

private:
    struct KnownVolume
    {
        Ref<WaterVolume> volume;
        Matrix worldToLocal;
        EndlessPlane top;
    };

    EndlessPlane plane;
    std::vector<KnownVolume> waterVolumes;
};
