/*
 * Keeps one picture of a prefab under an editor object and replaces it on request. RenderPrefab
 * copies what the mode allows, builds stairs in the copy and hands it to SetRendering, which
 * destroys the one before. While the object is a preview, the picture lies on the clickable layer
 * and the usual layers of its parts are remembered; a new picture is moved there too.
 */
#include "editor/objects/PrefabRenderer.h"

#include "ai/ways/PathfindingBox.h"
#include "editor/objects/Assistants.h"
#include "editor/objects/IAllowInPrefabRenderer.h"
#include "engine/physics/MeshCollider.h"
#include "engine/render/Billboard.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Particles.h"
#include "engine/render/TextMesh.h"
#include "engine/render/Water.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "maps/construction/Stairways.h"
#include "maps/properties/Utils.h"

#include <utility>

namespace
{
// A strict copy keeps a component if it is one of these kinds. Other classes get in by deriving
// from IAllowInPrefabRenderer, as ActivatedWhileSelected does.
const std::vector<ComponentKind> ALLOWED_COMPONENTS{
    IsA<MeshRenderer>,   IsA<LineRenderer>, IsA<Billboard>,
    IsA<Particles>,      IsA<TextMesh>,     IsA<Water>,
    IsA<PathfindingBox>, IsA<Stairways>,    IsA<IAllowInPrefabRenderer>};

bool IsNotSolid(const Component& component)
{
    return !IsA<Collider>(component);
}

/// Steps are made when they are placed, and need what the game walks on.
void BuildStairs(GameObject& copy)
{
    for (const Ref<Stairways>& stairs : copy.FindAllInChildren<Stairways>(true))
    {
        // The collider is there only for the building and goes right after it, so it isn't left in
        // the picture.
        MeshCollider& steps = stairs->GetGameObject().AddComponent<MeshCollider>();
        StairwaysExtensions::Build(*stairs);
        DestroyNow(steps);
    }
}
} // namespace

GameObject& PrefabRenderer::RenderPrefab(const GameObject& prefab, RenderMode mode)
{
    GameObject& copy = InstantiateOnly(mode == RenderMode::Strict ? ALLOWED_COMPONENTS
                                                                  : std::vector<ComponentKind>{IsNotSolid},
                                       prefab, {.parent = &GetTransform()});
    BuildStairs(copy);
    copy.name = "Prefab Rendering";
    Transform& place = copy.GetTransform();
    place.SetLocalPosition({});
    place.SetLocalRotation({});
    place.SetLocalScale(Vector3::one);
    SetRendering(copy);
    return copy;
}

void PrefabRenderer::SetRendering(GameObject& value)
{
    // Handing in the current rendering again must not destroy it.
    if (rendering && &*rendering != &value)
        DestroyNow(*rendering);
    rendering = value;
    assistant = value.FindInChildren<PrefabRendererAssistant>(true);
    usualLayers.clear();
    if (preview)
        MoveRenderingToAppropriateLayer();
}

void PrefabRenderer::RenderAsPreview(bool value)
{
    if (std::exchange(preview, value) != value)
        MoveRenderingToAppropriateLayer();
}

void PrefabRenderer::MoveRenderingToAppropriateLayer()
{
    // Layers are restored before they are recorded, so a repeated call doesn't take the clickable
    // layer for a part's own. Parts destroyed since are skipped.
    for (const auto& [part, layer] : std::exchange(usualLayers, {}))
        if (part)
            part->SetLayer(layer);
    if (preview)
    {
        for (GameObject* part : Utils::GetAllChildren(*rendering))
            usualLayers.push_back({*part, part->GetLayer()});
        usualLayers.push_back({*rendering, rendering->GetLayer()});
        Utils::MoveToLayer(*rendering, Layer::Clickable);
    }
    if (assistant)
        assistant->ShowMaterial(preview);
}
