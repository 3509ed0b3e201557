/*
 * Fills a material of its own with named values from lists. OnEnable makes the material once and
 * applies the values; PreparePicture applies them again if they may change from frame to frame.
 * OnDestroy removes the material.
 */
#include "level/scenery/GenericImageEffect.h"

#include "engine/render/Material.h"
#include "engine/scene/World.h"

void GenericImageEffect::Describe(Class<GenericImageEffect>& type)
{
    type.Field("textures", &GenericImageEffect::textures);
    type.Field("floats", &GenericImageEffect::floats);
    type.Field("integers", &GenericImageEffect::integers);
    type.Field("colors", &GenericImageEffect::colors);
    type.Field("vectors", &GenericImageEffect::vectors);
    type.Field("updateParametersEveryFrame", &GenericImageEffect::updateParametersEveryFrame);
}

void GenericImageEffect::OnEnable()
{
    // Enabling again keeps the first material, so a second one isn't made and lost.
    if (!own)
        material = own = *new Material;
    ApplyParameters();
}

void GenericImageEffect::OnDestroy()
{
    // There is none if the effect was never enabled.
    if (own)
        DestroyNow(*own);
}

void GenericImageEffect::PreparePicture()
{
    if (updateParametersEveryFrame)
        ApplyParameters();
}

void GenericImageEffect::ApplyParameters()
{
    for (const TextureMap& entry : textures)
        material->SetTexture(entry.name, entry.value);
    for (const FloatMap& entry : floats)
        material->SetFloat(entry.name, entry.value);
    // Whole numbers are handed over as floats, so an integer and a float of one name overwrite
    // each other, and the integer comes last.
    for (const IntMap& entry : integers)
        material->SetFloat(entry.name, static_cast<float>(entry.value));
    for (const ColorMap& entry : colors)
        material->SetColor(entry.name, entry.value);
    for (const VectorMap& entry : vectors)
        material->SetVector(entry.name, entry.value);
}
