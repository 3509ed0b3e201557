/*
 * Draws the level into a square picture on request and turns world points into places on the map.
 * The same camera does both, so marks fit the picture as long as it stays where it was when Render
 * ran.
 */
#include "ui/map/MinimapCamera.h"

#include "engine/render/Camera.h"
#include "engine/render/Picture.h"
#include "engine/render/RenderSettings.h"
#include "engine/scene/World.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"
#include "game/GameManager.h"
#include "ui/map/MinimapUi.h"

#include <utility>

void MinimapCamera::Awake()
{
    instance = *this;
    camera = GetGameObject().FindInChildren<Camera>(true);
    const int resolution = GameManager::UI_SCALE > 1.1f ? RESOLUTION_EXTRA : RESOLUTION;
    minimapRenderTexture = Picture::Create(resolution, resolution);
    camera->target = minimapRenderTexture;
    camera->SetEnabled(false);
}

void MinimapCamera::OnDestroy()
{
    Destroy(*minimapRenderTexture);
}

void MinimapCamera::Render()
{
    bool& fog = RenderSettings::Get().fog;
    // Fog is a setting of the whole renderer, so it is off for this one picture and put back
    // afterwards.
    const bool hadFog = std::exchange(fog, false);
    camera->Render();
    fog = hadFog;
    camera->SetEnabled(false);
}

Vector3 MinimapCamera::WorldToNormalizedPosition(const Vector3& worldPosition)
{
    return instance->camera->WorldToViewportPoint(worldPosition);
}

Vector2 MinimapCamera::WorldToMinimapScreenPosition(const Vector3& worldPosition)
{
    const Rect map = RectOf(*MinimapUi::instance->minimap).GetBounds();
    const Vector3 point = WorldToNormalizedPosition(worldPosition);
    // With the map at 100 and 200 wide, a point at 0.25 lies at pixel 150.
    return {map.x + point.x * map.width, map.y + point.y * map.height};
}
