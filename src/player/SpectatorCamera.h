#pragma once

#include "engine/render/Camera.h"
#include "engine/scene/Behaviour.h"

/// The eye of those who only watch.
class SpectatorCamera : public Behaviour
{
public:
    void Awake() override
    {
        instance = *this;
        camera = GetGameObject().FindInChildren<Camera>();
    }

    static inline Ref<SpectatorCamera> instance;

    Ref<Camera> camera;
};
