#pragma once

#include "engine/render/Camera.h"
#include "engine/scene/Behaviour.h"

/// Shows the level before anybody has entered it; and nothing at all until the battle has begun.
class SceneryCamera : public Behaviour
{
public:
    void Awake() override;
    void EnableRender();

    static inline Ref<SceneryCamera> instance;

    Ref<Camera> camera;

private:
    LayerMask cullingMask = allLayers;
};
