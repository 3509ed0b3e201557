/*
 * Draws a second camera into a picture of the screen's size before the main camera culls, and
 * gives the overlay material its colour and depth. Fit must run first, as both the render and the
 * depth handle need its picture.
 */
#include "editor/cameras/PreviewEffect.h"

#include "engine/render/Material.h"
#include "engine/render/Picture.h"
#include "engine/scene/World.h"

void PreviewEffect::Awake()
{
    program = "overlay";
    material = *new Material;
    material->SetFloat("_Alpha", PREVIEW_ALPHA);
    depth = *new Texture;
    material->SetTexture("_DepthTex", depth);
}

void PreviewEffect::OnDestroy()
{
    DestroyNow(*material);
    DestroyNow(*depth);
    if (picture)
        DestroyNow(*picture);
}

void PreviewEffect::OnPreCull()
{
    if (!IsActiveAndEnabled())
        return;
    Fit();
    previewCamera->Render();
    // Fit may have replaced the picture, so the handle is fetched again after it.
    depth->handle = picture->GetDepth();
}

void PreviewEffect::Fit()
{
    const Vector2 size = GetComponent<Camera>().GetSize();
    const int width = static_cast<int>(size.x), height = static_cast<int>(size.y);
    if (picture && picture->width == width && picture->height == height)
        return;
    if (picture)
        DestroyNow(*picture);
    previewCamera->target = picture = Picture::Create(width, height);
    material->SetTexture("_PreviewTex", picture);
}
