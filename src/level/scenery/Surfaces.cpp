/*
 * Changes how renderers draw: two components set the render queue whenever they are enabled, one
 * on the renderer's own material and one on the shared one, and a third rewrites vertex colours
 * once on Awake. The remaining classes register their fields for the scene.
 */
#include "level/scenery/Surfaces.h"

#include "engine/platform/Log.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/meshes/Solid.h"
#include "engine/scene/Class.h"

void ForceRenderQueue::Describe(Class<ForceRenderQueue>& type)
{
    type.Field("queue", &ForceRenderQueue::queue);
}

void ForceRenderQueue::OnEnable()
{
    GetComponent<Renderer>().GetOwnMaterial().renderQueue = queue;
}

void SetSharedMaterialDefaultRenderqueue::OnEnable()
{
    GetComponent<Renderer>().GetMaterial().renderQueue = -1;
    Log("Reset render queue");
}

void VertexRedToAlpha::Awake()
{
    auto& renderer = GetComponent<MeshRenderer>();
    // The baked mesh takes the place of the renderer's mesh first, so the loop below works on its
    // parts.
    renderer.mesh = renderer.BakeMesh();
    for (const Mesh::Part& part : renderer.mesh->parts)
    {
        Solid& solid = Solid::GetAll()[part.solid];
        if (part.solid < Solid::KindCount)
            continue; // all meshes share it, and it is white
        for (Solid::Corner& corner : solid.corners)
            corner.color = (corner.color & 0xffffff) | corner.color << 24;
        ++solid.version;
    }
    renderer.Refresh();
}

void CubeAutoUv::Describe(Class<CubeAutoUv>& type)
{
    type.Field("uvScale", &CubeAutoUv::uvScale);
    type.Field("applyOnAwake", &CubeAutoUv::applyOnAwake);
}

void ScalableModel::Describe(Class<ScalableModel>& type)
{
    type.Field("sourceMesh", &ScalableModel::sourceMesh);
    type.Field("originalScale", &ScalableModel::originalScale);
    type.Field("affectUv", &ScalableModel::affectUv);
    type.Field("uvScale", &ScalableModel::uvScale);
}
