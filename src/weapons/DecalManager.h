#pragma once

#include "engine/render/meshes/Mesh.h"
#include "engine/scene/Behaviour.h"

#include <array>

class Particles;

/// Marks on walls and ground, each kind in a ring in which the newest takes the place of the oldest; and the
/// blood that soldiers spill.
class DecalManager : public Behaviour
{
public:
    enum class DecalType
    {
        Impact,
        BloodBlue,
        BloodRed
    };

    static void Describe(Class<DecalManager>& type);

    void Awake() override;
    void Update() override;

    void ResetDecals();
    static void AddDecal(const Vector3& point, const Vector3& normal, float size, DecalType type);
    static void SetBloodDecalColor(int team, const Color& color);
    static void CreateBloodDrop(const Vector3& point, const Vector3& baseVelocity, int team);

    static inline Ref<DecalManager> instance;

    Ref<GameObject> bloodDropPrefab;
    std::vector<Ref<GameObject>> decalDrawers; // by type

private:
    struct MeshData
    {
        Ref<Mesh> mesh;
        Mesh::Triangles triangles;
        int next = 0; // where the next mark begins
        bool needsUpdating = true;
    };

    static bool CanSpawnDecal(const Vector3& point, const Vector3& up, const Vector3& right,
                              const Vector3& normal);
    void PushQuad(const std::array<Vector3, 4>& corners, const Vector3& normal, DecalType type);
    void Upload(MeshData& data, int type);

    std::array<MeshData, 3> decalMeshData;
    Ref<Particles> splatParticleSystem;
};
