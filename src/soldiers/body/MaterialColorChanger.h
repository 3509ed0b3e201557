#pragma once

#include "engine/math/Color.h"
#include "engine/scene/Component.h"

class Material;

/// Paints a material anew whenever it is switched on.
class MaterialColorChanger : public Component
{
public:
    static void Describe(Class<MaterialColorChanger>& type);

    void OnEnable() override;

    Ref<Material> material;
    Color color;
};
