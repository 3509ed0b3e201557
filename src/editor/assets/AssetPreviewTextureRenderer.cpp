/*
 * Takes a square picture of a model with an orthographic camera. Render turns the model, measures
 * it, fits the camera to it and draws it in light of its own. The pictures belong to this
 * component and are destroyed with it, so whoever shows one must not outlast it.
 */
#include "editor/assets/AssetPreviewTextureRenderer.h"

#include "engine/math/Bounds.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Picture.h"
#include "engine/render/RenderSettings.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "maps/properties/Utils.h"

#include <algorithm>
#include <utility>

void AssetPreviewTextureRenderer::OnDestroy()
{
    for (const Ref<Picture>& picture : pictures)
        Destroy(*picture);
}

namespace
{
/// Wherever the sun is.
void RenderInBrightLight(Camera& camera)
{
    constexpr float bright = 1.9f;
    RenderSettings& air = RenderSettings::Get();
    // These settings are shared with the whole scene, so the old values are put back right after
    // the one picture.
    const float usual = std::exchange(air.ambientIntensity, bright);
    const bool hadFog = std::exchange(air.fog, false);
    camera.Render();
    air.ambientIntensity = usual;
    air.fog = hadFog;
}
} // namespace

Ref<Picture> AssetPreviewTextureRenderer::Render(GameObject& model)
{
    // The right factor acts first: 30 degrees about the vertical, then a tilt of 25. This has to
    // precede the measuring, as the camera is fitted to the turned model.
    model.GetTransform().SetPositionAndRotation({}, Quaternion::Euler({-25, 0, 0}) *
                                                        Quaternion::Euler({0, 30, 0}));
    Utils::MoveToLayer(model, Layer::Picture);
    const std::vector<Ref<MeshRenderer>> renderers = model.FindAllInChildren<MeshRenderer>();
    // Without anything to draw there are no bounds to fit; the empty result makes AssetBrowserUI
    // leave the item as it is.
    if (renderers.empty())
        return {};
    Bounds all = renderers[0]->GetBounds();
    for (const Ref<MeshRenderer>& renderer : renderers)
        all.Encapsulate(renderer->GetBounds());

    constexpr float margin = 1.1f;
    Camera& camera = GetComponent<Camera>();
    // The larger half extent decides, as the picture is square: 2 by 3 gives 3.3.
    camera.orthographicSize = std::max(all.extents.x, all.extents.y) * margin;
    GetTransform().SetPosition(all.center - Vector3::forward * (all.extents.z + 2));
    const Ref<Picture> picture = Picture::Create(PREVIEW_TEXTURE_DIMENSIONS, PREVIEW_TEXTURE_DIMENSIONS, 4);
    pictures.push_back(picture);
    camera.target = picture;
    RenderInBrightLight(camera);
    return picture;
}
