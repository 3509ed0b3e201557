/*
 * Writes the colour into the material on each enabling; a colour changed later shows only after
 * the next one.
 */
#include "soldiers/body/MaterialColorChanger.h"

#include "engine/render/Material.h"
#include "engine/scene/Class.h"

void MaterialColorChanger::Describe(Class<MaterialColorChanger>& type)
{
    type.Field("material", &MaterialColorChanger::material);
    type.Field("color", &MaterialColorChanger::color);
}

void MaterialColorChanger::OnEnable()
{
    material->color = color;
    material->Refresh();
}
