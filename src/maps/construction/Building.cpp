/*
 * Builds wall meshes from a floor plan and puts them on the object that asks. Generate collects
 * the quads in a ProceduralMesh, bakes them and passes the result to ApplyMesh, which gives it to
 * the renderer and the collider and takes ownership. A later mesh replaces the earlier one, and
 * the last goes with the component.
 */
#include "maps/construction/Building.h"

#include "engine/physics/MeshCollider.h"
#include "engine/platform/Log.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "maps/construction/ProceduralMesh.h"

void ProceduralObject::Describe(Class<ProceduralObject>& type)
{
    // A pointer to a virtual method still calls the override, so a Building reached this way
    // generates its walls.
    type.Method("Generate", &ProceduralObject::Generate);
}

void ProceduralObject::OnDestroy()
{
    if (generated)
        DestroyNow(*generated);
}

void ProceduralObject::Generate()
{
    Log("Generate " + GetGameObject().name);
}

// Takes over the mesh, which must be a new one each time, because the one held so far is
// destroyed. An object may lack the renderer or the collider.
void ProceduralObject::ApplyMesh(Mesh& mesh, const std::vector<Ref<Material>>& materials)
{
    if (const Ref<MeshRenderer> renderer = FindComponent<MeshRenderer>())
    {
        renderer->mesh = mesh;
        renderer->materials = materials;
        renderer->Refresh();
    }
    if (const Ref<MeshCollider> collider = FindComponent<MeshCollider>())
    {
        collider->mesh = mesh;
        collider->Refresh();
    }
    // Comes after both components have changed over, so that neither is left with a destroyed
    // mesh.
    OnDestroy();
    generated = mesh;
}

void Building::Hole::Describe(Class<Hole>& type)
{
    type.Field("center", &Hole::center);
    type.Field("scale", &Hole::scale);
    type.Field("rotation", &Hole::rotation);
}

void Building::Describe(Class<Building>& type)
{
    type.Field("floorHeight", &Building::floorHeight);
    type.Field("floors", &Building::floors);
    type.Field("vertices", &Building::vertices);
    type.Field("wallMaterial", &Building::wallMaterial);
    type.Field("holes", &Building::holes);
}

void Building::Generate()
{
    ProceduralMesh mesh(1);
    GenerateFacade(mesh);
    ApplyHoles(mesh);
    ApplyMesh(mesh.BakeMesh(), {wallMaterial});
}

// Adds up the cross products of each corner, seen from the middle, and the edge that starts there;
// the sign tells which way round the plan runs. For (0,0), (1,0), (1,1), (0,1) each corner gives
// -0.5, in all -2, so the quads are flipped.
bool Building::ShouldFlipWallQuads() const
{
    Vector2 middle;
    for (const Vector2& vertex : vertices)
        middle += vertex * (1 / static_cast<float>(vertices.size()));
    float sum = 0;
    for (std::size_t i = 0; i < vertices.size(); ++i)
    {
        const Vector2 from = vertices[i] - middle, way = vertices[(i + 1) % vertices.size()] - vertices[i];
        sum += from.y * way.x - from.x * way.y;
    }
    return sum < 0;
}

void Building::GenerateFacade(ProceduralMesh& mesh) const
{
    // One quad covers all floors: 2.5 metres times 3 floors makes walls 7.5 metres high.
    const Vector3 rise = Vector3::up * (floorHeight * static_cast<float>(floors));
    const bool isFlipped = ShouldFlipWallQuads();
    for (std::size_t i = 0; i < vertices.size(); ++i)
    {
        // The remainder joins the last corner to the first and closes the ring.
        const Vector2 &p = vertices[i], &q = vertices[(i + 1) % vertices.size()];
        const Vector3 a{p.x, 0, p.y}, b{q.x, 0, q.y};
        mesh.SetUVSpace(a, a - b, Vector3::up, {1, 1});
        if (isFlipped)
            mesh.AddQuad(b, a, a + rise, b + rise, 0);
        else
            mesh.AddQuad(a, b, b + rise, a + rise, 0);
    }
}

/// Says what it would have to look at.
void Building::ApplyHoles(ProceduralMesh& mesh) const
{
    for (std::size_t i = 0; i < holes.size(); ++i)
        Log(std::to_string(mesh.QueryTriangles([](const auto&) { return true; }).size()));
}
