/*
 * Reaches one material slot of a renderer, and turns what is thrown on the way into a report and
 * an empty result. Get asks the renderer once and keeps the answer; SetMaterial replaces what is
 * kept.
 */
#include "level/MaterialTarget.h"

#include "core/ModFailures.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"

void MaterialTarget::Describe(Class<MaterialTarget>& type)
{
    type.Field("targetRenderer", &MaterialTarget::targetRenderer);
    type.Field("materialSlot", &MaterialTarget::materialSlot);
}

Ref<Material> MaterialTarget::Get()
try
{
    if (!cachedMaterial)
        cachedMaterial = targetRenderer->GetOwnMaterial(materialSlot);
    return cachedMaterial;
}
catch (const std::exception& error)
{
    HandleModException(error);
    return {};
}

Ref<Material> MaterialTarget::GetSharedMaterial() const
try
{
    return targetRenderer->GetMaterial(materialSlot);
}
catch (const std::exception& error)
{
    HandleModException(error);
    return {};
}

void MaterialTarget::SetMaterial(const Ref<Material>& material)
try
{
    // Get has to give the new material from now on. Setting none empties the cache, and the next
    // Get asks the renderer again.
    cachedMaterial = material;
    targetRenderer->SetMaterial(material, materialSlot);
}
catch (const std::exception& error)
{
    HandleModException(error);
}
