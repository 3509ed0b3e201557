#pragma once

#include "engine/math/Bounds.h"
#include "engine/render/Material.h"
#include "engine/scene/Behaviour.h"

/// Whatever shows something in the scene, with materials that may be its own.
class Renderer : public Behaviour
{
public:
    static void Describe(Class<Renderer>& type);

    void OnDestroy() override;

    virtual Bounds GetBounds() const = 0; // in the world, of all that it shows
    virtual bool IsVisible() const { return IsActiveAndEnabled(); }
    /// Brings its colours up to date. Materials that change see to it themselves.
    virtual void Paint() {}

    /// Each part has the material of its slot, or the first one.
    Material& GetMaterial(int slot = 0) const;
    Material& GetOwnMaterial(int slot = 0); // from now on no other renderer shares it
    void SetMaterial(const Ref<Material>& material, int slot = 0);
    bool Uses(const Material& material) const;

    std::vector<Ref<Material>> materials; // by slot
};
