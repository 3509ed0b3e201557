#pragma once

#include "engine/scene/Object.h"
#include "engine/scene/Ref.h"

class Material;
class MeshRenderer;

/// Names one material of a renderer. What fails in it is a mod's fault, and none comes back.
struct MaterialTarget
{
    static void Describe(Class<MaterialTarget>& type);

    bool HasTarget() const { return static_cast<bool>(targetRenderer); }
    Ref<Material> Get(); // the renderer's own from now on
    Ref<Material> GetSharedMaterial() const;
    void SetMaterial(const Ref<Material>& material);

    Ref<MeshRenderer> targetRenderer;
    int materialSlot = 0;

private:
    Ref<Material> cachedMaterial;
};
