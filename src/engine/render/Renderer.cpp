/*
 * Finds the material for a slot and tells shared materials from a renderer's own. A material whose
 * owner is this renderer counts as its own: GetOwnMaterial makes such a copy when the slot's
 * material isn't one yet, and OnDestroy takes down just those, so that shared ones live on.
 */
#include "engine/render/Renderer.h"

#include "engine/scene/Class.h"
#include "engine/scene/World.h"

#include <algorithm>

void Renderer::Describe(Class<Renderer>& type)
{
    type.Field("materials", &Renderer::materials);
}

void Renderer::OnDestroy()
{
    for (const Ref<Material>& material : materials)
        if (material && material->owner == Ref(*this))
            DestroyNow(*material);
}

Material& Renderer::GetMaterial(int slot) const
{
    // A negative slot becomes a huge number here, misses the list and ends at slot 0 as well.
    for (const std::size_t place : {static_cast<std::size_t>(slot), std::size_t()})
        if (place < materials.size() && materials[place])
            return *materials[place];
    return Material::GetDefault();
}

Material& Renderer::GetOwnMaterial(int slot)
{
    Material& shared = GetMaterial(slot);
    if (shared.owner == Ref(*this))
        return shared;
    Material& own = shared.Copy();
    own.owner = *this;
    SetMaterial(own, slot);
    return own;
}

void Renderer::SetMaterial(const Ref<Material>& material, int slot)
{
    if (static_cast<int>(materials.size()) <= slot)
        materials.resize(slot + 1);
    materials[slot] = material;
    Paint();
}

bool Renderer::Uses(const Material& material) const
{
    const auto isIt = [&](const Ref<Material>& own) { return own && &*own == &material; };
    return materials.empty() ? &material == &Material::GetDefault() : std::ranges::any_of(materials, isIt);
}
