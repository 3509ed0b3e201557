/*
 * Holds the camera back from Awake on, until EnableRender returns its layers and the sky.
 */
#include "level/SceneryCamera.h"

#include "engine/audio/AudioListener.h"

#include <utility>

void SceneryCamera::Awake()
{
    instance = *this;
    GetGameObject().tag = "MainCamera";
    if (const Ref<AudioListener> ears = FindComponent<AudioListener>())
        ears->SetEnabled(false);
    camera = FindComponent<Camera>();
    if (!camera)
        return;
    // With an empty mask no object is drawn and only the clear colour remains. The level's own
    // mask waits here for EnableRender.
    cullingMask = std::exchange(camera->cullingMask, LayerMask());
    camera->clear = ClearMode::Color;
}

void SceneryCamera::EnableRender()
{
    if (!camera)
        return;
    camera->cullingMask = cullingMask;
    camera->clear = ClearMode::Sky;
}
