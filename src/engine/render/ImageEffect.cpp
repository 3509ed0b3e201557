/*
 * Describes effects on the finished picture and drives the blur by distance. DepthOfField picks
 * its program and secures a material in OnEnable; PreparePicture then copies the current fields
 * into it and relies on it being there.
 */
#include "engine/render/ImageEffect.h"

#include "engine/render/Material.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"

void ImageEffect::Describe(Class<ImageEffect>& type)
{
    type.Field("program", &ImageEffect::program);
    type.Field("material", &ImageEffect::material);
}

void DepthOfField::Describe(Class<DepthOfField>& type)
{
    type.Field("focalDistance", &DepthOfField::focalDistance);
    type.Field("focalLength", &DepthOfField::focalLength).Range(0, 2);
    type.Field("aperture", &DepthOfField::aperture).Range(0, 1);
}

void DepthOfField::OnEnable()
{
    program = "depth-of-field";
    // A material that was set beforehand is kept, along with its other values.
    if (!material)
        material = *new Material;
}

void DepthOfField::OnDestroy()
{
    if (material)
        DestroyNow(*material);
}

void DepthOfField::PreparePicture()
{
    material->SetFloat("_FocalDistance", focalDistance);
    material->SetFloat("_FocalLength", focalLength);
    material->SetFloat("_Aperture", aperture);
}
