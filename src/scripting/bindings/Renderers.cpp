/*
 * Binds renderers, their materials and line renderers to Lua. Settings with a counterpart in the
 * engine are read and written there; the others are kept beside the object through Kept, ReadKept
 * and WriteKept, so a script reads back what it wrote. Where a default depends on what is shown,
 * such as the bounds of a mesh, the getter works it out and passes it as the fallback.
 * MeshRenderer appears under two script names, told apart by IsBent.
 */
#include "engine/animation/BlendShapes.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/MeshRenderer.h"
#include "scripting/Expose.h"
#include "scripting/bindings/Bindings.h"
#include "scripting/bindings/MeshData.h"

#include <algorithm>

namespace
{
// Reads the first slot as it is, without GetOwnMaterial, and gives an empty reference if there is
// none.
Ref<Material> GetShared(const Renderer& renderer)
{
    return renderer.materials.empty() ? nullptr : renderer.materials[0];
}
void SetShared(Renderer& renderer, const Ref<Material>& material)
{
    renderer.SetMaterial(material);
}
// GetOwnMaterial is called on every slot for its effect on the renderer, and the list is read only
// afterwards. Returning it first would hand out the materials as they were before.
std::vector<Ref<Material>> GetOwnMaterials(Renderer& renderer)
{
    for (int i = 0; i < static_cast<int>(renderer.materials.size()); ++i)
        renderer.GetOwnMaterial(i);
    return renderer.materials;
}
void SetMaterials(Renderer& renderer, const std::vector<Ref<Material>>& materials)
{
    renderer.materials = materials;
    // Assigning the list alone isn't enough; Paint has to follow so that the renderer takes it up.
    renderer.Paint();
}

// Some settings follow from what a renderer shows until a script says otherwise.

Bounds GetLocalBounds(const MeshRenderer& renderer)
{
    // The fallback is an argument, so it is computed on every read, even when a script has set its
    // own bounds. A renderer without a mesh falls back to Bounds().
    return ReadKept(renderer, "localBounds",
                    renderer.mesh ? MeshData::Of(*renderer.mesh).GetBounds() : Bounds());
}
void SetLocalBounds(MeshRenderer& renderer, const Bounds& value)
{
    WriteKept(renderer, "localBounds", value);
}

Ref<Transform> GetRootBone(const MeshRenderer& renderer)
{
    const std::vector<Ref<Transform>> bones = renderer.GetBones();
    // Without a kept value the first bone counts as the root. An empty list must be caught before
    // bones[0].
    return ReadKept(renderer, "rootBone", bones.empty() ? Ref<Transform>() : bones[0]);
}
void SetRootBone(MeshRenderer& renderer, const Ref<Transform>& value)
{
    WriteKept(renderer, "rootBone", value);
}

int GetCapVertices(const LineRenderer& line)
{
    // The fallback is a bool and counts as 1 or 0. <int> is written out so that the kept value
    // isn't taken for a bool.
    return ReadKept<int>(line, "numCapVertices", line.hasRoundEnds);
}
void SetCapVertices(LineRenderer& line, int value)
{
    // The engine knows only round ends or none, so the exact number is kept apart: 5 turns them on
    // and still reads back as 5, while 0 or less turns them off.
    WriteKept(line, "numCapVertices", value);
    line.hasRoundEnds = value > 0;
}

/// An imported mesh has a form for each shape; they are led by the component beside its renderer.
BlendShapes& GetShapes(MeshRenderer& renderer)
{
    // Looked up on every call, so the component made below is created once and then reused.
    if (const Ref<BlendShapes> known = renderer.FindComponent<BlendShapes>())
        return *known;
    // Made at the first question, even if a script only reads a weight; that is why both blend
    // shape functions take a renderer they may change. The shapes are added in the order of the
    // mesh, since scripts address them by index.
    auto& made = renderer.GetGameObject().AddComponent<BlendShapes>();
    if (renderer.mesh)
        for (const Mesh::Shape& shape : renderer.mesh->shapes)
            made.shapes.push_back({shape.name, {}, 0});
    return made;
}

// Decides which renderers count as SkinnedMeshRenderer: those whose mesh has at least two bones.
// The cast relies on being asked about MeshRenderers only, as the ExposeKind below does.
bool IsBent(const Component& component)
{
    const auto& renderer = static_cast<const MeshRenderer&>(component);
    return renderer.mesh && renderer.mesh->bones.size() > 1;
}

void SetPositionCount(LineRenderer& line, int count)
{
    // Keeps a script from asking for a negative or huge size: -1 gives 0 and 20000 gives 10000.
    // Positions already there stay, as far as they fit.
    line.positions.resize(std::clamp(count, 0, 10'000));
}
} // namespace

void ExposeRenderers()
{
    // material and materials give out the renderer's own materials, while the shared variants read
    // the slots untouched; writing goes the same way for both. The arguments of Kept are the
    // defaults a script sees before it writes.
    Expose<Renderer>("Renderer") = {
        {"Renderer()", MakeNowhere<Renderer>},
        {"bounds", &Renderer::GetBounds},
        {"isVisible", &Renderer::IsVisible},
        {"isPartOfStaticBatch", [](const Renderer& renderer) { return renderer.GetGameObject().isStatic; }},
        {"localToWorldMatrix",
         [](const Renderer& renderer) { return ToMatrix4(renderer.GetTransform().GetWorld()); }},
        {"worldToLocalMatrix",
         [](const Renderer& renderer) { return ToMatrix4(Inverse(renderer.GetTransform().GetWorld())); }},
        {"material", [](Renderer& renderer) -> Material& { return renderer.GetOwnMaterial(); }, SetShared},
        {"sharedMaterial", GetShared, SetShared},
        {"materials", GetOwnMaterials, SetMaterials},
        {"sharedMaterials", &Renderer::materials, SetMaterials},
        {"receiveShadows", Kept<bool, true>()},
        {"lightmapIndex", Kept<int, -1>()},
        {"realtimeLightmapIndex", Kept<int, -1>()},
        {"lightmapScaleOffset", Kept<Vector4, 1.0f, 1.0f, 0.0f, 0.0f>()},
        {"realtimeLightmapScaleOffset", Kept<Vector4, 1.0f, 1.0f, 0.0f, 0.0f>()},
        {"lightProbeProxyVolumeOverride", Kept<Ref<GameObject>>()},
        {"probeAnchor", Kept<Ref<Transform>>()},
        {"sortingLayerID", Kept<int>()},
        {"sortingLayerName", Kept<std::string>()},
        {"sortingOrder", Kept<int>()},
    };

    Expose<MeshRenderer>("MeshRenderer") = {
        {"MeshRenderer()", MakeNowhere<MeshRenderer>},
        {"additionalVertexStreams", Kept<Ref<Mesh>>()},
    };

    ExposeKind<MeshRenderer>("SkinnedMeshRenderer", IsBent) = {
        {"SkinnedMeshRenderer()", MakeNowhere<MeshRenderer>},
        {"sharedMesh", &MeshRenderer::mesh},
        {"bones", &MeshRenderer::GetBones,
         [](MeshRenderer& renderer, const std::vector<Ref<Transform>>& bones) { renderer.SetBones(bones); }},
        {"rootBone", GetRootBone, SetRootBone},
        {"localBounds", GetLocalBounds, SetLocalBounds},
        {"skinnedMotionVectors", Kept<bool, true>()},
        {"updateWhenOffscreen", Kept<bool>()},
        {"BakeMesh(mesh)",
         [](const MeshRenderer& renderer, Mesh& mesh) {
             // The baked mesh is only a carrier. Its data is copied into the script's mesh, Show
             // applies it there, and then the carrier is destroyed; destroying it earlier would
             // take the data away.
             Mesh& baked = renderer.BakeMesh();
             MeshData::Of(mesh) = MeshData::Of(baked);
             MeshData::Of(mesh).Show(mesh);
             DestroyNow(baked);
         }},
        {"GetBlendShapeWeight(index)",
         [](MeshRenderer& renderer, int index) { return GetShapes(renderer).GetWeight(index); }},
        {"SetBlendShapeWeight(index, value)",
         [](MeshRenderer& renderer, int index, float value) { GetShapes(renderer).SetWeight(index, value); }},
    };

    // GetPosition and SetPosition use at(), so an index out of range throws. A negative one does
    // too, because it turns into a huge unsigned number.
    Expose<LineRenderer>("LineRenderer") = {
        {"LineRenderer()", MakeNowhere<LineRenderer>},
        {"startColor", &LineRenderer::startColor},
        {"endColor", &LineRenderer::endColor},
        {"startWidth", &LineRenderer::startWidth},
        {"endWidth", &LineRenderer::endWidth},
        {"widthMultiplier", &LineRenderer::widthMultiplier},
        {"loop", &LineRenderer::loop},
        {"useWorldSpace", &LineRenderer::useWorldSpace},
        {"numCapVertices", GetCapVertices, SetCapVertices},
        {"numCornerVertices", Kept<int>()},
        {"positionCount", [](const LineRenderer& line) { return static_cast<int>(line.positions.size()); },
         SetPositionCount},
        {"GetPosition(index)", [](const LineRenderer& line, int index) { return line.positions.at(index); }},
        {"SetPosition(index, position)",
         [](LineRenderer& line, int index, const Vector3& position) { line.positions.at(index) = position; }},
        {"GetPositions(positions)",
         [](const LineRenderer& line, const Filled<Vector3>& positions) {
             // Fills the script's table and also returns the number of points.
             positions = line.positions;
             return static_cast<int>(line.positions.size());
         }},
        {"SetPositions(positions)",
         [](LineRenderer& line, const std::vector<Vector3>& positions) {
             // The line is resized first and its own size then limits the copy. Of 12000 positions
             // the first 10000 are taken, so nothing is written past the end.
             SetPositionCount(line, static_cast<int>(positions.size()));
             std::copy_n(positions.begin(), line.positions.size(), line.positions.begin());
         }},
    };
}
