#pragma once

#include "engine/scene/Behaviour.h"

class Camera;
class Picture;

/// Shows on its RawImage what a camera sees. It is drawn for a moment whenever something has changed there.
class LivePicture : public Behaviour
{
public:
    static void Describe(Class<LivePicture>& type);

    void OnEnable() override { Refresh(); }
    void LateUpdate() override;
    void OnDestroy() override;
    void Refresh();

    Ref<Camera> camera;

private:
    bool Fit();

    Ref<Picture> picture;
    double until = 0; // real time
};
