/*
 * Makes display copies of vehicles and weapons for the menus. Both Add methods go through one
 * helper, which copies only the mesh renderers, drops inactive parts and puts the copy at the
 * origin of its stand. They return null when there is nothing to show, and callers rely on that.
 */
#include "menus/StillModel.h"

#include "engine/content/Content.h"
#include "engine/math/Bounds.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "vehicles/OwnColors.h"
#include "vehicles/TemplatePreparation.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponEntry.h"

#include <algorithm>
#include <optional>

namespace
{
/// Wrecks and the like, which are seen only later.
void RemoveHidden(Transform& tree)
{
    // The list is copied because destroying a child changes the children of the tree. Only a
    // child's own active flag counts, since the copy as a whole may still be inactive, and Add
    // activates it last.
    const std::vector<Transform*> children = tree.GetChildren();
    for (Transform* child : children)
        if (child->GetGameObject().IsActiveSelf())
            RemoveHidden(*child);
        else
            DestroyNow(child->GetGameObject());
}

GameObject& Add(const GameObject& original, Transform& stand, Layer layer)
{
    GameObject& copy = InstantiateOnly({&IsA<MeshRenderer>}, original, {.parent = &stand});
    RemoveHidden(copy.GetTransform());
    TemplatePreparation::SetupRecursiveLayer(copy.GetTransform(), layer);
    copy.GetTransform().SetLocalPosition({});
    copy.GetTransform().SetLocalRotation({});
    copy.SetActive(true);
    return copy;
}
} // namespace

void StillModel::Clear(Transform& stand)
{
    // The children are fetched anew each round. The loop ends only because DestroyNow removes them
    // at once.
    while (!stand.GetChildren().empty())
        DestroyNow(stand.GetChildren().back()->GetGameObject());
}

GameObject* StillModel::AddVehicle(const Ref<GameObject>& vehicle, Transform& stand, int team, Layer layer)
{
    if (!vehicle)
        return nullptr;
    GameObject& copy = Add(*vehicle, stand, layer);
    for (const Ref<MeshRenderer>& renderer : copy.FindAllInChildren<MeshRenderer>())
    {
        const std::string& part = renderer->GetGameObject().name; // helicopters are seen in the air
        // Of the two rotor meshes only the blurred one shows. Parts with other names keep their
        // state.
        if (part == "Solid" || part == "Blurred")
            renderer->SetEnabled(part == "Blurred");
        // Team 0 is blue and any other number red, but parts with their own colours keep them.
        if (!HasOwnColors(*renderer))
            renderer->palette = Content::Get<Palette>(team == 0 ? "palettes/blue" : "palettes/red");
        renderer->Refresh();
    }
    return &copy;
}

GameObject* StillModel::AddWeapon(const Ref<WeaponEntry>& entry, Transform& hand, Layer layer)
{
    const Ref<Weapon> weapon =
        entry && entry->prefab ? entry->prefab->FindInChildren<Weapon>(true) : Ref<Weapon>();
    if (!weapon || !weapon->thirdPersonTransform)
        return nullptr;
    GameObject& copy = Add(weapon->thirdPersonTransform->GetGameObject(), hand, layer);
    weapon->PutInHand(copy.GetTransform());
    return &copy;
}

void StillModel::Fit(GameObject& model, float longest)
{
    // Starts empty so that the first bounds are taken as they are. A default box would pull the
    // origin into the result.
    std::optional<Bounds> all;
    for (const Ref<MeshRenderer>& renderer : model.FindAllInChildren<MeshRenderer>())
        if (const Bounds bounds = renderer->GetBounds(); !all)
            all = bounds;
        else
            all->Encapsulate(bounds);
    if (!all)
        return;
    const Vector3 size = all->GetSize();
    // A model of 2 by 1 by 4 with longest 2 is scaled by 0.5. The 0.01 prevents a division by zero
    // for flat or empty meshes.
    model.GetTransform().SetLocalScale(Vector3::one * (longest / std::max({size.x, size.y, size.z, 0.01f})));
}
