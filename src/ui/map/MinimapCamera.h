#pragma once

#include "engine/math/Vector2.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

class Camera;
class Picture;

/// Looks down on the whole level and draws it once, for the small map. Its camera is in its object or below
/// it.
class MinimapCamera : public Behaviour
{
public:
    static constexpr int RESOLUTION = 1024, RESOLUTION_EXTRA = 2048; // pixels

    void Awake() override;
    void OnDestroy() override;

    void Render();
    Ref<Picture> GetTexture() const { return minimapRenderTexture; }

    /// x and y from 0 to 1 across the map, z the depth.
    static Vector3 WorldToNormalizedPosition(const Vector3& worldPosition);
    static Vector2 WorldToMinimapScreenPosition(const Vector3& worldPosition); // pixels, wherever the map is

    static inline Ref<MinimapCamera> instance;

    Ref<Camera> camera;
    Ref<Picture> minimapRenderTexture;
};
