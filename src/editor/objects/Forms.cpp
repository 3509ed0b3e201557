/*
 * Makes an unseen copy of a template that is left with colliders for its form. CopyForms
 * instantiates just the needed kinds of components under an inactive workshop object, builds the
 * stairs, and replaces the renderers through KeepMesh. Only then does it move the result to its
 * parent, so that nothing wakes half-made.
 */
#include "editor/objects/Forms.h"

#include "engine/render/MeshRenderer.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/PutInto.h"
#include "engine/scene/World.h"
#include "maps/construction/Stairways.h"
#include "maps/properties/Utils.h"

namespace
{
std::vector<ComponentKind> ChooseKinds(bool ownColliders)
{
    std::vector<ComponentKind> kinds{IsA<MeshRenderer>, IsA<Stairways>};
    if (ownColliders)
        kinds.push_back(IsA<Collider>);
    return kinds;
}

/// Some colliders take the mesh beside them, which is about to go.
void KeepMesh(const MeshRenderer& renderer, bool ofMeshes)
{
    // Looked up before the ClickedForm is added, since that is a MeshCollider too and could be
    // found instead.
    if (const Ref<MeshCollider> own = renderer.FindComponent<MeshCollider>(); own && !own->mesh)
        own->mesh = renderer.mesh;
    if (ofMeshes)
        renderer.GetGameObject().AddComponent<ClickedForm>().mesh = renderer.mesh;
}
} // namespace

GameObject& CopyForms(const GameObject& source, Transform& parent, bool ofMeshes, bool ownColliders)
{
    GameObject& workshop = GameObject::Create("Workshop"); // nothing wakes in here
    workshop.SetActive(false);
    GameObject& copy =
        InstantiateOnly(ChooseKinds(ownColliders), source, {.parent = &workshop.GetTransform()});
    // Stairs come first, so that the next loop sees the renderers as Build leaves them.
    for (const Ref<Stairways>& stairs : copy.FindAllInChildren<Stairways>(true)) // they own their steps
    {
        MeshCollider& steps = GetOrCreateComponent<MeshCollider>(stairs->GetGameObject());
        StairwaysExtensions::Build(*stairs);
        // Without own colliders none were copied, so this one was made just above and goes again.
        if (!ownColliders)
            DestroyNow(steps);
    }
    for (const Ref<MeshRenderer>& renderer : copy.FindAllInChildren<MeshRenderer>(true))
    {
        KeepMesh(*renderer, ofMeshes);
        DestroyNow(*renderer);
    }
    copy.SetActive(true);
    Transform& place = copy.GetTransform();
    PutInto(parent, place);
    place.SetLocalScale(Vector3::one);
    // Only after PutInto, or the copy would go with its old parent.
    DestroyNow(workshop);
    return copy;
}
