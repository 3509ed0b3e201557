/*
 * Keeps the marks on surfaces in one mesh for each decal type, a ring of 100 quads, and throws
 * blood drops with a puff of particles. ResetDecals fills the rings with placeholders and has to
 * run before the first mark, because PushQuad only overwrites what is there. AddDecal tests the
 * ground below a mark, PushQuad writes it and flags the mesh, and Update uploads flagged meshes
 * while the game runs. Callers reach the manager through instance, which Awake sets.
 */
#include "weapons/DecalManager.h"

#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "battle/GlobalCache.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Palette.h"
#include "engine/render/Particles.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "soldiers/body/BloodParticle.h"

#include <algorithm>

namespace
{
constexpr int maxVerts = 400; // four a mark
// The offset lifts marks off the surface, so that the two don't flicker through each other.
constexpr float NORMAL_OFFSET = 0.03f, MAX_SCENERY_DISTANCE = 0.2f;
constexpr float splatScale = 0.1f; // metres: puffs are denser than their numbers suggest

/// Marks that can't be seen yet.
Mesh::Triangles MakePlaceholders()
{
    constexpr float speck = 0.0001f;
    Mesh::Triangles marks;
    // Builds the mesh at its full size. Later marks replace just positions and normals, so the uvs
    // and triangles stay valid.
    for (int first = 0; first < maxVerts; first += 4)
    {
        // AddDecal hands over its corners in this same order, and the picture would be twisted if
        // one of them changed alone.
        for (const Vector2& corner : {Vector2{0, 0}, Vector2{0, 1}, Vector2{1, 1}, Vector2{1, 0}})
        {
            marks.positions.push_back(Vector3{corner.x, corner.y, 0} * speck);
            marks.normals.push_back(Vector3::up);
            marks.uvs.push_back(corner);
        }
        // Two triangles share a diagonal: the second quad gets 4, 5, 6 and 4, 6, 7.
        marks.corners.insert(marks.corners.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    }
    return marks;
}
} // namespace

void DecalManager::Describe(Class<DecalManager>& type)
{
    type.Field("bloodDropPrefab", &DecalManager::bloodDropPrefab);
    type.Field("decalDrawers", &DecalManager::decalDrawers);
}

void DecalManager::Awake()
{
    instance = *this;
    splatParticleSystem = FindComponent<Particles>();
}

void DecalManager::ResetDecals()
{
    for (int type = 0; type < static_cast<int>(decalMeshData.size()); ++type)
    {
        MeshData& data = decalMeshData[type];
        // Made once and used again by later resets.
        if (!data.mesh)
            data.mesh = *new Mesh;
        data.triangles = MakePlaceholders();
        data.next = 0;
        Upload(data, type);
    }
}

void DecalManager::Upload(MeshData& data, int type)
{
    data.needsUpdating = false;
    data.mesh->SetTriangles(data.triangles);
    // Drawers belong to types by index, so each type needs one.
    MeshRenderer& drawer = decalDrawers.at(type)->GetComponent<MeshRenderer>();
    drawer.mesh = data.mesh;
    drawer.Refresh();
}

void DecalManager::Update()
{
    // Flags stay set until then, so marks made earlier aren't lost.
    if (!CurrentBattle::instance->ingame)
        return;
    for (int type = 0; type < static_cast<int>(decalMeshData.size()); ++type)
        if (decalMeshData[type].needsUpdating)
            Upload(decalMeshData[type], type);
}

/// Turned at random. Where the wall ends it is smaller, or missing.
void DecalManager::AddDecal(const Vector3& point, const Vector3& normal, float size, DecalType type)
{
    // The cross product gives a random direction within the surface, half the size long: a mark of
    // size 1 reaches 0.5 each way. The normal must have length 1, or right would differ from up.
    Vector3 up = Normalize(Cross(normal, Random::InsideUnitSphere())) * (size / 2);
    Vector3 right = Cross(normal, up);
    const Vector3 place = point + normal * NORMAL_OFFSET;
    if (!CanSpawnDecal(place, up, right, normal))
    {
        up *= 0.3f;
        right *= 0.3f;
        if (!CanSpawnDecal(place, up, right, normal))
            return;
    }
    instance->PushQuad({place - up - right, place + up - right, place + up + right, place - up + right},
                       normal, type);
}

bool DecalManager::CanSpawnDecal(const Vector3& point, const Vector3& up, const Vector3& right,
                                 const Vector3& normal)
{
    // Probes start 30 percent of the way to each corner, so a slight overhang is accepted. They
    // start lifted by NORMAL_OFFSET, which the ray's length makes up for.
    const std::array corners{-up - right, up - right, up + right, right - up};
    return std::ranges::all_of(corners, [&](const Vector3& corner) {
        return Physics::Raycast({point + corner * 0.3f, -normal}, MAX_SCENERY_DISTANCE + NORMAL_OFFSET,
                                Layer::Scenery)
            .has_value();
    });
}

void DecalManager::PushQuad(const std::array<Vector3, 4>& corners, const Vector3& normal, DecalType type)
{
    MeshData& data = decalMeshData.at(static_cast<int>(type));
    std::ranges::copy(corners, data.triangles.positions.begin() + data.next);
    std::fill_n(data.triangles.normals.begin() + data.next, corners.size(), normal);
    // After the quad at 396 this is 0 again, and the oldest mark is the next to be replaced.
    // maxVerts has to stay a multiple of four.
    data.next = (data.next + 4) % maxVerts;
    data.needsUpdating = true;
}

void DecalManager::SetBloodDecalColor(int team, const Color& color)
{
    // Drawers are shifted by one against the teams: team 0 colours drawer 1, team 1 drawer 2.
    instance->decalDrawers.at(team + 1)->GetComponent<MeshRenderer>().GetMaterial().SetColor("_Color", color);
}

void DecalManager::CreateBloodDrop(const Vector3& point, const Vector3& baseVelocity, int team)
{
    const Color color = Palette::Resolve(team == 0 ? "bloodBlue" : "bloodYellow", nullptr);
    const bool isSecret = CurrentBattle::GameParameters().bloodExplosions;
    // The cache may hand out a drop that has flown before, so place, team, velocity and colour are
    // all set anew.
    GameObject& drop = *GlobalCache::bloodParticle.Alloc(instance->bloodDropPrefab);
    drop.GetTransform().SetPosition(point);
    BloodParticle& blood = drop.GetComponent<BloodParticle>();
    blood.team = team;
    // The upward shift is at least as long as the random vector, so the scatter sends no drop
    // downwards; only baseVelocity can.
    blood.velocity =
        baseVelocity + (Random::InsideUnitSphere() + Vector3::up * (isSecret ? 1.4f : 1)) *
                           (isSecret ? BloodParticle::LAUNCH_SPEED_SECRET : BloodParticle::LAUNCH_SPEED);
    MeshRenderer& renderer = drop.GetComponent<MeshRenderer>();
    renderer.color = color;
    renderer.Paint();

    const Ref<Camera> eye = GlobalCache::GetMainCamera();
    constexpr float arm = 1.5f; // metres
    // Only the puff is left out, as the drop is already on its way. Without a camera the puff
    // appears.
    if (eye && Distance(eye->GetTransform().GetPosition(), point) < arm)
        return; // it would hide everything
    const float size = Random::Range(0.7f, 3) * splatScale;
    // The puff starts a little behind the point and drifts back against baseVelocity.
    instance->splatParticleSystem->Emit(
        {.position = point - Normalize(baseVelocity) * 0.4f,
         .velocity = baseVelocity * -0.3f + Vector3::up + Random::InsideUnitSphere(),
         .size = Vector3::one * size,
         .color = color,
         .lifetime = 0.25f});
}
